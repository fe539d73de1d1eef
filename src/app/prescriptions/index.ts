// Prescribing, and choosing a pharmacy.

export { PrescriptionPanel } from './panels/prescription-panel';
export { SupplyPanel } from './panels/supply-panel';
export { PharmacyRow } from './pharmacy/pharmacy-row/pharmacy-row';
export { PharmacySearchPanel } from './pharmacy/pharmacy-search-panel/pharmacy-search-panel';
export { PrescriptionActions } from './prescription-actions';
export { PrescriptionFragment } from './prescription-list/prescription-fragment';
