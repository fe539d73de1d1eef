/*
 * Draws one row for one connection to the call: a live preview, the participant's name with a role
 * where one applies, a masked phone number and, for the visit's provider, buttons to mute or
 * remove. resolveState copies the visit, the users and the moderator flags out of the store, and
 * the other methods read them from state. The buttons change nothing in the row itself: onMute and
 * onHang send signals through the app's video session manager, and the mute button is coloured by
 * what the store says.
 */
import type { ReactNode } from 'react';
import { AdvancedText, IconButton } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values, View } from '@/framework';
import { getAttendeeName, isAttendeeUser, isNameless, type User, type Visit } from '@/store';
import { isMutedByModerator } from '../../session/own-attendee';
import type { VideoStream } from '../../session/video-types';
import { hasGuests, maskPhoneNumber } from '../participant';
import { VideoSubscriberView } from '../subscriber-view/video-subscriber-view';
import { attendeeRowStyles } from './attendee-row-styles';

interface AttendeeRowProps {
  stream: VideoStream;
  /**
   * Passed straight on to the preview; the row itself makes no use of it.
   */
  showPin?: boolean;
}

interface AttendeeRowState {
  currentVisit: Visit | undefined;
  currentUser: User | undefined;
  user: User | undefined;
  /** The viewer is the visit's provider, who moderates the call. */
  isOfficiator: boolean;
  /**
   * Looked up with the connection's identity as well as the user's attendee record. It colours the
   * mute button and decides which way the next press goes.
   */
  moderatorMuted: boolean;
}

