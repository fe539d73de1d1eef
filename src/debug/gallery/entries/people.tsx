/*
 * Draws cards, avatars, rows and switches for people and practices from sample records. The tables
 * of variants and the adjusted samples are built once, when the module loads, and the demos read
 * them when drawn. The module also fills a store of its own at load; one patient row reads it
 * through `WithStore`, so its insurance status doesn't depend on the store around the page.
 */
import { PracticeRow, SpecialtyRow } from '@/app/account';
import { AvailabilitySwitch } from '@/app/chrome';
import { CalendarRow, ContainerView } from '@/app/kit';
import { PatientRow, ProviderRow, UserAvatar, type UserAvatarProps, UserCard } from '@/app/people';
import { DataStore } from '@/store';
import {
  TEST_PATIENT,
  TEST_PATIENT_VALIDATED_INSURANCE,
  TEST_PATIENT_WITHOUT_AVATAR,
  TEST_PRACTICE,
  TEST_PROVIDER,
  TEST_SIP_ATTENDEE,
  TEST_SPECIALTY,
} from '../../samples';
import { toTraits } from '../../samples/traits';
import { WithStore } from '../with-store';
import { type DemoEntry, ignore, Stack } from './entry';

export const UserCardDemo: DemoEntry = function () {
  const provider = { avatarIcon: 'fas-fa-users', user: TEST_PROVIDER };
  const patient = { ...provider, user: TEST_PATIENT };
  return (
    <Stack page={this}>
      <UserCard {...provider} size="small" />
      <UserCard {...provider} size="small" />
      <UserCard {...provider} />
      <UserCard {...provider} />
      <UserCard {...patient} hiddenFields={['email', 'phone']} />
      <UserCard {...patient} hiddenFields={['genderAge', 'insurance']} />
      <UserCard {...patient} user={TEST_PATIENT_VALIDATED_INSURANCE} hiddenFields={['email', 'phone']} />
      <UserCard {...provider} size="large" />
      <UserCard {...patient} size="large" />
    </Stack>
  );
};

const SIZES = ['tiny', 'small', 'xxmedium', 'xmedium', 'medium', 'large', 'huge'] as const;
/**
 * Each entry makes one row of avatars in all seven sizes, so 5 × 7 = 35 are drawn. The entry's
 * name serves as the key of its row.
 */
const AVATARS = Object.entries<UserAvatarProps>({
  plain: { user: TEST_PATIENT_WITHOUT_AVATAR },
  shadow: { user: TEST_PATIENT_WITHOUT_AVATAR, hasShadow: true },
  online: { user: TEST_PATIENT_WITHOUT_AVATAR, displayOnlineIndicator: true },
  icon: { user: TEST_PATIENT, icon: 'fal-fa-pen' },
  telephone: { user: TEST_SIP_ATTENDEE },
});

export const UserAvatarDemo: DemoEntry = function () {
  return (
    <Stack page={this}>
      {AVATARS.map(([name, props]) => (
        <ContainerView key={name} style={this.style('wrappingRow')}>
          {SIZES.map((size) => (
            <UserAvatar key={size} {...props} size={size} />
          ))}
        </ContainerView>
      ))}
    </Stack>
  );
};

// A row finds a practice's visits by its id, which the samples lack.
const PRACTICE = { ...TEST_PRACTICE, id: -1 };
/**
 * Gives the specialty and its practices negative ids. The practices count down from -1, so three
 * of them get -1, -2 and -3, and no two are the same.
 */
const SPECIALTY = {
  ...TEST_SPECIALTY,
  id: -1,
  practices: TEST_SPECIALTY.practices.map((practice, index) => ({ ...practice, id: -1 - index })),
};

/** The row reads from the store whether the insurance is valid. */
const storeOfValidated = new DataStore();
// The practice, the preference and the session all use id 1, so change them together: with another
// `currentPracticeID` the preference would belong to a practice that isn't current. `void` drops
// the result, and the module doesn't wait for it.
void storeOfValidated.multiDispatchUpdate({
  data: {
    users: [TEST_PATIENT_VALIDATED_INSURANCE],
    practices: [{ id: 1, name: 'Sample Clinic' }],
    preferences: toTraits('Practice', 1, { validate_insurance_registration_flow: true }),
    session: { currentPracticeID: 1 },
  },
});

/**
 * Only the row inside `WithStore` gets the prepared store; the others use whatever store surrounds
 * the page.
 */
export const RowsDemo: DemoEntry = function () {
  return (
    <Stack page={this}>
      <CalendarRow caption="Date" />
      <ProviderRow provider={TEST_PROVIDER} rightIcon="fal-fa-chevron-right" />
      <PatientRow patient={TEST_PATIENT} rightIcon="fal-fa-chevron-right" onSelect={ignore} />
      <PatientRow patient={TEST_PATIENT} hideInsuranceStatus={false} />
      <WithStore store={storeOfValidated}>
        <PatientRow patient={TEST_PATIENT_VALIDATED_INSURANCE} hideInsuranceStatus={false} />
      </WithStore>
      <PracticeRow practice={PRACTICE} />
      <PracticeRow practice={PRACTICE} disabled />
      <SpecialtyRow specialty={SPECIALTY} />
    </Stack>
  );
};

const SWITCHES = Object.entries({
  avatar: { theme: 'header', showCaption: true, showAvatar: true },
  header: { theme: 'header' },
  dark: { theme: 'dark' },
});

/**
 * Shows each theme switched on and then off, six switches in all. The value is part of the key, as
 * in `dark-true`, because both switches share a name and siblings need different keys.
 */
export const AvailabilitySwitchDemo: DemoEntry = function () {
  return (
    <ContainerView style={{ alignItems: 'flex-start' }}>
      <Stack page={this}>
        {SWITCHES.flatMap(([name, props]) =>
          [true, false].map((value) => (
            <AvailabilitySwitch key={`${name}-${value}`} {...props} value={value} />
          )),
        )}
      </Stack>
    </ContainerView>
  );
};
