/*
 * Drives fields in a running application: a test starts one, types, focuses or presses keys, and
 * then looks at the page, the reported events and the field that capture holds. The variables
 * shown and field are shared by all tests and set anew as each one starts. Since afterEach closes
 * whatever shown holds, a test that closes its application itself has to start another before it
 * ends.
 */
import { act } from 'react';
import { afterEach, beforeAll, describe, expect, it, vi } from 'vitest';
import type { Component } from '@/framework';
import { initializeCustomValidators, type ValidationFailure } from '@/utils';
import { standIn } from '@/utils/for-tests';
import { Button } from '../../button/button';
import { pass, pressKey, showInApplication } from '../../for-tests';
import { blur, focus, getInput, type } from '../for-tests';
import { TextField } from '../text-field/text-field';
import { Field } from './field';

let shown: Awaited<ReturnType<typeof showInApplication>>;
let field: TextField;
/**
 * React calls a ref with null when the component goes; skipping that keeps the last field at hand,
 * and the type free of null.
 */
const capture = (component: TextField | null) => {
  if (component) field = component;
};
const start = async (...args: Parameters<typeof showInApplication>) => {
  shown = await showInApplication(...args);
};
// Runs before the tests because several of them name a validator in text, such as "required".
beforeAll(initializeCustomValidators);
afterEach(() => shown.close());

/** The analytics events that arrive from now on. */
function watchEvents() {
  // Call this after start: it replaces getAPI on the application that is shown, so what was
  // reported while mounting is not in the list.
  const events: Record<string, unknown>[] = [];
  const api = { analyticsAPI: { event: (event: Record<string, unknown>) => events.push(event) } };
  shown.app.getAPI = () => standIn(api);
  // Taking the events out with splice means that each call answers only what came since the one
  // before.
  return { events, actions: () => events.splice(0).map(({ action }) => action) };
}

describe('the value', () => {
  it('tells its owner each write once, and as a change only what was typed', async () => {
    const calls: unknown[] = [];
    const props = {
      ref: capture,
      caption: 'Name',
      onChange: (value: unknown, _event: unknown, from: unknown) =>
        calls.push(['change', value, from === field]),
      onValueChange: (value: unknown, byPerson: boolean) => calls.push(['value', value, byPerson]),
    };
    const seen = () => calls.splice(0);
    await start(<TextField {...props} value=" Ann " />);
    // The blanks are gone because the first value also passes through the formatter and back. No
    // 'change' comes with it, as nobody typed.
    expect(seen()).toEqual([['value', 'Ann', false]]);
    await shown.show(<TextField {...props} value="Eve" />);
    expect(seen()).toEqual([['value', 'Eve', false]]);
    await type(getInput('Name'), 'Eve ');
    // The blank at the end stays while typing, unlike those of " Ann "; otherwise a second word
    // could not be begun.
    expect(seen()).toEqual([
      ['change', 'Eve ', true],
      ['value', 'Eve ', true],
    ]);
    await shown.show(<TextField {...props} />);
    // A value that its owner takes away is written as null, so it does not linger in the input.
    expect(seen()).toEqual([['value', null, false]]);
    expect(getInput('Name').value).toBe('');
  });

  it('keeps what is typed while its owner still gives back what was typed before', async () => {
    await start(<TextField caption="Name" value="" />);
    const input = getInput('Name');
    await type(input, 'A');
    await type(input, 'An');
    // The owner is one step behind here: writing its "A" would take away the letter that was typed
    // after it.
    await shown.show(<TextField caption="Name" value="A" />);
    expect(input.value).toBe('An');
    await type(input, 'Ann');
    await shown.show(<TextField caption="Name" value="An" />);
    await shown.show(<TextField caption="Name" value="Ann" />);
    expect(input.value).toBe('Ann');
    // By now the owner has caught up with "Ann", so an empty text is a real change and has to
    // arrive.
    await shown.show(<TextField caption="Name" value="" />);
    expect(input.value).toBe('');
  });

  it('stays empty when it was cleared, whatever its default and however often the store changes', async () => {
    await start(<TextField ref={capture} caption="Name" defaultValue="Ann" />);
    expect(field.value()).toBe('Ann');
    await act(async () => field.clearValue());
    const { actions, dispatch, finalizeDispatch } = shown.app.getStore()!;
    // Were the default read again with each change of the store, "Ann" would come back here.
    dispatch(actions.updateUIIntentParams({ a: 1 }));
    await finalizeDispatch();
    await pass();
    expect(field.value()).toBeNull();
  });

  it('counts nothing, blanks and zeros as no value', async () => {
    await start(<Field ref={capture} field="x" />);
    for (const value of [null, 0, '0.00', '  ', false, []]) {
      await act(async () => void field.value(value));
      // The second argument names the value in the failure message, since one line checks all six.
      expect(field.hasValue(), JSON.stringify(value)).toBe(false);
    }
    for (const value of ['a', 5, true]) {
      await act(async () => void field.value(value));
      expect(field.hasValue()).toBe(true);
    }
  });

  it('has its name from its caption unless it is given one', async () => {
    const names: unknown[] = [];
    const collect = (component: Field | null) => {
      if (component) names.push(component.getFieldName());
    };
    await start(
      <>
        <Field ref={collect} caption="Date of birth" />
        <Field ref={collect} caption="Teléfono" field="phone" />
        <Field ref={collect} />
      </>,
    );
    // The second caption alone would have given tel_fono, because \W also matches é; the given
    // name wins. The third field has neither, and so no name.
    expect(names).toEqual(['date_of_birth', 'phone', undefined]);
  });
});

