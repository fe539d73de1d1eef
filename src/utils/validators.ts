import moment from 'moment';
import { get } from './paths';
import { addValidator, type ErrorRecord, type ValidationContext, type Validator } from './registries';
import { instanceOf, noe, type TypeName, toNumber } from './values';

type Arguments = Parameters<Validator>[1];

/** Each spec may bring a message of its own. */
const refuse = ({ message }: Arguments, text: string): ErrorRecord => ({
  type: 'error',
  message: message || text,
});

/** The first term names the field; the other one is for a field without a caption. */
function nameField({ langTerm, props }: ValidationContext, named: string, unnamed: string): string {
  const fieldCaption = props?.caption;
  return noe(fieldCaption) ? langTerm(unnamed) : langTerm(named, { fieldCaption });
}

const firstWhenConnected = (value: unknown, { connectWith }: Arguments) =>
  connectWith && Array.isArray(value) && value.length > 0 ? value[0] : value;

const isTypeName = (name: string): name is TypeName =>
  /^(string|number|boolean|function|array|object|promise|date)$/.test(name);

const TIME = /(?<!\d)\d{1,4}(?!\d)(?:[^\d\s-]+\d{2}(?!\d))?\s*(?:[ap]m?)?/gi;

/** What the screens of the application ask of their fields. An empty value passes all but the required ones. */
const custom: Record<string, Validator> = {
  required(value, args, context) {
    let tested = firstWhenConnected(value, args);
    if (args.extract && !noe(tested)) tested = get(tested, args.extract);
    if (context.props?.validateOptions) tested = context.getOption?.(tested);
    return noe(tested)
      ? refuse(args, nameField(context, 'field_caption_required', 'value_required'))
      : undefined;
  },

  typeof(value, args, context) {
    const types = (args.types ?? '').split(',').map((name) => name.trim());
    if (noe(value) || !args.types || instanceOf(value, ...types.filter(isTypeName))) return undefined;
    return refuse(args, nameField(context, 'invalid_value_for_field_caption', 'invalid_value'));
  },

  truthy(value, args, context) {
    const tested = firstWhenConnected(value, args);
    if (tested && !noe(tested)) return undefined;
    return refuse(args, nameField(context, 'value_required_for_field_caption', 'value_required'));
  },

  password(value, args, { formData, langTerm }) {
    const other = args.matchAgainst && get(formData, args.matchAgainst);
    if (!args.matchAgainst || value === other || (noe(value) && noe(other))) return undefined;
    return refuse(args, langTerm('passwords_must_match'));
  },

  age(value, args, { props, langTerm }) {
    if (noe(value)) return undefined;
    const age = moment().diff(moment(value as string, props?.format as string | undefined), 'years');
    const [min, max] = [toNumber(args.min), toNumber(args.max)];
    if (min && age < min) return refuse(args, langTerm('age_must_be_min_age_or_above', { minAge: min }));
    if (max && age > max) return refuse(args, langTerm('age_must_be_max_age_or_below', { maxAge: max }));
    return undefined;
  },

  zipCode(value, args, { langTerm }) {
    if (noe(value) || /^(\d{5}|\d{9})$/.test(String(value))) return undefined;
    return refuse(args, langTerm('error_address_zip_code_must_be5_or9_digits_long'));
  },

  timeRange(value, args, { langTerm }) {
    if (noe(value) || String(value).match(TIME)?.length === 2) return undefined;
    return refuse(args, langTerm('incorrect_time_range_please_use_xxxx_am__xxxx_pm_format'));
  },

  minimumField(value, args, { langTerm }) {
    const minimum = toNumber(args.value, 0);
    if (noe(value) || !(minimum > Number(value))) return undefined;
    return refuse(args, langTerm('min_field_value', { field: args.field, value: minimum }));
  },
};

export function initializeCustomValidators(): void {
  for (const [name, validator] of Object.entries(custom)) addValidator(name, validator);
}

addValidator('email', (value, args, { langTerm }) =>
  noe(value) || /^[^\s@,;]+@[^\s@.,;]+(\.[^\s@.,;]+)+$/.test(String(value).trim())
    ? undefined
    : refuse(args, langTerm('invalid_email_address')),
);

// Ten digits where no area code begins with 0 or 1; more belong to a number with its country's code.
addValidator('phone', (value, args, { langTerm }) =>
  noe(value) || /^([2-9]\d{9}|\d{11,15})$/.test(String(value).replace(/\D/g, ''))
    ? undefined
    : refuse(args, langTerm('phone_number_incomplete')),
);

addValidator('number', (value, args, context) =>
  noe(value) || toNumber(value) !== undefined
    ? undefined
    : refuse(args, nameField(context, 'invalid_value_for_field_caption', 'invalid_value')),
);
