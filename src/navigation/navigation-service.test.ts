// @vitest-environment jsdom
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { sleep } from '@/utils';
import { computedRoute, type RouteDeclaration, type RouteHookArguments } from '.';
import { declarePages, openScreen } from './for-tests';

/**
 * Shared by all tests and filled by the hooks, one line per call, such as "B.willUnmount forward
 * skipped to C". It is emptied in place, because the hooks hold on to this very array.
 */
const log: string[] = [];
/** What the pages' hooks answer, by "Page.hook". */
let answers: Record<string, unknown> = {};

function page(name: string, more: RouteDeclaration = {}): RouteDeclaration {
  const hook =
    (kind: string) =>
    ({ direction, skipped, nextRoute }: RouteHookArguments) => {
      const details = [direction, skipped && 'skipped', nextRoute && `to ${nextRoute.page}`].filter(Boolean);
      log.push(`${name}.${kind} ${details.join(' ')}`);
      // Looked up at the time of the call, so a test can replace `answers` long after the pages
      // were registered. A function is called for its result, which lets a hook throw or answer
      // late. Without an entry the answer is undefined, which `selectFinalRoute` takes as consent.
      const answer = answers[`${name}.${kind}`];
      return typeof answer === 'function' ? answer() : answer;
    };
  return {
    authorizationRequired: false,
    shouldMount: hook('shouldMount'),
    willMount: hook('willMount'),
    willUnmount: hook('willUnmount'),
    beforeNavigateFrom: hook('beforeNavigateFrom'),
    ...more,
  };
}

// A chain from A to D in which D names no next page. Tests rely on both the order and the open
// end: skipping C and D, for example, leaves nowhere to go.
declarePages('letters', {
  A: page('A', { firstInFlow: true, next: computedRoute({ page: 'B' }) }),
  B: page('B', { next: computedRoute({ page: 'C' }) }),
  C: page('C', { next: computedRoute({ page: 'D' }), props: { colour: 'red' } }),
  D: page('D'),
});
declarePages('home', { Home: page('Home', { firstInFlow: true }), Help: page('Help') });
declarePages('circle', {
  Left: page('Left', { firstInFlow: true, next: computedRoute({ page: 'Right' }) }),
  Right: page('Right', { next: computedRoute({ page: 'Left' }) }),
});
// The one page here that names this scope, so `isValidSessionScope` lets a session limited to it
// through. The pages of the other flows declare no scopes and are turned down.
declarePages('attendee', { AttendeeThanksPage: { scopes: ['quick_entry_visit'] } });
declarePages('auth', { LoginPage: { firstInFlow: true, authorizationRequired: 'auth' } });

let screen: ReturnType<typeof openScreen>;
let service: (typeof screen)['service'];

