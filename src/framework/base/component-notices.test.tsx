/*
 * Checks how a component words its toasts and how long a failure stays on screen. Each test gets a
 * new store, mounts a form through open with a stub application, and reads told, which pushToast
 * fills and the returned closers empty. A second open replaces the mounted form but keeps the
 * store, so work can end after its form has gone, and a later form can clear an earlier failure.
 */
import { act } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { setLocale } from '@/language';
import { links } from '@/platform';
import { DataStore, type User, type Visit } from '@/store';
import { ZOContext } from '../core';
import { componentFactory } from '.';

const PROVIDER: User = { id: 1, email: 'p@x.test', role: 'physician', full_name: 'Amara Osei' };
const ADA: User = { id: 2, email: 'a@x.test', role: 'patient', full_name: 'Ada Marsh' };
const BEN: User = { id: 3, email: 'b@x.test', role: 'patient', full_name: 'Ben Marsh' };
/**
 * Visit 20 is Ada's and visit 30 is Ben's: the visit given to a form settles whose name and id its
 * messages and failures carry.
 */
const VISITS: Visit[] = [
  { id: 20, state: 'submitted', patient_id: ADA.id },
  { id: 30, state: 'submitted', patient_id: BEN.id },
];

const Form = componentFactory(
  'Form',
  ({ Parent }) =>
    class Form extends Parent<{ visit?: Visit }> {
      override render() {
        return null;
      }
    },
);
type Form = InstanceType<typeof Form>;

let root: Root;
let store: DataStore;
/** The messages that stand. */
let told: unknown[];

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  root = createRoot(document.createElement('div'));
  store = new DataStore();
  told = [];
});
afterEach(() => act(async () => root.unmount()));

/**
 * The random key makes React unmount the former form and mount a new one; under a fixed key the
 * same instance would just get new props.
 */
async function open(visit?: Visit, API?: object): Promise<Form> {
  let form!: Form;
  const application = {
    getStore: () => store,
    getAPI: () => API,
    getNavigationService: () => undefined,
    pushToast({ message }: { message: unknown }) {
      told.push(message);
      // Removes by text, so equal messages go together, and assigns a new array: read told again
      // after a close.
      return () => {
        told = told.filter((other) => other !== message);
      };
    },
  };
  await act(async () =>
    root.render(
      <ZOContext.Provider value={{ store, application }}>
        <Form
          key={Math.random()}
          visit={visit}
          ref={(component: Form | null) => {
            if (component) form = component;
          }}
        />
      </ZOContext.Provider>,
    ),
  );
  return form;
}

describe('a message names its patient once the person has turned to another one', () => {
  // The form is about Ada, id 2. For the physician, visit 30 shows patient 3, so her name is put
  // first; with no visit shown, it depends on whether the form was left. Viewer 2 is Ada herself
  // and gets the plain text, while viewer 3 has left and gets the name.
  it.each<[string, User, shownVisitID: number | null, hasLeft: boolean, told: string]>([
    ['in the same visit', PROVIDER, 20, false, 'Saved'],
    ['in another tab of the same visit', PROVIDER, 20, true, 'Saved'],
    ['with the next patient', PROVIDER, 30, false, 'Ada Marsh: Saved'],
    ['with a list', PROVIDER, null, false, 'Saved'],
    ['on another page', PROVIDER, null, true, 'Ada Marsh: Saved'],
    ['on one’s own account', ADA, null, true, 'Saved'],
    ['on a child’s account', BEN, null, true, 'Ada Marsh: Saved'],
  ])('%s', async (_, viewer, shownVisitID, hasLeft, message) => {
    const session = { currentUserID: viewer.id, visit: { visitID: shownVisitID } };
    await store.multiDispatchUpdate({ data: { users: [PROVIDER, ADA, BEN], visits: VISITS, session } });
    const form = await open(VISITS[0]);
    if (hasLeft) await open();
    form.showToastSuccess('Saved');
    expect(told).toEqual([message]);
  });
});

it('work that its person left unfinished goes no further, and says nothing, once somebody else has signed in', async () => {
  const signIn = (masterUserID: number) => store.multiDispatchUpdate({ data: { session: { masterUserID } } });
  const sent: unknown[] = [];
  let answer!: () => void;
  const getUser = () => {
    // Notes who is signed in as each request goes out: a second one after the change of person
    // would add 3.
    sent.push(store.getState().data.session.masterUserID);
    return new Promise<void>((resolve) => (answer = resolve));
  };
  await signIn(ADA.id);
  const form = await open(undefined, { rarezeAPI: { getUser } });
  const saved = form.attempt('save', async () => {
    await form.rarezeAPI('getUser', {});
    await form.rarezeAPI('getUser', {});
    throw new Error('Forbidden');
  });
  await open();
  store.endSignIn();
  await signIn(BEN.id);
  answer();
  // The error still reaches the caller; just the toast is withheld.
  await expect(saved).rejects.toThrow('Forbidden');
  expect([sent, told]).toEqual([[ADA.id], []]);
});

describe('a failure', () => {
  const fail = (form: Form, name: string) =>
    form.attempt(name, () => Promise.reject(new Error(`Could not ${name}`))).catch(() => {});
  const succeed = (form: Form, name: string) => form.attempt(name, async () => 'done');

  it('stands until a later try of the same succeeds, for the same patient, in a form that was opened anew', async () => {
    await store.multiDispatchUpdate({ data: { users: [ADA, BEN], visits: VISITS } });
    await fail(await open(VISITS[0]), 'save');
    // Failures are filed by patient too: Ada's key ends in save/2, Ben's in save/3, so his success
    // leaves hers standing.
    await succeed(await open(VISITS[1]), 'save');
    const form = await open(VISITS[0]);
    await succeed(form, 'send');
    expect(told).toEqual(['Could not save']);
    await succeed(form, 'save');
    expect(told).toEqual([]);
  });

  it('is not made good by a try that began before it', async () => {
    const form = await open();
    let finish!: () => void;
    // The work starts at once, so finish is set when attempt returns. This try looked for an
    // earlier failure before there was one, so it holds no closer and its success clears nothing.
    const first = form.attempt('save', () => new Promise<void>((resolve) => (finish = resolve)));
    await fail(form, 'save');
    finish();
    await first;
    expect(told).toEqual(['Could not save']);
  });

  it('of the browser itself is told in the language of the person', async () => {
    vi.spyOn(window, 'open').mockReturnValueOnce(null);
    setLocale('es');
    const form = await open();
    await form.attempt('openLink', () => links.openURL('https://clinic.test')).catch(() => {});
    // Set back before the check, so that a failed expectation doesn't leave later tests in
    // Spanish.
    setLocale('en');
    expect(told).toEqual([expect.stringContaining('ventana')]);
  });

  it('of one appointment stands when another one is canceled', async () => {
    const form = await open();
    // The id ends the failure's key, as in cancelVisit//20, where the gap is the absent patient;
    // canceling 30 therefore doesn't touch it.
    const cancel = (id: number, work: () => Promise<unknown>) =>
      form.attempt('cancelVisit', work, [{ id }]).catch(() => {});
    await cancel(20, () => Promise.reject(new Error('Not canceled')));
    await cancel(30, async () => 'done');
    expect(told).toEqual(['Not canceled']);
    await cancel(20, async () => 'done');
    expect(told).toEqual([]);
  });
});
