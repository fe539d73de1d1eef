export type { HostProps, StyleValue } from './host-props';
export * from './views';
