// @vitest-environment jsdom

import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import type { ConfirmModalProps } from '@/app/kit';
import { platformForTests } from '@/platform';
import { type Core, mountCore } from '../for-tests';

let core: Core;

beforeAll(async () => {
  platformForTests.use();
  core = await mountCore();
});
afterAll(() => core.unmount());
// One mounted core serves the whole file, so whatever a test leaves behind has to go: stubs, open
// alerts, toasts, recorded calls and stored data. The calls counted below start from zero only
// because of this.
beforeEach(async () => {
  core.restore();
  core.app.closeAllSystemAlerts();
  core.app.popToast(...core.app.getToasts());
  core.call.mockClear();
  core.navigateTo.mockClear();
  await core.app.store.dispatch(core.app.store.actions.resetData());
});

const messages = () => core.app.getToasts().map(({ _originalItem }) => _originalItem.message);

describe('system alerts', () => {
  const poll = async (...alerts: object[]) => {
    core.answers['getSystemAlerts'] = () => alerts;
    await core.app.startSystemAlertsPoller();
    return messages();
  };
  const alert = { id: 1, enabled: true, type: 'warning', message: 'Maintenance tonight' };

  test('come one a poll, and go when they are switched off', async () => {
    const other = { id: 2, enabled: true, type: 'info', title: 'New', message: 'Look' };
    // Two alerts are due but only the first shows; the same answer at the next poll adds the
    // second, its title put before its message. Then a changed text replaces the old one while a
    // disabled alert goes, and an empty answer clears the rest.
    expect(await poll(alert, other)).toEqual(['Maintenance tonight']);
    expect(await poll(alert, other)).toEqual(['Maintenance tonight', 'New: Look']);
    expect(await poll({ ...alert, message: 'Now' }, { ...other, enabled: false })).toEqual(['Now']);
    expect(await poll()).toEqual([]);
  });

  test('outlast their page, unless they have a link: its button is all that closes them', async () => {
    await poll(alert);
    // A second poll is needed because one poll brings only one new alert. Of the two, only the one
    // without `actionURL` survives `popAllToasts`.
    await poll(alert, { ...alert, id: 2, type: 'info', message: 'New', actionURL: 'https://x.test' });
    core.app.popAllToasts();
    expect(messages()).toEqual(['Maintenance tonight']);
  });

  // The first row holds, so these tests run as beta and not on iOS. In the second, one of the two
  // entries must be true, and still nothing shows: every entry of a list has to hold.
  test.each([
    ['ENVIRONMENT:beta && !DEVICE_PLATFORM:ios', true],
    [['ENVIRONMENT:beta', '!ENVIRONMENT:beta'], false],
    ['ENVIRONMENT:production', false],
  ])('with the filter %j', async (filter, isShown) => {
    expect(await poll({ ...alert, filter })).toEqual(isShown ? ['Maintenance tonight'] : []);
  });
});

describe('links', () => {
  const follow = async (uri: string) => {
    await core.app.handleIntentURI(uri);
    return core.navigateTo.mock.calls.map(([route]) => route);
  };

  test.each([
    [
      'to a page',
      'rareze://navigate?flow=auth&page=LoginPage',
      { flow: 'auth', page: 'LoginPage', fromLink: true },
    ],
    ['to a flow', 'rareze://navigate?flow=auth', { flow: 'auth', fromLink: true }],
    [
      'to set a new password',
      'rareze://reset_password?resetPasswordToken=abc',
      { flow: 'setNewPassword', page: 'SetNewPasswordPage' },
    ],
    ['that nobody knows: the first page', 'rareze://shutdown', undefined],
    ['to a page that is not there: the first page', 'rareze://navigate?flow=auth&page=NoPage', undefined],
  ])('%s', async (_, uri, route) => {
    // Where no route is expected the array is `[undefined]`, not empty: one navigation without a
    // route must still happen.
    expect(await follow(uri)).toEqual([route && expect.objectContaining(route)]);
  });

  test('with a token sign in, and the token is not kept among their parameters', async () => {
    const signIn = core.stub('authWithToken', async () => true);
    await follow('rareze://auth?secureAuthenticationToken=abc&email=a%40x.test');
    expect(signIn).toHaveBeenCalledWith('abc', { navigate: true });
    expect(core.app.store.getState().ui.intentParams).toEqual({ email: 'a@x.test' });
  });

  test('with a token that is over say so on the page that comes instead', async () => {
    core.answers['createSession'] = () => Promise.reject(new Error('Your session has ended'));
    await follow('rareze://navigate?flow=auth&secure_authentication_token=old');
    core.app.popAllToasts();
    expect(messages()).toEqual(['Your session has ended']);
  });

  // The token holds an encoded plus, `a%2Bsecret`, and inside the web link it is encoded twice,
  // `a%252Bsecret`. Cutting it must go past that sign to the end of the value and yet stop before
  // `page`, whose own separator is encoded in the second row.
  test.each([
    ['rareze://auth?secure_authentication_token=a%2Bsecret&page=x', 'page=x'],
    ['https://api.test/go/x?link=rareze%3A%2F%2Fauth%3Ftoken%3Da%252Bsecret%26page%3Dx', 'page%3Dx'],
  ])('leave their token out of the record that goes out with usage events: %s', (intentURI, kept) => {
    core.app.setStatePassive({ intentURI });
    core.app.updateAppConfig();
    const app = Reflect.get(core.app.getConfig(), 'app') as { intentURI: string };
    expect(app.intentURI).toContain(kept);
    expect(app.intentURI).not.toContain('secret');
  });

  // The parameter reaches neither result: a known term shows without the handle that the link
  // brought, and a text that is no term shows nothing.
  test.each([
    [
      'a text of the application',
      'successfully_set_practice_to',
      'Call 555-0100',
      ['Successfully set practice to:'],
    ],
    ['no words of their own', 'Call 555-0100 now', '', []],
  ])('bring along %s, also without a command', async (_, message, practiceHandle, expected) => {
    // Base64 can contain `+`, `/` and `=`, which a query would read differently unless they are
    // encoded.
    const toast = btoa(JSON.stringify({ message, messageParams: { practiceHandle } }));
    await follow(`rareze://?toast=${encodeURIComponent(toast)}`);
    expect(messages()).toEqual(expected);
    expect(core.navigateTo).not.toHaveBeenCalled();
  });

  test.each([
    ['agrees', true],
    ['declines', false],
  ])(
    'for debugging change the environment only when the person %s, who is signed out first',
    async (_, agrees) => {
      // Both stubs write to one list, so that their order is compared and not just that they were
      // called.
      const order: string[] = [];
      core.stub('showConfirmModal', (options: ConfirmModalProps) => {
        (agrees ? options.onConfirm : options.onDeny)?.({});
        return () => undefined;
      });
      core.stub('logout', async () => void order.push('signed out'));
      core.stub('setEnvironment', () => void order.push('switched'));
      await follow('rareze://debug?environment=poc');
      expect(order).toEqual(agrees ? ['signed out', 'switched'] : []);
    },
  );
});
