/*
 * Checks the helpers that describe a user: roles, names, contact data, pictures, pronouns, age and
 * rights. Nearly all of it is tables of input and expected answer, fed with small records from
 * `user`, and no store or server takes part. The expected texts are the English terms, so a change
 * of wording in the language files shows up here too.
 */
import moment from 'moment';
import { describe, expect, test } from 'vitest';
import {
  calculateAge,
  canChartVisit,
  canUserModifyData,
  doesUserHaveAvatar,
  formatPhoneNumber,
  getEmailAddress,
  getThumbAvatar,
  getUserFullName,
  getUserPhoneNumber,
  getUserPronoun,
  isDependentUser,
  isGuarantorUser,
  isMainProvider,
  isPatientUser,
  isProviderUser,
  isUserOnline,
  maskEmailAddress,
  maskPhoneNumber,
  type User,
} from '..';

/**
 * The id is 1 unless a test gives another. Several tables below lean on that when they compare
 * owners, members or providers.
 */
const user = (fields: Partial<User>): User => ({ id: 1, ...fields });

// A further role counts in the user's primary practice: the physician of practice 3 is no provider
// in practice 2. The plain first row also shows that a missing `is_dependent` makes neither a
// guarantor nor a dependant; it takes an explicit false or true.
test.each([
  [user({ role: 'patient' }), { patient: true }],
  [user({ role: 'Patient', is_dependent: false }), { patient: true, guarantor: true }],
  [user({ role: 'patient', is_dependent: true }), { patient: true, dependent: true }],
  [
    user({ role: 'patient', primary_practice_id: 2, roles: [{ role: 'physician', practice_id: 3 }] }),
    { patient: true },
  ],
  [
    user({ role: 'patient', primary_practice_id: 2, roles: [{ role: 'physician', practice_id: 2 }] }),
    { patient: true, provider: true },
  ],
  [undefined, {}],
])('roles of %j', (person, expected) => {
  // The expected object names just the roles that hold, and the spread lays them over four times
  // false. A role too many therefore fails as well as one too few.
  expect({
    patient: isPatientUser(person),
    guarantor: isGuarantorUser(person),
    dependent: isDependentUser(person),
    provider: isProviderUser(person),
  }).toEqual({ patient: false, guarantor: false, dependent: false, provider: false, ...expected });
});

// The middle column is computed while the table is built, before any test runs. A helper that
// throws here stops the whole file, not just its own row.
test.each<[string, unknown, unknown]>([
  ['a name', getUserFullName(user({ full_name: 'Ann', full_name_with_prefix: 'Dr. Ann' }), true), 'Dr. Ann'],
  ['a name that says it is none', getUserFullName(user({ full_name: 'No Name' })), 'No name'],
  ['a phone number', formatPhoneNumber('1 555.123.4567'), '(555) 123-4567'],
  ['a phone number from abroad', formatPhoneNumber('+44 555 123 4567'), '+44-555-123-4567'],
  ['a short phone number', formatPhoneNumber('555-12'), '55512'],
  ['an extension', formatPhoneNumber('800.555.1234 ext. 204'), '(800) 555-1234 ext. 204'],
  ['a note behind a phone number', formatPhoneNumber('(800) 555-1234 (office).'), '(800) 555-1234 (office).'],
  ['a phone number in letters', formatPhoneNumber('1-800-GET-CARE'), '1-800-GET-CARE'],
  ['a phone number behind its name', formatPhoneNumber('Tel. 800 555 1234'), '(800) 555-1234'],
  [
    'a hidden phone number with an extension',
    formatPhoneNumber('8005551234x20', { mask: 'X' }),
    '(XXX) XXX-1234',
  ],
  ['a hidden phone number', formatPhoneNumber('5551234567', { mask: 'X' }), '(XXX) XXX-4567'],
  ['a masked phone number', maskPhoneNumber('(555) 123-4567'), 'xxx-xxx-4567'],
  ['no phone number', [maskPhoneNumber(null), getUserPhoneNumber(user({}))], ['', '']],
  ['the first phone number', getUserPhoneNumber(user({ phone_work: '12', phone: '34' }), false), '12'],
  ['a made-up e-mail address', getEmailAddress(user({ email: 'noemail-1735407000@x.test' })), undefined],
  ['a masked e-mail address', maskEmailAddress('alice@x.test'), 'a•••e@x.test'],
  ['a short e-mail address', maskEmailAddress('al@x.test'), 'al@x.test'],
  ['no e-mail address', maskEmailAddress('alice'), 'alice'],
])('shows %s', (_, shown, expected) => {
  expect(shown).toEqual(expected);
});

