// Charting a visit, in the built application.
import { beforeEach, describe, expect, test } from 'vitest';
import type { HealthDocument } from '@/store';
import { outboxOf } from '../service/outbox';
import { enterVisit, leaveVisit, signIn, startVisit } from './call-people';
import { runFreshApplication } from './fixture';
import type { Person, View } from './person';
import { goTo, loadVisit, signOut } from './shortcuts';

/** Of the demonstration: Hannah's finished visit with Dr. Osei, her next one, and George's, who is waiting. */
const [FINISHED, IMPENDING, WAITING] = [1010, 1008, 1006];
const DOCUMENTS = '/documents/';

const application = await runFreshApplication();
beforeEach(() => {
  // Its reminder would cover the page.
  application.world.visits.remove(IMPENDING);
});

/**
 * Reads what the service holds, past the page, so text that only stands in a field does not count
 * as stored.
 */
const stored = (visitID = FINISHED): HealthDocument =>
  application.documentOf(application.world.visits.get(visitID)!)!;
/**
 * Finds the first entry with that label. An answer that has no entry gives undefined, a deleted
 * one null.
 */
const storedAnswer = (label: string, visitID?: number) =>
  stored(visitID).chart?.find((entry) => entry.label === label)?.value;

/**
 * Looks beside the field, under its parent, and accepts either name, so it works for an empty
 * answer and for one that a template has filled.
 */
const iconOf = (person: Person, label: string) =>
  person
    .field(label)
    .locator('..')
    .getByLabel(/^(Choose a template|Edit)$/);

const pickTemplate = (person: Person, label: string, template: string) =>
  person.choose(iconOf(person, label), template);

/**
 * Goes by way of HelpPage, so that the chart is opened anew even for somebody who already has it
 * on the screen. `found` is what shows that it is there: a signed chart can wait for chartAddenda,
 * one that opens on its codes for saveChartCodes.
 */
async function showChart(person: Person, found = 'chiefComplaint') {
  await loadVisit(person, FINISHED);
  await goTo(person, 'account', 'HelpPage');
  await person.page.evaluate(() =>
    app.navigateTo({ flow: 'visitHistory', page: 'ChartingPage' }).then(() => true),
  );
  await person.finds(found);
}

async function openChart(name = 'provider', device: View = 'phone'): Promise<Person> {
  const person = await signIn(application, name, device);
  await showChart(person);
  return person;
}

async function leaveChart(person: Person) {
  await person.page.evaluate(() => app.navigateBack().then(() => true));
  await person.seesNoMore('chart');
}

/**
 * These templates ask nothing and go straight into their answers, unlike Pain, whose questions
 * have to be saved with saveChartTemplate.
 */
async function answerWhatIsRequired(person: Person) {
  await person.type(person.field('Assessment'), 'Viral cough.');
  await pickTemplate(person, 'Subjective', 'In their words');
  await pickTemplate(person, 'Plan', 'Rest and fluids');
  await pickTemplate(person, 'Attestation', 'Seen by video');
}

/**
 * The first press only asks; the second, in the window that asks, carries it out. Deleting a
 * template's answer goes the same way, hence the other test ID.
 */
async function sign(person: Person, testID = 'signChartNotes') {
  await person.press(testID);
  await person.press('confirmModalConfirm');
}

