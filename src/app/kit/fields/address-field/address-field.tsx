import type { ReactNode } from 'react';
import type { FoundPlace, Prediction } from '@/api';
import { componentFactory } from '@/framework';
import { getLocale, type Locale, languageOf } from '@/language';
import { requestPermissions } from '@/platform';
import { countryList } from '@/store';
import {
  areObjectsEqualShallow,
  escapeSpecText,
  type FormatterMode,
  isPlainObject,
  newestOnly,
  ValidationFailure,
  type ValidatorSpec,
} from '@/utils';
import { Form, FormFailure } from '../../form/form';
import { AutoCompleteField } from '../auto-complete-field/auto-complete-field';
import { Field } from '../field/field';
import type { FormatOptions, ValueOptions } from '../field/field-props';
import { SelectBoxField } from '../select-box-field/select-box-field';
import { SelectLocationField } from '../select-location-field/select-location-field';
import { TextField } from '../text-field/text-field';
import type { TextFieldProps } from '../text-field/text-field-props';
import { addressFieldStyles } from './address-field-styles';
import { type AddressPart, getPartSpan, isPartShown, type PartSpans } from './address-parts';

export interface AddressValue extends Partial<Record<AddressPart, string | null>> {
  /** The chosen place; true for a chosen ZIP code, null once a part is edited. */
  details?: FoundPlace | true | null;
  verified?: boolean;
  success?: boolean;
}

type PartValidators = Partial<Record<AddressPart, ValidatorSpec>>;

/** The properties of a text field go on to the first line. */
export interface AddressFieldProps extends TextFieldProps {
  /** False: the first line suggests nothing. */
  autocomplete?: boolean;
  /** False shows the first line alone. */
  extraFields?: boolean;
  /** Columns of each part; 0 leaves one out. The country shows only when it is named here. */
  childColSpans?: PartSpans;
  forceMobileColumns?: boolean;
  /** When the device is asked for its position, so that places nearby come first. */
  requestLocation?: 'always' | 'focussed' | 'never';
  /** Five digits are also offered as a ZIP code alone. */
  zipInSearch?: boolean;
  /** The kind of place that the maps service looks for. */
  searchType?: string;
  onTextChange?(text: string): unknown;
}

type Suggestion = Prediction | { description: string; isZipCode: true; zipCode: string };

const SHORTEST_SEARCH = 4;
const SEARCH_PAUSE = 750;
const COUNTRIES = ['us', 'pr', 'vi', 'gu', 'mp'];
const DEFAULT_COUNTRY = 'US';

/** The countries by their names in that language. The browser takes long to name them, and English has a list. */
function countriesIn(locale: Locale): typeof countryList {
  if (locale === 'en_US') return countryList;
  const language = languageOf(locale);
  const names = new Intl.DisplayNames(language, { type: 'region' });
  return countryList
    .map(({ country, name }) => ({ country, name: names.of(country) ?? name }))
    .sort((one, other) => one.name.localeCompare(other.name, language));
}

/** Records and browsers write "62704-1234". The service takes the digits alone. */
const toPlainZIP = (zip: unknown) =>
  typeof zip === 'string' ? zip.replace(/^(\d{5})-(\d{4})$/, '$1$2') : zip;

const AUTOFILL_NAMES: Record<AddressPart, string> = {
  line1: 'address-line1',
  line2: 'address-line2',
  city: 'address-level2',
  state: 'address-level1',
  zip: 'postal-code',
  country: 'country',
};

