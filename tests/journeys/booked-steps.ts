// The steps of a booked visit: the providers at their desks, a parent and a guest on their phones.
import type { Moment } from 'moment-timezone';
import { expect } from 'vitest';
import { outboxOf } from '../../service/outbox';
import type { Visit } from '../../service/records';
import { changeState } from '../../service/visits/states';
import type { World } from '../../service/world';
import type { Person } from '../person';
import { goOn, pickTemplate, rowOf, submitRequest } from './shared-steps';

// ---------------------------------------------------------------- before the day

/** In pixels, of the availability's grid. */
const HOUR_HEIGHT = 76;

export async function openNextWeek(provider: Person): Promise<void> {
  await provider.press('userProfileButton');
  await provider.press(provider.text('My Account'));
  await provider.press('availabilitySection');
  await provider.press('availabilityCalendarNextWeek');
  await provider.sees(provider.control('availabilityCalendarWeek').locator('[aria-busy=false]'));
  // An empty week glides until six in the morning is at its top.
  await provider.page.waitForFunction((position) => {
    const week = document.querySelector('[data-testid=availabilityCalendarWeek]');
    return week?.scrollTop === position;
  }, 6 * HOUR_HEIGHT);
}

/** Drags the mouse down the week's Wednesday. */
export async function drawAvailability(provider: Person, fromHour: number, toHour: number): Promise<void> {
  const { mouse } = provider.page;
  const pointAt = (hour: number) =>
    provider.control(`day4Block${hour * 4 + 1}`).hover({ position: { x: 40, y: 2 } });
  await pointAt(fromHour);
  await mouse.down();
  await pointAt(toHour);
  await mouse.up();
  await provider.press('allowSchedulingCheckbox');
  await provider.press('eventWindowSave');
  await provider.sees(provider.control('availabilityCalendarTimeBlock-0'));
}

/** Answers the times that are offered on that day, which lies within this month or the next. */
export async function chooseDay(parent: Person, day: Moment): Promise<string[]> {
  await parent.reaches('ScheduleVisitPage');
  await parent.sees(parent.control('calendarDay1'));
  if (!(await parent.text(day.format('MMMM')).isVisible())) await parent.press('calendarNextMonth');
  await parent.sees(parent.text(day.format('MMMM')));
  await parent.press(`calendarDay${day.date()}`);
  await parent.sees(parent.control(/^timeSlot/));
  return parent.all(/^timeSlot/).allInnerTexts();
}

export async function chooseTime(parent: Person, time: string): Promise<void> {
  await parent.press(new RegExp(`^timeSlot${time}`));
  await goOn(parent);
}

export async function seeBooking(parent: Person, patientName: string, time: Moment): Promise<void> {
  await parent.reaches('UpcomingVisitPage');
  await parent.sees(rowOf(parent, patientName).getByText(time.format('MMM D [at] h:mm a')));
}

// ---------------------------------------------------------------- on the day

/** The practice wants the family's word, and the time for giving it has come. */
export function openCheckIn(visit: Visit): void {
  Object.assign(visit, { needs_patient_confirmation: true, check_in_at: visit.created_at });
}

/** From the question with which the application opens. */
export async function checkIn(parent: Person): Promise<void> {
  await parent.press('scheduledCheckinModalConfirmButton');
  await parent.reaches('VisitDetailsPage');
  await goOn(parent);
  await parent.reaches('ScheduleVisitPage');
  await parent.sees(parent.control(/^timeSlot/));
  await goOn(parent);
  await submitRequest(parent);
  await parent.reaches('UpcomingVisitPage');
}

/** What the service's clock does a quarter of an hour before the appointment. */
export const letTheTimeCome = (world: World, visit: Visit) => changeState(world, visit, 'impending');

export async function joinWhenAsked(parent: Person): Promise<void> {
  await parent.sees('Would you like to join your visit?');
  await parent.press('patientStartVisitModalConfirmButton');
}

export const openWaitingRoom = (provider: Person) => provider.press('waitingRoomTab');

export async function joinFromWaitingRoom(provider: Person, patientName: string): Promise<void> {
  await provider.press(rowOf(provider, patientName).getByTestId(/^joinVisit/));
  await provider.reaches('VideoChatPage');
}

// ---------------------------------------------------------------- a guest

export async function invite(provider: Person, email: string): Promise<void> {
  await provider.press('multipartySideBarTab');
  await provider.press('addAttendeeToVisit');
  await provider.press(provider.page.getByRole('tab', { name: 'Invite' }));
  await provider.type('emailField', email);
  await provider.press('sendEmailInvite');
  await expect.poll(() => provider.control('emailField').inputValue()).toBe('');
}

/** Where the links lead that were sent to that address, below the application's own. */
export const readInvitations = (world: World, email: string): string[] =>
  outboxOf(world)
    .where(({ to }) => to === email)
    .map(({ link }) => link!.replace(/^\w+:\/\/[^/]+\//, ''));

export async function askToJoin(guest: Person, email: string, firstName: string, lastName: string) {
  await guest.type('invitedEmail', email);
  await guest.press('continue');
  await guest.reaches('AttendeeJoinPage');
  await guest.fillIn({ firstName, lastName });
  for (const terms of ['tos0', 'tos1']) await guest.tick(terms);
  await guest.press('joinVisit');
  await guest.reaches('AttendeeWaitingPage');
}

export async function admit(provider: Person, guestName: string): Promise<void> {
  await provider.sees(guestName);
  await provider.press('attendeeRequestAllow');
}

// ---------------------------------------------------------------- afterwards

export const openChart = (provider: Person) => provider.press('chartSideBarTab');

export async function signForCosigning(provider: Person): Promise<void> {
  await pickTemplate(provider, 'Attestation', 'Seen by video');
  await provider.press('cosignRequestToggle');
  await provider.sees(
    provider.control('cosignRequestToggle').and(provider.page.locator('[aria-checked=true]')),
  );
  await provider.press('signChartNotes');
  await provider.press('confirmModalConfirm');
  await provider.sees(provider.control('visitSummaryChart').getByText('Signed', { exact: true }));
}

export async function openPastVisit(provider: Person, patientName: string): Promise<void> {
  await provider.press('visitHistoryTab');
  await provider.press(rowOf(provider, patientName).first().getByText(patientName));
  await provider.sees(provider.control('sideBarHeader').getByText(patientName));
}

export async function cosign(provider: Person): Promise<void> {
  // The press puts the practice's usual words into the empty answer.
  await provider.press(provider.field('Review'));
  await provider.press('coSignChartNotes');
  await provider.press('confirmModalConfirm');
  await provider.sees(provider.control('chartCosignature'));
}
