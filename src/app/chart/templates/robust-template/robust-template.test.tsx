/*
 * Mounts the template form with one question of radio options, presses an option, saves, and
 * checks both the option shown as chosen and the text handed to onSave.
 */
import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { RobustTemplate } from './robust-template';

/**
 * Covers the three shapes of an option: an empty output, none at all, and one that differs from
 * its label.
 */
const options = [{ label: 'None', output: '' }, { label: 'Mild' }, { label: 'Severe', output: 'with pain' }];

it.each([
  ['a choice without a text of its own goes into the note as it reads', undefined, 'Mild', 'Mild'],
  ['so does one whose text is empty', 'Mild', 'None', 'None'],
  ['a choice that is offered no more still shows, and stays in the note', 'Slight', undefined, 'Slight'],
])('%s', async (_name, response, pressed, chosen) => {
  const onSave = vi.fn();
  const { page, close } = await showInApplication(
    <RobustTemplate
      view={{
        is: 'template',
        basis: [],
        question: {},
        template: { id: 1, output: 'Swelling: {swelling}' },
        questions: [{ kind: 'radio-options', config: { name: 'swelling', required: 'yes', options } }],
        answers: [{ name: 'swelling', response }],
        entered: new Map(),
      }}
      onSave={onSave}
    />,
  );
  // Queried anew on each call, because the checked state changes after a press.
  const radios = () => [...page.querySelectorAll<HTMLElement>('[role=radio]')];
  const press = (radio?: HTMLElement | null) => act(async () => radio?.click());
  // Where `pressed` is undefined no radio matches and nothing is clicked, so the third case saves
  // the stored answer untouched.
  await press(radios().find((radio) => radio.textContent === pressed));
  const shown = radios().filter((radio) => radio.getAttribute('aria-checked') === 'true');
  expect(shown.map((radio) => radio.textContent)).toEqual([chosen]);
  await press(page.querySelector<HTMLElement>('[data-testid=saveChartTemplate]'));
  // Saving validates and renders the template asynchronously, so the call arrives later than the
  // click.
  await vi.waitFor(() => expect(onSave).toHaveBeenCalled());
  expect(onSave.mock.calls[0]?.[0].text).toBe(`Swelling: ${chosen}`);
  await close();
});
