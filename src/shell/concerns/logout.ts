import { getStatus } from '@/api';
import { isGuest } from '@/app/attendees';
import { AZADB2C_LOGIN_TYPE, getAzadb2cProvider, updateAuthParams } from '@/app/sign-in';
import { giveUpEntries } from '@/framework';
import type { RouteInfo, RouteRequest, RouteTarget } from '@/navigation';
import {
  clearPendingUnloadTasks,
  hasUnsavedWork,
  restartPage,
  runPendingUnloadTasks,
  storage,
} from '@/platform';
import type { StorePayload } from '@/store';
import { messageOf, now, withTimeLimit } from '@/utils';
import type { LastWork, Logout, SessionEnd } from '../application-types';
import { concernFactory } from '../concern';
import { clearSessionNotes, signOutAtService } from '../session-end';
import { LAST_LOGIN_TYPE } from './login';

type LogoutOptions = NonNullable<Parameters<Logout['logout']>[0]>;

/** For a note to reach the vault over a slow connection. */
const LAST_WORK_LIMIT_MS = 8000;
/** The last person's data stay on the screen meanwhile. */
const OWNER_LIMIT_MS = 2000;
/** An ordinary sign-out is over by then. */
const PATIENCE_MS = 300;

/** Ends a session, and leaves nothing of it on the device. */
export const SignOut = concernFactory<Logout>(
  'SignOut',
  ({ Parent }) =>
    class SignOut extends Parent {
      declare runningLogout?: Promise<void>;

      /** Rejects when the service could not be told; the device has forgotten the session all the same. */
      logout(options: LogoutOptions = {}): Promise<void> {
        this.runningLogout ??= this._logout(options).finally(() => {
          this.runningLogout = undefined;
          this.clearDelay('tellOfSignOut');
          this.setState({ isSigningOut: false });
        });
        return this.runningLogout;
      }

      async _logout({ loadPractice = true, navigate = true, ended }: LogoutOptions) {
        if (navigate) this.delay(() => this.setState({ isSigningOut: true }), PATIENCE_MS, 'tellOfSignOut');
        const lastWork = await this.finishLastWork();
        const practice = this._copyCurrentPractice();
        const practiceHandle = this.getCurrentPracticeHandle();
        const { store } = this;
        store.endSignIn();
        store.freeze();
        let failure: unknown;
        let showsProviderLogin = false;
        let isAllDone = false;
        try {
          this.cancelSessionTimers();
          if (ended && !(await this._hasOwnCookie(ended))) this.API.rarezeAPI.setAuthToken(null);
          else
            await this.endSessionAtService().catch((error) => {
              failure = error;
            });
          // A note may have been typed while the session was ending.
          isAllDone = lastWork === 'saved' && !hasUnsavedWork();
          this.setStatePassive({ defaultRoute: null });
          await this.clearUserSession();
          const { actions, multiDispatch } = store;
          multiDispatch([
            actions.resetUIAuthParams(),
            actions.resetUIUnderWay(),
            actions.resetUIDrawers(),
            actions.resetUIRedirectBack(),
            actions.resetUICurrentVisit(),
          ]);
          store.recordedActions = [];
          await this.clearLocalStorage();
          await updateAuthParams({ logoutTime: now() });
          if (loadPractice && practice) await store.multiDispatchUpdate({ data: practice });
          else if (loadPractice && practiceHandle) this.loadPractice(practiceHandle);
          await this.updateLanguage();
          showsProviderLogin = (await this.handleLogoutByLoginType()).addRoleProviderUrlParam;
        } finally {
          store.unfreeze();
          // Also where nothing navigates, the last person's data has to leave the screen.
          await store.dispatch(store.actions.updateUIForceFullUpdateCounter(now()));
        }
        // At an identity provider the sign-out is only beginning, and the first page takes the mark of it away.
        const mayRestart = navigate && !this.isMobilePlatform && !this.getState('azadb2cLogout');
        if (navigate) await this._showFirstPage(showsProviderLogin);
        const leave = () => {
          if (mayRestart) restartPage();
        };
        if (isAllDone) leave();
        else this.showAlertModal({ message: this.langTerm('last_changes_not_saved'), onClose: leave });
        if (!failure) return;
        // `signOutAtService` has noted that the service still has to be told, which the next sign-in does first.
        this.settleFault(failure);
        throw failure;
      }

      async finishLastWork(): Promise<LastWork> {
        const work = runPendingUnloadTasks().then((isSaved): LastWork => (isSaved ? 'saved' : 'failed'));
        const outcome = await withTimeLimit(work, LAST_WORK_LIMIT_MS).catch((): LastWork => 'late');
        clearPendingUnloadTasks();
        giveUpEntries();
        return outcome;
      }

      /**
       * Whether the browser's cookie still stands for this session: a sign-out ends the cookie's one, which may have been
       * begun in another window since.
       */
      async _hasOwnCookie(ended: SessionEnd): Promise<boolean> {
        const token = this.API.rarezeAPI.getAuthToken();
        const userID = this.store.selectors.getMasterUserID(this.store.getState());
        try {
          const answer = this.rarezeAPI('getSessionOwner', { skipAirbrake: true });
          const owner = (await withTimeLimit(answer, OWNER_LIMIT_MS))?.current_user;
          if (!owner) return true;
          // After a refusal, another token means a new sign-in. That of an idle session may just be a renewed one.
          return ended === 'idle' ? owner.id === userID : owner.secure_authentication_token === token;
        } catch (error) {
          return getStatus(error) !== 401;
        }
      }

      async endSessionAtService() {
        await signOutAtService(() => this.rarezeAPI('logout', {}));
      }

      /** The practice stays on the sign-in page. */
      _copyCurrentPractice(): NonNullable<StorePayload>['data'] | undefined {
        const { selectors, getState } = this.store;
        const state = getState();
        const practice = selectors.getCurrentPractice(state);
        if (!practice) return undefined;
        const address = selectors.getAddress(state, practice.address?.id);
        return {
          practices: [practice],
          addresses: address ? [address] : [],
          verbiages: selectors.getPracticeVerbiages(state),
          preferences: selectors.getPracticePreferences(state),
          custom_verbiages: selectors.getCurrentPracticeCustomVerbiages(state),
          session: { currentPracticeID: practice.id },
        };
      }

      async _showFirstPage(showsProviderLogin: boolean) {
        const { navigationService } = this;
        this.toggleSideBar(false, true);
        this.toggleSideMenu(false, true);
        const initial: RouteRequest = navigationService.getInitialRoute();
        const route: RouteTarget & Partial<Pick<RouteInfo, 'id'>> = {
          ...navigationService.decomposeRoute(initial),
          // Not the page that may still be sliding out: its fields hold what the last person typed.
          id: `${navigationService.getRouteInfo(initial)?.id}/${now()}`,
          reset: true,
          // Without a look for a session that could be resumed: there is none.
          force: true,
          unasked: true,
        };
        if (showsProviderLogin) route.urlParams = { role: 'provider' };
        console.log('AUTO-LOGOUT: navigate to', { flow: route.flow, page: route.page });
        await this.navigateTo(route);
      }

      /** Signs out at the practice's own identity provider, too, if the person signed in there. */
      async handleLogoutByLoginType(): Promise<{ addRoleProviderUrlParam: boolean }> {
        let addRoleProviderUrlParam = false;
        try {
          await storage.removeItem(LAST_LOGIN_TYPE, 'session');
          const { selectors, getState } = this.store;
          const provider = getAzadb2cProvider(selectors.getCurrentPractice(getState()));
          if (this.getState('lastLoginType') === AZADB2C_LOGIN_TYPE) this.setState({ azadb2cLogout: true });
          else addRoleProviderUrlParam = provider !== undefined;
        } catch (error) {
          console.error('Error checking if azadb2c logout should be done ', messageOf(error));
        }
        return { addRoleProviderUrlParam };
      }

      async clearUserSession() {
        const { store } = this;
        const { dispatch, actions, selectors } = store;
        // A guest, whose session ends with their visit, has yet to read why it did.
        if (!isGuest({ selectors, store })) {
          this.closeAllSystemAlerts();
          this.popToast(this.getToasts());
        }
        this.navigationService.forgetWay();
        this.currentUserID = 0;
        this.currentPracticeHandleKey = null;
        this.currentPracticeID = null;
        await dispatch(actions.resetData());
        await dispatch(actions.updateUIIntentParams({}));
        await dispatch(actions.updateUIIsLocationSelected(false));
      }

      clearLocalStorage() {
        return clearSessionNotes();
      }

      /** The next person isn't asked for a fingerprint without having touched anything. */
      disableAutoLogin() {
        const { dispatch, actions } = this.store;
        dispatch(actions.setUIAutoLoginDisabled(true));
      }
    },
);
