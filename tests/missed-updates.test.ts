// What people are shown although their connection was away, or an answer came late.
import { expect, test } from 'vitest';
import { tellPractice, tellVisit } from '../service/realtime/announce';
import { openChat, say } from '../service/resources/chats';
import { changeState } from '../service/visits/states';
import { arrive, signIn, takeCall } from './call-people';
import { runFreshApplication } from './fixture';
import {
  beginRequest,
  choosePatient,
  chooseProvider,
  chooseVisitType,
  giveReason,
} from './journeys/shared-steps';
import type { Person } from './person';
import { enter, goTo, listens } from './shortcuts';

/**
 * The patient of the submitted visit that most tests here work on; his full name is also the text
 * looked for in the waiting room.
 */
const GEORGE = 'George Tanaka';

/**
 * The tests write into this world and count on not finding each other's changes. The deleted-file
 * test expects George's attachments to end as an empty list, which the rash.png pushed by the
 * first test would spoil.
 */
const application = await runFreshApplication();

/**
 * Searches anew at each call and takes the first submitted visit of that patient. Once the visit
 * has left that state the search no longer finds it, and the exclamation mark hides an undefined.
 */
const visitOf = (name: string) =>
  application.world.visits.find(
    ({ state, patient_id }) => state === 'submitted' && patient_id === application.user(name).id,
  )!;

/**
 * Writes on the service's side, without a browser for George, so a test decides exactly when the
 * message falls into a break.
 */
function georgeSays(message: string): void {
  const { world } = application;
  const [visit, george] = [visitOf(GEORGE), application.user(GEORGE)];
  say(world, visit, openChat(world, visit, george), george, message);
}

/** The person's own network is away, and then back. */
async function offline({ page }: Person, change: () => void): Promise<void> {
  // The network goes first, so that whatever the change announces finds no page to reach. The
  // change is not awaited, so it has to do its work synchronously.
  await page.context().setOffline(true);
  change();
  // A dead connection is given up after some seconds.
  await page.waitForFunction(() => app.pusher?.connection.state !== 'connected');
  // Coming back before the client had noticed the break could leave the old connection in use, and
  // nothing would be caught up. A missing pusher also counts as not connected and ends the wait at
  // once, which is why the callers await listens first.
  await page.context().setOffline(false);
}

test.each(['phone', 'desktop'] as const)(
  'at a %s, what a patient wrote and showed while the network was away is marked, and can be read',
  async (device) => {
    const provider = await enter(application, 'provider', { device });
    // The waiting room has to be loaded before the break; otherwise its first load could bring the
    // news and hide a missing catch-up.
    await provider.reads(GEORGE);
    await listens(provider);
    await offline(provider, () => {
      georgeSays('My chest hurts, I took too many pills');
      const attachment = {
        id: 1,
        blob_id: 'rash',
        filename: 'rash.png',
        user_id: 1,
        created_at: '2030-01-01',
      };
      // Pushing changes the service's record, and tellVisit sends the event about it. The page
      // misses the event, so it can learn of the file only by asking again.
      visitOf(GEORGE).attachments.push(attachment);
      tellVisit(application.world, visitOf(GEORGE), 'visitAttachmentAdded', { attachment });
    });
    await provider.press(/^visitChat/);
    await provider.sees('My chest hurts, I took too many pills');
    // The phone run ends with the chat; the attachments tab is looked for in the desktop run.
    if (device === 'phone') return;
    await provider.press('attachmentsSideBarTab');
    await provider.sees('rash.png');
  },
);

