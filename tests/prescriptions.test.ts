// Prescribing and choosing a pharmacy, in the built application.
import type { Locator } from 'playwright-core';
import { beforeEach, describe, expect, test } from 'vitest';
import type { HealthDocument } from '@/store';
import { createResolvable } from '@/utils';
import { runFreshApplication } from './fixture';
import { type Person, VIEWS, type View } from './person';
import { enter, loadVisit, signOut } from './shortcuts';

/** Of the demonstration: Hannah's finished visit, her next one, and the visit of a child. */
const [FINISHED, IMPENDING, OF_A_CHILD] = [1010, 1008, 1004];
/**
 * Compared with the pharmacy_id of the posted orders, which is a number there, while amounts and
 * refills travel as strings.
 */
const EASTGATE = 7003;

/**
 * One application serves all the tests below. They count posted requests from zero, so the log
 * that `sent` reads has to begin empty for each test.
 */
const application = await runFreshApplication();
/**
 * Set by `signIn` and read by the helpers at the moment they are called, so a test signs in before
 * it uses any of them. Two tests running at once would take the page from each other.
 */
let person: Person;

// Runs ahead of the sign-in, which each test does in its own body, so the page first loads the
// visit when it is already canceled.
beforeEach(() => {
  // Its reminder would cover the page.
  application.world.visits.get(IMPENDING)!.state = 'canceled';
});

async function signIn(name: string, device: View) {
  person = await enter(application, name, { device });
}

/**
 * The order counts: the page belongs to a visit, so the visit is loaded before the application
 * goes there. Going there from within the application keeps the loaded state, which a fresh page
 * load could drop.
 */
async function openPrescriptions(view: View, visitID = FINISHED) {
  await signIn('provider', view);
  await loadVisit(person, visitID);
  // `evaluate` waits for the promise and carries its result over to the test; `true` stands in for
  // whatever the navigation resolves to, which need not survive that transfer.
  await person.page.evaluate(() =>
    app.navigateTo({ flow: 'visitHistory', page: 'PrescribeSummaryPage' }).then(() => true),
  );
}

async function openSummary() {
  await person.page.evaluate(() =>
    app.navigateTo({ flow: 'visitHistory', page: 'VisitSummaryPage' }).then(() => true),
  );
  // Callers click on the summary page straight afterwards, so the helper ends when that page is
  // there and not merely when the navigation has resolved.
  await person.reaches('VisitSummaryPage');
}

/** The bodies that were posted to a path with that ending. */
const sent = async (ending: string) =>
  (await application.requests('/api/', 'POST'))
    .filter(({ path }) => path.endsWith(ending))
    .map(({ body }) => JSON.parse(body));
/**
 * Takes the toasts as they are at this moment, without waiting, and keeps the messages of errors
 * alone. Call it after something visible has shown that the step is over.
 */
const failures = () =>
  person.page.evaluate(() =>
    app.getToasts().flatMap(({ _originalItem: { type, message } }) => (type === 'error' ? [message] : [])),
  );
/**
 * `fill` and `inputValue` need the field itself, so an element of another kind with the same test
 * ID is passed over.
 */
const input = (testID: string) => person.page.locator(`:is(input, textarea)[data-testid="${testID}"]`);
/**
 * Either mark counts, the ARIA attribute or a truly disabled control. It looks once and does not
 * wait for a change, so tests let a message or an answer arrive first; otherwise a button that is
 * about to change would be judged too early.
 */
const isDisabled = async (locator: Locator) =>
  (await locator.getAttribute('aria-disabled')) === 'true' || locator.isDisabled();
/**
 * The state is part of the selector, so `waitFor` keeps looking until the button may be pressed.
 * `isDisabled` could not wait like that.
 */
const canSave = () => person.page.locator('[data-testid=saveRX]:not([aria-disabled=true]):enabled').waitFor();

