import { mergeResponseData, type NormalizedResponse, type RecordTables } from '@/api';
import type { ComponentBase } from '@/framework';
import { links, storage } from '@/platform';
import {
  type DataStore,
  handleTZUpdateForUser,
  isAdminUser,
  isAdvocateUser,
  isOwnerUser,
  isPatientUser,
  isVisitManagerUser,
  type PersonalFilterView,
  type Practice,
  type Selectors,
  type StorePayload,
  type StoreState,
  type User,
  type Visit,
} from '@/store';
import { extend, noe } from '@/utils';
import type { LoginOptions } from '../application-types';

export const SAVED_SESSION = '_rarezeSession';
export const SESSION_SCOPES = '_rarezeSessionScopes';
/** A waiting-room filter that was not given a name. */
export const UNSAVED_FILTER_VIEW = '_rarezeEphemeralPersonalFilterView_waiting_room';

export interface LoginResponseOptions extends Pick<LoginOptions, 'start' | 'keepsLink' | 'isWanted'> {
  /** Told of a visit that the person is in and that could not be read. They are signed in all the same. */
  onUnreadVisit?(visitID: number, error: unknown): void;
  /** Awaited before what the application holds goes. Rejects to keep it. */
  onReset?(): Promise<void>;
}

/** What a sign-in, a registration or a reading of the user is answered with. */
export type LoginResponse = Partial<NormalizedResponse> & {
  currentUser?: User;
  current_user?: User;
  user?: User;
};

/** Whom the answer lets in: each kind of answer has its own name for them. */
export const findUser = ({ currentUser, current_user, user }: LoginResponse) =>
  currentUser ?? current_user ?? user;

/** The component that signs in. */
export interface SignInWorker extends Pick<ComponentBase, 'rarezeAPI' | 'getStore' | 'loadVisitIntoSession'> {
  readonly store: DataStore;
}

type Session = StoreState['data']['session'];
type SessionChanges = Partial<Session> & Record<string, unknown>;

/** Members of a link's parameters that serve one sign-in. */
const ONE_TIME = ['invitationToken', 'email', 'resetPasswordToken', 'src', 'practice'];

/**
 * Reads all that the first page needs and writes it into the store at once. Answers false, and writes
 * nothing, when the sign-in has ended meanwhile or is no longer wanted.
 */
export async function loginResponseHandler(
  this: SignInWorker,
  response: LoginResponse,
  options: LoginResponseOptions = {},
): Promise<boolean> {
  const { store } = this;
  const { actions, selectors, dispatch, getState, signIn } = store;
  const user = findUser(response);
  if (!user) throw new Error('The answer to the sign-in names no user');
  if (user.timezone) handleTZUpdateForUser(user.timezone);

  const { start = 'anew', isWanted, onReset, onUnreadVisit } = options;
  const heldID = selectors.getMasterUserID(getState());
  const goesOn = ['resumed', 'translated'].includes(start) && (!heldID || heldID === user.id);
  const { data, visit } = await readSession.call(this, response, user, { start, goesOn, onUnreadVisit });
  if (!goesOn) await onReset?.();
  if (signIn.hasEnded || isWanted?.() === false) return false;
  // The address of a desk would open the link again at each reload, such as a visit that they have left since.
  links.forgetURL();

  // In one turn, so that no page sees the half of it.
  if (!goesOn) dispatch(actions.resetData());
  await store.multiDispatchUpdate({ data });

  const current = visit ?? selectors.getCurrentVisit(getState());
  if (current) {
    await this.loadVisitIntoSession(current, { keepsUser: true }).catch((error: unknown) =>
      onUnreadVisit?.(current.id, error),
    );
  }
  const isStillIn = selectors.getMasterUserID(getState()) === user.id;
  if (!options.keepsLink && isStillIn) dropOneTimeParams(store);
  await store.finalizeDispatch();
  return true;
}

interface ReadingOptions extends Pick<LoginResponseOptions, 'start' | 'onUnreadVisit'> {
  /** What the application holds is this person's, and stays. */
  goesOn: boolean;
}

