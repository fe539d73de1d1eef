/*
 * Arming starts a wait, the end of the wait shows the reminder, and a second delay takes it away
 * again. Wait and display share one delay name, so stopping ends whichever of them is pending. A
 * flag on the instance, kept apart from the state, holds off new arming while the reminder rests.
 */
import type { IconButton } from '@/app/kit';
import { mixinFactory } from '@/framework';
import { CallCore } from '../call-core';

interface Host {
  showControls(): void;
}

const TOOLTIP = 'mutedTooltip';
const WAIT_MS = 5000;
const SHOW_MS = 5000;
const REST_MS = 20_000;

/** In a browser: points at the microphone's button a little while after the viewer has muted themselves. */
export const MutedReminder = mixinFactory(
  'MutedReminder',
  ({ Parent }) =>
    class MutedReminder extends Parent<object, { isReminding?: boolean }, Host> {
      isMutedTooltipOnTimeout = false;

      override componentUnmounting() {
        this.getApp()?.popTooltip(TOOLTIP);
        super.componentUnmounting();
      }

      armMutedReminder() {
        if (this.isMobilePlatform || this.isMutedTooltipOnTimeout) return;
        this.delay(this.showMutedReminder, WAIT_MS, 'mutedTimerDelay');
      }

      stopMutedReminder() {
        this.clearDelay('mutedTimerDelay');
        this.getApp()?.popTooltip(TOOLTIP);
        this.setState({ isReminding: false });
      }

      showMutedReminder() {
        const { suspendVideoChat, drawerType } = this.state;
        // A reminder that is held back here returns before the rest begins, so the next arming may
        // try again at once.
        if (suspendVideoChat || drawerType || this.getApp()?.isModalActive()) return;
        this.isMutedTooltipOnTimeout = true;
        // The 20 seconds count from the showing, so 15 are left once the 5 of display are over.
        // This delay has no name, so stopping early doesn't cut the rest short.
        this.delay(() => Object.assign(this, { isMutedTooltipOnTimeout: false }), REST_MS);
        this.delay(this.stopMutedReminder, SHOW_MS, 'mutedTimerDelay');
        this.host.showControls();
        this.setState({ isReminding: true });
        this.pointAtMuteButton();
      }

      pointAtMuteButton() {
        const anchor = this.getReference<IconButton>('muteButton')?.getHostNode();
        if (!anchor) return;
        this.getApp()?.pushTooltip({
          id: TOOLTIP,
          caption: this.langTerm('muted_mic'),
          containerStyle: this.style('mutedTooltip'),
          anchor,
          anchorPosition: {
            centerH: 'centerH',
            ...(this.isMobileView ? { top: 'bottom' } : { bottom: 'top' }),
          },
        });
      }
    },
  { parent: CallCore },
);
