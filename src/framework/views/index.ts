export type { HostProps, StyleValue } from './host-props';
export { PlainImage, PlainText, PlainView } from './plain-views';
export * from './views';
