// What a person must know: it can be read whatever page comes, and says whose it is.
import { expect, test } from 'vitest';
import { arrive } from './call-people';
import { runFreshApplication } from './fixture';
import { enter, listens, moveVisit } from './shortcuts';

const application = await runFreshApplication();

test('whoever waits in a call reads that it was canceled before the web UI comes', async () => {
  const provider = await enter(application, 'provider');
  const patient = await enter(application, 'patient');
  await listens(patient);
  const visitID = await arrive(patient);
  await patient.finds('video-container');
  // The wait has to begin before the visit is canceled. Playwright dismisses a dialog nobody
  // listens for, and its text would be lost.
  const told = patient.page.waitForEvent('dialog');
  await moveVisit(provider, visitID, 'cancel');
  const alert = await told;
  expect(alert.message()).toBe('Your provider, Amara Osei, has canceled your visit.');
  // An open alert holds up the page's scripts, so the web UI can follow only after this.
  await alert.accept();
  await patient.webUI.getByText('Who is this visit for?').waitFor();
});

test('what the web UI has to say can be read on the page that follows', async () => {
  const patient = await enter(application, 'patient');
  // The function returns nothing, so the test does not wait here for the switch to end.
  await patient.page.evaluate(() => {
    const { mainApp } = globalThis as unknown as { mainApp: { switchToNuv(path: string): unknown } };
    void mainApp.switchToNuv('patient/upcoming_visits');
  });
  // The toast travels in the link as Base64 of a JSON object. It carries a code, and the readable
  // sentence expected below is made from that.
  const toast = btoa(JSON.stringify({ type: 'error', message: 'error_not_authorized' }));
  const way = new URLSearchParams({ command: 'navigate', flow: 'patientHome', nuv: 'true', toast });
  // Gives the web UI's own way home another query and clicks it, so the message arrives by the
  // usual road.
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
  // The request for George's visit fails once, four seconds late. That leaves time to open Sofia
  // Reyes before the failure arrives.
  await application.control('faults', { path: `visits/${id}`, delay: 4000, status: 500, times: 1 });
  await provider.press('reassignVisit0');
  await provider.pressText('Sofia Reyes');
  // Sofia is on the screen by now, so without the name in front the message would seem to be about
  // her.
  await provider.sees(/^George Tanaka: /);
});
