export * from './application-base';
export * from './document-events';
export * from './modal-registry';
export * from './modal-stack-handler';
export * from './tooltip-stack-handler';
