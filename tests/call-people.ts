// The people of a call, and their way into a visit and out of it.
import type { Page } from 'playwright-core';
import type { TestApplication } from './application';
import { watchMedia } from './call-media';
import type { Device } from './person';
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

/** Leaves the call page while the visit goes on. */
export async function leaveVisit(caller: Caller): Promise<void> {
  await goTo(caller, 'account', 'HelpPage');
  await caller.page.getByTestId('video-container').waitFor({ state: 'detached' });
}
