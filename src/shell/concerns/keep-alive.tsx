import { wasRefused } from '@/api';
import { AutoLogoutModal } from '@/app/chrome';
import { appState, restartPage, type StorageChange, storage } from '@/platform';
import { isProviderUser, isSchedulerUser, type User } from '@/store';
import { now } from '@/utils';
import type { KeepAlive, SessionEnd } from '../application-types';
import { concernFactory } from '../concern';
import { isSignOut, SESSION_ENDED } from '../session-end';

const MAX_HEARTBEAT_SPACING_MS = 300_000;
/** How long before the logout a person at a desk is asked. */
const WARNING_MS = 60_000;
const IDLE_SECONDS = 600;
/** Until the service is asked again to keep a session that may have only seconds left. */
const RETRY_MS = 5000;
/** The longest time that a timer takes. */
const MAX_DELAY_MS = 2 ** 31 - 1;

const LAST_INTERACTION = 'last-user-interaction';
/** Followed by the person's id: when their session ends, noted by the window in which they were active last. */
const SESSION_END = '_rarezeSessionEnd/';

/** Keeps the session of an active person alive, and signs an idle one out. */
export const SessionKeeper = concernFactory<KeepAlive>(
  'SessionKeeper',
  ({ Parent }) =>
    class SessionKeeper extends Parent {
      /** When the session is over, in milliseconds since the epoch. */
      declare _sessionEnd?: number;
      declare _stopWatching?: (() => void)[];
      declare _closeQuestion?: () => unknown;

      override componentMounting() {
        super.componentMounting();
        this._stopWatching = [
          appState.onChange(() => this.endOverdueSession()),
          storage.onChangeElsewhere(this._followOtherWindow),
        ];
      }

      override componentUnmounting() {
        for (const stop of this._stopWatching ?? []) stop();
        super.componentUnmounting();
      }

      endOverdueSession(): Promise<void> | undefined {
        return this._sessionEnd && now() >= this._sessionEnd ? this._onSessionEnd() : undefined;
      }

      async _onSessionEnd() {
        if (await this._isActiveElsewhere()) return;
        console.log('AUTO-LOGOUT: logout timeout trigger');
        await this.leaveEndedSession('idle');
      }

      /** The windows of a browser share the session: while one of them is in use, the others must not end it. */
      async _isActiveElsewhere(): Promise<boolean> {
        const end = await storage.getValue<number>(this._getEndKey()).catch(() => undefined);
        // Not "later": the clock can have been set back since.
        if (!end || end <= now() || !this._sessionEnd || end === this._sessionEnd) return false;
        this._closeQuestion?.();
        this._setSessionEnd(end);
        return true;
      }

      _getEndKey() {
        return `${SESSION_END}${this.store.selectors.getMasterUserID(this.store.getState())}`;
      }

      _followOtherWindow(change: StorageChange) {
        if (this.currentUserID) {
          // After a sign-out in another window the service refuses this request, which ends the session here, too.
          if (isSignOut(change)) void this.rarezeAPI('preflightAuth', {}).catch(() => undefined);
          return;
        }
        // A second sign-in would begin a session of its own, which a sign-out in the other window leaves open.
        const { key, oldValue, newValue } = change;
        const isSignIn = key?.startsWith(SESSION_END) && newValue && Number(oldValue) < now();
        if (isSignIn && this.navigationService.getCurrentPage() === 'LoginPage') restartPage();
      }

      async leaveEndedSession(ended: SessionEnd) {
        // The session has ended here, also when the service can't be told.
        await this.logout({ ended }).catch(() => undefined);
        this.pushToast({ type: 'warning', message: this.langTerm('session_has_ended') });
        // The desktop view loads the page anew, which takes the toast away.
        if (!this.isMobilePlatform) await storage.setItem(SESSION_ENDED, 'true', 'session');
      }

      async keepAliveHeartbeat(force: boolean) {
        const user = this.getState('masterUser');
        if (!user || this.endOverdueSession()) return;
        // Absolute, since the clock may have been set back.
        const sinceHeartbeat = Math.abs(this._lastUserInteraction - this._lastKeepAliveHeartbeat);
        // Half of a short session, or an active person would be signed out before the next one is due.
        const spacing = Math.min(MAX_HEARTBEAT_SPACING_MS, ((user.timeout || Infinity) * 1000) / 2);
        if (!force && sinceHeartbeat < spacing) return;
        this._lastKeepAliveHeartbeat = now();
        await this.keepAlive(user);
        // After a sign-out there is no session to prolong.
        if (this.store.selectors.getMasterUserID(this.store.getState()) === user.id) {
          this.updateLogoutTimeout(user.timeout);
        }
      }

      extendSession() {
        return this.keepAliveHeartbeat(true);
      }

      async keepAlive(user: User | undefined) {
        console.log('AUTO-LOGOUT: keep alive request');
        const engine = this.API.rarezeAPI;
        const token = engine.getAuthToken();
        if (!user || !token) return;
        this.clearDelay('keepAliveAgain');
        try {
          const answer = await this.rarezeAPI('keepAlive', { userID: user.id });
          if (!answer) return;
          const { vault_access_token, secure_authentication_token } = answer;
          if (secure_authentication_token) engine.setAuthToken(secure_authentication_token);
          // The web UI is opened with the record's tokens.
          const renewed = Object.entries({ vault_access_token, secure_authentication_token }).filter(
            ([name, value]) => value && value !== user[name as 'vault_access_token'],
          );
          if (renewed.length === 0) return;
          const record = { id: user.id, ...Object.fromEntries(renewed) };
          await this.store.multiDispatchUpdate({ data: { users: [record] } });
        } catch (error) {
          console.log('AUTO-LOGOUT: keep alive error', error);
          // Without another try, a person who has just asked to stay would be signed out.
          const isSameSession = token === engine.getAuthToken();
          if (isSameSession && !wasRefused(error))
            this.delay(() => this.keepAlive(user), RETRY_MS, 'keepAliveAgain');
        }
      }

      updateLogoutTimeout(seconds: number | null | undefined) {
        if (!seconds) return;
        const end = now() + Math.min(seconds * 1000, MAX_DELAY_MS);
        this._setSessionEnd(end);
        storage.setValue(this._getEndKey(), end).catch(() => undefined);
      }

      _setSessionEnd(end: number) {
        const delay = end - now();
        const user = this.store.selectors.getMasterUser(this.store.getState());
        if (!this.isMobileView && (isProviderUser(user) || isSchedulerUser(user))) this.sessionKeeper(delay);
        this._sessionEnd = end;
        this.delay(this._onSessionEnd, delay, 'sessionKeepAliveDelay');
        console.log('AUTO-LOGOUT: update logout timeout', delay);
      }

      /** Stops the timers of a session that has ended. */
      cancelSessionTimers() {
        this._sessionEnd = undefined;
        storage.removeItem(this._getEndKey()).catch(() => undefined);
        this.clearDelay('sessionKeeperDelay');
        this.clearDelay('sessionKeepAliveDelay');
        this.clearDelay('keepAliveAgain');
      }

      sessionKeeper(logoutDelay: number) {
        const delay = Math.max(0, logoutDelay - WARNING_MS);
        this.delay(this.triggerCountDownModal, delay, 'sessionKeeperDelay');
        console.log('AUTO-LOGOUT: session keeper set timer', delay);
      }

      /** Asks an idle person whether they are still there. */
      async triggerCountDownModal() {
        console.log('AUTO-LOGOUT: session keeper trigger');
        const user = this.getState('masterUser');
        // A page that was frozen in the background gets here late.
        if (!user || (await this._isActiveElsewhere()) || this.endOverdueSession()) return;
        if ((await this._getIdleSeconds(user)) <= IDLE_SECONDS) {
          await this.extendSession();
          return;
        }
        console.log('AUTO-LOGOUT: trigger modal pop-up');
        if (this.getState('playLogoutAudio')) this.playSound('audio/auto-logout-notification-sound.mp3');
        this._closeQuestion = this.pushModal(
          <AutoLogoutModal onLogout={() => this.logout()} onKeepAlive={this.extendSession} />,
        );
      }

      /** Seconds since the activity that the web UI has noted; without a note of this person, more than the limit. */
      async _getIdleSeconds({ id }: User): Promise<number> {
        const note = await storage
          .getValue<{ userId?: unknown; timestamp?: string }>(LAST_INTERACTION)
          .catch(() => undefined);
        const isOwn = String(note?.userId) === String(id);
        const seconds = (now() - Date.parse(note?.timestamp ?? '')) / 1000;
        return isOwn && seconds >= 0 ? seconds : IDLE_SECONDS + 1;
      }
    },
);
