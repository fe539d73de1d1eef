// Charting a visit, in the built application.
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import type { HealthDocument } from '@/store';
import { outboxOf } from '../service/outbox';
import { TestApplication } from './application';
import { enterVisit, leaveVisit, signIn, startVisit } from './call-people';

/** Of the demonstration: Hannah's finished visit with Dr. Osei, her next one, and George's, who is waiting. */
const [FINISHED, IMPENDING, WAITING] = [1010, 1008, 1006];
const DOCUMENTS = '/documents/';
const PATIENTLY = { timeout: 30_000 };

let application: TestApplication;

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
beforeEach(async () => {
  await application.control('reset');
  // Its reminder would cover the page.
  application.service.world.visits.remove(IMPENDING);
});
afterEach(() => application.closeAll());

function stored(visitID = FINISHED): HealthDocument {
  const { visits, vault } = application.service.world;
  const { vault_id, health_doc_id } = visits.get(visitID)!;
  return vault.read(vault_id, health_doc_id)!;
}
const storedAnswer = (label: string, visitID?: number) =>
  stored(visitID).chart?.find((entry) => entry.label === label)?.value;
const mendVault = () =>
  fetch(`http://localhost:${application.service.port}/_test/faults`, { method: 'DELETE' });

const answer = (page: Page, label: string) => page.getByRole('textbox', { name: label, exact: true });
const press = (page: Page, testID: string) => page.getByTestId(testID).click();
const see = (page: Page, text: string | RegExp) => page.getByText(text).first().waitFor();
const choose = (page: Page, text: string) =>
  page.locator('[role=option], [role=menuitem]').filter({ hasText: text }).click();
const iconOf = (page: Page, label: string) =>
  answer(page, label)
    .locator('..')
    .getByLabel(/^(Choose a template|Edit)$/);

async function pickTemplate(page: Page, label: string, template: string) {
  await iconOf(page, label).click();
  await choose(page, template);
}

async function showChart(page: Page) {
  await page.evaluate(async (visitID) => {
    const found = await app.rarezeAPI('getVisit', { visitID });
    await app.store.multiDispatchUpdate({ data: found?.data });
    await app.loadVisitIntoSession(found!.visit!);
    await app.navigateTo({ flow: 'account', page: 'HelpPage', reset: true });
    await app.navigateTo({ flow: 'visitHistory', page: 'ChartingPage' });
  }, FINISHED);
  await page.getByTestId('chiefComplaint').waitFor();
}

async function openChart(name = 'provider', device: 'phone' | 'desktop' = 'phone'): Promise<Page> {
  const { page } = await signIn(application, name, device);
  await showChart(page);
  return page;
}

async function leaveChart(page: Page) {
  await page.evaluate(() => app.navigateBack().then(() => true));
  await page.getByTestId('chart').waitFor({ state: 'detached' });
}

async function answerWhatIsRequired(page: Page) {
  // An answer that has to begin with a template offers them wherever it is pressed.
  await answer(page, 'Subjective').click({ force: true });
  await choose(page, 'In their words');
  await answer(page, 'Assessment').fill('Viral cough.');
  await pickTemplate(page, 'Plan', 'Rest and fluids');
  await pickTemplate(page, 'Attestation', 'Seen by video');
}

async function sign(page: Page, testID = 'signChartNotes') {
  await press(page, testID);
  await press(page, 'confirmModalConfirm');
}

test('a provider charts during a call with templates and codes, and what was typed last survives its end', async () => {
  const provider = await signIn(application, 'provider', 'phone');
  const { page } = provider;
  await startVisit(provider, WAITING);
  await enterVisit(provider, WAITING);
  await press(page, 'featuresTab');
  await page.getByRole('button', { name: 'Chart' }).click();
  await press(page, 'expandSelectedView');

  await pickTemplate(page, 'Subjective', 'Pain');
  await press(page, 'saveChartTemplate');
  await see(page, 'Where does it hurt?');
  await answer(page, 'Where does it hurt?*').fill('Head & neck');
  await press(page, 'question2');
  await choose(page, 'Moderate');
  await page.getByText('Present', { exact: true }).click();
  await press(page, 'saveChartTemplate');
  await see(page, 'Notes saved successfully.');
  const pain = 'Pain: Head & neck\n\nStrength: moderate\n\nWith fever.';
  expect(storedAnswer('Subjective', WAITING)).toBe(pain);

  // Opened again and saved untouched, it says the same.
  await iconOf(page, 'Subjective').click();
  await press(page, 'saveChartTemplate');
  await press(page, 'icd_code_btn');
  expect(storedAnswer('Subjective', WAITING)).toBe(pain);

  for (const [text, code] of [
    ['Migr', 'G43.909'],
    ['hyper', 'I10'],
  ] as const) {
    await page.getByTestId('chartCodesSearch').click();
    await page.keyboard.type(text);
    await choose(page, code);
  }
  await page.getByRole('button', { name: 'Add to favorites: I10' }).click();
  await page.getByRole('button', { name: 'Remove from favorites: I10' }).waitFor();
  await press(page, 'codeG43.909');
  await press(page, 'removeSelectedCodes');
  await page.getByLabel('Favorites', { exact: true }).click();
  await see(page, 'Save up to 20 favorites.');
  await choose(page, 'I10');
  await press(page, 'saveChartCodes');
  await see(page, 'I10-Essential hypertension');
  expect(stored(WAITING).chart_codes).toEqual({
    icd: [{ code: 'I10', description: 'Essential hypertension', kind: 'icd' }],
  });

  await pickTemplate(page, 'Plan', 'Follow-up');
  await answer(page, 'Plan').press('End');
  await page.keyboard.type(' a week.');
  await leaveVisit(provider);
  await expect.poll(() => storedAnswer('Plan', WAITING), PATIENTLY).toBe('Follow-up visit in a week.');
});

