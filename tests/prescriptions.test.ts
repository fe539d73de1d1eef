// Prescribing and choosing a pharmacy, in the built application.
import type { Locator, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { createResolvable } from '@/utils';
import { PASSWORD, TestApplication } from './application';

type View = 'phone' | 'desktop';
const VIEWS: View[] = ['phone', 'desktop'];

/** Of the demonstration: Hannah's finished visit, her next one, and the visit of a child. */
const [FINISHED, IMPENDING, OF_A_CHILD] = [1010, 1008, 1004];
const EASTGATE = 7003;

let application: TestApplication;
let page: Page;
let posts: { path: string; body: Record<string, unknown> }[];

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
beforeEach(async () => {
  await application.control('reset');
  // Its reminder would cover the page.
  application.service.world.visits.get(IMPENDING)!.state = 'canceled';
});
afterEach(() => application.closeAll());

async function signIn(email: string, view: View) {
  const isDesktop = view === 'desktop';
  page = await application.open(
    isDesktop ? { path: '?view=desktop', viewport: { width: 1280, height: 800 } } : {},
  );
  posts = [];
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().includes('/api/'))
      posts.push({ path: new URL(request.url()).pathname, body: request.postDataJSON() });
  });
  await page.waitForFunction(() => globalThis.app?.isAppReady());
  await page.evaluate((account) => globalThis.app.login(account).then(() => true), {
    email,
    password: PASSWORD,
  });
}

async function openPrescriptions(view: View, visitID = FINISHED) {
  await signIn('provider@example.test', view);
  await page.evaluate(async (visitID) => {
    const { app } = globalThis;
    await app.store.multiDispatchUpdate((await app.rarezeAPI('getVisit', { visitID }))!);
    await app.loadVisitIntoSession(app.store.selectors.getVisit(app.store.getState(), visitID)!);
    await app.navigateTo({ flow: 'visitHistory', page: 'PrescribeSummaryPage' });
  }, visitID);
}

const sent = (ending: string) => posts.filter(({ path }) => path.endsWith(ending)).map(({ body }) => body);
const control = (testID: string) => page.getByTestId(testID).last();
const input = (testID: string) => page.locator(`:is(input, textarea)[data-testid="${testID}"]`);
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
const see = (text: string | RegExp) => page.getByText(text).first().waitFor();
const option = (text: string | RegExp) =>
  page.locator('[role=option], [role=menuitem]').filter({ hasText: text }).first();
const isDisabled = async (locator: Locator) =>
  (await locator.getAttribute('aria-disabled')) === 'true' || locator.isDisabled();
const canSave = () => page.locator('[data-testid=saveRX]:not([aria-disabled=true]):enabled').waitFor();

async function choose(testID: string, text: string) {
  await control(testID).click();
  await option(text).click();
}

async function add(kind: 'Medication' | 'Supply') {
  await control('addMedicationSupply').click();
  await button(kind).click();
  await control('addMedicationSupply').waitFor({ state: 'detached' });
}

async function chooseDrug(name: string) {
  await input('medicationName').fill(name);
  await option(name).click();
}

async function save() {
  await canSave();
  await control('saveRX').click();
  await control('saveRX').waitFor({ state: 'detached' });
}

async function addFavorite(directions = 'Use 1 Capsule twice a day.') {
  await add('Medication');
  await control('favPrescriptionIcon').click();
  await page.getByText(directions).click();
}

