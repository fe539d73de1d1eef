/*
 * Shows the three picker fields in a rendered app whose service calls are stubs, works them by
 * focus, typing and keys, and reads the outcome from the document, the callbacks and the store. A
 * stub answers by the search text or offset that it receives, so what a test sees depends on the
 * request that the field really sent. Several tests hold an answer back or act before it has come,
 * because the order of typing, request and answer is what they are about. The mounted app is kept
 * in one shared variable, which is closed after each test. The availability table calls its
 * function directly and needs no app.
 */
import { act, createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, pass, press, pressKey, type } from '@/app/kit/for-tests';
import type { User } from '@/store';
import { createResolvable } from '@/utils';
import { inputOf, showWithService, until } from '../for-tests';
import { getProviderAvailability } from './provider-availability';
import { SelectPatientField } from './select-patient-field';
import { SelectProviderField } from './select-provider-field';
import { SelectVisitTypeField } from './select-visit-type-field';

/**
 * Kept outside the tests so that a test that fails halfway is cleaned up as well. It is still
 * undefined while the availability table runs, hence the optional call below.
 */
let shown: Awaited<ReturnType<typeof showWithService>> | undefined;
afterEach(() => shown?.close());

const person = (id: number, full_name: string, more: Partial<User> = {}): User => ({
  id,
  full_name,
  email: `${id}@x.test`,
  ...more,
});
/**
 * By default the total equals the number of users given, so the list counts as complete. The
 * paging test passes a larger total to announce a further page.
 */
const pageOf = (users: User[], total_in_set = users.length) => ({ data: { users }, meta: { total_in_set } });
/**
 * Looks the input up by the test ID "picker", so a field has to be shown with that ID before this
 * is called.
 */
const open = () => act(async () => inputOf('picker').focus());
/**
 * Reads the whole document at each call, so the rows are found wherever the popup is mounted. An
 * "All" entry counts as a row too.
 */
const rows = () => [...document.querySelectorAll('[role=menuitem]')];

// The second and third cases differ only in the schedule: in the mode "all" an object with an
// empty list of blocks still counts as having one, while an absent one does not.
it.each([
  [{ is_available: true }, undefined, 'available'],
  [{ is_available: true }, 'all', 'no_availability'],
  [{ is_available: true, schedulability: { schedule_blocks: [] } }, 'all', 'available'],
  [{ is_schedulable: true }, undefined, 'appointment_only'],
  [{}, undefined, 'no_availability'],
])('a provider with %j in the mode %s is "%s"', (facts, mode, availability) => {
  expect(getProviderAvailability({ id: 1, ...facts }, mode)).toBe(availability);
});

it('searches once after typing has paused, and drops the answer that the search overtook', async () => {
  // The test settles this promise itself, which fixes the order of the two answers without relying
  // on timing.
  const first = createResolvable<object>();
  // The request without search text waits on the held promise, while the one for a search is
  // answered at once.
  const searchPatients = vi.fn(async ({ search }: { search: string }) =>
    search ? pageOf([person(2, 'Ben Brandt')]) : first,
  );
  shown = await showWithService({ rarezeAPI: { searchPatients } }, 'desktop');
  const onChange = vi.fn();
  await shown.show(<SelectPatientField testID="picker" onChange={onChange} />);
  await open();
  // Three changes in quick succession: only the last text may reach the service.
  for (const text of ['b', 'be', 'ben']) await type(inputOf('picker'), text);
  // Enter searches at once, and takes no person from the earlier list.
  await pressKey('Enter');
  // The older request is answered only now, after the search was asked for, so Ada would appear if
  // late answers were still taken.
  first.resolve(pageOf([person(1, 'Ada Abbott')]));
  await until(() => findByText('Ben Brandt'));
  expect([document.body.textContent?.includes('Ada'), onChange.mock.calls]).toEqual([false, []]);
  // Each call has one argument, so flattening gives the list of requests. Their other fields are
  // ignored but their number is not: a request for "b" or "be" would make the list too long.
  expect(searchPatients.mock.calls.flat()).toMatchObject([
    { status: 'enrolled' },
    { search: 'ben', status: 'all', orderBy: 'name' },
  ]);
  // The results are on show now, so the same key takes the first row instead of searching.
  await pressKey('Enter');
  expect(onChange.mock.calls.map(([patient]) => patient.id)).toEqual([2]);
});

