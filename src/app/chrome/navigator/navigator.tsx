/*
 * Draws the current page under a header bar and moves pages in and out through two transition
 * groups, one for the bar and one for the scenes. A change of the child page starts the entering
 * and leaving handlers, which record the current scene, emit events and note the transition in the
 * store. From the moment a page enters until it has arrived, components that were already drawn
 * are refused state updates; `_thaw` ends this and releases what was held. The header follows
 * later, once the new page's instance is known, and is also refreshed when the locale or the
 * completed route changes.
 */
import type { ReactElement, ReactNode } from 'react';
import type { EasingFunction } from 'react-native';
import { ContainerView, LoadingSpinner } from '@/app/kit';
import {
  Animated,
  type AnimationStyle,
  type ChildState,
  type Component,
  componentFactory,
  Events,
  type Handler,
  type KeyboardPosition,
  KeyboardState,
  type NavigatorServices,
  type ResolveContext,
  releasePendingChanges,
  settle,
  type TransitionChildProps,
  TransitionGroup,
  type Values,
} from '@/framework';
import type { PageProps, RouteInfo, ShownRoute } from '@/navigation';
import type { CurrentRoute } from '@/store';
import { sleep } from '@/utils';
import { navigatorStyles } from './navigator-styles';

// React Native's animations are canceled through the variable `global`, which browsers lack.
Object.assign(globalThis, { global: globalThis });

/**
 * `getNewestPageID` and the animation read the child's properties through this type, without
 * checking that the child is a page.
 */
type PageElement = ReactElement<PageProps & { routeInfo?: RouteInfo }>;

export interface NavigatorProps {
  /** There is no page yet. */
  waiting?: boolean;
  disableHeader?: boolean;
  /** How long a change of pages takes, in milliseconds. */
  duration?: number;
  onScroll?: Handler<[event: unknown]>;
  onReady?: Handler<[navigator: unknown]>;
  /** The page. */
  children?: ReactNode;
}

interface NavigatorState {
  pageHeader: ReactElement | null;
  /**
   * Kept in the state so that a change of language reaches `onStateUpdated_locale`, which draws
   * the bar again.
   */
  locale: string;
  /** The last route whose navigation is complete. */
  completedRoute: CurrentRoute | null;
  /**
   * While this is true, the containers of the pages get `WITHOUT_PRESSES`.
   */
  isSettling: boolean;
}

/**
 * Describes the page that entered last. It is filled in before that page has arrived, and possibly
 * before its instance exists.
 */
export interface CurrentScene {
  pageProps: PageProps;
  route?: RouteInfo;
  element: PageElement;
}

/** A page that can draw the bar above it. */
type PageInstance = Component & { renderPageHeaderBar?(): ReactElement | null };

/** Lets a page that was just drawn come to rest before it slides. Milliseconds. */
const SLIDE_DELAY = 50;
const WITHOUT_PRESSES: TransitionChildProps = { pointerEvents: 'none' };
/** From the page's making to its header bar. */
const HEADER_DELAY = 25;
/**
 * Used when the style sheet gives no finite number for the header's height.
 */
const DEFAULT_HEADER_HEIGHT = 250;
const NO_KEYBOARD: KeyboardPosition = { height: 0, screenX: 0, screenY: 0, duration: 0 };

