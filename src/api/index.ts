// The engines of the outside services, their routes, and the normalisation of answers.

export * from './api';
export * from './engines';
export type { AnalyticsAPIEngine, AnalyticsSink } from './engines/analytics-engine';
export type { FoundAddress, FoundPlace, MapsAPIEngine, Prediction } from './engines/maps-engine';
export type { CardDetails, CardToken, PaymentProcessorAPIEngine } from './engines/payment-engine';
export { createUnknownError } from './engines/unknown-error';
export type { APIHost } from './host';
export * from './normalise';
export {
  buildScheduleRequest,
  type ChartCode,
  getFilteredBlocks,
  type Medication,
  type PickedFile,
  type PrescriptionFavorite,
  type PrescriptionInput,
  type ScheduleBlock,
  type SystemAlert,
  type UserInput,
} from './routes';
export * from './vault';
