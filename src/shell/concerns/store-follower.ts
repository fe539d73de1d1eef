import moment from 'moment';
import type { ShownRoute } from '@/navigation';
import { getDisplayZone, handleTZUpdateForUser, type User } from '@/store';
import { now } from '@/utils';
import { concernFactory } from '../concern';

const LOOK_AT_DAY_MS = 10_000;

/** Draws the consequences when the store, the core's own state or the day changes. */
export const StoreFollower = concernFactory<object>(
  'StoreFollower',
  ({ Parent }) =>
    class StoreFollower extends Parent {
      declare _day?: string;

      override componentMounted() {
        super.componentMounted();
        this._followDay();
      }

      /** Draws the screens anew at midnight, since "today" is another day then. */
      _followDay() {
        const day = moment().format('YYYY-MM-DD');
        if (this._day && day !== this._day) this._drawAllAnew();
        this._day = day;
        this.delay(this._followDay, LOOK_AT_DAY_MS, 'followDay');
      }

      /** Every text is looked up again. */
      _drawAllAnew() {
        const { dispatch, actions } = this.store;
        void dispatch(actions.updateUIForceFullUpdateCounter(now()));
      }

      /** Runs at every change of the store. */
      override storeWillUpdateState = ({ componentState }: { componentState: Record<string, unknown> }) => {
        this.updateAppConfig();
        this.currentUserID = componentState['masterUserID'] as number | undefined;
        const channels = this.store.selectors.getNotificationChannels(this.store.getState());
        if (channels !== this.notificationChannels) this.updateNotificationChannels(channels);
        return false;
      };

      onStateUpdated_currentRoute(route: ShownRoute | undefined) {
        if (!route || route.area === 'login' || route.page === 'PlatformNotSupportedPage') return;
        void this.evaluateLanguagePreferences();
      }

      onStateUpdated_currentUser(user: User | undefined) {
        const { dispatch, actions, getState } = this.store;
        const wanted = getState().data.session.notificationChannels;
        const missing = this.collectAllPusherNotificationChannelsForUser(user).filter(
          ({ channel }) => !wanted[channel],
        );
        if (missing.length > 0) dispatch(actions.updateSessionNotificationChannels(missing));
      }

      /** The language follows the account's only when that has changed: a choice that could not be saved stays. */
      onStateUpdated_masterUser(user: User | undefined, previous: User | undefined) {
        if (user && (user.id !== previous?.id || user.locale !== previous.locale)) void this.updateLanguage();
        this._followTimeZone(user);
      }

      /** The time zone may have been changed on another device: appointments would be hours off here. */
      _followTimeZone(user: User | undefined) {
        const shown = getDisplayZone();
        handleTZUpdateForUser(user?.timezone);
        if (getDisplayZone() !== shown) this._drawAllAnew();
      }

      onStateUpdated_appReady(isReady: boolean) {
        if (isReady && !this.state.currentUser) void this.updateLanguage();
      }

      onStateUpdated_currentPractice(_practice: unknown, _previous: unknown, initial: boolean) {
        if (!initial) void this.onPracticeChange();
      }

      onStateUpdated_locale(_locale: string, _previous: string | undefined, initial: boolean) {
        if (!initial) this._drawAllAnew();
      }
    },
);