// The empty text stands for clearing the field, the other for typing over the name. Both must
// report null once and leave the typed text as it is, without putting the old name back.
it.each(['', 'ben'])('whom the text "%s" has taken the place of is chosen no more', async (text) => {
  const searchPatients = async () => pageOf([person(1, 'Ada Abbott')]);
  shown = await showWithService({ rarezeAPI: { searchPatients } }, 'desktop');
  const onChange = vi.fn();
  await shown.show(
    <SelectPatientField testID="picker" value={person(1, 'Ada Abbott')} onChange={onChange} />,
  );
  await open();
  await type(inputOf('picker'), text);
  // The change needn't be reported at once after typing, so this waits up to 3000 milliseconds.
  await act(() => vi.waitFor(() => expect(onChange).toHaveBeenCalled(), 3000));
  expect([onChange.mock.calls.map(([patient]) => patient), inputOf('picker').value]).toEqual([[null], text]);
});

it('takes no press for a moment where a search has put another patient', async () => {
  // Two different patients share one name. The search puts id 3 in the first row, where id 2
  // stood, so the change shows in the id and not in the text.
  const [ada, ben, other] = [person(1, 'Ada Abbott'), person(2, 'Ben Brandt'), person(3, 'Ben Brandt')];
  const searchPatients = async ({ search }: { search: string }) => pageOf(search ? [other] : [ben, ada]);
  shown = await showWithService({ rarezeAPI: { searchPatients } }, 'desktop');
  await shown.show(<SelectPatientField testID="picker" />);
  await open();
  await until(() => expect(rows()).toHaveLength(2));
  const isSettling = () => document.querySelector('[data-settling]') !== null;
  // A first list replaces nobody, so its rows can be pressed at once.
  expect(isSettling()).toBe(false);
  await type(inputOf('picker'), 'ben');
  await pressKey('Enter');
  // Both facts are checked in the same attempt, because the settling ends by itself soon after the
  // new row appears.
  await until(() => expect([rows().length, isSettling()]).toEqual([1, true]));
  await until(() => expect(isSettling()).toBe(false));
});

// Each case gives the search's answer and the ids that Enter may choose. Ben, id 2, is marked
// beforehand: he is either second in the new list or missing from it, and Bea, now first, must not
// be taken in his stead.
it.each([
  ['stands elsewhere now', [person(3, 'Bea Brown'), person(2, 'Ben Brandt')], [2]],
  ['is gone', [person(3, 'Bea Brown')], []],
])('Enter takes whom the arrows have led to, or nobody: who %s', async (_, found, chosen) => {
  const before = [person(1, 'Ada Abbott'), person(2, 'Ben Brandt')];
  const searchPatients = async ({ search }: { search: string }) => pageOf(search ? found : [...before]);
  shown = await showWithService({ rarezeAPI: { searchPatients } }, 'desktop');
  const onChange = vi.fn();
  await shown.show(<SelectPatientField testID="picker" onChange={onChange} />);
  await open();
  await until(() => expect(rows()).toHaveLength(2));
  await type(inputOf('picker'), 'b');
  // Two presses go past Ada to Ben while the list from before the search still shows.
  await pressKey('ArrowDown');
  await pressKey('ArrowDown');
  await until(() => findByText('Bea Brown'), 1000);
  await pressKey('Enter');
  // An Enter that chooses nobody leaves the list of calls empty, which is what the second case
  // expects.
  expect(onChange.mock.calls.map(([patient]) => patient.id)).toEqual(chosen);
  // A new search begins anew.
  await type(inputOf('picker'), 'be');
  await pressKey('Enter');
  await until(() => expect(rows()).toHaveLength(found.length));
  await pressKey('Enter');
  // No arrow was pressed since the last typing, so Enter takes the first row, which is Bea, id 3,
  // in both cases.
  expect(onChange.mock.calls.at(-1)?.[0].id).toBe(3);
});

