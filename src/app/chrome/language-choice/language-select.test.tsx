/*
 * Runs LanguageSelect in a whole application, with login and updateLanguage replaced by spies, and
 * checks what a choice sets off. The deciding point is whether the user's stored locale has
 * changed after updateLanguage: only then may login follow.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { pass, press, showInApplication } from '@/app/kit/for-tests';
import { LanguageSelect } from './language-select';

let shown: Awaited<ReturnType<typeof showInApplication>>;
const login = vi.fn();
const updateLanguage = vi.fn();
/**
 * Opens the list, presses the option with that test ID, then lets time pass so that the
 * asynchronous calls after the press are done before anything is expected.
 */
const choose = async (id: string) => {
  await press(shown.page.querySelector('[role=combobox]')!);
  await press(shown.page.querySelector(`[data-testid=${id}]`)!);
  await pass(50);
};

beforeEach(async () => {
  for (const spy of [login, updateLanguage]) spy.mockReset();
  shown = await showInApplication(<LanguageSelect />);
  const users = (locale: string) => ({ users: [{ id: 1, email: 'a@example.test', locale }] });
  const { multiDispatchUpdate } = shown.store;
  await act(async () => {
    await multiDispatchUpdate({ data: { ...users('en_US'), session: { masterUserID: 1 } } });
    shown.app.setLocale('en_US');
  });
  // Plays an account that accepts the choice: the stored locale becomes es_MX, which has to count
  // as equal to the chosen "es".
  updateLanguage.mockImplementation(() => multiDispatchUpdate({ data: users('es_MX') }));
  Object.assign(shown.app, { login, updateLanguage });
});
afterEach(() => shown.close());

it('does nothing for the language in use', async () => {
  await choose('englishOption');
  expect(updateLanguage).not.toHaveBeenCalled();
});

it('keeps another one with the account, and reads the data anew in it', async () => {
  await choose('spanishOption');
  expect(updateLanguage).toHaveBeenCalledWith('es');
  expect(login).toHaveBeenCalledWith({ withCookie: true }, expect.objectContaining({ navigate: false }));
});

it('does not bring the old one back when the account did not take it', async () => {
  // Overrides the setup: the call succeeds but leaves the user at en_US.
  updateLanguage.mockResolvedValue(undefined);
  await choose('spanishOption');
  expect(login).not.toHaveBeenCalled();
});
