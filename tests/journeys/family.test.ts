import { expect } from 'vitest';
import { passTime } from '../../service/visits/clock';
import type { Person } from '../person';
import { journey } from './journey';
import { openRequest, startVisit } from './see-me-now-steps';
import {
  beginRequest,
  choosePatient,
  chooseProvider,
  chooseVisitType,
  declineInsurance,
  denyHealthQuestions,
  endVisit,
  giveReason,
  goOn,
  review,
  seeOnCamera,
  submitRequest,
  userNamed,
  waitInCall,
} from './shared-steps';

const HOUR = 3_600_000;

const readSubject = (person: Person) => person.control('pageSubject').textContent();

async function changePractice(clinician: Person, name: string): Promise<void> {
  await clinician.pressButton('Menu');
  await clinician.press('switchPractice');
  await clinician.press('practiceSelect');
  await clinician.pressText(name);
  await clinician.press('practiceSelectContinue');
}

journey(
  'a parent of three: two visits on one day, in two practices, and always plain whose and where',
  async ({ world, arrive, theNewVisit }) => {
    const [bruno, mateo] = [userNamed(world, 'Bruno Delgado'), userNamed(world, 'Mateo Delgado')];
    const [parent, clinician] = await Promise.all([arrive('family'), arrive('clinician')]);
    await Promise.all([parent.signIn(), clinician.signIn()]);

    await beginRequest(parent);
    await choosePatient(parent, 'Bruno Delgado');
    await declineInsurance(parent);
    await chooseVisitType(parent, 'General visit');
    await chooseProvider(parent, 'Dr. Ines Falk', 'seeNow');
    await giveReason(parent, 'A cough');
    expect(await readSubject(parent)).toBe('Bruno Delgado · Harbor Family Health');
    await goOn(parent);
    await denyHealthQuestions(parent);
    await review(parent, 'Bruno Delgado', 'Harbor Family Health');
    await submitRequest(parent);
    await waitInCall(parent, 'Visit of Bruno Delgado');
    expect(theNewVisit()).toMatchObject({ patient_id: bruno.id, practice_id: 12 });
    await openRequest(clinician, 'Bruno Delgado');
    await startVisit(clinician);
    await Promise.all([seeOnCamera(clinician, bruno), clinician.reads('Visit of Bruno Delgado')]);
    await endVisit(clinician);

    await parent.reaches('VisitSurveyPage');
    expect(await readSubject(parent)).toBe('Bruno Delgado · Harbor Family Health');
    await parent.press('next');
    // The others are due today, and the parent acts for Bruno no longer.
    await parent.reaches('UpcomingVisitPage');
    await parent.pressButton('Menu');
    await parent.pressText('Pharmacy Search');
    await parent.reaches('PharmacySearchPage');
    expect(await readSubject(parent)).toBe('Rosa Delgado');

    passTime(world, Date.now() + HOUR);
    await parent.sees('Mateo Delgado, ');
    await parent.pressText('Yes');
    await waitInCall(parent, 'Visit of Mateo Delgado');
    await clinician.reaches('VisitSummaryPage');
    await changePractice(clinician, 'Juniper Children’s Clinic');
    await openRequest(clinician, 'Mateo Delgado');
    await startVisit(clinician);
    await Promise.all([seeOnCamera(clinician, mateo), clinician.reads('Visit of Mateo Delgado')]);
    await endVisit(clinician);
    await parent.reaches('VisitSurveyPage');
    expect(await readSubject(parent)).toBe('Mateo Delgado · Juniper Children’s Clinic');
    await parent.press('next');
    await parent.sees('Lucia Delgado, ');
  },
);