test('in a call, both sides learn what the other wrote while the live connection was down', async () => {
  const [patient, provider] = await Promise.all([
    signIn(application, 'patient', 'phone'),
    signIn(application, 'provider', 'desktop'),
  ]);
  await Promise.all([patient, provider].map(listens));
  // The patient arrives first, because the provider takes the call by the visit's ID that arrive
  // returns.
  const visitID = await arrive(patient);
  await takeCall(provider, visitID);
  // The chat tab shows that the call page stands at the provider's side before the connection is
  // cut.
  await provider.finds('chatSideBarTab');
  const { world } = application;
  const visit = world.visits.get(visitID)!;
  // Three seconds without live events. Both messages are written right after this line, without
  // any waiting in between, so they fall into the gap.
  await application.control('cut', { milliseconds: 3000 });
  const writers = { patient: 'My chest hurts', provider: 'Please stop taking the tablets' };
  // The keys serve as names for application.user, so the patient writes 'My chest hurts' and the
  // provider the answer.
  for (const [name, words] of Object.entries(writers)) {
    const writer = application.user(name);
    say(world, visit, openChat(world, visit, writer), writer, words);
  }
  await patient.sees(writers.provider);
  // The badge has to be looked for while the chat is still closed, since it tells of something
  // unread.
  await provider.finds('chatBadge');
  await provider.press('chatSideBarTab');
  await provider.sees(writers.patient);
});

test('a provider reads what the patient has entered since they were looked at, a moment before the call and during it', async () => {
  const { vault } = application.world;
  const provider = await enter(application, 'provider', { device: 'desktop' });
  const { vault_id, health_doc_id } = visitOf(GEORGE);
  const give = (response: string) =>
    vault.write(vault_id, health_doc_id, { reason: { name: 'reason', label: 'Reason', response } });
  // A locator is resolved at each use, so this one finds the side bar of the waiting room first
  // and that of the call page later.
  const sideBar = provider.page.getByTestId('sideBar');
  give('Blood pressure');
  await provider.pressText(GEORGE);
  // Seeing the first answer proves that the page holds it. The change to 'Chest pain' comes after
  // that, so joining the call has to read the reason again.
  await provider.sees(sideBar.getByText('Blood pressure'));
  give('Chest pain');
  await provider.press('joinVisit0');
  await provider.reaches('VideoChatPage');
  await provider.sees(sideBar.getByText('Chest pain'));

  await provider.press('patientProfileSideBarTab');
  await provider.finds('healthRecords');
  // With the loading over, the answers that change next can't slip in with a request that was
  // already under way.
  await provider.seesNoMore(sideBar.getByRole('progressbar'));
  // The records are on the screen by now, so the insurance panel shows the new answer only if
  // opening it reads afresh.
  application.answerHealthQuestions(GEORGE);
  await provider.press('insurance');
  await provider.sees('Patient has opted not to use insurance.');

  await provider.press('panelBack');
  await provider.press('healthRecords');
  // The same again for a second panel, this time with an allergy that the earlier answers were not
  // given here.
  application.answerHealthQuestions(GEORGE, { allergies_medications: ['Penicillin'] });
  await provider.press('allergiesMedications');
  await provider.sees('Penicillin');
});

test('a chat that could not be read says so, counts nothing as read, and loads with the next message', async () => {
  const countRead = () => application.countRequests('/chat_last_read_at');
  georgeSays('I am allergic to penicillin');
  const provider = await enter(application, 'provider');
  await listens(provider);
  // The fault has no limit of times, so the reload by hand fails as well, until clearFaults. It is
  // bound to GET, which leaves other requests on that path alone.
  await application.control('faults', { path: '/chat_sessions/', method: 'GET', status: 500 });
  await provider.press(/^visitChat/);
  await provider.sees('We could not load all messages of this chat.');
  await provider.press('reloadChat');
  await provider.sees('We could not load all messages of this chat.');
  // Checked after two failed loads: marking the chat as read now would hide a message the provider
  // has not seen.
  expect(await countRead()).toBe(0);
  await application.clearFaults();
  georgeSays('Is anybody there?');
  // The older message is the one to look for. A page that merely added the new one to its empty
  // list would not show it.
  await provider.sees('I am allergic to penicillin');
  await provider.seesNoMore('reloadChat');
  // Polled, because the request that marks the chat as read may leave a little after the messages
  // appear.
  await expect.poll(countRead).toBeGreaterThan(0);
});

