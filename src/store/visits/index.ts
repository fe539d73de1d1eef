export * from './change-patient';
export * from './copay';
export * from './intake-form';
export * from './load-into-session';
export * from './operations';
export * from './outside-appointment';
export * from './patient-location';
export * from './terms';
