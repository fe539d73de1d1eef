// The people of a call, and their way into a visit and out of it.
import type { Page } from 'playwright-core';
import type { TestApplication } from './application';
import { watchMedia } from './call-media';
import { type Device, PATIENCE } from './person';
import { enter, goTo, loadVisit, moveVisit, type SignedIn } from './shortcuts';

export type Caller = SignedIn;

/** The person stays where they are, and their media are watched unless `prepare` does something else. */
export const signIn = (
  application: Pick<TestApplication, 'browser' | 'address'>,
  name: string,
  device: Device,
  prepare: (page: Page) => Promise<unknown> = watchMedia,
): Promise<Caller> => enter(application, name, { device, prepare, navigate: false });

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

export const startVisit = (provider: Caller, visitID: number) => moveVisit(provider, visitID, 'initiate');

export async function enterVisit(caller: Caller, visitID: number): Promise<void> {
  await loadVisit(caller, visitID);
  await goTo(caller, 'visit');
}

/** The patient arrives for their appointment, and waits on the call screen. */
export async function arrive(patient: Caller): Promise<number> {
  const visitID = await beginWaiting(patient);
  await enterVisit(patient, visitID);
  return visitID;
}

export async function takeCall(provider: Caller, visitID: number): Promise<void> {
  await startVisit(provider, visitID);
  await enterVisit(provider, visitID);
}

/** Touches the picture, which brings the controls, and presses one before they go again. */
export async function pressControl({ page }: Pick<Caller, 'page'>, testID: string): Promise<void> {
  // Found and pressed in one step: they stay for only two seconds.
  const press = (id: string) => {
    const control = document.querySelector<HTMLElement>(`[data-testid="${id}"]:not([aria-disabled=true])`);
    control?.click();
    return Boolean(control);
  };
  for (const deadline = Date.now() + PATIENCE.timeout; ; ) {
    await page.getByTestId('video-container').click({ position: { x: 200, y: 260 } });
    try {
      return void (await page.waitForFunction(press, testID, { timeout: 10_000 }));
    } catch (error) {
      if (Date.now() > deadline) throw error;
    }
  }
}

/** Leaves the call page while the visit goes on. */
export async function leaveVisit(caller: Caller): Promise<void> {
  await goTo(caller, 'account', 'HelpPage');
  await caller.page.getByTestId('video-container').waitFor({ state: 'detached' });
}
