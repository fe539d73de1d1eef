import { afterEach, beforeEach, expect, test } from 'vitest';
import { platformForTests, storage } from '@/platform';
import { DataStore } from '@/store';
import { answerRequest, buildWebUIAddress, saveSession, whereToOpen } from '.';
import type { WebUIHost } from './commands';

beforeEach(() => platformForTests.use());
afterEach(() => platformForTests.reset());

test.each([
  ['https://api.test/ui/patient/visits', 'load'],
  ['https://api.test/api/v2/visits/7/summary?x=1', 'load'],
  ['https://api.test/api/v2/visits/7', 'outside'],
  ['https://api.test/r?command=navigate', 'leave'],
  ['https://api.test/users/auth/local', 'load'],
  ['https://practice.b2clogin.com/sign_in', 'load'],
  ['https://b2clogin.com.evil.test/', 'outside'],
  ['https://evil.test/?next=b2clogin.com', 'outside'],
  ['https://provider.test/callback?nuvSSO=true', 'load'],
  ['https://api.test.evil.test/ui/', 'outside'],
  ['about:blank', 'refuse'],
  ['tel:5550100', 'outside'],
])('%s: %s', (url, destination) => {
  expect(whereToOpen(url, 'api.test')).toBe(destination);
});

async function ask(data: object | undefined, id: unknown = 1): Promise<unknown> {
  const replies: unknown[] = [];
  const done: string[] = [];
  const host: WebUIHost = {
    getHost: () => 'api.test',
    lockOrientation: (kind) => done.push(kind),
    unlockOrientation: () => done.push('free'),
    logout: async () => void done.push('logout'),
  };
  await answerRequest(data ? JSON.stringify({ id, data }) : 'no JSON', host, (reply) => replies.push(reply));
  return done.length > 0 ? [...replies, done] : replies;
}

test('keeps values for the page', async () => {
  const command = 'localStorageGetItem';
  expect(await ask({ command, key: 'x' })).toEqual([{ id: 1, result: {} }]);
  expect(await ask({ command: 'localStorageSetItem', key: 'x', value: 'plain' })).toEqual([{ id: 1 }]);
  expect(await ask({ command, key: 'x' }, 'a')).toEqual([{ id: 'a', item: 'plain' }]);
  await storage.setItem('x', '[1]');
  expect(await ask({ command, key: 'x' })).toEqual([{ id: 1, result: [1] }]);
});

test('answers only requests that it knows', async () => {
  expect(await ask({ command: 'lockToPortrait' })).toEqual([{ id: 1 }, ['portrait']]);
  expect(await ask({ command: 'getPlatform' })).toEqual([{ id: 1, result: { os: 'android' } }]);
  for (const data of [undefined, { command: 'constructor' }, { command: 'openAppSettings' }])
    expect(await ask(data)).toEqual([]);
  expect(await ask({ command: 'getPlatform' }, 0)).toEqual([]);
});

test('an avatar needs a permission and a picture', async () => {
  const request = { command: 'uploadAvatar', media: 'launchCamera' };
  platformForTests.use({ permissions: { camera: 'denied' } });
  expect(await ask(request)).toEqual([{ id: 1, error: 'Permission denied' }]);
  platformForTests.use({
    permissions: { camera: 'authorized' },
    pictures: [{ didCancel: true }, { error: 'Broken' }],
  });
  expect(await ask(request)).toEqual([{ id: 1, cancelled: true }]);
  expect(await ask(request)).toEqual([{ id: 1, error: 'Broken' }]);
});

test('hands over who is signed in, and what the caller wants to add', async () => {
  const store = new DataStore();
  const address = () => buildWebUIAddress('api.test', 'patient/x', { practice: 'harbor', tab: 'a b' }, store);
  expect(await address()).toBe(
    'https://api.test/ui/patient/x?auth_token=&practice=harbor&_rarezeTestModeHidden=false&tab=a%20b',
  );
  await store.multiDispatchUpdate({
    data: {
      users: [{ id: 7, secure_authentication_token: 'T' }],
      session: { masterUserID: 7, currentUserID: 7, currentUserAuthData: { password: 'p' } },
    },
  });
  expect(await address()).toBe(
    'https://api.test/ui/patient/x?auth_token=T&selectedUserId=7&_rarezeTestModeHidden=false&tab=a%20b',
  );
  await saveSession(store);
  const saved = await storage.getValue<Record<string, unknown>>('_rarezeSession', 'window');
  expect(saved).toMatchObject({ masterUserID: 7 });
  expect(saved).not.toHaveProperty('currentUserAuthData');
});