async function add(kind: 'Medication' | 'Supply') {
  await person.press('addMedicationSupply');
  await person.pressButton(kind);
  // The button of the list has to be gone, or the next step could still meet the list and not the
  // form.
  await person.seesNoMore('addMedicationSupply');
}

async function chooseDrug(name: string) {
  await input('medicationName').fill(name);
  await person.press(person.option(name));
}

/**
 * The button's disappearance is the sign of success, because the form stays open when saving
 * fails. Tests that expect a refusal therefore press `saveRX` themselves; this helper would wait
 * in vain.
 */
async function save() {
  await canSave();
  await person.press('saveRX');
  await person.seesNoMore('saveRX');
}

/**
 * Leaves the form filled in but not saved, so that a test can set up faults or change fields
 * before it calls `save`. The name must already be among the favorites: Ibuprofen gets there
 * during the first test.
 */
async function addFavorite(name = 'Amoxicillin') {
  await add('Medication');
  await person.press('favPrescriptionIcon');
  await person.pressText(name);
}

describe.each(VIEWS)('%s', (view) => {
  test('a provider writes, edits, favours and sends a medication and a supply', async () => {
    await openPrescriptions(view);
    await add('Medication');
    await chooseDrug('Ibuprofen');
    await person.choose('medicationStrength', '600 mg');
    await person.choose('medicationFrequency', '(tid)');
    await input('medicationDose').fill('2');
    await input('duration').fill('5');
    await input('refills').fill('1');
    await input('directionsToPharmacy').fill('Easy-open cap');
    // Ticked before saving, so the drug becomes a favorite together with the order.
    // `addFavorite('Ibuprofen')` relies on it further down, and the single post to
    // `save_to_favorites.json` shows that later edits don't add it again.
    await person.page.getByText('Favorite medications').click();
    await save();
    await person.sees('has been added as a favorite');
    // The amount is derived and never typed: 2 tablets, three times a day, for 5 days make 30.
    const written = {
      dispense: '30',
      dispense_unit_id: '26',
      refills: '1',
      instructions: 'Use 2 Tablets three times a day.',
      pharmacy_notes: 'Easy-open cap',
      no_substitutions: 'false',
      lexi_gen_product_id: 1111,
    };
    // `toMatchObject` passes over further fields of an object but not further elements of an
    // array: exactly one post with one order must have gone out.
    expect(await sent('/prescriptions')).toMatchObject([
      { prescriptions: [{ medication: { ...written, pharmacy_id: EASTGATE } }] },
    ]);

    await person.press('prescriptionEditBtn');
    await canSave();
    await input('refills').fill('3');
    // The patient is told of the dose that the amount is for.
    await input('medicationDose').fill('1,5');
    await save();
    // The comma is taken as a decimal point: 1.5 tablets, three times a day, for 5 days make 22.5
    // where 30 stood before.
    await person.sees('Dispense 22.5, Refill 3');
    const unchanged = { ...written, duration: '5', frequency: '(tid) Three times a day' };
    const instructions = 'Use 1.5 Tablets three times a day.';
    // The later keys replace those spread from `unchanged`. Refills, amount and instructions are
    // new, while the pharmacy notes, the unit and the rest must come through the edit as they were
    // written.
    expect(await sent('/save_prescription')).toMatchObject([
      { prescription: { ...unchanged, refills: '3', dose: '1.5', dispense: '22.5', instructions } },
    ]);

    await add('Supply');
    await person.press('favPrescriptionIcon');
    await person.page.getByText('Glucose test strips').click();
    // Pressed directly, since this first attempt must be turned down until the box is checked;
    // `save` would wait for the form to close.
    await person.press('saveRX');
    await person.sees('You need to confirm that this prescription');
    await person.page.getByText('By checking this box').click();
    await save();

    await person.press('submitAllPrescription');
    // The review writes "Refills" where the list wrote "Refill 3", so this text cannot be found in
    // the list by mistake.
    await person.sees('Dispense 22.5, Refills 3');
    await person.sees('Dispense 100, Refills 3');
    // The orders go out although no answer comes.
    await application.control('faults', { path: 'send_prescriptions', isCarriedOut: true, times: 1 });
    await person.press('confirmSubmitAllPrescription');
    await person.reads('Submitted');
    // The orders did go out, so the lost answer must not reach the provider as an error.
    expect(await failures()).toEqual([]);

    // Coming back to the lists with a new prescription sends nothing.
    await addFavorite('Ibuprofen');
    await save();
    await person.sees('Ready for Submission');
    await person.press('prescriptionEditBtn');
    await person.press('deleteRX');
    await person.press('confirmModalConfirm');
    await person.sees('Medication deleted successfully');
    // One request with both orders: neither the lost answer nor the return to the lists may cause
    // a second one, and the order deleted just now is in none.
    expect(await sent('/send_prescriptions')).toEqual([{ dosespot_prescription_ids: [2, 3] }]);
    expect(await sent('/save_to_favorites.json')).toHaveLength(1);
  });

  test('a patient finds a pharmacy on the map and keeps it', async () => {
    await signIn('patient', view);
    await person.page.evaluate(() => app.navigateTo('account/PharmacySearchPage').then(() => true));
    // Counts places and not requests: a repeated search at the same coordinates adds nothing. They
    // are compared as text because a `Set` would tell apart two parsed arrays with equal content.
    const searchedPlaces = async () =>
      new Set((await sent('/new_search')).map(({ coordinates }) => String(coordinates))).size;
    const marker = (name: string) => person.control('pharmacyMap').getByRole('button', { name });
    // Hovering waits until the marker has come to rest.
    await marker('Cove Road Pharmacy').hover();

    // Measured after the hover, when the map is on the page and at rest. The drag starts 60 pixels
    // from its left edge and close to the top.
    const box = (await person.control('pharmacyMap').boundingBox())!;
    const drag = async (pixels: number) => {
      await person.page.mouse.move(box.x + 60, box.y + 8);
      await person.page.mouse.down();
      // Intermediate steps give the map a series of moves, as a hand would, and not one jump.
      await person.page.mouse.move(box.x + 60 + pixels, box.y + 8, { steps: 4 });
      await person.page.mouse.up();
    };
    // The wait begins before the drag, or a quick answer could be missed. The pointer ends 60 +
    // width − 80 pixels from the left edge, which is 20 short of the right one, so it is released
    // over the map.
    await Promise.all([person.page.waitForResponse(/new_search/), drag(box.width - 80)]);
    expect(await searchedPlaces()).toBe(2);

    // This one lies five miles from the address: the map goes there, and that is no reason to search again.
    if (view === 'phone') await person.press('filterIcon');
    await input('pharmacyName').fill('north shore');
    if (view === 'phone') await person.press('applyPharmacyFiltersBtn');
    // The marker of the earlier result must be gone, which shows that the filter has taken effect
    // before the next click.
    await marker('Mill Pond').waitFor({ state: 'detached' });
    await marker('North Shore Pharmacy').click();
    await Promise.all([
      person.page.waitForResponse(/favorite_pharmacy/),
      person.press(view === 'phone' ? 'confirmModalConfirm' : 'savePharmacy'),
    ]);
    if (view === 'desktop') await person.sees('Pharmacy updated successfully');
    // One place more than after the drag. A search set off by the map's own move to the found
    // pharmacy would show up here as another.
    expect(await searchedPlaces()).toBe(3);
    // The post carries the pharmacy's `store_name`, which differs from the name on the marker.
    expect(await sent('/favorite_pharmacy')).toMatchObject([
      { favorite_pharmacy: { store_name: 'NORTH SHORE PHARM' } },
    ]);
  });
});

