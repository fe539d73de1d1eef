import type { ReactNode } from 'react';
import type { HeaderBarProps } from '@/app/chrome';
import { Button, ContainerView, NavigationButtons, PageHeader } from '@/app/kit';
import { type ResolveContext, type Values, View } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import type { VisitAttendee } from '@/store';
import { getParams } from '../join-attendee';
import { attendeeNoticeStyles } from './attendee-page-styles';

interface AttendeeWaitingState {
  currentAttendee: VisitAttendee | undefined;
  /** The guest was let in, but the visit could not be read. */
  hasFailed: boolean;
}

const route: RouteDeclaration = {
  title: { term: 'welcome' },
  authorizationRequired: true,
  hasSideMenu: false,
  scopes: ['quick_entry_visit'],
  next: { flow: 'visit', page: 'VideoChatPage', reset: true },

  shouldMount({ direction, state, selectors }) {
    const visit = selectors.getCurrentVisit(state);
    if (direction === 'back' || !visit) return true;
    const attendee =
      selectors.getAteendeeMembership(state, getParams(state.ui.intentParams).attendeeID) ??
      selectors.getVisitAttendeeForCurrentUser(state, visit);
    // Being let into one visit is no way into another that the session holds.
    return attendee?.status !== 'allowed' || attendee.visit_id !== visit.id;
  },
};

/** A guest waits here until the host lets them in or turns them away. */
pageFactory(
  attendeeNoticeStyles,
  'AttendeeWaitingPage',
  ({ Parent }) =>
    class AttendeeWaitingPage extends Parent<object, AttendeeWaitingState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return {
          ...super.resolveState(context),
          ...this.getState({ hasFailed: false }),
          currentAttendee: selectors.getAteendeeMembership(
            state,
            getParams(state.ui.intentParams).attendeeID,
          ),
        };
      }

      override componentMounted() {
        super.componentMounted();
        const { attendeeID, visitID } = getParams(this.state.intentParams);
        this.getApp()?.mediaStatsManagerLogCtrlEvent(
          { event: 'visitAttendeeWaiting', attendeeMembershipId: attendeeID },
          { visitId: visitID },
        );
      }

      override renderPageHeaderBar(props?: Partial<HeaderBarProps>) {
        return super.renderPageHeaderBar({ hideHeaderActions: true, ...props });
      }

      onStateUpdated_currentAttendee(attendee?: VisitAttendee, previous?: VisitAttendee) {
        if (attendee?.status === previous?.status) return;
        if (attendee?.status === 'allowed') void this.enterVisit();
        else if (attendee?.status === 'removed') void this.leave();
      }

      /** The host may think again while the visit loads. */
      getAdmittedVisitID(): number | undefined {
        const attendee = this.getStore(({ state, selectors }) =>
          selectors.getAteendeeMembership(state, getParams(state.ui.intentParams).attendeeID),
        );
        return (attendee?.status === 'allowed' && attendee.visit_id) || undefined;
      }

      async enterVisit(): Promise<void> {
        const visitID = this.getAdmittedVisitID();
        if (!visitID) return;
        const isWanted = () => this.isMounted() && this.getAdmittedVisitID() === visitID;
        try {
          await this.waitOn('visit', async () => {
            const answer = await this.rarezeAPI('getVisit', { visitID });
            if (!isWanted()) return;
            if (!answer?.visit) throw new Error('The answer holds no visit');
            await this.getStore()?.multiDispatchUpdate({ data: answer.data });
            await this.loadVisitIntoSession(answer.visit, { awaitingState: false });
            if (isWanted()) await this.navigateTo({ flow: 'visit', page: 'VideoChatPage', reset: true });
          });
        } catch (error) {
          console.error('The visit could not be entered: ', error);
          if (isWanted()) this.setState({ hasFailed: true });
        }
      }

      async leave(): Promise<void> {
        const app = this.getApp();
        // The device has forgotten the session even when the service could not be told.
        await app?.logout({ navigate: false }).catch(() => undefined);
        await app?.navigateTo({ flow: 'attendee', page: 'AttendeeDenyPage', reset: true });
      }

      renderFailure(): ReactNode {
        const isBusy = this.isWaiting('visit');
        return (
          <View role="alert">
            <PageHeader
              pageIcon="fal-fa-triangle-exclamation"
              pageIconStyle={this.style('denialIcon')}
              pageDescription={this.langTerm('call_not_opened')}
            />
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('try_again', '{^term}')}
                actionable
                waiting={isBusy}
                disabled={isBusy}
                onPress={this.enterVisit}
              />
            </NavigationButtons>
          </View>
        );
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('notice')}>
            {this.state.hasFailed ? (
              this.renderFailure()
            ) : (
              <PageHeader
                pageTitle={this.langTerm('waiting_permission_to_join', '{^^^term}')}
                pageTitleStyle={this.style('title')}
                pageDescription={this.langTerm('waiting_message_permission')}
                pageIcon="fak-fa-connecting"
                pageIconStyle={this.style('waitingIcon')}
              />
            )}
          </ContainerView>,
        );
      }
    },
  () => ({ attendee: route }),
);
