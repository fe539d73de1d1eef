import { afterAll, vi } from 'vitest';
import { setLocale } from '@/language';
import { clearPendingUnloadTasks, platformForTests } from '@/platform';

// The test files of a worker share the modules of the application. None finds what another has left in them.
afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
  setLocale(undefined);
  platformForTests.reset();
  clearPendingUnloadTasks();
  document.body.replaceChildren();
  localStorage.clear();
  sessionStorage.clear();
});