describe('what is wrong', () => {
  it('shows until the value is right, is reported short, and can be silent', async () => {
    await start(<TextField ref={capture} caption="Name" validate={`required(message:${'x'.repeat(300)})`} />);
    const { events, actions } = watchEvents();
    const validate = async (silent?: boolean) => {
      let result: unknown;
      await act(async () => {
        // The rejection is turned into a plain result, so that its error and promise can be
        // compared.
        result = await field.validate('', {}, silent).catch((failure) => failure);
      });
      return result as ValidationFailure;
    };

    // Silent still rejects, but without a promise to wait for, a text on the page or an event.
    expect(await validate(true)).toMatchObject({ error: { type: 'error' }, promise: undefined });
    expect([shown.page.textContent!.includes('xxx'), actions()]).toEqual([false, []]);

    const first = await validate();
    const second = await validate();
    await pass();
    expect(shown.page.textContent).toContain('x'.repeat(300));
    // The page shows all 300 letters of the message, while each event carries the first 255.
    expect(events.map(({ value }) => String(value).length)).toEqual([255, 255]);
    const settled = vi.fn();
    first.promise!.then(() => settled('first'));
    second.promise!.then(() => settled('second'));
    await type(getInput('Name'), 'A');
    // A field holds one pending promise. The second failure has taken the place of the first, so
    // typing resolves the second.
    expect(settled.mock.calls).toEqual([['second']]);
    expect(shown.page.textContent).not.toContain('xxx');
  });

  it('is not looked for where it can not be mended', async () => {
    const check = async (props: object) => {
      await start(<TextField ref={capture} caption="Name" validate="required" {...props} />);
      let answer: unknown;
      await act(async () => {
        answer = await field.validate(null).catch(() => 'wrong');
      });
      await shown.close();
      return answer;
    };
    expect(await check({})).toBe('wrong');
    // Being disabled is not enough to skip the check; it takes skipValidationIfDisabled as well.
    expect(await check({ disabled: true })).toBe('wrong');
    expect(await check({ disabled: true, skipValidationIfDisabled: true })).toBeUndefined();
    expect(await check({ hidden: true })).toBeUndefined();
    // Here the validator does run and fail, but validate() swallows the failure and answers
    // undefined.
    expect(await check({ validateSilently: true })).toBeUndefined();
    // Each check has closed its own application, and afterEach needs one to close.
    await start();
  });

  it('lets go of who waits for it when the field goes away', async () => {
    await start(<TextField ref={capture} caption="Name" />);
    let promise!: Promise<void>;
    await act(async () => {
      // The promise is kept outside and not returned, because act would then wait for an error
      // that nobody clears.
      promise = field.setError('Wrong');
      return undefined;
    });
    await shown.show(null);
    await expect(promise).resolves.toBeUndefined();
  });
});

