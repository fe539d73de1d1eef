export * from './app-links';
export * from './people';
export * from './visit-types';
export * from './visits';
