import { getUserAgent } from './device-kind';
import { listen } from './signal';
import { getWindow } from './window';

/** Answers true, or a promise of it, when it made use of the press. */
export type BackHandler = () => boolean | undefined | Promise<boolean | undefined>;

export interface BackButton {
  /** The newest handler is asked first. Answers the function that takes it away. */
  onPress(handler: BackHandler): () => void;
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
};

let entries: { handler: BackHandler }[] = [];
let stopWatching: (() => void) | undefined;
let lastPress: Promise<unknown> = Promise.resolve();

/** Hands one press to the handlers, after those of the press before are done. False: nobody used it. */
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
  leave(): void;
  stop(): void;
}

function watchPresses(): () => void {
  const page = getWindow();
  if (!page) return () => {};
  const onPress = async () => {
    // Already there for the next press, which may come before this one is handled.
    guard.set();
    if (!(await pressBack())) guard.leave();
  };
  const guard =
    /Android/.test(getUserAgent()) && 'CloseWatcher' in page ? guardClosing(onPress) : guardHistory(onPress);
  const stopGestures = listen(page, 'pointerup keyup', guard.set, { capture: true });
  return () => {
    stopGestures();
    guard.stop();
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
 * Elsewhere an entry of the history lies on top of the page's own: going back removes only that.
 */
function guardHistory(onPress: () => void): Guard {
  let leaving = false;
  const isSet = () => window.history.state !== null;
  const stop = listen(window, 'popstate', () => {
    if (isSet()) return;
    if (leaving) window.history.back();
    else onPress();
    leaving = false;
  });
  return {
    set() {
      if (!isSet()) window.history.pushState({ backGuard: true }, '');
    },
    leave() {
      leaving = true;
      window.history.back();
    },
    stop,
  };
}
