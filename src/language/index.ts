// The term tables and their lookup.

export { es_months, es_weekdays } from './dates';
export { en_US, type TermKey } from './english';
export * from './locale';
export * from './lookup';
export { WEBSITE } from './operator';
export { es_MX } from './spanish';
export * from './types';