test('a patient who cancels while the waiting room loads does not come back with its late answer', async () => {
  // Without navigation the waiting room is not opened yet, so its loading can be started below,
  // once the faults are set.
  const provider = await enter(application, 'provider', { navigate: false });
  await listens(provider);
  const visit = visitOf(GEORGE);
  // Nothing but the event tells of the end.
  await application.control('faults', { path: `/api/v3/visits/${visit.id}`, status: 500 });
  await application.control('faults', { path: '/visits/search', lag: 1000 });
  // Not awaited here: the cancellation has to come while the page is still opening.
  const opening = goTo(provider, 'providerHome', 'WaitingRoomPage');
  // A request with a status has its answer settled, with George still in it, while the lag of a
  // second keeps that answer from the page.
  const isAnswered = async () => (await application.requests('/visits/search')).some(({ status }) => status);
  await expect.poll(isAnswered).toBe(true);
  changeState(application.world, visit, 'canceled');
  await opening;
  // Another patient's name shows that the late list has been drawn. Before that, George's absence
  // would prove nothing.
  await provider.reads('Sofia Reyes');
  expect(await provider.text(GEORGE).count()).toBe(0);
});

test('a patient is asked to check in when the time comes, also without a connection', async () => {
  const { id } = application.user('patient');
  const visit = application.world.visits.find(
    ({ state, patient_id }) => state === 'scheduled' && patient_id === id,
  )!;
  const inSeconds = (seconds: number) => new Date(Date.now() + seconds * 1000).toISOString();
  // The visit is three hours away (10,800 seconds), but check-in opens in 15 seconds. The button
  // must therefore start out disabled, and the steps up to that check have to fit into those 15
  // seconds.
  const times = { scheduled_at: inSeconds(10_800), check_in_at: inSeconds(15) };
  Object.assign(visit, { ...times, needs_patient_confirmation: true });
  const patient = await enter(application, 'patient');
  await patient.reaches('UpcomingVisitPage');
  // Ten minutes without events outlast the 15 seconds by far, so the page has to notice the time
  // by its own clock.
  await application.control('cut', { milliseconds: 600_000 });
  expect(await patient.control(/^checkInVisit/).getAttribute('aria-disabled')).toBe('true');
  // The dialog comes by itself when check-in opens; the button behind it can be pressed once it is
  // gone.
  await patient.press('scheduledCheckinModalDismissButton');
  await patient.press(/^checkInVisit/);
});

test('a patient learns after a break that the provider of their request takes no more calls', async () => {
  application.answerHealthQuestions('patient');
  const patient = await enter(application, 'patient');
  await listens(patient);
  await beginRequest(patient);
  await choosePatient(patient, 'Elena Marsh');
  await chooseVisitType(patient, 'General visit');
  await chooseProvider(patient, 'Amara Osei', 'seeNow');
  await giveReason(patient, 'A dry cough');
  await offline(patient, () => {
    const provider = application.user('provider');
    // The record and the event are changed together, as for a real switch. The event is lost in
    // the break, so the notice must come from reading the record afterwards.
    provider.is_available = false;
    const event = {
      physician_id: provider.id,
      is_available: false,
      practice_id: provider.primary_practice_id,
    };
    tellPractice(application.world, provider.primary_practice_id!, 'providerAvailabilityChanged', event);
  });
  await patient.sees('Provider Offline');
});

test('a deleted file goes without an event', async () => {
  const { id: user_id } = application.user('provider');
  const attachment = { id: 1, filename: 'plan.pdf', user_id, created_at: '2030-01-01' };
  // Added before the provider comes in, so the file arrives with the first load and needs no
  // event.
  visitOf(GEORGE).attachments.push({ ...attachment, blob_id: 'plan' });
  const provider = await enter(application, 'provider', { device: 'desktop' });
  await listens(provider);
  await provider.pressText(GEORGE);
  await provider.press('attachmentsSideBarTab');
  await provider.sees('plan.pdf');
  // No event can confirm the deletion, so the page has to take the file off its list by itself.
  await application.control('cut', { milliseconds: 600_000 });
  await provider.page.getByLabel('Delete Attachment: plan.pdf').click();
  await provider.pressButton('Yes');
  await provider.seesNoMore('attachment');
  expect(visitOf(GEORGE).attachments).toEqual([]);
});

test('who was signed out during a break is signed out after it', async () => {
  const provider = await enter(application, 'provider');
  await provider.reads(GEORGE);
  await listens(provider);
  // Clears all sessions of the world at once. The page is offline and hears nothing of it until it
  // is back.
  await offline(provider, () => application.world.sessions.clear());
  await provider.finds('loginButton');
});