test('a provider charts during a call with templates and codes, and what was typed last survives its end', async () => {
  const provider = await signIn(application, 'provider', 'phone');
  await startVisit(provider, WAITING);
  await enterVisit(provider, WAITING);
  await provider.press('featuresTab');
  await provider.pressButton('Chart');
  await provider.press('expandSelectedView');

  await pickTemplate(provider, 'Subjective', 'Pain');
  // Saved with the required question still empty, so the screen must stay open and show that
  // question.
  await provider.press('saveChartTemplate');
  await provider.sees('Where does it hurt?');
  await provider.field('Where does it hurt?*').fill('Head & neck');
  await provider.press('question2');
  await provider.press(provider.option('Moderate'));
  await provider.pressText('Present');
  await provider.press('saveChartTemplate');
  await provider.sees('Notes saved successfully.');
  // One paragraph per question, with a blank line between them: the typed text after its heading,
  // the chosen Moderate in lower case, and Present turned into a sentence of its own.
  const pain = 'Pain: Head & neck\n\nStrength: moderate\n\nWith fever.';
  expect(storedAnswer('Subjective', WAITING)).toBe(pain);

  // Opened again and saved untouched, it says the same.
  await iconOf(provider, 'Subjective').click();
  // An answer that was read back wrongly would change on this second save, for example by encoding
  // the ampersand once more.
  await provider.press('saveChartTemplate');
  await provider.press('icd_code_btn');
  expect(storedAnswer('Subjective', WAITING)).toBe(pain);

  for (const [text, code] of [
    ['Migr', 'G43.909'],
    ['hyper', 'I10'],
  ] as const) {
    await provider.press('chartCodesSearch');
    await provider.page.keyboard.type(text);
    await provider.press(provider.option(code));
  }
  await provider.pressButton('Add to favorites: I10');
  await provider.button('Remove from favorites: I10').waitFor();
  await provider.press('codeG43.909');
  await provider.press('removeSelectedCodes');
  await provider.page.getByLabel('Favorites', { exact: true }).click();
  await provider.sees('Save up to 20 favorites.');
  // I10 was already picked in the search, and is picked again from the favorites; the stored list
  // below still has it just once.
  await provider.press(provider.option('I10'));
  // The list stays open until the practice's statistics have the number of codes, too.
  await application.control('faults', { path: '/stats', status: 500, times: 1 });
  await provider.press('saveChartCodes');
  // Waits for the failing request before the second press, so that the two presses give two
  // requests: one refused, one accepted.
  await expect.poll(() => application.countRequests('/stats')).toBe(1);
  await provider.press('saveChartCodes');
  await provider.sees('I10-Essential hypertension');
  expect(await application.countRequests('/stats')).toBe(2);
  expect(stored(WAITING).chart_codes).toEqual({
    icd: [{ code: 'I10', description: 'Essential hypertension', kind: 'icd' }],
  });

  await pickTemplate(provider, 'Plan', 'Follow-up');
  // The template leaves a sentence without its end. With the cursor behind it, the typed words
  // complete it: 'Follow-up visit in' and ' a week.'
  await provider.field('Plan').press('End');
  await provider.page.keyboard.type(' a week.');
  // Leaving follows the last key at once, without a press on a save button, so the chart itself
  // has to save the text.
  await leaveVisit(provider);
  await expect.poll(() => storedAnswer('Plan', WAITING)).toBe('Follow-up visit in a week.');
});

