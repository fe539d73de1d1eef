/*
 * Follows a parent through visits for two children in two practices, while one clinician sees
 * both. At each stage the subject line on the parent's page is compared with the child and
 * practice that it should name. The first visit is requested on the spot; the second already
 * exists and is brought on by moving the service's time. The clinician must change practice
 * between the two, and the parent must finish each survey before the next child's question is
 * awaited.
 */
import { expect } from 'vitest';
import type { User } from '../../service/records';
import { passTime } from '../../service/visits/clock';
import type { Person } from '../person';
import { journey } from './journey';
import {
  askForVisit,
  denyHealthQuestions,
  endVisit,
  giveReason,
  goOn,
  openRequest,
  review,
  seeOnCamera,
  startVisit,
  submitRequest,
  userNamed,
  waitInCall,
} from './shared-steps';

const MINUTE = 60_000;

/**
 * This takes whatever text the element has at that moment and does not wait for a particular one,
 * so call it once the right page is showing.
 */
const readSubject = (person: Person) => person.control('pageSubject').textContent();

async function changePractice(clinician: Person, name: string): Promise<void> {
  await clinician.pressButton('Menu');
  await clinician.press('switchPractice');
  await clinician.press('practiceSelect');
  await clinician.pressText(name);
  await clinician.press('practiceSelectContinue');
}

/**
 * The child's side must already be waiting in the call, because the clinician looks for the
 * child's picture straight after starting. Ending the visit here is also what sends the parent on
 * to the survey.
 */
async function seeChild(clinician: Person, child: User): Promise<void> {
  await openRequest(clinician, child.full_name);
  await startVisit(clinician);
  await Promise.all([seeOnCamera(clinician, child), clinician.reads(`Visit of ${child.full_name}`)]);
  await endVisit(clinician);
}

/** Where it is about noon, so that what is due within two hours is due today. West of Greenwich has a plus here. */
const HOURS_AHEAD = 12 - new Date().getUTCHours();
/**
 * At 09:00 UTC the difference is 3, giving `Etc/GMT-3`, where it is noon; at 20:00 UTC it is -8,
 * giving `Etc/GMT+8`. The difference runs from 12 down to -11, and zones of these names exist for
 * all of that range.
 */
const MIDDAY = `Etc/GMT${HOURS_AHEAD > 0 ? '-' : '+'}${Math.abs(HOURS_AHEAD)}`;

journey(
  'a parent of three: two visits on one day, in two practices, and always plain whose and where',
  async ({ world, arrive, theNewVisit }) => {
    const [bruno, mateo] = [userNamed(world, 'Bruno Delgado'), userNamed(world, 'Mateo Delgado')];
    const mateosVisit = world.visits.find(({ patient_id }) => patient_id === mateo.id)!;
    // He has no health document yet.
    Object.assign(bruno, { vault_health_doc_id: null });
    const settings = { timezoneId: MIDDAY };
    const [parent, clinician] = await Promise.all([
      arrive('family', { settings }),
      arrive('clinician', { settings }),
    ]);
    await Promise.all([parent.signIn(), clinician.signIn()]);

    await askForVisit(parent, {
      patient: 'Bruno Delgado',
      type: 'General visit',
      provider: 'Dr. Ines Falk',
    });
    await giveReason(parent, 'A cough');
    expect(await readSubject(parent)).toBe('Bruno Delgado · Harbor Family Health');
    await goOn(parent);
    await denyHealthQuestions(parent);
    await review(parent, 'Bruno Delgado', 'Harbor Family Health');
    // The id was set to null at the start, so the one read here belongs to a document made during
    // this request.
    expect(world.vault.read(bruno.vault_vault_id, bruno.vault_health_doc_id)).toMatchObject({
      insurance: { no_insurance: true },
      phh: { conditions: ['none'] },
    });
    await submitRequest(parent);
    await waitInCall(parent, 'Visit of Bruno Delgado');
    expect(theNewVisit()).toMatchObject({ patient_id: bruno.id, practice_id: 12 });
    await seeChild(clinician, bruno);

    await parent.reaches('VisitSurveyPage');
    expect(await readSubject(parent)).toBe('Bruno Delgado · Harbor Family Health');
    await parent.press('next');
    // The others are due today, and the parent acts for Bruno no longer.
    await parent.reaches('UpcomingVisitPage');
    await parent.pressButton('Menu');
    await parent.pressText('Pharmacy Search');
    await parent.reaches('PharmacySearchPage');
    expect(await readSubject(parent)).toBe('Rosa Delgado');

    // Both at once would lie over each other.
    passTime(world, Date.parse(mateosVisit.scheduled_at!) - 14 * MINUTE);
    // The time now stands 14 minutes before Mateo's appointment, inside the quarter of an hour in
    // which a visit is impending.
    await parent.sees('Mateo Delgado, ');
    await parent.pressText('Yes');
    await waitInCall(parent, 'Visit of Mateo Delgado');
    await clinician.reaches('VisitSummaryPage');
    // Mateo's request belongs to the other practice, so the clinician has to change over before
    // looking for it.
    await changePractice(clinician, 'Juniper Children’s Clinic');
    await seeChild(clinician, mateo);
    await parent.reaches('VisitSurveyPage');
    expect(await readSubject(parent)).toBe('Mateo Delgado · Juniper Children’s Clinic');
    await parent.press('next');
    // From 14 minutes before to one minute after, time moves on by 15 minutes, and only once
    // Mateo's survey is left behind.
    passTime(world, Date.parse(mateosVisit.scheduled_at!) + MINUTE);
    await parent.sees('Lucia Delgado, ');
  },
);
