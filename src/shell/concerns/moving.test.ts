// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { mountCore } from '../for-tests';

test('a press on Back while the application has no page yet is no fault', async () => {
  platformForTests.use();
  const core = await mountCore();
  // Spying starts after mounting, so an error logged during the start doesn't count, just one that
  // follows the press.
  const error = vi.spyOn(console, 'error');
  await platformForTests.pressBack();
  expect(error).not.toHaveBeenCalled();
  core.unmount();
});
