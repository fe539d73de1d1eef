/*
 * Draws the application around the current route. The outermost render puts the overlay toast
 * beside the application, which is a lone spinner until everything is ready and then the page with
 * its toast strip, menu or side bar, and covers. A toast's overlay flag decides between strip and
 * overlay, so none is drawn in both. What is shown comes from the state and from operations of
 * other concerns on `this`, to which the drawers report back through references and callbacks.
 */
import type { ComponentProps, ReactNode } from 'react';
import { Navigator, SideMenuContent, TestModeOverlay, Toast } from '@/app/chrome';
import { ContainerView, Drawer, LoadingSpinner } from '@/app/kit';
import { GlobalStateHandler } from '@/app/visits';
import { type ChildState, TransitionGroup } from '@/framework';
import { setPageTitle, storage } from '@/platform';
import { DEFAULT_SUPPORT_NUMBER } from '@/utils';
import type { ToastEntry } from '../application-types';
import { concernFactory } from '../concern';

type ToastProps = ComponentProps<typeof Toast>;
type SideMenuProps = ComponentProps<typeof SideMenuContent>;

const MAX_STRIP_HEIGHT = 100;

/** The page's text in search engines, for practices that have one of their own. */
const DESCRIPTIONS: Record<string, string | undefined> = {
  tallowpoint:
    'Halbridge Telemed is America’s largest provider of virtual work injury care. Create an account and log in to connect with a clinician 24/7.',
};

