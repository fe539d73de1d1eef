// @vitest-environment jsdom
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { createResolvable, sleep } from '@/utils';
import { LOGIN_ROUTE, type RouteRequest } from '.';
import { declarePages, openScreen } from './for-tests';

// Pages are declared once for all tests here, while the screen is new for each. A request that
// names only a flow, such as 'auth', leads to the page marked firstInFlow.
declarePages('auth', { LoginPage: { firstInFlow: true, authorizationRequired: 'auth' } });
declarePages('practiceAlert', {
  GenericPracticeAlertPage: { firstInFlow: true, authorizationRequired: false },
});
declarePages('demo', { DemoPage: { firstInFlow: true, authorizationRequired: false } });
declarePages('account', {
  PersonalInfoPage: { firstInFlow: true, area: 'account', next: { page: 'BillingPage' } },
  BillingPage: {
    // Fails on every opening, which gives navigateNext from PersonalInfoPage a page that can't be
    // opened.
    willMount: async () => {
      throw new Error('Offline');
    },
  },
  HelpPage: { authorizationRequired: false, area: 'help' },
});
declarePages('patientHome', { UpcomingVisitPage: { firstInFlow: true } });
/** Opens a child's visit, and then takes its time. */
let finishOpening = async (): Promise<unknown> => undefined;
declarePages('confirmVisit', {
  VisitDetailsPage: {
    firstInFlow: true,
    // The person changes before the wait, so a test can step in while the session is already the
    // child's and the page is not there yet. finishOpening is read at each call, so a test may
    // replace it beforehand.
    async willMount({ app }) {
      await app?.enterSession({ currentUserID: 6, actsForVisit: true });
      await finishOpening();
    },
  },
});

let screen: ReturnType<typeof openScreen>;
beforeEach(() => {
  // Keeps the output quiet and also records it: a later test searches these calls for a parameter
  // that must not be logged.
  vi.spyOn(console, 'log').mockImplementation(() => {});
  screen = openScreen();
});

function signIn() {
  void screen.store.multiDispatchUpdate({
    data: { users: [{ id: 5, email: 'ada@example.test' }], session: { masterUserID: 5, currentUserID: 5 } },
  });
}

describe('a page for signed-in people', () => {
  const account: RouteRequest = 'account/PersonalInfoPage';
  // An object is what the sign-in answers, false leaves it without a usable cookie, and undefined
  // means that it must not be tried at all. With force the page opens unasked, but fromLink takes
  // that right away again. The demo page does try the cookie, yet stays where it is whatever the
  // answer.
  it.each([
    { asked: account, cookie: false, shown: 'LoginPage' },
    { asked: account, cookie: { nextRoute: 'account/HelpPage' }, shown: 'HelpPage' },
    { asked: account, cookie: {}, shown: 'PersonalInfoPage' },
    { asked: 'auth', cookie: false, shown: 'LoginPage' },
    { asked: 'auth', cookie: { nextRoute: 'account/HelpPage' }, shown: 'HelpPage' },
    { asked: 'account/HelpPage', cookie: undefined, shown: 'HelpPage' },
    { asked: { flow: 'account', force: true }, cookie: undefined, shown: 'PersonalInfoPage' },
    { asked: { flow: 'account', force: true, fromLink: true }, cookie: false, shown: 'LoginPage' },
    { asked: 'demo', cookie: { nextRoute: 'account/HelpPage' }, shown: 'DemoPage' },
    { asked: 'demo', cookie: false, shown: 'DemoPage' },
  ])('$asked leads to $shown after signing in by the cookie: $cookie', async ({ asked, cookie, shown }) => {
    if (cookie) screen.app.login.mockResolvedValue(cookie);
    await screen.service.navigateTo(asked);
    expect(screen.page()).toBe(shown);
    expect(screen.app.login).toHaveBeenCalledTimes(cookie === undefined ? 0 : 1);
  });

  it('comes without further ado once somebody is signed in', async () => {
    signIn();
    await screen.service.navigateTo(account);
    expect([screen.page(), screen.app.login.mock.calls.length]).toEqual(['PersonalInfoPage', 0]);
  });
});