it('Tab takes whom the arrows have led to, and nobody of the list before a search', async () => {
  const searchPatients = async ({ search }: { search: string }) =>
    pageOf([search ? person(2, 'Marcus Lee') : person(1, 'Ada Abbott')]);
  shown = await showWithService({ rarezeAPI: { searchPatients } }, 'desktop');
  const onChange = vi.fn();
  await shown.show(<SelectPatientField testID="picker" onChange={onChange} />);
  await open();
  await until(() => findByText('Ada Abbott'));
  // A list is showing but no arrow has marked anyone, so Tab has nobody to take.
  await pressKey('Tab');
  await type(inputOf('picker'), 'marcus');
  // This marks Ada in the old list while the search for "marcus" is still to come, so the Tab
  // after it must not choose her.
  await pressKey('ArrowDown');
  await pressKey('Tab');
  await until(() => findByText('Marcus Lee'), 1000);
  // Covers both earlier presses of Tab. Only the mark set after this, in the new list, leads to a
  // choice.
  expect(onChange).not.toHaveBeenCalled();
  await pressKey('ArrowDown');
  await pressKey('Tab');
  expect(onChange.mock.calls.map(([patient]) => patient.id)).toEqual([2]);
});

it('keeps the form for a new patient when the search that was typed before comes', async () => {
  // The search finds nobody, so its late answer would leave an empty list in the form's place if
  // it were allowed to replace it.
  const searchPatients = vi.fn(async ({ search }: { search: string }) =>
    pageOf(search ? [] : [person(1, 'Ada Abbott')]),
  );
  shown = await showWithService({ rarezeAPI: { searchPatients } }, 'desktop');
  // The preference belongs to practice 2 and the session makes that practice the current one; the
  // field offers the creation of a patient only when it finds the preference there.
  await shown.write({
    practices: [{ id: 2 }],
    preferences: [{ owner_type: 'Practice', owner_id: 2, name: 'feature_flag_create_patient', value: true }],
    session: { currentPracticeID: 2 },
  });
  await shown.show(<SelectPatientField testID="picker" />);
  await open();
  await until(() => expect(rows()).toHaveLength(1));
  await type(inputOf('picker'), 'Zora');
  // Pressed straight after typing, so the search for "Zora" is still waiting when the form
  // appears.
  await press('Create Now');
  const hasForm = () => inputOf('firstName') !== null;
  expect(hasForm()).toBe(true);
  // The second call is that delayed search, made while the form stands.
  await act(() => vi.waitFor(() => expect(searchPatients).toHaveBeenCalledTimes(2), 3000));
  // That nothing changes can't be waited for, so some time is let go by for the answer to be
  // drawn.
  await pass(50);
  expect([hasForm(), document.querySelector('[data-settling]')]).toEqual([true, null]);
  // Typing again closes the form, so that the search results show.
  await type(inputOf('picker'), 'Zo');
  expect(hasForm()).toBe(false);
});

it('tells a failed search from one that found nobody', async () => {
  // Keeps whatever the expected failure logs out of the test output.
  vi.spyOn(console, 'error').mockReturnValue();
  shown = await showWithService({
    rarezeAPI: { searchPatients: () => Promise.reject(new Error('Offline')) },
  });
  // The message for an empty result is set to a text of its own, so it can't be mistaken for the
  // error that is looked for.
  await shown.show(<SelectPatientField testID="picker" emptyMessage="Nobody" />);
  await open();
  await until(() => findByText('Offline'));
});

// With pages of two, the first answer holds providers 1 and 2, which make three rows together with
// "All". The next offset has to be 2: counting rows would give 3, and provider 3 would be skipped.
it('pages to the very last provider, though the list begins with "All"', async () => {
  const all = [1, 2, 3].map((id) => person(id, `Provider ${id}`));
  const searchProviders = async ({ offset, limit }: { offset: number; limit: number }) =>
    pageOf(all.slice(offset, offset + limit), all.length);
  shown = await showWithService({ rarezeAPI: { searchProviders } });
  const field = createRef<SelectProviderField>();
  await shown.show(
    <SelectProviderField ref={field} source="practice" pageSize={2} optionAll responsive forcePopupVisible />,
  );
  await until(() => findByText('Provider 2'));
  // Asks the menu for its next page directly, in place of scrolling.
  await act(async () => void (await field.current?.getMenu()?.dataSourceLoadItems()));
  // Three providers and the "All" entry.
  await until(() => expect(rows()).toHaveLength(4));
});

