// @vitest-environment jsdom
import { createElement } from 'react';
import { expect, test, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { mountCore } from '../for-tests';

test('a success above the page goes after its time, and not the one that took its place', async () => {
  platformForTests.use();
  const { app, unmount } = await mountCore();
  vi.useFakeTimers();
  const getMessages = () => app.getToasts().map(({ _originalItem }) => _originalItem.message);
  const saved = { id: 'saved', type: 'success', overlay: false } as const;
  const push = (message: string) => app.pushToast({ ...saved, message });
  const enter = () => app.onToastEntered({ element: createElement('i', saved as object) });
  push('First');
  enter();
  vi.advanceTimersByTime(4000);
  push('Second');
  vi.advanceTimersByTime(4000);
  expect(getMessages()).toEqual(['Second']);
  enter();
  vi.advanceTimersByTime(5000);
  expect(getMessages()).toEqual([]);
  vi.useRealTimers();
  unmount();
});

test('what a page has told outlasts it, and what the next one tells lies over it', async () => {
  platformForTests.use();
  const { app, unmount } = await mountCore();
  const getMessages = () => app.getToasts().map(({ _originalItem }) => _originalItem.message);
  const error = (message: string) => app.pushToast({ type: 'error', message });
  const close = error('Your provider has canceled your visit.');
  app.leaveToasts();
  error('No answer');
  expect(getMessages()).toEqual(['Your provider has canceled your visit.', 'No answer']);
  app.leaveToasts();
  error('No answer');
  expect(getMessages()).toEqual(['Your provider has canceled your visit.', 'No answer']);
  expect(app.getUnreadToasts()).toHaveLength(2);
  close();
  expect(getMessages()).toEqual(['No answer']);
  app.popAllToasts();
  expect(getMessages()).toEqual([]);
  unmount();
});

test('the button of a message goes with it', async () => {
  platformForTests.use();
  const { app, unmount } = await mountCore();
  const action = { caption: 'Join Visit', onPress: () => {} };
  app.pushToast({ type: 'error', message: 'The visit could not be loaded.', action });
  expect(app.getToasts()[0]?._originalItem.action).toBe(action);
  app.pushToast({ type: 'error', message: 'The visit was not canceled.' });
  expect(app.getToasts()[0]?._originalItem.action).toBeUndefined();
  unmount();
});

test.each([
  ['success', 'You have canceled this visit.'],
  ['error', 'We could not open this page.'],
] as const)(
  'a list that can’t be read doesn’t take the place of a %s that is being read',
  async (type, message) => {
    platformForTests.use();
    const { app, unmount } = await mountCore();
    const getMessages = () => app.getToasts().map(({ _originalItem }) => _originalItem.message);
    const failList = () => app.pushToast({ type: 'error', message: 'No answer', isRepeated: true });
    failList();
    app.pushToast({ type, message });
    failList();
    expect(getMessages().at(-1)).toBe(message);
    app.popToast(app.getToasts());
    failList();
    expect(getMessages()).toEqual(['No answer']);
    unmount();
  },
);
