/*
 * Calls the patient to a visit with a sound, the provider's name and a single button. Pressing it
 * hands over to the opener's onJoin through resolve; nothing here joins the visit.
 */
import { CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { User } from '@/store';
import { UserCardModal, type UserCardModalProps } from '../user-card-modal/user-card-modal';

export interface WaitingToJoinModalProps extends UserCardModalProps {
  provider?: User;
  onJoin?(): unknown;
}

/** Tells a patient that the provider is ready. */
export const WaitingToJoinModal = componentFactory(
  'WaitingToJoinModal',
  ({ Parent }) =>
    class WaitingToJoinModal extends Parent<WaitingToJoinModalProps> {
      static override defaultProps = { icon: 'fal-fa-clock' };

      override resolveProps(...args: Parameters<UserCardModal['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        // A missing provider, or one whose name is empty, is called by the general term instead,
        // so the message has no gap.
        const full_name = props.provider?.full_name_with_prefix || this.langTerm('your_provider', '{^term}');
        // Spread first, so that this title and message win over any the opener passed.
        return {
          ...props,
          title: this.langTerm('ready_to_join', '{^term}'),
          message: this.langTerm('waiting_to_join_modal_message', { full_name }),
        };
      }

      override componentMounted() {
        super.componentMounted();
        // Played on mounting, so a later render doesn't repeat it. Without an app there is no
        // sound.
        this.getApp()?.playSound('audio/patient-join-notification-sound.mp3');
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('join_now'),
            testID: 'providerWaitingToJoinVisit',
            actionable: true,
            onPress: (press) => this.resolve('onJoin', CLOSE_RESULT.confirmed, press),
          },
        ];
      }
    },
  { parent: UserCardModal },
);
