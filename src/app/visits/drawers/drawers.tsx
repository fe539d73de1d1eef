/*
 * Opens, draws and answers the drawers by way of the store. Opening writes a type and its
 * parameters, which the state of each host picks up. An answer is written as a result, passed to
 * the handler for its drawer type, and then cleared. `drawerHosts` holds the hosts whose `Drawer`
 * is mounted, so that a drawer can be closed in the store when its page goes.
 */
import type { ReactNode } from 'react';
import { Drawer } from '@/app/kit';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import type { DrawerParams, DrawerResult, DrawerType, Visit } from '@/store';
import { GeolocationDrawer } from '../geolocation/geolocation-drawer';
import { CancelVisitDrawer } from './cancel-visit-drawer/cancel-visit-drawer';
import { drawerHosts } from './drawer-hosts';

/**
 * Gives each drawer its label. `satisfies` makes a drawer type without an entry here a type error.
 */
const QUESTIONS = {
  cancelVisit: 'are_you_sure_you_want_to_cancel_this_visit',
  geolocation: 'confirm_your_location',
  videoMenu: 'more',
} as const satisfies Record<DrawerType, TermKey>;

interface DrawersState {
  drawerType: DrawerType | null;
  drawerParams: DrawerParams | null;
  /**
   * Stands in the store only briefly: `closeDrawerWithResult` writes it and then resets it.
   */
  drawerResult: DrawerResult | null;
}

/**
 * The full-screen drawers of a phone. The open one is named in the store, so any host opens it, the page draws it
 * with `renderDrawers`, and every host hears its result.
 */
