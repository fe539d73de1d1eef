import { expect, it } from 'vitest';
import { showWithService } from '@/app/people/for-tests';
import { SettingsPanel } from './settings-panel';

it.each([
  ['visit_manager', 'desktop', true],
  ['visit_manager', 'phone', true],
  // There it stands in a tab of its own.
  ['physician', 'desktop', false],
  ['physician', 'phone', true],
] as const)('a %s on a %s finds the sound of the waiting room there: %s', async (role, view, isFound) => {
  const { show, write, close } = await showWithService({}, view);
  await write({
    users: [{ id: 1, email: 'm@x.test', role }],
    session: { currentUserID: 1, masterUserID: 1 },
  });
  await show(<SettingsPanel />);
  expect(document.querySelector('[data-testid="waitingRoom"]') !== null).toBe(isFound);
  await close();
});

it.each([
  [[], false],
  [[{ id: 5, user_id: 1, kind: 'email', target: 'm@x.test', default: true, is_active: true }], true],
])('a patient with the channels %j has a section for them: %s', async (channels, isFound) => {
  const { show, write, close } = await showWithService({}, 'phone');
  await write({
    users: [{ id: 1, email: 'm@x.test', role: 'patient' }],
    session: { currentUserID: 1, masterUserID: 1 },
    channels,
  });
  await show(<SettingsPanel />);
  expect(/notification preferences/i.test(document.body.textContent!)).toBe(isFound);
  await close();
});
