import type { DataStore, StoreContext } from './data-store';
import type { StoreActions, StorePayload } from './state';

type Data = NonNullable<NonNullable<StorePayload>['data']>;
type Session = NonNullable<Data['session']>;
type Visit = NonNullable<Session['visit']>;

/** Who and what a person works with. A value replaces the one before, and null empties a part. */
export type SessionChanges = Session;

/** The part of the session that any code may write: the call's devices and people, and the channels. */
type SessionDetails = Pick<Session, 'notificationChannels' | 'deviceInstanceID'> & {
  visit?: Pick<Visit, 'video' | 'connections' | 'lobby'>;
};
type DetailName = 'NotificationChannels' | 'DeviceInstanceID' | `Visit${'Video' | 'Connections' | 'Lobby'}`;

type Operation = 'set' | 'update' | 'reset';
type SessionAction = Extract<keyof StoreActions, `${Operation}${'Session' | 'Data'}${string}`>;
type DetailAction = Extract<SessionAction, `${Operation}Session${DetailName}${string}`>;

type ScreenActions = Omit<StoreActions, Exclude<SessionAction, DetailAction>>;

/** Any part of the state but who and what the person works with. */
interface ScreenPayload {
  ui?: NonNullable<StorePayload>['ui'];
  data?: (Omit<Data, 'session'> & { session?: SessionDetails }) | null;
}

interface ScreenDoors {
  actions: ScreenActions;
  multiDispatch(
    payload:
      | (Parameters<DataStore['multiDispatch']>[0] & readonly unknown[])
      | { reset?: ScreenPayload; set?: ScreenPayload; update?: ScreenPayload },
  ): ReturnType<DataStore['multiDispatch']>;
  multiDispatchUpdate(tree: ScreenPayload): ReturnType<DataStore['multiDispatchUpdate']>;
  multiDispatchSet(tree: ScreenPayload): ReturnType<DataStore['multiDispatchSet']>;
  multiDispatchReset(tree: ScreenPayload): ReturnType<DataStore['multiDispatchReset']>;
}

/** What an operation on the store is given. */
export interface ScreenContext extends Omit<StoreContext, keyof ScreenDoors | 'store'>, ScreenDoors {
  store: Store;
}

/**
 * The store as screens have it. They change who and what a person works with by `enterSession` alone, which knows
 * whether the person is still there.
 */
export interface Store
  extends Omit<DataStore, keyof ScreenDoors | 'storeOperation' | 'resetState' | 'endSignIn'>,
    ScreenDoors {
  storeOperation<R, Extra extends object = object>(
    operation: (this: Store, context: Omit<ScreenContext, keyof Extra> & Extra) => R,
    extra?: Extra,
  ): R;
}
