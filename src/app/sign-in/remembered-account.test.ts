import { beforeEach, expect, it, vi } from 'vitest';
import { storage } from '@/platform';
import {
  REMEMBER_ACCOUNT_STORAGE_KEY as KEY,
  loadAuthParams,
  saveAuthParams,
  updateAuthParams,
} from './remembered-account';

beforeEach(() => storage.clear());

it('loses none of the changes that come at the same time', async () => {
  await Promise.all([
    saveAuthParams({ email: 'a@x.test' }),
    updateAuthParams({ challenge: 'one' }),
    updateAuthParams({ uid: null }),
  ]);
  expect(await loadAuthParams()).toEqual({ email: 'a@x.test', challenge: 'one', uid: null });
});

it('keeps no password, not even one that an older version has stored', async () => {
  const form = { email: 'a@x.test', password: 'secret', password_confirmation: 'secret' };
  await storage.setValue(KEY, form);
  expect(await loadAuthParams()).toEqual({ email: 'a@x.test' });
  expect(await storage.getItem(KEY)).not.toContain('secret');
  await saveAuthParams(form);
  expect(form).toEqual({ email: 'a@x.test' });
});

it('begins anew after a record that can’t be read, and stops nobody when nothing can be written', async () => {
  await storage.setItem(KEY, '{"email":');
  await updateAuthParams({ rememberMe: true });
  expect(await loadAuthParams()).toEqual({ rememberMe: true });
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const setValue = vi.spyOn(storage, 'setValue').mockRejectedValue(new Error('The storage is full'));
  await expect(updateAuthParams({ uid: 'x' })).resolves.toBeUndefined();
  setValue.mockRestore();
  log.mockRestore();
});
