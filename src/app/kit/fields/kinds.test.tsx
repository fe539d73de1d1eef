/*
 * Mounts the field kinds, alone or in a `Form`, drives them as a user would, and compares the text
 * on screen with the value that the field or form reports. `start` puts the mounted application in
 * `shown`, which the tests query and `afterEach` closes. Because `shown` holds only the latest
 * mount, a test that mounts repeatedly closes each application before it starts the next. Typing
 * rules and password rules are kept as tables, so a new case is usually a new row.
 */
import { act, type ComponentType, cloneElement } from 'react';
import { afterEach, beforeAll, describe, expect, it, vi } from 'vitest';
import { initializeCustomFormatters, initializeCustomValidators } from '@/utils';
import { findByText, pass, press, showInApplication } from '../for-tests';
import { Form } from '../form/form';
import { CheckBoxField } from './check-box-field/check-box-field';
import { EmailField } from './email-field/email-field';
import { blur, focus, getInput, type } from './for-tests';
import { MoneyField } from './money-field/money-field';
import { NumberField } from './number-field/number-field';
import { PasswordField } from './password-field/password-field';
import { checkPasswordRules } from './password-field/password-rules';
import { PhoneField } from './phone-field/phone-field';
import { RatingField } from './rating-field/rating-field';
import { SwitchField } from './switch-field/switch-field';
import { TextField } from './text-field/text-field';
import { YesNoField } from './yes-no-field/yes-no-field';

let shown: Awaited<ReturnType<typeof showInApplication>>;
let form: Form;
/**
 * React calls a ref with null on unmount. Skipping null keeps `form` on the last form that was
 * mounted.
 */
const captureForm = (component: Form | null) => {
  if (component) form = component;
};
const start = async (...args: Parameters<typeof showInApplication>) => {
  shown = await showInApplication(...args);
};
beforeAll(() => {
  initializeCustomValidators();
  initializeCustomFormatters();
});
afterEach(() => shown.close());

it.each(['(800) 555-0100 ext. 20', '+18005550100'])(
  'a telephone number that is stored as %s stands in its field without what isn’t part of it',
  async (stored) => {
    await start(
      <Form ref={captureForm}>
        <PhoneField caption="Phone" field="phone" value={stored} />
      </Form>,
    );
    // The country code and the extension go: '+18005550100' leaves ten digits, shown with dashes
    // but held in the form without them.
    expect([getInput('Phone').value, form.value()]).toEqual(['800-555-0100', { phone: '8005550100' }]);
  },
);

it('a telephone number of more than ten digits on file can be typed anew to its end', async () => {
  await start(<PhoneField caption="Phone" value="525512345678" />);
  await type(getInput('Phone'), '525-512-3456');
  await blur(getInput('Phone'));
  // The DOM reports -1 for an input without a maxlength attribute, so no limit is left over from
  // the twelve digits on file.
  expect(getInput('Phone').maxLength).toBe(-1);
});

it('a pasted telephone number that is longer than its field is kept whole', async () => {
  await start(
    <Form ref={captureForm}>
      <PhoneField caption="Phone" field="phone" value="8005550100" />
    </Form>,
  );
  const clipboardData = { getData: () => '+49 1512 3456789' };
  // A plain Event has no clipboard, so a stub with `getData` is attached to it. `cancelable` lets
  // a paste handler prevent the default insertion.
  const paste = Object.assign(new Event('paste', { cancelable: true }), { clipboardData });
  await act(async () => getInput('Phone').dispatchEvent(paste));
  // All thirteen digits survive. The plus sign stays on screen but is not part of the form's
  // value.
  expect([getInput('Phone').value, form.value()]).toEqual(['+4915123456789', { phone: '4915123456789' }]);
});