/** One connection to the call: a preview, who it is, and the moderator's buttons. */
export const AttendeeRow = componentFactory(
  'AttendeeRow',
  ({ Parent }) =>
    class AttendeeRow extends Parent<AttendeeRowProps, AttendeeRowState> {
      static override styleSheet = attendeeRowStyles;

      override resolveState(context: ResolveContext<AttendeeRowProps>): Values {
        const { state, selectors, props } = context;
        const { userID, identity } = props.stream;
        const currentVisit = selectors.getCurrentVisit(state);
        const currentUser = selectors.getCurrentUser(state);
        // The provider check asks for a current user first. Without that, a missing user and a
        // missing visit would compare undefined with undefined, and the viewer would pass for the
        // provider.
        return this.own(super.resolveState(context), {
          currentVisit,
          currentUser,
          user: selectors.getUser(state, userID),
          isOfficiator: Boolean(currentUser) && currentUser?.id === currentVisit?.preferred_physician_id,
          moderatorMuted: isMutedByModerator(
            selectors.getVisitAttendeeForUser(state, currentVisit, userID),
            identity,
          ),
        });
      }

      /**
       * Looked up at each call and not kept in state. The result is undefined while there is no
       * app.
       */
      getSession() {
        return this.getApp()?.videoSessionManagerGetVideoSessionByVisit(this.state.currentVisit);
      }

      /**
       * Compares users, not connections: a second device of the viewer is also an own row, so it
       * is mirrored, captioned as the viewer's and left without buttons.
       */
      isOwnRow(): boolean {
        return this.props.stream.userID === this.state.currentUser?.id;
      }

      /**
       * Works as a toggle. The signal carries the opposite of the present state: with
       * moderatorMuted false it sends true, and the next press sends false once the store has
       * taken over the change.
       */
      onMute() {
        const { userID, identity } = this.props.stream;
        const { currentUser, moderatorMuted } = this.state;
        if (!currentUser) return;
        // The target is named by user and identity together, the same pair that resolveState uses
        // to look up the muted state.
        this.getApp()?.videoSessionManagerSendSignal(this.getSession(), 'moderatorUpdateAttendeeProperty', {
          property: 'muteAudio',
          value: !moderatorMuted,
          initiatorUser: currentUser.id,
          targetUsers: [{ userID, identity }],
        });
      }

      /**
       * Asks before it removes anyone. Nothing is sent until the viewer confirms, and without a
       * user, a visit or a session the dialog does not even open.
       */
      onHang() {
        const { userID, streamId } = this.props.stream;
        const { currentUser, currentVisit } = this.state;
        if (!currentUser || !currentVisit || !this.getSession()) return;
        const streams = this.getApp()?.videoSessionManagerGetStreams(currentVisit) ?? [];
        // Removing the patient ends the whole visit unless a guest is still connected. With only
        // patient and provider among the streams this is true; with one guest more it is false,
        // and just the one connection is closed.
        const endsVisit = userID === currentVisit.patient_id && !hasGuests(streams, currentVisit);
        // Fixed before the dialog opens, so that the signal matches the question the viewer
        // answered, even if people join or leave in the meantime.
        const closing = {
          visitID: currentVisit.id,
          attendeeID: userID,
          initiatorUser: currentUser.id,
          connectionID: streamId,
          endsVisit,
        };
        this.showConfirmModal({
          title: this.langTerm(
            endsVisit ? 'provider_are_you_sure_end_visit_title' : 'are_you_sure_end_attendee_connection',
          ),
          message: endsVisit
            ? this.langTerm('provider_are_you_sure_end_visit_message')
            : getAttendeeName(this.state.user),
          layoutMode: 'sidebar-avoiding',
          defaultAction: 'yes',
          // The session is fetched again here, since time may have passed while the dialog was
          // open.
          onConfirm: () => {
            this.getApp()?.videoSessionManagerSendSignal(
              this.getSession(),
              'moderatorCloseAttendeeConnection',
              closing,
            );
          },
        });
      }

      /** Guests are not told who is the patient. */
      getRoleCaption(): string | undefined {
        const { userID } = this.props.stream;
        const { currentUser, currentVisit, user } = this.state;
        // Comes before the other cases, so a guest sees no caption at all, not even on their own
        // row. A participant without a name gets none either, as there is nothing to put it
        // behind.
        if (isAttendeeUser(currentUser) || isNameless(user)) return undefined;
        // Must precede the role checks: a provider looking at their own row reads "you" and not
        // "provider".
        if (this.isOwnRow()) return this.langTerm('you');
        if (userID === currentVisit?.patient_id) return this.langTerm('patient', '{^term}');
        return userID === currentVisit?.preferred_physician_id
          ? this.langTerm('provider', '{^term}')
          : undefined;
      }

      /**
       * The style is a key of the row's style sheet, not a style object. An empty text gives no
       * element, so a missing phone number leaves no blank line.
       */
      renderLine(text: string, style: string): ReactNode {
        if (!text) return null;
        return (
          <AdvancedText style={this.style(style)} numberOfLines={1} raw>
            {text}
          </AdvancedText>
        );
      }

      renderControls(): ReactNode {
        const { userID } = this.props.stream;
        const { moderatorMuted } = this.state;
        // Shared by both buttons so that they keep the same size and shape. The colours are set on
        // each button, because only the mute button has an active look.
        const look = {
          radius: 19,
          size: this.styleProp<number>('ACTION_BUTTON_SIZE'),
          style: this.style('feedAction'),
        };
        return (
          <View style={this.style('controls')}>
            <IconButton
              {...look}
              icon="fas-fa-microphone-slash"
              testID={`muteAttendee${userID}`}
              tooltip={this.langTerm('mute')}
              iconContainerStyle={this.style(
                'feedActionContainer',
                moderatorMuted && 'feedActionContainerActiveRed',
              )}
              iconStyle={this.style(moderatorMuted ? 'textColorActive' : 'textColor')}
              onPress={this.onMute}
            />
            <IconButton
              {...look}
              icon="fas-fa-phone-hangup"
              testID={`endAttendeeConnection${userID}`}
              tooltip={this.langTerm('remove')}
              iconContainerStyle={this.style('feedActionContainer')}
              iconStyle={this.style('redColor')}
              onPress={this.onHang}
            />
          </View>
        );
      }

      override render(): ReactNode {
        const { stream, showPin, testID } = this.props;
        const { user, isOfficiator } = this.state;
        // The role goes in brackets behind the name. Without a role the name stands alone, with no
        // empty brackets.
        const name = getAttendeeName(user);
        const role = this.getRoleCaption();
        return (
          <View className={this.getRootClassName()} style={this.style('container')} testID={testID}>
            <View style={this.style('preview')}>
              <VideoSubscriberView
                style={this.style('subscriberView')}
                userID={stream.userID}
                stream={stream}
                mirrorVideo={this.isOwnRow()}
                showPin={showPin}
                showTalking
                showAudioLevel
                pip
              />
            </View>
            <View style={this.style('attendeeData')}>
              {this.renderLine(role ? `${name} (${role})` : name, 'attendeeName')}
              {!isNameless(user) && this.renderLine(maskPhoneNumber(user?.phone_cell), 'attendeePhone')}
              {isOfficiator && !this.isOwnRow() && this.renderControls()}
            </View>
          </View>
        );
      }
    },
);
