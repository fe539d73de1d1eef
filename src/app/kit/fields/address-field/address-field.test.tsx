/*
 * Runs the address field inside a form against a mocked maps service, and reads the result as the
 * form's value. The tests cover choosing a place, reloading a stored address, the two spellings of
 * a ZIP code, failed and late lookups, the default country and validation. `start` renders the
 * field and sets the search to find one street; a test that looks up a place sets the answer for
 * its details itself.
 */
import { act, type ComponentProps, createRef } from 'react';
import { afterEach, beforeAll, expect, it, vi } from 'vitest';
import { initializeCustomValidators } from '@/utils';
import { pass, press, pressKey, showInApplication } from '../../for-tests';
import { Form } from '../../form/form';
import { getInput, readOptions, type } from '../for-tests';
import { AddressField } from './address-field';

let shown: Awaited<ReturnType<typeof showInApplication>>;
const form = createRef<Form>();
/**
 * The two calls that the field makes: one for suggestions, one for the parts of the chosen place.
 */
const mapsAPI = { autocompleteSearch: vi.fn(), getReferenceLocationDetails: vi.fn() };
const HOME = { line1: '1 Elm St', line2: 'Apt 4', city: 'Salem', state: 'OR', zip: '97301' };
const MAIN_STREET = {
  description: '12 Main St, Boston',
  place_id: 'main',
  structured_formatting: { main_text: '12 Main St' },
};

type Props = Omit<ComponentProps<typeof AddressField>, 'ref'>;
/**
 * Location is off by default here, so that mounting asks for no permission; a test's own
 * properties come later and win.
 */
const render = (props: Props) => (
  <Form ref={form}>
    <AddressField field="address" requestLocation="never" {...props} />
  </Form>
);

/**
 * The service is attached once the application exists, so nothing may be typed before this has
 * resolved.
 */
async function start(props: Props = {}) {
  mapsAPI.autocompleteSearch.mockResolvedValue([MAIN_STREET]);
  shown = await showInApplication(render(props));
  Object.assign(shown.app, { getAPI: () => ({ mapsAPI }) });
}
const address = () => form.current!.value().address;
/**
 * Takes the first suggestion by Enter, without the pause of the menu. The typing matters: Enter
 * does nothing unless the line holds the text typed last.
 */
async function enter(text: string) {
  await type(getInput('Address'), text);
  await pressKey('Enter');
  await pass();
}
beforeAll(initializeCustomValidators);
afterEach(() => shown.close());

it('fills in a place, leaves nothing of the former one but its second line, and is unverified by an edit', async () => {
  await start({ value: HOME });
  const found = { line1: '12 Main St', city: 'Boston', state: 'MA' };
  mapsAPI.getReferenceLocationDetails.mockResolvedValue({ address: found });
  await enter('12 mai');
  // The found place has no ZIP code, so the 97301 of the former address becomes null rather than
  // staying beside Boston. The second line isn't part of a place and is kept.
  expect(address()).toMatchObject({ ...found, line2: 'Apt 4', zip: null, verified: true });
  expect(getInput('State').value).toBe('Massachusetts');
  // Editing a part resets `details` to null, and `verified` follows from that.
  await type(getInput('Zip Code'), '02108');
  expect(address()).toMatchObject({ zip: '02108', verified: false, details: null });
});

it('keeps what is being typed when the address is loaded again, and takes another one', async () => {
  await start({ value: HOME });
  await type(getInput('City'), 'Bend');
  // A new object with equal parts counts as the same address, so "Bend" survives. The next one
  // differs in its ZIP code and replaces everything, the typed city included.
  await shown.show(render({ value: { ...HOME } }));
  expect(address()).toMatchObject({ city: 'Bend' });
  await shown.show(render({ value: { ...HOME, zip: '97302' } }));
  expect(address()).toMatchObject({ city: 'Salem', zip: '97302' });
});

