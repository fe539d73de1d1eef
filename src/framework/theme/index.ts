export * from './color';
export { getScreenInfo, type ScreenInfo } from './screen-info';
export * from './style-factory';
export * from './style-sheet';
export * from './style-types';
export * from './theme';
export * from './theme-properties';
