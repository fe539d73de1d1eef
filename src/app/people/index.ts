// Showing, picking and editing one person.

export { BodyMetrics } from './body-metrics/body-metrics';
export { CreatePatientForm } from './create-patient-form/create-patient-form';
export { findPatient } from './find-patient';
export { HealthRecordFailure } from './health-record-failure/health-record-failure';
export { InsuranceValidationStatus } from './insurance-validation-status/insurance-validation-status';
export { PatientRow, type PatientRowProps } from './patient-row/patient-row';
export { PatientRowBase, type PatientRowBaseProps } from './patient-row/patient-row-base';
export { patientRowBaseStyles } from './patient-row/patient-row-styles';
export { PersonalInfoForm, type PersonalInfoFormProps } from './personal-info-form/personal-info-form';
export { SelectPatientField } from './pickers/select-patient-field';
export {
  type ProviderRowDescription,
  SelectProviderField,
  type SelectProviderFieldProps,
} from './pickers/select-provider-field';
export { SelectVisitTypeField } from './pickers/select-visit-type-field';
export { profileIsIncomplete } from './profile-is-incomplete';
export { type ProviderChoice, ProviderRow, type ProviderRowProps } from './provider-row/provider-row';
export { INSURANCE_DATE_FORMAT, isOwnPolicy, toPolicyHolder } from './user-actions/policy-holder';
export { UserActions, type UserData } from './user-actions/user-actions';
export { UserAvatar, type UserAvatarProps } from './user-avatar/user-avatar';
export { UserAvatarActions } from './user-avatar/user-avatar-actions';
export type { AvatarSize } from './user-avatar/user-avatar-styles';
export { UserCard, type UserCardProps } from './user-card/user-card';
