export * from './load';
export * from './migrate';
export * from './validity';
