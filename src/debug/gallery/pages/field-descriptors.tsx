/*
 * Supplies the sample data for the field page: a flat list of descriptors, each with a kind,
 * optional props and an optional caption. Small helpers build the entries, and shared constants
 * fill in options and repeated props. Nothing is rendered here apart from the consent text that
 * one checkbox takes as its child. The page filters the list by kind and props, then gives each
 * remaining entry a key by its position among those of its kind.
 */
import moment from 'moment-timezone';
import { VerbiageView } from '@/app/kit';
import type * as Fields from '../../fields';
import { demoUserList } from '../../samples/user-list';
import { CONSENT, FILLER } from '../sample-texts';
import type { FieldDescriptor } from './field-choice';

/**
 * Limits kind to the export names of the fields module, so a misspelt one fails to compile. The
 * import is for types alone and loads no field at run time.
 */
type Descriptor = FieldDescriptor<keyof typeof Fields>;

/**
 * Short and very long entries, four beginning with "test" and four with "more", so one typed word
 * can match several.
 */
const TEXTS = [
  ...['test1', 'test2', 'test something really long', 'test something that is really crazy long long long'],
  ...['more', 'more2', 'more3', 'more4'],
];
/**
 * The disabled radio group has "Option 2" as its value, so that text must stay in this list.
 */
const OPTIONS = ['Option 1', 'Option 2', 'Option 3'];
const description = 'Field description goes here';

/**
 * Arguments left out stay undefined, and that has a meaning later: without a caption the page
 * writes "This is a EmailField" or the like, and without props an entry passes each property term
 * of a filter.
 */
const describe = (kind: Descriptor['kind'], props?: Descriptor['props'], caption?: string): Descriptor => ({
  kind,
  props,
  caption,
});

/**
 * Takes the caption first, unlike describe, because the text fields differ mainly in what their
 * captions announce.
 */
const text = (caption: string, props: Descriptor['props']) => describe('TextField', props, caption);
/**
 * The four date entries share this caption and differ in format. Three also share the field name
 * "date", which is possible because the page replaces it with the unique key.
 */
const date = (field: string, format: string) =>
  describe('DateField', { field, format }, 'This is a DateTime');
/**
 * The props come after the default name, so the consent box can replace "checkbox1" with
 * "checkbox2". Its blank caption is kept, whereas a missing one is replaced by the page's default
 * text.
 */
const checkBox = (caption?: string, props?: Descriptor['props']) =>
  describe('CheckBoxField', { field: 'checkbox1', ...props }, caption);

/** Every kind of field, some in several states. */
export function describeFields(): Descriptor[] {
  // Made anew on each call, so the dates follow the clock. Both range entries refer to the same
  // two moment objects, since a spread copies references; changing one in place would affect both.
  const range = { startDate: moment(), endDate: moment().subtract(30, 'days') };
  // Spread before an entry's other props, which can therefore override it. The filter
  // "field:text1" finds the four text fields that use it, plus the switch that has no props.
  const line = { autoExpand: false, field: 'text1' };
  // The order decides the keys: unfiltered, the date with "MM/DD/YYYY" is the second of its kind
  // and becomes "DateField-2-default". Inserting another DateField before it would make that
  // "DateField-3-default".
  return [
    describe('SelectLanguageField', { field: 'language' }),
    describe('AttendeeAutoCompleteField', { field: 'patient', options: demoUserList }),
    describe('CardNumberField', { field: 'card.number' }),
    describe('CardExpiryDateField', { monthKey: 'expiry_month', yearKey: 'expiry_year', field: 'card.exp' }),
    describe('DateRangeField', { field: 'dateRange', ...range }),
    describe('DateRangeAccordionField', { field: 'dateRangeAccordion', ...range }),
    describe('CalendarField', {
      field: 'calendar-date',
      format: 'MM/DD/YYYY',
      showMonthControls: true,
      showYearControls: true,
      caption: 'asdasdasd',
    }),
    describe('MoneyField', { field: 'money' }),
    describe('PasswordField', { field: 'password' }),
    describe('RatingField', { field: 'rating' }),
    text('Ready for Submission', { ...line, value: 'Amoxicillin 500mg' }),
    text('Invalid text field with value', {
      autoExpand: true,
      field: 'text4',
      value: 'some value',
      error: true,
    }),
    text('Disabled Field', { ...line, disabled: true, error: true }),
    text('Disabled Field With Value', { ...line, value: 'Disabled value', disabled: true }),
    text('Disabled Field With Icon', { ...line, icon: 'fal-fa-times', disabled: true, iconDisabled: true }),
    text('Autoexpand field with long long long caption', { autoExpand: true, field: 'text2', description }),
    text('Autoexpand field with long long long caption and description', {
      autoExpand: true,
      field: 'text2',
      description,
      value: FILLER.join(' '),
    }),
    text('A text field with value', { autoExpand: true, value: 'Good value', field: 'text3' }),
    text(
      'This is a multiline TextField with long 2-lines caption I mean 2-lines long caption or it could easily wrap to 3 lines who knows or OMG!!! 4 lines and keep going what a caption',
      { multiline: true, field: 'text7' },
    ),
    date('date', 'M/D/YYYY'),
    date('date', 'MM/DD/YYYY'),
    date('date', 'YYYY/MM/DD'),
    date('date-time', 'MM/DD/YYYY hh:mma'),
    describe('AddressField', { field: 'address' }),
    describe('AutoCompleteField', { field: 'autocomplete', options: TEXTS }),
    checkBox(),
    checkBox('Unselected, Error', { error: true }),
    checkBox('Invalid and Disabled CheckBoxField with a really long caption that should wrap', {
      error: true,
      disabled: true,
    }),
    checkBox('Invalid, Disabled and Checked CheckBoxField', { error: true, disabled: true, value: true }),
    describe('GroupRadioButtonField', { field: 'radioGroup', options: OPTIONS }),
    describe(
      'GroupRadioButtonField',
      { field: 'radioGroup', value: 'Option 2', options: OPTIONS, disabled: true },
      'Disabled RadioGroup',
    ),
    describe('SliderField', { field: 'slider', min: 0, max: 10 }),
    describe('SliderField', { field: 'slider1', min: 0, max: 10, step: 1, value: 4, disabled: true }),
    describe('YesNoField', { field: 'yesNo' }),
    checkBox('', {
      field: 'checkbox2',
      accessibilityLabel: 'Consent',
      children: (
        <VerbiageView
          verbiage={CONSENT}
          autoHeight
          alternateText="I've read and agree to the terms and policies."
        />
      ),
    }),
    describe('SelectBoxField', { options: TEXTS, field: 'selectbox', error: true }),
    describe('TextField', { field: 'text8' }),
    describe('TextField', { autoExpand: true, field: 'expanding_text', caption: 'Expanding Text Field' }),
    describe('PhoneField', { field: 'phone', value: 5345345354 }),
    describe('EmailField', { field: 'email' }),
    describe('GenderField', { field: 'gender' }),
    describe('SwitchField', undefined, 'Normal Switch'),
    describe(
      'SwitchField',
      { theme: 'small', uncheckedIcon: 'fas-fa-microphone', checkedIcon: 'fas-fa-microphone-slash' },
      'Small Switch',
    ),
  ];
}
