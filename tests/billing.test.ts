// A patient's card and insurance, and what a provider charges for a visit.
import { describe, expect, test } from 'vitest';
import { readStorage, recordConsole } from './application';
import { runFreshApplication } from './fixture';
import { chooseInsurer } from './journeys/shared-steps';
import { type Person, VIEWS, type View } from './person';
import { enter, goTo } from './shortcuts';

const application = await runFreshApplication();

/**
 * navigate: false leaves it to each test to choose its first page with goTo. The console is
 * recorded from the start because the card test searches what was logged.
 */
const comeIn = (name: string, device?: View) =>
  enter(application, name, { device, prepare: recordConsole, navigate: false });

/**
 * Looks in the store of the page, not in the service's world, so it shows what the application
 * itself knows. It is undefined while nobody of that first name has been loaded.
 */
const findUser = (person: Person, name: string) =>
  person.page.evaluate((wanted) => {
    const { selectors, getState } = app.store;
    return selectors.getUsers(getState()).find(({ first_name }) => first_name === wanted);
  }, name);

/** Comes back from the web UI's choice of patient. */
const comeBack = (person: Person, parameters: Record<string, unknown>) =>
  person.page.evaluate(async (query) => {
    // The query is built in the test and reaches the page as one string: { selectedUserId: 999,
    // initialFlow: 'nuvSubmitVisit' } becomes "selectedUserId=999&initialFlow=nuvSubmitVisit"
    // after the fixed flow. Each value goes through String, so an undefined id would be sent as
    // the word "undefined".
    await app.handleIntentURI(`rareze://navigate?flow=nuvInsuranceNextFlow&${query}`);
  }, new URLSearchParams(
    Object.entries(parameters).map(([name, value]) => [name, String(value)]),
  ).toString());

async function enterCard(person: Person, number: string): Promise<void> {
  await person.paste('ccNumber', number);
  // Tests call this again after a refusal, when the old date may still stand in the field. It is
  // emptied first, because typing key by key adds to what is there.
  await person.paste('expiryDate', '');
  await person.control('expiryDate').pressSequentially('1260');
  await person.paste('cvcField', '987');
  await person.press('saveCreditCard');
}

/**
 * Expects that an insurer has been chosen already, and returns after the press without waiting for
 * a result. The callers check what came of it.
 */
async function enterPolicy(person: Person, number: string): Promise<void> {
  await person.paste('policy_number', number);
  await person.press('acceptAgreement');
  await person.press('updateInsurance');
}

/** Starts a request for a visit that costs something, and answers its id. */
const beginSkinVisit = (person: Person) =>
  person.page.evaluate(async () => {
    const { selectors, getState } = app.store;
    // The numbers belong to records of the demonstration. The patient is added from the store, so
    // the request is for whoever is the current user at that moment.
    const request = { practiceID: 12, visitTypeID: 42, provider: { id: 171 }, aasmState: 'unsubmitted' };
    const answer = await app.rarezeAPI('createVisit', {
      ...request,
      patient: selectors.getCurrentUser(getState())!,
    });
    // The records of the answer go into the store first, and then the visit is made the current
    // one. Pages opened afterwards find both.
    await app.store.multiDispatchUpdate({ data: answer?.data });
    await app.loadVisitIntoSession(answer!.visit!);
    return answer?.visit?.id;
  });

/** Makes the provider's finished skin visit of that patient the current one, and opens its charge. */
async function openCharge(person: Person, name: string): Promise<void> {
  await goTo(person, 'visitHistory');
  // The name on the page shows that the history has been loaded. The search below goes through the
  // visits in the store and would find nothing before that.
  await person.reads(name);
  await person.page.evaluate(async (wanted) => {
    const { selectors, getState } = app.store;
    // A patient may have several visits, so both conditions are needed: the visit is completed and
    // its patient bears the full name.
    const isWanted = (visit: { id: number; state?: string | null }) =>
      visit.state === 'completed' && selectors.getVisitPatient(getState(), visit)?.full_name === wanted;
    await app.loadVisitIntoSession(selectors.getVisits(getState()).find(isWanted)!);
    // The pages are opened one after the other, each awaited, so that the summary precedes the
    // charge as it does for a provider who gets there by hand.
    for (const page of ['VisitSummaryPage', 'BillingPage'] as const)
      await app.navigateTo({ flow: 'visitHistory', page });
  }, name);
}

