// What people do on the call screen, and how a guest gets there.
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

/** A guest answers the provider's link with their name, and asks to come in. */
export async function knock(
  application: TestApplication,
  provider: Caller,
  visitID: number,
): Promise<Caller> {
  const clientURL = application.address('r/harbor/invitations/JoinVisitPage');
  const shared = await provider.page.evaluate((request) => app.rarezeAPI('getVisitShareableLink', request), {
    visitID,
    clientURL,
  });
  const token = new URL(shared!.data!.visit_link!).searchParams.get('token')!;
  const page = await application.open({ person: 'guest' });
  await watchMedia(page);
  await page.reload();
  await page.getByTestId('email').waitFor();
  const userID = await page.evaluate(async (shareToken) => {
    const email = 'guest@example.test';
    const invitation = (await app.rarezeAPI('authorizeVisitAttendeeUser', { token: shareToken, email }))!
      .data!;
    const { user } = (await app.rarezeAPI('joinVisitAttendee', {
      visitID: invitation.visit_id!,
      attendeeID: invitation.membership_id!,
      token: invitation.token,
      email,
      firstName: 'Ruth',
      lastName: 'Marsh',
      requestPermisssion: true,
    }))!;
    await app.login({ sessionToken: user!.secure_authentication_token! }, { navigate: false });
    return user!.id;
  }, token);
  return { page, userID };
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
