/*
 * Drives the text field inside a whole application and checks what a user would meet: where the
 * caption stands, which text the input shows, where the caret and the focus are. Each test shows
 * its fields through start, which keeps the application in a shared variable for the hook that
 * closes it. Tests that need the component itself pass capture as its ref and then talk to the
 * shared field.
 */
import { act } from 'react';
import { afterEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { findByText, pass, press, showInApplication } from '../../for-tests';
import { Form } from '../../form/form';
import { blur, focus, getInput, type } from '../for-tests';
import { TextField } from './text-field';

let shown: Awaited<ReturnType<typeof showInApplication>>;
let field: TextField;
/**
 * React calls a ref with null when the component goes; the last field stays in the variable then.
 */
const capture = (component: TextField | null) => {
  if (component) field = component;
};
const start = async (...args: Parameters<typeof showInApplication>) => {
  shown = await showInApplication(...args);
};
// Closes the application shown last, so a test that shows several has to close the earlier ones
// itself.
afterEach(() => shown.close());

describe('the caption', () => {
  /** How large it is, and how far it has moved. */
  const place = () => {
    // The matrix is written column by column: entry 0 is the horizontal scale, 12 and 13 are the
    // shift to the right and down.
    const [, numbers] = /matrix3d\((.*)\)/.exec(findByText('Name').style.transform) ?? [];
    // A caption that has not been moved has no matrix, which counts the same as one that came
    // back.
    if (!numbers) return AT_REST;
    const values = numbers.split(',').map(Number);
    return { scale: values[0], left: values[12], top: values[13] };
  };
  const AT_REST = { scale: 1, left: 0, top: 0 };

  it('stands above the text with the focus, keeps its left edge, and comes back', async () => {
    // The browser measures; here a caption is 40 by 20.
    onTestFinished(() => void vi.restoreAllMocks());
    vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(40);
    vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(20);
    await start(<TextField caption="Name" />);
    const input = getInput('Name');
    expect(place()).toEqual(AT_REST);
    await focus(input);
    // Scaled to three quarters about its centre, it would begin 5 further to the right.
    expect(place()).toMatchObject({ scale: 0.75, left: -5 });
    await blur(input);
    expect(place()).toEqual(AT_REST);
    // A value holds the caption up without any focus.
    await shown.show(<TextField caption="Name" value="Ann" />);
    expect(place().scale).toBe(0.75);
  });

  it('makes room for a password that the browser has filled in and not told yet', async () => {
    await start(<TextField ref={capture} caption="Name" />);
    // The name has to match the animation in the field's style sheet, since the handler ignores
    // others.
    const event = Object.assign(new Event('animationstart'), { animationName: 'onautofillstart' });
    await act(async () => void getInput('Name').dispatchEvent(event));
    expect(place().scale).toBe(0.75);
    // Writing a value ends the autofill state. After the clearing nothing holds the caption up any
    // longer, so it comes back.
    await act(async () => void field.value('Ann'));
    await act(async () => field.clearValue());
    expect(place()).toEqual(AT_REST);
  });

  it('marks what may stay empty, in a form only', async () => {
    await start(
      <>
        <Form>
          <TextField caption="A" />
          <TextField caption="B" validate="required" />
          <TextField caption="C" noOptional />
          <TextField caption="D" viewOnly />
        </Form>
        <TextField caption="E" />
      </>,
    );
    // A alone is marked: B has a validation, C opts out, D can't be answered and E has no form
    // around it.
    for (const caption of ['A (optional)', 'B', 'C', 'D', 'E']) findByText(caption);
  });
});

it('shows what there is to read when nothing can be typed', async () => {
  // A blank stands in for the empty text of a fixed field, except with lowerDisabledCaption or in
  // a password. The last case can be edited, so it stays empty.
  const cases: [object, string][] = [
    [{ viewOnly: true }, 'No response given.'],
    [{ disabled: true }, ' '],
    [{ disabled: true, lowerDisabledCaption: true }, ''],
    [{ readOnly: true, type: 'password' }, ''],
    [{ labelPosition: 'placeholder' }, ''],
  ];
  for (const [props, text] of cases) {
    await start(<TextField caption="Name" {...props} />);
    expect(getInput('Name').value).toBe(text);
    // Start replaces the shared application, so the one of this round has to be closed before the
    // next.
    await shown.close();
  }
  await start(<TextField caption="Name" labelPosition="placeholder" />);
  expect(getInput('Name').placeholder).toBe('Name');
});

it('clears with its icon while it has the focus', async () => {
  const onChange = vi.fn();
  await start(<TextField ref={capture} caption="Name" iconTestID="icon" onChange={onChange} />);
  const icon = () => shown.page.querySelector('[data-testid=icon]')!;
  const input = getInput('Name');
  await type(input, 'Ann');
  await press(icon());
  // The owner is told null, while the input itself shows an empty text.
  expect(onChange.mock.lastCall?.[0]).toBeNull();
  expect(input.value).toBe('');
});

it('spares drawings when the input keeps its own text, and still shows what others write', async () => {
  const onChange = vi.fn();
  await start(<TextField ref={capture} caption="Notes" realTimeUpdates={false} onChange={onChange} />);
  const input = getInput('Notes');
  await focus(input);
  // The focus causes drawings of its own, so the counting begins after it.
  const draw = vi.spyOn(field, 'getTextFieldProps');
  await type(input, 'A');
  await type(input, 'Ab');
  // No drawing, two changes told to the owner, and the field knows the latest text all the same.
  expect([draw.mock.calls.length, onChange.mock.calls.length, field.value()]).toEqual([0, 2, 'Ab']);
  // An input that was typed in no longer follows its defaultValue, so the empty text has to be
  // written to the element.
  await act(async () => field.clearValue());
  expect(input.value).toBe('');
});

it('lets a formatter place the caret, but not when the text is only read', async () => {
  // Capitals appear on the way to the input only; the other direction hands the value back as it
  // is.
  const onFormatValue = vi.fn((value: unknown, direction: string, options: Record<string, unknown>) => {
    const setCaretPos = options.setCaretPos as (text: unknown, position: number) => unknown;
    return direction === 'format' && value ? setCaretPos(String(value).toUpperCase(), 1) : value;
  });
  await start(<TextField ref={capture} caption="Name" onFormatValue={onFormatValue} />);
  const input = getInput('Name');
  await type(input, 'ann');
  expect([input.value, input.selectionStart]).toEqual(['ANN', 1]);
  // The redraw formats the value again, but just to read it. The caret must stay at 2 and not jump
  // back to the formatter's 1.
  input.setSelectionRange(2, 2);
  await act(async () => field.forceUpdate());
  expect(input.selectionStart).toBe(2);
});

it('announces the focus once when it has it from the start', async () => {
  const onFocus = vi.fn();
  await start(<TextField caption="Name" autoFocus onFocus={onFocus} />);
  const { dispatch, actions, getState, finalizeDispatch } = shown.app.getStore()!;
  // The field counts as focussed already, but the browser gives the focus only when the scene is
  // mounted.
  expect(document.activeElement).toBe(document.body);
  await act(async () => {
    dispatch(actions.updateUIAppTransitionInfo({ ...getState().ui.appTransitionInfo, mounted: true }));
    await finalizeDispatch();
  });
  await pass();
  expect(document.activeElement).toBe(getInput('Name'));
  // The browser's own focus event comes second and must not be announced again.
  expect(onFocus).toHaveBeenCalledOnce();
});

it('shows two lines in an input of one line without joining their words', async () => {
  // The blank before the line break goes with it, which leaves one blank between the words and not
  // two.
  const lines = 'Take 1 \n5 days';
  await start(<TextField ref={capture} caption="Reason" value={lines} />);
  expect(getInput('Reason').value).toBe('Take 1 5 days');
  // A visit without typing must not write the flattened text back over the value with its line
  // break.
  await focus(getInput('Reason'));
  await blur(getInput('Reason'));
  expect(field.value()).toBe(lines);
});