describe.each(VIEWS)('in the %s view', (view) => {
  test('a card is saved after one refusal, and its number goes to the processor alone', async () => {
    const patient = await comeIn('patient', view);
    await goTo(patient, 'account', 'CreditCardPage');
    // The first number is the one that the processor declines. The second is typed with hyphens
    // and must be accepted all the same, which the masked number below shows by its last four
    // digits.
    await enterCard(patient, '4000 0000 0000 0002');
    await patient.page.locator('[data-field=number]').getByText('Your card was declined.').waitFor();
    await enterCard(patient, '4242-4242-4242-4242');
    await expect.poll(() => patient.control('savedCard').inputValue()).toBe('xxxx xxxx xxxx 4242');
    await expect.poll(() => patient.control('updateBillingInformation').isEnabled()).toBe(true);

    // Matches "4242424242424242" as well as "4242 4242 4242 4242", and the start of the declined
    // number. The masked "xxxx xxxx xxxx 4242" has just one such group and doesn't match, so
    // showing it is allowed.
    const number = /4242 ?4242 ?4242|4000 ?0000/;
    expect(
      (await application.requests()).filter(({ body }) => number.test(body)).map(({ path }) => path),
    ).toEqual(['/cards/v1/tokens', '/cards/v1/tokens']);
    // The store, the console's record and the browser's storage are joined into one text, so a
    // single check covers the places where the page might have kept a number.
    const kept = await patient.page.evaluate(() => JSON.stringify([app.store.getState(), globalThis.logged]));
    expect(kept + (await readStorage(patient.page))).not.toMatch(number);
  });

  test('a policy that the insurer does not know is corrected, and then verified', async () => {
    const patient = await comeIn('patient', view);
    await goTo(patient, 'requestVisit', 'VisitTypePage');
    await patient.press('yes');
    await patient.reaches('InsurancePage');
    await chooseInsurer(patient, 'sea', 'Seaboard Mutual');
    // Space and hyphen are dropped from the number: "SM 12-340" comes back as "SM12340" in the
    // field.
    await enterPolicy(patient, 'SM 12-340');
    await patient.reads(/\(2 attempts remaining\)/);
    // After the refusal the form also asks for the holder's last name and fills it in from the
    // patient's record.
    await expect.poll(() => patient.control('policy_holder_last_name').inputValue()).toBe('Marsh');
    expect(await patient.control('policy_number').inputValue()).toBe('SM12340');

    // Only what was changed is sent: the practice may have corrected the rest meanwhile.
    await patient.press('editPersonalInfo');
    await patient.paste('middleName', 'Jane');
    await patient.press('updatePersonalInfo');
    await patient.press('editInsurance');
    const changes = (await application.requests('/current_user/', 'PATCH')).map(({ body }) =>
      JSON.parse(body),
    );
    // There must be exactly one change, and it holds the middle name alone, although the form
    // shows the other personal details, too.
    expect(changes.map(({ current_user }) => current_user)).toEqual([{ middle_name: 'Jane' }]);
    await enterPolicy(patient, 'SM12345');
    // The second attempt again brings up the holder's name. Waiting for the field makes sure that
    // submitInsurance is pressed on this form.
    await patient.finds('policy_holder_last_name');
    await patient.press('submitInsurance');
    await patient.reads("Success! Elena Marsh's insurance has been verified.");
    await patient.reaches('VisitTypePage');
  });

  test('a provider charges an insured patient once, and skips another visit with a reason', async () => {
    const provider = await comeIn('provider', view);
    await openCharge(provider, 'George Tanaka');
    // A locator is resolved each time it is used, so one serves both views: the phone shows the
    // amount as a label above its own keys, the other view as a text field.
    const amount = provider.page.getByTestId('billingAmount');
    if (view === 'phone') {
      await expect.poll(() => amount.getAttribute('aria-label')).toBe('$15.00');
      // The typed digits take the place of the suggested price and count as cents. 1, 9, 9, 8 make
      // $19.98, Erase leaves $1.99, and the last 9 makes $19.99.
      for (const key of ['1', '9', '9', '8', 'Erase', '9'])
        await provider.page.getByRole('button', { name: key, exact: true }).click();
    } else {
      await expect.poll(() => amount.inputValue()).toBe('$15.00');
      await amount.fill('$19.99');
    }
    // The phone's charge goes through without an answer.
    await application.control('faults', { path: '/charge', delay: 300, isCarriedOut: view === 'phone' });
    // The second click falls into the 300 milliseconds in which the first charge is still open.
    // The list of requests below must hold one entry, so that nobody pays twice.
    await provider.control('billingCharge').dblclick();
    await provider.reads('Billing successful!');
    expect((await application.requests('/charge')).map(({ body }) => JSON.parse(body).visit)).toEqual([
      { amount: 19.99, force_price: true },
    ]);
    await provider.pressText('Continue');
    await provider.reaches('VisitSummaryPage');
    // evaluate has to carry its result over from the browser. Answering true keeps whatever
    // navigateBack resolves with out of that.
    await provider.page.evaluate(() => app.navigateBack().then(() => true));
    // Going back from the summary leads to the history and not to the charge that has just been
    // made.
    await provider.reaches('VisitHistoryPage');

    await openCharge(provider, 'Sofia Reyes');
    await provider.press('billingSkip');
    await provider.press('skipChargeReason');
    await provider.pressText('Technical problems');
    await provider.press('save');
    await provider.reaches('VisitSummaryPage');
    // The reason must have been sent once, in the words that were chosen on the page.
    expect(
      (await application.requests('/set_reason_for_no_charge')).map(({ body }) => JSON.parse(body).reason),
    ).toEqual(['Technical problems']);
  });
});

