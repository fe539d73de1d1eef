/*
 * Offers two options, medication and supply, and hands the choice to the caller's callback, whose
 * answer decides whether the modal closes.
 */
import { CLOSE_RESULT, OptionsModal } from '@/app/kit';
import { componentFactory, type Handler } from '@/framework';

interface PrescriptionSelectModalProps {
  /** False keeps the modal open. */
  onSelectMedication: Handler;
  /**
   * Follows the same rule as onSelectMedication: false keeps the modal open.
   */
  onSelectSupply: Handler;
}

/** Asks whether a medication or a supply is to be prescribed. */
export const PrescriptionSelectModal = componentFactory(
  'PrescriptionSelectModal',
  ({ Parent }) =>
    class PrescriptionSelectModal extends Parent<PrescriptionSelectModalProps> {
      override getOptions() {
        return [
          {
            eventID: 'selectMedication',
            icon: 'fal-fa-pills',
            caption: this.langTerm('medication'),
            onPress: () => this.choose('onSelectMedication'),
          },
          {
            eventID: 'selectSupply',
            icon: 'fal-fa-wheelchair',
            caption: this.langTerm('supply'),
            onPress: () => this.choose('onSelectSupply'),
          },
        ];
      }

      /**
       * Waits for the callback, which may be asynchronous, before closing. Only a strict false
       * holds the modal open, so a callback that returns nothing closes it as confirmed. If the
       * callback throws, the close isn't reached.
       */
      async choose(callback: keyof PrescriptionSelectModalProps): Promise<void> {
        if ((await this.props[callback]()) !== false) await this.close({ result: CLOSE_RESULT.confirmed });
      }
    },
  { parent: OptionsModal },
);
