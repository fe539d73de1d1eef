// How a guest gets into a call.
import type { TestApplication } from './application';
import { watchMedia } from './call-media';
import type { Caller } from './call-people';
import { Person } from './person';
import { readUserID } from './shortcuts';

/** A device without a signed-in user. */
export const openGuestDevice = (application: TestApplication, name = 'guest'): Promise<Person> =>
  Person.open(application, name, { prepare: watchMedia });

/** The first step of an invitation. */
export async function giveAddress(guest: Person, link: string, email: string): Promise<void> {
  await guest.page.goto(link);
  await guest.paste('invitedEmail', email);
  await guest.press('continue');
}

/** The guest opens an invitation on a device without a signed-in user, and gives their address and name. */
export async function answerInvitation(
  guest: Person,
  link: string,
  email: string,
  name: string,
): Promise<void> {
  await giveAddress(guest, link, email);
  await giveName(guest, name);
}

/** The second step. The guest then waits for an answer. */
export async function giveName(guest: Person, name: string): Promise<void> {
  await fillInName(guest, name);
  await guest.reaches('AttendeeWaitingPage');
}

export async function fillInName(guest: Person, name: string): Promise<void> {
  const [firstName = '', lastName = ''] = name.split(' ');
  await guest.paste('firstName', firstName);
  await guest.paste('lastName', lastName);
  await guest.finds('tos0');
  for (const box of await guest.all(/^tos\d$/).all()) await guest.tick(box);
  await guest.press('joinVisit');
}

/** The link with which a guest can ask to join, under the host name of that person's device. */
export async function shareVisit(
  application: TestApplication,
  provider: Caller,
  visitID: number,
  person: string,
): Promise<string> {
  const clientURL = application.address('r/harbor/invitations/JoinVisitPage', person);
  const shared = await provider.page.evaluate((request) => app.rarezeAPI('getVisitShareableLink', request), {
    visitID,
    clientURL,
  });
  return clientURL + new URL(shared!.data!.visit_link!).search;
}

/** A guest answers the provider's link with their name, and asks to come in. */
export async function knock(
  application: TestApplication,
  provider: Caller,
  visitID: number,
): Promise<Caller> {
  const link = await shareVisit(application, provider, visitID, 'guest');
  const guest = await openGuestDevice(application);
  await answerInvitation(guest, link, 'guest@example.test', 'Ruth Marsh');
  return Object.assign(guest, { userID: (await readUserID(guest))! });
}
