// Environments, the root component and the application core.

export { Application } from './application';
export type * from './application-types';
export * from './config';
export type { RemoteConsole } from './console';
export { AppRoot } from './root';
