import { createRoot } from 'react-dom/client';
import { vi } from 'vitest';
import { platformForTests } from '@/platform';
import type { StorePayload, User } from '@/store';
import { Application } from './application';

/** What the service answers, by route; a thrown error is a failed call. */
export type Answers = Record<string, (props: never) => unknown>;

type Data = NonNullable<StorePayload>['data'];

/** The application core in a page, with the service's answers in the test's hands. It has no channels. */
export async function mountCore(answers: Answers = {}) {
  const silenced = (['log', 'warn', 'error'] as const).map((name) =>
    vi.spyOn(console, name).mockReturnValue(),
  );
  let app!: Application;
  const root = createRoot(document.createElement('div'));
  const hold = (core: Application | null) => {
    if (core) app = core;
  };
  root.render(<Application ref={hold} environment="beta" />);
  await vi.waitFor(() => {
    if (!(app as { navigator?: unknown } | undefined)?.navigator) throw new Error('The core is not ready');
  });
  const call = vi.fn(async (name: string, props?: unknown) => {
    const { signIn } = app.store;
    const answer = await (answers[name] && Reflect.apply(answers[name], undefined, [props]));
    return signIn.hasEnded ? undefined : answer;
  });
  const navigateTo = vi.fn(async (_route?: unknown) => undefined);
  Object.assign(app, { rarezeAPI: call, navigateTo });
  const stubbed = new Set<keyof Application>();
  return {
    app,
    call,
    navigateTo,
    answers,
    /** How often a route was called. */
    count: (name: string) => call.mock.calls.filter(([route]) => route === name).length,
    /** Puts a function in the place of an operation of the core, until `restore`. */
    stub<A extends unknown[], R>(name: keyof Application, fn: (...args: A) => R) {
      const mock = vi.fn(fn);
      Object.assign(app, { [name]: mock });
      stubbed.add(name);
      return mock;
    },
    restore() {
      // The stub hides the operation of the core's class, which is there again without it.
      for (const name of stubbed) Reflect.deleteProperty(app, name);
      stubbed.clear();
    },
    async write(data: Data) {
      await app.store.multiDispatchUpdate({ data });
    },
    /** Puts a signed-in person into the store. */
    async enter(user: Partial<User> & { id: number }) {
      app.API.rarezeAPI.setAuthToken('token');
      await app.store.multiDispatchUpdate({
        data: {
          users: [{ email: 'a@x.test', role: 'patient', locale: 'en_US', ...user }],
          session: { masterUserID: user.id, currentUserID: user.id },
        },
      });
    },
    unmount() {
      root.unmount();
      platformForTests.reset();
      for (const spy of silenced) spy.mockRestore();
    },
  };
}

export type Core = Awaited<ReturnType<typeof mountCore>>;