// Three ways to a wrongly enabled button are tried in turn: another drug under a strength already
// chosen, a check that fails, and answers that arrive in the wrong order.
test('nothing can be saved until the drug on screen is known to be no controlled substance', async () => {
  await openPrescriptions('phone');
  await add('Medication');
  await chooseDrug('Lisinopril');
  await person.choose('medicationStrength', '10 mg');
  await canSave();

  // The strength stays, and is checked for the new drug.
  await chooseDrug('Oxycodone');
  await person.sees('Controlled substances cannot be prescribed');
  expect(await isDisabled(person.control('saveRX'))).toBe(true);

  // The fault is used up by one request, so choosing the strength again sets off a check that
  // succeeds, and saving becomes possible.
  await application.control('faults', { path: 'medication_select', status: 500, times: 1 });
  await chooseDrug('Cetirizine');
  await person.sees('A system error occurred');
  expect(await isDisabled(person.control('saveRX'))).toBe(true);
  await person.choose('medicationStrength', '10 mg');
  await canSave();

  // The answer about an allowed drug comes after that about a controlled one.
  const held = createResolvable();
  // Holds back a single request within the browser. The check for the next drug passes freely and
  // so overtakes it.
  await person.page.route(/medication_select/, (route) => held.then(() => route.continue()), { times: 1 });
  // The request must be on its way before the drug changes; otherwise the route could catch the
  // check for Oxycodone instead.
  await Promise.all([
    person.page.waitForRequest(/medication_select/),
    person.choose('medicationStrength', '5 mg'),
  ]);
  await chooseDrug('Oxycodone');
  await person.sees('Controlled substances cannot be prescribed');
  await Promise.all([
    person.page.waitForEvent('requestfinished', (request) => request.url().includes('medication_select')),
    held.resolve(),
  ]);
  // One more entry after the late answer gives the page occasion to show its effect, as
  // `isDisabled` looks just once.
  await person.choose('medicationFrequency', '(qd)');
  expect(await isDisabled(person.control('saveRX'))).toBe(true);
});