test('a chart is signed, cosigned, and keeps both of two addenda', async () => {
  const provider = await openChart();
  await provider.press('signChartNotes');
  await provider.sees('Please fill in Assessment');
  await provider.page.evaluate(() => app.popAllToasts());
  await answerWhatIsRequired(provider);
  // Takes the place of Seen by video, which answerWhatIsRequired has just put in, by a template
  // that asks for a typed name.
  await pickTemplate(provider, 'Attestation', 'Electronic signature');
  await provider.paste('question1', 'Daniel Whitlock');
  await provider.sees(provider.control('signatureLine').frameLocator('iframe').getByText('Daniel Whitlock'));
  await provider.press('saveChartTemplate');
  await provider.sees('Signature must exactly match your name');
  // Small letters and a doubled space are accepted, while another person's name was refused above.
  await provider.paste('question1', 'amara  osei');
  await provider.press('saveChartTemplate');
  await provider.press('cosignRequestToggle');
  await expect.poll(() => application.world.visits.get(FINISHED)!['requires_cosign']).toBe(true);
  // The chart is signed although no answer comes.
  await application.control('faults', { method: 'POST', path: '/sign', isCarriedOut: true, times: 1 });
  await sign(provider);
  await provider.seesNoMore('chart');

  const cosigner = await openChart('provider2', 'desktop');
  expect(await cosigner.control('chartSignature').innerText()).toMatch(
    /^Chart Signed .*Amara Osei, NPI:1000000012.*Signed electronically/s,
  );
  // Nobody answered Objective, and a signed chart leaves out the field of an empty answer.
  expect(await cosigner.field('Objective').count()).toBe(0);
  // The click alone fills in a text: the words 'I have reviewed this chart', read below, are typed
  // nowhere in this test.
  await cosigner.field('Review').click();
  await sign(cosigner, 'coSignChartNotes');
  expect(await cosigner.control('chartCosignature').innerText()).toMatch(
    /Daniel Whitlock.*I have reviewed this chart/s,
  );

  await showChart(provider);
  // The first has arrived, and only the answer is lost.
  await application.control('faults', { method: 'PATCH', path: DOCUMENTS, isCarriedOut: true, times: 1 });
  let before = stored();
  for (const [writer, text] of [
    [provider, 'Strep test negative.'],
    [cosigner, 'Agreed.'],
  ] as const) {
    // Taken anew in each round, so after the loop it is the document with the first addendum and
    // without the second.
    before = stored();
    await writer.press('addChartAddendum');
    await writer.paste('chartAddendum', text);
    await writer.press('saveAddendum');
    await writer.page.getByTestId('chartAddenda').getByText(text).waitFor();
  }
  // Exactly two entries: the first save was carried out without an answer, so a careless repeat
  // would have added its text twice.
  expect(stored().notes?.map(({ text }) => text)).toEqual(['Strep test negative.', 'Agreed.']);

  // A colleague's slow save brings the document from before the last one.
  const { vault_id, health_doc_id } = application.world.visits.get(FINISHED)!;
  application.world.vault.write(vault_id, health_doc_id, before);
  // The write above took the second addendum away. No one presses anything after it, so an open
  // page has to notice the loss and enter it again.
  await expect.poll(() => stored().notes?.at(1)?.text).toBe('Agreed.');
});

test('a cosigner signs only what they have seen, and never in place of a colleague', async () => {
  const visit = application.world.visits.get(FINISHED)!;
  // Changes replace whole keys of the document as it is stored at that moment; notes, for example,
  // are exchanged as one list and not joined.
  const write = (changes: HealthDocument) =>
    application.world.vault.write(visit.vault_id, visit.health_doc_id, { ...stored(), ...changes });
  Object.assign(visit, { signed_at: visit.completed_at, signed_by_user_id: 171, requires_cosign: true });
  write({ chartSigner: { full_name_with_prefix: 'Dr. Amara Osei' } });
  const cosigner = await openChart('provider2', 'desktop');
  await cosigner.type(cosigner.field('Review'), 'Agreed.');
  // The review has to be stored first, because the next write copies the stored document and would
  // put one without it in its place.
  await expect.poll(() => stored().attestations?.cosignature?.value).toBe('Agreed.');
  write({ notes: [{ text: 'Not viral after all.' }] });
  // The note came after the chart was opened, so this press must bring the note into sight instead
  // of a signature.
  await sign(cosigner, 'coSignChartNotes');
  await cosigner.finds('staleChartNotice');
  await cosigner.sees('Not viral after all.');
  expect(stored().chartCoSigner).toBeUndefined();

  // Now a colleague has cosigned while the button is still on the screen. Pressing it must show
  // that signature and leave it as it is.
  Object.assign(visit, { cosigned_at: visit.completed_at, requires_cosign: false });
  write({ chartCoSigner: { full_name_with_prefix: 'Dr. Ines Falk' } });
  await sign(cosigner, 'coSignChartNotes');
  await cosigner.control('chartCosignature').getByText('Dr. Ines Falk').waitFor();
  await cosigner.control('staleChartNotice').getByText('It has been signed meanwhile.').waitFor();
  await cosigner.seesNoMore('coSignChartNotes');
  expect(stored().chartCoSigner).toEqual({ full_name_with_prefix: 'Dr. Ines Falk' });
});

