export * from './events';
export * from './focusable';
export * from './hoverable';
export * from './intent-params';
export * from './keyboard-state';
export * from './scroll-proxy';