test('a prescription is written once and sent once, whichever answers are lost or late', async () => {
  await openPrescriptions('phone');
  await addFavorite();
  await canSave();
  // The order is written but the answer is lost, and the two failing reads below keep the page
  // from finding it. The provider must therefore see an error although the order exists.
  await application.control('faults', {
    method: 'POST',
    path: '/prescriptions',
    isCarriedOut: true,
    times: 1,
  });
  // Nor does the service tell whether the order is there.
  await application.control('faults', { method: 'GET', path: '/prescriptions', status: 500, times: 2 });
  await person.press('saveRX');
  await person.sees('Error saving medication');
  // The second attempt must change the order that is already there. The count of posts to
  // `/prescriptions` further down is still one.
  await input('refills').fill('2');
  await save();
  await person.sees('Dispense 20, Refill 2');

  await person.press('prescriptionEditBtn');
  await canSave();
  await application.control('faults', {
    path: 'save_prescription',
    status: 422,
    body: { errors: ['It has been sent'] },
    times: 1,
  });
  // The message of the first failure has the same wording and would satisfy the next check by
  // itself.
  await person.page.evaluate(() => app.popAllToasts());
  await person.press('saveRX');
  await person.sees('Error saving medication');

  // A save counts although the lists can't be read, and those that are out of date cannot be sent.
  await canSave();
  await input('refills').fill('3');
  await application.control('faults', { method: 'GET', path: '/prescriptions', status: 500, times: 3 });
  await save();
  await person.sees('this list may be out of date');
  expect(await isDisabled(person.control('submitAllPrescription'))).toBe(true);
  await person.press('reloadPrescriptions');
  await person.sees('Ready for Submission');
  expect(await sent('/prescriptions')).toHaveLength(1);

  // A refusal, unlike a lost answer, leaves the orders unsent: the reason is shown and they stay
  // ready for another attempt.
  await application.control('faults', {
    path: 'send_prescriptions',
    status: 422,
    body: { errors: ['Line is down'] },
    times: 1,
  });
  await person.press('submitAllPrescription');
  await person.press('confirmSubmitAllPrescription');
  await person.sees('Line is down');
  await person.sees('Ready for Submission');

  // The session begins afresh with the visit while its orders are on their way.
  const held = createResolvable();
  // Without a limit on the number of times, every request to send is held until `held` resolves,
  // also one made after the return to the page.
  await person.page.route(/send_prescriptions/, (route) => held.then(() => route.continue()));
  await person.press('submitAllPrescription');
  await person.press('confirmSubmitAllPrescription');
  await person.seesNoMore('confirmSubmitAllPrescription');
  await openSummary();
  await Promise.all([
    person.page.waitForResponse(/\/prescriptions$/),
    person.page.getByText('ePrescribe').click(),
  ]);
  // Leaving the page must not make it forget that the orders are being sent, even when the lists
  // have just been read again and still call them unsent.
  expect(await isDisabled(person.control('submitAllPrescription'))).toBe(true);
  held.resolve();
  await person.reads('Submitted');
});