test("a colleague's notes in another language stay in sight, and can be gone on with", async () => {
  const { vault_id, health_doc_id } = application.world.visits.get(FINISHED)!;
  const chart = [{ label: 'Subjetivo', name: 'subjective', value: 'Tos seca.' }];
  application.world.vault.write(vault_id, health_doc_id, { ...stored(), chart });
  const provider = await openChart();
  const field = provider.field('Subjetivo');
  expect(await field.inputValue()).toBe('Tos seca.');
  await field.press('End');
  await provider.page.keyboard.type(' Three days.');
  await provider.press('saveChartSignLater');
  await expect.poll(() => storedAnswer('Subjetivo')).toBe('Tos seca. Three days.');
});

test('two notes that another program has entered under one label are both read, and stay', async () => {
  const { vault_id, health_doc_id } = application.world.visits.get(FINISHED)!;
  const chart = ['Pressure 200/110.', 'Aspirin given.'].map((value) => ({ label: 'Nursing note', value }));
  application.world.vault.write(vault_id, health_doc_id, { ...stored(), chart });
  const provider = await openChart();
  await provider.sees('Pressure 200/110.');
  await provider.sees('Aspirin given.');
  await provider.type(provider.field('Assessment'), 'Viral cough.');
  await provider.press('saveChartSignLater');
  await expect.poll(() => storedAnswer('Assessment')).toBe('Viral cough.');
  // storedAnswer would find only the first of two equal labels, so the list itself is compared, in
  // any order and with room for the assessment.
  expect(stored().chart).toEqual(expect.arrayContaining(chart));
});

