/*
 * Sets up a signed-in application for tests of visits, with its API, navigation and toasts
 * replaced by recorders. signIn shows the application, swaps members of its app object, then fills
 * the store with two users, one practice and the visits. The handles it returns share that store
 * and those recording arrays, so a test puts answers in `routes`, acts, and then reads `calls`,
 * `said` or `getVisit`. countRowDrawings stands apart and tracks how often visit rows render.
 */
import { act } from 'react';
import { vi } from 'vitest';
import { pass, showInApplication } from '@/app/kit/for-tests';
import { componentFactory, type Toast } from '@/framework';
import type { StorePayload, User, Visit } from '@/store';
import { VisitRow } from './row/visit-row/visit-row';

export const PROVIDER: User = { id: 1, email: 'p@x.test', role: 'physician', full_name: 'Amara Osei' };
export const PATIENT: User = { id: 2, email: 'a@x.test', role: 'patient', full_name: 'Elena Marsh' };

export const VISIT: Visit = {
  id: 10,
  state: 'submitted',
  practice_id: 9,
  patient_id: PATIENT.id,
  preferred_physician_id: PROVIDER.id,
  vault_id: 'vault',
  health_doc_id: 'document',
};

type Tables = NonNullable<StorePayload>['data'];

/** An application in which that person is signed in. Its service answers what a test puts in `routes`. */
export async function signIn(user: User, view: 'phone' | 'desktop' = 'desktop', visits = [VISIT]) {
  const shown = await showInApplication(null, { view });
  const { store } = shown;
  const routes: Record<string, (props: never) => unknown> = {};
  const asked: [route: string, props: object][] = [];
  // Any property name yields an async function, so a route without an answer is still recorded and
  // resolves to undefined. That includes `then`, so awaiting the proxy itself would never settle.
  const rarezeAPI = new Proxy(routes, {
    get: (_, route: string) => async (props: never) => {
      asked.push([route, props]);
      // The answer is looked up at call time, so a test may set or replace a route after signIn
      // has returned.
      return routes[route]?.(props);
    },
  });
  const saveDocument = vi.fn(async (changes: object) => changes);
  const vozezaAPI = {
    phiDocumentNeedsLoading: () => false,
    updatePHIDocument: (_host: unknown, _record: unknown, changes: object) => saveDocument(changes),
  };
  const toasts: Toast[] = [];
  const navigateTo = vi.fn();
  // The replacements go in before the store is filled, so whatever that update sets off already
  // meets them.
  Object.assign(shown.app, {
    getAPI: () => ({ rarezeAPI, vozezaAPI }),
    getNavigationService: () => ({
      navigateTo,
      getCurrentPage: () => undefined,
      getCurrentRoute() {},
      getCurrentArea() {},
      stackPush() {},
      watchArrivals: () => () => false,
    }),
    pushToast: (toast: Toast) => void toasts.push(toast),
    changePractice() {},
    removeIntentParams() {},
    getLeadingLink() {},
    toggleSideBar() {},
    mediaStatsManagerLogCtrlEvent() {},
    isSideBarOpen: () => false,
  });
  const update = async (data: Tables) => {
    await act(async () => store.multiDispatchUpdate({ data }));
    await pass();
  };
  await update({
    users: [PROVIDER, PATIENT],
    practices: [{ id: 9, handle: 'north' }],
    visits,
    session: { masterUserID: user.id, currentUserID: user.id, currentPracticeID: 9 },
  });
  return {
    ...shown,
    store,
    routes,
    saveDocument,
    navigateTo,
    update,
    /** The properties of each call of the route. */
    calls: (route: string) => asked.flatMap(([name, props]) => (name === route ? [props] : [])),
    toasts,
    said: () => toasts.map(({ type, message }) => `${type}: ${message}`),
    getVisit: (id = VISIT.id) => store.selectors.getVisit(store.getState(), id),
  };
}

export type World = Awaited<ReturnType<typeof signIn>>;

/**
 * The promise is rejected as soon as it is made, so call this inside a route, as in `() =>
 * refuse()`; made ahead, the rejection may go unhandled.
 */
export const refuse = (message = 'Refused') => Promise.reject(new Error(message));

/** A row that notes the id of its visit each time it is drawn. */
export function countRowDrawings() {
  const drawn: number[] = [];
  const Row = componentFactory(
    'Row',
    ({ Parent }) =>
      class Row extends Parent {
        /**
         * The id is noted before the parent renders, so a render that throws counts too. Rows
         * share one array: [10, 10] means that visit 10 was drawn twice.
         */
        override render() {
          drawn.push(this.props.visit.id);
          return super.render();
        }
      },
    { parent: VisitRow },
  );
  return { Row, drawn };
}