it('shows a ZIP code with its hyphen, and gives out that of a changed address without', async () => {
  await start({ value: { ...HOME, zip: '97301-1234' } });
  expect(getInput('Zip Code').value).toBe('97301-1234');
  // Validation has to pass with either spelling, because the hyphen is taken out before the
  // validator sees the ZIP code.
  const check = async (zip: string) => {
    await act(() => form.current!.validate());
    expect(address()).toMatchObject({ zip });
  };
  // The address still equals the stored one, so its ZIP code is given out as stored. Once the city
  // is changed, the same code comes out as nine digits.
  await check('97301-1234');
  await type(getInput('City'), 'Bend');
  await check('973011234');
  await type(getInput('Zip Code'), '97302-5678');
  await check('973025678');
});

it('never joins the street of a place whose details cannot be had to another city', async () => {
  await start({ value: HOME });
  mapsAPI.getReferenceLocationDetails.mockRejectedValue(new Error('Offline'));
  await type(getInput('Address'), '12 mai');
  // Longer than the 750 milliseconds that the field waits before it searches, so the menu is there
  // to be pressed.
  await pass(800);
  await press('12 Main St, Boston');
  // Without details the choice never reaches `updateAddress`. Salem and its state would otherwise
  // stand beside a street in Boston, so the first line counts as missing and the form can't go
  // through.
  await act(() =>
    expect(form.current!.validate()).rejects.toMatchObject({ errors: [{ message: 'Address required' }] }),
  );
  expect(getInput('Address').getAttribute('aria-invalid')).toBe('true');
});

it('drops the details of a place when typing has gone on', async () => {
  await start();
  let answer!: (place: object) => void;
  // The answer is held back so that it can arrive after further typing. That typing starts a newer
  // lookup, which makes the older one stale, and its city is never filled in.
  mapsAPI.getReferenceLocationDetails.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await enter('12 mai');
  await type(getInput('Address'), '9 Oak');
  await act(async () => answer({ address: { line1: '12 Main St', city: 'Boston' } }));
  expect(address()).toEqual({ line1: '9 Oak', details: null, verified: false });
});

// The ZIP code is offered here without `zipInSearch`, since a failed search falls back to it.
// Choosing it starts from an empty address, so the city, state and second line of the former one
// are gone.
it('offers five digits as a ZIP code when the search fails', async () => {
  await start({ value: HOME });
  mapsAPI.autocompleteSearch.mockRejectedValue(new Error('Offline'));
  await type(getInput('Address'), '02108');
  await pass(800);
  expect(readOptions()).toEqual(['ZIP CODE: 02108']);
  await press('ZIP CODE: 02108');
  expect(address()).toEqual({ line1: '02108', zip: '02108', details: true, verified: true });
  expect(getInput('City').value).toBe('');
});

// The country needs a column of its own to show. Once shown, a missing one is held as "US", while
// a stored "USA" is only displayed as the United States and stays as it is in the value.
it.each([
  [undefined, 'US'],
  ['USA', 'USA'],
])('with the stored country %s shows the United States and holds %s', async (country, held) => {
  await start({ value: { ...HOME, country }, childColSpans: { country: 1 } });
  expect(getInput('Country').value).toMatch(/^United States/);
  expect(address()).toMatchObject({ country: held });
});

it('fails the form around it by a part, silently too', async () => {
  await start({ value: { ...HOME, city: '' } });
  // A silent validation resolves and puts no message on the page; the failure shows only in
  // `allFieldsAreValid`. The loud one after it rejects with the message of the part that failed.
  await act(() => form.current!.validate(true));
  expect(form.current!.allFieldsAreValid()).toBe(false);
  expect(shown.page.textContent).not.toContain('required');
  await act(() =>
    expect(form.current!.validate()).rejects.toMatchObject({ errors: [{ message: 'City required' }] }),
  );
  await type(getInput('City'), 'Salem');
  await act(() => form.current!.validate());
  expect(form.current!.allFieldsAreValid()).toBe(true);
});

// Nothing has been typed, so the text of the line differs from the last typed one and Enter stops
// before any search. Otherwise the first suggestion would move the address to Boston.
it('leaves a stored address as it is when Enter only passes through it', async () => {
  await start({ value: HOME });
  mapsAPI.getReferenceLocationDetails.mockResolvedValue({ address: { city: 'Boston', state: 'MA' } });
  await act(async () => getInput('Address').focus());
  await pressKey('Enter');
  await pass();
  expect(address()).toEqual(HOME);
});
