import type { Closer, NamedModals, RouteInfo } from '@/framework';
import { getOrMake } from '@/utils';
import type { ChannelApplication } from './application';

/** What closes the modal that a visit has raised, by application and visit. */
const closers = new WeakMap<ChannelApplication, Map<number, Closer>>();

/** There a person is already with a visit, or not yet ready for one. */
const BUSY_FLOW = /^(visit|enrollment|onboarding|auth|notSupported|attendee)/;

type VisitPrompt = 'ScheduledVisitAlertModal' | 'ScheduledVisitCheckInModal' | 'SubmittedVisitAlertModal';

interface VisitModal {
  name: VisitPrompt;
  visitID: number;
  /** Read when the modal is about to show; nothing keeps it away. */
  getProps(): NamedModals[VisitPrompt] | undefined;
}

/** Shows the modal once no page is moving, unless the person is busy on the page that then stands. */
export async function pushVisitModal(
  app: ChannelApplication,
  { name, visitID, getProps }: VisitModal,
): Promise<void> {
  try {
    const route = await waitForPage(app);
    const props = BUSY_FLOW.test(route?.flow ?? '') ? undefined : getProps();
    const close = props && app.pushModal(name, props);
    if (close) getOrMake(closers, app, () => new Map()).set(visitID, close);
  } catch (error) {
    // The page shows the visit all the same.
    console.warn(`${name} could not be shown: `, error);
  }
}

export function closeVisitModal(app: ChannelApplication, visitID: number): void {
  closers.get(app)?.get(visitID)?.();
  closers.get(app)?.delete(visitID);
}

/** The page that has come to rest, however often the person moves on meanwhile. */
async function waitForPage(app: ChannelApplication): Promise<RouteInfo | null | undefined> {
  for (;;) {
    const route = app.getNavigationService()?.getCurrentRoute();
    await route?.finalizePromise?.catch(() => undefined);
    if (app.getNavigationService()?.getCurrentRoute() === route) return route;
  }
}
