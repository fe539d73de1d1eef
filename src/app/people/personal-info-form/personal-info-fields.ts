import type { AddressFieldProps, FieldDefinition } from '@/app/kit';
import { getLocale, langTerm, languageOf, type TermKey } from '@/language';
import { type Address, getNameWithPrefix, getTZObjects, isDependentUser, type User } from '@/store';

export interface PersonalInfoLayout {
  columns: number;
  isPhone: boolean;
  reviewState: boolean;
  /** In review state, or view-only. */
  viewOnly: boolean;
}

interface FieldArguments extends PersonalInfoLayout {
  user: User | undefined;
  currentUserIsProvider: boolean;
}

type PartSpans = NonNullable<AddressFieldProps['childColSpans']>;

const toSpans = ([line1, line2, city, state, zip]: readonly number[]): PartSpans => ({
  line1,
  line2,
  city,
  state,
  zip,
  country: 0,
});

/** How many of the form's columns each part of the address takes; 0 leaves it out. */
export function getAddressSpans(
  { columns, isPhone, reviewState, viewOnly }: PersonalInfoLayout,
  address: Address | undefined,
): PartSpans {
  if (reviewState) return toSpans(isPhone ? [2, 0, 2, 1, 1] : [1, 0, 1, 1, 1]);
  if (isPhone || viewOnly || columns === 1)
    return toSpans([columns, viewOnly && !address?.line2 ? 0 : columns, columns, columns, columns]);
  if (columns === 2) return toSpans([2, 2, 2, 1, 1]);
  const third = Math.round(columns / 3);
  return toSpans([Math.ceil((columns * 2) / 3), Math.ceil(columns / 3), third, third, third]);
}

/** The columns of a field without a number of its own. */
export function getDefaultSpan({ columns, isPhone, viewOnly }: PersonalInfoLayout): number {
  if (isPhone) return 2;
  if (viewOnly) return 1;
  return columns === 2 || columns === 4 ? columns : Math.ceil(columns / 3);
}

/** A field without a label is captioned by the term of its name. */
type CaptionedField = FieldDefinition & ({ name: TermKey } | { label: string });

/**
 * The fields for this person. A field without a value shows the member of the user's record that has its name. What staff
 * read of a patient is listed in `personal-details.ts`.
 */
export function getPersonalInfoFields(args: FieldArguments): (CaptionedField | false)[] {
  const { user, columns, isPhone, reviewState, viewOnly, currentUserIsProvider } = args;
  const isDependent = isDependentUser(user);
  const isProvider = user?.role === 'physician';
  const tooltip = (term: TermKey) => !isPhone && { tooltip: langTerm(term), tooltipSide: 'top' };
  const namePart = { columns: 3, props: { autoCapitalize: 'words' } };
  return [
    { name: 'first_name', required: true, ...namePart },
    (!viewOnly || Boolean(user?.middle_name)) && { name: 'middle_name', ...namePart },
    { name: 'last_name', required: true, ...namePart, columns: isProvider ? 2 : 3 },
    !isProvider && { name: 'suffix', columns: 3 },
    { name: 'full_name', value: getNameWithPrefix(user), columns: 0 },
    {
      name: 'address',
      kind: 'address',
      required: true,
      columns,
      props: { validate: 'required', forceMobileColumns: true },
    },
    !isDependent && {
      name: 'phone_cell',
      kind: 'phone',
      label: langTerm('mobile_phone'),
      required: true,
      props: { validate: 'required,phone' },
    },
    !isDependent && { name: 'email', required: true, columns: 0 },
    {
      name: 'dob',
      kind: 'date',
      required: true,
      columns: 2,
      props: {
        validate: isDependent ? 'required,age(max:120)' : 'required,age(min:18,max:120)',
        allowFutureDate: false,
        ...tooltip('date_of_birth'),
      },
    },
    !reviewState && { name: 'gender', kind: 'gender', label: langTerm('sex'), required: true, columns: 2 },
    isProvider && { name: 'specialty' },
    !isDependent &&
      !reviewState && {
        name: 'timezone',
        kind: 'options',
        label: langTerm('time_zone'),
        testID: 'timeZoneSelect',
        required: true,
        props: { options: getTZObjects, valueField: 'name' },
      },
    viewOnly &&
      currentUserIsProvider && {
        name: 'dateCreated',
        kind: 'date',
        label: langTerm('date_created'),
        value: user?.created_at,
        props: { ...tooltip('date_created') },
      },
    !isDependent &&
      !viewOnly && {
        name: 'language',
        kind: 'language',
        // The language can change elsewhere while the form is open.
        value: languageOf(getLocale()),
        label: langTerm('preferred_language'),
        testID: 'languageSelect',
        required: true,
        updateSettings: true,
      },
  ];
}