/** The session as it begins, with the records that it needs, and the visit that the person is in. */
async function readSession(
  this: SignInWorker,
  response: LoginResponse,
  user: User,
  { start, goesOn, onUnreadVisit }: ReadingOptions,
): Promise<{ data: NonNullable<StorePayload>['data']; visit: Visit | undefined }> {
  const { selectors, getState } = this.store;
  // A session that goes on keeps its practice, and the child for whom a parent acts.
  const isHeld = goesOn && Boolean(selectors.getMasterUserID(getState()));
  const isIncognito = (globalThis as { _rarezeIncognito?: boolean })._rarezeIncognito === true;
  const visitID = start !== 'moved' && !isIncognito && user.current_visit_id;
  // A visit that can't be read doesn't keep the person from signing in.
  const answer = visitID
    ? await readCurrentVisit.call(this, user, visitID).catch((error: unknown) => {
        onUnreadVisit?.(visitID, error);
      })
    : undefined;
  const tables: (RecordTables | undefined)[] = [response.data, answer?.data];

  const session: SessionChanges = { masterUserID: user.id, currentUserAuthData: null };
  const isSettled = isHeld || start === 'moved';
  const held = getState().data.session.currentPracticeID;
  // The account names the practice to which they went over last, perhaps on another device.
  const here = isSettled ? held : findOwnPractice(user, answer?.visit);
  const practiceID = here ?? firstPracticeOf(user);
  const currentUserID = (start === 'moved' && findChosenChild(getState(), selectors, response)) || user.id;
  if (!isHeld) Object.assign(session, { currentUserID, currentPracticeID: practiceID ?? null });
  const known = goesOn && start === 'resumed' ? selectors.getPractices(getState()) : [];
  tables.push(await readPractices.call(this, user, practiceID, response.data?.users, known));
  if (start === 'resumed') {
    const saved = await restoreSavedSession.call(this, practiceID, user.id);
    tables.push(...saved.tables);
    extend(true, session, saved.session);
  }
  if (user.role === 'patient') {
    // The patient's home reads them anew.
    const coming = await Promise.resolve(this.rarezeAPI('getScheduledVisitsForPatients', {})).catch(
      (error: unknown) => void console.warn('The scheduled visits could not be read: ', error),
    );
    tables.push(coming?.data);
  }
  // Their roles are those that they have there.
  const primary_practice_id = session.currentPracticeID ?? practiceID;
  if (primary_practice_id) tables.push({ users: [{ id: user.id, primary_practice_id }] });
  session.sessionScopes = await keepScopes(user.id, response.meta?.['scopes'] as string[] | undefined);
  Object.assign(session, { currentlySelectedVisitID: null, currentlySelectedPatientID: null });

  const merged = mergeResponseData(...tables) ?? {};
  const personal_filter_views = [...(merged.personal_filter_views ?? []), ...(await readUnsavedView(user))];
  const data = { ...merged, personal_filter_views, session } as NonNullable<StorePayload>['data'];
  return { data, visit: answer?.visit };
}

/** The child whose account the person has chosen, where that one can be a patient of the practice just entered. */
function findChosenChild(state: StoreState, selectors: Selectors, { data }: LoginResponse) {
  const { currentUserID, currentPracticeID, actsForVisit } = state.data.session;
  const isPatientHere = !actsForVisit && selectors.getCurrentPracticeID(state) === currentPracticeID;
  return isPatientHere ? data?.users?.find(({ id }) => id === currentUserID)?.id : undefined;
}

/** An administrator belongs to none. */
const firstPracticeOf = (user: User) =>
  user.primary_practice_id ?? (isAdminUser(user) ? undefined : user.practice_ids?.[0]);

/** The visit's practice, if it is one of the person's. */
export const findOwnPractice = (user: User | undefined, visit: Visit | undefined) =>
  user?.practice_ids?.find((id) => id === visit?.practice_id);

/** The person's practices, those that the first answer leaves out included. */
async function readPractices(
  this: SignInWorker,
  user: User,
  practiceID: number | null | undefined,
  family: readonly User[] = [],
  known: readonly Practice[],
): Promise<RecordTables | undefined> {
  const wanted = isAdminUser(user)
    ? []
    : isPatientUser(user)
      ? [practiceID, ...[user, ...family].flatMap((person) => person.practice_ids ?? [])]
      : [practiceID];
  const missing = (held: readonly { id: number }[]) => (id: number | null | undefined) =>
    Boolean(id) && !held.some((practice) => String(practice.id) === String(id));
  const ids = [...new Set(wanted)].filter(missing(known)) as number[];
  const first = ids.length > 0 ? await this.rarezeAPI('getPracticesBulk', { practiceIDs: ids }) : undefined;
  // The front desk says for each new patient at which of its practices.
  const offered = isAdvocateUser(user) ? (user.practice_ids ?? []) : [];
  const held = [...known, ...(first?.data.practices ?? [])];
  const rest = [...new Set([...ids, ...offered])].filter(missing(held));
  if (rest.length === 0) return first?.data;
  const second = await this.rarezeAPI('getPracticesBulk', { practiceIDs: rest, lite: true, paginate: false });
  // The later answer's waiting room replaces the earlier one's: it must be that of the practice entered.
  return mergeResponseData(second?.data, first?.data);
}

