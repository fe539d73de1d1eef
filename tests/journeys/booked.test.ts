/*
 * Walks one appointment from an empty calendar to a cosigned chart, with a provider, a parent, a
 * guest and a second provider each on a screen of their own. After the steps on the screens, the
 * journey reads the service's records to see that the presses took effect. The steps build on one
 * another: the time drawn by the provider is the one that the parent books, and the call must be
 * running before a guest is invited. `visit` is fetched once and read again later, so its checks
 * rely on the service changing that same record in place.
 */
import moment from 'moment-timezone';
import { expect } from 'vitest';
import { transition } from '../../service/visits/states';
import {
  admit,
  askToJoin,
  checkIn,
  chooseDay,
  chooseTime,
  cosign,
  drawAvailability,
  invite,
  joinFromWaitingRoom,
  joinWhenAsked,
  letTheTimeCome,
  openChart,
  openCheckIn,
  openNextWeek,
  openPastVisit,
  openWaitingRoom,
  readInvitations,
  seeBooking,
  signForCosigning,
} from './booked-steps';
import { journey } from './journey';
import {
  askForVisit,
  denyHealthQuestions,
  endVisit,
  giveReason,
  goOn,
  review,
  seeOnCamera,
  submitRequest,
  userNamed,
  waitInCall,
  writeNote,
} from './shared-steps';

const GUEST = 'ruth@example.test';
const ASSESSMENT = 'Otitis media, left ear.';

journey(
  'booked: from the drawn availability, through a child’s visit with a guest, to the cosigned chart',
  async ({ world, arrive, theNewVisit }) => {
    const noah = userNamed(world, 'Noah Marsh');
    const [amara, daniel] = [userNamed(world, 'Amara Osei'), userNamed(world, 'Daniel Whitlock')];
    // Only what is drawn here can be booked, and the cosigner is free.
    const blocks = world.own('schedule_blocks');
    // Emptying the table first lets the later check expect exactly one block, and lets
    // `blocks.all()[0]` stand for the drawn one.
    for (const { id } of blocks.all()) blocks.remove(id);
    transition(world, daniel, world.visits.get(daniel.current_visit_id)!, 'end');

    const [provider, parent] = await Promise.all([
      arrive('provider', { device: 'desktop' }),
      arrive('patient'),
    ]);
    await Promise.all([provider.signIn(), parent.signIn()]);
    await openNextWeek(provider);
    // The hours become quarter-hour cells: 10 gives `day4Block41` and 11 gives `day4Block45`, as
    // each is hour * 4 + 1.
    await drawAvailability(provider, 10, 11);
    expect(blocks.all()).toMatchObject([{ user_id: amara.id, schedulable: true }]);
    // The block begins at 10:00, so this is 10:15, the second of the four times offered below.
    // Adding changes the moment in place, which is harmless on one just made.
    const appointment = moment(String(blocks.all()[0]!['begin_datetime'])).add(15, 'minutes');
    expect(appointment.format('dddd LT')).toBe('Wednesday 10:15 AM');
    await openWaitingRoom(provider);

    await askForVisit(parent, {
      patient: 'Noah Marsh',
      type: 'General visit',
      provider: 'Dr. Amara Osei',
      when: 'scheduleVisit',
    });
    const offered = await chooseDay(parent, appointment);
    expect(offered.map((time) => time.slice(0, 5))).toEqual(['10:00', '10:15', '10:30', '10:45']);
    await chooseTime(parent, '10:15');
    await giveReason(parent, 'His ear hurts');
    await goOn(parent);
    await denyHealthQuestions(parent);
    await review(parent, 'Noah Marsh', appointment.format('LLLL'));
    await submitRequest(parent);
    await seeBooking(parent, 'Noah Marsh', appointment);
    // This has to follow the booking on the parent's screen: `theNewVisit` fails unless exactly
    // one visit has been added since the start.
    const visit = theNewVisit();
    const booking = {
      patient_id: noah.id,
      preferred_physician_id: amara.id,
      scheduled_at: appointment.toISOString(),
    };
    expect(visit).toMatchObject({ ...booking, state: 'scheduled' });

    // The record must change before the reload, because the question about checking in comes when
    // the application opens.
    openCheckIn(visit);
    await parent.page.reload();
    await parent.sees('Noah Marsh has a visit on');
    await checkIn(parent);
    expect(visit).toMatchObject({ ...booking, needs_patient_confirmation: false });
    letTheTimeCome(world, visit);
    // When the application is opened at the time of the visit, the home page asks to join.
    await parent.page.reload();
    await joinWhenAsked(parent);
    await waitInCall(parent, 'Waiting for Dr. Amara Osei to join the call.');
    // The parent has to be waiting already, since the text checked just before appears while the
    // provider is still absent.
    await joinFromWaitingRoom(provider, 'Noah Marsh');
    await Promise.all([seeOnCamera(parent, amara), seeOnCamera(provider, noah)]);

    await invite(provider, GUEST);
    const invitations = readInvitations(world, GUEST);
    // One invitation exactly, so that `invitations[0]` below is a real path and not undefined.
    expect(invitations).toHaveLength(1);
    const guest = await arrive('guest', { path: invitations[0] });
    await askToJoin(guest, GUEST, 'Ruth', 'Marsh');
    await admit(provider, 'Ruth Marsh');
    await guest.reaches('VideoChatPage');
    await guest.press('attendeesTab');
    await Promise.all([seeOnCamera(guest, amara), seeOnCamera(provider, userNamed(world, 'Ruth Marsh'))]);

    await endVisit(provider);
    await Promise.all([parent.reaches('VisitSurveyPage'), guest.reaches('AttendeeThanksPage')]);
    await openChart(provider);
    await writeNote(provider, ASSESSMENT);
    await signForCosigning(provider);
    expect(visit).toMatchObject({ state: 'completed', signed_by_user_id: amara.id, requires_cosign: true });

    const cosigner = await arrive('provider2', { device: 'desktop' });
    await cosigner.signIn();
    await openPastVisit(cosigner, 'Noah Marsh');
    await openChart(cosigner);
    await cosigner.sees(cosigner.control('chartSignature').getByText('Dr. Amara Osei'));
    expect(await cosigner.field('Assessment').inputValue()).toBe(ASSESSMENT);
    await cosign(cosigner);
    expect(theNewVisit()).toMatchObject({ cosigned_by_user_id: daniel.id, requires_cosign: false });
    // `arrayContaining` allows the chart further entries besides the assessment.
    expect(world.vault.read(visit.vault_id, visit.health_doc_id)).toMatchObject({
      reason: { response: 'His ear hurts' },
      chart: expect.arrayContaining([expect.objectContaining({ label: 'Assessment', value: ASSESSMENT })]),
      chartSigner: { full_name_with_prefix: 'Dr. Amara Osei' },
      chartCoSigner: { full_name_with_prefix: 'Dr. Daniel Whitlock' },
    });
  },
);
