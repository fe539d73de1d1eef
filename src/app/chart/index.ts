// The visit's chart, and the patient's health history.

export { ChartDrawer } from './chart-drawer/chart-drawer';
export { ChartFragment } from './chart-fragment/chart-fragment';
export { ChartPanel } from './chart-panel/chart-panel';
export { NO_ITEMS, readHealthList } from './health-history/health-list';
export {
  MedicalChartFragment,
  type MedicalChartFragmentProps,
} from './health-history/medical-chart-fragment/medical-chart-fragment';
export {
  AllergiesMedicalInfoPanel,
  CurrentConditionsMedicalInfoPanel,
  FamilyHistoryMedicalInfoPanel,
  type MedicalInfoPanelProps,
  MedicalProceduresMedicalInfoPanel,
  MedicalQuestionnaireMedicalInfoPanel,
  MedicationAllergiesMedicalInfoPanel,
  MedicationsMedicalInfoPanel,
  OtherAllergiesMedicalInfoPanel,
} from './health-history/medical-records-panel/medical-records-panel';
export {
  MiscQuestionsForm,
  type MiscQuestionsFormProps,
} from './health-history/misc-questions-form/misc-questions-form';
export { labelOf } from './health-history/selectable-items-list/items';
export { SelectableItemsList } from './health-history/selectable-items-list/selectable-items-list';
