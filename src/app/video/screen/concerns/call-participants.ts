/*
 * Follows the other people in a call and answers what the video session reports about them.
 * Streams are read through getStreams when needed and aren't kept in this state, so stream events
 * force a render; a new stream may also be announced and complete the connection of both parties.
 * Signals from the moderator change attendee records or remove a connection, and may end the visit
 * through finish from CallEnding. Two sets and a flag remember what has been announced, removed
 * and logged, so that repeated events don't repeat the effect.
 */
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import { getAttendeeName, type ID, isVisitActive, type User, type VisitAttendee } from '@/store';
import { get } from '@/utils';
import type {
  ConnectionClosing,
  ModeratorUpdate,
  SignalEvent,
  StreamEvent,
  VideoStream,
} from '../../session/video-types';
import { hasGuests } from '../../tiles/participant';
import { CallCore, type CallProps } from '../call-core';
import { applyModeratorMute, chooseMainStream } from '../call-rules';
import { CallEnding } from './call-ending';

interface ParticipantsState {
  /** Patient and provider, then those who were invited. */
  visitAttendees: readonly VisitAttendee[];
  pinnedUserIdentity: ID | null;
  talkingUserIdentity: ID | null;
  playAudioMultipartyVisit: boolean;
  /** The video library, as the error log names it. */
  module?: string;
}

/**
 * The keys are also the endings of the language terms in showNotification, so a new kind needs its
 * texts as well as a sound.
 */
const SOUNDS = {
  connected: 'audio/visit-join-notification-sound.mp3',
  disconnected: 'audio/visit-leave-notification-sound.mp3',
};

