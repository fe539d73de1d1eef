/*
 * Registers the page on which a guest waits for the host's decision. Events and a request at
 * mounting all lead to askForAnswer, which writes a final answer into the store. The change of the
 * attendee's status there, whatever caused it, calls enterVisit or leave through
 * onStateUpdated_currentAttendee. So the store is the one place where the decision is read, and
 * enterVisit checks it again after each slow step.
 */
import type { ReactNode } from 'react';
import { getStatus } from '@/api';
import type { HeaderBarProps } from '@/app/chrome';
import { ContainerView, PageHeader, StaysOn } from '@/app/kit';
import { Events, type ResolveContext, type Values } from '@/framework';
import { holdRoute, pageFactory, type RouteDeclaration } from '@/navigation';
import type { ID, User, VisitAttendee } from '@/store';
import { getHome, getParams, isGuest, isVisitOverError } from '../join-attendee';
import { attendeeNoticeStyles } from './attendee-page-styles';

interface AttendeeWaitingState {
  currentAttendee: VisitAttendee | undefined;
  currentUser: User | undefined;
  /** The guest has an account of their own. */
  hasHome: boolean;
}

/**
 * The pause before asking again or trying to enter again, five seconds.
 */
const RETRY_MS = 5000;

const route: RouteDeclaration = {
  title: { term: 'welcome' },
  authorizationRequired: true,
  hasSideMenu: false,
  scopes: ['quick_entry_visit'],
  next: { flow: 'visit', page: 'VideoChatPage', reset: true },

  /** Who was let into the invitation's visit already goes straight on. The session may hold another visit. */
  shouldMount({ direction, state, selectors }) {
    const visit = selectors.getCurrentVisit(state);
    // Without a visitID in the invitation, the session's own visit stands in and the comparison
    // below holds.
    const { visitID = visit?.id } = getParams(state.ui.intentParams);
    // Ids are compared as text, because a link may carry '42' where the store holds 42. Going
    // back, having no visit or holding another one shows the page.
    if (direction === 'back' || !visit || String(visitID) !== String(visit.id)) return true;
    // False only for someone already let in. A missing attendee gives undefined, which differs
    // from 'allowed', so the page is shown.
    return selectors.getVisitAttendeeForCurrentUser(state, visit)?.status !== 'allowed';
  },
};

