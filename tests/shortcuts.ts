// Ways round the screens, for a test that is about something further on. Journeys take none of them.
import type { FlowName, PageName } from '@/navigation';
import type { Application } from '@/shell';
import { PASSWORD, type TestApplication } from './application';
import { Person, type PersonOptions } from './person';

declare global {
  var app: Application;
}

export type SignedIn = Person & { userID: number };

export interface EnterOptions extends PersonOptions {
  password?: string;
  /** When false, the person stays on the sign-in page until the test leads them elsewhere. */
  navigate?: boolean;
}

/** Signs in the demonstration's account of that name, on a device of its own and without the form. */
export async function enter(
  application: Pick<TestApplication, 'browser' | 'address'>,
  name: string,
  { password = PASSWORD, navigate = true, ...options }: EnterOptions = {},
): Promise<SignedIn> {
  const person = await Person.open(application, name, options);
  await person.finds('email');
  await person.page.evaluate(
    async ({ credentials, navigate }) => void (await app.login(credentials, { navigate })),
    { credentials: { email: `${name}@example.test`, password }, navigate },
  );
  return Object.assign(person, { userID: (await readUserID(person))! });
}

/** Gives the device a sensor, which takes each finger for its owner's, and loads the application anew. */
export async function addFingerSensor({ page }: Person): Promise<void> {
  const device = await page.context().newCDPSession(page);
  await device.send('WebAuthn.enable');
  const options = { protocol: 'ctap2', transport: 'internal', automaticPresenceSimulation: true } as const;
  await device.send('WebAuthn.addVirtualAuthenticator', {
    options: { ...options, hasResidentKey: true, hasUserVerification: true, isUserVerified: true },
  });
  await page.reload();
}

export const signOut = ({ page }: Person) =>
  page
    .evaluate(() => app.logout())
    .catch((error: Error) => {
      // On a computer the page loads anew, at times before it has answered.
      if (!error.message.includes('context was destroyed')) throw error;
    });

/** Signs in at the page of a practice's own identity provider, once that takes presses. */
export async function signInAtProvider({ page }: Person, email: string): Promise<void> {
  await page.evaluate(() => app.loadPractice('lakeside'));
  await page.locator('iframe').click({ trial: true });
  const provider = page.frameLocator('iframe');
  await provider.getByLabel('Email').fill(email);
  await provider.getByLabel('Password').fill(PASSWORD);
  await provider.getByRole('button').click();
}

/** The id of the signed-in user, or of the dependant for whom they act. */
export const readUserID = ({ page }: Person) =>
  page.evaluate(() => app.store.selectors.getCurrentUserID(app.store.getState()));

/** Until the person's application would hear of what others do. */
export async function listens({ page }: Person): Promise<void> {
  await page.waitForFunction(() =>
    app.pusher
      ?.allChannels()
      .some(({ name, subscribed }) => subscribed && name.endsWith('_notification_channel')),
  );
}

/** Without `name`, to the flow's first page. No way leads back. */
export const goTo = ({ page }: Person, flow: FlowName, name?: PageName) =>
  page.evaluate(async (route) => void (await app.navigateTo({ ...route, reset: true, unasked: true })), {
    flow,
    page: name,
  });

/** From outside, as the device hands it over. What comes of it is for the caller to await. */
export const openLink = ({ page }: Person, url: string) =>
  page.evaluate((link) => void Reflect.get(globalThis, 'mainApp').handleOpenURL({ url: link }), url);

/** Makes that visit the one that the pages are about. */
export const loadVisit = ({ page }: Person, visitID: number) =>
  page.evaluate(async (id) => {
    const answer = await app.rarezeAPI('getVisit', { visitID: id });
    await app.store.multiDispatchUpdate({ data: answer?.data });
    await app.loadVisitIntoSession(answer!.visit!);
  }, visitID);

/** Tells the service alone: the person's screen stays where it is. */
export const moveVisit = ({ page }: Person, visitID: number, state: string) =>
  page.evaluate((request) => app.rarezeAPI('updateVisitState', request), { visitID, state });

/** The browser refuses the next window that the page opens. */
export const blockNextWindow = ({ page }: Person) =>
  page.evaluate(() => {
    const { open } = window;
    window.open = () => {
      window.open = open;
      return null;
    };
  });
