import moment from 'moment';
import type { ConfirmModalProps } from '@/app/kit';
import type { ComponentBase } from '@/framework';
import { langTerm } from '@/language';
import type { FlowName } from '@/navigation';
import type { Store, Visit } from '@/store';
import { isRequestFlow } from './routes';

/** What the practice, or another device, can change while the patient reads it. */
export function summarizeReview(
  { selectors, getState }: Store,
  visit: Visit,
  time: Visit['scheduled_at'] | number,
): string {
  const { patient_id, visit_type_id, preferred_physician_id: providerID } = visit;
  const readPrice = (name: 'billing_default_price_cents' | 'insurance_manual_price_cents') =>
    selectors.getVisitTypePreference(getState(), name, 0, providerID, visit_type_id);
  return [
    patient_id,
    visit_type_id,
    // The first available one may be somebody else by now.
    !visit.prefers_first_available && providerID,
    time && moment(time).valueOf(),
    readPrice('billing_default_price_cents'),
    readPrice('insurance_manual_price_cents'),
  ].join();
}

/** Hands the session's visit to the web UI's review. False where there is no web UI for it. */
export function handOverToReview(page: ComponentBase, flow?: FlowName): boolean {
  const store = page.getStore();
  const state = store?.getState();
  const { visitID, scheduledAt } = state?.data.session.visit ?? {};
  const visit = state && store?.selectors.getCurrentVisit(state);
  if (store && visit)
    void page.enterSession({
      visit: { reviewed: summarizeReview(store, visit, scheduledAt || visit.scheduled_at) },
    });
  // A flow by which the web UI returned is no way back into the request.
  const initialFlow = [flow, state?.ui.intentParams['initialFlow']].find(isRequestFlow) ?? 'editVisit';
  return page.switchToNuv(
    'patient/intake/review_details',
    { visitID, initialFlow, scheduledAt },
    'VisitConfirmationPage',
  );
}

/** The question before a request is thrown away. */
export const startOverQuestion = (): ConfirmModalProps => ({
  title: langTerm('patient_are_you_sure_cancel_visit_title'),
  message: langTerm('you_have_to_start_over'),
  defaultAction: 'no',
});
