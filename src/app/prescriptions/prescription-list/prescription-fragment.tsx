/*
 * Lists a visit's prescriptions in two sections, one still to be sent and one submitted. The rows
 * come from the prescriptions prop if the host gives it, otherwise from the session's state, and
 * pass through the medication and supply filters before they are drawn. If the session's lists are
 * outdated, a notice with a reload button takes the place of the empty message. Pressing a row in
 * either section ends in the host's onEditPrescription.
 */
import type { ReactNode } from 'react';
import { Button, DetailsInfoSection, MessageRow } from '@/app/kit';
import { componentFactory, type ResolveContext, type StyleValue, Text, type Values, View } from '@/framework';
import type { TermKey } from '@/language';
import { isPatientUser, type Prescription } from '@/store';
import { PrescriptionActions } from '../prescription-actions';
import { prescriptionFragmentStyles } from './prescription-fragment-styles';
import { type PrescriptionHandler, PrescriptionRow } from './prescription-row';

export interface PrescriptionLists {
  savedPrescription: readonly Prescription[];
  submittedPrescription: readonly Prescription[];
}

interface PrescriptionFragmentProps {
  /** Shown in place of the session's: those of a visit that is only read. */
  prescriptions?: PrescriptionLists;
  /**
   * Serves both sections: saved rows receive it as onEdit, submitted rows as onSelect.
   */
  onEditPrescription?: PrescriptionHandler;
  excludeMedications?: boolean;
  excludeSupplies?: boolean;
  /** False leaves out the sections' titles. */
  showTitle?: boolean;
  /** The rows have no buttons. */
  viewOnly?: boolean;
  /** The message of an empty list has no icon. */
  simpleView?: boolean;
  emptyMessage?: string;
  emptyMessageStyle?: StyleValue;
  emptyMessageContainerStyle?: StyleValue;
}

/** The prescriptions that the session holds of its visit: those still to be sent, and those that are. */
export const PrescriptionFragment = componentFactory(
  'PrescriptionFragment',
  ({ Parent }) =>
    class PrescriptionFragment extends Parent<PrescriptionFragmentProps, { isPatient: boolean }> {
      static override styleSheet = prescriptionFragmentStyles;
      /**
       * Both are on by default, so a host must pass false to drop the titles or to get the icon in
       * the empty message.
       */
      static override defaultProps = { showTitle: true, simpleView: true };

      override resolveState(context: ResolveContext<PrescriptionFragmentProps>): Values {
        return this.own(super.resolveState(context), {
          isPatient: isPatientUser(context.selectors.getCurrentUser(context.state)),
        });
      }

      /**
       * A supply is tested against excludeSupplies, everything else against excludeMedications.
       * With excludeSupplies set, is_dme true gives !true and the row is dropped. A prescription
       * without is_dme counts as a medication.
       */
      isListed({ is_dme }: Prescription): boolean {
        return !(is_dme ? this.props.excludeSupplies : this.props.excludeMedications);
      }

      /**
       * An empty list gives null, so no title stands without rows. The press argument is the name
       * of the row's prop that receives the host's handler.
       */
      renderSection(
        title: TermKey,
        prescriptions: readonly Prescription[],
        press: 'onEdit' | 'onSelect',
      ): ReactNode {
        if (prescriptions.length === 0) return null;
        // The line is drawn above each row but the first, so three rows get two lines. Without
        // canPrescribe the saved rows are disabled, while submitted ones can still be opened
        // unless viewOnly is set.
        const rows = prescriptions.map((prescription, index) => (
          <View key={prescription.id} style={this.style(index > 0 && 'separator')}>
            <PrescriptionRow
              prescription={prescription}
              hidePharmacyInfo
              showErrors
              disabled={this.props.viewOnly || (press === 'onEdit' && !this.state.canPrescribe)}
              {...{ [press]: this.props.onEditPrescription }}
            />
          </View>
        ));
        if (!this.props.showTitle) return <View>{rows}</View>;
        return (
          <DetailsInfoSection caption={this.langTerm(title)} contentStyle={this.style('rows')}>
            {rows}
          </DetailsInfoSection>
        );
      }

      /**
       * Trying again reloads without naming an owner, which fits because the notice is shown only
       * for the session's own lists.
       */
      renderOutdatedNotice(): ReactNode {
        return (
          <View role="alert" style={this.style('notice')}>
            <Text style={this.style('noticeText')}>{this.langTerm('prescriptions_outdated')}</Text>
            <Button
              type="link"
              testID="reloadPrescriptions"
              caption={this.langTerm('try_again')}
              onPress={() => this.getPrescriptionsByVisitID()}
            />
          </View>
        );
      }

      renderEmptyMessage(): ReactNode {
        const { props } = this;
        const icon = props.excludeMedications ? 'rx-suppliers' : 'rx-drug-bottles';
        return (
          <MessageRow
            testID="noPrescriptionsSavedMessage"
            message={props.emptyMessage ?? this.langTerm('no_prescriptions_submitted')}
            icon={props.simpleView ? undefined : icon}
            style={props.emptyMessageContainerStyle}
            textStyle={props.emptyMessageStyle}
          />
        );
      }

      override render(): ReactNode {
        const { prescriptions: given } = this.props;
        const { isPatient, listState } = this.state;
        // Each list falls back by itself: a given list is used even when it is empty, since ??
        // passes over only null and undefined.
        const savedPrescriptions = given?.savedPrescription ?? this.state.savedPrescriptions;
        const submittedPrescriptions = given?.submittedPrescription ?? this.state.submittedPrescriptions;
        const saved = savedPrescriptions.filter(this.isListed);
        const submitted = submittedPrescriptions.filter(this.isListed);
        // The outdated notice comes before the test for emptiness, so lists that may be stale are
        // not reported as having no prescriptions. Rows already held are still drawn below it.
        return (
          <View className={this.getRootClassName()}>
            {!given && listState === 'outdated'
              ? this.renderOutdatedNotice()
              : saved.length + submitted.length === 0 && this.renderEmptyMessage()}
            {/* Patients never see what has not been sent. */}
            {!isPatient && this.renderSection('ready_for_submission', saved, 'onEdit')}
            {this.renderSection('submitted', submitted, 'onSelect')}
          </View>
        );
      }
    },
  { mixins: [PrescriptionActions] },
);
