/*
 * Runs the real sign-in page inside a test application, with a fake service, a fake `login` and a
 * scripted fingerprint sensor. Each test starts from empty storage; `open` then sets the sensor's
 * answers, draws the page and leaves its instance in `page`. The first group begins with a
 * remembered account that has biometric keys, the later tests with none. Results are read from the
 * calls to `login`, the alerts recorded by the platform, the page's state and what is stored.
 */
import { act } from 'react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { pass, press, showInApplication, type } from '@/app/kit/for-tests';
import { biometrics, platformForTests, storage } from '@/platform';
import { createResolvable, initializeCustomValidators } from '@/utils';
import { loadAuthParams, saveAuthParams } from '../../remembered-account';

vi.spyOn(console, 'warn').mockReturnValue();
vi.spyOn(console, 'log').mockReturnValue();
// Runs before the pages are imported below, which is why that import is a dynamic one: static
// imports would be carried out first.
initializeCustomValidators();
const { Pages } = await import('@/app/pages');
type LoginPage = import('./login').LoginPage;

/**
 * Both steps of the biometric sign-in succeed unless a test says otherwise: the first hands out a
 * challenge, the second gives a token for the signature.
 */
const service = {
  mobileAuthInit: vi.fn(async () => ({ success: true, challenge: 'prove it' })),
  mobileAuthVerify: vi.fn(async (_: object) => ({ success: true, secure_authentication_token: 'token' })),
};
const login = vi.fn(async (..._: unknown[]) => undefined);

let shown: Awaited<ReturnType<typeof showInApplication>>;
let page: LoginPage;

/**
 * Keeps only the first sentence of each alert's title, so "A. B" is compared as "A".
 */
const alerts = () =>
  platformForTests.acts.flatMap((act) => (act.kind === 'alert' ? [act.title.split('.')[0]] : []));
/**
 * The assertion is for the types alone: an absent element still gives null, and one test below
 * relies on that.
 */
const find = (testID: string) => document.querySelector(`[data-testid="${testID}"]`)!;

/**
 * By default the sensor is present, reports the same domain state as the saved account and accepts
 * the finger. The wait lets the work that begins on mounting finish.
 */
async function open(sensor = { domainState: 'one' }) {
  const answers = { sensor: { available: true, biometryType: 'TouchID' as const, ...sensor }, prompt: true };
  platformForTests.use({ biometrics: answers });
  const Page = Pages['LoginPage'] as React.ComponentType<object>;
  // React calls the reference with null when the page goes away; skipping that keeps the last
  // instance at hand.
  const keep = (made: LoginPage | null) => {
    if (made) page = made;
  };
  await shown.show(<Page {...{ routeInfo: { flow: 'auth', page: 'LoginPage' }, ref: keep }} />);
  await pass(50);
}

// Clearing the mocks drops their recorded calls but keeps their answers. Storage is emptied before
// the application starts, so nothing from an earlier test can be read by it.
beforeEach(async () => {
  vi.clearAllMocks();
  await storage.clear();
  shown = await showInApplication();
  Object.assign(shown.app, {
    login,
    getAPI: () => ({ rarezeAPI: service }),
    getConfigManager: () => ({ getConfig: () => ({ device: { uuid: 'device' }, webUI: { pages: [] } }) }),
  });
});
afterEach(() => shown.close());

