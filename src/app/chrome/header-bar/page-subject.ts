import type { ResolveContext } from '@/framework';
import { isPatientUser } from '@/store';

const FLOWS = [
  'patientHome',
  'account',
  'requestVisit',
  'scheduleVisit',
  'confirmVisit',
  'editVisit',
  'visit',
];

/** They are about the whole family, or name the person themselves. */
const OF_NOBODY = [
  'UpcomingVisitPage',
  'ChoosePatientPage',
  'MyAccountPage',
  'HelpPage',
  'MultiPracticePage',
];

interface PageSubject {
  /** Whose data a page is about. */
  person?: string | null;
  practice?: string | null;
}

/** Said only to patients who could mix them up: parents, and those with several practices. */
export function getPageSubject(
  { state, selectors }: Pick<ResolveContext, 'state' | 'selectors'>,
  { flow = '', page = '' }: { flow?: string; page?: string } = {},
): PageSubject {
  const holder = selectors.getMasterUser(state);
  if (!holder || !isPatientUser(holder) || !FLOWS.includes(flow)) return {};
  const visit = flow === 'visit' ? selectors.getCurrentVisit(state) : undefined;
  const person = selectors.getVisitPatient(state, visit) ?? selectors.getCurrentUser(state);
  const practice = selectors.getPractice(state, visit?.practice_id) ?? selectors.getCurrentPractice(state);
  const isParent = selectors.getDependents(state, holder).length > 0;
  const concernsPractice = flow !== 'account' || page === 'UpcomingVisitPage';
  return {
    ...(isParent && !OF_NOBODY.includes(page) && { person: person?.full_name }),
    ...(concernsPractice && (holder.practice_ids?.length ?? 0) > 1 && { practice: practice?.name }),
  };
}