describe("a second provider's edit", () => {
  async function editElsewhere(label = 'Assessment', text = 'Pneumonia.') {
    const other = await openChart('provider2');
    await other.field(label).fill(text);
    await other.press('saveChartSignLater');
    await other.seesNoMore('chart');
  }

  test('of another answer holds up nobody', async () => {
    const provider = await openChart();
    await editElsewhere('Chief Complaint', 'A dry cough');
    await provider.field('Assessment').fill('Viral cough.');
    await expect.poll(() => storedAnswer('Assessment')).toBe('Viral cough.');
    expect(stored().reason).toMatchObject({ response: 'A dry cough' });
    expect(await provider.field('Chief Complaint').inputValue()).toBe('A dry cough');
    expect(await provider.page.getByTestId('staleChartNotice').count()).toBe(0);
  });

  test('is seen before a template that was left half-filled can replace it', async () => {
    const provider = await openChart();
    await pickTemplate(provider, 'Subjective', 'Pain');
    await provider.paste('question1', 'Chest');
    await leaveChart(provider);
    const other = await openChart('provider2');
    await pickTemplate(other, 'Subjective', 'In their words');
    await other.field('Subjective').fill('ALLERGIC TO PENICILLIN.');
    await other.press('saveChartSignLater');
    await other.seesNoMore('chart');

    await showChart(provider);
    await provider.sees('Your last changes were not saved');
    expect(await provider.field('Subjective').inputValue()).toBe('ALLERGIC TO PENICILLIN.');
    await pickTemplate(provider, 'Subjective', 'Pain');
    // The half-filled template still has its own draft, kept apart from the answer that the chart
    // now shows.
    expect(await provider.control('question1').inputValue()).toBe('Chest');
    await other.page.evaluate(() => app.popAllToasts());
    await showChart(other);
    await other.field('Subjective').fill('ALLERGIC TO PENICILLIN, collapsed twice.');
    await expect.poll(() => storedAnswer('Subjective')).toMatch('collapsed twice');
    // Written from answers that are older than the stored text, the template must be held back;
    // the notice takes the place of the save.
    await provider.press('saveChartTemplate');
    await provider.finds('staleChartNotice');
    expect(storedAnswer('Subjective')).toMatch('collapsed twice');
  });

  test('of the codes stays beside those that were picked meanwhile', async () => {
    // Puts the code into the open list and leaves saving to the caller, so that two people can
    // hold different lists at once.
    const pick = async (person: Person, text: string, code: string) => {
      await person.press('icd_code_btn');
      await person.press('chartCodesSearch');
      await person.page.keyboard.type(text);
      await person.press(person.option(code));
    };
    const provider = await openChart();
    await pick(provider, 'Migr', 'G43.909');
    const other = await openChart('provider2');
    await pick(other, 'hyper', 'I10');
    await other.press('saveChartCodes');
    await other.sees('I10-Essential hypertension');
    await provider.press('saveChartCodes');
    await provider.finds('staleChartNotice');
    await leaveChart(provider);
    // The unsaved pick opens the list of codes again at once, so that is what shows the chart is
    // there.
    await showChart(provider, 'saveChartCodes');
    await provider.press('saveChartCodes');
    await provider.sees('I10-Essential hypertension');
    // The provider's own pick comes first and the colleague's after it; neither save has dropped
    // the other.
    expect(stored().chart_codes?.icd?.map(({ code }) => code)).toEqual(['G43.909', 'I10']);

    // On the open chart, a refused save shows the colleague's codes, and the next press saves.
    await pick(provider, 'back', 'M54.50');
    const { vault_id, health_doc_id } = application.world.visits.get(FINISHED)!;
    // Adds a third code behind the page's back to the two that are stored. M54.50 is only picked
    // so far, so the first press is refused and the second saves all four, the new pick in front.
    const icd = [...stored().chart_codes!.icd!, { code: 'R05.9', description: 'Cough', kind: 'icd' }];
    application.world.vault.write(vault_id, health_doc_id, { ...stored(), chart_codes: { icd } });
    await provider.press('saveChartCodes');
    await provider.finds('codeR05.9');
    await provider.press('saveChartCodes');
    await provider.sees('M54.50-');
    expect(stored().chart_codes?.icd?.map(({ code }) => code)).toEqual(['M54.50', 'G43.909', 'I10', 'R05.9']);
  });

  test('with a signature leaves what was being entered on the screen, also beside an addendum', async () => {
    const provider = await openChart('provider', 'desktop');
    await pickTemplate(provider, 'Subjective', 'Pain');
    await provider.paste('question1', 'Chest');
    const other = await openChart('provider2');
    await answerWhatIsRequired(other);
    await sign(other);
    await other.seesNoMore('chart');
    await provider.press('question2');
    await provider.press(provider.option('Moderate'));
    // The chart was signed meanwhile and can not take the template any more, so the words move to
    // a place of their own instead of being lost.
    await provider.press('saveChartTemplate');
    const words = provider.page.getByTestId('unsavedWords').getByText('Chest', { exact: true });
    await words.waitFor();
    await provider.press('addChartAddendum');
    await provider.paste('chartAddendum', 'Not viral: a shadow on the left.');
    await words.waitFor();
    await provider.press('saveAddendum');
    await provider.control('chartAddenda').getByText('Not viral').waitFor();
    // Still there after the addendum was opened and again after it was saved; they are gone once
    // the chart is left and opened anew.
    await words.waitFor();
    await leaveChart(provider);
    await showChart(provider, 'chartAddenda');
    expect(await words.count()).toBe(0);
  });

  test('is noticed at the first keystroke, and loaded when the chart is opened anew', async () => {
    const provider = await openChart();
    await editElsewhere();
    await provider.field('Assessment').fill('Viral cough.');
    await provider.finds('staleChartNotice');
    expect(await provider.field('Assessment').inputValue()).toBe('Viral cough.');
    await leaveChart(provider);
    await provider.sees('Hannah Cole: Your last changes were not saved');
    await showChart(provider);
    await expect.poll(() => provider.field('Assessment').inputValue()).toBe('Pneumonia.');
    expect(await provider.page.getByTestId('staleChartNotice').count()).toBe(0);
  });

  test('is not signed by the first before they have seen it, even when it comes while they are being asked', async () => {
    const provider = await openChart();
    await answerWhatIsRequired(provider);
    await provider.press('signChartNotes');
    // Their own answers must be stored before the colleague writes, so that the stored Pneumonia
    // can come only from the colleague's later edit.
    await expect.poll(() => storedAnswer('Assessment')).toBe('Viral cough.');
    await editElsewhere();
    await provider.press('confirmModalConfirm');
    await provider.finds('staleChartNotice');
    // Confirming must do neither of two things: overwrite the colleague's assessment, or sign it.
    expect([storedAnswer('Assessment'), stored().chartSigner]).toEqual(['Pneumonia.', undefined]);
    expect(application.world.visits.get(FINISHED)!['signed_at']).toBeNull();
    // The refusal has shown them the new text, so the same two presses now sign it, and the chart
    // keeps Pneumonia.
    await sign(provider);
    await provider.seesNoMore('chart');
    expect([storedAnswer('Assessment'), Boolean(stored().chartSigner)]).toEqual(['Pneumonia.', true]);
  });
});