test('a charge on its way is offered nowhere else, and a price that can’t be known isn’t offered', async () => {
  const provider = await comeIn('provider');
  const george = application.world.users.find(({ last_name }) => last_name === 'Tanaka');
  const record = `/documents/${george?.vault_health_doc_id}`;
  // No number of times is given, so the record can't be read until clearFaults is called. Without
  // it the price is unknown: the page offers a retry and shows $0.00 instead of a guess.
  await application.control('faults', { path: record, method: 'GET', status: 503 });
  await openCharge(provider, 'George Tanaka');
  const amount = () => provider.page.getByTestId('billingAmount').getAttribute('aria-label');
  await provider.finds('retry');
  expect(await amount()).toBe('$0.00');
  await application.clearFaults();
  await provider.press('retry');
  await expect.poll(amount).toBe('$15.00');

  // The charge stays open for four seconds, which leaves time to go away and open the page again
  // while it is pending.
  await application.control('faults', { path: '/charge', delay: 4000, isCarriedOut: true });
  await provider.press('billingCharge');
  // The request must have reached the service before the page is left. Otherwise nothing would be
  // on its way when the page opens again.
  await expect.poll(() => application.countRequests('/charge')).toBe(1);
  await provider.page.evaluate(() => app.navigateBack().then(() => true));
  await provider.page.evaluate(() =>
    app.navigateTo({ flow: 'visitHistory', page: 'BillingPage' }).then(() => true),
  );
  await provider.reads('This visit is being charged.');
  // The text above shows that the new page knows of the pending charge, and so neither charging
  // nor skipping may be offered there.
  expect(await provider.page.getByTestId(/^billing(Charge|Skip)$/).count()).toBe(0);
  await provider.reads('Amount charged:');
  // After the first charge has been settled, the count is still one: opening the page again sent
  // nothing further.
  expect(await application.countRequests('/charge')).toBe(1);
  expect(await application.countRequests('/set_reason_for_no_charge')).toBe(0);
});

test('a child’s own card that is gone already stands in nobody’s way', async () => {
  const patient = await comeIn('patient');
  const noah = await findUser(patient, 'Noah');
  // Makes Noah the current user by changing the session in the store, so the card entered next is
  // his own.
  await patient.page.evaluate(
    (id) => app.store.multiDispatchUpdate({ data: { session: { currentUserID: id } } }),
    noah?.id,
  );
  await goTo(patient, 'account', 'CreditCardPage');
  await enterCard(patient, '5555555555554444');
  await patient.press('updateBillingInformation');
  await patient.press('confirmModalConfirm');
  await patient.press('saveCardForFamily');
  // The service removes the card, and neither that answer nor the look at what became of it arrives.
  await application.control('faults', { path: '/cards/', method: 'DELETE', isCarriedOut: true, times: 1 });
  await application.control('faults', { path: '/current_user', method: 'GET', status: 503, times: 1 });
  await enterCard(patient, '4242424242424242');
  // enterCard has pressed the button once already, and that attempt ran into the two faults. This
  // second press finds the child's card removed and must still bring the family's card into use.
  await patient.press('saveCreditCard');
  await patient.page
    .getByRole('checkbox', { name: 'Use credit card ending in 4242', checked: true })
    .waitFor();
});

