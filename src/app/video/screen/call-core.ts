import type { ReactNode } from 'react';
import { StaysOn, VisibilityChange } from '@/app/kit';
import { Drawers, VideoChatActions } from '@/app/visits';
import { type Closer, componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import {
  type ConnectionStatus,
  type ID,
  isVisitActive,
  isVisitPending,
  type User,
  type Visit,
  type VisitAttendee,
} from '@/store';
import { PresenceChannel } from '../session/presence-channel';
import { VideoEvents } from '../session/video-events';
import type { VideoStream } from '../session/video-types';
import { CallAnalytics } from '../tiles/call-analytics';
import { videoChatBaseStyles } from './video-chat-base-styles';

export interface CallProps {
  /** The one visit that this screen holds. The next visit gets a screen of its own. */
  visitID: number;
  onError?: Handler<[error: unknown]>;
  onTokenExpired?: Handler;
  /** Either of these two may answer a promise, which settles once the next page is shown. */
  onCompleteVisit?: Handler<[isUserAction: boolean]>;
  onCancelVisit?: Handler<[isUserAction: boolean]>;
  /** The provider has given the visit back, and goes to the waiting room. */
  onRequeueVisit?: Handler;
  /** The practice has taken the visit out of the waiting room, to book another time. */
  onVisitRescheduled?: Handler;
}

/** A banner at the top of the picture. */
export interface Issue {
  type: 'warning' | 'error';
  message: string;
  /** Names it, for replacing and removing. */
  subType: string;
  extra?: ReactNode;
}

interface CallState {
  /** Absent once the provider has requeued or reassigned it. */
  visit: Visit | undefined;
  patient: User | undefined;
  provider: User | undefined;
  currentUser: User | undefined;
  currentUserAttendee: VisitAttendee | undefined;
  currentUserIdentity: ID | null;
  isPatient: boolean;
  /** A guest, who may have a patient's account all the same. */
  isAttendee: boolean;
  isProvider: boolean;
  activeOrPending: boolean;
  /** The visit had begun, and was put back into the queue. */
  requedAndWaitingForProvider: boolean;
  currentVisitConnectionStatus: ConnectionStatus;
  currentVisitHasAttemptedInitialConnection: boolean;

  /** The screen counts the call as running. */
  active: boolean;
  /** The viewer has left the room: the call has ended, or has gone to another provider. */
  suspendVideoChat: boolean;
  renderSummary: boolean;
  videoSessionReady: boolean;
  hasPermissions: boolean;
  needPermissions: boolean;
  issues: readonly Issue[];
}

/** What every concern of the call screen stands on: who is looking, at which visit, and the banners. */
export const CallCore = componentFactory(
  'CallCore',
  ({ Parent }) =>
    class CallCore extends Parent<CallProps, CallState> {
      static override styleSheet = videoChatBaseStyles;
      static override defaultProps = { noNavigatorStateFreezes: true };

      override construct() {
        super.construct();
        this.videoEventsSubscribeTo(['session', 'publisher', 'subscriber']);
      }

      override resolveState(context: ResolveContext<CallProps>): Values {
        const { state, selectors, props } = context;
        const current = selectors.getCurrentVisit(state);
        const visit = current?.id === props.visitID ? current : undefined;
        const currentUser = selectors.getCurrentUser(state);
        const isPatient = !currentUser || selectors.isCurrentUserAPatient(state);
        const isAttendee = selectors.isCurrentUserAParticipant(state);
        const activeOrPending = isVisitActive(visit) || isVisitPending(visit);
        return this.own(super.resolveState(context), {
          ...this.getState({
            active: activeOrPending || !isPatient,
            suspendVideoChat: false,
            renderSummary: false,
            videoSessionReady: false,
            hasPermissions: false,
            needPermissions: false,
            issues: [],
          }),
          visit,
          patient: selectors.getCurrentVisitPatient(state),
          provider: selectors.getCurrentVisitProvider(state),
          currentUser,
          currentUserAttendee: selectors.getVisitAttendeeForCurrentUser(state, visit),
          currentUserIdentity: selectors.getCurrentVisitVideoSessionIdentity(state),
          isPatient,
          isAttendee,
          isProvider: !isPatient && !isAttendee,
          activeOrPending,
          requedAndWaitingForProvider: isVisitPending(visit) && Boolean(visit?.confirmed_at),
          currentVisitConnectionStatus: selectors.getCurrentVisitConnectionStatus(state),
          currentVisitHasAttemptedInitialConnection:
            selectors.getCurrentVisitHasAttemptedInitialConnection(state),
        });
      }

      onStateUpdated_suspendVideoChat(suspended: boolean) {
        this.updateMediaStats({ event: 'videoChatSuspended', suspended });
      }

      presenceChannelGetChannelName(): string {
        return `presence-visit-${this.state.channelID}`;
      }

      /** The page shows errors, since it outlasts this screen. */
      override showToastError(error: unknown): Closer | undefined {
        return this.callProvidedCallback('onError', [error]) as Closer | undefined;
      }

      updateMediaStats(record: { event: string; [detail: string]: unknown }) {
        this.getApp()?.mediaStatsManagerLogCtrlEvent(record);
      }

      /** An analytics event of the screen itself. */
      track(action: string, value?: unknown, extraData?: unknown[]) {
        this.triggerAnalyticsEvent({
          action,
          actionTarget: 'VideoChatBase',
          targetType: 'component',
          value,
          extraData,
        });
      }

      /** Everybody's, the viewer's own included. */
      getStreams(): readonly VideoStream[] {
        return this.getApp()?.videoSessionManagerGetStreams(this.props.visitID) ?? [];
      }

      /** Takes the place of the banner of the same `subType`. */
      addIssue(issue: Issue) {
        this.removeIssue(issue.subType);
        this.setState({ issues: [...this.state.issues, issue] });
      }

      removeIssue(subType: string) {
        this.setState({ issues: this.state.issues.filter((issue) => issue.subType !== subType) });
      }
    },
  {
    mixins: [
      VideoEvents,
      VideoChatActions,
      PresenceChannel,
      Drawers,
      VisibilityChange,
      StaysOn,
      CallAnalytics,
    ],
  },
);