test('what a colleague or the patient changes during the review is reviewed before anything goes out; a deletion counts though its answer is lost', async () => {
  await openPrescriptions('phone');
  await addFavorite();
  await save();
  await person.press('submitAllPrescription');
  await person.finds('reviewedPrescription');
  // This is the service's own record, so changing it acts like a colleague's change while the
  // review is open on the page.
  const order = application.world.own('prescriptions').where(({ visit_id }) => visit_id === FINISHED)[0]!;
  Object.assign(order, { quantity: 90, status: 'Edited' });
  await person.press('confirmSubmitAllPrescription');
  await person.sees('have changed meanwhile');
  await person.sees('Dispense 90');
  await person.page.evaluate(() => app.popAllToasts());
  const visit = application.world.visits.get(FINISHED)!;
  const coveRoad = application.world.pharmacies.find(({ store_name }) => store_name?.startsWith('Cove Road'));
  application.world.users.get(visit.patient_id)!.pharmacy_id = coveRoad!.id;
  await person.press('confirmSubmitAllPrescription');
  await person.sees('have changed meanwhile');
  // The order keeps the pharmacy it was written for. As the patient's is now Cove Road, the review
  // has to name the difference.
  await person.sees('Goes to Eastgate Pharmacy');
  expect(await sent('/send_prescriptions')).toEqual([]);

  await person.page.evaluate(() => app.popAllToasts());
  await person.press('cancelSubmitAllPrescription');
  await person.press('prescriptionEditBtn');
  await canSave();
  await input('refills').fill('4');
  await application.control('faults', { path: 'delete_prescription', isCarriedOut: true, times: 1 });
  await person.press('deleteRX');
  await person.press('confirmModalConfirm');
  await person.sees('Medication deleted successfully');
  await person.seesNoMore('deleteRX');
  expect(await failures()).toEqual([]);

  await addFavorite();
  await save();
  await person.press('submitAllPrescription');
  await person.finds('reviewedPrescription');
  const sentElsewhere = application.world.own('prescriptions').where(({ visit_id }) => visit_id === FINISHED);
  // Another order, sent from elsewhere while its review is open. Confirming must notice this and
  // post nothing.
  Object.assign(sentElsewhere[0]!, { status: 'eRxSent' });
  await person.press('confirmSubmitAllPrescription');
  await person.sees('were submitted or deleted elsewhere');
  await person.sees('Submitted');
  expect(await sent('/send_prescriptions')).toEqual([]);
});

