/*
 * Draws the pickers for visit type, patient location and provider, in the order in which they
 * depend on each other. The component holds no choices itself: it reads them from props, and its
 * handlers pass the full next set to onChange through _change, so the parent has to give that set
 * back for the pickers to follow. canChooseProvider decides when the last picker opens.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, SelectLocationField } from '@/app/kit';
import { SelectProviderField, SelectVisitTypeField } from '@/app/people';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  rarezeStyleFactory,
  type Values,
} from '@/framework';
import type { ID, User, VisitType } from '@/store';
import { SearchHints } from '../search-hints';
import { canChooseProvider, NOTHING_CHOSEN, type QuickEntryChoices } from './quick-entry';

interface QuickEntryFieldsProps {
  choices: QuickEntryChoices;
  onChange: Handler<[choices: QuickEntryChoices]>;
  hidePopupOnBlur?: boolean;
  /** While the visit is being created. */
  disabled?: boolean;
  visitTypeTestID: string;
}

const quickEntryFieldsStyles = rarezeStyleFactory((theme) => ({
  container: { alignSelf: 'stretch', gap: 10 },
  message: { fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center', paddingBottom: theme.DEFAULT_PADDING / 2 },
}));

/** The record that was picked. On a phone, a typed text comes as a value without an id, and counts as none. */
function chosen<T extends { id: ID }>(value: unknown): T | null {
  // A plain string has no id, so 'Smith' gives null, as do null and undefined. The optional
  // chaining keeps the last two from throwing.
  return (value as T | null)?.id ? (value as T) : null;
}

/** The pickers of a quick-entry visit. A new choice takes back the ones below it. */
export const QuickEntryFields = componentFactory(
  'QuickEntryFields',
  ({ Parent }) =>
    class QuickEntryFields extends Parent<QuickEntryFieldsProps, { practiceID: ID | null | undefined }> {
      static override styleSheet = quickEntryFieldsStyles;

      override resolveState(context: ResolveContext<QuickEntryFieldsProps>): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), { practiceID: selectors.getCurrentPracticeID(state) });
      }

      /**
       * Lays the changes over the current props, so choices that a handler doesn't name stay as
       * they are. A handler must therefore name each choice it wants cleared.
       */
      _change(changes: Partial<QuickEntryChoices>): void {
        this.callProvidedCallback('onChange', [{ ...this.props.choices, ...changes }]);
      }

      onSelectedVisitType(value: unknown): void {
        const visitType = chosen<VisitType>(value);
        // Picking the same type again keeps the location and provider. With another type, or none,
        // NOTHING_CHOSEN is spread first and so clears both, since the providers depend on the
        // type.
        if (visitType?.id !== this.props.choices.visitType?.id)
          this._change({ ...NOTHING_CHOSEN, visitType });
      }

      onSelectedLocationOverride(value: unknown): void {
        const patientLocation = value ? String(value) : null;
        // An empty value becomes null, so clearing an already empty field changes nothing. A real
        // change drops the provider, who was chosen for the former state.
        if (patientLocation !== this.props.choices.patientLocation)
          this._change({ patientLocation, provider: null });
      }

      onSelectedProvider(value: unknown): void {
        // No comparison is needed here, as no other choice hangs on the provider.
        this._change({ provider: chosen<User>(value) });
      }

      renderNoProviderMessage(): ReactNode {
        return <SearchHints title="no_provider_found" lead="please_search_by" hints={['first_last_name']} />;
      }

      override render(): ReactNode {
        const { choices, hidePopupOnBlur, disabled, visitTypeTestID } = this.props;
        // Both go into the provider picker's key: going from type 12 without a location to one in
        // CA turns '12 null' into '12 CA', and React then mounts a new picker without the state of
        // the old one. The location picker is keyed by the type for the same reason.
        const { visitType, patientLocation } = choices;
        return (
          <ContainerView style={this.style('container')}>
            <AdvancedText style={this.style('message')}>
              {this.langTerm('please_select_visit_type_and_provider')}
            </AdvancedText>
            <SelectVisitTypeField
              caption={this.langTerm('visit_type')}
              testID={visitTypeTestID}
              validate="required"
              practiceID={this.state.practiceID}
              hidePopupOnBlur={hidePopupOnBlur}
              disabled={disabled}
              onChange={this.onSelectedVisitType}
            />
            {visitType?.allow_visit_patient_location_override && (
              <SelectLocationField
                key={visitType.id}
                caption={this.langTerm('override_patient_location')}
                testID="createVisitLocation"
                validate="required"
                disabled={disabled}
                onChange={this.onSelectedLocationOverride}
              />
            )}
            <SelectProviderField
              key={`${visitType?.id} ${patientLocation}`}
              field="providers"
              caption={this.langTerm('primary_provider')}
              testID="createVisitProvider"
              validate="required"
              visitTypeID={visitType?.id}
              filters={{ state: patientLocation }}
              availability="now"
              selectUnschedulableProviders
              hidePopupOnBlur={hidePopupOnBlur}
              emptyMessage={this.renderNoProviderMessage}
              disabled={disabled || !canChooseProvider(choices)}
              onChange={this.onSelectedProvider}
            />
          </ContainerView>
        );
      }
    },
);
