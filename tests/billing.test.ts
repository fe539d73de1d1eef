// A patient's card and insurance, and what a provider charges for a visit.
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, describe, expect, test } from 'vitest';
import type { FlowName, PageName } from '@/navigation';
import { PASSWORD, readStorage, recordConsole, TestApplication } from './application';

let application: TestApplication;

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
afterEach(async () => {
  await application.closeAll();
  await application.control('reset');
});

type View = 'phone' | 'desktop';

async function enter(person: 'patient' | 'provider', view: View = 'phone'): Promise<Page> {
  const desktop = { path: '?view=desktop', viewport: { width: 1280, height: 800 } };
  const page = await application.open({ person, ...(view === 'desktop' && desktop) });
  await recordConsole(page);
  await page.reload();
  await page.waitForFunction(() => globalThis.app?.isAppReady() && globalThis.app.getState('currentRoute'));
  const credentials = { email: `${person}@example.test`, password: PASSWORD };
  await page.evaluate((given) => globalThis.app.login(given, { navigate: false }), credentials);
  return page;
}

const go = (page: Page, route: { flow: FlowName; page?: PageName }) =>
  page.evaluate(async (to) => void (await globalThis.app.navigateTo({ ...to, reset: true })), route);
const text = (page: Page, wanted: string | RegExp) =>
  page.getByText(wanted, { exact: true }).filter({ visible: true }).last();
const press = (page: Page, testID: string) => page.getByTestId(testID).last().click();
const isOn = (page: Page, name: string) => page.locator(`[data-route-page=${name}]`).waitFor();

async function sent(part: string): Promise<{ path: string; body: string }[]> {
  const log = await fetch(`http://localhost:${application.service.port}/_test/requests`);
  const requests: { method: string; path: string; body: string }[] = await log.json();
  return requests.filter(({ method, path }) => `${method} ${path}`.includes(part));
}

const findUser = (page: Page, name: string) =>
  page.evaluate((wanted) => {
    const { selectors, getState } = globalThis.app.store;
    return selectors.getUsers(getState()).find(({ first_name }) => first_name === wanted);
  }, name);

/** Comes back from the web UI's choice of patient. */
const comeBack = (page: Page, parameters: Record<string, unknown>) =>
  page.evaluate(async (query) => {
    await globalThis.app.handleIntentURI(`rareze://navigate?flow=nuvInsuranceNextFlow&${query}`);
  }, new URLSearchParams(
    Object.entries(parameters).map(([name, value]) => [name, String(value)]),
  ).toString());

async function enterCard(page: Page, number: string): Promise<void> {
  await page.getByTestId('ccNumber').fill(number);
  await page.getByTestId('expiryDate').fill('');
  await page.getByTestId('expiryDate').pressSequentially('1260');
  await page.getByTestId('cvcField').fill('987');
  await press(page, 'saveCreditCard');
}

async function chooseCompany(page: Page, typed: string, option: string): Promise<void> {
  await page.getByTestId('insuranceCompany').fill(typed);
  await text(page, option).click();
}

async function enterPolicy(page: Page, number: string): Promise<void> {
  await page.getByTestId('policy_number').fill(number);
  await press(page, 'acceptAgreement');
  await press(page, 'updateInsurance');
}

/** Starts a request for a visit that costs something, and answers its id. */
const beginSkinVisit = (page: Page) =>
  page.evaluate(async () => {
    const { app } = globalThis;
    const { selectors, getState } = app.store;
    const request = { practiceID: 12, visitTypeID: 42, provider: { id: 171 }, aasmState: 'unsubmitted' };
    const answer = await app.rarezeAPI('createVisit', {
      ...request,
      patient: selectors.getCurrentUser(getState())!,
    });
    await app.store.multiDispatchUpdate({ data: answer });
    await app.loadVisitIntoSession(answer!.visit!);
    return answer?.visit?.id;
  });

/** Makes the provider's finished skin visit of that patient the current one, and opens its charge. */
async function openCharge(page: Page, name: string): Promise<void> {
  await go(page, { flow: 'visitHistory' });
  await text(page, name).waitFor();
  await page.evaluate(async (wanted) => {
    const { app } = globalThis;
    const { selectors, getState } = app.store;
    const isWanted = (visit: { id: number; state?: string | null }) =>
      visit.state === 'completed' && selectors.getVisitPatient(getState(), visit)?.full_name === wanted;
    await app.loadVisitIntoSession(selectors.getVisits(getState()).find(isWanted)!);
    await app.navigateTo({ flow: 'visitHistory', page: 'BillingPage' });
  }, name);
}