describe('typed texts', () => {
  // `typed` is the whole text of the input, not what is added to it: after '1.000' has become
  // '1000', the step '1.125' gives '1.125' and not a longer number.
  type Step = [typed: string, shown: string, value: unknown];
  // The last entry of a case is the text after the field is left. For numbers, '1.2.3' keeps its
  // last point and gives '12.3', '12.345' is cut to '12.34' rather than rounded, and 155 is held
  // at a `maxValue` of 99. Without decimal places the point is dropped, so '1.5' gives '15'. With
  // three, '1.000' counts as a thousand while '1.125' stays a fraction.
  const cases: [ComponentType<Record<string, unknown>>, object, Step[], string][] = [
    [
      PhoneField,
      {},
      [
        ['1', '1', '1'],
        ['15', '5', '5'],
        ['5551', '555-1', '5551'],
        ['555-1234567', '555-123-4567', '5551234567'],
      ],
      '555-123-4567',
    ],
    [
      PhoneField,
      {},
      [
        ['+', '+', ''],
        ['+52 55 1234 5678', '+525512345678', '525512345678'],
      ],
      '+525512345678',
    ],
    [PhoneField, {}, [['+', '+', '']], ''],
    [MoneyField, {}, [['12.5', '12.5', '12.5']], '$12.50'],
    [
      NumberField,
      { decimalPlaces: 2 },
      [
        ['.', '0.', '0.'],
        ['1.2.3', '12.3', '12.3'],
        ['12.345', '12.34', '12.34'],
        ['2.50', '2.50', '2.50'],
      ],
      '2.5',
    ],
    [
      NumberField,
      { decimalPlaces: 0, maxValue: 99 },
      [
        ['1.5', '15', '15'],
        ['155', '99', '99'],
      ],
      '99',
    ],
    [
      NumberField,
      { decimalPlaces: 0 },
      [
        ['5', '5', '5'],
        ['', '', ''],
      ],
      '',
    ],
    [
      NumberField,
      { decimalPlaces: 3 },
      [
        ['0,125', '0.125', '0.125'],
        ['1,', '1.', '1.'],
        ['1.0', '1.0', '1.0'],
        ['1.00', '1.00', '1.00'],
        ['1.000', '1000', '1000'],
        ['1.125', '1.125', '1.125'],
        ['20,5', '20.5', '20.5'],
      ],
      '20.5',
    ],
    [
      NumberField,
      { decimalPlaces: 2 },
      [
        ['1/', '1/', '1/'],
        ['1/2', '1/2', '1/2'],
        ['1-2', '1-2', '1-2'],
      ],
      '1-2',
    ],
    [NumberField, {}, [['a few', 'a few', 'a few']], 'a few'],
  ];
  it.each(cases)('%o %j', async (Kind, props, steps, afterwards) => {
    let field!: TextField;
    const capture = (component: TextField | null) => {
      if (component) field = component;
    };
    await start(<Kind ref={capture} caption="X" {...props} />);
    const input = getInput('X');
    // The steps share one input, so their order matters: each one starts from the text that the
    // step before it left.
    for (const [typed, text, value] of steps) {
      await type(input, typed);
      expect([input.value, field.value()]).toEqual([text, value]);
    }
    // Final formatting waits for this blur: '12.5' becomes '$12.50', '2.50' becomes '2.5', and a
    // lone '+' is cleared.
    await blur(input);
    expect(input.value).toBe(afterwards);
  });

  it('count cents exactly, and show their amount for typing', async () => {
    let field!: TextField;
    await start(
      <MoneyField
        caption="Price"
        scalar={100}
        value={1999}
        ref={(component) => {
          if (component) field = component;
        }}
      />,
    );
    // With a `scalar` of 100 the field shows 1999 / 100 with a currency sign, while `value()`
    // stays in cents.
    expect([getInput('Price').value, field.value()]).toEqual(['$19.99', 1999]);
    await focus(getInput('Price'));
    expect(getInput('Price').value).toBe('19.99');
    await blur(getInput('Price'));
    // A visit without an edit must return exactly 1999. Plain floating point would not: 19.99 *
    // 100 gives 1998.9999999999998.
    expect([getInput('Price').value, field.value()]).toEqual(['$19.99', 1999]);
    await type(getInput('Price'), '20.5');
    await blur(getInput('Price'));
    expect([getInput('Price').value, field.value()]).toEqual(['$20.50', 2050]);
  });

  // `decimalPlaces` limits typing, not a given value: '0.5' survives with 0 places, although a
  // typed '1.5' would turn into '15'. Only the empty fraction of '30.0' goes.
  it.each([
    ['30.0', 0, '30'],
    ['0.5', 0, '0.5'],
    ['0.125', 2, '0.125'],
  ])('a given %s keeps its amount with %i decimal places', async (value, decimalPlaces, kept) => {
    await start(
      <Form ref={captureForm}>
        <NumberField caption="Dose" value={value} decimalPlaces={decimalPlaces} />
      </Form>,
    );
    await focus(getInput('Dose'));
    await blur(getInput('Dose'));
    // The field has no `field` prop, so the form files its value under a name taken from the
    // caption, `dose`.
    expect([getInput('Dose').value, form.value().dose]).toEqual([kept, kept]);
  });
});