describe('what is typed', () => {
  test('is stored whole and in one write, however slow the vault is', async () => {
    const provider = await openChart();
    let writes = 0;
    provider.page.on('request', (request) => {
      if (request.method() === 'PATCH' && request.url().includes(DOCUMENTS)) writes += 1;
    });
    await application.control('faults', { method: 'GET', path: DOCUMENTS, delay: 1000 });
    // The space at the end is not stored: the expected reason below is without it.
    await provider.paste('chiefComplaint', 'A dry cough ');
    await provider.field('Assessment').pressSequentially('Viral cough, "mild".');
    await expect.poll(() => storedAnswer('Assessment')).toBe('Viral cough, "mild".');
    expect(stored().reason).toMatchObject({ name: 'reason', response: 'A dry cough' });
    // Both answers went into a single write, though they are typed into two fields while the
    // reading takes a second.
    await expect.poll(() => writes).toBe(1);
  });

  test('is kept through a failed save, also after the chart was left, and saved later', async () => {
    const provider = await openChart();
    await application.control('faults', { method: 'PATCH', path: DOCUMENTS, status: 500 });
    await provider.field('Assessment').fill('Viral cough.');
    await leaveChart(provider);
    await provider.sees('Your notes are not saved yet');
    await showChart(provider);
    expect(await provider.field('Assessment').inputValue()).toBe('Viral cough.');
    await application.clearFaults();
    // No key or button comes after the faults are cleared, so the page has to try again by itself.
    await expect.poll(() => storedAnswer('Assessment')).toBe('Viral cough.');
  });

  test('is saved by a sign-out', async () => {
    const provider = await openChart();
    await provider.paste('chiefComplaint', 'A dry cough');
    // Follows the typing at once, and the check after it does not poll, so the text must be stored
    // by the time the sign-out is done.
    await signOut(provider);
    expect(stored().reason).toMatchObject({ response: 'A dry cough' });
  });

  test('when the session is over is said to be lost', async () => {
    const provider = await openChart();
    // Three seconds without an answer leave time to type while the session is already ending.
    await application.control('faults', { path: '/sign_out', delay: 3000 });
    const isEnding = provider.page.waitForRequest(/sign_out/);
    await provider.page.evaluate(() => void app.logout());
    await isEnding;
    await provider.field('Assessment').fill('Viral cough.', { force: true });
    await provider.sees('We could not save what you changed last');
  });

  test('into a template is there again when the chart was taken away, and a sign-out says that it is lost', async () => {
    const provider = await openChart();
    await pickTemplate(provider, 'Subjective', 'Pain');
    await provider.paste('question1', 'Chest');
    await goTo(provider, 'account', 'HelpPage');
    await provider.seesNoMore('chart');
    await provider.page.evaluate(() =>
      app.navigateTo({ flow: 'visitHistory', page: 'ChartingPage' }).then(() => true),
    );
    expect(await provider.control('question1').inputValue()).toBe('Chest');
    await provider.press('mobileNavBack');
    await provider.pressButton('Stay');
    expect(await provider.control('question1').inputValue()).toBe('Chest');
    await provider.page.evaluate(() => void app.logout());
    await provider.sees('We could not save what you changed last');
  });

  test('and could not be saved holds up a hand-over to the web UI until the provider has been told', async () => {
    const provider = await openChart();
    await application.control('faults', { method: 'PATCH', path: DOCUMENTS, status: 500 });
    await provider.field('Assessment').fill('Viral cough.');
    const told: string[] = [];
    // An open alert holds up the page, and with a listener attached Playwright leaves closing it
    // to the listener, so each one is accepted here.
    provider.page.on('dialog', (alert) => {
      told.push(alert.message());
      void alert.accept();
    });
    await provider.page.evaluate(() => void Reflect.get(globalThis, 'mainApp').switchToNuv('settings'));
    await provider.page.locator('iframe[src*="/ui/settings"]').waitFor();
    // By the time the frame is there both alerts must have been answered, in this order: first
    // that the notes are not saved yet, then that they are lost.
    expect(told).toEqual([
      expect.stringContaining('Hannah Cole: Your notes are not saved yet'),
      expect.stringContaining('We could not save what you changed last'),
    ]);
  });
});

