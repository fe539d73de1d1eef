// Steps that more than one journey takes. Steps need no test runner, so that any script can take them.
import { errors } from 'playwright-core';
import type { User } from '../../service/records';
import type { World } from '../../service/world';
import { expectMovingPicture } from '../call-media';
import { PATIENCE, type Person } from '../person';

export const userNamed = (world: World, name: string): User =>
  world.users.find(({ full_name }) => full_name === name)!;

/** A row of a list by what it says: its place depends on who else is there. */
export const rowOf = (person: Person, text: string) => person.all(/^rowClick\d+$/).filter({ hasText: text });

// ---------------------------------------------------------------- the family

export async function enterChild(person: Person): Promise<void> {
  await person.paste('dependentFirstName', 'Ada');
  await person.paste('dependentLastName', 'Marsh');
  await person.control('dependentDob').pressSequentially('03092021');
  await person.press('dependentGender');
  await person.pressText('Female');
  await person.press('dependentAddressSameAsUser');
  await person.press('dependentAcceptTerms');
}

// ---------------------------------------------------------------- asking for a visit

export async function beginRequest(person: Person): Promise<void> {
  await person.reaches('UpcomingVisitPage');
  await person.press(person.all('userProfileButton').or(person.button(/^Men[uú]$/)));
  await person.press('requestVisit');
}

export const choosePatient = (person: Person, name: string) =>
  person.press(person.webUI.getByRole('link', { name }));

/** The search moves the rows under the finger, and puts the typed text first: the press waits for that. */
export async function chooseInsurer(person: Person, typed: string, company: string): Promise<void> {
  await person.type('insuranceCompany', typed);
  await person.sees(person.option(new RegExp(`: ${typed}\\b`, 'i')));
  await person.press(person.option(company));
}

export async function chooseVisitType(person: Person, name: string): Promise<void> {
  await person.reaches('VisitTypePage');
  await person.press(rowOf(person, name).getByTestId(/^selectVisitTypeRow/));
}

export async function chooseProvider(person: Person, name: string, when: 'seeNow' | 'scheduleVisit') {
  await person.reaches('SelectProviderPage');
  await person.press(rowOf(person, name).getByTestId(new RegExp(`^${when}`)));
}

interface Wish {
  patient: string;
  type: string;
  provider: string;
  when?: 'seeNow' | 'scheduleVisit';
}

/** From the family's home to the question for the reason, or to the calendar. */
export async function askForVisit(person: Person, wish: Wish): Promise<void> {
  await beginRequest(person);
  await choosePatient(person, wish.patient);
  await person.reaches('AddInsuranceQuestionPage');
  await person.press('no');
  await chooseVisitType(person, wish.type);
  await chooseProvider(person, wish.provider, wish.when ?? 'seeNow');
}

export async function giveReason(person: Person, reason: string): Promise<void> {
  await person.reaches('VisitDetailsPage');
  await person.type('question1', reason);
}

export const goOn = (person: Person) => person.press('next');

export async function denyHealthQuestions(person: Person): Promise<void> {
  for (const subject of ['GeneralAllergies', 'MedicationAllergies', 'Medications', 'MedicalConditions']) {
    await person.reaches(`${subject}QuestionPage`);
    await person.press('no');
  }
}

export async function enterCard(person: Person): Promise<void> {
  await person.reaches('CreditCardPage');
  await person.fillIn({ ccNumber: '4242424242424242', expiryDate: '1260', cvcField: '987' });
  await person.press('saveCreditCard');
}

/** Finds each of these lines in the review of the request. */
export async function review(person: Person, ...lines: string[]): Promise<void> {
  for (const line of lines) await person.sees(person.webUI.getByText(line));
}

export const submitRequest = (person: Person, caption = 'Submit') =>
  person.press(person.webUI.getByRole('link', { name: caption, exact: true }));

// ---------------------------------------------------------------- the call

/** On a phone, from the waiting room. */
export async function openRequest(provider: Person, patientName: string): Promise<void> {
  await provider.reaches('WaitingRoomPage');
  await provider.press(provider.text(patientName));
  await provider.reaches('VisitInfoPage');
}

export async function startVisit(provider: Person): Promise<void> {
  await provider.press(provider.text('Start Visit'));
  await provider.reaches('VideoChatPage');
}

export async function waitInCall(person: Person, notice: string | RegExp): Promise<void> {
  await person.reaches('VideoChatPage');
  await person.sees(notice);
  await expectMovingPicture(person.page, 'self');
}

/** Until the other's picture shows, and moves. */
export const seeOnCamera = (viewer: Person, { id }: User) => expectMovingPicture(viewer.page, id);

const ON_THE_PICTURE = { position: { x: 200, y: 260 } };

export async function endVisit(provider: Person): Promise<void> {
  if (provider.hasTouch) await touchControl(provider, 'endCall', 'confirm-end-visit');
  else {
    // The controls stay while the mouse is over the picture.
    await provider.control('video-container').hover(ON_THE_PICTURE);
    await provider.press('endCall');
  }
  await provider.press('confirm-end-visit');
}

/** A touch of the picture brings the controls for two seconds: a hand that came too late tries again. */
async function touchControl(person: Person, testID: string, outcome: string): Promise<void> {
  const deadline = Date.now() + PATIENCE.timeout;
  // Forced, a touch doesn't first watch the control for a few frames.
  const quickly = { force: true, timeout: 5000 };
  await person.press('video-container', ON_THE_PICTURE);
  while (!(await person.control(outcome).isVisible()) && Date.now() < deadline) {
    try {
      await person.control('video-container').tap({ ...ON_THE_PICTURE, ...quickly });
      await person.control(testID).tap(quickly);
      await person.control(outcome).waitFor({ timeout: quickly.timeout });
    } catch (error) {
      if (!(error instanceof errors.TimeoutError)) throw error;
    }
  }
}

// ---------------------------------------------------------------- the chart

export const pickTemplate = (provider: Person, question: string, template: string) =>
  provider.choose(provider.field(question).locator('..').getByLabel('Choose a template'), template);

/** Answers what the practice requires of a note. */
export async function writeNote(provider: Person, assessment: string): Promise<void> {
  await pickTemplate(provider, 'Subjective', 'In their words');
  await provider.type(provider.field('Assessment'), assessment);
  await pickTemplate(provider, 'Plan', 'Rest and fluids');
}