describe.each<View>(['phone', 'desktop'])('in the %s view', (view) => {
  test('a card is saved after one refusal, and its number goes to the processor alone', async () => {
    const page = await enter('patient', view);
    await go(page, { flow: 'account', page: 'CreditCardPage' });
    await enterCard(page, '4000 0000 0000 0002');
    await page.locator('[data-field=number]').getByText('Your card was declined.').waitFor();
    await enterCard(page, '4242-4242-4242-4242');
    await expect.poll(() => page.getByTestId('savedCard').inputValue()).toBe('xxxx xxxx xxxx 4242');
    expect(await page.getByTestId('updateBillingInformation').isEnabled()).toBe(true);

    const number = /4242 ?4242 ?4242|4000 ?0000/;
    expect((await sent('')).filter(({ body }) => number.test(body)).map(({ path }) => path)).toEqual([
      '/cards/v1/tokens',
      '/cards/v1/tokens',
    ]);
    const kept = await page.evaluate(() =>
      JSON.stringify([globalThis.app.store.getState(), globalThis.logged]),
    );
    expect(kept + (await readStorage(page))).not.toMatch(number);
  });

  test('a policy that the insurer does not know is corrected, and then verified', async () => {
    const page = await enter('patient', view);
    await go(page, { flow: 'requestVisit', page: 'VisitTypePage' });
    await press(page, 'yes');
    await chooseCompany(page, 'sea', 'Seaboard Mutual');
    await enterPolicy(page, 'SM 12-340');
    await text(page, /\(2 attempts remaining\)/).waitFor();
    await expect.poll(() => page.getByTestId('policy_holder_last_name').inputValue()).toBe('Marsh');
    expect(await page.getByTestId('policy_number').inputValue()).toBe('SM12340');

    await press(page, 'editInsurance');
    await enterPolicy(page, 'SM12345');
    await page.getByTestId('policy_holder_last_name').waitFor();
    await press(page, 'submitInsurance');
    await text(page, "Success! Elena Marsh's insurance has been verified.").waitFor();
    await isOn(page, 'VisitTypePage');
  });

  test('a provider charges an insured patient once, and skips another visit with a reason', async () => {
    const page = await enter('provider', view);
    await openCharge(page, 'George Tanaka');
    const amount = page.getByTestId('billingAmount');
    if (view === 'phone') {
      await expect.poll(() => amount.getAttribute('aria-label')).toBe('$15.00');
      for (const key of ['1', '9', '9', '8', 'Erase', '9'])
        await page.getByRole('button', { name: key, exact: true }).click();
    } else {
      await expect.poll(() => amount.inputValue()).toBe('$15.00');
      await amount.fill('$19.99');
    }
    await application.control('faults', { path: '/charge', delay: 300 });
    await page.getByTestId('billingCharge').dblclick();
    await text(page, 'Billing successful!').waitFor();
    expect((await sent('/charge')).map(({ body }) => JSON.parse(body).visit)).toEqual([
      { amount: 19.99, force_price: true },
    ]);
    await text(page, 'Continue').click();
    await isOn(page, 'VisitSummaryPage');

    await openCharge(page, 'Sofia Reyes');
    await press(page, 'billingSkip');
    await press(page, 'skipChargeReason');
    await text(page, 'Technical problems').click();
    await press(page, 'save');
    await isOn(page, 'VisitSummaryPage');
    expect((await sent('/set_reason_for_no_charge')).map(({ body }) => JSON.parse(body).reason)).toEqual([
      'Technical problems',
    ]);
  });
});

test.each(['stripe', 'other'])(
  'a child’s card for the family costs the child’s own only once it has been taken: %s',
  async (processor) => {
    for (const practice of application.service.world.practices.all())
      practice['payment_account_processor'] = processor;
    const page = await enter('patient');
    const [elena, noah] = [await findUser(page, 'Elena'), await findUser(page, 'Noah')];
    await page.evaluate(
      (id) => globalThis.app.store.multiDispatchUpdate({ data: { session: { currentUserID: id } } }),
      noah?.id,
    );
    await go(page, { flow: 'account', page: 'CreditCardPage' });
    await enterCard(page, '5555555555554444');
    await press(page, 'updateBillingInformation');
    await press(page, 'confirmModalConfirm');
    await press(page, 'saveCardForFamily');
    await enterCard(page, '4000000000000002');
    await text(page, 'Your card was declined.').waitFor();
    expect(await sent('DELETE')).toEqual([]);

    await enterCard(page, '4242424242424242');
    await page.getByRole('checkbox', { name: 'Use credit card ending in 4242', checked: true }).waitFor();
    await text(page, 'Your card was declined.').waitFor({ state: 'detached' });
    expect((await sent('/cards.json')).at(-1)?.path).toContain(`/users/${elena?.id}/`);
    expect((await findUser(page, 'Noah'))?.card).toBeNull();
  },
);

