import moment from 'moment';
import type { ConfirmModalProps } from '@/app/kit';
import type { ComponentBase } from '@/framework';
import { langTerm } from '@/language';
import type { FlowName } from '@/navigation';
import type { Visit } from '@/store';
import { isRequestFlow } from './routes';

/** What must not change between the patient's review and the submission: whom the visit is for, and when it is. */
export const summarizeReview = ({ patient_id }: Visit, time: Visit['scheduled_at'] | number): string =>
  [patient_id, time && moment(time).valueOf()].join();

/** Hands the session's visit to the web UI's review. False where there is no web UI for it. */
export function handOverToReview(page: ComponentBase, flow?: FlowName): boolean {
  const store = page.getStore();
  const state = store?.getState();
  const { visitID, scheduledAt } = state?.data.session.visit ?? {};
  const visit = state && store?.selectors.getCurrentVisit(state);
  if (store && visit)
    void page.enterSession({
      visit: { reviewed: summarizeReview(visit, scheduledAt || visit.scheduled_at) },
    });
  // The web UI returns by flows of its own, which hold no step of the request.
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