test('a chart is signed, cosigned, and keeps both of two addenda', async () => {
  const page = await openChart();
  await press(page, 'signChartNotes');
  await see(page, 'Please fill in Assessment');
  await page.evaluate(() => app.popAllToasts());
  await answerWhatIsRequired(page);
  await pickTemplate(page, 'Attestation', 'Electronic signature');
  await page.getByTestId('question1').fill('Daniel Whitlock');
  await press(page, 'saveChartTemplate');
  await see(page, 'Signature must exactly match your name');
  await page.getByTestId('question1').fill('amara  osei');
  await press(page, 'saveChartTemplate');
  await press(page, 'cosignRequestToggle');
  await expect.poll(() => application.service.world.visits.get(FINISHED)!['requires_cosign']).toBe(true);
  await sign(page);
  await page.getByTestId('chart').waitFor({ state: 'detached' });

  const cosigner = await openChart('provider2', 'desktop');
  expect(await cosigner.getByTestId('chartSignature').innerText()).toMatch(
    /^Chart Signed .*Amara Osei, NPI:1000000012.*Signed electronically/s,
  );
  expect(await answer(cosigner, 'Objective').count()).toBe(0);
  await answer(cosigner, 'Review').click();
  await sign(cosigner, 'coSignChartNotes');
  expect(await cosigner.getByTestId('chartCosignature').innerText()).toMatch(
    /Daniel Whitlock.*I have reviewed this chart/s,
  );

  await showChart(page);
  await application.control('faults', { method: 'PATCH', path: DOCUMENTS, isCarriedOut: true, times: 1 });
  for (const [writer, text] of [
    [page, 'Strep test negative.'],
    [cosigner, 'Agreed.'],
  ] as const) {
    await press(writer, 'addChartAddendum');
    await writer.getByTestId('chartAddendum').fill(text);
    await press(writer, 'saveAddendum');
    if (writer === page) {
      // It has arrived, and only the answer was lost.
      await see(page, 'A system error occurred');
      await press(page, 'saveAddendum');
    }
    await writer.getByTestId('chartAddenda').getByText(text).waitFor();
  }
  expect(stored().notes?.map(({ text }) => text)).toEqual(['Strep test negative.', 'Agreed.']);
});

describe("a second provider's edit", () => {
  async function editElsewhere() {
    const other = await openChart('provider2');
    await answer(other, 'Assessment').fill('Pneumonia.');
    await press(other, 'saveChartSignLater');
    await other.getByTestId('chart').waitFor({ state: 'detached' });
  }

  test('is noticed at the first keystroke, and loaded when the chart is opened anew', async () => {
    const page = await openChart();
    await editElsewhere();
    await answer(page, 'Assessment').fill('Viral cough.');
    await page.getByTestId('staleChartNotice').waitFor();
    expect(await answer(page, 'Assessment').inputValue()).toBe('Viral cough.');
    await leaveChart(page);
    await see(page, 'Your last changes were not saved');
    await showChart(page);
    await expect.poll(() => answer(page, 'Assessment').inputValue(), PATIENTLY).toBe('Pneumonia.');
    expect(await page.getByTestId('staleChartNotice').count()).toBe(0);
  });

  test('is not signed by the first, even when it comes while they are being asked', async () => {
    const page = await openChart();
    await answerWhatIsRequired(page);
    await press(page, 'signChartNotes');
    await expect.poll(() => storedAnswer('Assessment'), PATIENTLY).toBe('Viral cough.');
    await editElsewhere();
    await press(page, 'confirmModalConfirm');
    await page.getByTestId('staleChartNotice').waitFor();
    expect([storedAnswer('Assessment'), stored().chartSigner]).toEqual(['Pneumonia.', undefined]);
    expect(application.service.world.visits.get(FINISHED)!['signed_at']).toBeNull();
  });
});

