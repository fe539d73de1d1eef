// @vitest-environment jsdom

import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { API } from '@/api';
import { ApplicationBase, ContainerView, Form, TextField } from '@/app/kit';
import { componentFactory, type RouteInfo, Text, Theme } from '@/framework';
import { AppNavigationService, type NavigationApplication } from '@/navigation';
import { platformForTests } from '@/platform';
import { DataStore } from '@/store';
import { sleep } from '@/utils';
import { standIn } from '@/utils/for-tests';
import { BasePage } from '../pages/base-page/base-page';
import { Navigator } from './navigator';

// In tests animations are over at once, as a rule; here they are what counts.
vi.hoisted(() => vi.stubEnv('NODE_ENV', 'development'));

/**
 * Page names in the order of their draws. The freeze test empties it in mid-slide, so an entry
 * after that point means a page was drawn again.
 */
const draws: string[] = [];

/**
 * Registers a page of the flow "travel" under the given name. The fields of `more` are spread
 * last, so they replace the usual ones, as the empty title of Lima does.
 */
function declarePage(name: string, more: object = {}, defaultProps: object = {}) {
  componentFactory(
    name,
    ({ Parent }) =>
      class extends Parent {
        static override defaultProps = defaultProps;
        static navigation = { travel: { title: name, authorizationRequired: false, ...more } };

        override render() {
          draws.push(name);
          return super.render(
            <ContainerView layoutContext="main">
              <Text>{`${name} for ${this.getState('intentParams')?.['who'] ?? 'nobody'}`}</Text>
            </ContainerView>,
          );
        }
      },
    BasePage,
  );
}
declarePage('Rome');
declarePage('Oslo');
// `disableSceneScrolling` is given as a default property here, not on an element, so the scene has
// to read it from the page's class.
declarePage('Lima', { title: '' }, { disableSceneScrolling: true });

/**
 * Set when Bern mounts, so a test has to wait for it before reading its state.
 */
let bern: { state: { name?: string }; getFormData(): Promise<object> } | undefined;
componentFactory(
  'Bern',
  ({ Parent }) =>
    class Bern extends Parent<object, { name?: string }> {
      static navigation = { travel: { title: 'Bern', authorizationRequired: false } };

      override componentMounted() {
        super.componentMounted();
        bern = this;
        // The name comes 20 ms after mounting. With a slide of 400 ms that is in mid-slide, when
        // further draws of a page are held back, and the form depends on this name.
        this.delay(() => this.setState({ name: 'Ada' }), 20);
      }

      override render() {
        const { name } = this.state;
        return super.render(
          <ContainerView layoutContext="main">
            {name && (
              <Form ref={this.setFormReference}>
                <TextField field="name" value={name} />
              </Form>
            )}
          </ContainerView>,
        );
      }
    },
  BasePage,
);

/** As much of the application as pages need. */
const Application = componentFactory(
  'Application',
  ({ Parent }) =>
    class Application extends Parent<object, { currentRoute?: RouteInfo }> {
      readonly store = new DataStore();
      readonly theme = new Theme({}, { platform: 'android' });
      readonly service = new AppNavigationService(this as this & NavigationApplication, this.store);
      declare navigator?: Navigator;

      override getNavigationService() {
        return this.service;
      }

      override getAPI() {
        return standIn<API>({ rarezeAPI: { getAuthToken: () => '' } });
      }

      toggleSideMenu() {}
      override popAllToasts() {}
      isCBA() {}
      updateAppConfig() {}
      keepAliveHeartbeat() {}
      override triggerAnalyticsEvent() {}

      override provideContext() {
        return { ...super.provideContext(), store: this.store, theme: this.theme };
      }

      override render() {
        const { currentRoute } = this.getState();
        // Navigator calls this when it has mounted, which it does even while waiting. That is how
        // the listeners can be attached before the first navigation.
        const keep = (navigator: unknown) => Object.assign(this, { navigator });
        return super.render(
          <Navigator waiting={!currentRoute} duration={slideTime} onReady={keep}>
            {this.service.getNavigationScene(currentRoute)}
          </Navigator>,
        );
      }
    },
  { parent: ApplicationBase },
);
type Application = InstanceType<typeof Application>;

let root: Root;
let app: Application;
/**
 * Read at each draw of Application, so a test sets it before it navigates.
 */
let slideTime = 40;
const events: string[] = [];
const page = document.createElement('div');

beforeEach(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  slideTime = 40;
  document.body.append(page);
  root = createRoot(page);
  app = await new Promise<Application>((resolve) => {
    root.render(
      <Application
        ref={(made: Application | null) => {
          // React calls the reference with null on unmounting, and that must not count as the
          // application.
          if (made) resolve(made);
        }}
      />,
    );
  });
  for (const name of ['sceneMounting', 'sceneMounted', 'sceneUnmounting', 'sceneUnmounted']) {
    // Cuts off "scene", so that "sceneMounting" for Rome is noted as "Mounting Rome".
    app.navigator!.on(name, (route: RouteInfo) => events.push(`${name.slice(5)} ${route.page}`));
  }
  await go({ flow: 'travel', page: 'Rome', reset: true });
  // Rome's own arrival has been noted by now; the tests count from an empty list.
  events.length = 0;
});
afterEach(() => root.unmount());

