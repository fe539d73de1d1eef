/*
 * Checks how a form collects, writes and validates the values of its fields, inner forms included,
 * and how it behaves on the page: focus, redrawing and the form element itself. `start` shows the
 * components and `capture` keeps the form for direct calls. Each test has to call `start`, because
 * the shared `shown` is closed after it.
 */
import { act } from 'react';
import { afterEach, beforeAll, describe, expect, it, vi } from 'vitest';
import { componentFactory } from '@/framework';
import { createResolvable, initializeCustomValidators } from '@/utils';
import { getInput, type } from '../fields/for-tests';
import { TextField } from '../fields/text-field/text-field';
import { pass, pressKey, showInApplication } from '../for-tests';
import { Form } from './form';

let shown: Awaited<ReturnType<typeof showInApplication>>;
let form: Form;
const capture = (component: Form | null) => {
  if (component) form = component;
};
const start = async (...args: Parameters<typeof showInApplication>) => {
  shown = await showInApplication(...args);
};
beforeAll(initializeCustomValidators);
afterEach(() => shown.close());

/**
 * Turns a rejection into a returned value, so a test can look at the error. Undefined means that
 * nothing was rejected, which for a silent look doesn't mean that the fields are valid.
 */
const validate = async (silent?: boolean) => {
  let failure: unknown;
  await act(async () => {
    failure = await form.validate(silent).catch((error) => error);
  });
  return failure as Awaited<ReturnType<Form['validate']>> & { errors: readonly { message: string }[] };
};

it('collects texts trimmed under nested names, and writes only what it is given', async () => {
  // A point in a name makes a nested object, while one after a backslash belongs to the name: "2.5
  // mg" stays a single key. The last field has neither name nor caption, so its value is left out.
  await start(
    <Form ref={capture}>
      <TextField field="first_name" />
      <TextField field="address.city" value="Oslo" />
      <TextField field={'2\\.5 mg'} value="x" />
      <Form field="guardian">
        <TextField field="name" value="Eve" />
      </Form>
      <TextField value="nameless" />
    </Form>,
  );
  await type(shown.page.querySelector('input')!, '  Ann ');
  expect(form.value()).toEqual({
    first_name: 'Ann',
    address: { city: 'Oslo' },
    '2.5 mg': 'x',
    guardian: { name: 'Eve' },
  });
  // `first_name` isn't among the data and keeps "Ann"; the null for the city is written and
  // empties it.
  await act(async () => void form.value({ address: { city: null }, guardian: { name: 'Ida' } }));
  expect(form.value()).toMatchObject({
    first_name: 'Ann',
    address: { city: null },
    guardian: { name: 'Ida' },
  });
  await act(async () => form.clear());
  expect(form.value()).toMatchObject({ first_name: null, guardian: { name: null } });
});

