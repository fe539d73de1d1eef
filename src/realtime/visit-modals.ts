import type { Closer, NamedModals, RouteInfo } from '@/framework';
import { isFlowOfOneVisit } from '@/store';
import { getOrMake } from '@/utils';
import type { ChannelApplication } from './application';

/** What closes the modal that a visit has raised, by application and visit. */
const closers = new WeakMap<object, Map<number, Closer>>();

/** Flows in which a person is with a visit already, or not yet ready for one. */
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
    const props = isBusy(app, route?.flow, visitID) ? undefined : getProps();
    if (props) keepVisitModal(app, visitID, app.pushModal(name, props));
  } catch (error) {
    // The visit can be joined without the question: its page shows it.
    console.warn(`${name} could not be shown: `, error);
  }
}

function isBusy({ store }: ChannelApplication, flow = '', visitID: number): boolean {
  // On other pages the session's visit says nothing of what the person does now.
  const isOnItsPages =
    isFlowOfOneVisit(flow) && store.selectors.getCurrentVisitID(store.getState()) === visitID;
  return BUSY_FLOW.test(flow) || isOnItsPages;
}

/** A visit has one modal at a time, whether an event or a page has raised it: this one takes the last one's place. */
export function keepVisitModal(app: object, visitID: number, close: Closer | undefined): void {
  if (!close) return;
  closeVisitModal(app, visitID);
  getOrMake(closers, app, () => new Map()).set(visitID, close);
}

export const hasVisitModal = (app: ChannelApplication, visitID: number): boolean =>
  Boolean(closers.get(app)?.has(visitID)) && app.isModalActive();

export function closeVisitModal(app: object, visitID: number): void {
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
