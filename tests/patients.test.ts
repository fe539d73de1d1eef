// The practice's patients: finding one, reading their profile, a visit on the spot, and the front desk.
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, describe, expect, test } from 'vitest';
import { PASSWORD, readStorage, recordConsole, TestApplication } from './application';

type View = 'phone' | 'desktop';

const SOON = { timeout: 20_000 };

let application: TestApplication;

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
afterEach(async () => {
  await application.closeAll();
  await application.control('reset');
});

const world = () => application.service.world;
const person = (name: string) => world().users.find(({ full_name }) => full_name === name)!;
const documentOf = (name: string) =>
  world().vault.read(person(name).vault_vault_id, person(name).vault_health_doc_id);
const quickVisits = () => world().visits.where((visit) => visit['kind'] === 'quick_entry');

const text = (page: Page, wanted: string | RegExp) =>
  page.getByText(wanted, { exact: true }).filter({ visible: true }).last();
const control = (page: Page, testID: string) => page.getByTestId(testID).filter({ visible: true }).last();
const rows = (page: Page) => page.getByTestId('patientList').getByTestId(/^rowClick\d+$/);
const lists = (page: Page, ...names: string[]) =>
  expect
    .poll(() => rows(page).allInnerTexts(), SOON)
    .toEqual(names.map((name) => expect.stringContaining(name)));
/** In a wide window the phone view stands in a frame. */
const signedIn = (page: Page) =>
  page
    .frames()
    .at(-1)!
    .evaluate(() => globalThis.app?.store.selectors.getCurrentUser(app.store.getState())?.email)
    .catch(() => undefined);

async function enter(name: string, view: View): Promise<Page> {
  const desktop = { path: '?view=desktop', viewport: { width: 1280, height: 800 } };
  const page = await application.open({ person: name, ...(view === 'desktop' && desktop) });
  await recordConsole(page);
  await page.reload();
  await page.getByTestId('email').waitFor();
  await page.evaluate(
    async (credentials) => {
      await app.login(credentials);
    },
    { email: `${name}@example.test`, password: PASSWORD },
  );
  return page;
}

async function choose(page: Page, testID: string, option: string): Promise<void> {
  await control(page, testID).click();
  await text(page, option).click();
}

async function chooseVisit(page: Page, visitTypeField: string): Promise<void> {
  await choose(page, visitTypeField, 'General visit');
  await choose(page, 'createVisitLocation', 'Alaska');
  await choose(page, 'createVisitProvider', 'Dr. Daniel Whitlock');
}

