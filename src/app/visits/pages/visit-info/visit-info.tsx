/*
 * Shows the details of one visit and offers the links and buttons that suit the viewer, the flow
 * and the visit's state. It builds on the summary base page, which it supplies with links, buttons
 * and a provider card flag, while the details themselves come from a fragment. It also watches the
 * stored visit: when that visit turns from running to ended under the viewer, a notice appears,
 * and closing it leads away from the page.
 */
import type { ReactNode } from 'react';
import { type ResolveContext, rarezeStyleFactory, type StyleSheet, type Values } from '@/framework';
import { pageFactory } from '@/navigation';
import { isProviderUser, isVisitEndedState, type Visit } from '@/store';
import { VisitInfoFragment } from '../../details/visit-info-fragment';
import { SummaryBasePage, type SummaryButton, type SummaryLink } from '../summary-base/summary-base';

const visitInfoPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({ details: { paddingTop: 0, paddingBottom: 24, paddingHorizontal: theme.DEFAULT_PADDING } }),
    baseSheet,
  );

pageFactory(
  visitInfoPageStyles,
  'VisitInfoPage',
  ({ Parent }) =>
    class VisitInfoPage extends Parent<object, { chatEnabled: boolean }> {
      override resolveProps(...args: Parameters<SummaryBasePage['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        const user = this.getStore(({ state, selectors }) => selectors.getCurrentUser(state));
        // The card is for a known viewer who isn't a provider, and only in the history flow. A
        // patient coming from `visitHistory` gets it; the same patient in the `visit` flow
        // doesn't, nor does anyone while no user is stored.
        const providerCard =
          props.routeInfo?.flow === 'visitHistory' && Boolean(user) && !isProviderUser(user);
        // Placed after the spread, so the computed value replaces any `providerCard` that was
        // passed in.
        return { ...props, providerCard };
      }

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          chatEnabled: selectors.getVisitTypePreference(state, 'chat_enabled', false),
        });
      }

      /** Tells the viewer when another person has ended the visit. */
      onStateUpdated_visit(visit: Visit | undefined, before: Visit | undefined) {
        // Only a change within the same visit counts. If visit 5 is replaced by an ended visit 6,
        // or the first visit has just been loaded, nothing has ended before the viewer's eyes.
        // During a transition the notice is skipped as well.
        if (!visit || visit.id !== before?.id || this.isWaiting('transition')) return;
        // The notice belongs to the step from not ended to ended. Later updates of a visit that
        // had already ended return here, so it isn't repeated.
        if (!isVisitEndedState(visit.state) || isVisitEndedState(before.state)) return;
        this.showAlertModal({
          title: this.langTerm('notice'),
          message: this.langTerm('visit_has_ended'),
          onClose: () => {
            // The viewer may have moved to another page while the notice was open; closing it must
            // not pull them away from there.
            if (this.getNavigationService()?.getCurrentPage() !== 'VisitInfoPage') return;
            // That leads a patient on to their own home.
            void this.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage', reset: true });
          },
        });
      }

      override getPageLinks(): readonly SummaryLink[] {
        return [
          {
            caption: this.langTerm('attachments'),
            icon: 'fal-fa-paperclip',
            eventID: 'attachments',
            onPress: () => this.navigateTo({ page: 'AttachmentsPage' }),
          },
          {
            caption: this.langTerm('chat'),
            icon: 'fas-fa-comments',
            eventID: 'chat',
            // A function rather than a value, so the preference is read from the state when the
            // link is asked whether to show.
            shouldShow: () => this.state.chatEnabled,
            onPress: () => this.navigateTo({ page: 'ChatPage' }),
          },
          {
            caption: this.langTerm('patient_details'),
            icon: 'fal-fa-clipboard-list',
            eventID: 'profile',
            shouldShow: this.hasHealthRecord,
            onPress: () => this.navigateTo({ page: 'PatientChartPage' }),
          },
        ];
      }

      /**
       * A patient can only download the visit, whatever the flow or state. Anybody else gets
       * buttons only for a submitted visit opened from `providerHome`: a submitted visit opened
       * from `visitHistory` gives an empty list.
       */
      override getPageButtons(): readonly SummaryButton[] {
        const { visit, isPatient, currentUser } = this.state;
        if (isPatient)
          return [{ caption: this.langTerm('download'), eventID: 'download', onPress: this.onDownloadVisit }];
        if (this.props.routeInfo?.flow !== 'providerHome' || visit?.state !== 'submitted') return [];
        return [
          {
            caption: this.langTerm('start_visit', '{^^term}'),
            eventID: 'start_visit',
            // The service refuses everybody else, such as a visit manager.
            shouldShow: () => isProviderUser(currentUser),
            onPress: () => this.startVisit(visit),
          },
          {
            caption: this.langTerm('cancel_visit', '{^^term}'),
            theme: 'cancel',
            type: 'link',
            eventID: 'cancel_visit',
            onPress: () => this.cancelVisit(visit),
          },
        ];
      }

      override render(): ReactNode {
        // The fragment is handed a style and no visit, so a change to this page's state doesn't
        // reach it through props.
        return super.render(<VisitInfoFragment style={this.style('details')} />);
      }
    },
  () => ({
    providerHome: { pageType: 'summary', area: 'waitingRoom', title: { term: 'waiting_room' } },
    visitHistory: { pageType: 'summary', area: 'visitHistory', title: { term: 'details' } },
    visit: { pageType: 'summary', area: 'visit', title: { term: 'details' } },
  }),
  { parent: SummaryBasePage },
);