describe('what is typed', () => {
  test('is stored whole and in one write, however slow the vault is', async () => {
    const page = await openChart();
    let writes = 0;
    page.on('request', (request) => {
      if (request.method() === 'PATCH' && request.url().includes(DOCUMENTS)) writes += 1;
    });
    await application.control('faults', { method: 'GET', path: DOCUMENTS, delay: 1000 });
    await page.getByTestId('chiefComplaint').fill('A dry cough ');
    await answer(page, 'Assessment').pressSequentially('Viral cough, "mild".');
    await expect.poll(() => storedAnswer('Assessment'), PATIENTLY).toBe('Viral cough, "mild".');
    expect(stored().reason).toMatchObject({ name: 'reason', response: 'A dry cough' });
    expect(writes).toBe(1);
  });

  test('is kept through a failed save, also after the chart was left, and saved later', async () => {
    const page = await openChart();
    await application.control('faults', { method: 'PATCH', path: DOCUMENTS, status: 500 });
    await answer(page, 'Assessment').fill('Viral cough.');
    await leaveChart(page);
    await see(page, 'Your notes are not saved yet');
    await showChart(page);
    expect(await answer(page, 'Assessment').inputValue()).toBe('Viral cough.');
    await mendVault();
    await expect.poll(() => storedAnswer('Assessment'), PATIENTLY).toBe('Viral cough.');
  });

  test('is saved by a sign-out', async () => {
    const page = await openChart();
    await page.getByTestId('chiefComplaint').fill('A dry cough');
    await page.evaluate(() => app.logout());
    expect(stored().reason).toMatchObject({ response: 'A dry cough' });
  });

  test('into a template is there again when the chart was taken away, and a sign-out says that it is lost', async () => {
    const page = await openChart();
    await pickTemplate(page, 'Subjective', 'Pain');
    await page.getByTestId('question1').fill('Chest');
    await page.evaluate(() =>
      app.navigateTo({ flow: 'account', page: 'HelpPage', reset: true }).then(() => true),
    );
    await page.getByTestId('chart').waitFor({ state: 'detached' });
    await page.evaluate(() =>
      app.navigateTo({ flow: 'visitHistory', page: 'ChartingPage' }).then(() => true),
    );
    expect(await page.getByTestId('question1').inputValue()).toBe('Chest');
    await page.evaluate(() => void app.logout());
    await see(page, 'We could not save what you changed last');
  });

  test('and could not be saved holds up a hand-over to the web UI until the provider has been told', async () => {
    const page = await openChart();
    await application.control('faults', { method: 'PATCH', path: DOCUMENTS, status: 500 });
    await answer(page, 'Assessment').fill('Viral cough.');
    await page.evaluate(() => void Reflect.get(globalThis, 'mainApp').switchToNuv('settings'));
    await see(page, 'We could not save what you changed last');
    await page.getByRole('button', { name: 'Okay' }).click();
    await page.locator('iframe[src*="/ui/settings"]').waitFor();
  });
});

test("a template's screen stays open after a failed save, and its answer can be deleted", async () => {
  const page = await openChart('provider', 'desktop');
  await pickTemplate(page, 'Subjective', 'Pain');
  await page.getByTestId('question1').fill('Chest');
  await application.control('faults', {
    method: 'PATCH',
    path: DOCUMENTS,
    status: 500,
    body: { error: 'The vault is down.' },
    times: 1,
  });
  await press(page, 'saveChartTemplate');
  await see(page, 'The vault is down.');
  await press(page, 'saveChartTemplate');
  await iconOf(page, 'Subjective').click();
  expect(storedAnswer('Subjective')).toBe('Pain: Chest');
  await sign(page, 'deleteChartTemplate');
  expect((await answer(page, 'Subjective').inputValue()).trim()).toBe('');
  expect(storedAnswer('Subjective')).toBeUndefined();
});

test("a trigger reaches the practice's system with what was just typed", async () => {
  const page = await openChart();
  await answer(page, 'Assessment').fill('Viral cough.');
  await press(page, 'triggerSendToRecords');
  await press(page, 'confirmModalConfirm');
  await see(page, /Info has been sent to provider\.localhost/);
  const sent = JSON.parse(outboxOf(application.service.world).all().at(-1)!.text);
  expect(sent.patient).toEqual({
    name: 'Hannah Cole',
    born: expect.stringContaining('1979'),
    allergies: ['Pollen'],
  });
  expect(sent.chart).toContainEqual({ label: 'Assessment', value: 'Viral cough.' });
});
