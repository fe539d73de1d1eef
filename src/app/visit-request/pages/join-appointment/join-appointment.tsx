/*
 * Asks a patient whether to join the visit that is about to begin or to leave it for later. The
 * question shows only while there is a current visit and the current user isn't a provider.
 * Joining leads into the request flow at the allergies question. The other button only clears
 * isVisible, after which the header and the body both come from the parent class again.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, Icon, NavigationButtons } from '@/app/kit';
import { UserCard } from '@/app/people';
import { turnToVisitPatient } from '@/app/visits';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory } from '@/navigation';
import { isProviderUser, type User } from '@/store';
import { centeredPageStyles } from '../request-page-styles';

interface JoinAppointmentState {
  provider: User | undefined;
  patient: User | undefined;
  /**
   * True while the question covers the page. The first value comes from the store, and the button
   * for later sets it to false.
   */
  isVisible: boolean;
}

/** Tells a patient that their appointment is about to begin. Only links lead here. */
pageFactory(
  centeredPageStyles,
  'JoinAppointmentPage',
  ({ Parent }) =>
    class JoinAppointmentPage extends Parent<object, JoinAppointmentState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const isVisible =
          Boolean(selectors.getCurrentVisit(state)) && !isProviderUser(selectors.getCurrentUser(state));
        // The provider and the patient are read from the store at each resolve. Either can be
        // undefined, which is why render reads their names with optional chaining.
        return this.own(super.resolveState(context), {
          ...this.getState({ isVisible }),
          provider: selectors.getCurrentVisitProvider(state),
          patient: selectors.getCurrentVisitPatient(state),
        });
      }

      onJoinVisitNow(): unknown {
        return this.navigateTo({ flow: 'requestVisit', page: 'GeneralAllergiesQuestionPage' });
      }

      /**
       * Nothing is saved and the route stays the same, so the visit itself is untouched.
       */
      hideJoinAppointmentView(): void {
        this.setState({ isVisible: false });
      }

      /** The question takes the whole window. */
      override renderPageHeaderBar(...args: Parameters<InstanceType<typeof Parent>['renderPageHeaderBar']>) {
        // With null the header is left out altogether. Once the question is hidden, the arguments
        // go on to the parent unchanged.
        return this.state.isVisible ? null : super.renderPageHeaderBar(...args);
      }

      override render(): ReactNode {
        const { isVisible, provider, patient } = this.state;
        if (!isVisible) return super.render();
        // Loading data and a running transition both disable the join button, so a second press
        // can't start the navigation again. The button for later stays usable meanwhile.
        const isWaiting = this.isWaiting('data', 'transition');
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <ContainerView style={this.style('middle')}>
              <Icon icon="fal-fa-calendar-plus" style={this.style('icon')} />
              <AdvancedText style={this.style('headLine')}>
                {this.langTerm('patient_name_s_visit_is_starting', { patientName: patient?.full_name })}
              </AdvancedText>
              <AdvancedText style={this.style('text')}>
                {this.langTerm('you_can_now_join_your_visit_with_providername', {
                  providerName: provider?.full_name_with_prefix,
                })}
              </AdvancedText>
              <UserCard user={provider} size="large" />
            </ContainerView>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('join_now')}
                eventID="joinVisitNow"
                leftIcon="fas-fa-video"
                disabled={isWaiting}
                waiting={isWaiting}
                onPress={this.onJoinVisitNow}
              />
              <Button
                type="link"
                caption={this.langTerm('join_later')}
                eventID="joinVisitLater"
                onPress={this.hideJoinAppointmentView}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    requestVisit: {
      area: 'requestForm',
      title: { term: 'join_appointment' },
      willMount: turnToVisitPatient,
    },
  }),
);