test("an edit begins with a colleague's changes and undoes none, and directions that were cut are said to be", async () => {
  await openPrescriptions('phone');
  await addFavorite();
  await save();
  const order = application.world.own('prescriptions').where(({ visit_id }) => visit_id === FINISHED)[0]!;
  Object.assign(order, { quantity: 60, instructions: 'Three at once' });
  const visit = application.world.visits.get(FINISHED)!;
  const document = application.documentOf(visit) as HealthDocument;
  // The dose is kept in the health document and the amount in the order, so a colleague's edit has
  // to be written in both places.
  const prescriptions = document.prescriptions!.map((summary) => ({ ...summary, dose: 3 }));
  application.world.vault.write(visit.vault_id, visit.health_doc_id, { ...document, prescriptions });
  await openSummary();
  await person.pressText('ePrescribe');
  await person.press('prescriptionEditBtn');
  await canSave();
  expect(await input('medicationDose').inputValue()).toBe('3');

  // Changed again while the form is open. Saving and deleting must both be refused, and the record
  // must keep the colleague's values.
  Object.assign(order, { quantity: 40, instructions: 'Use 2 Capsules twice a day.' });
  await input('refills').fill('2');
  await person.press('saveRX');
  await person.sees('A colleague has changed it meanwhile');
  await person.page.evaluate(() => app.popAllToasts());
  await person.press('deleteRX');
  await person.press('confirmModalConfirm');
  await person.sees('A colleague has changed it meanwhile');
  expect(order).toMatchObject({ quantity: 40, instructions: 'Use 2 Capsules twice a day.' });
  await person.page.evaluate(() => app.popAllToasts());
  order.status = 'eRxSent';
  await person.press('saveRX');
  await person.sees('A colleague has changed it meanwhile');

  await input('directionsToPatient').fill('');
  // Goes into the field that `fill` has just focused. Nine times 16 characters and 24 more make
  // 168, which is 28 over the limit of 140: a cut at the end would take away the whole warning
  // about the daily maximum.
  await person.page.keyboard.insertText(`${'Take with food. '.repeat(9)}Never more than 4 a day.`);
  await person.sees('at most 140 characters fit');
});

test('a prescription that meets the end of the session is said to be lost', async () => {
  await openPrescriptions('phone');
  await addFavorite();
  await canSave();
  // Has no limit on its number, so from here on the API answers everything with 401. The form had
  // to be ready before that, hence `canSave` above.
  await application.control('faults', { path: '/api/', status: 401 });
  await person.press('saveRX');
  await person.sees('We could not save what you changed last');
});

test('a sign-out waits until the orders are sent', async () => {
  await openPrescriptions('phone');
  await addFavorite();
  await save();
  await person.press('submitAllPrescription');
  await person.finds('reviewedPrescription');
  // Confirming reads the orders again before it sends them. The delay of 1.5 seconds on that read
  // lets the sign-out begin while the post has yet to go out.
  await application.control('faults', { method: 'GET', path: '/prescriptions', lag: 1500, times: 1 });
  await person.press('confirmSubmitAllPrescription');
  await signOut(person);
  expect(await sent('/send_prescriptions')).toHaveLength(1);
});

test('the review shows which order goes to another pharmacy after the pharmacy was changed', async () => {
  await openPrescriptions('phone');
  await addFavorite();
  await save();
  await person.press('pharmacyEdit');
  await person.pressButton('Select Harbor Drugs');
  await person.press('confirmModalConfirm');
  await person.seesNoMore('pharmacyMap');
  await addFavorite();
  await save();
  await person.press('submitAllPrescription');
  await person.finds('reviewedPrescription');
  // `allInnerTexts` does not wait, which is why `finds` comes first. The orders appear in the
  // sequence in which they were written.
  const [first, second] = await person.page.getByTestId('reviewedPrescription').allInnerTexts();
  expect(first).toContain('Goes to Eastgate Pharmacy');
  expect(second).not.toContain('Goes to');
});

