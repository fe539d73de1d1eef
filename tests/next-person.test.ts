// One device, two people: the next one finds nothing of the one before, whichever way they come in.
import { expect, test } from 'vitest';
import { startSession } from '../service/sessions';
import { PASSWORD, readStorage } from './application';
import { runFreshApplication } from './fixture';
import { Person, VIEWS } from './person';
import { readUserID, signOut } from './shortcuts';

const application = await runFreshApplication();

const FIRST = /Elena|Marsh|patient@example/;
const NEXT = 'Rosa Delgado';
const HOME = 'UpcomingVisitPage';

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

/** A token of the next person's, as a link or the web UI brings it. */
const makeToken = () => startSession(application.world, application.user(NEXT));

/** Lets the next one sign in with a password. Answers their address. */
function addNext(): string {
  const { id, email } = application.user(NEXT);
  application.world.accounts.get(id)!.password = PASSWORD;
  return email;
}

async function isNowHere(person: Person): Promise<void> {
  await expect.poll(() => readUserID(person)).toBe(application.user(NEXT).id);
  await expect.poll(() => findTraces(person)).toEqual([]);
  expect(person.faults).toEqual([]);
}

const openLink = ({ page }: Person, url: string) =>
  page.evaluate((link) => {
    void Reflect.get(globalThis, 'mainApp').handleOpenURL({ url: link });
  }, url);

test.each(VIEWS)('by a password after a sign-out, on a %s', async (device) => {
  const person = await Person.open(application, 'patient', { device });
  await person.signIn();
  await person.reaches(HOME);
  await signOut(person);
  await person.signIn(addNext());
  await isNowHere(person);
});

test.each(VIEWS.flatMap((device) => ['', '&nuv=true'].map((kind) => [device, kind] as const)))(
  'by a link into the running application, on a %s %s',
  async (device, kind) => {
    const person = await Person.open(application, 'patient', { device });
    await person.signIn();
    await person.reaches(HOME);
    const link = `rareze://navigate?flow=patientHome&secure_authentication_token=${makeToken()}${kind}`;
    await openLink(person, link);
    await person.sees(/^Sign in as /);
    await person.pressButton('No');
    await person.seesNoMore('confirmModalDeny');
    expect(await readUserID(person)).toBe(application.user('patient').id);
    await openLink(person, link);
    await person.pressButton('Yes');
    await isNowHere(person);
  },
);
