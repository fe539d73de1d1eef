// What people do on the call screen, and how a guest gets there.
import type { Page } from 'playwright-core';
import type { TestApplication } from './application';
import { watchMedia } from './call-media';
import { beginWaiting, type Caller, enterVisit, startVisit } from './call-people';

/** The patient arrives for their appointment, and waits on the call screen. */
export async function arrive(patient: Caller): Promise<number> {
  const visitID = await beginWaiting(patient);
  await enterVisit(patient, visitID);
  return visitID;
}

export async function takeCall(provider: Caller, visitID: number): Promise<void> {
  await startVisit(provider, visitID);
  await enterVisit(provider, visitID);
}

/** A guest follows an invitation on a device where nobody is signed in, and says who they are. */
export async function answerInvitation(page: Page, link: string, email: string, name: string): Promise<void> {
  const [firstName = '', lastName = ''] = name.split(' ');
  await page.goto(link);
  await page.getByTestId('invitedEmail').fill(email);
  await page.getByTestId('continue').click();
  await page.getByTestId('firstName').fill(firstName);
  await page.getByTestId('lastName').fill(lastName);
  for (const box of await page.getByTestId(/^tos\d$/).all()) await box.click({ position: { x: 12, y: 12 } });
  await page.getByTestId('joinVisit').click();
  await page.locator('[data-route-page=AttendeeWaitingPage]').waitFor();
}

/** The link that lets whoever has it ask to join, under the host name of that person's device. */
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
  const page = await application.open({ person: 'guest' });
  await watchMedia(page);
  await answerInvitation(page, link, 'guest@example.test', 'Ruth Marsh');
  return {
    page,
    userID: await page.evaluate(() => app.store.selectors.getCurrentUserID(app.store.getState())!),
  };
}

/** Touches the picture, which brings the controls, and presses one before they go again. */
export async function pressControl({ page }: Caller, testID: string): Promise<void> {
  for (let attempt = 1; ; attempt++) {
    await page.getByTestId('video-container').click({ position: { x: 200, y: 260 } });
    try {
      return await page.getByTestId(testID).click({ timeout: 3000 });
    } catch (error) {
      if (attempt === 10) throw error;
    }
  }
}

export const waitForPage = ({ page }: Caller, name: string) =>
  page.locator(`[data-route-page=${name}]`).waitFor();
