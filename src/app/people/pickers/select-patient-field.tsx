/*
 * Lists enrolled patients while no text is typed and searches those of every status once there is
 * some, as a specialised form of the shared picker. Where the practice's preference allows it, a
 * footer button swaps the rows for a form, and the same button then submits that form through a
 * reference. The formVisible flag governs this: while it is set, leaving the field doesn't close
 * the list, and typing, toggling the popup or cancelling clears it. A created patient takes the
 * same path as a picked one, through chooseRecord, and so passes the onSelectUser check too.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, KEEPS_FOCUS } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  ScrollView,
  type Values,
  View,
} from '@/framework';
import type { User } from '@/store';
import { CreatePatientForm } from '../create-patient-form/create-patient-form';
import { PatientRow } from '../patient-row/patient-row';
import { Picker } from './picker';
import type { PageRequest, PickerPage } from './picker-types';

export interface SelectPatientFieldProps {
  /** The order of a search's matches. */
  orderBy?: string;
  /** Told of a choice before it is taken; false refuses it. */
  onSelectUser?: Handler<{ event: unknown; user: User }>;
  /** A patient was created in the list, and has become the value. */
  onNewPatient?: Handler<[patient: User]>;
}

interface SelectPatientFieldState {
  /**
   * Follows the practice's preference in the store; a missing one counts as off, and then no
   * footer is drawn.
   */
  createPatientFeature: boolean;
  /** The form for a new patient stands in the place of the rows. */
  formVisible: boolean;
  /**
   * True while the form is being submitted. It disables the button, so that a second press can't
   * create the patient twice, and takes the cancel button away.
   */
  isWaiting: boolean;
}

