/*
 * Draws a prescription's form as a mixin over `EntryEditing`, with one layout for a medication and
 * one for a supply. Both layouts share their helpers: the props methods tie a field to a member of
 * `state.entry`, and the smaller render methods add rules, options and width. A change goes to
 * `changeEntry` or to a handler of its own for names and strengths, and the next render reads the
 * result back from the state. Whether the frequency has a fixed schedule decides where the amount
 * is asked for, so `renderDosage` and `renderDetails` must agree on that.
 */
import type { ReactNode } from 'react';
import type { PrescriptionEntry } from '@/api';
import {
  AutoCompleteField,
  CheckBoxField,
  Form,
  LoadingSpinner,
  NumberField,
  SelectBoxField,
  TextField,
} from '@/app/kit';
import { mixinFactory, Text, TouchableOpacity, View } from '@/framework';
import type { TermKey } from '@/language';
import { addZeroWidthSpaces, escapeSpecText } from '@/utils';
import { splitMedicationName } from '../prescription-record';
import { EntryEditing } from './entry-editing';
import {
  DIRECTIONS,
  DIRECTIONS_MAX_LENGTH,
  DIRECTIONS_TO_PHARMACY_MAX_LENGTH,
  DME_TYPES,
  MAX_REFILL,
  UNITS,
} from './prescription-constants';
import { needsDispenseInput } from './prescription-entry';

// In English for everyone: prescriptions store these texts, and pharmacies read them.
const FREQUENCY_OPTIONS = DIRECTIONS.map(({ label }) => label);
/**
 * Holds the inactive units too, so that a read-only form can still name the unit of an order that
 * has one, such as Syringe with id 24. The numeric id is what the entry stores.
 */
const UNIT_OPTIONS = UNITS.map(({ id, name, active }) => ({ value: id, caption: name, active }));
/**
 * For forms that can be edited. The filter keeps the order of `UNITS`; Tablet (26) stays in,
 * Syringe (24) drops out.
 */
const ACTIVE_UNIT_OPTIONS = UNIT_OPTIONS.filter(({ active }) => active);

/** Of the dose and the amount. */
const dispenseProps = { maxLength: 10, decimalPlaces: 5 };

/** A phone's field shows this many letters. A longer name also stands below it: its end tells the drug's form. */
const FITTING_NAME = 34;

/** Of a form with two columns. */
const [HALF, WHOLE] = [1, 2];

/**
 * The option is typed `unknown`, so it is turned into text before it is split. The result is for
 * display: a picked favourite is still handed on whole, with its full name.
 */
const getShortName = (option: unknown) => addZeroWidthSpaces(splitMedicationName(String(option)).shortName);
const getDeliveryForm = (option: unknown) =>
  addZeroWidthSpaces(splitMedicationName(String(option)).deliveryForm);

/**
 * The names of the entry's members that hold plain text. Other members map to `never`, which
 * vanishes from a union: `dispenseUnitID` may be null and `substitutionAllowed` is a boolean, so
 * passing either to `getTextProps` doesn't compile.
 */
type TextMember = {
  [K in keyof PrescriptionEntry]: PrescriptionEntry[K] extends string ? K : never;
}[keyof PrescriptionEntry];

