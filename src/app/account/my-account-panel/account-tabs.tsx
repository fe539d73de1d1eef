/*
 * Defines the tabs of the account page as one table, in which each entry carries its texts, its
 * icon, an optional gate and a function that renders its panel. The account panel filters the
 * table by calling the gates with the current user and the store, and calls renderPanel for the
 * selected tab. The entries are built once, when the module loads, because that panel compares
 * them by identity. The helpers above the table supply gates and panel settings to its entries.
 */
import type { ComponentType, ReactNode } from 'react';
import {
  CreditCardPanel,
  getNoInsuranceCheckboxFieldDefinition,
  type InsuranceFieldContext,
  InsurancePanel,
} from '@/app/billing';
import {
  AllergiesMedicalInfoPanel,
  CurrentConditionsMedicalInfoPanel,
  FamilyHistoryMedicalInfoPanel,
  type MedicalInfoPanelProps,
  MedicalProceduresMedicalInfoPanel,
  MedicalQuestionnaireMedicalInfoPanel,
  MedicationsMedicalInfoPanel,
} from '@/app/chart';
import type { ButtonsHelperProps, FieldsHelperProps } from '@/app/kit';
import { PharmacySearchPanel } from '@/app/prescriptions';
import { AvailabilityPanel } from '@/app/scheduling';
import type { StoreContext } from '@/framework';
import type { TermKey } from '@/language';
import { isOwnerUser, isPatientUser, isProviderUser, isSchedulerUser, type User } from '@/store';
import { AgreementsPanel } from '../agreements/agreements-panel';
import { MyBioPanel } from '../biography/my-bio-panel';
import { NotificationsPanel } from '../notifications/notifications-panel';
import { PersonalInfoPanel } from '../personal-info/personal-info-panel';
import { PracticeInfoPanel } from '../practice-info/practice-info-panel';
import { ReportsPanel } from '../reports-panel/reports-panel';
import { SettingsPanel } from '../settings-panel/settings-panel';

/**
 * Only the truthiness of the result counts, hence unknown: a gate may return whatever a selector
 * gives. It gets just the state and the selectors, so it can be called without a mounted
 * component.
 */
type Gate = (user: User, store: Pick<StoreContext, 'state' | 'selectors'>) => unknown;

export interface AccountTab {
  /**
   * Identifies the tab in the selected state, in the areaSubMode parameter and in analytics, and
   * is also the default path segment. Changing it therefore changes more than this table.
   */
  id: string;
  caption: TermKey;
  description: TermKey;
  icon: string;
  /**
   * Replaces the icon when the current user is a patient. Without it patients see the same icon as
   * others.
   */
  patientIcon?: string;
  testID: string;
  /**
   * Lifts the limit on the page's width on wide screens. On a phone a page is never limited, so it
   * has no effect there.
   */
  isFullWidth?: boolean;
  /** The end of the path in the web UI: by default the tab's id, and false for a tab that has no page there. */
  segment?: string | false;
  /**
   * A tab without a gate is shown to whoever is signed in, as with personal-info and settings.
   */
  shouldShow?: Gate;
  renderPanel(user: User, isPhone: boolean): ReactNode;
}

/**
 * Supplies the gate and the panel that the health record tabs have in common, to be spread into an
 * entry. The item is the name the selector knows, which can differ from the tab's id: the tab
 * "family-history" asks for "family_history", and "questionnaire" asks for "questions". Passing
 * the id instead would ask about another item. The satisfies clause types the callbacks'
 * parameters while keeping both members required in the result, so the spread is checked.
 */
const healthRecord = (item: string, Panel: ComponentType<MedicalInfoPanelProps>) =>
  ({
    shouldShow: (user, { state, selectors }) =>
      isPatientUser(user) && selectors.isHealthRecordRequired(state, item),
    renderPanel: (user) => (
      <Panel patient={user} readOnly={false} formButtonDirection="horizontal" currentFlow="account" />
    ),
  }) satisfies Partial<AccountTab>;

const keepsSchedule = (user: User) => isProviderUser(user) || isSchedulerUser(user);

/**
 * Puts the checkbox ahead of the panel's own fields, and leaves those fields as they are when the
 * form is only viewed. The cast is needed because the helper's type does not promise the insurance
 * context, so this function fits only a panel that passes one.
 */
const withNoInsuranceBox: FieldsHelperProps['fields'] = (own, given) => {
  const context = given as InsuranceFieldContext;
  return context.viewOnly ? own : [getNoInsuranceCheckboxFieldDefinition(context), ...own];
};

/**
 * Keeps the last of the panel's own buttons, so the result depends on their order. An empty list
 * stays empty, and the list passed in is not changed.
 */
const onlyLastButton: ButtonsHelperProps['buttons'] = (own) => own.slice(-1);

