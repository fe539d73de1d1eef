/*
 * Checks how declared pages become routes and what NavigationService reads from them, using two
 * small flows, wizard and other. The pages are declared once, when the module loads, into one
 * table that the tests share, so a patch made by one test stays for those after it. The store and
 * the service are new for each test, which therefore starts without a current page.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { DataStore } from '@/store';
import { computedRoute, NavigationService, type RouteDeclaration } from '.';
import { declarePages, type WithAnyNames } from './for-tests';

/**
 * Must be in place before the pages are declared, because registering a page can warn at once; the
 * first test reads that call.
 */
const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
vi.spyOn(console, 'error').mockImplementation(() => {});
vi.spyOn(console, 'log').mockImplementation(() => {});

const step = (caption: string, visible?: boolean): RouteDeclaration['step'] => ({ caption, visible });
declarePages('wizard', {
  Early: { firstInFlow: true, next: computedRoute({ page: 'P1' }) },
  P1: {
    firstInFlow: true,
    next: computedRoute({ page: 'P2' }),
    step: step('Person'),
    title: { term: 'my_account' },
  },
  P2: { next: computedRoute({ page: 'P3' }), step: step('Person'), hasSideMenu: false },
  P3: {
    next: computedRoute({ page: 'P4' }),
    step: step('Address'),
    // The hook is given the route it is asked about, so this holds for P3 even while other/Q1 is
    // the current page.
    hasSideMenu: ({ route }) => route?.id === 'Page/wizard/P3',
  },
  P4: { next: computedRoute({ page: 'P5' }), step: step('Skipped'), shouldMount: () => false },
  P5: {
    next: computedRoute({ flow: 'other', page: 'Q1' }),
    step: step('Summary', true),
    // Skipped like P4, but its step says visible, so Summary stays among the steps while Skipped
    // drops out.
    shouldMount: () => false,
  },
});
declarePages('other', { Q1: { props: { declared: true }, title: '', headTitle: 'Other' } });

let store: DataStore;
let service: WithAnyNames<NavigationService>;
beforeEach(() => {
  store = new DataStore();
  service = new NavigationService(undefined, store) as typeof service;
});

it('the last page that claims the first place of a flow has it', () => {
  // Registering P1 finds the flag still set on Early, warns once and clears it. The later pages
  // claim nothing, so no second warning follows.
  expect(warn.mock.calls).toEqual([['!!!!!! WARNING !!!!!! The firstInFlow flag for Early is disabled']]);
  expect(service.getFirstRouteOfFlow('wizard')?.page).toBe('P1');
});

describe('a request', () => {
  it.each([
    ['wizard', 'wizard/P1'],
    [' other / Q1 / more', 'other/Q1'],
    [{ page: 'P2' }, 'wizard/P2'],
    [{ flow: 'other' }, 'No such page for navigator: other/'],
    [{ flow: 'constructor' }, 'No such flow for navigator: constructor'],
    [' / ', undefined],
    [null, undefined],
  ])('%j is %s', (request, expected) => {
    // A request without a flow, such as the one for P2 alone, is completed from the current page.
    service.updateCurrentPage('wizard');
    const find = () => {
      const route = service.getRouteInfo(request);
      return route && `${route.flow}/${route.page}`;
    };
    if (expected?.startsWith('No such')) expect(find).toThrow(expected);
    else expect(find()).toBe(expected);
  });

  it('brings its own properties without changing the table', () => {
    // The properties of the request replace the declared ones; they are not merged with them.
    expect(service.getRouteInfo({ flow: 'other', page: 'Q1', props: { own: 1 } })?.props).toEqual({ own: 1 });
    expect(service.getRouteInfo('other/Q1')?.props).toEqual({ declared: true });
  });

  it('hands on to another page what was asked of it, but not its properties', () => {
    const toast = { message: 'Saved', type: 'success' } as const;
    const [next, asked] = [
      { page: 'B', props: { b: 1 } },
      { flow: 'f', page: 'A', force: true, toast },
    ];
    const merged = { page: 'B', flow: 'f', force: true, toast };
    // The result also has reset and afterNavigate as undefined keys, which toEqual ignores.
    expect(service.mergeRouteData(next, asked)).toEqual(merged);
    expect(service.mergeRouteData(next, asked, { skipParams: false })).toEqual({
      ...merged,
      props: { b: 1 },
    });
  });
});

it('returns to where a person was sent away from, with the parameters of the link', async () => {
  expect(service.getHookArguments().useRedirectBackRoute()).toBeUndefined();
  store.multiDispatchSet({ ui: { redirectBack: { flow: 'visit', urlParams: { visitID: 4 } } } });
  expect(service.getHookArguments().useRedirectBackRoute()).toMatchObject({ flow: 'visit', reset: true });
  // Taking the route uses it up: the stored target is cleared and its visitID 4 moves to
  // intentParams.
  expect(store.getState().ui).toMatchObject({ redirectBack: null, intentParams: { visitID: 4 } });
});

it('patches routes, and goes on after an unknown one', () => {
  // The two unknown keys come first, so the icon arrives only if the loop carries on after them.
  NavigationService.modifyRoutes({
    'other/None': { title: 'x' },
    'none/Q1': { title: 'x' },
    ' other / Q1 ': { icon: 'fal-fa-cog' },
  });
  expect(service.getRoutes()['other']?.['Q1']).toMatchObject({ icon: 'fal-fa-cog', headTitle: 'Other' });
});

describe('what the chrome shows', () => {
  // P1 and P2 share the caption Person and form one step, so five pages give three steps, numbered
  // without a gap.
  it.each([
    ['P1', ['Person active', 'Address', 'Summary']],
    ['P2', ['Person active', 'Address', 'Summary']],
    ['P3', ['Person complete', 'Address active', 'Summary']],
    ['Q1', ['Person complete', 'Address complete', 'Summary complete']],
  ])('the steps of a flow on page %s', async (page, expected) => {
    service.updateCurrentPage(page === 'Q1' ? 'other/Q1' : { flow: 'wizard', page });
    const steps = await service.getFlowSteps('wizard');
    expect(
      steps.map(({ caption, active, complete }) =>
        [caption, active && 'active', complete && 'complete'].filter(Boolean).join(' '),
      ),
    ).toEqual(expected);
    expect(steps.map(({ number }) => number)).toEqual([1, 2, 3]);
  });

  it('captions, titles and the side menu', () => {
    expect(service.getHeadTitle()).toBe('Rareze');
    service.updateCurrentPage('other/Q1');
    expect([service.getHeadTitle(), service.getHeadTitle('Chart')]).toEqual([
      'Rareze | Other',
      'Rareze | Chart',
    ]);
    // P1 has both a title and a step, and the title wins; P2 has no title and falls back to its
    // step's caption.
    const captions = ['P1', 'P2'].map((page) => service.getPageCaption({ flow: 'wizard', page }));
    expect(captions).toEqual(['My Account', 'Person']);
    const menus = ['P1', 'P2', 'P3'].map((page) => service.pageHasSideMenu({ flow: 'wizard', page }));
    expect(menus).toEqual([true, false, true]);
  });
});