test("a template's screen stays open after a failed save, and its answer can be deleted", async () => {
  const provider = await openChart('provider', 'desktop');
  await pickTemplate(provider, 'Subjective', 'Pain');
  await provider.paste('question1', 'SpO2 <90');
  await application.control('faults', {
    method: 'PATCH',
    path: DOCUMENTS,
    status: 500,
    body: { error: 'The vault is down.' },
    times: 1,
  });
  await provider.press('saveChartTemplate');
  await provider.sees('The vault is down.');
  await provider.press('saveChartTemplate');
  await expect.poll(() => provider.field('Subjective').inputValue()).toBe('Pain: SpO2 <90');
  await iconOf(provider, 'Subjective').click();
  expect(storedAnswer('Subjective')).toBe('Pain: SpO2 &lt;90');
  await sign(provider, 'deleteChartTemplate');
  await expect.poll(async () => (await provider.field('Subjective').inputValue()).trim()).toBe('');
  // Deleting keeps the entry and empties its value; a missing entry would give undefined and fail
  // here.
  await expect.poll(() => storedAnswer('Subjective')).toBeNull();
});

test("a trigger reaches the practice's system with what was just typed, by the patient as well", async () => {
  const provider = await signIn(application, 'provider', 'desktop');
  await goTo(provider, 'visitHistory');
  await provider.press(provider.all(provider.page.getByText('Hannah Cole', { exact: true })).first());
  await provider.press('patientProfileSideBarTab');
  await provider.press('healthRecords');
  await provider.press('allergiesGeneral');
  await provider.sees('Pollen');
  await provider.press('chartSideBarTab');
  await provider.field('Assessment').fill('Viral cough.');
  const { vault_vault_id: vault, vault_health_doc_id: id } = application.user('Hannah Cole');
  const phh = { allergies_general: ['Pollen'], allergies_medications: ['Penicillin'] };
  // Adds Penicillin after the page has shown Pollen, so the sent list can only be complete if the
  // newer record is taken into account.
  application.world.vault.write(vault, id, { ...application.healthRecordOf('Hannah Cole'), phh });
  await provider.press('triggerSendToRecords');
  await provider.press('confirmModalConfirm');
  await provider.sees(/Info has been sent to provider\.localhost/);
  const sent = JSON.parse(String(outboxOf(application.world).all().at(-1)!.text));
  expect(sent.patient).toEqual({
    name: 'Hannah Cole',
    born: expect.stringContaining('1979'),
    allergies: ['Pollen', 'Penicillin'],
  });
  // The assessment was filled in without a press on save, so the trigger itself has to see to it
  // that it is included.
  expect(sent.chart).toContainEqual({ label: 'Assessment', value: 'Viral cough.' });

  // A sign-out right after the press waits until it is sent.
  await application.control('faults', { method: 'GET', path: '/prescriptions', lag: 1500, times: 1 });
  await provider.press('triggerSendToRecords');
  await provider.press('confirmModalConfirm');
  // While the other system is slow, the button is disabled, so that it isn't sent twice.
  await provider.page
    .locator('[data-testid=triggerSendToRecords]:is([aria-disabled=true], :disabled)')
    .waitFor();
  // Not awaited, since the sign-out has to hold back until the second message is out; the poll
  // then finds two, one from each trigger.
  await provider.page.evaluate(() => void app.logout());
  await expect.poll(() => outboxOf(application.world).all().length).toBe(2);
});