/** In the order of the tab bar. */
export const ACCOUNT_TABS: readonly AccountTab[] = [
  {
    id: 'personal-info',
    caption: 'personal_info',
    description: 'your_personal_details',
    icon: 'fal-fa-user-circle',
    patientIcon: 'fal-fa-address-card',
    testID: 'personalInfoSection',
    segment: 'personal_info',
    // On a phone the location is requested "always", elsewhere "focussed". The panel is told that
    // it stands in the account page through myAccountView.
    renderPanel: (user, isPhone) => (
      <PersonalInfoPanel
        user={user}
        requestLocation={isPhone ? 'always' : 'focussed'}
        allowAvatarUpload
        avatarSize="large"
        myAccountView
      />
    ),
  },
  {
    id: 'insurance',
    caption: 'insurance',
    description: 'manage_your_insurance_info',
    icon: 'fal-fa-shield-plus',
    testID: 'insuranceSection',
    shouldShow: (user, { state, selectors }) => isPatientUser(user) && selectors.isInsuranceRequired(state),
    renderPanel: (user) => (
      <InsurancePanel columns={3} user={user} currentFlow="account" fields={withNoInsuranceBox} />
    ),
  },
  {
    id: 'allergies',
    caption: 'allergies',
    description: 'update_your_allergies',
    icon: 'fal-fa-allergies',
    testID: 'allergiesSection',
    ...healthRecord('allergies', AllergiesMedicalInfoPanel),
  },
  {
    id: 'medications',
    caption: 'medications',
    description: 'update_your_medications',
    icon: 'fal-fa-prescription-bottle-alt',
    testID: 'medicationsSection',
    ...healthRecord('medications', MedicationsMedicalInfoPanel),
  },
  {
    id: 'conditions',
    caption: 'conditions',
    description: 'update_your_conditions',
    icon: 'fal-fa-heartbeat',
    testID: 'conditionsSection',
    ...healthRecord('conditions', CurrentConditionsMedicalInfoPanel),
  },
  {
    id: 'procedures',
    caption: 'procedures',
    description: 'update_your_procedures',
    icon: 'fal-fa-syringe',
    testID: 'proceduresSection',
    ...healthRecord('procedures', MedicalProceduresMedicalInfoPanel),
  },
  {
    id: 'family-history',
    caption: 'family_history',
    description: 'update_your_family_history',
    icon: 'fal-fa-family-pants',
    testID: 'familyHistorySection',
    ...healthRecord('family_history', FamilyHistoryMedicalInfoPanel),
  },
  {
    id: 'questionnaire',
    caption: 'questionnaire',
    description: 'update_your_health_questionnaire',
    icon: 'fal-fa-clipboard-list-check',
    testID: 'questionnaireSection',
    ...healthRecord('questions', MedicalQuestionnaireMedicalInfoPanel),
  },
  {
    id: 'pharmacy',
    caption: 'pharmacy',
    description: 'update_your_preferred_pharmacy',
    icon: 'fal-fa-house-medical',
    testID: 'pharmacySection',
    isFullWidth: true,
    segment: false,
    shouldShow: (user, { state, selectors }) => isPatientUser(user) && selectors.isEprescribeRequired(state),
    // The fixed heights of 700 and 600 apply only beside the wide layout. On a phone the styles
    // are left undefined and the panel is laid out vertically instead.
    renderPanel: (_user, isPhone) => (
      <PharmacySearchPanel
        verticalLayout={isPhone}
        confirmSelection={false}
        listStyle={isPhone ? undefined : { height: 700 }}
        mapStyle={isPhone ? undefined : { height: 600 }}
        buttons={onlyLastButton}
      />
    ),
  },
  {
    id: 'payments',
    caption: 'payment_method',
    description: 'manage_your_payment_method',
    icon: 'fal-fa-credit-card',
    testID: 'paymentsSection',
    shouldShow: (user, { state, selectors }) => isPatientUser(user) && selectors.isBillingRequired(state),
    renderPanel: () => <CreditCardPanel />,
  },
  {
    id: 'biography',
    caption: 'biography',
    description: 'tell_patients_about_yourself',
    icon: 'fal-fa-file-certificate',
    testID: 'myBioSection',
    isFullWidth: true,
    shouldShow: isProviderUser,
    renderPanel: () => <MyBioPanel />,
  },
  {
    id: 'practice',
    caption: 'practice',
    description: 'your_practice_details',
    icon: 'fal-fa-building',
    testID: 'practiceSection',
    // Both checks must hold: an owner who is not a provider does not get this tab.
    shouldShow: (user) => isProviderUser(user) && isOwnerUser(user),
    renderPanel: () => <PracticeInfoPanel />,
  },
  {
    id: 'availability',
    caption: 'availability',
    description: 'set_your_schedule',
    icon: 'fal-fa-calendar-day',
    testID: 'availabilitySection',
    isFullWidth: true,
    segment: false,
    shouldShow: keepsSchedule,
    renderPanel: () => <AvailabilityPanel />,
  },
  {
    id: 'notifications',
    caption: 'notifications',
    description: 'manage_your_notifications',
    icon: 'fal-fa-bell',
    testID: 'notificationsSection',
    shouldShow: isProviderUser,
    renderPanel: () => <NotificationsPanel />,
  },
  {
    id: 'reports',
    caption: 'reports',
    description: 'run_your_reports',
    icon: 'fal-fa-file-chart-pie',
    testID: 'reportsSection',
    segment: false,
    // Compares with true, so a user for whom the role is undefined or null gets no reports tab.
    shouldShow: (user) => keepsSchedule(user) && user.has_reports_role === true,
    renderPanel: () => <ReportsPanel />,
  },
  {
    id: 'agreements',
    caption: 'agreements',
    description: 'access_your_agreements',
    icon: 'fal-fa-handshake',
    testID: 'agreementsSection',
    isFullWidth: true,
    shouldShow: isPatientUser,
    renderPanel: () => <AgreementsPanel />,
  },
  {
    id: 'settings',
    caption: 'settings',
    description: 'your_account_settings',
    icon: 'fal-fa-cog',
    testID: 'settingsSection',
    renderPanel: () => <SettingsPanel />,
  },
];