describe('focus', () => {
  it('fills an empty field once, and reports what happened', async () => {
    await start(<TextField ref={capture} caption="Country" initialValue="US" />);
    const { actions } = watchEvents();
    const input = getInput('Country');
    await focus(input);
    expect(field.value()).toBe('US');
    await blur(input);
    // 'changed' appears because the field remembers the empty value from before "US" was filled
    // in.
    expect(actions()).toEqual(['focussed', 'changed', 'blurred']);
    await act(async () => field.clearValue());
    await focus(input);
    await blur(input);
    // The second focus does not fill the field again, so a person can leave it empty.
    expect(field.value()).toBeNull();
    expect(actions()).toEqual(['focussed', 'blurred']);
  });

  it('puts the caret behind the words that it brings, wherever the press was', async () => {
    await start(<TextField ref={capture} caption="Country" initialValue="US" />);
    const input = getInput('Country');
    await act(async () => {
      input.focus();
      // Puts the caret after the "U", as a press amid the text would; the field's delayed step
      // then moves it to 2.
      input.setSelectionRange(1, 1);
    });
    await pass();
    expect([input.value, input.selectionStart]).toEqual(['US', 2]);
  });

  it('stays with a field that is left and entered again at once', async () => {
    await start(<TextField ref={capture} caption="Name" />);
    const input = getInput('Name');
    await focus(input);
    await act(async () => input.blur());
    await focus(input);
    // Waits longer than the 25 milliseconds of the blur's delay. Had the old blur still run, the
    // field would no longer count as focussed and the blank typed next would be at risk.
    await pass(50);
    await type(input, 'Ann ');
    expect(input.value).toBe('Ann ');
  });

  it('goes to the next field with Enter, or the button is pressed that the field names', async () => {
    const onPress = vi.fn();
    await start(
      <>
        <TextField caption="Email" onSubmitEditing={() => undefined} />
        <TextField caption="Password" actionable="signIn" />
        <TextField caption="Code" actionable="nothing" />
        <Button eventID="signIn" caption="Sign in" onPress={onPress} />
      </>,
      { view: 'desktop' },
    );
    await focus(getInput('Email'));
    // The handler answers undefined and not false, so Enter still moves on.
    await pressKey('Enter');
    expect(document.activeElement).toBe(getInput('Password'));
    await pressKey('Enter');
    expect(onPress).toHaveBeenCalledOnce();
    expect(document.activeElement).toBe(document.body);
    await focus(getInput('Code'));
    await pressKey('Enter');
    // No button has the name "nothing", so the focus stays where it was.
    expect(document.activeElement).toBe(getInput('Code'));
  });
});

it('reads its options from lists and maps of texts and records', async () => {
  // The id 0 makes sure that a falsy value is kept and not replaced by the option's key.
  const male = { label: 'Male', id: 0 };
  const cases: [object, unknown[][]][] = [
    [
      { options: { F: 'Female', M: 'Male' } },
      [
        ['F', 'Female'],
        ['M', 'Male'],
      ],
    ],
    [
      { options: ['a', 'b', 'c'] },
      [
        ['a', 'a'],
        ['b', 'b'],
      ],
    ],
    [{ options: () => [male, null], displayField: 'label', valueField: 'id' }, [[0, 'Male'], [null]]],
    [{ options: { x: { caption: 'X' } } }, [['x', 'X']]],
  ];
  for (const [props, expected] of cases) {
    await start(<Field ref={capture} {...props} />);
    const options = field.iterateOptions(({ value, caption }) => [value, caption], 2);
    // A missing option comes back as null; wrapping it lets it stand beside the pairs in the
    // expected lists.
    expect(options.map((option) => option ?? [null])).toEqual(expected);
    await shown.close();
  }
  await start(<Field ref={capture} {...cases[2]![0]} />);
  // Values are compared strictly, so the text '0' does not find the option whose id is the number
  // 0.
  expect([field.getOption(0), field.getOption('0')]).toEqual([male, undefined]);
});

it('takes what a developer has set up for the page', async () => {
  await start();
  const data: Record<string, unknown> = {
    'pageData.enrollment/Registration.email': 'a@b.test',
    'pageData.Login.email': 'c@d.test',
  };
  Object.assign(shown.app, { getDeveloperSessionProp: (key: string) => data[key] });
  const Page = standIn<Component>({ props: { routeInfo: { flow: 'enrollment', page: 'Registration' } } });
  const values: unknown[] = [];
  class PageField extends Field {
    override getParentPage() {
      return Page;
    }
  }
  const collect = (component: Field | null) => {
    if (component) values.push(component.value());
  };
  await shown.show(
    <>
      <PageField ref={collect} field="email" />
      <PageField ref={collect} field="email" pageDataSource="auth / Login" />
      <PageField ref={collect} field="email" defaultValue="own" />
    </>,
  );
  // The first key is found with its flow. For the second, auth/Login has no entry, so the key
  // without the flow answers. A default of the field's own comes before both.
  expect(values).toEqual(['a@b.test', 'c@d.test', 'own']);
});