/** Shows the current page, and slides the next one in. */
export const Navigator = componentFactory(
  'Navigator',
  ({ Parent }) =>
    class Navigator extends Parent<NavigatorProps, NavigatorState> implements NavigatorServices {
      static override styleSheet = navigatorStyles;

      /**
       * 0 is no header and 1 is a full one. It drives the height of the header's area, while the
       * fading of a single bar has its own animation.
       */
      readonly _headerAnimation = new Animated.Value(0);
      /** The first page and header are there at once; later ones slide and fade. */
      _isFirstPage = true;
      /**
       * Falls when a bar is first animated, so the duration is 0 until then.
       */
      _isFirstHeader = true;
      /** A page is sliding in: what is drawn now would make it stutter. */
      _isFrozen = false;
      /** Where the pages that are moving come from or go to. */
      readonly _sides = new Map<string, '100%' | '-100%'>();
      currentScene?: CurrentScene;
      /**
       * Lags behind `currentScene`: it is still the former page until the reference of the new one
       * arrives.
       */
      currentPage?: PageInstance;

      override resolveState(context: ResolveContext<NavigatorProps>): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({ pageHeader: null, keyboardState: NO_KEYBOARD }),
          locale: this.getCurrentLocale(),
          completedRoute: context.resolve('ui.currentRoute', null),
        });
      }

      override provideContext(): Values {
        // Descendants reach this object through the context, under the name `navigator`.
        return { ...super.provideContext(), navigator: this };
      }

      override componentMounted() {
        super.componentMounted();
        this.callProvidedCallback('onReady', [this]);
      }

      override componentUnmounting() {
        // Must come before the teardown, or updates held for a slide that will not finish would
        // stay held.
        this._thaw();
        super.componentUnmounting();
      }

      onPropUpdated_waiting(isWaiting: boolean | undefined) {
        // Waiting replaces the transition groups with a spinner, so `handlePageEntered` cannot be
        // relied on to end the freeze.
        if (isWaiting) this._thaw();
      }

      // ---------------------------------------------------------------- what may change while a page slides in

      stateUpdatesAreFrozen(component: Component): boolean {
        const { noNavigatorStateFreezes } = component.props as { noNavigatorStateFreezes?: boolean };
        // A component that has not been drawn yet is let through, or the entering page would stay
        // empty. Components with `noNavigatorStateFreezes`, such as both transition groups, go on
        // working during the slide.
        return this._isFrozen && !noNavigatorStateFreezes && component.hasRendered();
      }

      _thaw() {
        // The flag has to fall first, so that `stateUpdatesAreFrozen` already answers false when
        // the held changes are released.
        this._isFrozen = false;
        releasePendingChanges();
      }

      // ---------------------------------------------------------------- the header above the page

      onStateUpdated_locale() {
        this.updateHeaderBar();
      }

      // The way back may have changed without a change of pages.
      onStateUpdated_completedRoute() {
        this.updateHeaderBar();
      }

      updateHeaderBar(page: PageInstance | undefined = this.currentPage) {
        // A page that returns null here takes the bar away. A page without the method leaves the
        // bar as it is.
        if (page?.renderPageHeaderBar && !this.props.disableHeader)
          this.setState({ pageHeader: page.renderPageHeaderBar() });
      }

      onStateUpdated_pageHeader(header: ReactElement | null, before: ReactElement | null) {
        // One bar replacing another keeps the area open, so the height moves just between no bar
        // and some bar.
        if (Boolean(header) === Boolean(before)) return;
        Animated.timing(this._headerAnimation, {
          toValue: header ? 1 : 0,
          duration: this._isFirstHeader ? 0 : this._getDuration(),
          easing: this.styleProp<EasingFunction>('DEFAULT_ANIMATION_EASING'),
          useNativeDriver: false,
        }).start();
      }

      handleHeaderAnimation({ element, animation, state }: ChildState): AnimationStyle {
        if (!element) {
          // Without an element the style is for the header's area as a whole. The height gets 15%
          // of slack because it is an upper limit: 250 gives a `maxHeight` that runs from 0 to
          // 287.5.
          const height = this.styleProp('DEFAULT_FULL_HEADER_HEIGHT', DEFAULT_HEADER_HEIGHT);
          const full = (Number.isFinite(height) ? height : DEFAULT_HEADER_HEIGHT) * 1.15;
          return {
            maxHeight: this._headerAnimation.interpolate({ inputRange: [0, 1], outputRange: [0, full] }),
          };
        }
        this._isFirstHeader = false;
        // A leaving bar gets the extra style when another bar takes its place; when the header
        // goes away altogether, it just fades.
        const isReplaced = state === 'leaving' && this.getState('pageHeader');
        return [{ opacity: animation }, isReplaced && this.style('leavingHeader')];
      }

      // ---------------------------------------------------------------- the page's way in and out

      getNewestPageID(): string | undefined {
        return (this.props.children as PageElement | undefined)?.props.id as string | undefined;
      }

      _getDuration(): number {
        const { duration = this.styleProp('DEFAULT_ANIMATION_DURATION', 300) } = this.props;
        // A duration of 0 is passed on as it is, and 300 ms applies when neither the property nor
        // the style gives one.
        return duration && this.getAnimationDuration(duration);
      }

      handlePageAnimation({ id, element, animation, state }: ChildState): AnimationStyle {
        if (!element) return undefined;
        if (state === 'entered') {
          // Arrival ends the use of the side, so the next movement of this page chooses afresh.
          this._sides.delete(id);
          // A transform would fix to the page what the page means to fix to the window.
          return { left: 0 };
        }
        const { routeInfo } = (this.props.children as PageElement | undefined)?.props ?? {};
        // The direction comes from the route of the newest page, so the entering and the leaving
        // page agree on it.
        const isWayBack = (routeInfo as ShownRoute | undefined)?.right === true;
        // A page that turns round halfway keeps its side, or it would jump across the screen.
        const side = this._sides.get(id) ?? ((state === 'entering') === isWayBack ? '-100%' : '100%');
        this._sides.set(id, side);
        // The same line serves both ways: at 0 the page is fully at its side, at 0.5 it is
        // halfway, and at 1 it is in place. A leaving page runs it backwards.
        const translateX = animation.interpolate({ inputRange: [0, 1], outputRange: [side, '0%'] });
        return { left: 0, transform: [{ translateX }] };
      }

      /** The page in its container. */
      getScene({ element }: ChildState): PageElement | undefined {
        // `renderScene` puts the page first in the content and the keyboard spacer second, and
        // this relies on that order.
        const content = element?.props.children as readonly [PageElement] | undefined;
        return content?.[0];
      }

      handlePageEntering(child: ChildState) {
        const element = this.getScene(child);
        if (!element) return undefined;
        const { props: pageProps } = element;
        const { id, routeInfo: route } = pageProps;
        this.currentScene = { pageProps, route, element };
        this.createReferenceInstantiationHook(String(id), (page) => {
          // The instance may arrive after a further change of pages. Then its id no longer
          // matches, and it must not become the current page.
          if (this.currentScene?.pageProps.id !== id) return;
          this.currentPage = page;
          this.delay(() => this.updateHeaderBar(), HEADER_DELAY, 'header');
        });
        const focussed = this.getCurrentlyFocussedComponent() as { blur?(): void } | null;
        // Takes the focus from a field of the former page, but after this handler has returned.
        if (focussed) this.delay(() => focussed.blur?.());
        // The second half of a double press on "No" must not answer the next page's question.
        settle(this);
        // Set before the event, so that listeners already find updates held back.
        this._isFrozen = true;
        this.emit('sceneMounting', route);
        // The slide waits for this promise, and the leaving page waits equally long, so the two
        // set off together.
        return sleep(SLIDE_DELAY);
      }

      handlePageEntered(child: ChildState) {
        const { routeInfo, id } = this.getScene(child)?.props ?? {};
        this._isFirstPage = false;
        // The thaw comes before the callbacks, so state that `afterNavigate` or a listener changes
        // is no longer held. The page is then redrawn by force, and the store is told last.
        this._thaw();
        routeInfo?.afterNavigate?.call(this, routeInfo, false);
        this.emit('sceneMounted', routeInfo);
        this.getComponentReferenceByID(String(id))?.forceUpdate();
        this._noteMounted(true);
      }

      handlePageLeaving(child: ChildState) {
        this.emit('sceneUnmounting', this.getScene(child)?.props.routeInfo);
        // Lowers the flag that `handlePageEntered` raises again, so the store shows a transition
        // under way in between.
        this._noteMounted(false);
        return sleep(SLIDE_DELAY);
      }

      handlePageLeft(child: ChildState) {
        const { routeInfo } = this.getScene(child)?.props ?? {};
        this._sides.delete(child.id);
        // The last argument tells the two calls apart: true for the page that left, false for the
        // one that arrived.
        routeInfo?.afterNavigate?.call(this, routeInfo, true);
        this.emit('sceneUnmounted', routeInfo);
      }

      _noteMounted(isMounted: boolean) {
        this.getStore(({ dispatch, actions }) => dispatch(actions.setUIAppTransitionInfoMounted(isMounted)));
      }

      // ---------------------------------------------------------------- drawing

      renderScene(element: PageElement, keyboardHeight: number): ReactElement {
        // React lays the class's default properties under these only when it draws the page.
        const { defaultProps } = element.type as { defaultProps?: PageProps };
        // The element's own properties win over the defaults of its class.
        const { pageID, disableSceneScrolling, disableKeyboardMargin } = {
          ...defaultProps,
          ...element.props,
        };
        const props = { id: `SceneContainer/${pageID}`, testID: `sceneContainer/${pageID}` };
        // The page has to stay first, because `getScene` takes it by position. The spacer below it
        // grows with the keyboard and pushes the content up.
        const content = [
          element,
          !disableKeyboardMargin && (
            <ContainerView key="keyboard" style={{ flexGrow: 0, flexShrink: 0, height: keyboardHeight }} />
          ),
        ];
        // Such a page gets a plain container and scrolls its own parts; the `onScroll` property is
        // not called for it.
        if (disableSceneScrolling) {
          return (
            <ContainerView key={String(pageID)} {...props} style={this.style('nonScrollView')}>
              {content}
            </ContainerView>
          );
        }
        return (
          <ContainerView
            key={String(pageID)}
            {...props}
            enableScrolling
            style={this.style('scrollView')}
            contentContainerStyle={this.style('scrollViewContentContainer')}
            showsVerticalScrollIndicator={false}
            automaticallyAdjustContentInsets={false}
            keyboardShouldPersistTaps="handled"
            keyboardDismissMode="none"
            scrollEventThrottle={1}
            overScrollMode="never"
            onScroll={(event) => this.callProvidedCallback('onScroll', [event])}
          >
            {content}
          </ContainerView>
        );
      }

      renderScenes(children: ReactNode): ReactElement[] {
        // Children and keyboard height are the cache's inputs. While both stay the same, the same
        // elements come back, so a new header does not build the scenes again.
        return this.memoizeWithCacheID(
          'sceneCache',
          (_, height) => {
            const pages = this.getChildren(children, true) as PageElement[];
            return pages.map((page) => this.renderScene(page, height));
          },
          children,
          this.getState('keyboardState', NO_KEYBOARD).height,
        );
      }

      override render(children?: ReactNode) {
        const { waiting, disableHeader } = this.props;
        // No transition group exists yet in this state, so the first page later enters a fresh
        // one, with a duration of 0.
        if (waiting) {
          return (
            <ContainerView style={this.style('navigator', 'center')}>
              <LoadingSpinner size="large" />
            </ContainerView>
          );
        }
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('navigator')}>
            {!disableHeader && (
              <TransitionGroup
                noNavigatorStateFreezes
                duration={this._isFirstHeader ? 0 : this._getDuration()}
                style={this.style('headerContainer')}
                containerStyle={this.style('headerChildContainer')}
                onAnimationStyle={this.handleHeaderAnimation}
              >
                {this.getState('pageHeader')}
              </TransitionGroup>
            )}
            <TransitionGroup
              noNavigatorStateFreezes
              duration={this._isFirstPage ? 0 : this._getDuration()}
              style={this.style('scenesContainer')}
              containerStyle={this.style('sceneContainer')}
              childProps={this.getState('isSettling') ? WITHOUT_PRESSES : undefined}
              onAnimationStyle={this.handlePageAnimation}
              onEntering={this.handlePageEntering}
              onEntered={this.handlePageEntered}
              onLeaving={this.handlePageLeaving}
              onLeft={this.handlePageLeft}
            >
              {this.renderScenes(children)}
            </TransitionGroup>
          </ContainerView>
        );
      }
    },
  { mixins: [KeyboardState, Events] },
);
export type Navigator = InstanceType<typeof Navigator>;
