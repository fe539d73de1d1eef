/*
 * Lists the streams of the current visit's call, and lets the visit's provider mute the others and
 * invite more people. The streams come from the application's video session and the attendee
 * records from the store; the two are matched by user ID to tell who is muted. Muting only sends a
 * signal: the switch keeps no state of its own and turns once the records say so. The records are
 * loaded on mounting and again after an invitation.
 */
import type { ReactNode } from 'react';
import { AddAttendeeForm } from '@/app/attendees';
import { IconButton, List, LoadingSpinner, PanelBase, SwitchField } from '@/app/kit';
import { componentFactory, type ResolveContext, ScrollView, type Values, View } from '@/framework';
import { isVisitActive, type VisitAttendee } from '@/store';
import { isMutedByModerator } from '../../session/own-attendee';
import { VideoEvents } from '../../session/video-events';
import type { VideoStream } from '../../session/video-types';
import { AttendeeRow } from '../../tiles/attendee-row/attendee-row';
import { canPin } from '../../tiles/participant';
import { loadAttendees } from '../load-attendees';
import { visitAttendeesPanelStyles } from './visit-attendees-panel-styles';

interface VisitAttendeesPanelState {
  /** The viewer is the visit's provider, and the visit is under way. */
  canModerate: boolean;
  showForm: boolean;
  visitAttendees: readonly VisitAttendee[];
}

