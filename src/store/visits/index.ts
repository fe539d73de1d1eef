export * from './load-into-session';
