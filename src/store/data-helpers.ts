export * from './dates';
export * from './helpers';
export * from './insurance';
export * from './users';
export * from './visits';
