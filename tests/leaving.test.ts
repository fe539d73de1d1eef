// What somebody has typed isn't lost without a word, whichever way they leave.
import { expect, test } from 'vitest';
import { runFreshApplication } from './fixture';
import { chooseInsurer } from './journeys/shared-steps';
import type { Person } from './person';
import { enter, goTo, loadVisit } from './shortcuts';

/** Hannah's finished visit. */
const FINISHED = 1010;

const application = await runFreshApplication();

const seesQuestion = (person: Person) => person.reads('Leave without saving?');

async function stays(person: Person): Promise<void> {
  await seesQuestion(person);
  await person.pressButton('Stay');
  await person.seesNoMore('confirmModalDeny');
}

test('a provider on a phone keeps a half-written prescription until they choose to leave it', async () => {
  const provider = await enter(application, 'provider');
  await loadVisit(provider, FINISHED);
  const openSupply = async () => {
    await provider.press('addMedicationSupply');
    await provider.pressButton('Supply');
    await provider.finds('supplyName');
  };
  await provider.page.evaluate(() =>
    app.navigateTo({ flow: 'visitHistory', page: 'PrescribeSummaryPage' }).then(() => true),
  );
  await openSupply();
  await provider.press('mobileNavBack');
  await provider.reaches('PrescribeSummaryPage');

  await openSupply();
  await provider.type('supplyName', 'Crutches');
  await provider.press('mobileNavBack');
  await stays(provider);
  // Another press of the same spot right away would count as the second half of a double one.
  await provider.type('supplyName', 'Crutches, tall');
  await provider.page.evaluate(() => history.back());
  await stays(provider);
  const questions: string[] = [];
  provider.page.once('dialog', (dialog) => {
    questions.push(dialog.type());
    void dialog.dismiss();
  });
  await provider.page.evaluate(() => location.reload());
  await expect.poll(() => questions).toEqual(['beforeunload']);
  expect(await provider.control('supplyName').inputValue()).toBe('Crutches, tall');

  // A page that comes by itself takes the question along, and says what was lost.
  await provider.press('mobileNavBack');
  await seesQuestion(provider);
  await goTo(provider, 'providerHome');
  await provider.sees('What you had entered on the last page was not saved.');
  await provider.seesNoMore('confirmModalDeny');
  expect(provider.faults).toEqual([]);
});

test('a patient at a desk is asked about half-filled insurance, and no more once it is saved', async () => {
  const patient = await enter(application, 'patient', { device: 'desktop', navigate: false });
  await goTo(patient, 'account', 'PersonalInfoPage');
  await patient.page.evaluate(() => app.navigateTo('account/InsurancePage').then(() => true));
  await chooseInsurer(patient, 'sea', 'Seaboard Mutual');
  await patient.page.goBack();
  await stays(patient);
  await patient.press('userProfileButton');
  await patient.press('visitHistoryMenuItem');
  await stays(patient);

  await patient.type('policy_number', 'SM12345');
  await patient.press('acceptAgreement');
  await patient.press('updateInsurance');
  await patient.sees('Successfully updated');
  await patient.page.goBack();
  await patient.reaches('PersonalInfoPage');
  expect(patient.faults).toEqual([]);
});