it('closes what lies over the page, tells where the person is, and hands the parameters to the page alone', async () => {
  signIn();
  await screen.service.navigateTo('account');
  const { app, store } = screen;
  await screen.service.navigateTo({ flow: 'account', page: 'HelpPage', urlParams: { token: 'secret' } });
  for (const close of [app.toggleSideMenu, app.toggleSideBar, app.popAllModals, app.popAllToasts]) {
    // Twice, because each of the two navigations closes everything once.
    expect(close).toHaveBeenCalledTimes(2);
  }
  // The target is the page that was reached; flow, page and area tell which one was left.
  expect(app.triggerAnalyticsEvent).toHaveBeenLastCalledWith({
    action: 'navigateTo',
    actionTarget: 'HelpPage',
    targetType: 'account',
    flow: 'account',
    page: 'PersonalInfoPage',
    area: 'account',
  });
  expect(app.updateAppConfig).toHaveBeenLastCalledWith({
    navigation: { flow: 'account', page: 'HelpPage', area: 'help' },
  });
  expect(store.getState().ui.currentRoute).toMatchObject({ flow: 'account', page: 'HelpPage' });
  // The parameters may stand in intentParams alone, so these are taken out before the rest of the
  // state is searched.
  const { intentParams, ...ui } = store.getState().ui;
  expect(intentParams).toEqual({ token: 'secret' });
  expect(JSON.stringify([screen.service.getCurrentRoute(), ui])).not.toContain('secret');
  expect(JSON.stringify(vi.mocked(console.log).mock.calls)).not.toContain('secret');
});

it('begins with the sign-in, or with the notice of a practice in its own application', () => {
  const { app, store, service } = screen;
  expect(service.getInitialRoute()).toBe(LOGIN_ROUTE);
  app.isCBA = () => true;
  expect(service.getInitialRoute()).toBe(LOGIN_ROUTE);
  // Being a practice's own application is not enough: the notice must also belong to the current
  // practice, here 3 on both sides.
  store.multiDispatch([
    store.actions.updatePractices([{ id: 3 }]),
    store.actions.updateSessionCurrentPracticeID(3),
    store.actions.updateCustomVerbiages([
      { id: 1, owner_type: 'Practice', owner_id: 3, name: 'native_mobile_alert_page', content: 'Closed' },
    ]),
  ]);
  expect(service.getInitialRoute()).toMatchObject({ flow: 'practiceAlert' });
});

it('tells the person of a page that can not be opened, until they have come to another', async () => {
  signIn();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await screen.service.navigateTo('account');
  // The error still reaches the caller after the toast is shown, and the person stays on the page
  // they had.
  await expect(screen.service.navigateNext()).rejects.toThrow('Offline');
  expect([screen.page(), screen.toasts]).toEqual([
    'PersonalInfoPage',
    ['We could not open this page. Please try again.'],
  ]);
  await screen.service.navigateTo('account/HelpPage');
  expect(screen.toasts).toEqual([]);
});

describe('a page that has not been loaded yet', () => {
  // Plays the loading of scripts: the flow becomes known only after 20 ms. Each test needs a flow
  // name of its own, since a declared one stays known afterwards.
  const arrive = (flow: string) => async () => {
    await sleep(20);
    declarePages(flow, { LatePage: { firstInFlow: true } });
  };

  it('is waited for, also when the cookie leads to it', async () => {
    // The flow 'auth' is known already, so the loading happens only once the cookie has named the
    // other one.
    screen.app.loadPages.mockImplementation(arrive('byCookie'));
    screen.app.login.mockResolvedValue({ nextRoute: 'byCookie' });
    await screen.service.navigateTo('auth');
    expect(screen.page()).toBe('LatePage');
  });

  it('gives way to a later choice', async () => {
    signIn();
    screen.app.loadPages.mockImplementation(arrive('overtaken'));
    // Both start at once. The first takes its journey before it waits for its pages, so by the
    // time they arrive the second one is the newer.
    await Promise.all([
      screen.service.navigateTo('overtaken'),
      screen.service.navigateTo('account/HelpPage'),
    ]);
    expect(screen.page()).toBe('HelpPage');
  });
});

