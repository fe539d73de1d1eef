import { appState } from './app-state';
import { listen } from './signal';
import { getWindow } from './window';

/** Work that must not be lost when the application ends, such as a note being written. */
export interface PendingUnloadTask extends PromiseLike<unknown> {
  /** Does the work now. */
  onBeforeUnload?(): unknown;
}

const tasks = new Set<PendingUnloadTask>();
let stopListening: (() => void) | undefined;

export function addPendingUnloadTask(task: PendingUnloadTask): void {
  tasks.add(task);
  stopListening ??= watch();
}

export function removePendingUnloadTask(task: PendingUnloadTask): void {
  tasks.delete(task);
  if (tasks.size === 0) clearPendingUnloadTasks();
}

export function clearPendingUnloadTasks(): void {
  tasks.clear();
  stopListening?.();
  stopListening = undefined;
}

/** A phone may end an application in the background without another word, so leaving it counts as well. */
function watch(): () => void {
  const stops = [
    listen(getWindow(), 'beforeunload', (event) => {
      runTasks();
      // The browser asks whether to leave, which gives the work its time.
      event.preventDefault();
    }),
    appState.onChange((state) => {
      if (state === 'background') runTasks();
    }),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

function runTasks(): void {
  for (const task of [...tasks]) {
    try {
      task.onBeforeUnload?.();
    } catch (error) {
      console.error('Pending work failed while the application was leaving:', error);
    }
  }
}