/** The fields of a medication and of a supply. */
export const EntryFields = mixinFactory(
  'EntryFields',
  ({ Parent }) =>
    class EntryFields extends Parent {
      /**
       * The base that the entry's fields spread first and then override. A prop set before the
       * spread would be lost: `colSpan={HALF}` works because it comes after the WHOLE given here.
       * Without a `testID` the field's own name serves.
       */
      getFieldProps(field: string, caption: TermKey, testID = field) {
        return {
          field,
          testID,
          caption: this.langTerm(caption),
          disabled: this.props.viewOnly,
          colSpan: WHOLE,
        };
      }

      /**
       * Adds the value and the change handler to `getFieldProps`. An omitted `testID` is passed on
       * as undefined, which brings in the default there, so `duration` gets the test id
       * "duration".
       */
      getTextProps(field: TextMember, caption: TermKey, testID?: string) {
        return {
          ...this.getFieldProps(field, caption, testID),
          value: this.state.entry[field],
          autoFill: false,
          // A null from the field becomes '', so the text members of the entry stay strings for
          // the code that trims, compares and computes with them. Just the one member is passed
          // on.
          onChange: (text: string | null) => this.changeEntry({ [field]: text ?? '' }),
        };
      }

      /**
       * Shared by the name fields of both forms. Each caller sets its own `onChange` after the
       * spread, because a new name needs more than a plain change of the entry.
       */
      getNameProps(testID: string) {
        // Favourites fill in a new order, so an edit doesn't offer them, nor does a form whose
        // list is empty. The flag is then false, and spreading false adds no icon props.
        const offersFavorites = !this.isEditFlow() && this.getFavorites().length > 0;
        return {
          ...this.getTextProps('medicationName', 'name', testID),
          validate: 'required',
          autoCorrect: false,
          ...(offersFavorites && {
            icon: 'fak-fa-favorites-folder',
            iconTestID: 'favPrescriptionIcon',
            iconLabel: this.langTerm('prescription_favorites'),
            iconStyle: this.style('favoritesIcon', this.state.isFavorite && 'favoritesIconOpen'),
            onIconPress: this.onToggleFavoriteList,
          }),
        };
      }

      renderFavorites(): ReactNode {
        // `isFavorite` tells whether the list is open, not whether this drug is a favourite. The
        // same flag gives the icon its open style in `getNameProps`.
        if (!this.state.isFavorite) return null;
        // The whole favourite serves as the key, so two with the same name but different strengths
        // stay apart.
        return (
          <WholeRow colSpan={WHOLE}>
            <View
              role="group"
              aria-label={this.langTerm('prescription_favorites')}
              style={this.style('favorites')}
            >
              {this.getFavorites().map((favorite) => (
                <TouchableOpacity
                  key={JSON.stringify(favorite)}
                  role="button"
                  style={this.style('favorite')}
                  onPress={() => this.populateFields(favorite)}
                >
                  <Text style={this.style('favoriteName')}>{getShortName(favorite.name)}</Text>
                  <Text style={this.style('deliveryForm')}>{getDeliveryForm(favorite.name)}</Text>
                </TouchableOpacity>
              ))}
            </View>
          </WholeRow>
        );
      }

      /**
       * The one builder of the amount field, used from three places. The fixed key is needed where
       * the field goes into an array. Its five decimals match what `computeDispense` rounds to.
       */
      renderDispenseField(testID: string, colSpan: number): ReactNode {
        // The translated label becomes part of the rule's text, where commas and parentheses
        // separate the parts. Unescaped, a label with such a character would break the rule apart.
        const minimum = `minimumField(value:1, field:${escapeSpecText(this.langTerm('dispense'))})`;
        return (
          <NumberField
            {...this.getTextProps('dispense', 'dispense', testID)}
            {...dispenseProps}
            key="dispense"
            colSpan={colSpan}
            validate={`required,number,${minimum}`}
          />
        );
      }

      /**
       * Uses `getFieldProps` and its own handler because the value is a number or null. Null means
       * that no unit is chosen, and must not turn into '' as a text would.
       */
      renderUnitField(testID: string): ReactNode {
        return (
          <SelectBoxField
            {...this.getFieldProps('dispenseUnitID', 'unit', testID)}
            key="dispenseUnitID"
            colSpan={HALF}
            options={this.props.viewOnly ? UNIT_OPTIONS : ACTIVE_UNIT_OPTIONS}
            value={this.state.entry.dispenseUnitID}
            validate="required"
            validateOptions
            onChange={(dispenseUnitID: number | null) => this.changeEntry({ dispenseUnitID })}
          />
        );
      }

      /**
       * The fields for how the drug is taken, each with a key since they are returned as an array.
       * The strength replaces the usual handler with `onStrengthSelect`, as a strength also
       * affects the check of the drug.
       */
      renderDosage(): ReactNode[] {
        const { entry, strengthOptions, verdict, isScheduleOptional } = this.state;
        // True for "As Directed" and "(prn) As needed". Their multiplier is 0, so no amount can be
        // worked out from a dose, and the amount field takes the dose's place beside the unit.
        const isTyped = needsDispenseInput(entry);
        // Undefined leaves the frequency and the dose without a rule, so both may stay empty. The
        // strength, the unit and a typed amount remain required.
        const schedule = isScheduleOptional ? undefined : 'required';
        return [
          <SelectBoxField
            {...this.getTextProps('strength', 'strength', 'medicationStrength')}
            key="strength"
            options={strengthOptions}
            validate="required"
            error={verdict === 'controlled'}
            onChange={this.onStrengthSelect}
          />,
          <SelectBoxField
            {...this.getTextProps('frequency', 'frequency', 'medicationFrequency')}
            key="frequency"
            options={FREQUENCY_OPTIONS}
            validate={schedule}
          />,
          isTyped ? (
            this.renderDispenseField('medicationDispense', HALF)
          ) : (
            <NumberField
              {...this.getTextProps('dose', 'dose', 'medicationDose')}
              {...dispenseProps}
              key="dose"
              colSpan={HALF}
              validate={schedule}
            />
          ),
          this.renderUnitField(isTyped ? 'medicationDispenseUnitID' : 'medicationUnit'),
        ];
      }

      renderDetails(): ReactNode[] {
        const { entry, addToFavorites } = this.state;
        const { medicationMode } = this.props;
        // Keeps the amount from appearing twice. With "(bid) Twice a day" it stands here, sharing
        // a row with the refills; with "As Directed" `renderDosage` has drawn it already, and the
        // refills take the whole row. A supply's form draws it before calling this method.
        const showsDispense = medicationMode && !needsDispenseInput(entry);
        // An entry that is false renders nothing, so the conditions can stand inside the array.
        // `addToFavorites` is set directly in the state, because it isn't part of the
        // prescription's entry.
        return [
          <NumberField
            {...this.getTextProps('duration', 'duration_days_supply')}
            key="duration"
            decimalPlaces={0}
            validate="number"
          />,
          showsDispense && this.renderDispenseField('dispense', HALF),
          <NumberField
            {...this.getTextProps('refills', 'refills')}
            key="refills"
            colSpan={showsDispense ? HALF : WHOLE}
            decimalPlaces={0}
            maxValue={MAX_REFILL}
            validate="required,number"
          />,
          <CheckBoxField
            {...this.getFieldProps('substitutionAllowed', 'allow_substitutions', 'substitutionsAllowed')}
            key="substitutionAllowed"
            captionInteractable
            value={entry.substitutionAllowed}
            onChange={(substitutionAllowed: boolean) => this.changeEntry({ substitutionAllowed })}
          />,
          <TextField
            {...this.getTextProps('directionsToPatient', 'directions_to_patient')}
            key="directionsToPatient"
            multiline
            autoExpand
            maxLength={DIRECTIONS_MAX_LENGTH}
            validate="required"
          />,
          <TextField
            {...this.getTextProps('directionsToPharmacy', 'directions_to_pharmacy')}
            key="directionsToPharmacy"
            multiline
            autoExpand
            maxLength={DIRECTIONS_TO_PHARMACY_MAX_LENGTH}
          />,
          !this.isEditFlow() && (
            <CheckBoxField
              {...this.getFieldProps(
                'addToFavorites',
                medicationMode ? 'favorite_medications' : 'favorite_supply',
              )}
              key="addToFavorites"
              captionInteractable
              value={addToFavorites}
              onChange={(isTicked: boolean) => this.setState({ addToFavorites: isTicked })}
            />
          ),
        ];
      }

      /**
       * Opens in steps: the name alone, then a spinner once a medication is selected and its
       * strengths are on their way, then the dosage and the details. The later fields depend on
       * the strengths, so they wait.
       */
      renderMedicationEntry(): ReactNode {
        const { isMedicationSelected, verdict } = this.state;
        // The full name goes below the field from 35 letters on; at 34 it still fits.
        const { medicationName } = this.state.entry;
        // While the strengths load, the name is locked in an edit but stays open in a new order,
        // where another drug may be picked meanwhile.
        const isLoading = this.isWaiting('getStrength');
        return (
          <Form
            guarded
            key="medicationForm"
            fullWidth
            ref={this.setFormReference}
            columns={WHOLE}
            forceMobileColumns
          >
            <AutoCompleteField
              {...this.getNameProps('medicationName')}
              disabled={this.props.viewOnly || (this.isEditFlow() && isLoading)}
              error={verdict === 'controlled'}
              fetchOptions={this.searchMedication}
              displayField={getShortName}
              extendedDescriptionField={getDeliveryForm}
              loading={this.isWaiting('getMedication')}
              description={isMedicationSelected && medicationName.length > FITTING_NAME && medicationName}
              fixedPopupWidth
              onTextChange={this.onNameTextChange}
              onChange={this.onMedicationChange}
            />
            {this.renderFavorites()}
            {isMedicationSelected && isLoading && (
              <WholeRow colSpan={WHOLE}>
                <LoadingSpinner size="tiny" containerStyle={this.style('spinner')} />
              </WholeRow>
            )}
            {isMedicationSelected && !isLoading && [...this.renderDosage(), ...this.renderDetails()]}
          </Form>
        );
      }

      /**
       * A supply's name is free text with no drug search behind it, so there is no strength or
       * verdict to show. For a new order the provider must tick a box instead, confirming that it
       * holds no controlled substances.
       */
      renderSupplyEntry(): ReactNode {
        // Escaped because the message is placed inside the parentheses of the `truthy` rule.
        const unconfirmed = escapeSpecText(this.langTerm('confirm_prescription_not_contain_substances'));
        // The key differs from the medication form's, so React mounts a new form on a switch
        // between the two and doesn't carry field state over.
        return (
          <Form
            guarded
            key="supplyForm"
            fullWidth
            ref={this.setFormReference}
            columns={WHOLE}
            forceMobileColumns
          >
            <TextField
              {...this.getNameProps('supplyName')}
              onChange={(name: string | null) => this.onNameTextChange(name ?? '')}
            />
            {this.renderFavorites()}
            <SelectBoxField
              {...this.getTextProps('medicationType', 'type', 'supplyType')}
              options={DME_TYPES}
              validate="required"
            />
            {this.renderDispenseField('supplyDispense', HALF)}
            {this.renderUnitField('supplyUnit')}
            {this.renderDetails()}
            {!this.isEditFlow() && (
              <CheckBoxField
                {...this.getFieldProps(
                  'notControlled',
                  'confirm_prescription_substances',
                  'confirmPrescriptionSubstances',
                )}
                captionInteractable
                validate={`truthy(message:${unconfirmed})`}
              />
            )}
          </Form>
        );
      }
    },
  { mixins: [EntryEditing] },
);

/** A form's row for something that isn't a field. The form reads `colSpan` from its children. */
const WholeRow = ({ children }: { colSpan: number; children: ReactNode }) => children;
