export * from './buttons-helper';
export * from './data-source';
export * from './data-source-types';
export * from './fields-helper';
export * from './formable';
export * from './input-validations';
export * from './visibility-change';
