// Enrollment, one's own account, and settings.

export { MyAccountPanel } from './my-account-panel/my-account-panel';
export { PersonalInfoPanel } from './personal-info/personal-info-panel';
export { PracticeRow } from './practice-rows/practice-row';
export { SpecialtyRow } from './practice-rows/specialty-row';
export { ResourcesPanel } from './resources-panel/resources-panel';