describe('a provider in the desktop view', () => {
  async function openPatients(): Promise<Page> {
    const page = await enter('provider', 'desktop');
    await text(page, 'George Tanaka').waitFor();
    await control(page, 'patientsTab').click();
    await text(page, 'Aaron Abbott').waitFor();
    return page;
  }

  async function pick(page: Page, name: string): Promise<void> {
    await control(page, 'createPatientSearchFilterTestID').fill(name);
    await control(page, 'selectPatientOption0').filter({ hasText: name }).click();
    await lists(page, name);
  }

  test('pages through the patients, filters them, and finds one whose past visit opens', async () => {
    const page = await openPatients();
    await rows(page).first().hover();
    await expect
      .poll(async () => {
        await page.mouse.wheel(0, 1500);
        return text(page, 'Yuki Quinn').count();
      }, SOON)
      .toBe(1);

    await choose(page, 'patientStatusFilterTestID', 'Pending');
    await lists(
      page,
      'Aaron Fontaine',
      'Bianca Quinn',
      'Dana Abbott',
      'Ivan Novak',
      'Nadia Fontaine',
      'Oscar Quinn',
    );

    await pick(page, 'Elena Marsh');
    await page.evaluate(
      (id) =>
        app.store.multiDispatchUpdate({ data: { users: [{ id, full_name_with_prefix: 'Elena Moor' }] } }),
      person('Elena Marsh').id,
    );
    await lists(page, 'Elena Moor');

    await control(page, 'patientRowMoreLess0').click();
    await control(page, 'visitHistory').click();
    await text(page, 'Sore throat and fever').click();
    await text(page, 'Streptococcal pharyngitis.').waitFor();
    await text(page, /^Amoxicillin \(/).waitFor();
    await control(page, 'panelBack').click();
    await control(page, 'personalInfo').click();
    await text(page, 'Contact Information').waitFor();
  });

  test('makes a quick-entry visit; another visit type takes the provider back', async () => {
    const page = await openPatients();
    await rows(page).first().getByTestId('patientRowCreateVisitButton').click();
    await choose(page, 'createVisitVisitType', 'Yearly checkup');
    await chooseVisit(page, 'createVisitVisitType');
    await choose(page, 'createVisitVisitType', 'Skin visit');
    expect(await control(page, 'createVisitProvider').inputValue()).toBe('');
    expect(await control(page, 'confirmModalConfirm').isDisabled()).toBe(true);

    await choose(page, 'createVisitLocation', 'Alaska');
    await choose(page, 'createVisitProvider', 'Dr. Priya Raman');
    await control(page, 'confirmModalConfirm').click();
    await text(page, 'Visit successfully created.').waitFor();
    expect(quickVisits()).toMatchObject([
      {
        state: 'submitted',
        patient_id: person('Aaron Abbott').id,
        preferred_physician_id: person('Priya Raman').id,
        patient_location: 'AK',
      },
    ]);
    expect(await page.getByTestId('patientProfile').count()).toBe(0);
  });

  test('creates a patient whom the search did not find', async () => {
    const page = await openPatients();
    await control(page, 'createPatientSearchFilterTestID').fill('Zora');
    await text(page, 'No Patient Found').waitFor();
    await control(page, 'createPatient').click();
    const values = {
      firstName: 'Zora',
      lastName: 'Young',
      dob: '03/04/1985',
      email: 'zora@example.test',
      phone: '2075550100',
    };
    for (const [testID, value] of Object.entries(values)) await control(page, testID).fill(value);
    await control(page, 'createPatient').click();
    await lists(page, 'Zora Young');
  });

  test('acknowledges changed allergies, but only once the vault has taken it', async () => {
    const page = await enter('provider', 'desktop');
    await text(page, 'George Tanaka').click();
    await control(page, 'patientProfileSideBarTab').click();
    const acknowledge = async () => {
      await control(page, 'confirmChart').click();
      await page.getByRole('dialog').getByText('Medication Allergies').waitFor();
      await control(page, 'confirmModalConfirm').click();
      await page.getByRole('dialog').waitFor({ state: 'detached' });
    };
    await application.control('faults', { method: 'PATCH', path: '/vault/', status: 500, times: 1 });
    await acknowledge();
    expect(documentOf('George Tanaka')).not.toHaveProperty('confirmed_at');

    await acknowledge();
    await text(page, /^Health record confirmed at: /).waitFor();
    expect(documentOf('George Tanaka')).toMatchObject({
      confirmed_phh: { allergies_medications: ['Penicillin'] },
      confirmed_by_physician_id: person('Amara Osei').id,
    });
  });

  test("reads a past visit without touching the current visit's prescriptions", async () => {
    world().visits.find(({ state }) => state === 'submitted')!.patient_id = person('Elena Marsh').id;
    const page = await enter('provider', 'desktop');
    await text(page, 'Elena Marsh').click();
    await control(page, 'patientProfileSideBarTab').click();
    await control(page, 'visitHistory').click();
    await text(page, 'Sore throat and fever').click();
    await text(page, /^Amoxicillin \(/).waitFor();
    const held = await page.evaluate(() => JSON.stringify(app.store.getState().data.session.visit));
    expect(held).not.toContain('Amoxicillin');
  });
});

test('on a phone a provider searches, opens the chart links and makes a quick-entry visit', async () => {
  const page = await enter('provider', 'phone');
  await text(page, 'George Tanaka').waitFor();
  await page.getByRole('button', { name: 'Menu' }).click();
  await text(page, 'Patients').click();
  await control(page, 'patientSearchFilterTestID').fill('yuki q');
  await lists(page, 'Yuki Quinn');
  await text(page, 'Yuki Quinn').click();
  await text(page, 'Family History').waitFor();
  await text(page, 'Create Visit').click();
  await chooseVisit(page, 'createQuickEntryVisitVisitType');
  await control(page, 'createQuickEntryVisitButton').click();
  await text(page, 'Aaron Abbott').waitFor();
  expect(quickVisits()).toMatchObject([{ state: 'submitted', patient_id: person('Yuki Quinn').id }]);
});

describe('the front desk', () => {
  async function register(page: Page, first_name: string, last_name: string, dob: string): Promise<void> {
    const values = { first_name, last_name, dob, addressLine1: '5 Elm', city: 'Juneau', zipCode: '99801' };
    for (const [testID, value] of Object.entries(values)) await control(page, testID).fill(value);
    await choose(page, 'state', 'Alaska');
    await choose(page, 'gender', 'Female');
    await control(page, 'advocateAddPatient').click();
  }

  async function expectWindowOf(page: Page, testID: string, email: string): Promise<void> {
    const opening = page.context().waitForEvent('page');
    await control(page, testID).click();
    const opened = await opening;
    await expect.poll(() => signedIn(opened), SOON).toBe(email);
    await expect.poll(() => control(page, 'first_name').inputValue(), SOON).toBe('');
  }

  test('enrols a patient, meets a probable duplicate, checks patients in, and stays itself', async () => {
    const page = await enter('frontdesk', 'desktop');
    await register(page, 'Nora', 'Newman', '01/02/1980');
    await control(page, 'addNewPatientCheckInButton').waitFor();
    const nora = person('Nora Newman');
    expect(nora).toMatchObject({ dob: '1980-01-02', email: expect.stringMatching(/^noemail-\d+@/) });
    expect(world().addresses.get(nora.address_id)).toMatchObject({ line1: '5 Elm', state: 'AK' });
    await expectWindowOf(page, 'addNewPatientCheckInButton', nora.email);

    await register(page, 'Maria', 'Santos', '06/18/1975');
    await text(page, 'msantos@example.test').waitFor();
    expect(await control(page, 'duplicatePatientModalConfirmButton').isDisabled()).toBe(true);
    await text(page, 'msantos@example.test').click();
    await expectWindowOf(page, 'duplicatePatientModalConfirmButton', 'msantos@example.test');

    await control(page, 'checkInTab').click();
    await control(page, 'advocateCheckInForm').getByTestId('email').fill('patient@example.test');
    await page.evaluate(() => {
      const { open } = window;
      window.open = () => {
        window.open = open;
        return null;
      };
    });
    await control(page, 'advocateCheckInUser').click();
    await text(page, /^Your browser did not open the sign-in window/).waitFor();
    await expectWindowOf(page, 'advocateCheckInUser', 'patient@example.test');

    const state = await page.evaluate(() => JSON.stringify([app.store.getState(), logged]));
    const kept = state + (await readStorage(page));
    const cookies = await page.context().cookies(application.address('', 'check-in'));
    expect(cookies.filter(({ value }) => !kept.includes(value))).toHaveLength(1);
    await page.reload();
    await expect.poll(() => signedIn(page), SOON).toBe('frontdesk@example.test');
  });

  test('on a phone enrols a patient, and is told when only the address was not saved', async () => {
    const page = await enter('frontdesk', 'phone');
    await application.control('faults', { method: 'POST', path: '/addresses', status: 500 });
    await register(page, 'Nora', 'Newman', '01/02/1980');
    await text(page, /address could not be saved.*Successfully added patient Nora Newman!/s).waitFor();
    await control(page, 'alertModalConfirm').click();
    await expect.poll(() => control(page, 'first_name').inputValue(), SOON).toBe('');
  });
});
