// One device, two people: the next one finds nothing of the one before, whichever way they come in.
import { expect, test } from 'vitest';
import { startSession } from '../service/sessions';
import { PASSWORD, readStorage } from './application';
import { runApplication } from './fixture';
import { Person, VIEWS, type View } from './person';
import { addFingerSensor, openLink, readUserID, signInAtProvider, signOut } from './shortcuts';

const application = await runApplication();

const FIRST = /Elena|Marsh|patient@example/;
const NEXT = application.user('Rosa Delgado');

/** What the application holds and shows, as far as it names the first one. */
async function findTraces({ page }: Person): Promise<string[]> {
  const places = {
    store: await page.evaluate(() => JSON.stringify(app.store.getState())),
    record: await page.evaluate(() => JSON.stringify(app.store.recordedActions)),
    storage: await readStorage(page),
    screen: await page.locator('body').innerText(),
  };
  return Object.entries(places).flatMap(([place, text]) => {
    const found = FIRST.exec(text);
    return found ? [`${place}: ${text.slice(Math.max(0, found.index - 80), found.index + 80)}`] : [];
  });
}

/** Ways home for the next person, as a link or the web UI brings them. */
const makeLink = (more: object = {}) =>
  new URLSearchParams({
    flow: 'patientHome',
    secure_authentication_token: startSession(application.world, NEXT),
    ...more,
  });

async function followLink(person: Person, more?: object): Promise<void> {
  const link = `rareze://navigate?${makeLink(more)}`;
  await openLink(person, link);
  await person.sees(/^Sign in as /);
  await person.pressButton('No');
  await person.seesNoMore('confirmModalDeny');
  expect(await readUserID(person)).toBe(application.user('patient').id);
  await openLink(person, link);
  await person.pressButton('Yes');
}

/** Each begins with the first one signed in. */
const roads: Record<string, (person: Person) => Promise<unknown>> = {
  async 'by a password'(person) {
    await signOut(person);
    await person.signIn(NEXT.email);
  },
  'by a link into the running application': (person) => followLink(person),
  'by a link of the web UI’s': (person) => followLink(person, { nuv: true }),
  async 'by the web UI, where the account was changed'(person) {
    await person.page.evaluate(() => {
      void Reflect.get(globalThis, 'mainApp').switchToNuv('patient/settings');
    });
    const token = startSession(application.world, NEXT);
    const home = person.webUI.locator('#home');
    await home.evaluate((link: HTMLAnchorElement, newcomer) => {
      const way = new URL(link.href);
      way.searchParams.set('secureAuthenticationToken', newcomer);
      link.href = way.href;
    }, token);
    await home.click();
    // The cookie is still the first one's.
    await person.sees(/^Sign in as /);
    await person.pressButton('Yes');
  },
};

const isNextHere = (person: Person) => expect.poll(() => readUserID(person)).toBe(NEXT.id);

async function findsNothing(person: Person): Promise<void> {
  await isNextHere(person);
  await expect.poll(() => findTraces(person)).toEqual([]);
  // Back would lead to a page of the first one, in their name.
  expect(await person.page.evaluate(() => app.canNavigateBack())).toBe(false);
  expect(person.faults).toEqual([]);
}

const devices = new Map<View, Person>();

/** On the device that all share. */
async function letFirstIn(device: View): Promise<Person> {
  const known = devices.get(device);
  if (known) await signOut(known);
  const person = known ?? (await Person.open(application, 'patient', { device }));
  devices.set(device, person);
  await person.signIn();
  await person.reaches('UpcomingVisitPage');
  return person;
}

test.each(VIEWS.flatMap((device) => Object.keys(roads).map((road) => [road, device] as const)))(
  '%s, on a %s',
  async (road, device) => {
    const person = await letFirstIn(device);
    await roads[road]!(person);
    await findsNothing(person);
  },
);

test('by a finger, on a phone that knew the first one’s', async () => {
  const person = await Person.open(application, 'patient');
  await addFingerSensor(person);
  const enrol = async (email: string, isOn = false) => {
    await person.fillIn({ email, password: PASSWORD });
    if (!isOn) await person.press('biometrics_enabled_toggle');
    await person.page.getByRole('switch', { checked: true }).waitFor();
    await person.press('loginButton');
    await person.press('enable_biometrics');
    await person.reaches('UpcomingVisitPage');
    await signOut(person);
    await person.finds('biometry_button');
  };
  await enrol('patient@example.test');
  // After a sign-in with another person's password, the device no longer offers the first one's finger.
  await person.signIn(NEXT.email);
  await findsNothing(person);
  await signOut(person);
  // The switch was on as they signed in, and they have not said no to the offer that followed.
  await enrol(NEXT.email, true);
  await person.page.reload();
  await findsNothing(person);
});

test("by a practice's own identity provider", async () => {
  const { id } = application.world.practices.find(({ handle }) => handle === 'lakeside')!;
  NEXT.practice_ids = [...NEXT.practice_ids, id];
  const person = await letFirstIn('phone');
  await signOut(person);
  // After a reload the sign-in page offers e-mail address and password, which the first one used.
  await person.page.reload();
  await person.finds('email');
  await signInAtProvider(person, NEXT.email);
  await findsNothing(person);
});