/** Everybody who is connected to the call, with the provider's tools for them. */
export const VisitAttendeesPanel = componentFactory(
  'VisitAttendeesPanel',
  ({ Parent }) =>
    class VisitAttendeesPanel extends Parent<object, VisitAttendeesPanelState> {
      static override styleSheet = visitAttendeesPanelStyles;

      override construct() {
        super.construct();
        this.videoEventsSubscribeTo('session');
      }

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const visit = selectors.getCurrentVisit(state);
        return this.own(super.resolveState(context), {
          ...this.getState({ showForm: false }),
          visitAttendees: selectors.getVisitAttendees(state, visit),
          canModerate:
            isVisitActive(visit) && visit?.preferred_physician_id === selectors.getCurrentUserID(state),
        });
      }

      override componentMounting() {
        super.componentMounting();
        void this.runNamedAction('getAttendees');
      }

      /**
       * Reached by name, through runNamedAction('getAttendees'), and not called directly.
       */
      getAttendeesAction() {
        return loadAttendees(this, this.state.visit?.id);
      }

      /**
       * Streams are not part of this component's state. Without the forced update here and in the
       * next two handlers, the list would keep its old rows when somebody joins, leaves or is cut
       * off.
       */
      onVideoSessionStreamCreated() {
        this.forceUpdate();
      }

      onVideoSessionStreamDestroyed() {
        this.forceUpdate();
      }

      onVideoSessionDisconnected() {
        this.forceUpdate();
      }

      getActiveAttendees(): readonly VideoStream[] {
        const { visit } = this.state;
        // Gives an empty list without a visit and also when the application has no streams for it,
        // so callers need no check of their own.
        return (visit && this.getApp()?.videoSessionManagerGetStreams(visit)) ?? [];
      }

      /** Every connection but the provider's own. */
      getModerated(): VideoStream[] {
        const providerID = this.state.visit?.preferred_physician_id;
        // Streams without a user ID are left out too, as the signal names its targets by user.
        // With provider 2, the streams 2_a, 1_a and 1_b leave 1_a and 1_b.
        return this.getActiveAttendees().filter(({ userID }) => userID && userID !== providerID);
      }

      /**
       * A record belongs to a user, who may be connected more than once, so the user finds the
       * record and the identity decides about this one connection.
       */
      isMuted({ userID, identity }: VideoStream): boolean {
        return isMutedByModerator(
          this.state.visitAttendees.find(({ user_id }) => user_id === userID),
          identity,
        );
      }

      onProviderMuteAllChange(isOn: unknown) {
        const app = this.getApp();
        const { visit } = this.state;
        const providerID = visit?.preferred_physician_id;
        // Without a provider the signal would have no initiator, and getModerated would exclude
        // nobody.
        if (!providerID) return;
        const session = app?.videoSessionManagerGetVideoSessionByVisit(visit);
        // The targets are the connections of this moment. Somebody who joins later is not among
        // them, and the switch shows "on" again only when that connection is muted as well.
        app?.videoSessionManagerSendSignal(session, 'moderatorUpdateAttendeeProperty', {
          property: 'muteAudio',
          value: Boolean(isOn),
          initiatorUser: providerID,
          targetUsers: this.getModerated().map(({ userID, identity }) => ({ userID, identity })),
        });
      }

      showAttendeeForm() {
        this.setState({ showForm: true });
      }

      hideAttendeeForm() {
        this.setState({ showForm: false });
      }

      /**
       * Loads the records again and leaves `showForm` alone; the form closes through
       * hideAttendeeForm.
       */
      onAttendeeInvited() {
        void this.runNamedAction('getAttendees');
      }

      override renderTitle(...args: Parameters<PanelBase['renderTitle']>): ReactNode {
        // `every` is true for an empty list, so the switch also asks for the length. Otherwise it
        // would show "on" while the provider is alone in the call.
        const moderated = this.getModerated();
        return (
          <View style={this.style('titleRow')}>
            {super.renderTitle(...args)}
            {this.state.canModerate && (
              <SwitchField
                testID="muteAllAttendees"
                accessibilityLabel={this.langTerm('mute_all')}
                theme="small"
                value={moderated.length > 0 && moderated.every(this.isMuted)}
                disabled={moderated.length === 0}
                uncheckedIcon="fas-fa-microphone"
                checkedIcon="fas-fa-microphone-slash"
                tooltip={this.langTerm('mute_all')}
                tooltipSide="bottom"
                onChange={this.onProviderMuteAllChange}
              />
            )}
          </View>
        );
      }

      renderAttendeesList(): ReactNode {
        if (this.isWaiting()) return <LoadingSpinner size="large" containerStyle={this.style('spinner')} />;
        const streams = this.getActiveAttendees();
        // Keyed by stream and not by user, because a person with two connections has two rows.
        const rows = streams.map((stream, place) => (
          <AttendeeRow
            key={stream.streamId}
            stream={stream}
            showPin={canPin(streams)}
            testID={`attendee-row-${place}`}
          />
        ));
        // The rows are built beforehand, so the list needs from `data` only their number, and
        // renderItem picks each one by its index.
        return (
          <List
            testID="visit-attendees-panel"
            style={this.style('list')}
            data={rows}
            itemHeight={this.styleProp<number>('ATTENDEE_ROW_HEIGHT')}
            renderItem={({ index }) => rows[index]}
          />
        );
      }

      /**
       * Draws either the form or the button that opens it. render calls this only for a provider
       * who may moderate.
       */
      renderForm(visitID: number): ReactNode {
        if (this.state.showForm) {
          const form = (
            <AddAttendeeForm
              visitID={visitID}
              onCancel={this.hideAttendeeForm}
              onCreated={this.onAttendeeInvited}
            />
          );
          // A phone that is held sideways has no room for all of it.
          return this.isMobileView ? (
            <ScrollView keyboardShouldPersistTaps="handled">{form}</ScrollView>
          ) : (
            form
          );
        }
        const size = this.styleProp<number>('ICON_SIZE_SMALL');
        const color = this.styleProp<string>('MAIN_COLOR');
        return (
          <View style={this.style('addArea')}>
            <IconButton
              icon="fal-fa-plus"
              caption={this.langTerm('add_attendee')}
              captionColor={color}
              inactiveColor={this.styleProp<string>('MAIN_TEXT_COLOR')}
              inactiveBackgroundColor={color}
              border={1}
              radius={size}
              size={size}
              eventID="addAttendeeToVisit"
              testID="addAttendeeToVisit"
              onPress={this.showAttendeeForm}
            />
          </View>
        );
      }

      override render(): ReactNode {
        const { visit, canModerate, showForm } = this.state;
        // On a phone the open form takes the place of the list. `canModerate` belongs to the test
        // because `showForm` stays set when the visit ends: without it the phone would then show
        // neither the form nor the list.
        const formTakesAll = this.isMobileView && canModerate && showForm;
        return super.render(
          <>
            {!formTakesAll && this.renderAttendeesList()}
            {canModerate && visit && this.renderForm(visit.id)}
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [VideoEvents] },
);
