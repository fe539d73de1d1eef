/*
 * Derives the rows of the visit summary from the store: one for each kind of work, with its status
 * text and whether it is done. Health records and attachments are listed for every visit, the
 * others only where a preference or the visit calls for them. Nothing is kept between calls, so a
 * caller gets fresh rows by calling again with new state.
 */
import { isHistoryAcknowledged } from '@/app/patients';
import { hasOrdersLeft } from '@/app/prescriptions';
import { langTerm, type TermKey } from '@/language';
import { isVisitPaid, type Selectors, type StoreState } from '@/store';

/**
 * langTerm is a key that the modal translates when it draws the row, whereas status is already
 * finished text.
 */
export interface SummarySection {
  langTerm: TermKey;
  icon: string;
  completed: boolean;
  status: string;
  testID: string;
}

/** What was done in the current visit and what is left, as far as the practice does these things. */
export function getSummarySections(state: StoreState, selectors: Selectors): SummarySection[] {
  const visit = selectors.getCurrentVisit(state);
  const attachments = visit?.attachments?.length ?? 0;
  const isSigned = Boolean(visit?.signed_at);
  // Where the visit type asks for no confirmation, the history counts as acknowledged without
  // being looked at.
  const patient = selectors.getCurrentVisitPatient(state);
  const isAcknowledged =
    !selectors.getVisitTypePreference(state, 'phi_require_chart_confirmation', false) ||
    isHistoryAcknowledged(selectors.getUserHealthRecord(state, patient)?.document);
  // Payment and completion can differ: an unpaid visit with a reason for no charge reads "not
  // charged" and is still complete.
  const isPaid = Boolean(visit?.has_been_paid) || isVisitPaid(visit);

  // A row whose condition fails leaves a falsy entry in its place.
  const sections: (SummarySection | false)[] = [
    {
      langTerm: 'health_records',
      icon: 'fal-fa-notes-medical',
      completed: isAcknowledged,
      status: langTerm(isAcknowledged ? 'acknowledged' : 'not_acknowledged'),
      testID: 'visitSummaryHealthRecord',
    },
    {
      langTerm: 'attachments',
      icon: 'fal-fa-paperclip',
      completed: true,
      status: `${attachments} ${langTerm(attachments === 1 ? 'attachment' : 'attachments', '{_term}')}`,
      testID: 'visitSummaryAttachments',
    },
    selectors.getPracticePreferenceValue(state, 'charting_enabled') && {
      langTerm: 'chart',
      icon: 'fal-fa-clipboard',
      completed: isSigned,
      status: langTerm(isSigned ? 'signed' : 'not_signed'),
      testID: 'visitSummaryChart',
    },
    selectors.getVisitEprescribeRequired(state) && {
      langTerm: 'eprescribe',
      icon: 'fal-fa-prescription',
      completed: !hasOrdersLeft(state, selectors),
      status: `${selectors.getSavedPrescription(state).length} ${langTerm('ready')}`,
      testID: 'visitSummaryPrescribe',
    },
    selectors.canChargeCurrentVisit(state) && {
      langTerm: 'payments',
      icon: 'fal-fa-dollar-sign',
      // With a reason for no charge nothing is left to do.
      completed: isPaid || Boolean(visit?.reason_for_no_charge),
      status: langTerm(isPaid ? 'charged' : 'not_charged'),
      testID: 'visitSummaryPayments',
    },
  ];
  return sections.filter((section) => section !== false);
}