/** Finds a patient by name. Where the list floats and the practice allows it, a new one can be created in it. */
export const SelectPatientField = componentFactory(
  'SelectPatientField',
  ({ Parent }) =>
    class SelectPatientField extends Parent<SelectPatientFieldProps, SelectPatientFieldState> {
      static override defaultProps: object = { orderBy: 'name' };

      /**
       * The two flags for the form belong to this field and start as false, whereas the feature
       * flag is worked out from the store's state given in the context.
       */
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          ...this.getState({ formVisible: false, isWaiting: false }),
          createPatientFeature: Boolean(
            selectors.getPracticePreferenceValue(state, 'feature_flag_create_patient'),
          ),
        });
      }

      override async fetchPage(request: PageRequest): Promise<PickerPage<User>> {
        // An empty search gives { status: 'enrolled' } without an order; "ben" gives status "all"
        // and, by default, the order "name".
        const scope = request.search
          ? { status: 'all', orderBy: this.props.orderBy }
          : { status: 'enrolled' };
        // The scope is spread last, so it wins over a field of the same name in the request.
        const answer = await this.rarezeAPI('searchPatients', { ...request, ...scope });
        const items = answer?.data.users ?? [];
        // Without a total in the answer the page counts as the whole set, and with no answer at
        // all the result is an empty page with a total of 0.
        return { items, total: answer?.meta.total, totalInSet: answer?.meta.total_in_set ?? items.length };
      }

      override chooseRecord(event: unknown, user: User): void {
        // Only an exact false refuses the choice; a handler that returns nothing lets it go on.
        if (this.callProvidedCallback('onSelectUser', { event, user }) !== false)
          super.chooseRecord(event, user);
      }

      // ---------------------------------------------------------------- a new patient

      override togglePopup(open?: boolean, event?: unknown): void {
        // Runs for opening as well as closing, so the list comes back with its rows and not with a
        // form left over from before.
        this.onHideForm();
        super.togglePopup(open, event);
      }

      /** What was typed into the form stays while the focus moves on to its fields and their own lists. */
      override onLeft(): void {
        if (!this.state.formVisible) super.onLeft();
      }

      /**
       * The same condition as in onLeft, for the closing that an event sets off: moving about in
       * the form must not close the list around it.
       */
      override _closeWhenLeft(event: Event): void {
        if (!this.state.formVisible) super._closeWhenLeft(event);
      }

      /**
       * The footer counts as part of the popup, so using its buttons is not taken for leaving the
       * list. The type check comes first because contains accepts only nodes, and an undrawn
       * footer gives false.
       */
      override isInPopup(node: unknown): boolean {
        return (
          super.isInPopup(node) ||
          (node instanceof Node && Boolean(this.getReference<HTMLElement>('footer')?.contains(node)))
        );
      }

      /** Typing closes the form, so that the results show; those of an earlier search don't close it. */
      override onTextChange(typed: unknown, event?: unknown): void {
        this.onHideForm();
        super.onTextChange(typed, event);
      }

      onShowForm(): void {
        this.setState({ formVisible: true });
      }

      onHideForm(): void {
        this.setState({ formVisible: false });
      }

      /**
       * Only starts the submission and keeps the waiting state around it; the new patient arrives
       * separately, through the form's onCreatePatient. The flag is cleared on failure too, so the
       * button can be pressed again, and the error still reaches the caller.
       */
      async createPatient(): Promise<void> {
        this.setState({ isWaiting: true });
        try {
          await this.getReference<CreatePatientForm>('createPatientForm')?.createPatient();
        } finally {
          this.setState({ isWaiting: false });
        }
      }

      /**
       * Closing through togglePopup puts the form away as well. There is no press to hand on, so
       * the choice is made with an undefined event.
       */
      async onCreatePatient(patient: User): Promise<void> {
        this.togglePopup(false);
        this.chooseRecord(undefined, patient);
        await this.callProvidedCallback('onNewPatient', [patient]);
      }

      // ---------------------------------------------------------------- drawing

      override renderRecord(patient: User, index: number): ReactNode {
        // With neither an email address nor a date of birth the full row would have nothing to add
        // to the name.
        if (!patient.email && !patient.dob) return this.getRecordName(patient);
        return (
          <View testID={`selectPatientOption${index}`}>
            <PatientRow
              patient={patient}
              index={index}
              hideGenderAge
              hideEmailAddress={false}
              hideDOB={false}
              hideControls
            />
          </View>
        );
      }

      /**
       * The form draws no buttons of its own, because the footer submits it; the captured
       * reference is what createPatient calls.
       */
      renderForm(): ReactNode {
        return (
          <ScrollView contentContainerStyle={this.style('formContent')}>
            <AdvancedText
              style={this.style('formHeader')}
              testID="createPatientFeatureSelectUserHelperTestID"
            >
              {this.langTerm('create_patient')}
            </AdvancedText>
            <CreatePatientForm
              ref={this.captureReference('createPatientForm')}
              renderButtons={false}
              onCreatePatient={this.onCreatePatient}
            />
          </ScrollView>
        );
      }

      /**
       * One button does two jobs: the first press shows the form, and a press while it is visible
       * submits it.
       */
      renderPopupFooter(): ReactNode {
        const { formVisible, isWaiting, createPatientFeature } = this.state;
        if (!createPatientFeature) return null;
        return (
          <View {...KEEPS_FOCUS} ref={this.captureReference('footer')} style={this.style('footer')}>
            <Button
              eventID="createPatient"
              testID="createPatient"
              caption={this.langTerm('create_now')}
              actionable={formVisible}
              disabled={isWaiting}
              waiting={isWaiting}
              onPress={formVisible ? this.createPatient : this.onShowForm}
            />
            {formVisible && !isWaiting && (
              <Button
                type="link"
                testID="cancelCreate"
                caption={this.langTerm('cancel')}
                onPress={this.onHideForm}
              />
            )}
          </View>
        );
      }

      override renderPopup(): ReactNode {
        // A group of its own, or the form's lists would take this popup's place.
        const menu = {
          ...this.getMenuProps(),
          popupGroup: 'SelectPatientField',
          renderFooter: () => this.renderPopupFooter(),
        };
        if (!this.state.formVisible) return this.renderMenu(menu);
        // The menu frame and footer stay, with the form in the place of the rows. Event capture
        // and automatic closing are off so that the form's fields can be used, and a search still
        // under way shows no spinner there.
        return this.renderMenu(
          {
            ...menu,
            containerStyle: this.style('formContainer'),
            shouldRenderLoadingSpinner: false,
            captureEvents: false,
            autoClose: false,
          },
          this.renderForm(),
        );
      }
    },
  { parent: Picker },
);
export type SelectPatientField = InstanceType<typeof SelectPatientField>;
