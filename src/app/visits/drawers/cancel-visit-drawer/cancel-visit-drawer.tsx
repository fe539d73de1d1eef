/*
 * Leads through the two steps of canceling a visit: a question with yes and no, then a form for
 * the reason. `showReasons` picks the step, and no button leads back to the first. Submitting
 * stores the reason and then calls `onSubmit` with the visit; the canceling itself is left to the
 * opener. The form and the reading and storing of the reason come from the `CancelReasonForm`
 * mixin.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, NavigationButtons } from '@/app/kit';
import { UserCard } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { User, Visit, VisitType } from '@/store';
import { CancelReasonForm } from '../../canceling/cancel-reason-form';
import { describeAppointment } from '../../row/visit-texts';
import { cancelVisitDrawerStyles } from './cancel-visit-drawer-styles';

interface CancelVisitDrawerProps {
  visit: Visit;
  /** The visit is kept. */
  onClose?(): unknown;
  /** The reason is stored: the opener cancels the visit now. */
  onSubmit?(visit: Visit): unknown;
}

interface CancelVisitDrawerState {
  /** Whom the viewer would have met: a provider must notice a wrong patient here. */
  otherSide?: User;
  /** Whose visit it is, and when, for a patient. */
  appointment?: string;
  visitType?: VisitType;
  showReasons: boolean;
}

/** Asks on a phone whether a visit is really to be canceled, and then why. */
export const CancelVisitDrawer = componentFactory(
  'CancelVisitDrawer',
  ({ Parent }) =>
    class CancelVisitDrawer extends Parent<CancelVisitDrawerProps, CancelVisitDrawerState> {
      static override styleSheet = cancelVisitDrawerStyles;
      static override defaultProps = { testID: 'cancelVisitDrawer' };

      override resolveState(context: ResolveContext<CancelVisitDrawerProps>): Values {
        const { state, selectors, props } = context;
        // The role picks the card: a patient sees the provider, any other viewer sees the patient.
        // As the patient's own card is missing in the first case, `appointment` tells whose visit
        // it is.
        const isPatient = selectors.isCurrentUserAPatient(state);
        return this.own(super.resolveState(context), {
          ...this.getState({ showReasons: false }),
          otherSide: (isPatient ? selectors.getVisitProvider : selectors.getVisitPatient)(state, props.visit),
          appointment: isPatient
            ? describeAppointment(selectors.getVisitPatient(state, props.visit), props.visit)
            : undefined,
          visitType: selectors.getVisitType(state, props.visit.visit_type_id),
        });
      }

      onCancel() {
        // Nothing is canceled or stored yet: the first yes only brings up the form.
        this.setState({ showReasons: true });
      }

      onClose() {
        // The drawer can't hide itself. Without an `onClose` from the opener, the button for
        // keeping the visit does nothing.
        return this.props.onClose?.();
      }

      async onSubmit() {
        // The order matters: the form is read, the reason is stored, and only then does the opener
        // hear of it. If reading or storing rejects, the lines below don't run and the visit isn't
        // handed over for canceling.
        await this.runDataAction('updateCancelReason', await this.readCancelReason());
        // Going back while the reason is being stored keeps the visit.
        if (!this.isMounted()) return;
        await this.callProvidedCallback('onSubmit', [this.props.visit]);
      }

      renderQuestion(): ReactNode {
        // The card and the appointment are left out when there is nothing to show, while the line
        // for the visit type stays and is empty without a type.
        const { otherSide, appointment, visitType } = this.state;
        return (
          <ContainerView style={this.style('container')}>
            {otherSide && <UserCard user={otherSide} size="small" testID="userCard" />}
            <AdvancedText style={this.style('text', 'visitTypeName')} testID="visitTypeName">
              {visitType?.name}
            </AdvancedText>
            {appointment && <AdvancedText style={this.style('text')}>{appointment}</AdvancedText>}
            <AdvancedText style={this.style('text')} testID="cancelPrompt">
              {this.langTerm('are_you_sure_you_want_to_cancel_this_visit')}
            </AdvancedText>
            <NavigationButtons vertical style={this.style('buttons')}>
              <Button
                caption={this.langTerm('yes_cancel_visit')}
                testID="cancelButton"
                onPress={this.onCancel}
              />
              <Button
                caption={this.langTerm('no_keep_visit')}
                theme="white"
                testID="closeButton"
                onPress={this.onClose}
              />
            </NavigationButtons>
          </ContainerView>
        );
      }

      renderReasons(): ReactNode {
        // The form replaces the question inside a drawer that is already open. The alert role lets
        // a screen reader announce the new heading, which would otherwise change unnoticed.
        return (
          <ContainerView style={this.style('container')} testID="cancelVisitReasonDrawer">
            <ContainerView role="alert">
              <AdvancedText style={this.style('text', 'heading')} role="heading" testID="cancelReasonPrompt">
                {this.langTerm('why_are_you_canceling_your_visit')}
              </AdvancedText>
            </ContainerView>
            {this.renderCancelReasonForm()}
            <NavigationButtons vertical style={this.style('buttons')}>
              <Button
                caption={this.langTerm('submit')}
                testID="submitButton"
                waiting={this.isWaiting('data')}
                onPress={this.onSubmit}
              />
            </NavigationButtons>
          </ContainerView>
        );
      }

      override render() {
        // The content grows to at least the full height, so a short question sits in the middle,
        // and a long form can still be scrolled.
        return (
          <ContainerView
            enableScrolling
            style={this.style('scroll')}
            contentContainerStyle={{ flexGrow: 1 }}
            testID={this.props.testID}
          >
            {this.state.showReasons ? this.renderReasons() : this.renderQuestion()}
          </ContainerView>
        );
      }
    },
  { mixins: [CancelReasonForm] },
);
