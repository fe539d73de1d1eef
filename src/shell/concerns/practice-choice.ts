import type { PracticeResponse } from '@/api';
import { langTerm, type TermKey } from '@/language';
import { isDebugMode } from '@/platform';
import { dataHelpers, type ID, isPatientOrAttendeeUser, type Practice } from '@/store';
import { get, newestOnly } from '@/utils';
import type { PracticeChange, PracticeChangeOptions, Practices } from '../application-types';
import { concernFactory } from '../concern';

/** Loads the practice that the application works for, and sets it wherever it matters. */
export const PracticeChoice = concernFactory<Practices>(
  'PracticeChoice',
  ({ Parent }) =>
    class PracticeChoice extends Parent {
      declare _previousPracticeHandle?: string;
      /** A late answer must not undo a newer choice. */
      readonly _askForPractice = newestOnly();

      getCurrentPracticeHandle(): string | undefined {
        return (
          this.state.practiceHandle ||
          dataHelpers.getPracticeHandleFromBranding(this.theme.getThemeProperties()) ||
          this._previousPracticeHandle
        );
      }

      async loadPractice(practiceHandle: string | undefined, showToasts = false) {
        if (this._isChosenShown() && this._keyOf(practiceHandle) === this.currentPracticeHandleKey) {
          // The answer for another one may be on its way.
          this._askForPractice();
          return;
        }
        const tell = (type: 'success' | 'error', term: TermKey) =>
          this.pushToast({ type, message: langTerm(term, { practiceHandle }), outlastsPages: true });
        try {
          if (!(await this._enterPractice({ practiceHandle }))) return;
          // Back would lead to a page of the other practice.
          if (this.currentUserID) this.navigationService.forgetWay();
          if (showToasts && isDebugMode()) tell('success', 'successfully_set_practice_to');
        } catch {
          if (showToasts) tell('error', 'error_attempting_set_practice_to');
        }
      }

      async changePractice(
        practice: Pick<Practice, 'id' | 'handle'> | undefined,
        { showToast = false, hasLeft }: PracticeChangeOptions = { showToast: true },
        callback?: (error?: unknown) => void,
      ): Promise<PracticeChange> {
        const { selectors, getState } = this.store;
        const isThere = this._isChosenShown() && practice?.id === selectors.getCurrentPracticeID(getState());
        if (!practice || isThere) return 'done';
        if (!(await this.mayLeave())) return 'unwanted';
        const tell = (type: 'success' | 'error', term: TermKey) => {
          const known = selectors.getPractice(getState(), practice.id);
          const message = langTerm(term, { practiceHandle: known?.name ?? practice.handle });
          if (showToast) this.pushToast({ type, message });
        };
        try {
          if (!(await this._enterPractice({ practiceID: practice.id }, hasLeft))) return 'unwanted';
          tell('success', 'successfully_set_practice_to');
          callback?.();
          return 'done';
        } catch (error) {
          tell('error', 'error_attempting_set_practice_to');
          callback?.(error);
          return 'failed';
        }
      }

      /**
       * The one way into a practice, before and after the sign-in. False, without a change, when the person
       * has gone on to something else meanwhile.
       */
      async _enterPractice(
        wanted: { practiceID: ID } | { practiceHandle: string | undefined },
        hasLeft?: () => boolean,
      ): Promise<boolean> {
        const { signIn, selectors, getState, multiDispatchUpdate } = this.store;
        const getUser = () => selectors.getMasterUser(getState());
        const user = getUser();
        // Not the selector's answer, which can be the practice of the child for whom a parent acts.
        const before = getState().data.session.currentPracticeID;
        const isInCall = () => Boolean(this.state.laterParts) && this.isInCall();
        const wasInCall = isInCall();
        const isNewest = this._askForPractice();
        const isWanted = () => isNewest() && !signIn.hasEnded && getUser()?.id === user?.id;
        // A call that the person has entered since goes on.
        const hasGoneOn = () => !isWanted() || hasLeft?.() === true || (!wasInCall && isInCall());
        const isReady = this.isAppReady();
        const read = () => this.rarezeAPI('getPractice', { ...wanted, skipAirbrake: !isReady });
        const response = await (isReady ? read() : this.askUntilAnswered(read));
        if (hasGoneOn()) return false;
        const id = response?.practice?.id;
        const belongs = Boolean(id && user?.practice_ids?.includes(id));
        // Staff would find an empty waiting room there, while their patients wait.
        if (user && !belongs && !isPatientOrAttendeeUser(user)) throw new Error('They do not work there.');
        // Its headers are set at once, and the next request needs no more of it.
        const set = this.setPractice(response);
        try {
          // A patient who is new to the practice joins it only by agreeing to its terms.
          if (user && id && belongs) {
            const userData = { last_practice_id: id };
            await this.rarezeAPI('updateUser', { user, userData, requiresResponse: false });
          }
          if (user) await this.reloadUser(hasGoneOn);
          await set;
          return isWanted();
        } catch (error) {
          if (isWanted()) await multiDispatchUpdate({ data: { session: { currentPracticeID: before } } });
          if (hasGoneOn()) return false;
          throw error;
        }
      }

      /** False while a parent acts for a child of another practice than the chosen one. */
      _isChosenShown() {
        const state = this.store.getState();
        const { currentPracticeID } = state.data.session;
        return !currentPracticeID || currentPracticeID === this.store.selectors.getCurrentPracticeID(state);
      }

      _keyOf(handle: string | null | undefined) {
        return `${this.getEnvironment()}:${handle}`;
      }

      /** The service answers for the practice that a request names. */
      _workFor({ id, handle }: Practice) {
        this.currentPracticeHandleKey = this._keyOf(handle);
        this.API.rarezeAPI.setPractice(id);
        this.setStatePassive({ practiceHandle: handle ?? undefined });
      }

      async setPractice(response: PracticeResponse | undefined) {
        const { practice, data } = response ?? {};
        if (!practice) return;
        this._workFor(practice);
        const solution = data?.preferences?.find(({ name }) => name === 'video_solution')?.value;
        const videoSessionProvider = String(get(solution, 'video_provider', '')).toLowerCase();
        await this.store.multiDispatchUpdate({
          data: {
            ...data,
            session: { currentPracticeID: practice.id, visit: { video: { videoSessionProvider } } },
          },
        });
        await this.onPracticeChange();
      }

      /** Applies a practice's branding once, however often the store tells of it. */
      async onPracticeChange(): Promise<unknown> {
        const practice = this.store.selectors.getCurrentPractice(this.store.getState());
        // A person may have brought along another one than the application began with.
        if (practice) this._workFor(practice);
        const newPracticeID = practice?.id;
        const oldPracticeID = this.currentPracticeID;
        // An application of one practice's own keeps its logo without a signed-in user.
        const keepsLogo = this.props.practiceHandle && !newPracticeID;
        if (keepsLogo || newPracticeID === (oldPracticeID ?? undefined)) return this._brandingUpdatePromise;
        const change = { newPracticeID, oldPracticeID };
        if ((await this.props.onPracticeChange?.(change)) === false) return this._brandingUpdatePromise;
        this.currentPracticeID = newPracticeID;
        this.updateFavIcon(practice?.branding ?? {});
        const logo = practice?.branding?.['logo'];
        this.setStatePassive({ practiceTheme: logo ? { logo, LOGO: logo } : {} });
        await this.updateBranding(this.props.theme, true);
        if (this.needUpdateBinary()) await this.navigateTo({ flow: 'updateBinary', unasked: true });
        return undefined;
      }
    },
);
