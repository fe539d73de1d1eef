/*
 * Checks what a form lets through while its page saves, and what counts as changed afterwards. The
 * save action hands out a promise that stays pending until a test settles it, so the test decides
 * how long a save lasts and how it ends. The page and the pending answers are shared variables, so
 * a test must open the page before it reads or saves anything.
 */
import { act } from 'react';
import { afterEach, expect, it } from 'vitest';
import { componentFactory } from '@/framework';
import { createResolvable, type Resolvable } from '@/utils';
import { CheckBoxField } from '../fields/check-box-field/check-box-field';
import { getInput, type } from '../fields/for-tests';
import { TextField } from '../fields/text-field/text-field';
import { pass, press, showInApplication } from '../for-tests';
import { Slate } from '../slate/slate';
import { Form } from './form';

let shown: Awaited<ReturnType<typeof showInApplication>>;
let page: PatientPage;
let answers: Resolvable<void>[] = [];
afterEach(async () => {
  answers = [];
  await shown.close();
});

/** Saves a form in two steps. */
const PatientPage = componentFactory(
  'PatientPage',
  ({ Parent }) =>
    class PatientPage extends Parent {
      saveAction() {
        const answer = createResolvable<void>();
        answers.push(answer);
        return answer;
      }

      onSave() {
        // One `save` spans both runs, so the form has to stay locked in the gap between the first
        // answer and the second call.
        return this.save(async () => {
          await this.runDataAction('save');
          await this.runDataAction('save');
        });
      }

      override render() {
        return super.render(
          <Form guarded ref={this.setFormReference}>
            <TextField caption="Name" value="Ann" />
            <CheckBoxField caption="Agreed" captionInteractable />
          </Form>,
        );
      }
    },
  { parent: Slate },
);
type PatientPage = InstanceType<typeof PatientPage>;

const open = async () => {
  shown = await showInApplication(
    <PatientPage
      ref={(component) => {
        if (component) page = component;
      }}
    />,
  );
  Object.assign(shown.app, { pushToast: () => undefined });
};
const read = () => page.getFormData(false);

it('a form that is being saved can be read and keeps the focus, but nothing in it changes until it is saved', async () => {
  await open();
  await type(getInput('Name'), 'Eve');
  // The promise is dropped on purpose: waiting for it here would never end, as the loop below
  // settles the answers.
  await act(async () => void page.onSave());
  for (const step of [0, 1]) {
    expect(getInput('Name')).toMatchObject({ readOnly: true, disabled: false });
    expect(document.activeElement).toBe(getInput('Name'));
    await press('Agreed');
    await type(getInput('Name'), 'Bob');
    expect(await read()).toEqual({ name: 'Eve', agreed: null });
    await act(async () => answers[step]!.resolve());
    await pass();
  }
  await pass(80);
  expect(getInput('Name').readOnly).toBe(false);
  await type(getInput('Name'), 'Bob');
  await press('Agreed');
  expect(await read()).toEqual({ name: 'Bob', agreed: true });
});

it('a form that was not handed in stays open while its page waits', async () => {
  await open();
  await act(async () => void page.runDataAction('save'));
  await type(getInput('Name'), 'Eve');
  expect(await read()).toMatchObject({ name: 'Eve' });
});

it('after a save that has failed, and may have arrived, a change back is sent, too', async () => {
  await open();
  // The record says `agreed: true` while the untouched box reads null, yet the first check expects
  // no change.
  const getChanges = async () => page.getChangedData(await read(), { name: 'Ann', agreed: true });
  const save = async (text: string, end: (answer: Resolvable<void>) => void) => {
    await type(getInput('Name'), text);
    await act(async () => void page.save(() => page.runDataAction('save')).catch(() => {}));
    await act(async () => end(answers.at(-1)!));
  };
  expect(await getChanges()).toEqual({});
  await save('Eve', (answer) => answer.reject(new Error('No answer')));
  await type(getInput('Name'), 'Ann');
  // 'Ann' is what the record holds, but the failed save left the field unanswered. Its given value
  // is then NaN, which equals nothing typed, so the name is sent again.
  expect(await getChanges()).toEqual({ name: 'Ann' });
  await save('Ann', (answer) => answer.resolve());
  expect(await getChanges()).toEqual({});
});
