export * from './cache';
export * from './engine';
export * from './errors';
export * from './main-engine';
export * from './paths';
export * from './request';
export * from './route';
