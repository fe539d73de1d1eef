export * from './focusable';
export * from './hoverable';
