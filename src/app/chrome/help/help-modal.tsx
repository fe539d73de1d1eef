/*
 * Puts HelpFragment into the frame of GenericModal: render passes the fragment to the parent's
 * render as its content, and the translated term for help serves as the dialog's name.
 */
import { GenericModal } from '@/app/kit';
import { componentFactory } from '@/framework';
import { HelpFragment } from './help-fragment';
import { helpModalStyles } from './help-styles';

export const HelpModal = componentFactory(
  'HelpModal',
  ({ Parent }) =>
    class HelpModal extends Parent {
      static override styleSheet = helpModalStyles;

      override getDialogName() {
        return this.langTerm('help');
      }

      override render() {
        return super.render(<HelpFragment />);
      }
    },
  { parent: GenericModal },
);
export type HelpModal = InstanceType<typeof HelpModal>;
