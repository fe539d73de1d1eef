// Prescribing, and choosing a pharmacy.

export { hasOrdersLeft } from './orders-left';
export { PrescriptionSelectModal } from './pages/prescription-select-modal';
export { PrescriptionPanel } from './panels/prescription-panel';
export { SupplyPanel } from './panels/supply-panel';
export { PharmacyRow } from './pharmacy/pharmacy-row/pharmacy-row';
export { PharmacySearchPanel } from './pharmacy/pharmacy-search-panel/pharmacy-search-panel';
export { PrescriptionActions } from './prescription-actions';
export { PrescriptionFragment, type PrescriptionLists } from './prescription-list/prescription-fragment';