// Each test begins on Home, already slid in, with a stack of one entry. The answers are emptied
// before that navigation, so that a refusal from the previous test can't block it, and the log
// after it, so that Home's own hooks don't count.
beforeEach(async () => {
  for (const method of ['log', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  answers = {};
  screen = openScreen();
  service = screen.service;
  await service.navigateTo('home');
  log.length = 0;
});

/** Goes to the pages of the flow one after another. */
async function visit(...pages: string[]) {
  for (const name of pages) await service.navigateTo({ flow: 'letters', page: name });
  log.length = 0;
}

describe('the order of the hooks', () => {
  it.each([
    {
      name: 'a page that comes at once',
      go: () => service.navigateTo('letters/A'),
      order: [
        'A.shouldMount forward',
        'Home.beforeNavigateFrom forward',
        'A.willMount forward',
        'Home.willUnmount forward to A',
      ],
    },
    {
      name: 'two pages that are skipped',
      answers: { 'A.shouldMount': false, 'B.shouldMount': false },
      // `getNavigateToRoute` tells A that it was skipped only after the search has come to its end
      // at C. B is left within that search, which is why its `willUnmount` stands before A's.
      go: () => service.navigateTo('letters/A'),
      order: [
        'A.shouldMount forward',
        'B.shouldMount forward',
        'B.willUnmount forward skipped to C',
        'C.shouldMount forward',
        'A.willUnmount forward skipped to C',
        'Home.beforeNavigateFrom forward',
        'C.willMount forward',
        'Home.willUnmount forward to C',
      ],
    },
    {
      name: 'a page that sends on to another',
      answers: { 'A.willMount': { page: 'D' } },
      // The answer names no flow, so D is looked up in the flow of A. D is asked `shouldMount`
      // like a requested page, but Home isn't asked again: `_changeRoute` calls
      // `beforeNavigateFrom` once, before the redirects begin.
      go: () => service.navigateTo('letters/A'),
      order: [
        'A.shouldMount forward',
        'Home.beforeNavigateFrom forward',
        'A.willMount forward',
        'A.willUnmount forward skipped to D',
        'D.shouldMount forward',
        'D.willMount forward',
        'Home.willUnmount forward to D',
      ],
    },
    {
      name: 'the way back over a skipped page',
      before: ['A', 'B', 'C'],
      answers: { 'B.shouldMount': false },
      go: () => service.navigateBack(),
      order: [
        'B.shouldMount back',
        'B.willUnmount back skipped to A',
        'A.shouldMount back',
        'C.beforeNavigateFrom forward',
        'A.willMount back',
        'C.willUnmount back to A',
      ],
    },
  ])('of $name', async ({ before = [], answers: given = {}, go, order }) => {
    // The earlier pages are visited while `answers` is still empty; otherwise B would be skipped
    // on the way there and never lie on the stack.
    await visit(...before);
    answers = given;
    const shown = await go();
    expect(log).toEqual(order);
    expect(screen.page()).toBe(shown?.page);
  });

  it('settles only when the page has slid in, and calls back then', async () => {
    screen = openScreen({ slideTime: 30 });
    const steps: string[] = [];
    const afterNavigate = (cancelled: boolean) => steps.push(`entered, cancelled ${cancelled}`);
    const going = screen.service.navigateTo({ flow: 'letters', page: 'A', afterNavigate });
    // Half of the slide has passed: the page is drawn, but the timer that calls `afterNavigate`
    // has not run, so neither the promise nor the callback may have been settled.
    await sleep(15);
    expect([screen.page(), steps]).toEqual(['A', []]);
    await going;
    expect(steps).toEqual(['entered, cancelled false']);
  });
});

describe('the way back', () => {
  it('leads through the visited pages with the properties that they had, down to the first', async () => {
    const limit = vi.fn();
    service.on('popLimit', limit);
    await service.navigateTo({
      flow: 'letters',
      page: 'A',
      props: { visit: 7 },
      toast: { type: 'success', message: 'Saved' },
    });
    await service.navigateTo('letters/C');
    expect(screen.stack()).toEqual(['Home', 'A', 'C']);
    await service.navigateBack();
    expect(screen.props()).toMatchObject({ visit: 7, routeInfo: { page: 'A' } });
    // Still one toast after the return to A: the entry on the stack keeps the properties, but
    // `forTheWayBack` takes the toast off it.
    expect(screen.toasts).toEqual(['Saved']);
    await service.navigateBack();
    expect([screen.page(), service.canNavigateBack()]).toEqual(['Home', false]);
    await service.navigateBack();
    expect([screen.page(), limit.mock.calls.length]).toEqual(['Home', 1]);
  });

  it.each([
    { name: 'back', go: () => service.navigateBack(), refused: 'B.willMount' },
    {
      name: 'reset',
      go: () => service.navigateTo({ flow: 'letters', page: 'D', reset: true }),
      refused: 'D.willMount',
    },
    {
      name: 'a failing hook',
      go: () => service.navigateBack().catch(() => {}),
      refused: 'B.willMount',
      answer: () => {
        throw new Error('Offline');
      },
    },
  ])('is as before when a page refuses ($name)', async ({ go, refused, answer = false }) => {
    await visit('A', 'B', 'C');
    answers = { [refused]: answer };
    await go();
    // The hooks are asked before `#arrive` replaces the stack, so a refusal or an error leaves
    // route and stack as they were. The step back to B afterwards shows that its entry was not
    // used up.
    expect([screen.page(), service.getCurrentPage(), screen.stack()]).toEqual([
      'C',
      'C',
      ['Home', 'A', 'B', 'C'],
    ]);
    answers = {};
    await service.navigateBack();
    expect(screen.page()).toBe('B');
  });

  it('never returns to a page from which an earlier one of its flow was chosen instead', async () => {
    await visit('C');
    // A comes before C in the flow, so this counts as going back although A was never visited.
    // `findLastIndex` gives -1, and `slice(0, -1)` turns Home, C into Home, on which A is put. C
    // is gone from the way back.
    await service.navigateTo('letters/A');
    await service.navigateNext();
    expect([screen.page(), screen.stack()]).toEqual(['B', ['Home', 'A', 'B']]);
  });

  it('goes through a page twice that was visited twice', async () => {
    await visit('A');
    await service.navigateTo('home/Help');
    await visit('A', 'B');
    await service.navigateBack();
    expect(screen.stack()).toEqual(['Home', 'A', 'Help', 'A']);
  });

  it.each([
    {
      name: 'a skipped page between two visits of another',
      answers: { 'B.shouldMount': false },
      left: ['A'],
    },
    { name: 'a page that sends on', answers: { 'B.willMount': { page: 'D' } }, left: ['A', 'D'] },
    { name: 'a page that sends back', answers: { 'B.willMount': { page: 'A' } }, left: ['A'] },
  ])('comes past $name', async ({ answers: given, left }) => {
    await service.navigateTo('letters/A');
    await service.navigateTo({ flow: 'letters', page: 'B' });
    // Without the direction this would count as going back and cut the stack to Home, A. Forward
    // makes it Home, A, B, A, so that B lies between two visits of A when the answers change.
    await service.navigateTo({ flow: 'letters', page: 'A', direction: 'forward' });
    answers = given;
    await service.navigateBack();
    // The stack is built on the entries under the page that the way back found. When B is skipped,
    // only Home stays under A. When B sends on, Home and A stay: D is added to them, while A
    // replaces the A on top instead of doubling it.
    expect([screen.page(), screen.stack()]).toEqual([left.at(-1), ['Home', ...left]]);
  });

  it('leads to the patient and the visit that the page was about', async () => {
    const { store } = screen;
    const workWith = (id: number) =>
      store.multiDispatchSet({
        data: {
          session: { currentUserID: id, actsForVisit: true, visit: { patientID: id, visitID: 10 * id } },
        },
      });
    const visits = () => store.getState().data.session.visit.visitID;
    workWith(1);
    await visit('A');
    await service.navigateTo('home/Help');
    workWith(2);
    await service.navigateBack();
    // The entry for A was stored while visit 10 was current and carries that subject.
    // `navigateBack` passes it on to `followPerson`, so the later work with visit 20 doesn't
    // decide whom the page is about.
    expect([screen.page(), visits()]).toEqual(['A', 10]);
    // A parent who looked at something of their own acts for the child again.
    await service.navigateTo('home/Help');
    store.multiDispatchSet({ data: { session: { currentUserID: 2, actsForVisit: false } } });
    await service.navigateBack();
    expect(store.getState().data.session.currentUserID).toBe(1);
    // Chosen from a list, the same page is about another patient.
    await service.navigateTo('home/Help');
    workWith(3);
    await visit('A');
    // `navigateTo` passes no subject on, so the session stays with patient 3 and visit 30, even
    // though an entry for A with visit 10 is still on the stack.
    expect(visits()).toBe(30);
  });

  it('is empty after a reset that ends on the page that is there', async () => {
    await visit('A');
    answers = { 'D.willMount': { page: 'A' } };
    await service.navigateTo({ flow: 'letters', page: 'D', reset: true });
    // A is the current page, so the change itself would leave Home, A in place. The reset is kept
    // apart from it as the list of entries to stay underneath, which is empty here.
    expect([screen.page(), screen.stack()]).toEqual(['A', ['A']]);
  });

  it('keeps pages that were laid under it', async () => {
    // Puts B on the stack while Home stays on the screen, giving Home, B. Help then comes on top,
    // and the way back finds B though it was never shown.
    service.stackPush({ flow: 'letters', page: 'B' }, { updatePage: false });
    await service.navigateTo('home/Help');
    await service.navigateBack();
    expect(screen.page()).toBe('B');
  });
});

describe('quick navigations', () => {
  it.each([
    { name: 'at once', pause: 0 },
    { name: 'before the page was drawn', pause: 1 },
    { name: 'while it slides in', pause: 15 },
  ])('both settle, the later one shows its page ($name)', async ({ pause }) => {
    screen = openScreen({ slideTime: 30 });
    const first = screen.service.navigateTo('letters/A');
    if (pause) await sleep(pause);
    const second = screen.service.navigateTo('letters/B');
    // The first navigation must settle too, without a route; otherwise a caller awaiting it would
    // hang. Depending on the pause, A is found to be overtaken before it arrives, or is cancelled
    // when B arrives.
    expect([(await first)?.page, (await second)?.page]).toEqual([undefined, 'B']);
    expect(screen.page()).toBe('B');
  });

  it.each([0, 15])('to the same page both settle (%i ms later)', async (pause) => {
    screen = openScreen({ slideTime: 30 });
    const first = screen.service.navigateTo('letters/A');
    if (pause) await sleep(pause);
    // The later case asks for a reset, the immediate one doesn't. Both end with a single A, since
    // the new screen has no Home underneath.
    const second = screen.service.navigateTo({ flow: 'letters', page: 'A', reset: pause > 0 });
    await Promise.all([first, second]);
    expect([screen.page(), screen.stack()]).toEqual(['A', ['A']]);
  });

  it('there and back again before anything moved', async () => {
    const going = service.navigateTo('letters/A');
    // Lets the first navigation begin, but gives it no time for a slide. Going to the page that
    // may still be standing there must settle even if the screen has nothing to slide in.
    await Promise.resolve();
    await Promise.all([going, service.navigateTo({ flow: 'home', reset: true })]);
    expect(screen.page()).toBe('Home');
  });

  it('the slower one does not take the page away that was chosen later', async () => {
    // A is held up in its hook until B has arrived with a higher journey number. When A goes on,
    // it is cancelled instead of shown. Its toast appears all the same, because
    // `createAfterNavigatePromise` pushes it for either outcome.
    answers = { 'A.shouldMount': () => sleep(30) };
    const slow = service.navigateTo({
      flow: 'letters',
      page: 'A',
      toast: { type: 'success', message: 'Saved' },
    });
    await service.navigateTo('letters/B');
    expect(await slow).toBeUndefined();
    expect([screen.page(), screen.stack(), screen.toasts]).toEqual(['B', ['Home', 'B'], ['Saved']]);
  });
});

describe('staying', () => {
  it('shows the page with its new properties and its toast', async () => {
    await visit('A');
    const staying = vi.fn();
    service.on('staying', staying);
    await service.navigateTo({
      flow: 'letters',
      page: 'A',
      props: { patient: 2 },
      toast: { type: 'success', message: 'Saved' },
    });
    // Staying settles the navigation at once, without a slide, so the screen is given a moment
    // before its properties are read.
    await sleep(5);
    expect(log.filter((line) => line.includes('willUnmount'))).toEqual([]);
    expect(screen.props()).toMatchObject({ patient: 2 });
    expect([screen.stack(), screen.toasts, staying.mock.calls.length]).toEqual([['Home', 'A'], ['Saved'], 1]);
  });

  it.each([{ patient: 2 }, undefined])(
    'settles a reset to the page, which forgets the patient for %o',
    async (props) => {
      await service.navigateTo({ flow: 'letters', page: 'A', props: { patient: 1 } });
      await service.navigateTo({ flow: 'letters', page: 'A', props, reset: true });
      await sleep(5);
      // A reset takes the properties from the request and doesn't look up the earlier visit, as
      // going back would. Without new ones, patient 1 must therefore not linger. The page stands
      // there already, so `#arrive` settles the navigation itself.
      expect([screen.props().patient, screen.stack()]).toEqual([props?.patient, ['A']]);
    },
  );

  it('comes back with the patient that was seen last', async () => {
    for (const patient of [1, 2])
      await service.navigateTo({ flow: 'letters', page: 'A', props: { patient } });
    await service.navigateTo('home/Help');
    await service.navigateBack();
    // The second request replaces the entry on top of the stack instead of adding one, so patient
    // 2 is what the way back keeps.
    expect(screen.props().patient).toBe(2);
  });
});

describe('choosing the page', () => {
  it('a page may send to itself with other properties, once', async () => {
    // `selectFinalRoute` accepts an answer that names the same page without calling its
    // `willMount` again, which would give the same answer each time. The blue of the answer also
    // wins over the red that C declares.
    answers = { 'C.willMount': { page: 'C', props: { colour: 'blue' } } };
    await service.navigateTo('letters/C');
    expect([screen.props().colour, log.filter((line) => line.startsWith('C.willMount')).length]).toEqual([
      'blue',
      1,
    ]);
  });

  it.each([
    ['nothing follows the last page', { 'D.willMount': 'next' }, 'letters/D'],
    ['all pages are skipped', { 'C.shouldMount': false, 'D.shouldMount': false }, 'letters/C'],
  ])('stays when %s', async (_, given, request) => {
    answers = given;
    // The marker comes from the service, which exists only once `beforeEach` has run, whereas this
    // table is built while the tests are being collected. The word 'next' holds its place until
    // here.
    if (answers['D.willMount'] === 'next') {
      const { NEXT_ROUTE } = service.getHookArguments();
      answers = { 'D.willMount': NEXT_ROUTE };
    }
    expect(await service.navigateTo(request)).toBeUndefined();
    expect([screen.page(), screen.stack()]).toEqual(['Home', ['Home']]);
  });

  it('force shows a page that would be skipped or refuse', async () => {
    // The two refusals are passed over differently: `shouldMount` isn't asked at all, while
    // `willMount` is still called, for its preparations, and its answer ignored.
    answers = { 'A.shouldMount': false, 'A.willMount': false };
    expect((await service.navigateTo({ flow: 'letters', page: 'A', force: true }))?.page).toBe('A');
  });

  it('keeps a reset over skipped pages', async () => {
    answers = { 'A.shouldMount': false, 'B.shouldMount': false };
    await service.navigateTo({ flow: 'letters', page: 'A', reset: true });
    // The reset was asked for with A and must travel to C with the other data of the request; if
    // it were lost, Home would remain under C.
    expect(screen.stack()).toEqual(['C']);
  });

  it('names the circle in which a flow goes round', async () => {
    answers = { 'Left.shouldMount': false, 'Right.shouldMount': false };
    await expect(service.navigateTo('circle')).rejects.toThrow(
      'Cyclic page flow detected for page: circle/Left -> circle/Right -> circle/Left',
    );
    expect(screen.page()).toBe('Home');
  });

  it('gives up when pages send a person round in circles', async () => {
    answers = { 'A.willMount': { page: 'B' }, 'B.willMount': { page: 'A' } };
    // Each redirect raises the count by one, starting from 0 at A. It fails once the count exceeds
    // 30, so at 31, before anything has arrived, which is why Home and its stack are untouched.
    await expect(service.navigateTo('letters/A')).rejects.toThrow('in a circle');
    expect([screen.page(), screen.stack()]).toEqual(['Home', ['Home']]);
  });

  it('overrides what the pages say about being skipped', async () => {
    answers = { 'A.shouldMount': false };
    service.shouldAlwaysMount({ 'letters/A': true, B: false });
    expect(await service.routeShouldMount('letters/A')).toBe(true);
    expect(await service.routeShouldMount('letters/B')).toBe(false);
    // A pattern with the g flag remembers where its last match ended. After "letters" that is
    // position 7, where ^ can't match, so a plain second `test` would fail. Asking twice makes
    // sure that the answer doesn't alternate.
    service.shouldAlwaysMount(/^letters/g);
    expect(await service.routeShouldMount('letters/A')).toBe(true);
    expect(await service.routeShouldMount('letters/A')).toBe(true);
  });

  it.each([
    ['active', 'Home'],
    ['canceled', 'AttendeeThanksPage'],
    ['completed', 'AttendeeThanksPage'],
  ])('keeps a session for one visit, which is %s, to it and the page that closes it', async (state, page) => {
    const visit = { id: 1, state };
    screen.store.multiDispatchUpdate({
      data: { visits: [visit], session: { sessionScopes: ['quick_entry_visit'], visit: { visitID: 1 } } },
    });
    // No page of this flow has the session's scope. While the visit is active and a page is shown,
    // there is nothing to go to instead, so Home stays. Once the visit is over, the closing page
    // comes as a reset and is alone on the stack.
    await service.navigateTo('letters/A');
    expect([screen.page(), screen.stack()]).toEqual([page, [page]]);
  });
});

it('remembers the last 50 pages', async () => {
  await visit('A', 'B');
  expect(service.hasRouteBeenVisited({ flow: 'letters', page: /^(B|D)$/ })).toBe(true);
  // Flow and page must match in the same entry: Home was visited in its flow and A in letters, but
  // not A in home. An empty query matches nothing rather than everything.
  expect(service.hasRouteBeenVisited({ flow: 'home', page: 'A' })).toBe(false);
  expect(service.hasRouteBeenVisited({})).toBe(false);
  // Home, A and B are there already, so 49 more make 52, and the limit of 50 drops the two oldest,
  // Home and A. With 48, A would still be remembered.
  for (let count = 0; count < 49; count++) service.addToHistory(service.getRouteInfo('letters/D')!);
  expect([service.getHistory().length, service.hasRouteBeenVisited({ page: 'A' })]).toEqual([50, false]);
});
