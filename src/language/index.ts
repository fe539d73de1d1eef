export { es_months, es_weekdays } from './dates';
export type { TermKey } from './english';
export * from './locale';
export * from './lookup';
export { practiceTermsAddress, SUPPORT_EMAIL, SUPPORT_PHONE, WEBSITE } from './operator';
export * from './types';
