// The patient's home, the request for a visit, and the survey.

export { VisitPriceRow } from './visit-price-row/visit-price-row';
export { VisitTypeRow } from './visit-type-row/visit-type-row';
