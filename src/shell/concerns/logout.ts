import { AZADB2C_LOGIN_TYPE, getAzadb2cProvider, updateAuthParams } from '../../app';
import type { RouteRequest } from '../../navigation';
import { clearPendingUnloadTasks, restartPage, storage } from '../../platform';
import type { StorePayload } from '../../store';
import { now } from '../../utils';
import type { Logout } from '../application-types';
import { concernFactory } from '../concern';
import { LANGUAGE_CONFIRMED } from './language-choice';
import { LAST_LOGIN_TYPE } from './login';
import { SAVED_SESSION, UNSAVED_FILTER_VIEW } from './login-response';

type LogoutOptions = NonNullable<Parameters<Logout['logout']>[0]>;

/** Set while the service hasn't heard of a sign-out: its cookie would still let the last person in. */
const SIGN_OUT_OWED = '_rarezeSignOutOwed';
/** How long a person looks at the frozen page while the service doesn't answer. */
const SIGN_OUT_LIMIT_MS = 4000;

/** Ends a session, and leaves nothing of it on the device. */
export const SignOut = concernFactory<Logout>(
  'SignOut',
  ({ Parent }) =>
    class SignOut extends Parent {
      endedSessions = 0;
      declare _runningLogout?: Promise<void>;

      /** Rejects when the service could not be told; the device has forgotten the session all the same. */
      logout(options: LogoutOptions = {}): Promise<void> {
        this._runningLogout ??= this._logout(options).finally(() => {
          this._runningLogout = undefined;
        });
        return this._runningLogout;
      }

      async _logout({ loadPractice = true, navigate = true }: LogoutOptions) {
        const practice = this._copyCurrentPractice();
        const practiceHandle = this.getCurrentPracticeHandle();
        const { store } = this;
        this.endedSessions += 1;
        store.freeze();
        let failure: unknown;
        let showsProviderLogin = false;
        try {
          this.cancelSessionTimers();
          failure = await this._tellService();
          this.setStatePassive({ defaultRoute: null });
          await this.clearUserSession();
          const { actions, multiDispatch } = store;
          multiDispatch([
            actions.resetUIAuthParams(),
            actions.resetUIDrawers(),
            actions.resetUIRedirectBack(),
            actions.resetUICurrentVisit(),
          ]);
          this.API.forgetUser();
          store.recordedActions = [];
          await this._forget(this.clearLocalStorage());
          await this._forget(updateAuthParams({ logoutTime: now() }));
          if (loadPractice && practice) await store.multiDispatchUpdate({ data: practice });
          else if (loadPractice && practiceHandle) this.loadPractice(practiceHandle);
          await this.updateLanguage();
          showsProviderLogin = (await this.handleLogoutByLoginType()).addRoleProviderUrlParam;
        } finally {
          store.unfreeze();
          // Also where nothing navigates, the last person's data has to leave the screen.
          await store.dispatch(store.actions.updateUIForceFullUpdateCounter(now()));
        }
        if (navigate) await this._showFirstPage(showsProviderLogin);
        if (failure) throw failure;
      }

      /** A step that fails must not keep the others from their work. */
      async _forget(step: Promise<unknown>) {
        await step.catch((error) => console.error('A part of the session could not be cleared: ', error));
      }

      /** Answers what went wrong. */
      async _tellService(): Promise<unknown> {
        console.log('AUTO-LOGOUT: logout endpoint call');
        await this._forget(storage.setItem(SIGN_OUT_OWED, 'true'));
        try {
          await this._signOutAtService();
          console.log('AUTO-LOGOUT: logout endpoint success');
          return undefined;
        } catch (error) {
          console.log('AUTO-LOGOUT: logout endpoint error', error);
          return error ?? new Error('The sign-out failed.');
        }
      }

      async _signOutAtService() {
        let timer: ReturnType<typeof setTimeout> | undefined;
        const limit = new Promise((_, reject) => {
          const error = new Error('The service did not answer to the sign-out.');
          timer = setTimeout(() => reject(error), SIGN_OUT_LIMIT_MS);
        });
        const call = Promise.resolve(this.rarezeAPI('logout', {}));
        await Promise.race([call, limit]).finally(() => clearTimeout(timer));
        await this.forgiveOwedSignOut();
      }

      /** Before anybody is let in by the cookie: rejects while the last sign-out can't be told. */
      async payOwedSignOut() {
        if ((await storage.getItem(SIGN_OUT_OWED)) === 'true') await this._signOutAtService();
      }

      /** The service knows, or its cookie is another session's now. */
      async forgiveOwedSignOut() {
        await this._forget(storage.removeItem(SIGN_OUT_OWED));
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
        navigationService.resetHistory();
        const initial: RouteRequest = navigationService.getInitialRoute();
        const route = { ...navigationService.decomposeRoute(initial), reset: true };
        if (showsProviderLogin) route.urlParams = { role: 'provider' };
        console.log('AUTO-LOGOUT: navigate to', { flow: route.flow, page: route.page });
        await this.navigateTo(route);
        if (this.isMobilePlatform) return;
        clearPendingUnloadTasks();
        restartPage();
      }

      /** Whoever signed in at the practice's own provider is signed out there, too. */
      async handleLogoutByLoginType(): Promise<{ addRoleProviderUrlParam: boolean }> {
        let addRoleProviderUrlParam = false;
        try {
          await storage.removeItem(LAST_LOGIN_TYPE, 'session');
          const { selectors, getState } = this.store;
          const provider = getAzadb2cProvider(selectors.getCurrentPractice(getState()));
          if (this.getState('lastLoginType') === AZADB2C_LOGIN_TYPE) this.setState({ azadb2cLogout: true });
          else addRoleProviderUrlParam = provider !== undefined;
        } catch (error) {
          console.error('Error checking if azadb2c logout should be done ', (error as Error).message);
        }
        return { addRoleProviderUrlParam };
      }

      async clearUserSession() {
        this.currentUserID = 0;
        this.currentPracticeHandleKey = null;
        this.currentPracticeID = null;
        const { dispatch, actions } = this.store;
        await dispatch(actions.resetData());
        await dispatch(actions.updateUIIntentParams({}));
        await dispatch(actions.updateUIIsLocationSelected(false));
      }

      async clearLocalStorage() {
        const keys = [SAVED_SESSION, LANGUAGE_CONFIRMED, '_rarezeTestModeHidden', UNSAVED_FILTER_VIEW];
        for (const key of keys) await storage.removeItem(key, 'session');
      }

      /** The next person isn't asked for a fingerprint without having touched anything. */
      disableAutoLogin() {
        const { dispatch, actions } = this.store;
        dispatch(actions.setUIAutoLoginDisabled(true));
      }
    },
);