/** A postal address as one value. Its first line suggests places, and a chosen one fills in the rest. */
export const AddressField = componentFactory(
  'AddressField',
  ({ Parent }) =>
    class AddressField extends Parent<AddressFieldProps> {
      static override styleSheet = addressFieldStyles;
      static override defaultProps: object = {
        autocomplete: true,
        validate: 'required',
        requestLocation: 'always',
      };

      readonly _beginLookup = newestOnly();
      /** What was typed into the first line last. */
      declare _typedLine?: string;

      override componentMounted() {
        super.componentMounted();
        if (this.props.requestLocation === 'always' && !this.props.viewOnly)
          void requestPermissions('location');
      }

      onFocus(): void {
        if (this.props.requestLocation === 'focussed') void requestPermissions('location');
      }

      override getFieldReference() {
        return this.getReference<Field>('autocompleteField')?.getFieldReference();
      }

      // ---------------------------------------------------------------- value

      /** An address that was only loaded again must not take the place of what is being typed. */
      override onPropUpdated_value(value: unknown, previous: unknown, initial: boolean) {
        if (!areObjectsEqualShallow(value, previous)) super.onPropUpdated_value(value, previous, initial);
      }

      /** An address that nobody has changed is given out as it is stored: another ZIP code would count as a change. */
      override value(value?: unknown, options: ValueOptions = {}): unknown {
        const result = super.value(value, options);
        if (value !== undefined || !isPlainObject(result) || !result.zip) return result;
        return areObjectsEqualShallow(result, this.getDefaultValue())
          ? result
          : { ...result, zip: toPlainZIP(result.zip) };
      }

      getAddress(): AddressValue {
        const { value } = this.state;
        return isPlainObject(value) ? value : {};
      }

      _shows(part: AddressPart): boolean {
        return this.props.extraFields !== false && isPartShown(part, this.props.childColSpans);
      }

      /** The country that shows by default is part of the value. */
      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        const lacksCountry = isPlainObject(value) && !value.country && this._shows('country');
        const address = lacksCountry ? { ...value, country: DEFAULT_COUNTRY } : value;
        return super.formatValue(address, direction, options);
      }

      updateAddress(parts: AddressValue, base = this.getAddress()): void {
        const address = { ...base, details: null, ...parts };
        this.value({ ...address, verified: Boolean(address.details) }, { userInitiated: true });
      }

      override clearValue(userInitiated?: boolean): void {
        this._beginLookup();
        super.clearValue(userInitiated);
      }

      // ---------------------------------------------------------------- suggestions

      async fetchOptions(text: string): Promise<Suggestion[]> {
        if (text.length < SHORTEST_SEARCH) return [];
        const { requestLocation, searchType, zipInSearch } = this.props;
        const zipCode = /^\d{5}$/.test(text.trim()) ? text.trim() : undefined;
        const zips: Suggestion[] = zipCode
          ? [{ description: this.langTerm('zip_code_suggestion', { zipCode }), isZipCode: true, zipCode }]
          : [];
        try {
          const places = await this.mapsAPI('autocompleteSearch', {
            searchTerm: text,
            country: COUNTRIES,
            requestLocation: requestLocation !== 'never',
            searchType,
          });
          return [...(zipInSearch ? zips : []), ...(places ?? [])];
        } catch {
          return zips;
        }
      }

      async setAddressToSelected(suggestion: Suggestion | null | undefined): Promise<void> {
        if (!suggestion) return;
        const isNewest = this._beginLookup();
        if ('isZipCode' in suggestion) {
          this.updateAddress({ line1: suggestion.zipCode, zip: suggestion.zipCode, details: true }, {});
          return;
        }
        const line1 = this.selectedOptionFormatter(suggestion);
        const details = await this.mapsAPI('getReferenceLocationDetails', {
          placeID: suggestion.place_id,
        }).catch(() => undefined);
        // The first line shows the place, and counts as missing: its street doesn't belong to the other parts.
        if (!isNewest() || !details) return;
        // Parts that the place lacks are emptied, or they would stay from the former address.
        this.updateAddress({ line1, city: null, state: null, zip: null, ...details.address, details });
      }

      /** The text of the first line: of an address, of a suggestion that was just chosen, or as it is typed. */
      override selectedOptionFormatter(value: unknown): string {
        if (typeof value === 'string') return value;
        const { line1, structured_formatting, description } = value as AddressValue & Partial<Prediction>;
        return line1 || structured_formatting?.main_text || (line1 === undefined && description) || '';
      }

      onAutocompleteTextChange(text: string): void {
        this._beginLookup();
        this._typedLine = text;
        this.updateAddress({ line1: text });
        this.callProvidedCallback('onTextChange', [text]);
      }

      onAutocompleteChange(suggestion: unknown): void {
        void this.setAddressToSelected(suggestion as Suggestion | null);
      }

      /** Enter takes the first suggestion, unless a place has been chosen for this very text. */
      onAutocompleteTextSubmitEditing(text: unknown): void {
        // Tab in the menu comes here too, with the suggestion that it has just chosen.
        if (typeof text !== 'string' || this.getAddress().details) return;
        // Passing through a stored address must not move it to another city.
        if (text.trim() !== this._typedLine) return;
        const isNewest = this._beginLookup();
        void this.fetchOptions(text.trim().toLowerCase()).then(([first]) =>
          isNewest() ? this.setAddressToSelected(first) : undefined,
        );
      }

      // ---------------------------------------------------------------- validation

      getFieldValidators(): PartValidators {
        const { autocomplete, validate } = this.props;
        if (validate && typeof validate === 'object') return validate;
        // A practice's form brings its own message along, which speaks of the address as a whole.
        if (typeof validate !== 'string' || !/^required\b/.test(validate)) return {};
        const missing = (part: 'address' | 'city' | 'state' | 'country') =>
          `message:${escapeSpecText(this.langTerm('field_caption_required', { fieldCaption: this.langTerm(part) }))}`;
        return {
          line1: `required(${missing('address')}${autocomplete ? ',extract:line1' : ''})`,
          city: `required(${missing('city')})`,
          state: `required(${missing('state')})`,
          zip: `required(message:${escapeSpecText(this.langTerm('zip_code_required'))}),zipCode`,
          country: `required(${missing('country')})`,
        };
      }

      /** Each part shows its own error; to the form around, the address is what failed. */
      override async validate(_value?: unknown, _options?: object, silent = false): Promise<void> {
        const { hidden, disabled, skipValidationIfDisabled } = this.props;
        const form = this.getReference<Form>('form');
        if (!form || hidden || (disabled && skipValidationIfDisabled)) return;
        const fail = (message = this.langTerm('required_information_is_missing')) =>
          new ValidationFailure({ type: 'error', message });
        try {
          await form.validate(silent);
        } catch (error) {
          const [first] = error instanceof FormFailure ? error.errors : [];
          throw first ? Object.assign(fail(first.message), { promise: first.promise }) : error;
        }
        if (silent && !form.allFieldsAreValid()) throw fail();
      }

      // ---------------------------------------------------------------- drawing

      /** On a phone Enter leads from the last part on to the next field of the form around. */
      _onLastPartSubmit(value: unknown, event: unknown): false | undefined {
        if (!this.isMobileView) return undefined;
        this.getReference<Field>('zip')?.blur();
        this.onSubmitEditing(value, event);
        return false;
      }

      override render(): ReactNode {
        const { autocomplete, caption, childColSpans, disabled, extraFields, field, viewOnly } = this.props;
        const { colSpan = 1, forceMobileColumns, noOptional, theme } = this.props;
        const isNarrow = extraFields === false || (this.isMobileView && !forceMobileColumns);
        const columns = isNarrow ? 1 : Number(colSpan);
        const address = this.getAddress();
        const validators = this.getFieldValidators();
        const common = (part: AddressPart) => ({
          ...{ disabled, viewOnly, noOptional, theme },
          field: part,
          name: AUTOFILL_NAMES[part],
          autoFill: false,
          colSpan: getPartSpan(part, columns, childColSpans),
          validate: validators[part],
          value: address[part] ?? null,
          onFocus: this.onFocus,
          onChange: (value: unknown) => this.updateAddress({ [part]: value }),
        });
        const firstLine = {
          ...common('line1'),
          ref: this.captureReference<Field>('autocompleteField'),
          caption: caption ?? this.langTerm('address'),
          testID: 'addressLine1',
        };
        return super.render(
          <Form
            ref={this.captureReference<Form>('form')}
            skipFormRegistration
            forceMobileColumns
            columns={columns}
            style={this.getInputWrapperStyles('addressInputFieldWrapper')}
          >
            {autocomplete ? (
              <AutoCompleteField
                {...this.filterProps<object>(NOT_FOR_THE_FIRST_LINE)}
                {...firstLine}
                field={field ?? 'address'}
                value={this.state.value}
                displayField="description"
                gracePeriod={SEARCH_PAUSE}
                fetchOptions={this.fetchOptions}
                selectedOptionFormatter={this.selectedOptionFormatter}
                onTextChange={this.onAutocompleteTextChange}
                onChange={this.onAutocompleteChange}
                onSubmitEditing={this.onAutocompleteTextSubmitEditing}
                onClearIconPress={this.onClearIconPress}
              />
            ) : (
              <TextField {...firstLine} />
            )}
            {this._shows('line2') && (
              <TextField {...common('line2')} caption={this.langTerm('address2')} testID="addressLine2" />
            )}
            {this._shows('city') && (
              <TextField {...common('city')} caption={this.langTerm('city')} testID="city" />
            )}
            {this._shows('state') && (
              <SelectLocationField {...common('state')} caption={this.langTerm('state')} testID="state" />
            )}
            {this._shows('zip') && (
              <TextField
                {...common('zip')}
                ref={this.captureReference<Field>('zip')}
                caption={this.langTerm('zip_code')}
                testID="zipCode"
                keyboardType="number-pad"
                onValidate={(validator, value, context) => validator(toPlainZIP(value), 'validate', context)}
                onSubmitEditing={this._shows('country') ? undefined : this._onLastPartSubmit}
              />
            )}
            {this._shows('country') && (
              <SelectBoxField
                {...common('country')}
                caption={this.langTerm('country')}
                testID="country"
                options={this.memoize(countriesIn, getLocale())}
                displayField="name"
                valueField="country"
                value={!address.country || address.country === 'USA' ? DEFAULT_COUNTRY : address.country}
              />
            )}
          </Form>,
        );
      }
    },
  { parent: Field },
);
export type AddressField = InstanceType<typeof AddressField>;

const NOT_FOR_THE_FIRST_LINE =
  /^(on[A-Z].*|id|children|defaultValue|valueField|skipFormRegistration|hidden|wrapperStyle|formFieldWrapperStyle)$/;
