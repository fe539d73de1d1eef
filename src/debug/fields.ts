// Every kind of field by its name, whichever room it lives in.

export { AttendeeAutoCompleteField } from '@/app/attendees';
export { CardExpiryDateField, CardNumberField, CardSecurityCodeField } from '@/app/billing';
export {
  AddressField,
  AutoCompleteField,
  CalendarField,
  ChartField,
  CheckBoxField,
  DateField,
  DateRangeAccordionField,
  DateRangeField,
  EmailField,
  Field,
  GenderField,
  GroupRadioButtonField,
  MoneyField,
  NumberField,
  PasswordField,
  PhoneField,
  RadioButtonField,
  RatingField,
  SchedulingTimeField,
  SelectBoxField,
  SelectCheckBoxField,
  SelectLanguageField,
  SelectLocationField,
  SliderField,
  SwitchField,
  TextField,
  YesNoField,
} from '@/app/kit';
export { SelectPatientField, SelectProviderField, SelectVisitTypeField } from '@/app/people';
