import type { ReactNode } from 'react';
import { GenericModal, genericModalStyles } from '@/app/kit';
import { CreatePatientForm } from '@/app/people';
import { componentFactory, rarezeStyleFactory, View } from '@/framework';

const createPatientModalStyles = rarezeStyleFactory(
  (theme) => ({
    titleBarTitleText: { fontSize: theme.FONT_SIZE_XXLARGE },
    patientForm: { width: 334, maxWidth: '100%' },
  }),
  genericModalStyles,
);

export const CreatePatientModal = componentFactory(
  'CreatePatientModal',
  ({ Parent }) =>
    class CreatePatientModal extends Parent {
      static override styleSheet = createPatientModalStyles;
      static override defaultProps = { title: { term: 'create_patient' } };

      closeModal(): Promise<unknown> {
        return this.close();
      }

      override getContent(): ReactNode {
        return (
          <View style={this.style('patientForm')}>
            <CreatePatientForm closeModal={this.closeModal} />
          </View>
        );
      }
    },
  { parent: GenericModal },
);
