import { langTerm, type TermKey } from '@/language';
import { isVisitPaid, type Selectors, type StoreState } from '@/store';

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
  const unsent = selectors.getSavedPrescription(state).length;
  const isRefused = selectors.getSubmittedPrescription(state).some(({ error_message }) => error_message);
  const isPaid = Boolean(visit?.has_been_paid) || isVisitPaid(visit);
  const isChargeable =
    selectors.isBillingRequired(state) &&
    Boolean(selectors.getUserCreditCardInfo(state, selectors.getCurrentVisitPatient(state))) &&
    selectors.isUserAbleToChargeCurrentVisit(state, selectors.getCurrentUser(state)) &&
    selectors.getVisitTypePreference(
      state,
      'billing_require_credit_card',
      'as-required',
      visit?.preferred_physician_id,
      visit?.visit_type_id,
    ) !== 'never';

  const sections: (SummarySection | false)[] = [
    {
      langTerm: 'health_records',
      icon: 'fal-fa-notes-medical',
      completed: true,
      status: langTerm('acknowledged'),
      testID: 'visitSummaryHealthRecord',
    },
    {
      langTerm: 'attachments',
      icon: 'fal-fa-paperclip',
      completed: true,
      status: `${attachments} ${langTerm(attachments === 1 ? 'attachment' : 'attachments')}`,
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
      // No pharmacy has an order that is still to be sent, or one whose sending failed.
      completed: unsent === 0 && !isRefused,
      status: unsent === 0 && isRefused ? langTerm('error') : `${unsent} ${langTerm('ready')}`,
      testID: 'visitSummaryPrescribe',
    },
    isChargeable && {
      langTerm: 'payments',
      icon: 'fal-fa-dollar-sign',
      completed: isPaid,
      status: langTerm(isPaid ? 'charged' : 'not_charged'),
      testID: 'visitSummaryPayments',
    },
  ];
  return sections.filter((section) => section !== false);
}
