/*
 * Provides what the realtime tests run on: a channel that delivers events on demand, a few people,
 * and an application with a real store. Workers bind to the channel as they would to a live one,
 * and `send` calls their handlers directly. Answers of the service and the current route are plain
 * objects that a test changes while the application is in use.
 */
import { vi } from 'vitest';
import type { Channel, ChannelClient } from '@/platform';
import { DataStore, type StorePayload } from '@/store';
import { standIn } from '@/utils/for-tests';
import type { ChannelApplication } from './application';

type Handler = (data: unknown) => void;

/** A channel whose events a test sends itself. */
export class TestChannel {
  readonly subscribed = true;
  private readonly handlers: [event: string, handler: Handler][] = [];

  constructor(readonly name: string) {}

  bind(event: string, handler: Handler) {
    this.handlers.push([event, handler]);
  }

  unbind(event: string, handler: Handler) {
    // Both the event and the very same function must match. If nothing does, the call has no
    // effect.
    const index = this.handlers.findIndex(([name, one]) => name === event && one === handler);
    if (index !== -1) this.handlers.splice(index, 1);
  }

  trigger = vi.fn(() => true);

  send(event: string, data: object = {}) {
    // Goes through a copy, so a handler that unbinds itself doesn't make the loop skip the next
    // one.
    for (const [name, handler] of [...this.handlers]) if (name === event) handler(data);
  }
}

export const asChannel = (channel: TestChannel) => standIn<Channel>(channel);
export const noClient = {} as ChannelClient;

/** What the service answers, by route. */
type Answers = Record<string, (props: never) => unknown>;

export const PROVIDER = { id: 1, email: 'p@x.test', role: 'physician', vault_access_token: 'vault' };
export const PATIENT = { id: 2, email: 'a@x.test', role: 'patient' };
export const CHILD = { id: 3, email: 'c@x.test', role: 'patient', is_dependent: true, creator_user_id: 2 };
const PRACTICE = { id: 9, handle: 'north', name: 'North' };

/** An application with a real store in which that person is signed in, and everything around it replaced. */
export function createTestApplication(userID: number, data: NonNullable<StorePayload>['data'] = {}) {
  const store = new DataStore();
  // `data` replaces whole lists such as `users`, but its `session` is merged into the default one,
  // so naming a visit there keeps the person signed in.
  store.multiDispatchUpdate({
    data: {
      users: [PROVIDER, PATIENT, CHILD],
      practices: [PRACTICE],
      ...data,
      session: { masterUserID: userID, currentUserID: userID, currentPracticeID: 9, ...data?.session },
    },
  });
  const answers: Answers = {};
  const route = { flow: 'providerHome', page: 'WaitingRoomPage' } as { flow: string; page: string };
  // Looks the answer up at the time of the call, so a test may set it after opening the channel. A
  // route without an answer gives undefined, and an answer that throws becomes a rejected promise.
  const call = vi.fn(async (name: string, props: never) => answers[name]?.(props));
  const app = {
    store,
    rarezeAPI: call,
    vozezaAPI: call,
    getNavigationService: () => ({
      getCurrentRoute: () => route,
      getCurrentFlow: () => route.flow,
      navigateTo: vi.fn(),
    }),
    triggerAnalyticsEvent: vi.fn(),
    pushModal: vi.fn(() => closeModal),
    isModalActive: () => true,
    showAlertModal: vi.fn(),
    pushToast: vi.fn(),
    playSound: vi.fn(),
    emit: vi.fn(),
    logout: vi.fn(async () => undefined),
  };
  // Declared after its use in `pushModal`, which works because that function reads it only when
  // called.
  const closeModal = vi.fn();
  const { selectors, getState } = store;
  return {
    app: app as typeof app & ChannelApplication,
    store,
    answers,
    route,
    closeModal,
    getVisit: (id: number) => selectors.getVisit(getState(), id),
    getUser: (id: number) => selectors.getUser(getState(), id),
  };
}