/** Draws the page with its toasts and menus around it. */
export const Frame = concernFactory<object>(
  'Frame',
  ({ Parent }) =>
    class Frame extends Parent {
      /**
       * React calls this after updates but not after the first drawing, so the title is set from
       * the first change on.
       */
      override componentDidUpdate() {
        setPageTitle(this.navigationService.getHeadTitle());
      }

      override render(): ReactNode {
        // The parent's render gets the application as its content. The toast follows as a later
        // sibling, since later siblings are drawn over earlier ones.
        return (
          <ContainerView style={this.style('window')}>
            {super.render(this.renderApp())}
            {this.renderOverlayToast()}
          </ContainerView>
        );
      }

      renderApp(): ReactNode {
        const problem = this.getState('startProblem');
        // The problem is itself the language term. Without one the message stays undefined, and
        // the spinner below stands alone.
        const message = problem ? this.langTerm(problem, { phone: DEFAULT_SUPPORT_NUMBER }) : undefined;
        // Navigator, menus and toast strip are not mounted before the application is ready, but a
        // start problem is told already here.
        if (!this.isAppReady()) {
          return (
            <ContainerView className="rarezeApp" style={this.style('rarezeComponent', 'rarezeNotReady')}>
              <LoadingSpinner size="large" message={message} />
            </ContainerView>
          );
        }
        // Without a route there are two cases: with no message the Navigator is told to wait, and
        // with a message it isn't, and a cover with the message lies there instead.
        const route = this.getState('currentRoute');
        // A practice that DESCRIPTIONS doesn't list gets an empty description. The sign-out cover
        // is added beside the main view and doesn't replace it, so the page stays mounted
        // meanwhile.
        return (
          <ContainerView
            className="rarezeApp"
            style={this.style('rarezeComponent')}
            data-route-flow={route?.flow}
            data-route-page={route?.page}
          >
            <meta name="description" content={DESCRIPTIONS[this.getCurrentPracticeHandle() ?? ''] ?? ''} />
            <GlobalStateHandler />
            {this.renderToastStrip()}
            <ContainerView className="rarezeAppMainView" style={this.style('mainView')}>
              <Navigator waiting={!route && !message} onReady={this.onNavigatorReady}>
                {this.navigationService.getNavigationScene(route)}
              </Navigator>
              {this.renderTestMode()}
              {this.isMobileView ? this.renderSideMenu() : this.renderSideBar()}
            </ContainerView>
            {!route && message && (
              <ContainerView style={this.style('cover')}>
                <LoadingSpinner size="large" message={message} />
              </ContainerView>
            )}
            {this.getState('isSigningOut') && (
              <ContainerView style={this.style('cover')}>
                <LoadingSpinner size="large" />
              </ContainerView>
            )}
          </ContainerView>
        );
      }

      // ---------------------------------------------------------------- toasts

      _renderToast(entry: ToastEntry): ReactNode {
        // The first three tell the shell how to treat the toast and are taken out so that they
        // don't reach the component. The key, the id and onClose stand after the spread and win
        // over members of the same name, so closing goes through popToast.
        const { overlay, sticky, outlastsPages, ...props } = entry._originalItem;
        return (
          <Toast
            {...(props as ToastProps)}
            key={entry.key}
            id={entry.id}
            onClose={() => this.popToast(entry)}
          />
        );
      }

      /** The toasts that push the page down. */
      renderToastStrip(): ReactNode {
        // Only an explicit false brings a toast here; one that leaves the flag out is an overlay
        // toast.
        const entries = this.getToasts().filter(({ _originalItem }) => _originalItem.overlay === false);
        return (
          <TransitionGroup
            className="toastNoOverlayContainer"
            style={this.style('toastContainer')}
            containerStyle={this.style('toastChildContainer')}
            onAnimationStyle={this.onToastContainerAnimationStyle}
          >
            {entries.map((entry) => this._renderToast(entry))}
          </TransitionGroup>
        );
      }

      onToastContainerAnimationStyle({ element, animation }: ChildState) {
        // Only a state without an element gets a height limit from here.
        if (element) return undefined;
        // The limit follows the animation from 0 to 1: halfway, at 0.5, it is 50, and at the end
        // it is MAX_STRIP_HEIGHT.
        const maxHeight = animation.interpolate({ inputRange: [0, 1], outputRange: [0, MAX_STRIP_HEIGHT] });
        return { maxHeight };
      }

      /** Over the page there is room for one. It lies beside an open side bar, which says whose chart is being written. */
      renderOverlayToast(): ReactNode {
        // The last in the list wins: of three entries with the flag true, false and left out, the
        // third is shown, and once it has gone, the first.
        const entry = this.getToasts().findLast(({ _originalItem }) => _originalItem.overlay !== false);
        // Readiness is asked again because render calls this beside renderApp, and so also while
        // there is only the spinner.
        if (!entry || !this.isAppReady()) return null;
        return (
          <ContainerView style={this.style('overlayToast', this.isSideBarOpen() && 'besideSideBar')}>
            {this._renderToast(entry)}
          </ContainerView>
        );
      }

      // ---------------------------------------------------------------- menus

      renderSideMenu(): ReactNode {
        // Drawn whether the menu is open or not: the drawer reports its visibility through the
        // callback, and the captured references give access to it and its content.
        return (
          <Drawer
            ref={this.captureReference('sideMenu')}
            overlay
            label={this.langTerm('menu')}
            drawerStyle={this.style('whiteBackground')}
            onVisibilityChange={this.notifySideMenuOfVisibilityChange}
          >
            <SideMenuContent
              ref={this.captureReference('sideMenuContent')}
              onGetSideMenuItems={this.props.onGetSideMenuItems as SideMenuProps['onGetSideMenuItems']}
              onClose={this.onCloseSideMenu}
            />
          </Drawer>
        );
      }

      renderSideBar(): ReactNode {
        // Until the state's laterParts holds the component there is no side bar, not even an empty
        // drawer. The capital letter is needed, as JSX takes a lower-case name for a built-in
        // element.
        const SideBarContent = this.getState('laterParts')?.SideBarContent;
        if (!SideBarContent) return null;
        return (
          <Drawer
            ref={this.captureReference('sideBar')}
            style={this.style('sideBar')}
            onVisibilityChange={this.notifySideBarOfVisibilityChange}
          >
            <SideBarContent ref={this.captureReference('sideBarContent')} />
          </Drawer>
        );
      }

      // ---------------------------------------------------------------- test mode

      renderTestMode(): ReactNode {
        // Only true itself counts. Without a user or the flag this is false, which React draws as
        // nothing.
        const isShown = this.getState('currentUser')?.test_mode === true && !this.getState('testModeHidden');
        return isShown && <TestModeOverlay onHide={this.onHideTestMode} />;
      }

      /** Hides the mark of a test account for the rest of the session. */
      onHideTestMode() {
        // The state hides the mark without waiting for the storage. If noting it fails, the mark
        // stays hidden here and the error is only logged.
        this.setState({ testModeHidden: true });
        storage
          .setItem('_rarezeTestModeHidden', 'true', 'session')
          .catch((error) => console.error('The hidden test mode could not be noted: ', error));
      }
    },
);
