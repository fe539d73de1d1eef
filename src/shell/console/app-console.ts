import { isDebugMode } from '@/platform';

type Write = (...args: unknown[]) => void;
type Writers = Readonly<Record<string, Write>>;

/** The console's own functions, from before the application took it over. */
let platformWriters: Writers | undefined;
let writers: Writers = {};
let errorListener: Write | undefined;

/** Once: afterwards the console's functions lead here, and where they write can be changed at any time. */
function takeOver(): Writers {
  if (platformWriters) return platformWriters;
  const own = Object.entries(console).filter(([, member]) => typeof member === 'function');
  platformWriters = Object.fromEntries(own) as Writers;
  writers = platformWriters;
  for (const name of Object.keys(platformWriters)) {
    (console as Console & Record<string, Write>)[name] = (...args) => {
      writers[name]?.apply(console, args);
      if (name === 'error') errorListener?.(...args);
    };
  }
  return platformWriters;
}

/**
 * Logs of health data would be open to anyone with the device, so they go nowhere from now on; but a developer who
 * runs the application sees them. Called before anything else loads.
 */
export function silenceConsole(): void {
  takeOver();
  if (!isDebugMode()) writers = {};
}

/** Sends the console's calls to these writers, and nowhere where there is none of a name. */
export function redirectConsole(replacements: Writers): void {
  takeOver();
  writers = replacements;
}

/** The console writes where it did before the application started. */
export function restoreConsole(): void {
  writers = takeOver();
}

/** Tells of every call of `console.error`, wherever it writes. One listener at a time; answers how to end it. */
export function onConsoleError(listener: Write): () => void {
  takeOver();
  errorListener = listener;
  return () => {
    if (errorListener === listener) errorListener = undefined;
  };
}
