import { act } from 'react';
import { vi } from 'vitest';
import { pass, showInApplication } from '@/app/kit/for-tests';
import type { Toast } from '@/framework';
import type { StorePayload } from '@/store';
import { initializeCustomValidators } from '@/utils';

type Operations = Record<string, (...args: never[]) => unknown>;

/** For unit tests: an application frame whose service and vault are these functions, and which notes its toasts. */
export async function showWithService(
  engines: { rarezeAPI?: Operations; vozezaAPI?: Operations },
  view?: 'phone' | 'desktop',
) {
  initializeCustomValidators();
  vi.spyOn(console, 'log').mockReturnValue();
  const shown = await showInApplication(undefined, { view });
  const toasts: Toast[] = [];
  Object.assign(shown.app, { getAPI: () => engines, pushToast: (toast: Toast) => void toasts.push(toast) });
  const write = (data: NonNullable<StorePayload>['data']) =>
    act(async () => void (await shown.store.multiDispatchUpdate({ data })));
  return { ...shown, toasts, write };
}

export const inputOf = (testID: string) =>
  document.querySelector<HTMLInputElement>(`:is(input, textarea)[data-testid="${testID}"]`)!;

/** Lets time pass, and draws, until the check passes. */
export async function until(check: () => void, tries = 200): Promise<void> {
  await pass();
  try {
    check();
  } catch (error) {
    if (tries <= 1) throw error;
    await until(check, tries - 1);
  }
}
