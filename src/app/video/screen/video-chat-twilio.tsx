/*
 * Puts the Twilio room into the call screen and shows a toast while the user shares their screen.
 * The session view is built here, passed through generateVideoStateComponents and handed to the
 * parent's render as its children. The toast's closer is kept on the instance so that stopping the
 * share or leaving the screen can take it down.
 */
import type { ReactNode } from 'react';
import { type Closer, componentFactory, type ResolveContext, type Values } from '@/framework';
import { TwilioVideoSessionView } from '../session/session-view';
import type { SessionInfo } from '../session/video-types';
import type { CallProps } from './call-core';
import { VideoChatBase } from './video-chat-base';

/** The call screen, joined to the visit's room. */
export const VideoChatTwilio = componentFactory(
  'VideoChatTwilio',
  ({ Parent }) =>
    class VideoChatTwilio extends Parent<{ sessionInfo: SessionInfo }> {
      declare _closeScreenShareToast?: Closer;

      override resolveState(context: ResolveContext<CallProps>): Values {
        return this.own(super.resolveState(context), { module: 'Twilio' });
      }

      override componentUnmounting() {
        // The toast is not part of this screen's own tree, so it has to be closed here or it could
        // outlast the call.
        this.onVideoSessionScreenShareStopped();
        super.componentUnmounting();
      }

      onVideoSessionScreenShareStarted() {
        this._closeScreenShareToast = this.showToast({
          id: 'screen_share_toast',
          type: 'warning',
          // Over the page it would cover the controls of the call.
          overlay: false,
          message: this.langTerm('now_sharing_screen_with_all_participants'),
          action: {
            caption: this.langTerm('stop_sharing'),
            onPress: () => this.updateOwnAttendee({ screenShare: false, screenSharePaused: false }),
          },
        });
      }

      onVideoSessionScreenShareStopped() {
        // Does nothing when no toast is up, which unmounting relies on.
        this._closeScreenShareToast?.();
        this._closeScreenShareToast = undefined;
      }

      /** Tells the new room view of a permission that was given before it was there. */
      setSessionView(view: TwilioVideoSessionView | null) {
        // React calls a ref with null when the view goes, so permissions are announced only to a
        // view that exists.
        this.setReference('twilioSessionView', view);
        if (view) this.announcePermissions();
      }

      override render(): ReactNode {
        // Suspending the chat yields false and so unmounts the room view.
        const { shouldRenderVideo, suspendVideoChat } = this.state;
        const sessionView = shouldRenderVideo && !suspendVideoChat && (
          <TwilioVideoSessionView
            ref={this.setSessionView}
            sessionInfo={this.props.sessionInfo}
            noNavigatorStateFreezes
          />
        );
        return super.render(this.generateVideoStateComponents(sessionView));
      }
    },
  { parent: VideoChatBase },
);
