// The people of a call: their devices, and their way into a visit and out of it.
import type { Page } from 'playwright-core';
import { PASSWORD, type TestApplication } from './application';
import { watchMedia } from './call-media';

export interface Caller {
  page: Page;
  userID: number;
}

const PHONE = { viewport: { width: 412, height: 915 }, hasTouch: true };
const CHROME_ON_ANDROID =
  'Mozilla/5.0 (Linux; Android 14; K) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36';
const DEVICES = {
  phone: PHONE,
  phoneBrowser: { ...PHONE, userAgent: CHROME_ON_ANDROID },
  desktop: { viewport: { width: 1280, height: 800 } },
};

/** Signs in the demonstration's account of that name, on a device of its own. `prepare` runs before the page loads. */
export async function signIn(
  application: Pick<TestApplication, 'browser' | 'address'>,
  name: string,
  device: keyof typeof DEVICES,
  prepare: (page: Page) => Promise<unknown> = watchMedia,
): Promise<Caller> {
  const page = await (await application.browser.newContext(DEVICES[device])).newPage();
  await prepare(page);
  await page.goto(application.address(device === 'phone' ? '' : '?view=desktop', name));
  await page.getByTestId('email').waitFor();
  const userID = await page.evaluate(
    async (credentials) => {
      await app.login(credentials, { navigate: false });
      return app.store.selectors.getCurrentUserID(app.store.getState())!;
    },
    { email: `${name}@example.test`, password: PASSWORD },
  );
  return { page, userID };
}

/** The patient arrives for their next appointment. Answers the visit's id. */
export const beginWaiting = ({ page, userID }: Caller): Promise<number> =>
  page.evaluate(async (patientID) => {
    const [visit] = Object.values(app.store.getState().data.visits)
      .flatMap((entry) => entry?.data ?? [])
      .filter(({ state, patient_id }) => state === 'scheduled' && patient_id === patientID)
      .sort((one, other) => one.id - other.id);
    await app.rarezeAPI('updateVisitState', { visitID: visit!.id, state: 'begin_impending' });
    return visit!.id;
  }, userID);

/** Tells the service alone: the provider's screen stays where it is. */
export const startVisit = ({ page }: Caller, visitID: number) =>
  page.evaluate((id) => app.rarezeAPI('updateVisitState', { visitID: id, state: 'initiate' }), visitID);

export const enterVisit = ({ page }: Caller, visitID: number) =>
  page.evaluate(async (id) => {
    const answer = await app.rarezeAPI('getVisit', { visitID: id });
    await app.store.multiDispatchUpdate({ data: answer?.data });
    await app.loadVisitIntoSession(answer!.visit!);
    await app.navigateTo({ flow: 'visit', reset: true });
  }, visitID);

/** Leaves the call page while the visit goes on. */
export async function leaveVisit({ page }: Caller): Promise<void> {
  await page.evaluate(async () => {
    await app.navigateTo({ flow: 'account', page: 'HelpPage', reset: true });
  });
  await page.getByTestId('video-container').waitFor({ state: 'detached' });
}
