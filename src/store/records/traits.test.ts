/*
 * Tests how a named trait is chosen among its owners, how its value is read, and how a practice's
 * terms are built. Most cases fill a fresh store through storeWith and then call the returned
 * selectors on the returned state. The trait name is "x" unless a test needs another, and the
 * values name their owner, so a result shows which trait won.
 */
import { expect, test } from 'vitest';
import { DataStore, type Trait, type User } from '..';

/**
 * The cast lets a test pass an owner_id of the wrong type, such as the text '3'.
 */
const trait = (owner_type: string, owner_id: unknown, value: unknown, name = 'x') =>
  ({ owner_type, owner_id, name, value }) as Trait;

/** Provider 7 holds visit 12 of patient 1, of visit type 2, in practice 3. */
function storeWith(verbiages: Trait[], ofVisitType: Trait[] = [], user: Partial<User> = { id: 7 }) {
  const store = new DataStore();
  store.multiDispatchUpdate({
    data: {
      users: [
        { id: 7, email: 'p@b.test', role: 'physician' },
        { id: 1, email: 'a@b.test', role: 'patient' },
      ],
      verbiages,
      preferences: verbiages,
      visit_types: [{ id: 2, name: 'General', verbiages: ofVisitType }],
      visits: [
        { id: 12, preferred_physician_id: 7 },
        { id: 13, preferred_physician_id: 8 },
      ],
      session: { currentUserID: user.id, currentPracticeID: 3, visit: { visitID: 12 } },
    },
  });
  // The state is read once, after the update, so it already holds all the records given above.
  return { ...store.selectors, state: store.getState() };
}

const practice = trait('Practice', 3, 'practice');
const visit = trait('Visit', 12, 'visit');
const visitType = trait('VisitType', 2, 'visit type');
const user = trait('User', 7, 'user');

// Each row adds a stronger owner to the one before: practice, visit, visit type, user. The visit
// type's trait goes in through its own record, not the shared table.
test.each([
  ['the practice', [practice], []],
  ['the visit', [practice, visit], []],
  ['the visit type', [practice, visit], [visitType]],
  ['the user', [practice, visit, user], [visitType]],
])('of several owners the strongest wins: %s', (owner, traits, ofVisitType) => {
  const { state, ...selectors } = storeWith(traits, ofVisitType);
  expect(`the ${selectors.getVerbiageValue(state, 'x', '')}`).toBe(owner);
  expect(`the ${selectors.getVerbiages(state)['x']!.value}`).toBe(owner);
  expect(selectors.getPracticeVerbiageValue(state, 'x', '')).toBe('practice');
  // The visit's list is expected to be empty in the last two rows although its trait is stored, as
  // the visit type there has one of the same name.
  expect(selectors.getVisitVerbiages(state)).toHaveLength(owner === 'the visit' ? 1 : 0);
});

// The user's value outranks the practice's, and a blank one is expected to give the default, not
// fall back to 'practice'. False is a real value, which the fallback of true would expose if it
// were taken as missing.
test.each([
  ['false stays', false, true, false],
  ['blanks give the default', '  ', 'default', 'default'],
  ['an empty list gives the default', [], 'default', 'default'],
])('of a value, %s', (_, value, fallback, expected) => {
  const { state, ...selectors } = storeWith([practice, trait('User', 7, value)]);
  expect(selectors.getVerbiageValue(state, 'x', fallback)).toBe(expected);
});

test("a patient has the traits of the clinician of the visit in question, never the patient's own", () => {
  const own = trait('User', 1, 'own');
  const other = trait('User', 8, 'other clinician');
  const { state, ...selectors } = storeWith([practice, own, user, other], [], { id: 1 });
  expect(selectors.getVerbiageValue(state, 'x', '')).toBe('user');
  // The last three arguments are practice, user and visit. Visit 13 belongs to clinician 8, and
  // the unknown visit 99 leads to no clinician, which leaves the practice's trait.
  expect(selectors.getVerbiageValue(state, 'x', '', 3, 1, 13)).toBe('other clinician');
  expect(selectors.getVerbiageValue(state, 'x', '', 3, 1, 99)).toBe('practice');
});

test('reads into a value, and takes an id only as it is', () => {
  const solution = trait('Practice', 3, { video_provider: 'a' }, 'video_solution');
  const { state, ...selectors } = storeWith([solution, trait('Practice', '3', 'text id')]);
  expect(selectors.getVerbiageValue(state, 'video_solution.video_provider', '')).toBe('a');
  expect(selectors.getVerbiageValue(state, 'x', 'default')).toBe('default');
  // Every plain object inherits a `constructor`, which must not pass for a stored trait.
  expect(selectors.getVerbiageValue(state, 'constructor', 'default')).toBe('default');
  // storeWith puts the same list into both tables, so the trait can be read as a preference too,
  // by owner type, owner id and name joined with colons.
  expect(selectors.getPreferenceByID(state, 'Practice:3:video_solution')?.value).toBe(solution.value);
});

// No custom_tos text is stored, so the terms come from the language term with the name filled in.
// The name's text must survive without its tag, while the term's own link stays.
test("a practice's name can't put markup into its terms", () => {
  const store = new DataStore();
  const record = { id: 3, custom_terms: true, name: '<b>Bold</b>', handle: 'a/b' };
  store.multiDispatchUpdate({ data: { practices: [record] } });
  const { terms } = store.selectors.getPracticeTOS(store.getState(), 3)!;
  expect(terms).toContain('Bold');
  expect(terms).not.toContain('<b>');
  expect(terms).toContain('<a ');
});
