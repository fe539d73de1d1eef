import { getUserAgent } from './device-kind';
import { createSignal, listen } from './signal';
import { getWindow } from './window';

/** Answers true, or a promise of it, when it made use of the press. */
export type BackHandler = () => boolean | undefined | Promise<boolean | undefined>;

export interface BackButton {
  /** The newest handler is asked first. Answers the function that takes it away. */
  onPress(handler: BackHandler): () => void;
  /** The browser's button that undoes a step back. Answers the function that ends the listening. */
  onForward(listener: () => void): () => void;
}

/** The address that the browser shows, and from which a reload begins. */
export interface PageAddress {
  /** Gives what is shown now an entry of its own in the browser's history, as far as it has such a list. */
  push(address: string): void;
  replace(address: string): void;
}

export const backButton: BackButton = {
  onPress(handler) {
    const entry = { handler };
    entries = [entry, ...entries];
    stopWatching ??= watchPresses();
    return () => {
      entries = entries.filter((other) => other !== entry);
      if (entries.length > 0) return;
      stopWatching?.();
      stopWatching = undefined;
    };
  },
  onForward: (listener) => forward.add(listener),
};

export const pageAddress: PageAddress = {
  push: (address) => guard?.push(inSameView(address)),
  replace: (address) => getWindow()?.history.replaceState(window.history.state, '', inSameView(address)),
};

/** A reload starts from this address and must find the same view in it. */
function inSameView(address: string): string {
  const url = new URL(address, window.location.href);
  const view = new URLSearchParams(window.location.search).get('view');
  if (view) url.searchParams.set('view', view);
  return url.href;
}

const forward = createSignal<void>();
let entries: { handler: BackHandler }[] = [];
let stopWatching: (() => void) | undefined;
let guard: Guard | undefined;
let lastPress: Promise<unknown> = Promise.resolve();

/** Hands one press to the handlers, after those of the press before are done. False: none of them used it. */
export function pressBack(): Promise<boolean> {
  const press = lastPress.then(askHandlers);
  lastPress = press;
  return press;
}

async function askHandlers(): Promise<boolean> {
  for (const { handler } of entries) {
    try {
      if ((await handler()) === true) return true;
    } catch (error) {
      // A fault must not throw the person out of the application.
      console.error('A handler of the back button failed:', error);
      return true;
    }
  }
  return false;
}

/** What stands between a press and leaving the page. */
interface Guard {
  /** Only a gesture of the person gives a page the right to guard itself, so it is set again at each. */
  set(): void;
  push(address: string): void;
  leave(): void;
  stop(): void;
}

function watchPresses(): () => void {
  const page = getWindow();
  if (!page) return () => {};
  const onPress = async () => {
    // Already there for the next press, which may come before this one is handled.
    own.set();
    if (!(await pressBack())) own.leave();
  };
  const own =
    /Android/.test(getUserAgent()) && 'CloseWatcher' in page ? guardClosing(onPress) : guardHistory(onPress);
  guard = own;
  const stopGestures = listen(page, 'pointerup keyup', own.set, { capture: true });
  return () => {
    stopGestures();
    own.stop();
  };
}

/** Android's back button closes what a CloseWatcher stands for before it goes back in the history. */
function guardClosing(onPress: () => void): Guard {
  let watcher: CloseWatcher | undefined;
  const stop = () => {
    watcher?.destroy();
    watcher = undefined;
  };
  return {
    set() {
      if (watcher) return;
      watcher = new CloseWatcher();
      watcher.onclose = () => {
        watcher = undefined;
        onPress();
      };
    },
    // A further entry would take the press that leaves the page.
    push: (address) => window.history.replaceState(window.history.state, '', address),
    leave() {
      stop();
      const installed = window.matchMedia('(display-mode: standalone)').matches;
      if (installed) window.close();
      else window.history.back();
    },
    stop,
  };
}

/**
 * Elsewhere an entry of the history lies on top of the page's own: going back removes only that. The entries are
 * numbered, which tells forward from back.
 */
function guardHistory(onPress: () => void): Guard {
  const readNumber = () => Number((window.history.state as { number?: number } | null)?.number ?? 0);
  let number = readNumber();
  let leaving = false;
  const push = (address = '') => {
    number = readNumber() + 1;
    window.history.pushState({ number }, '', address);
  };
  const stop = listen(window, 'popstate', () => {
    const before = number;
    number = readNumber();
    if (leaving) {
      leaving = number > 0;
      window.history.back();
    } else if (number > before) forward.emit();
    else onPress();
  });
  return {
    set() {
      if (number === 0) push();
    },
    push,
    leave() {
      leaving = true;
      window.history.back();
    },
    stop,
  };
}