export const Drawers = mixinFactory(
  'Drawers',
  ({ Parent }) =>
    class Drawers extends Parent<object, DrawersState> {
      /**
       * A host implements only the handlers it needs. `pageAnswersGeolocationDrawer` looks for
       * this one, so giving it an empty body here would make every host seem to answer.
       */
      onGeolocationDrawerResult?(result: DrawerResult): unknown;
      onVideoMenuDrawerResult?(result: DrawerResult): unknown;
      onCancelVisitDrawerResult?(result: DrawerResult): unknown;
      /** The content of the call's menu, which only the call page can give. */
      renderVideoMenuDrawer?(): ReactNode;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          drawerType: selectors.getVisibleDrawerType(state),
          drawerParams: selectors.getDrawerParams(state),
          drawerResult: selectors.getDrawerResult(state),
        });
      }

      onStateUpdated_drawerResult(result: DrawerResult | null, _previous: unknown, initial: boolean) {
        // A host that the result itself brought on screen must not act on it once more.
        if (!result || initial) return;
        // The last branch takes every type not named before it: a fourth drawer needs a branch of
        // its own, or its result would go to the cancel handler.
        if (result.drawerType === 'geolocation') this.onGeolocationDrawerResult?.(result);
        else if (result.drawerType === 'videoMenu') this.onVideoMenuDrawerResult?.(result);
        else this.onCancelVisitDrawerResult?.(result);
      }

      showDrawer(drawers: { type: DrawerType; params?: DrawerParams }): void {
        // This only names the drawer in the store. It appears where a mounted host calls
        // `renderDrawers` in the mobile view.
        void this.getStore()?.multiDispatchUpdate({ ui: { drawers } });
      }

      showCancelVisitDrawer(visit: Visit): void {
        this.showDrawer({ type: 'cancelVisit', params: { visit } });
      }

      showGeolocationDrawer(visit: Visit): void {
        this.showDrawer({ type: 'geolocation', params: { visit } });
      }

      showVideoMenuDrawer(): void {
        this.showDrawer({ type: 'videoMenu' });
      }

      resetDrawers(): void {
        this.getStore(({ dispatch, actions }) => dispatch(actions.resetUIDrawers()));
      }

      _getOpenDrawer(): DrawerType | null | undefined {
        // Asks the store itself, because `this.state` may still be behind a change that was just
        // dispatched.
        return this.getStore(({ state, selectors }) => selectors.getVisibleDrawerType(state));
      }

      async closeDrawerWithResult(result: Omit<DrawerResult, 'drawerType'>): Promise<void> {
        const drawerType = this._getOpenDrawer();
        // With no drawer open there is nothing to answer: a second press after closing sends no
        // second result.
        if (!drawerType) return;
        // The drawer closes and the result arrives in one update. The type is added here, so for a
        // submitted cancellation the hosts get the action 'submit', the visit and the type
        // 'cancelVisit'.
        await this.getStore()?.multiDispatchUpdate({
          ui: { drawers: { type: null, result: { ...result, drawerType } } },
        });
        // Must follow the update, or the hosts would miss the result. Left in the store, it would
        // still be there for hosts that mount later.
        this.resetDrawers();
      }

      onSubmitCancelVisitDrawer(visit: Visit): Promise<void> {
        return this.closeDrawerWithResult({ action: 'submit', visit });
      }

      onCancelGeolocationDrawer(visit: Visit): Promise<void> {
        return this.closeDrawerWithResult({ action: 'cancel', visit });
      }

      onContinueGeolocationDrawer(visit: Visit): Promise<void> {
        return this.closeDrawerWithResult({ action: 'continue', visit });
      }

      /** The back button hides the drawer by itself: the store must follow, or it could not open again. */
      _onDrawerVisibilityChange(isVisible: boolean): void {
        // After an answer the store has no open drawer left, so the hiding that follows resets
        // nothing. Going back sends no result, and no handler runs.
        if (!isVisible && this._getOpenDrawer()) this.resetDrawers();
      }

      /** A drawer leaves with its page, and doesn't greet the next one. */
      _onDrawerReference(drawer: object | null): void {
        // React passes the drawer on mounting and null on unmounting. `delete` is true only for a
        // host that was in the set, so only a page that drew the drawer closes it. The ref must
        // remain the same function between renders: for a new one React would pass null first, and
        // that would close an open drawer.
        if (drawer) drawerHosts.add(this);
        else if (drawerHosts.delete(this)) this._onDrawerVisibilityChange(false);
      }

      _renderDrawerContent(): ReactNode {
        const { drawerType, drawerParams } = this.state;
        // Comes before the check for a visit, as the menu is opened without one.
        if (drawerType === 'videoMenu') return this.renderVideoMenuDrawer?.();
        const visit = drawerParams?.visit;
        if (!drawerType || !visit) return null;
        // Keyed by visit, the cancel drawer starts again at its question when another visit takes
        // its place. Keeping the visit there resets the store without a result, while canceling
        // the location drawer sends one.
        return drawerType === 'geolocation' ? (
          <GeolocationDrawer
            visit={visit}
            onCancel={this.onCancelGeolocationDrawer}
            onContinue={this.onContinueGeolocationDrawer}
          />
        ) : (
          <CancelVisitDrawer
            key={visit.id}
            visit={visit}
            onClose={this.resetDrawers}
            onSubmit={this.onSubmitCancelVisitDrawer}
          />
        );
      }

      renderDrawers(): ReactNode {
        if (!this.isMobileView) return null;
        const { drawerType } = this.state;
        // Mounted also while no drawer is open, with `visible` false: the page is thus registered
        // in `drawerHosts` before anything is shown.
        return (
          <Drawer
            ref={this._onDrawerReference}
            visible={Boolean(drawerType)}
            slideUp
            fullScreen
            label={drawerType ? this.langTerm(QUESTIONS[drawerType]) : undefined}
            drawerStyle={this.style({ backgroundColor: this.styleProp<string>('WHITE_COLOR') }, 'drawer')}
            onVisibilityChange={this._onDrawerVisibilityChange}
          >
            {this._renderDrawerContent()}
          </Drawer>
        );
      }
    },
);
