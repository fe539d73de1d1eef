/*
 * Shows a notice without buttons, whose title and message depend on whether the resolved props
 * hold an attendee.
 */
import type { ModalButtonEntry } from '@/app/kit';
import { componentFactory } from '@/framework';
import { UserCardModal } from '../user-card-modal/user-card-modal';

/** Tells a patient or a guest that the provider has stepped away and will be back. */
export const ProviderOnHoldModal = componentFactory(
  'ProviderOnHoldModal',
  ({ Parent }) =>
    class ProviderOnHoldModal extends Parent {
      static override defaultProps = { icon: 'fal-fa-clock' };

      /**
       * The wording can be picked only after super has resolved the props, as attendee is read
       * from its result. With an attendee the text speaks of the visit being on hold, otherwise of
       * "you".
       */
      override resolveProps(...args: Parameters<UserCardModal['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        const [title, message] = props.attendee
          ? ([
              'the_provider_has_placed_the_visit_on_hold',
              'the_provider_will_join_as_soon_as_possible',
            ] as const)
          : (['your_provider_has_placed_you_on_hold', 'you_will_be_seen_as_soon_as_possible'] as const);
        // Title and message come after the spread, so they replace those the opener passed.
        return {
          ...props,
          title: this.langTerm(title, '{^term}'),
          message: this.langTerm(message, '{^term}'),
        };
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return [];
      }
    },
  { parent: UserCardModal },
);