it('has names and addresses as they are typed, and lets a phone correct only words', async () => {
  await start(
    <>
      <TextField field="last_name" />
      <TextField field="address.city" />
      <TextField field="reason" />
      <TextField field="tell_us_more" multiline />
    </>,
  );
  // Both tags are queried to include the multiline field. The results come in document order,
  // which is what pairs them with the expected list.
  const inputs = [...shown.page.querySelectorAll('input, textarea')];
  expect(inputs.map((input) => input.getAttribute('autocorrect'))).toEqual(['off', 'off', 'on', 'on']);
});

it('asks for the right keyboard and autofill', async () => {
  await start(
    <>
      <EmailField />
      <PhoneField />
      <MoneyField caption="Price" />
      <NumberField caption="Tablets" decimalPlaces={0} />
      <PasswordField caption="Old" skipRulesValidation />
      <PasswordField caption="New" report />
      <PasswordField caption="Again" validate="required,password(matchAgainst:password)" />
    </>,
  );
  // Joining turns each input into one line, where an attribute that is not set leaves a gap
  // between commas. The name falls back to the caption for 'Price' and 'Tablets', and 0 decimal
  // places ask for the numeric keyboard instead of the decimal one. The password inputs share a
  // name, so only their last entry tells the old password from a new one.
  const inputs = [...shown.page.querySelectorAll('input')].map((input) =>
    [input.name, input.type, input.inputMode, input.autocomplete].join(),
  );
  expect(inputs).toEqual([
    'email_address,email,,email',
    'tel,tel,,tel-national',
    'price,text,decimal,',
    'tablets,text,numeric,',
    'current-password,password,,current-password',
    'current-password,password,,new-password',
    'current-password,password,,new-password',
  ]);
});

describe('passwords', () => {
  // Umlauts count towards the length but satisfy none of the letter rules, nor the one for special
  // characters. A space does count as special: 'Abcd1 x' fails only for its seven characters. Null
  // misses every rule.
  it.each([
    ['Abcdef1!', ''],
    ['Abcdef12', 'min_one_special_char'],
    ['Abcd1 x', 'min_eight_characters'],
    ['ÄÖÜäöü12', 'min_one_uppercase_letter min_one_lowercase_letter min_one_special_char'],
    [
      null,
      'min_eight_characters min_one_number min_one_uppercase_letter min_one_lowercase_letter min_one_special_char',
    ],
  ])('%s misses %s', (password, missed) => {
    const results = checkPasswordRules(password).filter(({ valid }) => !valid);
    expect(results.map(({ langTerm }) => langTerm).join(' ')).toBe(missed);
  });

  it('meet their spec, then the rules, unless they exist already', async () => {
    // Mounts a form with one password, returns the first error message or an empty text, and
    // closes the application so that the next call starts afresh.
    const check = async (props: object, value: string) => {
      await start(
        <Form ref={captureForm}>
          <PasswordField field="x" value={value} {...props} />
        </Form>,
      );
      let message = '';
      await act(async () => {
        await form.validate().catch(({ errors }) => {
          message = errors[0].message;
        });
      });
      await shown.close();
      return message;
    };
    expect(await check({ validate: 'required', skipRulesValidation: true }, '')).toBe('Password required');
    expect(await check({ validate: 'required', skipRulesValidation: true }, 'short')).toBe('');
    // 'short' breaks the rules as well, but the mismatch is reported because the spec is checked
    // first. The form has no field `y` to match.
    expect(await check({ validate: 'password(matchAgainst:y)' }, 'short')).toBe('Passwords must match');
    expect(await check({ validate: 'required' }, 'short')).toBe('Invalid Password');
    expect(await check({ report: true }, 'short')).toBe('Invalid Password');
    expect(await check({ report: true }, 'Abc def1!')).toBe('');
    // Without `required` in the spec, an empty password gets as far as the rules and fails there.
    expect(await check({ report: true }, '')).toBe('Invalid Password');
    expect(await check({ validate: 'required,password(matchAgainst:y)' }, '')).toBe('Password required');
    // The last `check` closed its own application, so this opens one for `afterEach` to close.
    await start();
  });

  it('tell while they are typed which rules they meet, and show themselves', async () => {
    await start(<PasswordField report />);
    await pass();
    const input = getInput('Password');
    await focus(input);
    // Focus alone shows no rules. They appear with the first character, and the one for uppercase
    // is listed even though 'A' meets it.
    expect(shown.page.textContent).not.toContain('At least');
    await type(input, 'A');
    findByText('At least 1 uppercase letter');
    await press('Show');
    expect(input.type).toBe('text');
    // Blurs directly because the `blur` helper adds a wait of 50 ms, which would shift the two
    // checks below: the rules outlast the first pause and are gone after the second.
    await act(async () => input.blur());
    await pass(100);
    findByText('At least 1 uppercase letter');
    await pass(200);
    expect(shown.page.textContent).not.toContain('At least');
  });

  it('offer the sensor while they are empty, to those who enabled it', async () => {
    const onBiometricIconPress = vi.fn();
    // Looks the button up anew on each call, since it comes and goes between renders.
    const find = () => shown.page.querySelector('[data-testid=biometry_button]');
    const field = <PasswordField biometricMode onBiometricIconPress={onBiometricIconPress} />;
    await start(field);
    await pass();
    // `biometricMode` and a handler are not enough: the button also needs an icon, which the clone
    // below adds to the same props.
    expect(find()).toBeNull();

    await shown.show(cloneElement(field, { biometricIcon: 'fal-fa-fingerprint' }));
    await pass();
    await press(find()!);
    expect(onBiometricIconPress).toHaveBeenCalledOnce();
    await type(getInput('Password'), 'x');
    expect(find()).toBeNull();
  });
});