describe.each(VIEWS)('%s', (view) => {
  test('a provider writes, edits, favours and sends a medication and a supply', async () => {
    await openPrescriptions(view);
    await add('Medication');
    await chooseDrug('Ibuprofen');
    await choose('medicationStrength', '600 mg');
    await choose('medicationFrequency', '(tid)');
    await input('medicationDose').fill('2');
    await input('duration').fill('5');
    await input('refills').fill('1');
    await input('directionsToPharmacy').fill('Easy-open cap');
    await page.getByText('Favorite medications').click();
    await save();
    await see('has been added as a favorite');
    const written = {
      dispense: '30',
      dispense_unit_id: '26',
      refills: '1',
      instructions: 'Use 2 Tablets three times a day.',
      pharmacy_notes: 'Easy-open cap',
      no_substitutions: 'false',
      lexi_gen_product_id: 1111,
    };
    expect(sent('/prescriptions')).toMatchObject([
      { prescriptions: [{ medication: { ...written, pharmacy_id: EASTGATE } }] },
    ]);

    await control('prescriptionEditBtn').click();
    await canSave();
    await input('refills').fill('3');
    await save();
    await see('Dispense 30, Refill 3');
    const unchanged = { ...written, duration: '5', dose: '2', frequency: '(tid) Three times a day' };
    expect(sent('/save_prescription')).toMatchObject([{ prescription: { ...unchanged, refills: '3' } }]);

    await add('Supply');
    await control('favPrescriptionIcon').click();
    await page.getByText('Glucose test strips').click();
    await control('saveRX').click();
    await see('You need to confirm that this prescription');
    await page.getByText('By checking this box').click();
    await save();

    await control('submitAllPrescription').click();
    await see('Dispense 30 Tablet(s), Refills 3');
    await see('Dispense 100 Strip(s), Refills 3');
    await control('confirmSubmitAllPrescription').click();
    await page.getByText('Submitted', { exact: true }).waitFor();

    // Coming back to the lists with a new prescription sends nothing.
    await addFavorite('Use 2 Tablets three times a day.');
    await save();
    await see('Ready for Submission');
    await control('prescriptionEditBtn').click();
    await control('deleteRX').click();
    await control('confirmModalConfirm').click();
    await see('Medication deleted successfully');
    expect(sent('/send_prescriptions')).toEqual([{ dosespot_prescription_ids: [2, 3] }]);
    expect(sent('/save_to_favorites.json')).toHaveLength(1);
  });

  test('a patient finds a pharmacy on the map and keeps it', async () => {
    await signIn('patient@example.test', view);
    await page.evaluate(() => globalThis.app.navigateTo('account/PharmacySearchPage').then(() => true));
    const searchedPlaces = () =>
      new Set(sent('/new_search').map(({ coordinates }) => String(coordinates))).size;
    const marker = (name: string) => control('pharmacyMap').getByRole('button', { name });
    // Hovering waits until the marker has come to rest.
    await marker('Cove Road Pharmacy').hover();

    const box = (await control('pharmacyMap').boundingBox())!;
    const drag = async (pixels: number) => {
      await page.mouse.move(box.x + 60, box.y + 8);
      await page.mouse.down();
      await page.mouse.move(box.x + 60 + pixels, box.y + 8, { steps: 4 });
      await page.mouse.up();
    };
    await Promise.all([page.waitForResponse(/new_search/), drag(box.width - 80)]);
    expect(searchedPlaces()).toBe(2);

    // This one lies five miles from the address: the map goes there, and that is no reason to search again.
    if (view === 'phone') await control('filterIcon').click();
    await input('pharmacyName').fill('north shore');
    if (view === 'phone') await control('applyPharmacyFiltersBtn').click();
    await marker('Mill Pond').waitFor({ state: 'detached' });
    await marker('North Shore Pharmacy').click();
    await control(view === 'phone' ? 'confirmModalConfirm' : 'savePharmacy').click();
    await see('Pharmacy updated successfully');
    expect(searchedPlaces()).toBe(3);
    expect(sent('/favorite_pharmacy')).toMatchObject([
      { favorite_pharmacy: { store_name: 'NORTH SHORE PHARM' } },
    ]);
  });
});

test('nothing can be saved until the drug on screen is known to be no controlled substance', async () => {
  await openPrescriptions('phone');
  await add('Medication');
  await chooseDrug('Lisinopril');
  await choose('medicationStrength', '10 mg');
  await canSave();

  // The strength stays, and is checked for the new drug.
  await chooseDrug('Oxycodone');
  await see('Controlled substances cannot be prescribed');
  expect(await isDisabled(control('saveRX'))).toBe(true);

  await application.control('faults', { path: 'medication_select', status: 500, times: 1 });
  await chooseDrug('Cetirizine');
  await see('We could not check this medication');
  expect(await isDisabled(control('saveRX'))).toBe(true);
  await control('checkMedicationAgain').click();
  await canSave();

  // The answer about an allowed drug comes after that about a controlled one.
  const held = createResolvable();
  await page.route(/medication_select/, (route) => held.then(() => route.continue()), { times: 1 });
  await Promise.all([page.waitForRequest(/medication_select/), choose('medicationStrength', '5 mg')]);
  await chooseDrug('Oxycodone');
  await see('Controlled substances cannot be prescribed');
  await Promise.all([
    page.waitForEvent('requestfinished', (request) => request.url().includes('medication_select')),
    held.resolve(),
  ]);
  await choose('medicationFrequency', '(qd)');
  expect(await isDisabled(control('saveRX'))).toBe(true);
});

