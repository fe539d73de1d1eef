/*
 * Collects the details of a quick-entry visit and creates it for the patient that the store
 * reports as shown. The fields hand back a whole new set of choices, which goes into the state and
 * decides whether the create button is enabled. Pressing it runs the creation as a data action,
 * during which the fields and the button are disabled, and then leads to the patient list.
 * Cancelling goes back without creating anything.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, NavigationButtons } from '@/app/kit';
import { type ResolveContext, rarezeStyleFactory, type StyleSheet, type Values } from '@/framework';
import { pageFactory } from '@/navigation';
import type { User } from '@/store';
import {
  createQuickEntryVisit,
  isComplete,
  NOTHING_CHOSEN,
  type QuickEntryChoices,
} from '../../quick-entry/quick-entry';
import { QuickEntryFields } from '../../quick-entry/quick-entry-fields';

interface CreateQuickEntryVisitState {
  /**
   * Absent when the store has no shown patient; the create button is then disabled.
   */
  patient?: User;
  /**
   * Starts as `NOTHING_CHOSEN` and is replaced as a whole on each change, never edited in place.
   */
  choices: QuickEntryChoices;
}

/**
 * `fields` takes up the spare height of the page, which pushes the buttons to the bottom.
 */
const createQuickEntryVisitStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      page: { flexGrow: 1, alignSelf: 'stretch', padding: theme.DEFAULT_PADDING },
      fields: { flexGrow: 1 },
      title: { fontSize: 16, textAlign: 'center', paddingBottom: theme.DEFAULT_PADDING / 2 },
    }),
    baseSheet,
  );

/** Makes a quick-entry visit for the patient whose chart led here. */
pageFactory(
  createQuickEntryVisitStyles,
  'CreateQuickEntryVisitPage',
  ({ Parent }) =>
    class CreateQuickEntryVisitPage extends Parent<object, CreateQuickEntryVisitState> {
      /**
       * The choices are kept from the component's state, while the patient is read from the store
       * each time the state is resolved. The patient comes last, so it wins over one held in the
       * state.
       */
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({ choices: NOTHING_CHOSEN }),
          patient: context.selectors.getShownPatient(context.state),
        });
      }

      /**
       * Navigation waits for the action, so a rejected creation leaves the page and its choices in
       * place. The action is named without the `Action` ending of the method below.
       */
      async onCreateQuickEntryVisit(): Promise<void> {
        await this.runDataAction('createQuickEntryVisit');
        await this.navigateTo({ flow: 'providerHome', page: 'MyPatientsPage' });
      }

      async createQuickEntryVisitAction(): Promise<void> {
        const { patient, choices } = this.state;
        // The same two conditions that enable the button are checked again here, so that
        // `createQuickEntryVisit` is never called without a patient or with incomplete choices.
        if (patient && isComplete(choices)) await createQuickEntryVisit(this, patient, choices);
      }

      override render(): ReactNode {
        const { patient, choices } = this.state;
        // Read once per render, so the fields, the waiting mark and the disabled button all agree.
        const isWaiting = this.isWaiting();
        return super.render(
          <ContainerView layoutContext="main" style={this.style('page')}>
            <ContainerView style={this.style('fields')}>
              <AdvancedText style={this.style('title')} role="heading">
                {this.langTerm('visit_details')}
              </AdvancedText>
              <QuickEntryFields
                choices={choices}
                disabled={isWaiting}
                onChange={(changed) => this.setState({ choices: changed })}
                visitTypeTestID="createQuickEntryVisitVisitType"
              />
            </ContainerView>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('create_now')}
                eventID="createQuickEntryVisit"
                testID="createQuickEntryVisitButton"
                waiting={isWaiting}
                disabled={isWaiting || !patient || !isComplete(choices)}
                onPress={this.onCreateQuickEntryVisit}
                actionable
              />
              <Button
                type="link"
                caption={this.langTerm('cancel')}
                eventID="cancelCreateQuickEntryVisit"
                testID="cancelCreateQuickEntryVisitButton"
                onPress={() => this.navigateBack()}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({ account: { area: 'account', title: { term: 'create_visit' } } }),
);