describe('choices', () => {
  it('tick and untick, and only the tick answers', async () => {
    const onChange = vi.fn();
    await start(
      <Form ref={captureForm}>
        <CheckBoxField
          field="terms"
          caption="I agree"
          captionInteractable
          validate="required(message:You must agree)"
          onChange={onChange}
        />
      </Form>,
    );
    // Turns a rejection into its first message, so undefined means that `validate` did not reject.
    const validate = (silent: boolean) =>
      act(() => form.validate(silent).catch(({ errors }) => errors[0].message));
    // A silent run neither rejects nor puts the message on the page, although the box is still
    // unticked.
    expect(await validate(true)).toBeUndefined();
    expect(shown.page.textContent).not.toContain('must');
    expect(await validate(false)).toBe('You must agree');
    await press('I agree');
    expect(await validate(false)).toBeUndefined();
    await press('I agree');
    expect(onChange.mock.calls.map(([value]) => value)).toEqual([true, false]);
    // Unticking reports false to `onChange`, yet `required` fails again: false does not count as
    // an answer here.
    expect(await validate(false)).toBe('You must agree');
  });

  it('switch with the press, once for a double tap, and not at all when disabled', async () => {
    await start(
      <Form ref={captureForm}>
        <SwitchField field="on" testID="on" />
        <SwitchField field="off" testID="off" disabled />
      </Form>,
    );
    for (const name of ['on', 'on', 'off']) await press(shown.page.querySelector(`[data-testid=${name}]`)!);
    // The second press on 'on' follows at once and is ignored, otherwise it would switch back to
    // false. The disabled switch stays null, which means unanswered rather than off.
    expect(form.value()).toEqual({ on: true, off: null });
  });

  it('are passed by with Tab while they are disabled', async () => {
    await start([CheckBoxField, SwitchField, RatingField].map((Kind) => <Kind key={Kind.name} disabled />));
    const controls = [...shown.page.querySelectorAll<HTMLElement>('[aria-disabled=true]')];
    // The three fields have seven controls between them. The exact length matters: a control that
    // lost `aria-disabled` would drop out of the query and fail the test.
    expect(controls.map(({ tabIndex }) => tabIndex)).toEqual(Array(7).fill(-1));
  });

  it('answer yes or no, also when the answer was stored as a text', async () => {
    const answers = async (props: object) => {
      await start(<YesNoField testID="q" {...props} />, { view: 'desktop' });
      const { backgroundColor: no } = getComputedStyle(findByText('No').parentElement!);
      const { backgroundColor: yes } = getComputedStyle(findByText('Yes').parentElement!);
      // The chosen answer is recognised by its background: anything but white counts, in the order
      // No, Yes.
      return [no, yes].map((color) => color !== 'rgb(255, 255, 255)');
    };
    // A missing value marks neither answer while false marks No, so the two must stay distinct.
    const cases: [object, boolean[]][] = [
      [{}, [false, false]],
      [{ value: false }, [true, false]],
      [{ value: 'yes' }, [false, true]],
      [{ toggle: false }, [false, true]],
    ];
    for (const [props, expected] of cases) {
      // The second argument names the props of the failing case, which the loop would otherwise
      // hide.
      expect(await answers(props), JSON.stringify(props)).toEqual(expected);
      await shown.close();
    }
    const onChange = vi.fn();
    await start(<YesNoField onChange={onChange} />);
    await press('No');
    await press('Yes');
    // No arrives as a real false, not as null or an absent value.
    expect(onChange.mock.calls.map(([value]) => value)).toEqual([false, true]);
  });
});