test("a child's prescription needs height and weight", async () => {
  await openPrescriptions('phone', OF_A_CHILD);
  await addFavorite();
  await canSave();
  await person.press('saveRX');
  await person.sees('Pediatric patient height and weight are required');
  expect(await sent('/prescriptions')).toEqual([]);

  // Height and weight are entered outside the form of the order, so it is closed first.
  await person.press('cancelEditRX');
  await person.seesNoMore('saveRX');
  await input('ePrescribeHeightFt').fill('4');
  await input('ePrescribeHeightIN').fill('5');
  await input('ePrescribeWeight').fill('62');
  await addFavorite();
  await save();
  // 4 feet and 5 inches are sent as 4 × 12 + 5 = 53 inches.
  expect(await sent('/prescriptions')).toMatchObject([
    { height: 53, height_metric: 'in', weight: 62, weight_metric: 'lb' },
  ]);

  // An order tells the weight that a colleague has entered since.
  const visit = application.world.visits.get(OF_A_CHILD)!;
  const vitals = { height: 53, heightUnit: 'in', weight: 70, weightUnit: 'lb' };
  application.world.vault.write(visit.vault_id, visit.health_doc_id, {
    ...application.documentOf(visit),
    vitals,
  });
  // The page itself was given 62 pounds. For the post to say 70, the document has to be read again
  // before the order is written.
  await addFavorite();
  await save();
  expect((await sent('/prescriptions')).at(-1)).toMatchObject({ height: 53, weight: 70 });
  await person.press('submitAllPrescription');
  await person.sees('4 ft 5 inches');
  // Parents enter no number for their children.
  await person.press('confirmSubmitAllPrescription');
  await person.reads('Submitted');
  expect(await failures()).toEqual([]);
});

test('a patient who requests a visit goes on once the pharmacy is saved, and not before', async () => {
  await signIn('patient', 'phone');
  const route = { flow: 'requestVisit', page: 'PharmacySearchPage', force: true } as const;
  // The function runs in the browser and cannot see the test's variables, so the route is handed
  // over as an argument.
  await person.page.evaluate((target) => app.navigateTo(target).then(() => true), route);
  await person.pressButton('Select Eastgate Pharmacy');
  expect(await sent('/favorite_pharmacy')).toEqual([]);
  await application.control('faults', {
    path: 'favorite_pharmacy',
    status: 422,
    body: { errors: ['Not now'] },
    times: 1,
  });
  await person.press('savePharmacy');
  await person.sees('Not now');
  // The fault is used up, so this attempt succeeds. Only now may the map disappear.
  await person.press('savePharmacy');
  await person.seesNoMore('pharmacyMap');
  const kept = await person.page.evaluate(() => {
    const { selectors, getState } = app.store;
    return [
      selectors.getCurrentUserPharmacy(getState())?.name,
      selectors.getCurrentUser(getState())?.first_name,
    ];
  });
  // The first name is checked as well, because keeping the pharmacy must not wipe the rest of the
  // user's record.
  expect(kept).toEqual(['Eastgate Pharmacy', 'Elena']);
});

test("a pharmacy chosen in the side bar takes that visit's orders, also after a look at another patient, and not that one's", async () => {
  await signIn('provider', 'desktop');
  const sideBar = person.control('sideBar');
  await person.page.getByText('George Tanaka').first().click();
  await person.press('eprescribeSideBarTab');
  await person.press('pharmacyEdit');
  await person.pressButton('Select Eastgate Pharmacy');
  await person.press('confirmModalConfirm');
  await person.seesNoMore('pharmacyMap');
  await sideBar.getByText('Eastgate Pharmacy').waitFor();
  // No kind is chosen after this button here, so `addFavorite`, which waits for that choice, does
  // not fit.
  await person.press('addMedicationSupply');
  await person.press('favPrescriptionIcon');
  await person.pressText('Amoxicillin');
  await save();
  await person.sees('Ready for Submission');
  expect(await sent('/prescriptions')).toMatchObject([
    { prescriptions: [{ medication: { pharmacy_id: EASTGATE } }] },
  ]);

  await person.page.getByText('Sofia Reyes').first().click();
  await person.control('sideBarHeader').getByText('Sofia Reyes').waitFor();
  // Wait for the other patient's empty list before reading the side bar, since `innerText` looks
  // once and could still find the former patient's pharmacy.
  await person.sees('There are no saved prescriptions.');
  expect(await sideBar.innerText()).not.toContain('Eastgate');
  await person.page.getByText('George Tanaka').first().click();
  await person.control('sideBarHeader').getByText('George Tanaka').waitFor();
  await sideBar.getByText('Eastgate Pharmacy').first().waitFor();
});