test('a patient who answers the questionnaire on two devices keeps the answers of both', async () => {
  const { vault_vault_id: vault, vault_health_doc_id: id } = application.user('patient');
  // What the practice only tells is no answer, and is there again afterwards.
  const note = 'In an emergency, call 911.';
  const asked = [
    { name: 'smoking', label: 'Do you smoke?', kind: 'boolean', value: 'No' },
    { name: 'last_checkup', label: 'When was your last checkup?', kind: 'date', value: '03/04/2024' },
    { name: 'note', label: 'And one more.', kind: 'message', value: note },
    { name: 'occupation', label: 'What is your work?', kind: 'string', value: 'Baker' },
  ];
  application.world.vault.write(vault, id, { phh: { questions: asked } });
  // Reads the values in their order from the stored record, so the message in third place is
  // compared along with the answers.
  const answers = () => {
    const { questions } = application.healthRecordOf('patient')!['phh'] as { questions: typeof asked };
    return questions.map(({ value }) => value);
  };
  const open = async (device: View) => {
    const patient = await signIn(application, 'patient', device);
    await goTo(patient, 'account', 'MiscQuestionsPage');
    await patient.finds('question4');
    return patient;
  };
  // Both open the page before anything is changed, so the desktop starts from No for smoking.
  const [phone, desk] = [await open('phone'), await open('desktop')];
  await phone.press('question1Yes');
  await phone.press('next');
  await expect.poll(answers).toEqual(['Yes', '03/04/2024', note, 'Baker']);
  // As if the phone had asked in Spanish.
  const questions = asked.map((one, index) => ({ ...one, label: `¿${one.name}?`, value: answers()[index] }));
  // Labels differ now and names do not, so the desktop's save can not rely on equal labels to keep
  // Yes from the phone.
  application.world.vault.write(vault, id, { phh: { questions } });
  // Still has Baker, as it is taken before the desktop saves; writing it back later undoes
  // Teacher.
  const before = application.healthRecordOf('patient')!;
  await desk.paste('question4', 'Teacher');
  await desk.press('next');
  await expect.poll(answers).toEqual(['Yes', '03/04/2024', note, 'Teacher']);
  // As a slow save from elsewhere would.
  application.world.vault.write(vault, id, before);
  // Nothing is pressed any more, so the page itself has to enter the answer again, and gets up to
  // fifteen seconds for it.
  await expect.poll(answers, { timeout: 15_000 }).toEqual(['Yes', '03/04/2024', note, 'Teacher']);
});
