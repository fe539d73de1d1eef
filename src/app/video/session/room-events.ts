/*
 * Translates the room's callbacks into telemetry, changes in the store, entries in the streams'
 * track maps and session events for the host. getSessionEventHandlers is the entrance, and its
 * handlers lead to the methods after it. Three keys must not be mixed up: a stream is found by the
 * participant's sid, a connection in the store by the identity, and an attendee by the user's id
 * read from that identity. _meters and _heldBack carry state from one callback to the next.
 */
import { mixinFactory } from '@/framework';
import type { ParticipantRecord, RoomHandlers, TrackEvent, TrackKind } from '@/platform';
import type { SessionView, SessionViewProps, SessionViewState } from './session-view-types';
import { readIdentity } from './signals';
import { pollAudioLevel } from './twilio-session';

/** Turns what happens in the room into video events, the streams' track maps and the store's picture of the call. */
export const RoomEvents = mixinFactory(
  'RoomEvents',
  ({ Parent }) =>
    class RoomEvents extends Parent<SessionViewProps, SessionViewState, SessionView> {
      /** The identity under which the room knows this device. */
      declare _identity?: string;
      /** The users whose picture the video service has switched off while the network can't carry it. */
      readonly _heldBack = new Set<number>();
      /** In a browser: what ends the measuring of each remote audio track. */
      readonly _meters = new Map<string, (() => void) | undefined>();

      getSessionEventHandlers(): RoomHandlers {
        // The event is logged before it is handled, so it has been noted even if the handler
        // throws.
        const logged =
          <E>(event: string, handle: (payload: E) => void) =>
          (payload: E) => {
            this.logRoomEvent(event);
            handle(payload);
          };
        // isHeld says whether the track stays in the stream's map, not whether it is on: a
        // disabled track is still held, and its entry is replaced by the new record.
        const track = (event: string, kind: TrackKind, isHeld: boolean) =>
          logged<TrackEvent>(event, (payload) => this.setTrack(payload, kind, isHeld));
        return {
          // A connection made and a connection failed go straight to the host, without a log entry
          // from here.
          onRoomDidConnect: (room) => this.host.onRoomDidConnect(room),
          onRoomDidDisconnect: logged('roomDidDisconnect', () => this.host.onRoomDidDisconnect()),
          onRoomInterrupted: (isInterrupted) => {
            this.logRoomEvent(isInterrupted ? 'roomInterrupted' : 'roomResumed');
            this.host.onRoomInterrupted(isInterrupted);
          },
          onRoomDidFailToConnect: (failure) => this.host.onRoomDidFailToConnect(failure),
          onRoomParticipantDidConnect: logged('roomParticipantDidConnect', ({ participant }) =>
            this.addParticipantConnection(participant),
          ),
          onRoomParticipantDidDisconnect: logged('roomParticipantDidDisconnect', ({ participant }) =>
            this.removeParticipantConnection(participant),
          ),
          onDominantSpeakerDidChange: ({ participant }) => {
            // When nobody is the dominant speaker, the last one stays in the store.
            if (!participant) return;
            this.getStore(({ dispatch, actions }) =>
              dispatch(actions.updateSessionVisitVideoTalkingUserIdentity(participant.identity)),
            );
          },
          onParticipantAddedVideoTrack: (payload) => {
            // The track is entered first, so a known stream already has it when the picture is
            // marked as on again. Without the step after it, the attendee would stay muted on
            // account of the earlier track.
            track('participantAddedVideoTrack', 'video', true)(payload);
            // A new video track is switched on, and no event says so.
            if (this._heldBack.has(readIdentity(payload.participant.identity).userID))
              this.switchVideo(payload.participant, true);
          },
          onParticipantRemovedVideoTrack: track('participantRemovedVideoTrack', 'video', false),
          onParticipantAddedAudioTrack: track('participantAddedAudioTrack', 'audio', true),
          onParticipantRemovedAudioTrack: track('participantRemovedAudioTrack', 'audio', false),
          onParticipantAddedDataTrack: track('participantAddedDataTrack', 'data', true),
          onParticipantRemovedDataTrack: track('participantRemovedDataTrack', 'data', false),
          onParticipantEnabledVideoTrack: track('participantEnabledVideoTrack', 'video', true),
          onParticipantDisabledVideoTrack: track('participantDisabledVideoTrack', 'video', true),
          onParticipantEnabledAudioTrack: track('participantEnabledAudioTrack', 'audio', true),
          onParticipantDisabledAudioTrack: track('participantDisabledAudioTrack', 'audio', true),
          onParticipantVideoTrackSwitchedOff: ({ participant }) => this.switchVideo(participant, false),
          onParticipantVideoTrackSwitchedOn: ({ participant }) => this.switchVideo(participant, true),
          onDataTrackMessageReceived: logged('dataTrackMessageReceived', ({ message, participant }) =>
            this.host.handleSessionEvent('videoSessionSignal', {
              message,
              sender: readIdentity(participant.identity),
            }),
          ),
          onNetworkQualityLevelsChanged: ({ quality, participant, isLocalUser }) =>
            this.updateNetworkQuality(quality, participant.identity, isLocalUser),
          onLocalParticipantTrackWarning: ({ publication: { trackName: name, kind }, warningName }) =>
            this.logRoomEvent('localParticipantTrackWarning', { name, warningName, kind }),
          onLocalParticipantTrackWarningsCleared: ({ publication: { trackName: name, kind } }) =>
            this.logRoomEvent('localParticipantTrackWarningsCleared', { name, kind }),
        };
      }

      logRoomEvent(event: string, details?: object): void {
        this.getApp()?.mediaStatsManagerLogCtrlEvent({ event, ...details });
      }

      addParticipantConnection({ sid, identity }: ParticipantRecord): void {
        this.getStore(({ dispatch, actions }) =>
          dispatch(actions.updateSessionVisitConnections({ op: 'join', id: identity })),
        );
        // The host gets a small record of its own here, with the sip value that is read from the
        // identity.
        const participant = { sid, identity, sip: readIdentity(identity).sip };
        this.host.handleSessionEvent('videoSessionStreamCreated', { participant });
      }

      removeParticipantConnection({ sid, identity }: ParticipantRecord): void {
        const streams = this.getApp()?.videoSessionManagerGetStreams() ?? [];
        // After a person has joined again, the end of their earlier connection may be reported late.
        const isBack = streams.some((one) => one.identity === identity && one.streamId !== sid);
        // If identity A is already back as S2 when the end of S1 is reported, A stays among the
        // store's connections, while the stream S1 is still ended below.
        if (!isBack)
          this.getStore(({ dispatch, actions }) =>
            dispatch(actions.updateSessionVisitConnections({ op: 'leave', id: identity })),
          );
        const stream = streams.find(({ streamId }) => streamId === sid);
        if (!stream) return;
        // The meters would otherwise go on measuring the tracks of a stream that is gone.
        for (const trackSid of Object.keys(stream.audioTracks)) this.stopAudioPolling(trackSid);
        this.host.handleSessionEvent('videoSessionStreamDestroyed', { participant: stream });
      }

      /** Empties the list of participants after a lost connection, without reporting that they left. */
      forgetParticipants(): void {
        // The keys are copied first because stopAudioPolling deletes from the map.
        for (const trackSid of [...this._meters.keys()]) this.stopAudioPolling(trackSid);
        // Only the store's connections are emptied here: the host gets no
        // videoSessionStreamDestroyed, and nothing is logged.
        this.getStore(({ state, selectors, dispatch, actions }) => {
          for (const { id } of selectors.getCurrentVisitConnections(state))
            void dispatch(actions.updateSessionVisitConnections({ op: 'leave', id }));
        });
      }

      setTrack({ participant, track }: TrackEvent, kind: TrackKind, isHeld: boolean): void {
        const stream = this.getApp()?.videoSessionManagerGetStreamByID(participant.sid);
        // A track whose stream is not registered is passed over, so the stream has to exist before
        // its tracks are announced.
        if (!stream) return;
        const tracks = stream[`${kind}Tracks`];
        if (isHeld) tracks[track.trackSid] = track;
        else delete tracks[track.trackSid];
        // An earlier meter ends first. An audio track that is enabled or disabled comes through
        // here again, and overwriting its entry would leave the old meter running with nothing to
        // stop it.
        this.stopAudioPolling(track.trackSid);
        if (isHeld && kind === 'audio') this.startAudioPolling({ participant, track });
        this.host.handleSessionEvent('videoSessionStreamPropertyChanged', { participant: stream, track });
      }

      /** The phone has its levels from the statistics, and a browser's publisher measures its own. */
      startAudioPolling({ participant: { identity }, track: { trackSid, media } }: TrackEvent): void {
        if (this.isMobilePlatform || identity === this._identity || !media) return;
        const { userID } = readIdentity(identity);
        const tell = (audioLevel: number) =>
          this.host.handleSessionEvent('videoSubscriberAudioLevel', { audioLevel, userID, trackSid });
        // The way to stop is kept under the track's sid, since setTrack and the two methods that
        // drop participants know only that.
        this._meters.set(trackSid, pollAudioLevel(this, media, tell));
      }

      stopAudioPolling(trackSid: string): void {
        // For a track without a meter, such as a video track, nothing happens, which lets setTrack
        // call this for every kind.
        this._meters.get(trackSid)?.();
        this._meters.delete(trackSid);
      }

      /** Called when a participant's picture is held back because of a poor network, or resumes. */
      switchVideo({ identity }: ParticipantRecord, isOn: boolean): void {
        const { userID } = readIdentity(identity);
        // This comes before the check below, so a switch on the viewer's own second device is
        // logged too.
        this.logRoomEvent(`participantVideoTrackSwitched${isOn ? 'On' : 'Off'}`, { switchedUserId: userID });
        // The viewer's second device shares their attendee record, and changing that would switch off this camera.
        if (userID === this.getState('currentUserID')) return;
        // The mark belongs to the user and not to a track or connection, so it is still found when
        // the same person publishes a new video track.
        if (isOn) this._heldBack.delete(userID);
        else this._heldBack.add(userID);
        this.getStore(({ state, selectors, dispatch, actions }) => {
          const attendee = selectors.getVisitAttendeeForUser(state, this.getState('currentVisit'), userID);
          if (attendee) void dispatch(actions.updateVisitAttendees([{ id: attendee.id, muteVideo: !isOn }]));
          // The viewer is told when a picture goes. When it returns, the attendee's record changes
          // but no message is shown.
          if (isOn) return;
          const userName = selectors.getUser(state, userID)?.full_name ?? '';
          this.showToast({
            type: 'info',
            message: this.langTerm('poor_network_connection_we_turned_off', { userName }),
          });
        });
      }

      updateNetworkQuality(level: number, identity: string, isLocalUser: boolean): void {
        // The level is kept by identity, so two devices of one person have separate values. The
        // event for the host carries both the identity and the user's id.
        this.getStore(({ dispatch, actions }) =>
          dispatch(actions.updateUICurrentVisitParticipants({ identity, networkQuality: { level } })),
        );
        const { userID } = readIdentity(identity);
        this.host.handleSessionEvent('videoSessionNetworkQualityChanged', {
          networkQualityLevel: level,
          userID,
          identity,
        });
        // Only this device's own level is logged; the levels of the others go no further than the
        // store and the host.
        if (isLocalUser) this.logRoomEvent('networkQualityChanged', { level });
      }
    },
);
