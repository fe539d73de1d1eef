const MINUTE = 60_000;
const LONGEST_SHORT_WAIT = 5 * MINUTE;

/** The whole minutes that a patient has waited, and whether that is too long. */
export function getWaitingTime(submittedAt: string | null | undefined, now = Date.now()) {
  // The device's clock may be a little behind that of the service.
  const waited = Math.max(0, now - Date.parse(submittedAt ?? '') || 0);
  return { minutes: Math.floor(waited / MINUTE), isOverdue: waited > LONGEST_SHORT_WAIT };
}

const listeners = new Set<() => void>();
let timer: ReturnType<typeof setInterval> | undefined;

/** Calls the listener every second, from one timer for all rows. Answers how to stop. */
export function everySecond(listener: () => void): () => void {
  listeners.add(listener);
  timer ??= setInterval(() => {
    for (const tell of listeners) tell();
  }, 1000);
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    clearInterval(timer);
    timer = undefined;
  };
}