test('a prescription is written once and sent once, whichever answers are lost or late', async () => {
  await openPrescriptions('phone');
  await addFavorite();
  await canSave();
  await application.control('faults', {
    method: 'POST',
    path: '/prescriptions',
    isCarriedOut: true,
    times: 1,
  });
  await control('saveRX').click();
  await see('Error saving medication');
  await input('refills').fill('2');
  await save();
  await see('Dispense 20, Refill 2');

  // A save counts although the reload after it fails, and a list that is out of date cannot be sent.
  await control('prescriptionEditBtn').click();
  await canSave();
  await application.control('faults', { method: 'GET', path: '/prescriptions', status: 500, times: 2 });
  await save();
  await see('this list may be out of date');
  expect(await isDisabled(control('submitAllPrescription'))).toBe(true);
  await control('reloadPrescriptions').click();
  await see('Ready for Submission');
  expect(sent('/prescriptions')).toHaveLength(1);

  await application.control('faults', {
    path: 'send_prescriptions',
    status: 422,
    body: { errors: ['Line is down'] },
    times: 1,
  });
  await control('submitAllPrescription').click();
  await control('confirmSubmitAllPrescription').click();
  await see('Line is down');
  await see('Ready for Submission');

  // The session begins afresh with the visit while its orders are on their way.
  const held = createResolvable();
  await page.route(/send_prescriptions/, (route) => held.then(() => route.continue()));
  await control('submitAllPrescription').click();
  await control('confirmSubmitAllPrescription').click();
  await control('confirmSubmitAllPrescription').waitFor({ state: 'detached' });
  await page.evaluate(() =>
    globalThis.app.navigateTo({ flow: 'visitHistory', page: 'VisitSummaryPage' }).then(() => true),
  );
  await page.getByText('ePrescribe').click();
  await page.locator('[data-testid=addMedicationSupply]:is([aria-disabled=true], :disabled)').waitFor();
  held.resolve();
  await page.getByText('Submitted', { exact: true }).waitFor();
});

test('the review shows where each order goes after the pharmacy was changed', async () => {
  await openPrescriptions('phone');
  await addFavorite();
  await save();
  await control('pharmacyEdit').click();
  await button('Select Harbor Drugs').click();
  await control('confirmModalConfirm').click();
  await control('pharmacyMap').waitFor({ state: 'detached' });
  await addFavorite();
  await save();
  await control('submitAllPrescription').click();
  await control('reviewedPrescription').waitFor();
  const [first, second] = await page.getByTestId('reviewedPrescription').allInnerTexts();
  expect(first).toMatch(/Goes to Eastgate Pharmacy.*not the visit's present pharmacy/s);
  expect(second).toMatch(/Goes to Harbor Drugs$/);
});

test("a child's prescription needs height and weight", async () => {
  await openPrescriptions('phone', OF_A_CHILD);
  await addFavorite();
  await canSave();
  await control('saveRX').click();
  await see('Pediatric patient height and weight are required');
  expect(sent('/prescriptions')).toEqual([]);

  await control('cancelEditRX').click();
  await control('saveRX').waitFor({ state: 'detached' });
  await input('ePrescribeHeightFt').fill('4');
  await input('ePrescribeHeightIN').fill('5');
  await input('ePrescribeWeight').fill('62');
  await addFavorite();
  await save();
  expect(sent('/prescriptions')).toMatchObject([
    { height: 53, height_metric: 'in', weight: 62, weight_metric: 'lb' },
  ]);
  await control('submitAllPrescription').click();
  await see('4 ft 5 inches');
});

test('a patient who requests a visit goes on once the pharmacy is saved, and not before', async () => {
  await signIn('patient@example.test', 'phone');
  const route = { flow: 'requestVisit', page: 'PharmacySearchPage', force: true } as const;
  await page.evaluate((target) => globalThis.app.navigateTo(target).then(() => true), route);
  await button('Select Eastgate Pharmacy').click();
  expect(sent('/favorite_pharmacy')).toEqual([]);
  await application.control('faults', {
    path: 'favorite_pharmacy',
    status: 422,
    body: { errors: ['Not now'] },
    times: 1,
  });
  await control('savePharmacy').click();
  await see('Not now');
  await control('savePharmacy').click();
  await control('pharmacyMap').waitFor({ state: 'detached' });
  const kept = await page.evaluate(() => {
    const { selectors, getState } = globalThis.app.store;
    return [
      selectors.getCurrentUserPharmacy(getState())?.name,
      selectors.getCurrentUser(getState())?.first_name,
    ];
  });
  expect(kept).toEqual(['Eastgate Pharmacy', 'Elena']);
});

test("a pharmacy chosen in the side bar takes that visit's orders, and not the next patient's", async () => {
  await signIn('provider@example.test', 'desktop');
  const sideBar = control('sideBar');
  await page.getByText('George Tanaka').first().click();
  await control('eprescribeSideBarTab').click();
  await control('pharmacyEdit').click();
  await button('Select Eastgate Pharmacy').click();
  await control('confirmModalConfirm').click();
  await control('pharmacyMap').waitFor({ state: 'detached' });
  await sideBar.getByText('Eastgate Pharmacy').waitFor();
  await control('addMedicationSupply').click();
  await control('favPrescriptionIcon').click();
  await page.getByText('Use 1 Capsule twice a day.').click();
  await save();
  await see('Ready for Submission');
  expect(sent('/prescriptions')).toMatchObject([
    { prescriptions: [{ medication: { pharmacy_id: EASTGATE } }] },
  ]);

  await page.getByText('Sofia Reyes').first().click();
  await control('sideBarHeader').getByText('Sofia Reyes').waitFor();
  await see('There are no saved prescriptions.');
  expect(await sideBar.innerText()).not.toContain('Eastgate');
});