describe('a remembered person', () => {
  beforeEach(async () => {
    // The account counts as usable for biometrics only with keys on the device as well as the
    // saved settings; a later test deletes the keys to show it.
    await biometrics.createKeys();
    const remembered = { email: 'elena@x.test', rememberMe: true };
    await saveAuthParams({ ...remembered, uid: 'key', biometricsEnabled: true, domainState: 'one' });
  });

  it('is asked for a finger once in a run of the application, and signed in', async () => {
    await open();
    expect(login).toHaveBeenCalledExactlyOnceWith({ sessionToken: 'token' }, expect.anything());
    const [{ signature }] = service.mobileAuthVerify.mock.calls[0] as [{ signature: string }];
    // The signature travels as base64. Decoded, it has one character for each byte, so 256 bytes
    // are expected, where the encoded text would have 344 characters.
    expect(atob(signature)).toHaveLength(256);
    // Showing null unmounts the page but keeps the application. The second opening must therefore
    // not sign in by itself, while a press on the button still does.
    await shown.show(null);
    await open();
    expect(login).toHaveBeenCalledOnce();
    await press(find('biometry_button'));
    await vi.waitFor(() => expect(login).toHaveBeenCalledTimes(2));
  });

  const input = (name: string) => find(name) as HTMLInputElement;
  // Leaves the field after typing, as a person who moves on would, so that handlers of the blur
  // run too.
  const typeAndLeave = async (name: string, text: string) => {
    await type(input(name), text);
    input(name).blur();
  };
  it.each<[string, () => unknown]>([
    ['has removed the address', () => typeAndLeave('email', '')],
    ['has typed another address', () => typeAndLeave('email', 'sofia@x.test')],
    ['has typed a password', () => typeAndLeave('password', 'Secret-1')],
    ['is being signed in', () => page.setAwaiting('transition')],
  ])('is not asked once somebody %s, who may be another person', async (_, begin) => {
    // Holds back the challenge, so that the person's action falls between the opening of the page
    // and the service's answer.
    const answer = createResolvable<{ success: boolean; challenge: string }>();
    service.mobileAuthInit.mockReturnValueOnce(answer);
    await open();
    await act(async () => void (await begin()));
    await act(async () => answer.resolve({ success: true, challenge: 'prove it' }));
    // Waits until the credentials are known to be there. Without this, the check below could pass
    // merely because the page hadn't got that far.
    await vi.waitFor(() => expect(page.state.hasBiometricCredentials).toBe(true));
    await pass(50);
    expect(login).not.toHaveBeenCalled();
  });

  const CHANGED = 'Your fingerprint or face settings have changed';
  // The columns are the case, the prompt's answer, the sensor's domain state, whether the sensor
  // ends up locked, the alerts shown and whether biometrics stay enabled. The saved account has
  // domain state "one", so "two" stands for changed fingers even though the prompt itself would
  // succeed.
  it.each<[string, string | boolean, string, boolean, string[], boolean]>([
    ['declines', false, 'one', false, [], true],
    ['tries too often', 'Too many attempts', 'one', true, [], true],
    ['has other fingers now', 'Key permanently invalidated', 'one', true, [CHANGED], false],
    ['has a device that knows other fingers', true, 'two', true, [CHANGED], false],
  ])('who %s is not signed in', async (_, prompt, domainState, isLocked, told, staysEnabled) => {
    // Turns off the automatic sign-in, so that the prompt comes from the press below and not from
    // the opening.
    await act(async () => {
      const { actions, dispatch } = shown.app.getStore()!;
      dispatch(actions.setUIAutoLoginDisabled(true));
    });
    await open({ domainState });
    // Replaces the accepting prompt that `open` has set up with the answer of this row, before the
    // button is pressed.
    platformForTests.use({
      biometrics: { sensor: { available: true, biometryType: 'TouchID', domainState }, prompt },
    });
    await press(find('biometry_button'));
    await pass(50);
    expect(login).not.toHaveBeenCalled();
    expect(alerts()).toEqual(told);
    expect(page.state.biometricSensorLocked).toBe(isLocked);
    // Read from storage and not from the page, since the next start of the application depends on
    // what was saved.
    expect((await loadAuthParams()).biometricsEnabled).toBe(staysEnabled);
  });

  it('whose device has lost its key is offered nothing that can’t work', async () => {
    await biometrics.deleteKeys();
    await open();
    expect(service.mobileAuthInit).not.toHaveBeenCalled();
    expect(find('biometry_button')).toBeNull();
  });
});

// With no remembered account and both fields empty, the switch must explain itself and end up off.
it('turns the switch back when there is nothing to sign in with', async () => {
  await open();
  await press(find('biometrics_enabled_toggle'));
  await pass(250);
  expect(alerts()).toEqual([
    'To turn on biometric sign-in, please enter your email and password, then sign in',
  ]);
  expect(find('biometrics_enabled_toggle').getAttribute('aria-checked')).toBe('false');
});

it('says in plain words what a service has answered by a code or a page', async () => {
  await open();
  // Returns a function because a toast is expected to hand back its closer.
  const pushToast = vi.fn(() => () => undefined);
  Object.assign(shown.app, { pushToast });
  // The first text is a code that has wording of its own; the second is a whole HTML page, which
  // must never reach the person as it is.
  for (const text of ['login-invalid-email-or-password', '<html><body>Bad gateway</body></html>'])
    page.showToastError(new Error(text));
  expect(pushToast.mock.calls).toMatchObject([
    [{ message: 'Invalid email or password.' }],
    [{ message: expect.stringMatching(/^(A system|An unknown) error occurred/) }],
  ]);
});
