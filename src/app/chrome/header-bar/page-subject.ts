import type { ResolveContext } from '@/framework';
import type { PageName } from '@/navigation';
import { isAttendeeUser, isPatientUser } from '@/store';

const FLOWS = [
  'patientHome',
  'account',
  'requestVisit',
  'scheduleVisit',
  'confirmVisit',
  'editVisit',
  'visit',
  'visitHistory',
  'preAuth',
];

/** Pages about the whole family, or that name the person themselves. */
const OF_NOBODY = [
  'UpcomingVisitPage',
  'VisitHistoryPage',
  'ChoosePatientPage',
  'MyAccountPage',
  'HelpPage',
  'MultiPracticePage',
  // The address and the password belong to the account, also while it acts for a child.
  'SettingsPage',
];

/** Pages on which staff read or enter a patient's data without the card that says whose. */
const OF_A_PATIENT: readonly string[] = [
  'AttachmentsPage',
  'ChatPage',
  'GeneralAllergiesPage',
  'MedicationAllergiesPage',
  'MedicationsPage',
  'MedicalConditionsPage',
  'ProceduresPage',
  'FamilyHistoryPage',
  'MiscQuestionsPage',
  'ReviewInsuranceInformationPage',
  'EditPrescriptionPage',
  'PharmacySearchPage',
  'BillingSkipChargingPage',
  'BillingSuccessPage',
] satisfies PageName[];

interface PageSubject {
  /** Whose data a page is about. */
  person?: string | null;
  practice?: string | null;
}

/** Said to staff, and to patients who could mix them up: parents, and those with several practices. */
export function getPageSubject(
  { state, selectors }: Pick<ResolveContext, 'state' | 'selectors'>,
  { flow = '', page = '' }: { flow?: string; page?: string } = {},
): PageSubject {
  const holder = selectors.getMasterUser(state);
  if (!holder || isAttendeeUser(holder)) return {};
  if (!isPatientUser(holder))
    return OF_A_PATIENT.includes(page) ? { person: selectors.getShownPatient(state)?.full_name } : {};
  if (!FLOWS.includes(flow)) return {};
  const visit = flow.startsWith('visit') ? selectors.getCurrentVisit(state) : undefined;
  const person = selectors.getVisitPatient(state, visit) ?? selectors.getCurrentUser(state);
  const practice = selectors.getPractice(state, visit?.practice_id) ?? selectors.getCurrentPractice(state);
  const isParent = selectors.getDependents(state, holder).length > 0;
  const concernsPractice = flow !== 'account' || page === 'UpcomingVisitPage';
  return {
    ...(isParent && !OF_NOBODY.includes(page) && { person: person?.full_name }),
    ...(concernsPractice && (holder.practice_ids?.length ?? 0) > 1 && { practice: practice?.name }),
  };
}