test.each(['stripe', 'other'])(
  'a child’s card for the family costs the child’s own only once it has been taken: %s',
  async (processor) => {
    // The processor is set on all practices before the patient comes in, so that the application
    // starts with it.
    for (const practice of application.world.practices.all())
      practice['payment_account_processor'] = processor;
    const patient = await comeIn('patient');
    const [elena, noah] = [await findUser(patient, 'Elena'), await findUser(patient, 'Noah')];
    await patient.page.evaluate(
      (id) => app.store.multiDispatchUpdate({ data: { session: { currentUserID: id } } }),
      noah?.id,
    );
    await goTo(patient, 'account', 'CreditCardPage');
    await enterCard(patient, '5555555555554444');
    await patient.press('updateBillingInformation');
    await patient.press('confirmModalConfirm');
    await patient.press('saveCardForFamily');
    await enterCard(patient, '4000000000000002');
    await patient.reads('Your card was declined.');
    // The declined card must cost Noah nothing: no DELETE request may have been sent for his own
    // card at this point.
    expect(await application.requests('', 'DELETE')).toEqual([]);

    await enterCard(patient, '4242424242424242');
    await patient.page
      .getByRole('checkbox', { name: 'Use credit card ending in 4242', checked: true })
      .waitFor();
    await patient.text('Your card was declined.').waitFor({ state: 'detached' });
    // The family's card is saved with the parent: the last request for cards goes to Elena's id
    // although Noah is the current user. His own card is gone from the store after that.
    expect((await application.requests('/cards.json')).at(-1)?.path).toContain(`/users/${elena?.id}/`);
    expect((await findUser(patient, 'Noah'))?.card).toBeNull();
  },
);

test('a typed company brings its own fields, and another policy holder theirs', async () => {
  const patient = await enter(application, 'patient', { navigate: false });
  await goTo(patient, 'requestVisit', 'InsurancePage');
  await chooseInsurer(patient, 'acme care', 'Not on File: Acme Care');
  await patient.paste('provider_phone', '2075550100');
  await patient.paste('policy_number', 'A1');
  // As long as the patient holds the policy, no date of birth is asked for. The field comes with
  // the choice of another relationship, here the spouse.
  expect(await patient.page.getByTestId('policy_holder_dob').count()).toBe(0);
  await patient.press('relationship_to_patient');
  await patient.pressText('Spouse');
  await patient.paste('policy_holder_first_name', 'Sam');
  await patient.paste('policy_holder_last_name', 'Marsh');
  // Typed as bare digits, the date gets its slashes from the field: 03041980 is kept as
  // "03/04/1980".
  await patient.control('policy_holder_dob').pressSequentially('03041980');
  await patient.press('acceptAgreement');
  // The first attempt to save fails with a 503 and says so on the page. The form must keep its
  // entries, as the second press sends them without any being typed again.
  await application.control('faults', { path: '/documents/', method: 'PATCH', status: 503, times: 1 });
  await patient.press('updateInsurance');
  await patient.sees('We could not save your insurance information');
  await patient.press('updateInsurance');
  await patient.reaches('VisitTypePage');
  // What the patient has read is no news for those who run the service.
  const reports = (await application.requests('/notices')).map(({ body }) => body);
  expect(reports.filter((report) => report.includes('could not save your insurance'))).toEqual([]);
  // A company that was typed in has no trading_partner_id, so there is nothing to verify it with
  // and no validation is requested.
  expect(await application.requests('/api/v3/insurance_validations', 'POST')).toEqual([]);
  expect(
    await patient.page.evaluate(() => app.store.selectors.getCurrentUserInsurance(app.store.getState())),
  ).toMatchObject({
    trading_partner_id: null,
    trading_partner_name: 'Acme Care',
    relationship_to_patient: 'spouse',
    policy_holder_first_name: 'Sam',
    policy_holder_dob: '03/04/1980',
    patient_first_name: 'Elena',
    policy_number: 'A1',
  });
});

test('“No” to adding insurance leaves one that the family has entered on another device meanwhile', async () => {
  const patient = await comeIn('patient');
  await goTo(patient, 'requestVisit', 'AddInsuranceQuestionPage');
  // The question has to be on the page before the record changes behind it, so the page is working
  // from a state without insurance when No is pressed.
  await patient.finds('no');
  const { vault_vault_id, vault_health_doc_id } = application.user('Elena Marsh');
  const insurance = { trading_partner_name: 'Acme Care', policy_number: 'A1', last_migrated_at: 1 };
  // Writes straight into the service's vault, as another device would have done. The open page
  // isn't told of it.
  application.world.vault.write(vault_vault_id, vault_health_doc_id, { insurance });
  await patient.press('no');
  await patient.reaches('VisitTypePage');
  expect(application.healthRecordOf('Elena Marsh')).toMatchObject({ insurance });
});

