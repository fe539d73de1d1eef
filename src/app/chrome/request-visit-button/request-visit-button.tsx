/*
 * Draws one button for two cases, decided by whether the store has a visit pending submission.
 * With such a visit, a press opens it and goes on to the page where it continues; otherwise the
 * press is handed to the caller's `onPress`.
 */
import type { ReactNode } from 'react';
import { Button, type ButtonProps } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { isVisitUnscheduled, openVisit, type Visit } from '@/store';

/** Takes up the request that the patient left unfinished; without one, `onPress` begins a new one. */
export const RequestVisitButton = componentFactory(
  'RequestVisitButton',
  ({ Parent }) =>
    class RequestVisitButton extends Parent<ButtonProps, { pendingVisit: Visit | undefined }> {
      override resolveState(context: ResolveContext<ButtonProps>): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          pendingVisit: selectors.getPendingSubmissionVisit(state),
        });
      }

      async onPress({ event }: { event: unknown }): Promise<unknown> {
        const visit = this.getState('pendingVisit');
        if (!visit) return this.callProvidedCallback('onPress', { event });
        // The wait covers the opening of the visit, so the button shows as waiting until that has
        // ended.
        const open = () => this.waitOn('data', () => openVisit.call(this, visit));
        // A rejection counts as false, and a falsy outcome stops here, so nobody is taken to an
        // editing page for a visit that didn't open.
        if (!(await this.attempt('openVisit', open).catch(() => false))) return undefined;
        if (!isVisitUnscheduled(visit))
          return this.navigateTo({ flow: 'editVisit', page: 'GeneralAllergiesQuestionPage' });
        // The details page goes on the stack first, so it lies beneath the scheduling page.
        this.getNavigationService()?.stackPush('editVisit/VisitDetailsPage', { updatePage: false });
        return this.navigateTo({ flow: 'editVisit', page: 'ScheduleVisitPage' });
      }

      override render(): ReactNode {
        const isPending = Boolean(this.getState('pendingVisit'));
        return (
          <Button
            testID={isPending ? 'resumeVisit' : 'requestVisit'}
            {...this.passProps()}
            actionable
            caption={this.langTerm(isPending ? 'resume_request' : 'request_visit')}
            waiting={this.isWaiting()}
            onPress={this.onPress}
          />
        );
      }
    },
);
export type RequestVisitButton = InstanceType<typeof RequestVisitButton>;
