/*
 * Answers what connection the device has and tells listeners when that changes. Both ways read the
 * browser through `readState`, but a state put in by `setNetwork` wins in `getState` and goes
 * straight to the listeners.
 */
import { createSignal, listen } from './signal';
import { testDevice } from './test-device';
import { getWindow } from './window';

export interface NetworkState {
  isConnected: boolean;
  /** Desktop browsers don't tell more than "unknown". */
  type: 'wifi' | 'cellular' | 'ethernet' | 'other' | 'unknown' | 'none';
}

export interface Network {
  getState(): NetworkState;
  /** Answers the function that ends the listening. */
  onChange(listener: (state: NetworkState) => void): () => void;
}

export const network: Network = {
  getState: () => testDevice.network ?? readState(),
  onChange: (listener) => changes.add(listener),
};

/** For tests: the device moved to another network. */
export function setNetwork(state: NetworkState): void {
  // Stored before the emit, so a listener that calls `getState` already gets the new state.
  testDevice.network = state;
  changes.emit(state);
}

type Connection = EventTarget & { type?: string };
const getConnection = () => (getWindow()?.navigator as { connection?: Connection } | undefined)?.connection;

const changes = createSignal<NetworkState>((emit) => {
  let last = JSON.stringify(readState());
  const report = () => {
    const state = readState();
    // One change can raise both events; the second finds the same text and stays silent.
    if (JSON.stringify(state) === last) return;
    last = JSON.stringify(state);
    emit(state);
  };
  const stops = [listen(getWindow(), 'online offline', report), listen(getConnection(), 'change', report)];
  return () => {
    for (const stop of stops) stop();
  };
});

function readState(): NetworkState {
  // Compared with `false`, so without a window the answer is connected and "unknown".
  if (getWindow()?.navigator.onLine === false) return { isConnected: false, type: 'none' };
  const type = getConnection()?.type ?? 'unknown';
  // A type outside this list, such as "bluetooth", becomes "other".
  const known = ['wifi', 'cellular', 'ethernet', 'unknown'].includes(type);
  return { isConnected: true, type: known ? (type as NetworkState['type']) : 'other' };
}