test('a verified insurance prices a paid visit, and a price that fails opens no card page', async () => {
  const patient = await comeIn('patient');
  await goTo(patient, 'account', 'InsurancePage');
  await chooseInsurer(patient, 'north', 'Northern Shield');
  await enterPolicy(patient, 'NS1');
  await patient.reads('Successfully updated information!');

  // The practice corrects the number while the form is open: saving the form leaves that, and shows it.
  const { vault_vault_id, vault_health_doc_id } = application.user('Elena Marsh');
  const document = application.healthRecordOf('Elena Marsh');
  // Keeps the insurance as it was saved and changes just its number, from NS1 to NS2, while the
  // form still shows NS1.
  const insurance = { ...Object(document?.['insurance']), policy_number: 'NS2' };
  application.world.vault.write(vault_vault_id, vault_health_doc_id, { ...document, insurance });
  await patient.press('updateInsurance');
  // The form was sent without being touched, so its old number is no change of the patient's. The
  // practice's NS2 stays in the record and appears in the field.
  await expect.poll(() => patient.control('policy_number').inputValue()).toBe('NS2');
  expect(application.healthRecordOf('Elena Marsh')).toMatchObject({ insurance: { policy_number: 'NS2' } });

  await beginSkinVisit(patient);
  // Reads the price from the store at each call, and is undefined as long as no calculation for
  // the current visit has succeeded.
  const price = () =>
    patient.page.evaluate(() => {
      const { selectors, getState } = app.store;
      return selectors.getVisitPricing(getState(), selectors.getCurrentVisit(getState()))?.priceFormatted;
    });
  await application.control('faults', {
    path: '/visit_price_calculations',
    status: 422,
    body: { errors: ['No price today.'] },
    times: 1,
  });
  // The refusal reaches the caller as a rejected navigation with the service's own words. The
  // patient stays on the insurance page, and no price is kept.
  await expect(goTo(patient, 'requestVisit', 'CreditCardPage')).rejects.toThrow('No price today.');
  await patient.reaches('InsurancePage');
  expect(await price()).toBeUndefined();
  // The fault was used up by the first calculation. The second one succeeds and gives $15.00, so
  // the failure isn't remembered.
  await goTo(patient, 'editVisit', 'CreditCardPage');
  expect(await price()).toBe('$15.00');
});

test('a return link can choose a dependant, and neither a stranger nor any flow', async () => {
  const patient = await comeIn('patient');
  // A new request must not go by the type of the visit that was open before.
  await beginSkinVisit(patient);
  const current = () =>
    patient.page.evaluate(() => {
      return [
        app.store.selectors.getCurrentUser(app.store.getState())?.first_name,
        app.navigationService.getCurrentFlow(),
        app.store.selectors.getCurrentVisitID(app.store.getState()),
      ];
    });
  // The stranger is put into the store first. The link must then be turned down although the
  // application knows a user with this id.
  await patient.page.evaluate(() =>
    app.store.multiDispatchUpdate({
      data: { users: [{ id: 999, email: 'x@x.test', role: 'patient', first_name: 'Stranger' }] },
    }),
  );
  // Two things in this link are ignored: user 999, so Elena remains the current user, and the flow
  // it names, so requestVisit opens instead. The null shows that the skin visit from before is no
  // longer the current one.
  await comeBack(patient, { selectedUserId: 999, initialFlow: 'nuvSubmitVisit' });
  await expect.poll(current).toEqual(['Elena', 'requestVisit', null]);
  // Noah belongs to the family, so the same kind of link does switch the current user to him.
  await comeBack(patient, { selectedUserId: (await findUser(patient, 'Noah'))?.id });
  await expect.poll(current).toEqual(['Noah', 'requestVisit', null]);
});

test('choosing another patient for a request that is being edited moves it, and asks about their health', async () => {
  const patient = await comeIn('patient');
  const visitID = await beginSkinVisit(patient);
  const noah = await findUser(patient, 'Noah');
  // Unlike the flow in the test above, editVisit is accepted here, together with the id of the
  // request that is being edited.
  await comeBack(patient, { selectedUserId: noah?.id, initialFlow: 'editVisit', visitID });
  await patient.reaches('GeneralAllergiesQuestionPage');
  const session = await patient.page.evaluate(() => app.store.getState().data.session);
  // The current user and the patient of the open visit must change together, or the health
  // questions would be asked about one person and the visit made for another.
  expect(session).toMatchObject({ currentUserID: noah?.id, visit: { visitID, patientID: noah?.id } });
  expect(
    (await application.requests('/update_patient')).map(({ body }) => JSON.parse(body).patient_id),
  ).toEqual([noah?.id]);
});
