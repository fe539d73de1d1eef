import type { ReactNode } from 'react';
import { GenericModal, genericModalStyles, type ModalButtonEntry } from '@/app/kit';
import { CreatePatientForm } from '@/app/people';
import { componentFactory, rarezeStyleFactory, View } from '@/framework';

const createPatientModalStyles = rarezeStyleFactory(
  (theme) => ({
    titleBarTitleText: { fontSize: theme.FONT_SIZE_XXLARGE },
    patientForm: { width: 334, maxWidth: '100%' },
  }),
  genericModalStyles,
);

/** The buttons are the dialog's own, so that they show while the long form scrolls. */
export const CreatePatientModal = componentFactory(
  'CreatePatientModal',
  ({ Parent }) =>
    class CreatePatientModal extends Parent<object, { isCreated?: boolean }> {
      static override styleSheet = createPatientModalStyles;
      static override defaultProps = { title: { term: 'create_patient' }, autoClose: false };

      closeModal(): Promise<unknown> {
        return this.close();
      }

      /** False: the form closes the dialog, once the patient exists. */
      async onCreate(): Promise<false> {
        await this.getReference<CreatePatientForm>('form')?.createPatient();
        return false;
      }

      onCreatePatient(): void {
        this.setState({ isCreated: true });
      }

      override getButtons(): readonly ModalButtonEntry[] {
        const { isCreated } = this.state;
        return [
          { caption: this.langTerm('cancel'), testID: 'cancelCreate' },
          {
            caption: this.langTerm('create_now'),
            eventID: 'createPatient',
            testID: 'createPatient',
            actionable: true,
            disabled: isCreated,
            waiting: isCreated,
            onPress: this.onCreate,
          },
        ];
      }

      override getContent(): ReactNode {
        return (
          <View style={this.style('patientForm')}>
            <CreatePatientForm
              ref={this.captureReference('form')}
              renderButtons={false}
              onCreatePatient={this.onCreatePatient}
              closeModal={this.closeModal}
            />
          </View>
        );
      }
    },
  { parent: GenericModal },
);
