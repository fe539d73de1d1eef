/*
 * Puts a question with two answers into a bottom modal: a state picked in the form, or none. The
 * picked code waits in the component's state, which also decides whether the confirm button can be
 * pressed, and either button hands its answer to `setLocationOverride`. BookingSteps needs that
 * answer before its `onClose` handler runs, because the handler takes an unanswered question for a
 * dismissal and empties the visit type.
 */
import { BottomModal, Form, type ModalButtonEntry, SelectLocationField } from '@/app/kit';
import { componentFactory, type Handler } from '@/framework';

export interface LocationOverrideModalProps {
  /** Gets the state's code, or false for "no". Not called when the modal is dismissed. */
  setLocationOverride?: Handler<[answer: string | false]>;
  disabled?: boolean;
  viewOnly?: boolean;
}

/** Asks, when a visit is booked for a patient, whether to set the state that they will be in. */
export const LocationOverrideModal = componentFactory(
  'LocationOverrideModal',
  ({ Parent }) =>
    class LocationOverrideModal extends Parent<LocationOverrideModalProps, { location?: string }> {
      static override defaultProps = {
        ...BottomModal.defaultProps,
        title: { term: 'do_you_want_to_set_this_patients_location_for_this_visit', params: '{^term}' },
      };

      /**
       * Anything but a string is stored as undefined, which disables the confirm button again.
       */
      onChangeStateOverride(code: unknown): void {
        this.setState({ location: typeof code === 'string' ? code : undefined });
      }

      /**
       * An unset location would go out as false, the same answer as "no"; the disabled button
       * keeps a press from getting that far.
       */
      confirmStateOverride(): void {
        this.callProvidedCallback('setLocationOverride', [this.state.location ?? false]);
      }

      cancelOverride(): void {
        this.callProvidedCallback('setLocationOverride', [false]);
      }

      override getButtons(): readonly ModalButtonEntry[] {
        const { location } = this.state;
        return [
          {
            caption: this.langTerm('confirm'),
            eventID: 'locOverrideModalConfirmButton',
            testID: 'locOverrideModalConfirmButton',
            actionable: true,
            type: 'button',
            disabled: !location,
            theme: location ? 'default' : 'disabled',
            onPress: this.confirmStateOverride,
          },
          {
            caption: this.langTerm('no'),
            eventID: 'locOverrideModalNoButton',
            testID: 'locOverrideModalNoButton',
            onPress: this.cancelOverride,
          },
        ];
      }

      override getContent() {
        const { disabled, viewOnly } = this.props;
        // On mobile the form gets the theme's padding plus 1 below it, so a padding of 16 gives
        // 17; other layouts get 0.
        const paddingBottom = this.isMobileView ? this.styleProp<number>('DEFAULT_PADDING') + 1 : 0;
        return (
          <Form style={{ paddingBottom }}>
            <SelectLocationField
              {...{ disabled, viewOnly }}
              field="state"
              testID="state"
              caption={this.langTerm('state')}
              validate="required"
              onChange={this.onChangeStateOverride}
            />
          </Form>
        );
      }
    },
  { parent: BottomModal },
);
