// The practice's patient list, their profiles, and the front desk.

export { AdvocateAddPatientPanel } from './front-desk/advocate-add-patient-panel';
export { AdvocateCheckInPatientPanel } from './front-desk/advocate-check-in-patient-panel';
export { PatientsPanel } from './patients-panel/patients-panel';
export { isHistoryAcknowledged } from './profile/history-changes';
export { PatientProfilePanel } from './profile/patient-profile-panel';
export { CreateVisitModal } from './quick-entry/create-visit-modal';