it('passes "required" only with a provider who was chosen, and stays open for one who is away', async () => {
  // The first provider has no availability flag and so counts as not available; the second is
  // there now.
  const providers = [person(1, 'Away'), person(2, 'Here', { is_available: true })];
  shown = await showWithService({ rarezeAPI: { getVisitTypeMemberships: async () => pageOf(providers) } });
  const field = createRef<SelectProviderField>();
  await shown.show(<SelectProviderField ref={field} testID="picker" visitTypeID={7} validate="required" />);
  // Validation rejects when the value is not valid, so the outcome is turned into a boolean that
  // can be compared.
  const isValid = () =>
    field.current?.validate(field.current.value(), {}, true).then(
      () => true,
      () => false,
    );
  // Typing a provider's exact name is not a choice, so "required" still fails. The stub ignores
  // the search text, which is why both rows stay.
  await type(inputOf('picker'), 'Here');
  expect(await isValid()).toBe(false);
  await until(() => findByText('Away'));
  await press('Away');
  // The value is taken and valid, yet both rows remain, because choosing somebody who is not
  // available leaves the list open.
  expect([rows().length, await isValid()]).toEqual([2, true]);
  await press('Here');
  expect([rows().length, inputOf('picker').value]).toEqual([0, 'Here']);
});

it('lets whoever books with a provider know how long their visits take', async () => {
  // The visit type and user ids match the field's visitTypeID and the listed provider, the two
  // keys by which the store is asked below.
  const membership = { id: 5, visit_type_id: 7, user_id: 1, timing_estimated_duration_minutes: 45 };
  const { data, meta } = pageOf([person(1, 'Ada Abbott', { role: 'physician' })]);
  const getVisitTypeMemberships = async () => ({
    data: { ...data, visit_type_memberships: [membership] },
    meta,
  });
  shown = await showWithService({ rarezeAPI: { getVisitTypeMemberships } });
  await shown.show(<SelectProviderField testID="picker" visitTypeID={7} forcePopupVisible />);
  await until(() => findByText('Ada Abbott'));
  // The field itself shows no duration; it puts the memberships of the answer into the store,
  // where other code can read them.
  const { selectors, getState } = shown.store;
  expect(selectors.getVisitTypeMembershipFromVisitTypeAndProvider(getState(), 7, 1)).toMatchObject(
    membership,
  );
});

it('narrows the visit types of every page by the typed text', async () => {
  // With pages of two, "Skin" stands on the second page, so a search of the first page alone would
  // miss it. The typed "sKi" also differs from the name in case.
  const all = ['General', 'Checkup', 'Skin'].map((name, id) => ({ id, name }));
  const getVisitTypes = async ({ offset, limit }: { offset: number; limit: number }) => ({
    data: { visit_types: all.slice(offset, offset + limit) },
    meta: { total_in_set: all.length },
  });
  shown = await showWithService({ rarezeAPI: { getVisitTypes } }, 'desktop');
  await shown.show(<SelectVisitTypeField testID="picker" pageSize={2} />);
  await type(inputOf('picker'), 'sKi');
  await until(() => expect(rows().map(({ textContent }) => textContent)).toEqual(['Skin']));
});

it('finds the chosen provider by name, and Enter alone replaces nobody', async () => {
  // Answers only a search for the exact name of the current value, so a row appears only if
  // opening the list searched for that name. The match has id 1 while the value has id 9, so
  // taking it would be a real change.
  const searchProviders = vi.fn(async ({ search }: { search?: string }) =>
    pageOf(search === 'Olive Owner' ? [person(1, 'Olive Owner-Hall')] : []),
  );
  shown = await showWithService({ rarezeAPI: { searchProviders } }, 'desktop');
  const onChange = vi.fn();
  await shown.show(
    <SelectProviderField
      testID="picker"
      source="practice"
      value={person(9, 'Olive Owner')}
      onChange={onChange}
    />,
  );
  await open();
  await until(() => expect(rows()).toHaveLength(1));
  // The one row was found by the field's own search and marked by nobody, so Enter must leave the
  // value alone.
  await pressKey('Enter');
  expect([inputOf('picker').value, onChange.mock.calls]).toEqual(['Olive Owner', []]);
});
