export type { ChildState } from './child-states';
export * from './modal-manager';
export * from './overlay';
export * from './paper';
export type { AnchorPosition, Box, Placement, Quadrant } from './place-at-anchor';
export { SETTLING_MS, settle } from './settle';
export * from './transition-group';
