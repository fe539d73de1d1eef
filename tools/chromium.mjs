import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { stop } from './say.mjs';

const WINDOWLESS = 'chromium-headless-shell';

function onPath(names) {
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of names) {
      const file = join(folder, name);
      try {
        accessSync(file, constants.X_OK);
        return file;
      } catch {}
    }
  }
  return undefined;
}

function findNamed() {
  const chosen = process.env.CHROMIUM;
  if (chosen && !existsSync(chosen)) stop(`CHROMIUM names a file that doesn't exist: ${chosen}`);
  return chosen || undefined;
}

/** The browser that people have, or undefined. */
export function findChromium() {
  return findNamed() ?? onPath(['chromium', 'chromium-browser', 'google-chrome', 'chrome']);
}

/**
 * The browser for most tests. It has no windows of its own, shows no PDF and fills in no forms, but needs a fifth less
 * processor time. Where it is missing, the usual one does as well.
 */
export function findWindowlessChromium() {
  return findNamed() ?? onPath([WINDOWLESS]) ?? findChromium();
}

/** Finds Chromium; as root on Debian installs what is missing. Answers undefined when there is none to be had. */
export function needChromium() {
  const missing = [];
  if (!findChromium()) missing.push('chromium');
  if (!findNamed() && !onPath([WINDOWLESS])) missing.push(WINDOWLESS);
  if (missing.length === 0 || process.getuid?.() !== 0 || !existsSync('/etc/debian_version'))
    return findChromium();
  console.log('Installing Chromium for the whole-application tests …');
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  // What goes wrong there is said by apt-get itself.
  const options = { stdio: ['ignore', 'ignore', 'inherit'], env };
  spawnSync('apt-get', ['update'], options);
  for (const name of missing)
    spawnSync('apt-get', ['install', '-y', '--no-install-recommends', name], options);
  return findChromium();
}