const go = (route: object) => app.service.navigateTo(route);
/**
 * Navigator sets this flag to false when a page starts to leave and to true when one has entered.
 */
const isMounted = () => app.store.getState().ui.appTransitionInfo.mounted;
const scene = (name: string) => page.querySelector(`[data-testid="sceneContainer/Page/travel/${name}"]`);

describe('a change of pages', () => {
  it('tells of each step, and ends with the new page alone', async () => {
    expect([page.textContent, isMounted()]).toEqual([expect.stringContaining('Rome for nobody'), true]);
    const going = go({ flow: 'travel', page: 'Oslo' });
    await vi.waitFor(() => expect(scene('Oslo')).toBeTruthy());
    // In mid-slide both pages are in the document and the flag is down.
    expect([Boolean(scene('Rome') && scene('Oslo')), isMounted()]).toEqual([true, false]);
    await going;
    await sleep(30);
    // Sorted, because the order between the entering and the leaving page is not part of what is
    // checked.
    expect(events.sort()).toEqual(['Mounted Oslo', 'Mounting Oslo', 'Unmounted Rome', 'Unmounting Rome']);
    expect([scene('Rome'), isMounted()]).toEqual([null, true]);
  });

  it('holds back what changes on pages until the new one has come to rest', async () => {
    slideTime = 400;
    const going = go({ flow: 'travel', page: 'Oslo' });
    // This event is emitted just after the freeze begins and after Oslo's first draw, so emptying
    // `draws` next leaves nothing but forbidden draws to be counted.
    await vi.waitFor(() => expect(events).toContain('Mounting Oslo'));
    draws.length = 0;
    // Both pages show `who`, so without the freeze this change would draw them again.
    await app.store.dispatch(app.store.actions.updateUIIntentParams({ who: 'Ada' }));
    await sleep(20);
    expect(draws).toEqual([]);
    await going;
    await sleep(10);
    expect(page.textContent).toContain('Oslo for Ada');
  });

  it('lets a press that comes before its end find the form that was loaded meanwhile', async () => {
    slideTime = 400;
    const going = go({ flow: 'travel', page: 'Bern' });
    // The state already has the name while the slide goes on; asking for the form's data now must
    // not wait for the slide's end.
    await vi.waitFor(() => expect(bern?.state.name).toBe('Ada'));
    expect(await bern!.getFormData()).toEqual({ name: 'Ada' });
    await going;
  });

  it('leaves the second half of a double press without effect on the page that it brought', async () => {
    // The container around the scene is what receives `pointerEvents`, hence the parent element.
    const takesPresses = () => getComputedStyle(scene('Oslo')!.parentElement!).pointerEvents !== 'none';
    await go({ flow: 'travel', page: 'Oslo' });
    // Navigation is complete and Rome is gone, yet Oslo's container does not take presses until a
    // little later.
    expect([Boolean(scene('Rome')), takesPresses()]).toEqual([false, false]);
    await vi.waitFor(() => expect(takesPresses()).toBe(true));
  });

  it('turns round halfway', async () => {
    slideTime = 2000;
    const first = go({ flow: 'travel', page: 'Oslo' });
    await vi.waitFor(() => expect(scene('Oslo')).toBeTruthy());
    // Longer than the 50 ms that a page rests before it slides, so the turn comes early in a
    // movement of 2000 ms.
    await sleep(60);
    const back = app.service.navigateBack();
    // The navigation that was overtaken still resolves, with undefined, while the way back
    // resolves with the route of Rome.
    expect([await first, (await back)?.page]).toEqual([undefined, 'Rome']);
    await vi.waitFor(() => expect(scene('Oslo')).toBeNull());
    expect(page.textContent).toContain('Rome');
  });
});

it('shows the bar of the page, and none for a page without a caption', async () => {
  const header = () => app.navigator!.getState('pageHeader')?.props;
  const visit = async (name: string, reset = false) => {
    await go({ flow: 'travel', page: name, reset });
    // The header bar is asked for 25 ms after the page is made, so 30 ms lets it arrive.
    await sleep(30);
  };
  await visit('Oslo');
  expect(header()).toMatchObject({ title: 'Oslo', back: true });
  // A reset leaves no page to return to, so the same page now has a bar without the way back.
  await visit('Oslo', true);
  expect(header()).toMatchObject({ back: false });
  await visit('Lima');
  expect(header()).toBeUndefined();
});

it('makes room for the on-screen keyboard', async () => {
  // Inside the scrolling scene comes its content container, whose last child is the spacer for the
  // keyboard. A scene that does not scroll has one level less.
  const room = () => (scene('Rome')!.firstElementChild!.lastElementChild as HTMLElement).style.height;
  platformForTests.showKeyboard(300);
  await sleep(10);
  expect(room()).toBe('300px');
  platformForTests.hideKeyboard();
  await sleep(10);
  expect(room()).toBe('0px');
});