/** A patient who signs in for a visit that was only written down has arrived. */
async function readCurrentVisit(this: SignInWorker, user: User, visitID: number) {
  const answer = await this.rarezeAPI('getVisit', { visitID });
  const { kind, patient_status } = answer?.visit ?? {};
  if (isPatientUser(user) && kind === 'quick_entry' && !patient_status) {
    await this.rarezeAPI('updateVisit', { visitID, patch: { patient_status: 'arrived' } });
  }
  return answer;
}

interface SavedSession {
  session: SessionChanges;
  tables: (RecordTables | undefined)[];
}

/** The session as the same person left it for the web UI, with the records that it names. Never rejects. */
export async function restoreSavedSession(
  this: SignInWorker,
  practiceID: number | null | undefined,
  userID: number | null | undefined,
): Promise<SavedSession> {
  const restored: SavedSession = { session: {}, tables: [] };
  try {
    const held = await storage.getValue<Session & { isLocationSelected?: boolean }>(SAVED_SESSION, 'window');
    // For one way back: later the person may have gone over to another patient.
    await storage.removeItem(SAVED_SESSION, 'window');
    if (!held || (userID && userID !== (held.masterUserID ?? held.currentUserID))) return restored;
    const { isLocationSelected = false, ...saved } = held;
    this.store.dispatch(this.store.actions.updateUIIsLocationSelected(isLocationSelected));
    restored.session = saved as SessionChanges;
    const { currentVisitTypeID: visitTypeID, currentlySelectedVisitID: visitID } = saved;
    const currentPracticeID = saved.currentPracticeID ?? practiceID;
    if (currentPracticeID !== practiceID)
      restored.tables.push((await this.rarezeAPI('getPractice', { practiceID: currentPracticeID }))?.data);
    if (visitTypeID) {
      const props = { practiceID: currentPracticeID, visitTypeID };
      restored.tables.push((await this.rarezeAPI('getVisitType', props))?.data);
    }
    if (visitID) restored.tables.push((await this.rarezeAPI('getVisit', { visitID }))?.data);
  } catch (error) {
    console.warn('The saved session could not be taken up whole: ', error);
  }
  return restored;
}

/** What a session is limited to is told at the sign-in alone, and holds until its end. */
async function keepScopes(userID: number, told: string[] | undefined): Promise<string[]> {
  if (told) {
    const kept = told.length > 0 ? storage.setValue(SESSION_SCOPES, { userID, told }, 'session') : undefined;
    await (kept ?? storage.removeItem(SESSION_SCOPES, 'session')).catch(() => undefined);
    return told;
  }
  const kept = await storage
    .getValue<{ userID: number; told: string[] }>(SESSION_SCOPES, 'session')
    .catch(() => undefined);
  return kept?.userID === userID ? kept.told : [];
}

/** Only those who see everybody's visits may filter by provider. */
async function readUnsavedView(user: User): Promise<PersonalFilterView[]> {
  const view = await storage
    .getValue<PersonalFilterView>(UNSAVED_FILTER_VIEW, 'session')
    .catch(() => undefined);
  if (!view) return [];
  if (isOwnerUser(user) || isVisitManagerUser(user)) return [view];
  return [{ ...view, data: { ...view.data, provider_ids: [] } } as PersonalFilterView];
}

function dropOneTimeParams({ actions, dispatch, getState }: DataStore): void {
  const { intentParams } = getState().ui;
  const { src } = intentParams;
  if (src) dispatch(actions.setSessionSrc(String(src)));
  if (ONE_TIME.every((name) => noe(intentParams[name]))) return;
  const kept = Object.entries(intentParams).filter(([name]) => !ONE_TIME.includes(name));
  dispatch(actions.updateUIIntentParams(Object.fromEntries(kept)));
}
