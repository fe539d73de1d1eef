import { getStatus } from '@/api';
import { followRedirects, type ToastType } from '@/framework';
import { langTermExists } from '@/language';
import type { RouteTarget } from '@/navigation';
import { links } from '@/platform';
import type { IntentParams } from '@/store';
import { parseURIParts, type URIParts } from '@/utils';
import type { IntentURIs } from '../application-types';
import { concernFactory } from '../concern';
import { SESSION_ENDED } from '../session-end';
import { isGoLink, toServiceAddress } from '../web-ui';
import { findTarget, type LinkTarget } from './link-target';

interface IntentParts extends URIParts {
  command: string;
}

/** What the root component offers for going over to the web UI. */
interface MainApp {
  switchToNuv?(path: string, params?: object): unknown;
}

interface RemoteConsole {
  connect(host: string, port?: number): unknown;
}

interface Globals {
  mainApp?: MainApp;
  rarezeRemoteConsole?: RemoteConsole;
}

const globals = globalThis as Globals;

/** The first of these parameters that has a value. */
const pick = (params: IntentParams, ...names: string[]) =>
  names.map((name) => params[name]).find((value) => value != null && value !== '') as string | undefined;

const TOKENS = ['secureAuthenticationToken', 'secure_authentication_token'];
const RESET_TOKENS = ['resetPasswordToken', 'reset_password_token'];

