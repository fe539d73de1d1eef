// The steps of a visit on the spot, with patient and provider on their phones.
import type { Person, PickedFile } from '../person';
import { rowOf, writeNote } from './shared-steps';

const PIXEL =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==';
/**
 * The name matters beyond the upload: `seePhoto` looks for it in the label of the picture, and the
 * journey looks for it among the attachments of the visit.
 */
export const PHOTO: PickedFile = {
  name: 'rash.png',
  mimeType: 'image/png',
  buffer: Buffer.from(PIXEL, 'base64'),
};

/** A picture can be enlarged once it has been loaded from the vault. */
const seePhoto = (person: Person) =>
  person.sees(person.control(person.page.getByLabel(/Enlarge.*rash\.png/)));

/**
 * Ends only when the picture can be enlarged, so that the next step doesn't leave the page in the
 * middle of the upload.
 */
export async function addPhoto(patient: Person): Promise<void> {
  await patient.press('uploadAttachment');
  await patient.upload(patient.text('Select from library'), PHOTO);
  await seePhoto(patient);
}

/**
 * Goes back to the visit's own page at the end, because `startVisit` looks for its button there.
 */
export async function lookAtPhoto(provider: Person): Promise<void> {
  await provider.press(provider.text('Attachments'));
  await provider.reaches('AttachmentsPage');
  await seePhoto(provider);
  await provider.press('mobileNavBack');
  await provider.reaches('VisitInfoPage');
}

export const openChat = (person: Person) => person.press('chatTab');

/**
 * One's own messages stand on the right and the other's on the left. Waiting for the text on the
 * right shows that it was taken into the sender's own chat; `read` then looks on the left of the
 * other person's.
 */
export async function say(person: Person, text: string): Promise<void> {
  await person.type('chatInputField', text);
  await person.press('sendChatMessage');
  await person.sees(person.all('chatMessageRight').getByText(text));
}

export const read = (person: Person, text: string) =>
  person.sees(person.all('chatMessageLeft').getByText(text));

export const closeChat = (person: Person) => person.press('closeSelectedView');

/**
 * Leaves the chart open and expanded, with the note saved but not signed. `closeChart` has to
 * follow, since it begins by collapsing that view.
 */
export async function chartInCall(provider: Person, assessment: string): Promise<void> {
  await provider.press('featuresTab');
  await provider.press(provider.button('Chart'));
  await provider.press('expandSelectedView');
  await writeNote(provider, assessment);
  await provider.press('saveChartSignLater');
  await provider.sees('Notes saved successfully.');
}

/**
 * Takes back the steps of `chartInCall` from the outside in: collapse, leave the chart, close. The
 * last wait makes sure that the next step starts with no view open.
 */
export async function closeChart(provider: Person): Promise<void> {
  await provider.press('collapseSelectedView');
  await provider.press(provider.text('Back'));
  await provider.press('closeSelectedView');
  await provider.seesNoMore('closeSelectedView');
}

/** From the summary of the visit that has just ended, and back. */
export async function readChatAgain(provider: Person, text: string): Promise<void> {
  await provider.reaches('VisitSummaryPage');
  await provider.press(provider.text('Visit Details'));
  await provider.press(provider.text('Chat'));
  await read(provider, text);
  // Back is pressed twice, and each page is awaited before the next press. The round has to end on
  // the summary, since the steps for the prescription and for the charge both start there.
  for (const page of ['VisitInfoPage', 'VisitSummaryPage'] as const) {
    await provider.press('mobileNavBack');
    await provider.reaches(page);
  }
}

/** From the summary of the visit that has just ended. */
export async function writePrescription(provider: Person): Promise<void> {
  await provider.reaches('VisitSummaryPage');
  await provider.press(provider.text('ePrescribe'));
  await provider.press('addMedicationSupply');
  await provider.press(provider.button('Medication'));
  await provider.reaches('EditPrescriptionPage');
  await provider.type('medicationName', 'Cetirizine');
  // The typed name only searches; the medication counts once its option has been pressed.
  await provider.press(provider.option('Cetirizine'));
  await provider.choose('medicationStrength', '10 mg');
  await provider.choose('medicationFrequency', '(qd)');
  // One a dose, once a day, for 14 days: 1 × 1 × 14 agrees with the quantity of 14 that the
  // journey finds in the prescription.
  await provider.fillIn({ medicationDose: '1', duration: '14', refills: '0' });
  await provider.press('saveRX');
  await provider.sees('Ready for Submission');
}

export async function sendPrescription(provider: Person): Promise<void> {
  await provider.press('submitAllPrescription');
  await provider.sees('Cove Road Pharmacy');
  await provider.press('confirmSubmitAllPrescription');
  await provider.reaches('PrescribeSummaryPage');
  await provider.sees(provider.text('Submitted'));
  // Doesn't wait for the page it goes back to. `charge` does that with its first line.
  await provider.press('mobileNavBack');
}

export async function charge(provider: Person, amount: string): Promise<void> {
  await provider.reaches('VisitSummaryPage');
  await provider.press(provider.text('Billing'));
  await provider.reaches('BillingPage');
  // Both conditions must hold for one and the same element, so the right amount elsewhere on the
  // page doesn't count.
  await provider.sees(provider.control('billingAmount').and(provider.page.getByLabel(amount)));
  await provider.press('billingCharge');
  await provider.sees('Billing successful!');
  await provider.press(provider.text('Continue'));
  await provider.reaches('VisitSummaryPage');
}

/**
 * The number of stars becomes part of a test ID, so 5 presses `rating5`, and only within the first
 * question. The second question is passed over, which is why the journey expects null as its
 * response.
 */
export async function answerSurvey(patient: Person, stars: number, comment: string): Promise<void> {
  await patient.reaches('VisitSurveyPage');
  await patient.press(patient.control('question1').getByTestId(`rating${stars}`));
  await patient.type('question3', comment);
  await patient.press('next');
  // The survey leads on to another request.
  await patient.press(patient.webUI.getByRole('link', { name: 'Back' }));
  await patient.reaches('UpcomingVisitPage');
}

export async function openLatestVisit(patient: Person, providerName: string): Promise<void> {
  await patient.press(patient.button('Menu'));
  await patient.press(patient.text('Visit History'));
  await patient.reaches('VisitHistoryPage');
  // There may be several visits with the same provider: the first row is taken, which relies on
  // the list having the latest on top.
  await patient.press(rowOf(patient, providerName).first());
  await patient.reaches('VisitInfoPage');
}

/** Answers the file that the phone shows in a window of its own. */
export async function downloadSummary(patient: Person): Promise<string> {
  const viewer = await patient.openWindow(patient.text('Download'));
  // Only the address is needed, so the wait ends as soon as the window has gone there, whether or
  // not its viewer has loaded the file.
  await viewer.waitForURL(/^blob:/, { waitUntil: 'commit' });
  // A blob's address means something only inside the browser that made it, so the patient's page
  // fetches it, not the test. Reading the file as text will do for finding words in it, but not
  // for keeping it.
  return patient.page.evaluate(async (address) => (await fetch(address)).text(), viewer.url());
}
