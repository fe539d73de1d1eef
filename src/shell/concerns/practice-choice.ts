import type { PracticeResponse } from '@/api';
import { langTerm, type TermKey } from '@/language';
import { isDebugMode } from '@/platform';
import { dataHelpers, type Practice, type User } from '@/store';
import { get, newestOnly } from '@/utils';
import type { PracticeChange, PracticeChangeOptions, Practices } from '../application-types';
import { concernFactory } from '../concern';

/** Loads the practice that the application works for, and sets it wherever it matters. */
export const PracticeChoice = concernFactory<Practices>(
  'PracticeChoice',
  ({ Parent }) =>
    class PracticeChoice extends Parent {
      declare _previousPracticeHandle?: string;
      /** The handle in a link that was opened before the sign-in. */
      declare _linkedPractice?: string;
      /** A late answer must not undo a newer choice. */
      readonly _askForPractice = newestOnly();

      getCurrentPracticeHandle(): string | undefined {
        return (
          this.state.practiceHandle ||
          dataHelpers.getPracticeHandleFromBranding(this.theme.getThemeProperties()) ||
          this._previousPracticeHandle
        );
      }

      async loadPractice(handle: string | undefined, showToasts = false) {
        const tell = (type: 'success' | 'error', term: TermKey) => {
          if (showToasts && isDebugMode())
            this.pushToast({ type, message: langTerm(term, { practiceHandle: handle }) });
        };
        try {
          await this.readPractice(handle);
          tell('success', 'successfully_set_practice_to');
        } catch {
          tell('error', 'error_attempting_set_practice_to');
        }
      }

      async readPractice(practiceHandle: string | undefined) {
        const isNewest = this._askForPractice();
        if (this._keyOf(practiceHandle) === this.currentPracticeHandleKey) return;
        // The start repeats this while the service is down, and one report is enough.
        const skipAirbrake = !this.isAppReady();
        const response = await this.rarezeAPI('getPractice', { practiceHandle, skipAirbrake });
        // A person who has signed in meanwhile has a practice of their own.
        if (isNewest() && !this._getSignedIn()) await this.setPractice(response);
      }

      _getSignedIn(): User | undefined {
        return this.store.selectors.getMasterUser(this.store.getState());
      }

      /** Goes over to the practice that a link names, if the person belongs to it. Before the sign-in it is kept. */
      async openPractice(practiceHandle: string): Promise<void> {
        const user = this._getSignedIn();
        this._linkedPractice = user ? undefined : practiceHandle;
        if (!user) return this.loadPractice(practiceHandle);
        const { selectors, getState } = this.store;
        const known = selectors.getPractices(getState()).find(({ handle }) => handle === practiceHandle);
        const practice = known ?? (await this.rarezeAPI('getPractice', { practiceHandle }))?.practice;
        const isAnother = practice?.id !== selectors.getCurrentPracticeID(getState());
        if (!practice || !isAnother || !user.practice_ids?.includes(practice.id)) return;
        if ((await this.changePractice(practice)) === 'done') this.navigationService.forgetWay();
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

      async enterLinkedPractice(): Promise<void> {
        // A visit that is under way comes first.
        if (!this._linkedPractice || this._getSignedIn()?.current_visit_id) return;
        await this.openPractice(this._linkedPractice).catch((error) => this.showToastError(error));
      }

      /** One answer says for whom all screens and requests work: the practice in the session. */
      async changePractice(
        practice: Pick<Practice, 'id' | 'handle'> | undefined,
        { showToast = false, hasLeft }: PracticeChangeOptions = { showToast: true },
        callback?: (error?: unknown) => void,
      ): Promise<PracticeChange> {
        const { selectors, getState, multiDispatchUpdate } = this.store;
        const user = this._getSignedIn();
        const before = selectors.getCurrentPracticeID(getState());
        if (!practice || !user || practice.id === before) return 'done';
        if (!(await this.mayLeave())) return 'unwanted';
        const tell = (type: 'success' | 'error', term: TermKey) => {
          const known = selectors.getPractice(getState(), practice.id);
          const message = langTerm(term, { practiceHandle: known?.name ?? practice.handle });
          if (showToast) this.pushToast({ type, message });
        };
        const isInCall = () => Boolean(this.state.laterParts) && this.isInCall();
        const wasInCall = isInCall();
        // A call that the person has entered since goes on.
        const hasGoneOn = () => hasLeft?.() || (!wasInCall && isInCall());
        const isNewest = this._askForPractice();
        const { signIn } = this.store;
        const isWanted = () => isNewest() && !signIn.hasEnded;
        try {
          const response = await this.rarezeAPI('getPractice', { practiceID: practice.id });
          if (!isWanted() || hasGoneOn()) return 'unwanted';
          // Its headers are set at once, and the next request needs no more of it.
          const set = this.setPractice(response);
          await this.rarezeAPI('updateUser', {
            user,
            userData: { last_practice_id: practice.id },
            requiresResponse: false,
          });
          await this.reloadUser(hasGoneOn);
          await set;
          if (!isWanted() || selectors.getCurrentPracticeID(getState()) !== practice.id)
            throw new Error('The service keeps the person in their practice.');
          tell('success', 'successfully_set_practice_to');
          callback?.();
          return 'done';
        } catch (error) {
          if (!isWanted()) return 'unwanted';
          await multiDispatchUpdate({ data: { session: { currentPracticeID: before } } });
          tell('error', 'error_attempting_set_practice_to');
          callback?.(error);
          return hasGoneOn() ? 'unwanted' : 'failed';
        }
      }

      /** Applies a practice's branding once, however often the store tells of it. */
      async onPracticeChange(): Promise<unknown> {
        const practice = this.store.selectors.getCurrentPractice(this.store.getState());
        // A person may have brought along another one than the application began with.
        if (practice) this._workFor(practice);
        const newPracticeID = practice?.id;
        const oldPracticeID = this.currentPracticeID;
        // An application of one practice's own keeps that one's logo while nobody is signed in.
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