/** A guest waits here until the host lets them in or turns them away. */
pageFactory(
  attendeeNoticeStyles,
  'AttendeeWaitingPage',
  ({ Parent }) =>
    class AttendeeWaitingPage extends Parent<object, AttendeeWaitingState> {
      /**
       * Set only when a user is known at mounting, which is why unmounting calls it optionally.
       */
      declare _releaseRoute?: () => void;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors, store } = context;
        return this.own(super.resolveState(context), {
          hasHome: Boolean(store && !isGuest({ selectors, store })),
          currentUser: selectors.getCurrentUser(state),
          currentAttendee: selectors.getAteendeeMembership(
            state,
            getParams(state.ui.intentParams).attendeeID,
          ),
        });
      }

      override componentMounted() {
        super.componentMounted();
        const { currentUser, intentParams } = this.state;
        const { attendeeID, visitID } = getParams(intentParams);
        const app = this.getApp();
        app?.mediaStatsManagerLogCtrlEvent(
          { event: 'visitAttendeeWaiting', attendeeMembershipId: attendeeID },
          { visitId: visitID },
        );
        // Holding the route needs the user's id, so nothing is held without a user.
        if (currentUser) {
          const urlParams = { membership_id: attendeeID, visit_id: visitID };
          const route = { flow: 'attendee', page: 'AttendeeWaitingPage', reset: true, urlParams } as const;
          // A new window leads guests who have an account to their own home page.
          this._releaseRoute = holdRoute(currentUser.id, route, this.state.hasHome ? 'window' : 'session');
        }
        // The subscription may come after the request at mounting, or again after a lost
        // connection, so the question is repeated then.
        this.on('userChannelSubscribed', this.askForAnswer, app);
        // Events of other visits are ignored. The ids are compared as text here too.
        this.on('visitStateChanged', (id: ID) => String(id) === String(visitID) && this.askForAnswer(), app);
        // Asks at once, as the decision may have been made before this page was there to listen.
        void this.askForAnswer();
      }

      override componentUnmounting() {
        this._releaseRoute?.();
        super.componentUnmounting();
      }

      /**
       * Asks the service whether the guest was let in. The event may have come while the connection was down,
       * and there is none for a guest when the visit ends.
       */
      async askForAnswer(): Promise<void> {
        const { currentUser, intentParams } = this.state;
        const { visitID, token } = getParams(intentParams);
        // Without a user or a visit there is nothing to ask about, and no retry is planned.
        if (!currentUser || !visitID) return;
        try {
          const { attendee } =
            (await this.rarezeAPI('getAttendeeInfo', { visitID, attendeeID: currentUser.id })) ?? {};
          // The host has not heard of a guest whose request was lost on the way here.
          if (attendee?.status === 'invited' && token)
            await this.rarezeAPI('requestPermissionAttendee', {
              visit_id: String(visitID),
              membership_id: String(attendee.id),
              token,
            });
          // Only the two final answers go into the store, where the change of status sets off the
          // next step. With 'invited' the guest simply goes on waiting.
          if (attendee && ['allowed', 'removed'].includes(attendee.status))
            await this.getStore()?.multiDispatchUpdate({ data: { visit_attendees: [attendee] } });
        } catch (error) {
          // A visit that is over ends the waiting. A status such as 503 is asked again after
          // RETRY_MS, while a 403 is not, so the next question then comes with an event.
          if (isVisitOverError(error))
            await this.navigateTo({
              flow: 'attendee',
              page: 'AttendeeThanksPage',
              reset: true,
              unasked: true,
            });
          else if (getStatus(error) >= 500) this.delay(this.askForAnswer, RETRY_MS, 'askForAnswer');
        }
      }

      override renderPageHeaderBar(props?: Partial<HeaderBarProps>) {
        return super.renderPageHeaderBar({ hideHeaderActions: true, ...props });
      }

      onStateUpdated_currentAttendee(attendee?: VisitAttendee, previous?: VisitAttendee) {
        // The attendee may be stored again with the same status. Without this check each such
        // update would start another entry or another departure.
        if (attendee?.status === previous?.status) return;
        if (attendee?.status === 'allowed') void this.enterVisit();
        else if (attendee?.status === 'removed') void this.leave();
      }

      /** The host may think again while the visit loads. */
      getAdmittedVisitID(): number | undefined {
        // Read from the store at the moment of the call and not from this.state, so that a
        // decision withdrawn in the meantime is noticed.
        const attendee = this.getStore(({ state, selectors }) =>
          selectors.getAteendeeMembership(state, getParams(state.ui.intentParams).attendeeID),
        );
        // Gives the visit's id only while the status is 'allowed'. Anything else becomes
        // undefined.
        return (attendee?.status === 'allowed' && attendee.visit_id) || undefined;
      }

      async enterVisit(): Promise<void> {
        const visitID = this.getAdmittedVisitID();
        if (!visitID) return;
        // Still true only if the page is mounted and the guest is admitted to the same visit as at
        // the start. It is asked again after the waits, so a guest turned away meanwhile isn't led
        // into the visit.
        const isWanted = () => this.isMounted() && this.getAdmittedVisitID() === visitID;
        try {
          const answer = await this.rarezeAPI('getVisit', { visitID });
          if (!isWanted()) return;
          // Thrown so that an answer without a visit takes the same path as a failed request and
          // is tried again.
          if (!answer?.visit) throw new Error('The answer holds no visit');
          // The answer's data goes into the store before the visit is loaded into the session, and
          // the page changes only after both.
          await this.getStore()?.multiDispatchUpdate({ data: answer.data });
          await this.loadVisitIntoSession(answer.visit, { awaitingState: false });
          if (isWanted())
            await this.navigateTo({ flow: 'visit', page: 'VideoChatPage', reset: true, unasked: true });
        } catch (error) {
          // The guest sees no message and stays on the waiting page while the entry is tried
          // again.
          console.error('The visit could not be entered: ', error);
          // The host has let the guest in, and won't do so again.
          if (isWanted()) this.delay(this.enterVisit, RETRY_MS, 'enterVisit');
        }
      }

      async leave(): Promise<void> {
        const app = this.getApp();
        // People with an account keep their session and learn of the refusal from a toast on their
        // home page. Other guests are logged out and get a page that tells them.
        if (this.state.hasHome) {
          const message = this.langTerm('organizer_denied_your_request');
          app?.pushToast({ type: 'info', message, outlastsPages: true });
          await this.navigateTo({ ...getHome(this.state.currentUser), unasked: true });
          return;
        }
        // The device has forgotten the session even when the service could not be told.
        await app?.logout({ navigate: false }).catch(() => undefined);
        await app?.navigateTo({ flow: 'attendee', page: 'AttendeeDenyPage', reset: true, unasked: true });
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('notice')}>
            <PageHeader
              pageTitle={this.langTerm('waiting_permission_to_join', '{^^^term}')}
              pageTitleStyle={this.style('title')}
              pageDescription={this.langTerm('waiting_message_permission')}
              pageIcon="fak-fa-connecting"
              pageIconStyle={this.style('waitingIcon')}
            />
          </ContainerView>,
        );
      }
    },
  () => ({ attendee: route }),
  { mixins: [Events, StaysOn] },
);