test("the service's stock portrait is a picture to show, and no picture of the user", () => {
  // Ends in the path that `getUserAvatar` takes for the stock portrait. With the default allowed
  // the address is returned as it is, without it the same address counts as no picture.
  const thumb_url = 'https://x.test/static/apps/img/empty-portrait.png';
  expect(getThumbAvatar(user({ thumb_url }))).toBe(thumb_url);
  expect(doesUserHaveAvatar(user({ thumb_url }))).toBeUndefined();
  // Without any address the built-in default picture is used, which is a data URL.
  expect(getThumbAvatar(user({}))).toMatch(/^data:image/);
});

// With both options set, the plural form wins for oneself. Names take a bare apostrophe after an
// s, and a user without a name is called by their role, or "user" if there is no user at all.
test.each([
  [user({}), {}, 'you'],
  [user({}), { possesive: true, plural: true }, 'Your'],
  [user({ is_dependent: true, full_name: 'James' }), { possesive: true }, "James'"],
  [user({ is_dependent: true, full_name: 'Ann' }), { possesive: true }, "Ann's"],
  [user({ is_dependent: true }), {}, 'patient'],
  [undefined, { plural: true }, 'users'],
])('speaks of %j %j as %s', (person, options, expected) => {
  expect(getUserPronoun(person, options)).toBe(expected);
});

// The largest unit with a count above zero is used: 14 months are 1 year, 40 days are 1 month.
// Someone born today or in the future has no such unit, hence undefined.
test.each([
  [14, 'months', '1 Yrs'],
  [25, 'months', '2 Yrs'],
  [40, 'days', '1 Month'],
  [1, 'days', '1 Day'],
  [0, 'days', undefined],
  [-3, 'days', undefined],
] as const)('born %s %s ago', (count, unit, age) => {
  expect(calculateAge(moment().subtract(count, unit).format('YYYY-MM-DD'))).toBe(age);
});

test('what is no birth date is answered as it is', () => {
  expect(calculateAge('unknown')).toBe('unknown');
  // `null` has to come back as null, not as undefined, which stands for a valid date without an
  // age.
  expect(calculateAge(null)).toBeNull();
});

describe('rights', () => {
  // `creator_user_id` gives rights over this record because `is_dependent` is true. The fourth row
  // below has the same creator without that flag and is refused.
  const child = user({ id: 3, is_dependent: true, creator_user_id: 2 });
  test.each([
    [user({ id: 2 }), user({ id: 2 }), true],
    [child, user({ id: 2 }), true],
    [child, user({ id: 4 }), false],
    [user({ id: 3, creator_user_id: 2 }), user({ id: 2 }), false],
    [undefined, undefined, false],
  ])('the data of %j, changed by %j: %s', (target, actor, allowed) => {
    expect(canUserModifyData(target, actor)).toBe(allowed);
  });

  // The charting user has id 1, so the quick entry of physician 1 is their own and that of
  // physician 5 isn't. Switched off, charting is refused whatever the visit.
  test.each([
    [{ id: 9 }, true, true],
    [{ id: 9 }, false, false],
    [{ id: 9, kind: 'quick_entry', preferred_physician_id: 1 }, true, true],
    [{ id: 9, kind: 'quick_entry', preferred_physician_id: 5 }, true, false],
  ])('charting %j, enabled: %s', (visit, enabled, allowed) => {
    expect(canChartVisit(user({ role: 'physician' }), visit, enabled)).toBe(allowed);
  });

  // The membership's own word counts first, even a false against a true. With null the visit type
  // decides.
  test.each([
    [true, false, true],
    [false, true, false],
    [null, true, true],
    [undefined, false, false],
  ])('a membership that says %s over a visit type that says %s', (own, ofType, expected) => {
    const membership = { id: 1, user_id: 1, main_provider: own };
    expect(isMainProvider([membership], user({}), { id: 2, main_provider: ofType })).toBe(expected);
    // User 8 has no membership in the list, so the visit type's true isn't even asked.
    expect(isMainProvider([membership], user({ id: 8 }), { id: 2, main_provider: true })).toBe(false);
  });

  // The last case has no visit on either side, which mustn't pass for being in the same one.
  test('online is who is in that very visit', () => {
    const present = user({ live_status: { status: 'present', visit_id: 9 } });
    expect([isUserOnline(present, 9), isUserOnline(present, 8), isUserOnline(user({}), undefined)]).toEqual([
      true,
      false,
      false,
    ]);
  });
});
