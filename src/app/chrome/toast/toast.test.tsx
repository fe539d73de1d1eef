import { act } from 'react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { press, showInApplication } from '@/app/kit/for-tests';
import { platformForTests } from '@/platform';
import { Toast, type ToastProps } from './toast';

let shown: Awaited<ReturnType<typeof showInApplication>>;
const onClose = vi.fn();
const show = (props: ToastProps) => shown.show(<Toast onClose={onClose} {...props} />);

beforeEach(async () => {
  onClose.mockReset();
  shown = await showInApplication();
});
afterEach(async () => {
  vi.useRealTimers();
  await shown.close();
});

describe('how long it stays', () => {
  beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
  const wait = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));

  it.each<[boolean, ToastProps]>([
    [true, { type: 'success' }],
    [true, { type: 'info' }],
    [false, { type: 'success', sticky: true }],
    [false, { type: 'warning' }],
    [false, { type: 'error' }],
    [false, {}],
  ])('goes by itself: %s for %o', async (goes, props) => {
    await show({ message: 'Saved', ...props });
    await wait(4990);
    expect(onClose).not.toHaveBeenCalled();
    await wait(20);
    expect(onClose).toHaveBeenCalledTimes(goes ? 1 : 0);
  });

  it.each<[string, ToastProps]>([
    ['another message', { message: 'Sent' }],
    ['the same message told again', { message: 'Saved', time: 2 }],
  ])('begins anew with %s', async (_, next) => {
    await show({ type: 'success', message: 'Saved', time: 1 });
    await wait(4000);
    await show({ type: 'success', time: 1, ...next });
    await wait(4000);
    expect(onClose).not.toHaveBeenCalled();
    await wait(1100);
    expect(onClose).toHaveBeenCalledTimes(1);
  });
});

describe('after its page has gone', () => {
  beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
  afterEach(() => platformForTests.setAppState(undefined));
  const wait = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
  const touch = () => act(async () => document.body.dispatchEvent(new Event('click', { bubbles: true })));
  const error = { type: 'error', message: 'Your visit was canceled' } as const;

  it('stays until the person who has had the time to read it touches the screen', async () => {
    await show(error);
    await show({ ...error, isLeftOver: true });
    await touch();
    await wait(60_000);
    expect(onClose).not.toHaveBeenCalled();
    await touch();
    expect(onClose).toHaveBeenCalledTimes(1);
  });

  it('goes with the page when it has been read', async () => {
    await show(error);
    await wait(6000);
    await show({ ...error, isLeftOver: true });
    await wait(10);
    expect(onClose).toHaveBeenCalledTimes(1);
  });

  it('counts no time in which the phone was put away', async () => {
    platformForTests.setAppState('background');
    await show({ ...error, isLeftOver: true });
    await wait(60_000);
    platformForTests.setAppState('active');
    await touch();
    expect(onClose).not.toHaveBeenCalled();
    await wait(6000);
    await touch();
    expect(onClose).toHaveBeenCalledTimes(1);
  });
});

describe('its action', () => {
  const onPress = vi.fn();
  const band = () => shown.page.querySelector('.rarezeAppToast')!;
  const hasCloseButton = () => Boolean(shown.page.querySelector('[data-testid=buttonCloseToast]'));

  it('has a button of its own, and keeps the toast open when it says so', async () => {
    await show({ type: 'error', message: 'No answer', action: { caption: 'Retry', onPress } });
    expect(hasCloseButton()).toBe(false);
    await press(band());
    expect(onPress).not.toHaveBeenCalled();
    onPress.mockResolvedValueOnce(false);
    await press('Retry');
    expect(onClose).not.toHaveBeenCalled();
    await press('Retry');
    expect(onClose).toHaveBeenCalledTimes(1);
  });

  it('without a button is done by a press anywhere, but not by the close button', async () => {
    onPress.mockReset();
    await show({ type: 'error', message: 'New version', action: { button: false, onPress } });
    await press(shown.page.querySelector('[data-testid=buttonCloseToast]')!);
    expect(onPress).not.toHaveBeenCalled();
    expect(onClose).toHaveBeenCalledTimes(1);
    await press(band());
    expect(onPress).toHaveBeenCalledTimes(1);
  });
});

it.each([
  ['Saved', 'Saved.'],
  ['Saved!', 'Saved!'],
  ['Try again?', 'Try again?'],
])('ends the sentence: %s', async (message, text) => {
  await show({ message });
  expect(shown.page.querySelector('[data-testid=toast]')?.textContent).toBe(text);
});
