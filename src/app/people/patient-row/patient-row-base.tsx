/*
 * Draws a patient as a row of avatar, texts, centre panel and controls, inside what `GenericRow`
 * renders. The `hide...` props choose the lines and the style props adjust them, while
 * `_renderLine` leaves out a line that has no text. Subclasses change the row by overriding
 * `renderCenterPanel`, `renderControls` or `renderInsuranceStatus`, as `PatientRow` does with its
 * Select button.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, GenericRow } from '@/app/kit';
import { componentFactory, type StyleInput } from '@/framework';
import {
  calculateAge,
  getContactPerson,
  getDateWithFormat,
  getEmailAddress,
  getNameWithPrefix,
  isDependentUser,
  type User,
} from '@/store';
import { InsuranceValidationStatus } from '../insurance-validation-status/insurance-validation-status';
import { UserAvatar } from '../user-avatar/user-avatar';
import { patientRowBaseStyles } from './patient-row-styles';

export interface PatientRowBaseProps {
  patient: User;
  hideAvatar?: boolean;
  /**
   * Unlike the four below, gender and age are shown unless this is set, and so is the avatar.
   */
  hideGenderAge?: boolean;
  /** These four lines are hidden unless they are false. */
  hideEmailAddress?: boolean;
  hideDOB?: boolean;
  hideInsuranceStatus?: boolean;
  hideDependent?: boolean;
  /**
   * The style props come last in their `style` calls, after the row's own style names.
   */
  avatarStyle?: StyleInput;
  patientRowContainerStyle?: StyleInput;
  patientNameStyle?: StyleInput;
  patientGenderStyle?: StyleInput;
  patientEmailStyle?: StyleInput;
  patientDOBStyle?: StyleInput;
  patientDependentStyle?: StyleInput;
}

/** One patient in a list, with room for a centre panel and controls that subclasses fill. */
export const PatientRowBase = componentFactory(
  'PatientRowBase',
  ({ Parent }) =>
    class PatientRowBase extends Parent<PatientRowBaseProps> {
      static override styleSheet = patientRowBaseStyles;
      /**
       * Being true by default, these lines appear only for a host that passes false; leaving the
       * prop out keeps them hidden.
       */
      static override defaultProps: object = {
        hideEmailAddress: true,
        hideDOB: true,
        hideInsuranceStatus: true,
        hideDependent: true,
      };

      /**
       * Kept apart from `_renderTexts` so that a subclass can replace the status without redrawing
       * the other lines.
       */
      renderInsuranceStatus(): ReactNode {
        return <InsuranceValidationStatus user={this.props.patient} />;
      }

      renderControls(): ReactNode {
        return null;
      }

      renderCenterPanel(): ReactNode {
        return null;
      }

      /**
       * Null, undefined and the empty string all give no element, so a missing detail leaves no
       * gap in the column.
       */
      _renderLine(text: string | null | undefined, ...styles: StyleInput[]): ReactNode {
        if (!text) return null;
        return (
          <AdvancedText numberOfLines={1} style={this.style(...styles)}>
            {text}
          </AdvancedText>
        );
      }

      _renderTexts(): ReactNode {
        const { props } = this;
        const { patient } = props;
        const { gender, dob } = patient;
        const isDependent = isDependentUser(patient);
        // The address is that of the contact person, who need not be the patient.
        const email = getEmailAddress(getContactPerson(patient));
        // A patient who was only invited has an address, and no name yet.
        const goesByEmail = props.hideEmailAddress && !(patient.first_name && patient.last_name);
        // With the email line hidden, a patient with a first name but no last name is shown by
        // address. With the line visible the name is used, so that the address doesn't appear
        // twice; without any address the name is the fallback.
        const name = (goesByEmail && email) || getNameWithPrefix(patient);
        // Missing parts are filtered out before joining, so a patient with a gender and no date of
        // birth gets the gender alone, without a comma.
        const genderAge = [gender && this.computedTerm(gender.toLowerCase()), dob && calculateAge(dob)];
        // Stays undefined when the line is hidden or there is no date; a date that can't be read
        // is stopped by `isValid` below.
        const born = dob && !props.hideDOB ? getDateWithFormat(dob) : undefined;
        return (
          <ContainerView style={this.style('texts', props.patientRowContainerStyle)}>
            <AdvancedText
              numberOfLines={this.styleProp<number>('NAME_LINES')}
              style={this.style('name', props.patientNameStyle)}
            >
              {name}
            </AdvancedText>
            {!props.hideGenderAge &&
              this._renderLine(
                genderAge.filter(Boolean).join(', '),
                'detail',
                'genderAge',
                props.patientGenderStyle,
              )}
            {!props.hideEmailAddress && this._renderLine(email, 'detail', props.patientEmailStyle)}
            {born?.isValid() && this._renderLine(born.format('L'), 'detail', props.patientDOBStyle)}
            {!props.hideInsuranceStatus && this.renderInsuranceStatus()}
            {isDependent &&
              !props.hideDependent &&
              this._renderLine(
                this.langTerm('dependent'),
                'detail',
                'dependent',
                props.patientDependentStyle,
              )}
          </ContainerView>
        );
      }

      override render() {
        const { patient, hideAvatar, avatarStyle } = this.props;
        // The content is passed to the parent's `render`, so the row keeps the frame and press
        // handling of `GenericRow`. A dependant's avatar gets an icon of its own.
        return super.render(
          <ContainerView style={this.style('row')}>
            {!hideAvatar && (
              <ContainerView style={this.style('avatar', avatarStyle)}>
                <UserAvatar
                  user={patient}
                  size="small"
                  icon={isDependentUser(patient) ? 'fas-fa-users' : undefined}
                />
              </ContainerView>
            )}
            {this._renderTexts()}
            {this.renderCenterPanel()}
            {this.renderControls()}
          </ContainerView>,
        );
      }
    },
  { parent: GenericRow },
);
