/*
 * Ends a visit request with one of two views, chosen by whether the session's visit has a
 * `scheduled_at`: the booked time with the provider's card, or the notification preferences.
 * `resolveState` gathers the visit, its provider and the reminder channels from the store, and
 * `render` and `next` both work from that state. The route's `shouldMount` decides whether the
 * page appears, and its `next` where it leads. A cancellation that arrives while the page is open
 * takes the patient home without a press.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, Icon, NavigationButtons } from '@/app/kit';
import { UserCard } from '@/app/people';
import { VisitNotificationPreferencesModal } from '@/app/visits';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import { isVisitCanceled, type User, type Visit } from '@/store';
import { HOME } from '../../request/routes';
import { centeredPageStyles } from '../request-page-styles';

interface SuccessState {
  visit: Visit | undefined;
  provider: User | undefined;
  /** By a text message or a call. */
  canBeReminded: boolean;
}

const route: RouteDeclaration = {
  area: 'requestForm',
  title: { term: 'confirmation_succcess', params: { format: '{^^term}' } },
  hasSideMenu: false,
  // A forward move outside the mobile view skips the page when a time is set. Going back, a mobile
  // view or a visit without a time is each enough to show it.
  shouldMount: ({ direction, isMobileView, state, selectors }) =>
    direction === 'back' || isMobileView || !selectors.getCurrentVisit(state)?.scheduled_at,
  next({ state, selectors }) {
    const visit = selectors.getCurrentVisit(state);
    return visit?.scheduled_at || isVisitCanceled(visit) ? HOME : { flow: 'visit' };
  },
};

/** Says that a request was sent. Only links lead here. */
pageFactory(
  centeredPageStyles,
  'VisitConfirmationSuccessPage',
  ({ Parent }) =>
    class VisitConfirmationSuccessPage extends Parent<object, SuccessState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          visit: selectors.getCurrentVisit(state),
          provider: selectors.getCurrentVisitProvider(state),
          canBeReminded: ['sms', 'voice'].some((kind) => selectors.getChannelOfKind(state, kind)?.is_active),
        });
      }

      /**
       * Acts only on the change into canceled, so later updates of an already canceled visit do
       * not navigate again.
       */
      onStateUpdated_visit(visit: Visit | undefined, before: Visit | undefined) {
        if (isVisitCanceled(visit) && !isVisitCanceled(before))
          this.delay(() => this.navigateTo({ ...HOME, unasked: true }));
      }

      next(): unknown {
        const { visit, canBeReminded } = this.getState();
        // The reminder check applies only to a visit with a time. With SMS inactive and voice
        // active `canBeReminded` is true and the page is left; with neither active the toast is
        // shown and `navigateNext` is not reached.
        if (!visit?.scheduled_at) {
          this.triggerAnalyticsEvent({
            action: 'selected',
            actionTarget: 'visitScheduled',
            targetType: 'button',
          });
        } else if (!canBeReminded) {
          return this.showToastError(this.langTerm('please_select_at_least_one_notification_method'));
        }
        return this.navigateNext();
      }

      renderScheduledVisitView(scheduledAt: string): ReactNode {
        // The translated `date_at_time` term becomes the format for `moment`, so literal words in
        // it need square brackets. `LT` prints the time in the manner of the moment locale.
        const time = moment(scheduledAt);
        return (
          <>
            <Icon icon="fal-fa-calendar-check" style={this.style('icon')} />
            <AdvancedText style={this.style('headLine')}>
              {this.langTerm('visit_successfully_scheduled_with', '{term}:')}
            </AdvancedText>
            <UserCard user={this.state.provider} />
            <AdvancedText style={this.style('headLine')}>
              {time.format(this.langTerm('date_at_time', { date: 'MMMM Do YYYY', time: 'LT' }))}
            </AdvancedText>
            <AdvancedText style={this.style('text')}>
              {this.langTerm('please_log_in_x_minutes_before_your_visit')}
            </AdvancedText>
          </>
        );
      }

      renderSeeNowView(): ReactNode {
        // Inline and without buttons of its own, the modal leaves the page's button as the way
        // onward.
        return (
          <VisitNotificationPreferencesModal
            inline
            buttons={[]}
            closeButton={false}
            hasBorder={false}
            defaultSizeConstraints={false}
          />
        );
      }

      override render(): ReactNode {
        const scheduledAt = this.state.visit?.scheduled_at;
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <ContainerView style={this.style('middle')}>
              {scheduledAt ? this.renderScheduledVisitView(scheduledAt) : this.renderSeeNowView()}
            </ContainerView>
            <NavigationButtons vertical={this.isMobileView}>
              {this.renderGoBackButton()}
              <Button
                caption={this.langTerm(scheduledAt ? 'done' : 'okay')}
                eventID="doneVisitConfirmation"
                testID="next"
                disabled={this.isWaiting('data')}
                onPress={this.next}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({ requestVisit: route, editVisit: route }),
);
