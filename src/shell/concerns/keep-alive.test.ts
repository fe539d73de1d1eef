// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { type Core, mountCore } from '../for-tests';

let core: Core;

beforeEach(async () => {
  platformForTests.use();
  core = await mountCore();
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  core.unmount();
});

const SECOND = 1000;
const goToDesk = () => void Object.defineProperty(core.app, 'isMobileView', { value: false });
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * SECOND);

async function enter(timeout: number, role = 'patient') {
  await Promise.all([core.enter({ id: 1, timeout, role }), pass(1)]);
  core.app._lastKeepAliveHeartbeat = Date.now();
  core.app.updateLogoutTimeout(timeout);
  core.app.logout = vi.fn(async () => undefined);
}

test.each([
  ['within five minutes', 900, [100, 250], 0],
  ['after five minutes', 900, [100, 310], 1],
  ['again within five minutes', 900, [310, 400], 1],
  ['in a short session: half of it is enough', 240, [100, 130], 1],
])('a touch %s', async (_, timeout, touches, heartbeats) => {
  await enter(timeout);
  let time = 0;
  for (const touch of touches) {
    await pass(touch - time);
    time = touch;
    document.dispatchEvent(new Event('pointerdown'));
  }
  expect(core.count('keepAlive')).toBe(heartbeats);
});

test('a touch after the clock was set back keeps the session alive', async () => {
  await enter(900);
  vi.setSystemTime(Date.now() - 2 * 3600 * SECOND);
  document.dispatchEvent(new Event('pointerdown'));
  await pass(1);
  expect(core.count('keepAlive')).toBe(1);
});

test('an active person stays, an idle one is signed out', async () => {
  core.answers['keepAlive'] = () => {
    throw new Error('no network');
  };
  await enter(240);
  for (let touch = 0; touch < 20; touch += 1) {
    await pass(50);
    document.dispatchEvent(new Event('keydown'));
  }
  expect(core.app.logout).not.toHaveBeenCalled();
  await pass(240);
  expect(core.app.logout).toHaveBeenCalledOnce();
});

test.each([
  ['', 0],
  [', also when the clock is set back meanwhile', 2 * 3600 * SECOND],
])('a window that nobody uses leaves the session alone while another one is in use%s', async (_, setBack) => {
  vi.useRealTimers();
  const other = await mountCore();
  vi.useFakeTimers();
  await enter(900);
  await Promise.all([other.enter({ id: 1, timeout: 900 }), pass(1)]);
  await pass(600);
  vi.setSystemTime(Date.now() - setBack);
  await other.app.keepAliveHeartbeat(true);
  await pass(600);
  expect(core.app.logout).not.toHaveBeenCalled();
  await pass(301);
  expect(core.app.logout).toHaveBeenCalledOnce();
  other.unmount();
});

test.each([
  ['comes back', () => platformForTests.setAppState('active')],
  ['is touched', () => document.dispatchEvent(new Event('pointerdown'))],
  ['would ask whether to stay', () => pass(841)],
])('a device that slept longer than the session has ended it as soon as it %s', async (_, wake) => {
  goToDesk();
  await enter(900, 'physician');
  vi.setSystemTime(Date.now() + 8 * 3600 * SECOND);
  await wake();
  await pass(0);
  expect(core.app.logout).toHaveBeenCalledOnce();
  expect(core.count('keepAlive')).toBe(0);
  expect(core.app.getModals()).toHaveLength(0);
});

test('a renewed token is the one that opens the web UI, too', async () => {
  await enter(900);
  core.answers['keepAlive'] = () => ({ secure_authentication_token: 'new', vault_access_token: 'open' });
  await Promise.all([core.app.keepAliveHeartbeat(true), pass(1)]);
  const { selectors, getState } = core.app.store;
  expect(core.app.API.rarezeAPI.getAuthToken()).toBe('new');
  expect(selectors.getMasterUser(getState())).toMatchObject({
    secure_authentication_token: 'new',
    vault_access_token: 'open',
  });
});

test('a session whose renewal was lost is renewed a moment later, and no more once it has ended', async () => {
  await enter(900);
  core.answers['keepAlive'] = () => {
    throw new Error('no network');
  };
  await core.app.keepAliveHeartbeat(true);
  await pass(6);
  expect(core.count('keepAlive')).toBe(2);
  core.app.cancelSessionTimers();
  await pass(60);
  expect(core.count('keepAlive')).toBe(2);
});

test('the answer to an earlier session changes neither the token nor the timer of the next', async () => {
  await enter(900);
  core.answers['keepAlive'] = () => {
    core.app.store.endSignIn();
    core.app.API.rarezeAPI.setAuthToken('of the next');
    return { secure_authentication_token: 'old', vault_access_token: 'old' };
  };
  await core.app.keepAliveHeartbeat(true);
  expect(core.app.API.rarezeAPI.getAuthToken()).toBe('of the next');
});

describe('at a desk', () => {
  beforeEach(goToDesk);

  test.each(['physician', 'scheduler'])(
    'a %s is asked a minute before the end, and may stay',
    async (role) => {
      await enter(900, role);
      await pass(839);
      expect(core.app.getModals()).toHaveLength(0);
      await pass(2);
      const [modal] = core.app.getModals();
      expect(modal).toBeDefined();
      await (modal!.props as { onKeepAlive(): Promise<void> }).onKeepAlive();
      expect(core.count('keepAlive')).toBe(1);
      await pass(800);
      expect(core.app.logout).not.toHaveBeenCalled();
      await pass(101);
      expect(core.app.logout).toHaveBeenCalledOnce();
    },
  );

  test('the question whether to stay takes the focus, which is no sign that somebody is there', async () => {
    vi.useRealTimers();
    document.body.append(core.app.getHostNode()!.getRootNode());
    await core.enter({ id: 1, timeout: 900, role: 'physician' });
    core.app._lastKeepAliveHeartbeat = 0;
    core.app.updateLogoutTimeout(60);
    await vi.waitFor(() => expect(document.activeElement?.getAttribute('aria-label')).toBe('Auto Logout'));
    expect(core.count('keepAlive')).toBe(0);
  });
});

test.each([
  ['a patient at a desk', 'patient', goToDesk],
  ['a provider on a phone', 'physician', () => undefined],
])('%s is signed out without a question', async (_, role, prepare) => {
  prepare();
  await enter(900, role);
  await pass(899);
  expect(core.app.getModals()).toHaveLength(0);
});
