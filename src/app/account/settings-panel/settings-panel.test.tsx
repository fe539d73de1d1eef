/*
 * Checks that the settings panel offers the waiting room's sound on a phone and leaves it out on a
 * desktop, for a visit manager and a physician alike.
 */
import { expect, it } from 'vitest';
import { showWithService } from '@/app/people/for-tests';
import { SettingsPanel } from './settings-panel';

it.each([
  ['visit_manager', 'desktop', false],
  ['visit_manager', 'phone', true],
  ['physician', 'desktop', false],
  ['physician', 'phone', true],
] as const)('a %s on a %s finds the sound of the waiting room there: %s', async (role, view, isFound) => {
  // The view is chosen here, before the panel is shown.
  const { show, write, close } = await showWithService({}, view);
  await write({
    users: [{ id: 1, email: 'm@x.test', role }],
    session: { currentUserID: 1, masterUserID: 1 },
  });
  await show(<SettingsPanel />);
  expect(document.querySelector('[data-testid="waitingRoom"]') !== null).toBe(isFound);
  await close();
});
