import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

function onPath() {
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of ['chromium', 'chromium-browser', 'google-chrome', 'chrome']) {
      const file = join(folder, name);
      try {
        accessSync(file, constants.X_OK);
        return file;
      } catch {}
    }
  }
  return undefined;
}

/** The browser that runs the whole-application tests, or undefined. */
export function findChromium() {
  const chosen = process.env.CHROMIUM;
  return chosen && existsSync(chosen) ? chosen : onPath();
}

/** Finds Chromium; as root on Debian installs it. Answers undefined when there is none to be had. */
export function needChromium() {
  const found = findChromium();
  if (found || process.getuid?.() !== 0 || !existsSync('/etc/debian_version')) return found;
  console.log('Installing Chromium for the whole-application tests …');
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  // What goes wrong there is said by apt-get itself.
  const options = { stdio: ['ignore', 'ignore', 'inherit'], env };
  spawnSync('apt-get', ['update'], options);
  spawnSync('apt-get', ['install', '-y', '--no-install-recommends', 'chromium'], options);
  return findChromium();
}
