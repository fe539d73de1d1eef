/*
 * Holds the table that leads from a kind's name to the component drawing it, along with the
 * properties, validator and centring that belong to the kind. The field list asks it twice for a
 * field: while building the properties, where everything but the component is read, and while
 * rendering, where only the component is. Both go through `getFieldKind`, which also accepts a
 * component in place of a name.
 */
import moment from 'moment';
import type { ElementType } from 'react';
import { type StyleValue, View } from '@/framework';
import { AddressField } from '../fields/address-field/address-field';
import { ChartField } from '../fields/chart-field/chart-field';
import { CheckBoxField } from '../fields/check-box-field/check-box-field';
import { DateField } from '../fields/date-field/date-field';
import { EmailField } from '../fields/email-field/email-field';
import { GenderField } from '../fields/gender-field/gender-field';
import { GroupRadioButtonField } from '../fields/group-radio-button-field/group-radio-button-field';
import { MoneyField } from '../fields/money-field/money-field';
import { PhoneField } from '../fields/phone-field/phone-field';
import { RatingField } from '../fields/rating-field/rating-field';
import { SelectBoxField } from '../fields/select-box-field/select-box-field';
import { SelectLanguageField } from '../fields/select-language-field/select-language-field';
import { TextField } from '../fields/text-field/text-field';
import { YesNoField } from '../fields/yes-no-field/yes-no-field';
import { VerbiageView } from '../verbiage-view/verbiage-view';

export interface FieldKind {
  Component: ElementType;
  /** These win over a definition's own properties. */
  fixedProps?: object;
  /** Runs after "required". */
  validate?: string;
  /** Of the caption above the field. */
  isCentered?: boolean;
}

/**
 * Fits the `{ value, label }` pairs that the list makes out of plain texts for the kind `options`.
 */
const BY_LABEL = { displayField: 'label' };

/**
 * A Map finds only the names entered here. A plain object would also answer to inherited names
 * such as `constructor`, and a definition with that kind would get a function instead of a field.
 */
const KINDS = new Map<string, FieldKind>(
  Object.entries({
    address: { Component: AddressField },
    boolean: { Component: YesNoField, isCentered: true },
    chart: { Component: ChartField, fixedProps: BY_LABEL },
    checkbox: { Component: CheckBoxField, isCentered: true },
    date: { Component: DateField },
    datetime: {
      Component: DateField,
      // A getter, because the date format depends on moment's current locale. It is worked out
      // when the list reads `fixedProps`, not when this module loads; in moment's default English
      // it gives "MM/DD/YYYY hh:mma".
      get fixedProps() {
        return { format: `${moment.localeData().longDateFormat('L')} hh:mma` };
      },
    },
    email: { Component: EmailField },
    esignature: { Component: TextField, fixedProps: { autoCorrect: false } },
    gender: { Component: GenderField, isCentered: true },
    money: { Component: MoneyField },
    options: { Component: SelectBoxField, fixedProps: BY_LABEL },
    phone: { Component: PhoneField, validate: 'phone' },
    'radio-options': { Component: GroupRadioButtonField, fixedProps: BY_LABEL },
    rating: { Component: RatingField, isCentered: true },
    string: { Component: TextField },
    text: { Component: TextField, fixedProps: { multiline: true } },
    hidden: { Component: TextField, fixedProps: { hidden: true } },
    message: { Component: MessageView },
    language: { Component: SelectLanguageField },
  }),
);

/**
 * Takes names alone: a component is a valid kind for `getFieldKind`, yet the answer here is false.
 */
export const isKindName = (name: unknown): boolean => typeof name === 'string' && KINDS.has(name);

/** A kind by its name, or a component of the caller's own. An unknown name is a line of text. */
export function getFieldKind(kind: string | ElementType | null | undefined): FieldKind {
  // A caller's own component comes without fixed properties, validator or centring.
  if (kind && typeof kind !== 'string') return { Component: kind };
  return KINDS.get(kind ?? '') ?? { Component: TextField };
}

/**
 * Draws a text among the fields. It must stay a function declaration: the table above names it
 * while the module loads, and a `const` down here would not be initialized by then.
 */
function MessageView({
  verbiage,
  style,
  testID,
}: {
  verbiage?: string;
  style?: StyleValue;
  testID?: string;
}) {
  return (
    <View style={style} testID={testID}>
      <VerbiageView verbiage={verbiage} autoHeight />
    </View>
  );
}
