export * from './merge';
export * from './mutators';
export * from './normalise';
export * from './phi';
export * from './tables';
export * from './translators';
