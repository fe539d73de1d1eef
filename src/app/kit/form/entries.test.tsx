/*
 * Checks when a guarded form holds back somebody who leaves with unsaved entries, by the
 * application's own question and by the browser's for a closing window. The tests type into a
 * form, drive a save by hand where they need one, and compare what `ask`, `isAsking` and
 * `holdsWindow` tell. The helpers share `shown`, `form` and `answer`, so a form has to be shown
 * before they are used, and `save` has to come before `fail`, `refuse` or `succeed`.
 */
import { act } from 'react';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { createResolvable, type Resolvable } from '@/utils';
import { GenericModal } from '../dialogs/generic-modal/generic-modal';
import { CheckBoxField } from '../fields/check-box-field/check-box-field';
import { getInput, type } from '../fields/for-tests';
import { TextField } from '../fields/text-field/text-field';
import { findByText, pass, press, pressKey, showInApplication } from '../for-tests';
import { Form } from './form';

let shown: Awaited<ReturnType<typeof showInApplication>>;
let form: Form;
/**
 * React calls a ref with null when the component goes; the last form is kept, so the helpers never
 * get null.
 */
const capture = (component: Form | null) => {
  if (component) form = component;
};
afterEach(() => shown.close());

const enter = (text: string) => type(getInput('Name'), text);
/** Saves the form; the answer comes with the next step. */
let answer: Resolvable<unknown>;
const save = () =>
  act(async () => {
    answer = createResolvable();
    // Not waited for, since the save stays open until a later step settles `answer`. The catch
    // keeps a save that fails on purpose from ending as an unhandled rejection.
    form.saveEntries(() => answer).catch(() => undefined);
  });
const fail = () => act(async () => answer.reject(new Error('Not saved')));
/**
 * False says that the work ran but saved nothing, so the entries still count as unsaved; undefined
 * in `succeed` counts as saved.
 */
const refuse = () => act(async () => answer.resolve(false));
const succeed = () => act(async () => answer.resolve(undefined));
/**
 * A success message that has nothing to do with the save, and must not be taken for its success.
 */
const tellOther = () => void form.showToastSuccess('Copied');
/** Answers a function: a promise would be waited for. */
async function ask() {
  // Undefined while the question is open, then true for leaving or false for staying. It is not
  // the `answer` of a save.
  let answer: boolean | undefined;
  await act(async () => {
    void Promise.resolve(shown.app.askToLeave()).then((leaves) => {
      answer = leaves;
    });
  });
  await pass();
  return () => answer;
}
const isAsking = () => document.body.textContent.includes('Leave without saving?');

/** Whether closing the window asks, which the browser does for a cancelled event. */
const holdsWindow = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

describe('leaving a form asks', () => {
  const enterEve = () => enter('Eve');
  const tick = () => press('Agreed');
  // The steps run in order on a form whose name starts as "Ann". Typing " Ann " is no change,
  // because texts are compared trimmed. After "Eve" was saved, going back to "Ann" is one: the
  // saved values are the new starting point.
  const cases: [what: string, asks: boolean, ...steps: (() => unknown)[]][] = [
    ['not when nothing was entered', false],
    ['when something was', true, enterEve],
    ['not when all is as it was', false, enterEve, () => enter(' Ann ')],
    ['when a box was ticked', true, tick],
    ['not when it was ticked by mistake', false, tick, tick],
    ['when an inner form was filled in', true, () => type(getInput('City'), 'Oslo')],
    ['not for a search', false, () => type(getInput('Search'), 'Eve')],
    ['not for what the application writes', false, () => act(() => void form.value({ name: 'Eve' }))],
    ['again when the save has failed', true, enterEve, save, fail],
    ['when a save that fails has seen the success of something else', true, enterEve, save, tellOther, fail],
    ['when the work has not saved it', true, enterEve, save, refuse],
    ['not when it was saved', false, enterEve, save, succeed],
    ['when more was entered after a save', true, enterEve, save, succeed, () => enter('Ann')],
  ];
  it.each(cases)('%s', async (_what, asks, ...steps) => {
    // The inner form isn't guarded itself; its entries count through the outer one. The second
    // form stands outside and is not guarded, so the search in it holds nobody back.
    shown = await showInApplication(
      <>
        <Form guarded ref={capture}>
          <TextField caption="Name" value="Ann" />
          <CheckBoxField caption="Agreed" captionInteractable />
          <Form field="address">
            <TextField caption="City" />
          </Form>
        </Form>
        <Form>
          <TextField caption="Search" />
        </Form>
      </>,
    );
    Object.assign(shown.app, { pushToast: () => undefined });
    for (const step of steps) await step();
    // Looked at before `ask`, so that an open question can't play a part in it.
    expect(holdsWindow()).toBe(asks);
    await ask();
    expect(isAsking()).toBe(asks);
  });
});

