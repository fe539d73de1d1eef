// The engines of the outside services, their routes, and the normalisation of answers.
export * from './api';
export * from './engines';
export type { FoundPlace, Prediction } from './engines/maps-engine';
export type { CardDetails, CardToken } from './engines/payment-engine';
export * from './normalise';
export {
  type ChangedPrescription,
  type ChartCode,
  getFilteredBlocks,
  type Medication,
  type PrescriptionEntry,
  type PrescriptionFavorite,
  type PrescriptionInput,
  type ScheduleBlock,
  type SystemAlert,
  toStoredName,
} from './routes';
export * from './vault';
export { writeOnce } from './write-once';
