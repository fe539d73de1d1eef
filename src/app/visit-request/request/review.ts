import type { ConfirmModalProps } from '@/app/kit';
import type { ComponentBase } from '@/framework';
import { langTerm } from '@/language';
import type { FlowName } from '@/navigation';
import { isRequestFlow } from './routes';

/** Hands the session's visit to the web UI's review. False where there is no web UI for it. */
export function handOverToReview(page: ComponentBase, flow?: FlowName): boolean {
  const state = page.getStore()?.getState();
  const { visitID, scheduledAt } = state?.data.session.visit ?? {};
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
