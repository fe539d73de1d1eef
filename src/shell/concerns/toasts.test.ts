// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Toast } from '@/framework';
import { platformForTests } from '@/platform';
import { type Core, mountCore } from '../for-tests';

let core: Core;
beforeEach(async () => {
  platformForTests.use();
  core = await mountCore();
});
afterEach(() => {
  vi.useRealTimers();
  core.unmount();
});

const tell = (message: string, type: Toast['type'] = 'error', more?: Partial<Toast>) =>
  core.app.pushToast({ message, type, ...more });
const getMessages = () => core.app.getToasts().map(({ _originalItem }) => _originalItem.message);

test('one of each type stands, with its own button; the latest lies on top', () => {
  const action = { caption: 'Join Visit', onPress: () => {} };
  tell('No visit', 'error', { action });
  tell('You are sharing your screen', 'warning');
  const close = tell('Not saved');
  expect(getMessages()).toEqual(['You are sharing your screen', 'Not saved']);
  expect(core.app.getToasts()[1]?._originalItem.action).toBeUndefined();
  tell('Not sent');
  close();
  expect(getMessages()).toEqual(['You are sharing your screen', 'Not sent']);
});

test('a success and a notice go after their time, also when others have covered them', () => {
  vi.useFakeTimers();
  tell('Saved', 'success');
  tell('New', 'info');
  tell('Join', 'info', { sticky: true });
  vi.advanceTimersByTime(4000);
  tell('Sent', 'success');
  tell('Not saved');
  vi.advanceTimersByTime(4000);
  expect(getMessages()).toEqual(['Join', 'Sent', 'Not saved']);
  vi.advanceTimersByTime(1000);
  expect(getMessages()).toEqual(['Join', 'Not saved']);
});

test('what outlasts pages gives way to no other message, and stands once', () => {
  const wasCanceled = () => tell('Your visit was canceled', 'error', { outlastsPages: true });
  wasCanceled();
  tell('Hannah Cole: Not saved', 'error', { outlastsPages: true });
  wasCanceled();
  tell('Not sent');
  core.app.popLastToast();
  core.app.popLastToast();
  expect(getMessages()).toEqual(['Hannah Cole: Not saved', 'Your visit was canceled']);
});

test('another page leaves what tells of a success, and what says that it outlasts pages', () => {
  tell('Not saved');
  tell('Saved', 'success');
  tell('Your session has ended', 'warning', { outlastsPages: true });
  core.app.popAllToasts();
  expect(getMessages()).toEqual(['Saved', 'Your session has ended']);
});