describe('a parent acts for the child whose visit was opened', () => {
  const actsFor = () => screen.store.getState().data.session.currentUserID;
  // Runs after the outer setup. It puts finishOpening back, which some of these tests replace, and
  // opens a page of the parent's own, so that there is something to return to.
  beforeEach(async () => {
    signIn();
    finishOpening = async () => undefined;
    await screen.service.navigateTo('account');
  });

  it('and on the pages that they open from there, until they come home', async () => {
    await screen.service.navigateTo('confirmVisit');
    expect(actsFor()).toBe(6);
    await screen.service.navigateTo('account/HelpPage');
    await screen.service.navigateTo('account');
    expect(actsFor()).toBe(6);
    // Home ends what the visit began: the session returns from the child, 6, to the signed-in
    // parent, 5.
    await screen.service.navigateTo('patientHome');
    expect(actsFor()).toBe(5);
  });

  it('and not on a page of their own that they go back to', async () => {
    await screen.service.navigateTo('account/HelpPage');
    await screen.service.navigateTo('confirmVisit');
    // The page being returned to was opened as 5, and that person comes back with it.
    await screen.service.navigateBack();
    expect([screen.page(), actsFor()]).toEqual(['HelpPage', 5]);
  });

  it('and not on a page that was chosen before the visit’s had come', async () => {
    const slow = createResolvable();
    finishOpening = () => slow;
    const visit = screen.service.navigateTo('confirmVisit');
    // Waits until the visit has switched the session; choosing another page sooner would not test
    // the way back from 6 to 5.
    await vi.waitFor(() => expect(actsFor()).toBe(6));
    await screen.service.navigateTo({ flow: 'account', page: 'HelpPage' });
    expect(actsFor()).toBe(5);
    slow.resolve();
    // An overtaken navigation ends without an error, so this await must not throw, and the late
    // page must change neither screen nor person.
    await visit;
    expect([screen.page(), actsFor()]).toEqual(['HelpPage', 5]);
  });

  it('and not when its page could not be opened', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    finishOpening = async () => {
      throw new Error('Offline');
    };
    // The session was already at 6 when the opening failed. The failure path follows the person of
    // the page still shown, which brings back 5.
    await expect(screen.service.navigateTo('confirmVisit')).rejects.toThrow('Offline');
    expect([screen.page(), actsFor()]).toEqual(['PersonalInfoPage', 5]);
  });

  it('but for a child whose account they have chosen wherever they are, also after that child’s visit', async () => {
    await screen.service.navigateTo('account/HelpPage');
    // Without actsForVisit this is a deliberate choice of account. Pages of their own that were
    // opened earlier as 5 take on 6 as well, so two steps back still end at 6.
    await screen.app.enterSession({ currentUserID: 6 });
    await screen.service.navigateTo('confirmVisit');
    await screen.service.navigateBack();
    await screen.service.navigateBack();
    expect([screen.page(), actsFor()]).toEqual(['PersonalInfoPage', 6]);
    await screen.service.navigateTo('confirmVisit');
    await screen.service.navigateTo('patientHome');
    // Home keeps 6 here, unlike in the first test, because the child had been chosen before the
    // visit was opened.
    expect(actsFor()).toBe(6);
  });
});

it('changes nothing before there is a screen, and fails for a page that is not there', async () => {
  signIn();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Without a navigator, changeRoute gives up before it touches the route or the stack.
  Object.assign(screen.app, { navigator: undefined });
  await screen.service.navigateTo({ flow: 'account', reset: true });
  expect([screen.service.getCurrentRoute(), screen.stack()]).toEqual([null, []]);
  await expect(screen.service.navigateTo('account/Nowhere')).rejects.toThrow(
    'No such page for navigator: account/Nowhere',
  );
  // Once, from the first request: the menus close before the missing navigator is noticed, whereas
  // an unknown page fails before anything is closed.
  expect(screen.app.toggleSideMenu).toHaveBeenCalledTimes(1);
  expect(await screen.service.navigateTo(' / ')).toBeUndefined();
});