/** The others in the room: their coming and going, who is shown, the moderator's signals, and the call's log. */
export const CallParticipants = mixinFactory(
  'CallParticipants',
  ({ Parent }) =>
    class CallParticipants extends Parent<object, ParticipantsState> {
      /** The users whose arrival has been announced. */
      readonly _userConnectStatus = new Set<ID>();
      /** The connections whose removal has been asked for. A person who returns has a new one. */
      readonly _removedConnections = new Set<string>();
      /**
       * Not reset in this class, so a screen logs the connection at most once, even if someone
       * leaves and returns. reportError sends it along as connectedAtSent.
       */
      _isConnectionReported = false;

      override resolveState(context: ResolveContext<CallProps>): Values {
        const { state, selectors } = context;
        // The attendees are those of the visit in the props, while the pinned and talking users
        // are those of the current visit in the store.
        return this.own(super.resolveState(context), {
          visitAttendees: selectors.getVisitAttendees(state, this.props.visitID),
          pinnedUserIdentity: selectors.getCurrentVisitVideoSessionPinnedUserIdentity(state),
          talkingUserIdentity: selectors.getCurrentVisitVideoSessionTalkingUserIdentity(state),
          playAudioMultipartyVisit: selectors.getUserPreferenceValue(state, 'audio_multiparty_visit'),
        });
      }

      // ---------------------------------------------------------------- who is there

      getSubscriberStreams(): VideoStream[] {
        // From the store itself: the own stream arrives before the state has heard of the own identity.
        const own = this.getStore(({ state, selectors }) =>
          selectors.getCurrentVisitVideoSessionIdentity(state),
        );
        // As long as the store knows no own identity, all streams that carry one pass the filter.
        return this.getStreams().filter(({ identity }) => identity !== own);
      }

      /**
       * The own stream is taken out before the choice, so it can't become the main picture even
       * when it is pinned or talking.
       */
      getDisplayedStream(): VideoStream | undefined {
        const { pinnedUserIdentity, talkingUserIdentity, provider, patient } = this.state;
        return chooseMainStream(this.getSubscriberStreams(), {
          pinnedUserIdentity,
          talkingUserIdentity,
          providerID: provider?.id,
          patientID: patient?.id,
        });
      }

      onVideoSessionConnected() {
        this.setState({ videoSessionReady: true });
      }

      /**
       * Only the flag changes: a lost session neither ends the visit nor forgets who was
       * announced.
       */
      onVideoSessionDisconnected() {
        this.setState({ videoSessionReady: false });
      }

      onVideoSessionStreamCreated({ stream }: StreamEvent) {
        // Stream and connection ids share this set. An id that is live again must be forgotten, or
        // closeAttendeeConection would ignore the next request to remove it.
        this._removedConnections.delete(stream.streamId);
        this.forceUpdate();
        // Checked at every new stream, since either party may be the last to arrive.
        this.checkAndReportConnected();
        this.notifyConnection(stream);
      }

      /**
       * Only draws again; the departure is announced by onVideoSubscriberDisconnected.
       */
      onVideoSessionStreamDestroyed() {
        this.forceUpdate();
      }

      onVideoSessionStreamPropertyChanged() {
        this.forceUpdate();
      }

      onVideoSubscriberDisconnected({ stream }: StreamEvent) {
        this.notifyDisconnection(stream);
      }

      // ---------------------------------------------------------------- announcements

      /** The person to announce: the patient to everyone, the provider only to the patient, guests never. */
      shouldNotify(userID: number): User | undefined {
        const { currentUser, isPatient, provider, patient } = this.state;
        // leaveRoom sets suspendVideoChat, so nobody is announced once the call has ended for the
        // viewer.
        if (userID === currentUser?.id || this.state.suspendVideoChat) return undefined;
        // With provider 1 and patient 2, a provider's screen searches [undefined, patient]: 2
        // finds the patient, a guest 5 finds nobody. The patient's screen searches both, so 1
        // finds the provider.
        return [isPatient ? provider : undefined, patient].find((person) => person?.id === userID);
      }

      notifyConnection({ userID }: VideoStream) {
        const person = this.shouldNotify(userID);
        // A second device of a person already announced stays silent.
        if (!person || this._userConnectStatus.has(userID)) return;
        this._userConnectStatus.add(userID);
        this.showNotification('connected', person);
      }

      notifyDisconnection({ userID }: VideoStream) {
        const person = this.shouldNotify(userID);
        // A person can be in the call with two devices, or by telephone as well.
        const isStillThere = this.getStreams().some((stream) => stream.userID === userID);
        // The closed stream must already be gone from getStreams, or it would count as still
        // there. While another stream remains, the user stays in the set, so a further device
        // isn't announced as an arrival.
        if (!person || isStillThere) return;
        // Lets a person who comes back be announced again.
        this._userConnectStatus.delete(userID);
        this.showNotification('disconnected', person);
      }

      showNotification(kind: keyof typeof SOUNDS, person: User) {
        const { isAttendee, isProvider, playAudioMultipartyVisit } = this.state;
        // Used for the two main parties: a provider reads 'patient_connected', a patient
        // 'provider_connected'. An attendee gets 'attendee_connected' for either person, told
        // apart by the name in the message.
        const other = isProvider ? 'patient' : 'provider';
        // The preference governs the sound alone; the toast appears in any case.
        if (playAudioMultipartyVisit) void this.getApp()?.playSound(SOUNDS[kind]);
        this.showToast({
          type: 'info',
          avoidSidebar: false,
          message: this.langTerm(`${isAttendee ? 'attendee' : other}_${kind}`, {
            userName: getAttendeeName(person),
          }),
        });
      }

      // ---------------------------------------------------------------- the moderator's signals

      /** The session manager has checked who sent it. */
      onVideoSessionSignal({ data: signal }: SignalEvent) {
        // Every other event is handled as a ConnectionClosing, so a new kind of signal needs a
        // branch of its own.
        if (signal.eventName === 'moderatorUpdateAttendeeProperty')
          this.updateAttendeeModeratorProperty(signal.data);
        else void this.closeAttendeeConection(signal.data);
      }

      updateAttendeeModeratorProperty(update: ModeratorUpdate) {
        // Updates of other properties are ignored.
        if (update.property !== 'muteAudio') return;
        const userIDs = update.targetUsers.map(({ userID }) => userID);
        void this.updateAttendeeProperties(userIDs, (attendee) => applyModeratorMute(attendee, update));
      }

      /** Changes the records of these users, and settles when the screen has heard of it. */
      async updateAttendeeProperties(
        userIDs: readonly (ID | undefined)[],
        change: (attendee: VisitAttendee) => VisitAttendee,
      ) {
        // Reads the records from the store at this moment and not from this.state, so the change
        // builds on the latest ones. Attendees without a user_id are left out first: userIDs may
        // contain undefined, which would otherwise match them.
        await this.getStore(({ state, selectors, dispatch, actions }) => {
          const changed = selectors
            .getVisitAttendees(state, this.props.visitID)
            .filter(({ user_id }) => user_id && userIDs.includes(user_id))
            .map(change);
          // Logs the records as they will be after the change.
          for (const attendee of changed)
            this.updateMediaStats({ ...attendee, event: 'attendeePropsUpdated' });
          // Returned so that the await above covers the dispatch.
          return dispatch(actions.updateVisitAttendees(changed));
        });
      }

      /** Everybody hears the signal; the provider's screen alone acts on it. */
      async closeAttendeeConection({ attendeeID, connectionID, endsVisit }: ConnectionClosing) {
        // An endsVisit in the signal decides by itself, even when false. Without it, the visit
        // ends only if the patient is removed and no guests are there. For patient 2 with no
        // guests, undefined finishes the visit, while false goes on to remove the connection
        // alone.
        const { isProvider, currentUser, patient, visit } = this.state;
        if (!isProvider || attendeeID === currentUser?.id) return;
        // Drops a repeated signal for a connection whose removal was already requested. Signals
        // without a connectionID aren't held back.
        if (connectionID && this._removedConnections.has(connectionID)) return;
        // Only the patient takes the visit with them, and not if the provider was asked about a connection alone.
        if (endsVisit ?? (attendeeID === patient?.id && !hasGuests(this.getStreams(), visit)))
          return this.finish({ isUserAction: true, cancel: false });
        // Noted before the request is sent, so a second signal that arrives during the wait is
        // caught.
        if (connectionID) this._removedConnections.add(connectionID);
        const request = { visitID: this.props.visitID, attendeeID, connectionID };
        const remove = () =>
          this.rarezeAPI('removeVisitAttendee', request).catch((error) => {
            // The removal failed, so the connection may be asked for again.
            if (connectionID) this._removedConnections.delete(connectionID);
            // Accepts a missing value, a single code or a list: 'a' becomes ['a'], and ['a', 'b']
            // stays as it is.
            const isUnknown = [get(error, 'error_codes')].flat().includes('invalid-user-membership');
            throw isUnknown ? new Error(this.langTerm('person_not_removed')) : error;
          });
        // The rejection ends here, and the call goes on.
        await this.attempt('removeAttendee', remove).catch(() => undefined);
      }

      // ---------------------------------------------------------------- the service's log of the call

      arePartiesConnected(): boolean {
        const { patient, provider } = this.state;
        // Each party needs at least one stream, and guests don't count: streams of users 1, 2 and
        // 2 suffice for provider 1 and patient 2, those of 1 and 5 don't.
        return [patient, provider].every((person) =>
          this.getStreams().some(({ userID }) => userID === person?.id),
        );
      }

      checkAndReportConnected() {
        const { isProvider, visit } = this.state;
        if (this.hasVisitEnded() || this._isConnectionReported) return;
        // Only the provider's screen writes this entry, so the patient's doesn't add a second one.
        if (!isProvider || !isVisitActive(visit) || !this.arePartiesConnected()) return;
        // Set before the request, so that a stream arriving meanwhile doesn't log the connection
        // again.
        this._isConnectionReported = true;
        this.track('videoConnected');
        void this.runAction('logVideoEvent', this.props.visitID, { type: 'connect' });
      }

      /**
       * The order of the spread matters: fields may replace module, but the values listed after it
       * win over fields of the same name. Nothing is logged once the visit has ended.
       */
      reportError(fields: object) {
        if (this.hasVisitEnded()) return;
        const { state } = this;
        const data = {
          module: state.module,
          ...fields,
          active: state.active,
          connectedAtSent: this._isConnectionReported,
          hasPermissions: state.hasPermissions,
          isAttendee: state.isAttendee,
          isOfficiator: state.isProvider,
          isPatient: state.isPatient,
          needPermissions: state.needPermissions,
          patientID: state.patient?.id,
          providerID: state.provider?.id,
          suspendVideoChat: state.suspendVideoChat,
          videoSessionReady: state.videoSessionReady,
          streamsUserIDs: this.getStreams().map(({ userID }) => userID),
          arePartiesConnected: this.arePartiesConnected(),
        };
        void this.runAction('logVideoEvent', this.props.visitID, { type: 'error', data });
      }

      onVideoSessionError(error: object) {
        // source comes after the spread, so it replaces a source that the error itself may carry.
        this.reportError({ ...error, source: 'session' });
      }

      onVideoPublisherError(error: object) {
        this.reportError({ ...error, source: 'publisher' });
      }

      onVideoSubscriberError(error: object) {
        this.reportError({ ...error, source: 'subscriber' });
      }

      onVideoSubscriberVideoDisabled({
        stream: { userID },
        reason,
      }: StreamEvent & { reason?: string | { reason: string } }) {
        // Logged under the type 'error' like a failure, and told apart by its message. The reason
        // may come wrapped: { reason: 'quality' } and 'quality' are both logged as 'quality'.
        this.reportError({
          message: 'videoDisabled',
          userID,
          reason: typeof reason === 'object' ? reason.reason : reason,
        });
        this.track('subscriberVideoDisabled', userID);
      }

      onVideoSubscriberVideoEnabled({ stream: { userID } }: StreamEvent) {
        this.reportError({ message: 'videoEnabled', userID });
        this.track('subscriberVideoEnabled', userID);
      }
    },
  { parent: CallCore, mixins: [CallEnding] },
);