/** Follows links into the application: those of its own scheme, the service's, and those of the web UI. */
export const IntentLinks = concernFactory<IntentURIs>(
  'IntentLinks',
  ({ Parent }) =>
    class IntentLinks extends Parent {
      declare _isWebUIReturn?: boolean;
      declare _leadingLink?: ReturnType<IntentURIs['getLeadingLink']>;

      takeWebUIReturn(): boolean {
        const isReturn = this._isWebUIReturn === true;
        this._isWebUIReturn = false;
        return isReturn;
      }

      getLeadingLink() {
        return this._leadingLink;
      }

      forgetLeadingLink(): void {
        this._leadingLink = undefined;
      }

      async handleIntentURI(uri: string | null | undefined) {
        if (!uri) return;
        this._isWebUIReturn = uri === this.props.webUIReturn;
        const isReload = !this.isAppReady() && links.isReload();
        this._leadingLink = this._isWebUIReturn ? 'webUI' : isReload ? undefined : 'outside';
        try {
          await this._followLink(uri);
        } catch (error) {
          console.log('ERROR processing Url', error);
          await this.navigateTo().catch((failure) => console.log('ERROR processing Url', failure));
        }
        if (this.isAppReady()) this.forgetLeadingLink();
      }

      gatherURIParts(uri: string): IntentParts {
        const parts = parseURIParts(uri, { convertParams: true });
        return { ...parts, command: String(parts.params['command'] || parts.hostname) };
      }

      async _followLink(uri: string) {
        const serviceHost = this.configManager.getConfig().rareze?.apiEndpoint;
        const isShort = this.isMobilePlatform && isGoLink(uri, serviceHost);
        const link = (isShort && (await followRedirects(uri))) || uri;
        const ownAddress = toServiceAddress(link, serviceHost);
        if (isShort && !ownAddress) return;
        const address = ownAddress?.href ?? link;
        const { pathname, command, params: all } = this.gatherURIParts(address);
        const { toast, ...params } = all;
        const target = findTarget({
          command,
          pathname,
          params,
          isServicePage: isShort || (!all['command'] && Boolean(ownAddress)),
          currentFlow: this.navigationService.getCurrentFlow(),
          currentToken: this.store.getState().ui.intentParams['token'],
        });
        const isOpen = await this._signInByLink(target, params).finally(() => {
          // Not before: a sign-out that makes way for another person takes all toasts away.
          if (toast) this.handleToastFromNUV(String(toast), this._isWebUIReturn);
        });
        if (!isOpen || target.to === 'nothing') return;
        if (target.to === 'webUI') {
          globals.mainApp?.switchToNuv?.(target.path, parseURIParts(address).params);
          return;
        }
        // The page that is shown reads these parameters, too.
        if (!(await this.mayLeave())) return;

        const { to, ...place } = target;
        const practice = pick(params, 'practice', 'practiceHandle') ?? pick(place, 'practice');
        Object.assign(params, place, { practice });
        // Tokens have done their work, and the store's actions are recorded.
        const kept = Object.entries(params).filter(([name]) => ![...TOKENS, ...RESET_TOKENS].includes(name));
        const { dispatch, actions } = this.store;
        await dispatch(actions.updateUIIntentParams(Object.fromEntries(kept)));
        switch (to) {
          case 'newPassword':
            return this._openPasswordReset(params);
          case 'debugging':
            await this._startDebugging(params);
            return this._openRoute({ flow: 'debug', page: 'DebugPage', ...params });
          case 'page':
            return this._openRoute(params);
          case 'practice':
            return this.loadPractice(practice, true);
          case 'unknown':
            throw new Error('Unknown command');
          case 'signIn':
            return undefined;
        }
      }

      /** Signs in by the link's token, if it has one. False when the earlier session goes on instead. */
      async _signInByLink({ to }: LinkTarget, params: IntentParams): Promise<boolean> {
        const token = pick(params, ...TOKENS);
        if (to === 'nothing' || to === 'webUI' || !token || token === this.API.rarezeAPI.getAuthToken())
          return true;
        const { dispatch, actions } = this.store;
        // The sign-in form may hold another person's entries, which would be remembered as this one's.
        void dispatch(actions.resetUIAuthParams());
        if (!params['nuv']) return this.authWithToken(token, { navigate: to === 'signIn' });
        const open = () => this.openSession({ sessionToken: token }, { start: 'resumed', wasOpen: true });
        // The link stands for a press in the web UI, such as Submit, which must not be dropped without a word.
        const response = await (this.isAppReady() ? open() : this.askUntilAnswered(open)).catch(
          async (error) => {
            if (getStatus(error) === 401) await this._forgetEndedSession();
            throw error;
          },
        );
        if (!response || response === 'locked') return false;
        this.updateLogoutTimeout(response.current_user?.timeout);
        return true;
      }

      /** The session ended while the web UI showed: what was noted for the way back holds the person's answers. */
      async _forgetEndedSession() {
        await this.clearLocalStorage();
        const message = this.langTerm('session_has_ended');
        this.pushToast({ id: SESSION_ENDED, type: 'warning', message, outlastsPages: true });
      }

      handleToastFromNUV(encoded: string, isOwn = false) {
        try {
          const bytes = Uint8Array.from(atob(encoded), (letter) => letter.charCodeAt(0));
          const {
            type = 'success',
            message,
            messageParams = {},
          } = JSON.parse(new TextDecoder().decode(bytes));
          if (typeof message !== 'string' || !langTermExists(message))
            throw new Error('There is no such text');
          this.pushToast({
            type: type as ToastType,
            // What a link from outside puts into a text would be taken for the application's own word.
            message: this.langTerm(message, isOwn ? messageParams : {}),
            outlastsPages: true,
          });
        } catch (error) {
          console.log(`Unable to display toast ${(error as Error).message}`);
        }
      }

      /** Answers whether the person agreed. */
      _ask(title: string, message: string): Promise<boolean> {
        return new Promise((resolve) => {
          const close = this.showConfirmModal({
            title,
            message,
            onConfirm: () => resolve(true),
            onDeny: () => resolve(false),
            onClose: () => resolve(false),
          });
          if (!close) resolve(false);
        });
      }

      async _startDebugging(params: IntentParams) {
        const { dispatch, actions } = this.store;
        await dispatch(actions.updateUIDebugEnabled(true));
        await this._switchEnvironment(params['environment']);
        await this._connectConsole(params);
      }

      async _switchEnvironment(name: unknown) {
        if (!name || name === this.getEnvironment()) return;
        const question = this.langTerm('switch_environment_question', { environment: String(name) });
        if (!(await this._ask(this.langTerm('debug'), question))) return;
        // The session's token is no business of another host.
        await this.logout({ navigate: false }).catch((error) => console.log(error));
        this.setEnvironment(String(name));
      }

      async _connectConsole({ rcip, rcport }: IntentParams) {
        const remote = globals.rarezeRemoteConsole;
        const host = String(rcip ?? '').trim();
        if (!host || !remote) return;
        const digits = Number.parseInt(String(rcport ?? '').replace(/[^\d.-]/g, ''), 10);
        const port = Number.isFinite(digits) ? digits : undefined;
        const address = port ? `${host}:${port}` : host;
        const question = this.langTerm('remote_console_question', { address });
        if (await this._ask(this.langTerm('remote_console'), question)) await remote.connect(host, port);
      }

      async _openRoute({ flow, page, force, practice }: IntentParams) {
        if (practice) await this.loadPractice(String(practice), true);
        if (flow || page) await this.loadPages(String(flow));
        const { navigationService } = this;
        const initial = navigationService.decomposeRoute(navigationService.getInitialRoute());
        const place = flow || page ? { flow: flow ?? initial?.flow, page } : initial;
        const target = { ...(place as RouteTarget), force: Boolean(force), fromLink: true };
        // A page that doesn't exist fails here, and not when the application shows its first one.
        navigationService.getRouteInfo(target);
        await this.navigateTo(target);
      }

      async _openPasswordReset(params: IntentParams) {
        // The address has lost its token: a reload would lead to a form that can't be sent.
        links.forgetURL();
        const resetPasswordToken = pick(params, ...RESET_TOKENS) ?? null;
        await this.store.multiDispatchUpdate({ data: { session: { resetPasswordToken } } });
        await this.navigateTo({ flow: 'setNewPassword', page: 'SetNewPasswordPage' });
      }
    },
);