describe('the question', () => {
  const start = async () => {
    shown = await showInApplication(
      <Form guarded ref={capture}>
        <TextField caption="Name" />
      </Form>,
    );
    await enter('Eve');
  };

  it('is answered once for all that follows', async () => {
    await start();
    const first = await ask();
    await press('Stay');
    expect(first()).toBe(false);
    const second = await ask();
    await press('Leave');
    // The elements are worked out from left to right: the further `ask` gets true at once, as
    // "Leave" still holds until something new is entered.
    expect([second(), (await ask())(), holdsWindow()]).toEqual([true, true, false]);
    await enter('Ann');
    expect(holdsWindow()).toBe(true);
  });

  it('doesn’t come during a save, when only the window is held', async () => {
    await start();
    await save();
    // While the save runs the application lets go without a question, and just the window is held.
    expect([(await ask())(), holdsWindow()]).toEqual([true, true]);
    await succeed();
    expect(holdsWindow()).toBe(false);
  });

  it('stays for a hurried second press of the back button, and goes with a later one', async () => {
    await start();
    const first = await ask();
    // Asking again at once is answered with false, and the first question stays open.
    expect([(await ask())(), isAsking()]).toEqual([false, true]);
    const later = Date.now() + 1000;
    vi.spyOn(Date, 'now').mockImplementation(() => later);
    // A second later the same call closes the question, which also answers the first one with
    // false.
    expect([(await ask())(), isAsking(), first()]).toEqual([false, false, false]);
    vi.restoreAllMocks();
  });

  it('stands only once, however quickly it is closed and asked again', async () => {
    await start();
    await ask();
    const later = Date.now() + 1000;
    vi.spyOn(Date, 'now').mockImplementation(() => later);
    await act(async () => {
      void shown.app.askToLeave();
      void shown.app.askToLeave();
    });
    // `pass` measures with `performance.now`, so the clock of `Date.now` standing still doesn't
    // hold it up.
    await pass(600);
    await ask();
    expect(shown.app.getModals()).toHaveLength(1);
    vi.restoreAllMocks();
  });

  it('goes with the page that is pushed away behind it', async () => {
    await start();
    const answer = await ask();
    await shown.show(null);
    await pass();
    expect([isAsking(), answer(), holdsWindow()]).toEqual([false, false, false]);
  });
});

it('a dialog asks when it is closed by its cross or with Escape, not for its buttons, and tells when it is taken away', async () => {
  shown = await showInApplication(
    <Form guarded>
      <TextField caption="Behind" />
    </Form>,
  );
  const pushToast = vi.fn();
  Object.assign(shown.app, { pushToast });
  // Unsaved text in the page behind must not make the dialog ask: with its own field empty, Escape
  // closes it straight away.
  await type(getInput('Behind'), 'Eve');
  const open = async () => {
    await act(async () => {
      shown.app.pushModal(
        <GenericModal title="Card" buttons={[{ caption: 'Cancel' }]}>
          <Form guarded>
            <TextField caption="Name" />
          </Form>
        </GenericModal>,
      );
    });
    await pass();
  };
  const isOpen = () => document.body.textContent.includes('Card');
  await open();
  await pressKey('Escape', { key: 'Escape' });
  await pass();
  expect(isOpen()).toBe(false);

  await open();
  await enter('Eve');
  await press(document.querySelector('[data-testid=genericModalClose]')!);
  expect([isOpen(), isAsking()]).toEqual([true, true]);
  await press('Stay');
  expect(getInput('Name').value).toBe('Eve');
  await press(findByText('Cancel'));
  await pass(400);
  expect(isOpen()).toBe(false);
  expect(pushToast).not.toHaveBeenCalled();

  await open();
  await enter('Eve');
  // Nobody can be asked here, so the loss is told in a message. The mock has had no call before,
  // which makes this the single one.
  await act(async () => shown.app.popAllModals());
  await pass(400);
  expect(pushToast.mock.calls).toMatchObject([[{ message: 'What you had entered was not saved.' }]]);
});