describe('what is wrong', () => {
  // Without a `field`, the name comes from the caption: "First name" is collected as `first_name`.
  const fields = ['First name', 'Last name', 'City'].map((caption) => (
    <TextField key={caption} caption={caption} validate="required" />
  ));

  it('is one sentence for several fields, and gone with the last of them', async () => {
    const close = vi.fn();
    const Page = componentFactory(
      'Page',
      ({ Parent }) =>
        class Page extends Parent {
          /**
           * Takes the place of showing the message. The function returned is what closes it, so
           * the test can see when that happens.
           */
          override showValidationError() {
            return close;
          }
          override render() {
            return <Form ref={this.setFormReference}>{fields}</Form>;
          }
        },
    );
    let page!: InstanceType<typeof Page>;
    await start(
      <Page
        ref={(component) => {
          if (component) page = component;
        }}
      />,
    );
    vi.spyOn(console, 'log').mockImplementation(() => {});
    await act(async () => {
      await expect(page.getFormData()).rejects.toMatchObject({
        type: 'Validation',
        message: 'Required information is missing. Please fill out all required fields.',
      });
    });
    // Leaves "Last name" empty, so the message has to stay for now.
    for (const caption of ['City', 'First name']) await type(getInput(caption), 'x');
    await pass();
    expect(close).not.toHaveBeenCalled();
    await type(getInput('Last name'), 'x');
    await pass();
    expect(close).toHaveBeenCalledOnce();
    await expect(page.getFormData()).resolves.toEqual({ first_name: 'x', last_name: 'x', city: 'x' });
  });

  it('is the first thing alone where that is wanted', async () => {
    await start(
      <Form ref={capture} showFirstError>
        {fields}
      </Form>,
    );
    expect((await validate()).errors).toMatchObject([{ message: 'First name required' }]);
    // Two fields are still empty after this, yet just the next one may be reported.
    await type(getInput('First name'), 'x');
    expect((await validate()).errors).toMatchObject([{ message: 'Last name required' }]);
  });

  it('is brought into sight, within an inner form, too', async () => {
    const seen: string[] = [];
    // Notes the label of the input inside each element that is scrolled to. It can't be an arrow
    // function, as `this` has to be that element.
    Element.prototype.scrollIntoView = function () {
      seen.push(this.querySelector('input')!.getAttribute('aria-label')!);
    };
    await start(
      <Form ref={capture}>
        <TextField caption="Email" value="ann@host.test" validate="required" />
        <Form field="guardian">
          <TextField caption="Phone" />
          {fields}
        </Form>
        <TextField caption="Notes" validate="required" />
      </Form>,
    );
    await validate(true);
    expect(seen).toEqual([]);
    // "Email" is filled and "Phone" may be empty, so the first faulty field is in the inner form,
    // ahead of "Notes".
    await validate();
    expect(seen).toEqual(['First name']);
    // Removes the recorder from the shared prototype, so later tests don't run into it.
    Reflect.deleteProperty(Element.prototype, 'scrollIntoView');
  });

  it('is known afterwards, also when it was looked for in silence', async () => {
    await start(
      <Form ref={capture}>
        <TextField field="email" validate="required,email" value="ann@host.test" />
        <TextField field="address.city" validate="required" />
        <TextField field="comment" />
        <Form field="guardian">
          <TextField field="name" validate="required" />
        </Form>
      </Form>,
    );
    // Before the first look nothing counts as valid, not even the email that will pass.
    expect([form.isValidField('email'), form.allFieldsAreValid()]).toEqual([false, false]);
    // A silent look doesn't reject although two required fields are empty; its findings are read
    // from the form afterwards.
    expect(await validate(true)).toBeUndefined();
    expect(shown.page.textContent).not.toContain('required');
    const names = ['email', 'address.city', 'comment', 'guardian', 'other'];
    // "guardian" fails for the empty name within it, and "other" because there is no such field.
    // The method is handed over on its own, so it has to stay bound to the form.
    expect(names.map(form.isValidField)).toEqual([true, false, true, false, false]);
    // Leaving out "address" covers "address.city", but the inner form still fails until it is left
    // out as well.
    expect(form.allFieldsAreValidExcept(['address'])).toBe(false);
    expect(form.allFieldsAreValidExcept(['address', 'guardian'])).toBe(true);
  });

  it('is told by the last look, also when an earlier one takes longer', async () => {
    const slow = createResolvable<void>();
    const check = async (value: unknown) => {
      if (value === 'a') await slow;
      return value === 'ab' ? null : { type: 'error' as const, message: 'Too short' };
    };
    await start(
      <Form ref={capture}>
        <TextField field="name" caption="Name" value="a" validate={check} />
      </Form>,
    );
    // Not waited for: the check of "a" hangs until `slow` is resolved. By then "ab" has passed,
    // and the late "Too short" must not replace that result.
    const earlier = form.validate(true);
    await type(getInput('Name'), 'ab');
    await validate(true);
    slow.resolve();
    await earlier;
    expect(form.allFieldsAreValid()).toBe(true);
  });
});

it('keeps what was typed when fields before it come and go', async () => {
  const show = (hidden: boolean) => (
    <Form>
      <TextField caption="Smoker" hidden={hidden} />
      {!hidden && <TextField caption="Packs a day" />}
      <TextField caption="Notes" />
    </Form>
  );
  await start(show(true));
  await type(getInput('Notes'), 'Cough');
  // Drawn into the same root, so this is an update. "Notes" moves behind two other fields and must
  // remain the same component to keep its text.
  await shown.show(show(false));
  expect(getInput('Notes').value).toBe('Cough');
});

it('moves the focus among its fields on a phone, those of inner forms too', async () => {
  await start(
    <>
      <TextField caption="Outside" />
      <Form>
        <TextField caption="A" />
        <TextField caption="B" disabled />
        <Form field="inner">
          <TextField caption="C" />
        </Form>
        <TextField caption="D" />
      </Form>
    </>,
  );
  await act(async () => getInput('A').focus());
  const seen: (string | null)[] = [];
  // From "A" the focus skips the disabled "B", enters the inner form at "C", goes on to "D" and
  // returns to "A"; it never gets to "Outside".
  for (let count = 0; count < 3; count += 1) {
    await pressKey('Enter');
    await pass(50);
    seen.push(document.activeElement!.ariaLabel ?? document.activeElement!.getAttribute('aria-label'));
  }
  expect(seen).toEqual(['C', 'D', 'A']);
});

it('is a real form that never leaves the page, and holds no other one', async () => {
  await start(
    <Form>
      <Form />
    </Form>,
  );
  // HTML allows no form within a form, so the inner one has to be drawn as another element.
  const elements = shown.page.querySelectorAll('form');
  expect(elements).toHaveLength(1);
  // Has to be cancelable, or `defaultPrevented` would stay false whatever the form does.
  const event = new Event('submit', { cancelable: true });
  elements[0]!.dispatchEvent(event);
  expect(event.defaultPrevented).toBe(true);
});
