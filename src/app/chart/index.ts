// The visit's chart, and the patient's health history.

export { NO_ITEMS, readHealthList } from './health-history/health-list';
export { MedicalChartFragment, type MedicalChartFragmentProps } from './health-history/medical-chart-fragment/medical-chart-fragment';
export { MiscQuestionsForm, type MiscQuestionsFormProps } from './health-history/misc-questions-form/misc-questions-form';
export { SelectableItemsList } from './health-history/selectable-items-list/selectable-items-list';