test('a typed company brings its own fields, another policy holder theirs, and the request goes on', async () => {
  const page = await enter('patient');
  await go(page, { flow: 'requestVisit', page: 'InsurancePage' });
  await chooseCompany(page, 'acme care', 'Not on File: Acme Care');
  await page.getByTestId('provider_phone').fill('2075550100');
  await page.getByTestId('policy_number').fill('A1');
  expect(await page.getByTestId('policy_holder_dob').count()).toBe(0);
  await press(page, 'relationship_to_patient');
  await text(page, 'Spouse').click();
  await page.getByTestId('policy_holder_first_name').fill('Sam');
  await page.getByTestId('policy_holder_last_name').fill('Marsh');
  await page.getByTestId('policy_holder_dob').pressSequentially('03041980');
  await press(page, 'acceptAgreement');
  await press(page, 'updateInsurance');
  await isOn(page, 'VisitTypePage');
  expect(await sent('POST /api/v3/insurance_validations')).toEqual([]);
  expect(
    await page.evaluate(() =>
      globalThis.app.store.selectors.getCurrentUserInsurance(globalThis.app.store.getState()),
    ),
  ).toMatchObject({
    trading_partner_id: null,
    trading_partner_name: 'Acme Care',
    relationship_to_patient: 'spouse',
    policy_holder_first_name: 'Sam',
    policy_holder_dob: '03/04/1980',
    policy_number: 'A1',
  });
});

test('a verified insurance prices a paid visit, and a price that fails still opens the card page', async () => {
  const page = await enter('patient');
  await go(page, { flow: 'account', page: 'InsurancePage' });
  await chooseCompany(page, 'north', 'Northern Shield');
  await enterPolicy(page, 'NS1');
  await text(page, 'Insurance is Valid').waitFor();

  await beginSkinVisit(page);
  const price = () =>
    page.evaluate(() => {
      const { selectors, getState } = globalThis.app.store;
      return selectors.getVisitPricing(getState(), selectors.getCurrentVisit(getState()))?.priceFormatted;
    });
  await application.control('faults', {
    path: '/visit_price_calculations',
    status: 422,
    body: { errors: ['No price today.'] },
    times: 1,
  });
  await go(page, { flow: 'requestVisit', page: 'CreditCardPage' });
  await text(page, 'No price today.').waitFor();
  await isOn(page, 'CreditCardPage');
  expect(await price()).toBeUndefined();
  await go(page, { flow: 'editVisit', page: 'CreditCardPage' });
  expect(await price()).toBe('$15.00');
});

test('a return link can choose a dependant, and neither a stranger nor any flow', async () => {
  const page = await enter('patient');
  const current = () =>
    page.evaluate(() => {
      const { app } = globalThis;
      return [
        app.store.selectors.getCurrentUser(app.store.getState())?.first_name,
        app.navigationService.getCurrentFlow(),
      ];
    });
  await page.evaluate(() =>
    globalThis.app.store.multiDispatchUpdate({
      data: { users: [{ id: 999, email: 'x@x.test', role: 'patient', first_name: 'Stranger' }] },
    }),
  );
  await comeBack(page, { selectedUserId: 999, initialFlow: 'nuvSubmitVisit' });
  await expect.poll(current).toEqual(['Elena', 'requestVisit']);
  await comeBack(page, { selectedUserId: (await findUser(page, 'Noah'))?.id });
  await expect.poll(current).toEqual(['Noah', 'requestVisit']);
});

test('choosing another patient for a request that is being edited moves it, and asks about their health', async () => {
  const page = await enter('patient');
  const visitID = await beginSkinVisit(page);
  const noah = await findUser(page, 'Noah');
  await comeBack(page, { selectedUserId: noah?.id, initialFlow: 'editVisit', visitID });
  await isOn(page, 'GeneralAllergiesQuestionPage');
  const session = await page.evaluate(() => globalThis.app.store.getState().data.session);
  expect(session).toMatchObject({ currentUserID: noah?.id, visit: { visitID, patientID: noah?.id } });
  expect((await sent('/update_patient')).map(({ body }) => JSON.parse(body).patient_id)).toEqual([noah?.id]);
});
