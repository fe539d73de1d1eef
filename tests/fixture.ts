// The application of a test file, from before its first test until after its last.
import { afterAll, afterEach } from 'vitest';
import { TestApplication } from './application';

/** For tests that go on where the one before them stopped. */
export async function runApplication(
  ...settings: Parameters<typeof TestApplication.start>
): Promise<TestApplication> {
  const application = await TestApplication.start(...settings);
  afterAll(() => application.stop());
  return application;
}

/** Before each test the demonstration's data are as at the start, and all browsers are closed. */
export async function runFreshApplication(): Promise<TestApplication> {
  const application = await runApplication();
  afterEach(async () => {
    await application.closeAll();
    await application.control('reset');
  });
  return application;
}
