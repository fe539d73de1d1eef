import { appState } from './app-state';
import { listen } from './signal';
import { getWindow } from './window';

/** Work that must not be lost when the application ends, such as a note being written. */
export interface PendingUnloadTask extends PromiseLike<unknown> {
  /** Does the work now. */
  onBeforeUnload?(): unknown;
  /** For what only the person can finish, such as a form: whether there is anything to lose. */
  isPending?(): boolean;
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

/** The browser asks before it leaves, and a sign-out waits, for as long as this is on its way. */
export function holdSession<T>(work: Promise<T>): Promise<T> {
  const task = Object.assign(work, { onBeforeUnload: () => work });
  const end = () => removePendingUnloadTask(task);
  addPendingUnloadTask(task);
  work.then(end, end);
  return work;
}

let isStaying = false;

/** The dialler opens beside the page, but Chromium says at once that the page is being left. */
export function keepPage(open: () => void): void {
  isStaying = true;
  open();
  isStaying = false;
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
      if (isStaying || [...tasks].every(({ isPending }) => isPending?.() === false)) return;
      void runPendingUnloadTasks();
      // The browser asks whether to leave, which gives the work its time.
      event.preventDefault();
    }),
    appState.onChange((state) => {
      if (state === 'background') void runPendingUnloadTasks();
    }),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

/** Whether something that a person has entered would be lost now. */
export const hasUnsavedWork = (): boolean => [...tasks].some(({ isPending }) => isPending?.());

/** Does the work of all of them now. Answers whether it could all be done. */
export async function runPendingUnloadTasks(): Promise<boolean> {
  const outcomes = await Promise.all([...tasks].map(run));
  return outcomes.every(Boolean);
}

async function run(task: PendingUnloadTask): Promise<boolean> {
  try {
    await task.onBeforeUnload?.();
    return !task.isPending?.();
  } catch (error) {
    console.error('Pending work failed while the application was leaving:', error);
    return false;
  }
}
