// Passes all tests and ends with their real counts. Arguments go to the test runner.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildApart } from './build.mjs';
import { needChromium } from './chromium.mjs';
import { needNode, needPackages, stop } from './say.mjs';

needNode();
needPackages();
if (!needChromium()) {
  stop('The whole-application tests need Chromium: install it, or name it in CHROMIUM=/path/to/chromium.');
}

// The whole-application tests use the application as it is served, with the test device added.
const built = await buildApart(`tests-${process.pid}`, { forTests: true }).catch((error) =>
  stop(`The build failed: ${error.message}`),
);

const folder = mkdtempSync(join(tmpdir(), 'rareze-test-'));
const report = join(folder, 'report.json');
const args = [
  'node_modules/vitest/vitest.mjs',
  'run',
  '--reporter=default',
  '--reporter=json',
  `--outputFile.json=${report}`,
];
process.once('exit', () => {
  for (const made of [built, folder]) rmSync(made, { recursive: true, force: true });
});
const run = spawn(process.execPath, [...args, ...process.argv.slice(2)], {
  stdio: 'inherit',
  // The build has set this to "production".
  env: { ...process.env, NODE_ENV: 'test' },
});
// An interruption ends the runner, and what it leaves is tidied up here. The terminal tells both of Ctrl+C.
process.on('SIGINT', () => undefined);
process.on('SIGTERM', () => run.kill());
const [status] = await once(run, 'exit');
if (!existsSync(report)) stop('The test runner ended without a report.');
const { numPassedTests, numFailedTests, testResults } = JSON.parse(readFileSync(report, 'utf8'));
// A file that can't even be loaded has no failed test of its own.
const broken = testResults.filter(
  (file) => file.status === 'failed' && file.assertionResults.every((test) => test.status !== 'failed'),
);
console.log(`${numPassedTests} passed, ${numFailedTests + broken.length} failed`);
process.exit(status ?? 1);
