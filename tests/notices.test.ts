// What a person must know: it can be read whatever page comes, and says whose it is.
import { test } from 'vitest';
import { runFreshApplication } from './fixture';
import { enter, goTo, listens, moveVisit } from './shortcuts';

const application = await runFreshApplication();

test('why a visit is over can be read on the page that follows, and so can what the web UI has to say', async () => {
  const provider = await enter(application, 'provider');
  const patient = await enter(application, 'patient');
  await listens(patient);
  const booked = application.world.visits.find(
    ({ patient_id, state }) => patient_id === patient.userID && state === 'scheduled',
  )!;
  await moveVisit(provider, booked.id, 'cancel');
  const reason = /has canceled your visit/;
  await patient.sees(reason);
  await goTo(patient, 'visitHistory');
  await patient.reaches('VisitHistoryPage');
  await patient.sees(reason);
  await patient.page.evaluate(() => {
    const { mainApp } = globalThis as unknown as { mainApp: { switchToNuv(path: string): unknown } };
    void mainApp.switchToNuv('patient/upcoming_visits');
  });
  await patient.webUI.locator('#path').waitFor();
  const toast = btoa(JSON.stringify({ type: 'error', message: 'error_not_authorized' }));
  const way = new URLSearchParams({ command: 'navigate', flow: 'patientHome', nuv: 'true', toast });
  await patient.webUI.locator('#home').evaluate((link, query) => {
    (link as HTMLAnchorElement).search = query;
    (link as HTMLAnchorElement).click();
  }, String(way));
  await patient.sees('Logged-in user not authorized');
});

test('a failure that comes when the provider is with the next patient names its own', async () => {
  const provider = await enter(application, 'provider', { device: 'desktop' });
  await provider.reads('George Tanaka');
  const { id: patientID } = application.user('George Tanaka');
  const { id } = application.world.visits.find(
    ({ state, patient_id }) => state === 'submitted' && patient_id === patientID,
  )!;
  await application.control('faults', { path: `visits/${id}`, delay: 4000, status: 500, times: 1 });
  await provider.press('reassignVisit0');
  await provider.pressText('Sofia Reyes');
  await provider.sees(/^George Tanaka: /);
});
