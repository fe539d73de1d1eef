/*
 * Turns a user and an address into labelled rows for display, and tells whether a patient's
 * profile still lacks something. The functions only read their arguments, apart from the device's
 * language, which serves as a last resort.
 */
import moment from 'moment';
import { computedTerm, langTerm, type TermKey } from '@/language';
import { getDeviceLanguage } from '@/platform';
import {
  type Address,
  getUserPhoneNumber,
  isDependentUser,
  stateList,
  timezoneObjForEntity,
  type User,
} from '@/store';

/**
 * A tuple, so the order counts: label, testID, value. The value may be missing, and the row is
 * still listed.
 */
export type Detail = [label: TermKey, testID: string, value: string | null | undefined];

export function isPatientProfileIncomplete(user: User, address: Address | null | undefined): boolean {
  // A profile already marked valid is never called incomplete, whatever its fields hold.
  if (user.profile_valid) return false;
  const { line1, city, state, zip } = address ?? {};
  // A dependent needs no phone; for others any one of the three numbers will do.
  const hasPhone = isDependentUser(user) || user.phone_home || user.phone_work || user.phone_cell;
  // Blank texts count as missing, like null. The second address line isn't asked for.
  return ![user.first_name, user.last_name, user.dob, user.gender, line1, city, state, zip, hasPhone].every(
    Boolean,
  );
}

/** What staff read of a patient. What the patient enters is listed in `personal-info-fields.ts`. */
export function getPersonalDetails(user: User): Detail[] {
  // An empty locale falls through to the next source. Only codes that start with "es", such as
  // es-MX, read as Spanish; any other is shown as English.
  const locale = user.locale || user.creator?.locale || getDeviceLanguage();
  return [
    ['first_name', 'pifFirstName', user.first_name],
    ['middle_name', 'pifMiddleName', user.middle_name],
    ['last_name', 'pifLastName', user.last_name],
    ['suffix', 'pifSuffix', user.suffix],
    [
      'preferred_language',
      'pifPreferredLanguage',
      langTerm(locale?.startsWith('es') ? 'spanish' : 'english'),
    ],
    ['dob', 'pifDOB', user.dob && moment(user.dob).format('L')],
    ['sex', 'pifSex', user.gender && computedTerm(user.gender.toLowerCase())],
  ];
}

export function getContactDetails(user: User, address: Address | null | undefined): Detail[] {
  // Without an address the rows remain: the street becomes an empty text, and city, state and zip
  // are undefined.
  const { line1, line2, city, state, zip } = address ?? {};
  return [
    // Only a mobile number is called one: staff may send text messages to it.
    [user.phone_cell ? 'mobile_phone' : 'phone', 'pifMobilePhone', getUserPhoneNumber(user)],
    ['street_address', 'pifStreetAddress', [line1, line2].filter(Boolean).join(', ')],
    ['city', 'pifCity', city],
    ['state', 'pifState', stateList.find((known) => known.state === state)?.name],
    ['zip_code', 'pifZipCode', zip],
    ['time_zone', 'pifTimeZone', timezoneObjForEntity(user)?.label],
  ];
}
