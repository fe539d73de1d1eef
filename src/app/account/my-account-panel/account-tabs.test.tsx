/*
 * Calls the gate of the availability tab directly, without rendering a panel. Each case fills a
 * fresh DataStore with one practice, makes it the session's current one, and hands the gate that
 * store's state and selectors as its context.
 */
import { expect, test } from 'vitest';
import { DataStore } from '@/store';
import { ACCOUNT_TABS } from './account-tabs';

test.each([
  ['physician', false, true],
  ['scheduler', true, true],
  ['scheduler', false, false],
])(
  'a %s whom the practice lets choose a provider (%s) finds availability: %s',
  async (role, mayChoose, expected) => {
    const store = new DataStore();
    await store.multiDispatchUpdate({
      data: {
        practices: [{ id: 9, allow_availability_provider_search: mayChoose }],
        session: { currentPracticeID: 9 },
      },
    });
    const { shouldShow } = ACCOUNT_TABS.find(({ id }) => id === 'availability')!;
    const context = { state: store.getState(), selectors: store.selectors };
    expect(shouldShow!({ id: 1, email: 'a@x.test', role }, context)).toBe(expected);
  },
);
