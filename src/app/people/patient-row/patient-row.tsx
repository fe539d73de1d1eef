import type { ReactNode } from 'react';
import { Button, ContainerView, Icon } from '@/app/kit';
import { componentFactory, type Handler, type StyleInput } from '@/framework';
import type { User } from '@/store';
import { PatientRowBase } from './patient-row-base';

export interface PatientRowProps {
  /** Without it the row has no Select button. */
  onSelect?: Handler<{ event: unknown; patient: User }>;
  /** Shown on phones. */
  rightIcon?: string;
  rightIconStyle?: StyleInput;
  hideControls?: boolean;
}

/** A patient who can be chosen: by the Select button, and on a phone by a press anywhere on the row. */
export const PatientRow = componentFactory(
  'PatientRow',
  ({ Parent }) =>
    class PatientRow extends Parent<PatientRowProps> {
      /** A row whose press does nothing leaves the press to what is around it, such as a menu's item. */
      override resolveProps(...args: Parameters<InstanceType<typeof Parent>['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        return props.onSelect && this.isMobileView ? props : { ...props, rowSelectable: false };
      }

      override onPress(press: { event?: unknown }): unknown {
        return this.selectPatient(press);
      }

      selectPatient({ event }: { event?: unknown }): unknown {
        const { disabled, patient } = this.props;
        return disabled ? undefined : this.callProvidedCallback('onSelect', { event, patient });
      }

      override renderControls(): ReactNode {
        const { onSelect, hideControls, rightIcon, rightIconStyle, patient, disabled } = this.props;
        if (hideControls || !onSelect) return null;
        return (
          <ContainerView style={this.style('controls')}>
            {this.isMobileView && rightIcon && (
              <Icon icon={rightIcon} style={this.style('rightIcon', rightIconStyle)} />
            )}
            <Button
              caption={this.langTerm('select')}
              testID={`selectPatient${patient.id}`}
              eventID="selectPatient"
              internalContainerStyle={this.style('selectButton')}
              disabled={disabled}
              onPress={this.selectPatient}
              actionable
            />
          </ContainerView>
        );
      }
    },
  { parent: PatientRowBase },
);
