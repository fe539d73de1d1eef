import { createSignal, listen } from './signal';
import { getWindow } from './window';

export type AppStateName = 'active' | 'background';

export interface AppState {
  getState(): AppStateName;
  /** Answers the function that ends the listening. */
  onChange(listener: (state: AppStateName) => void): () => void;
}

export const appState: AppState = {
  getState: () => forced ?? readState(),
  onChange: (listener) => changes.add(listener),
};

let forced: AppStateName | undefined;

/** For tests: the person switches to another application or comes back. */
export function setAppState(state: AppStateName | undefined): void {
  forced = state;
  if (state) changes.emit(state);
}

const changes = createSignal<AppStateName>((emit) =>
  listen(getWindow()?.document, 'visibilitychange', () => emit(readState())),
);

const readState = () => (getWindow()?.document.visibilityState === 'hidden' ? 'background' : 'active');
