/*
 * Builds for production without writing to disk, then checks two lists that must stay empty: names
 * of chunks whose code contains startedForTests, and warnings collected by a logger whose warn
 * method is replaced.
 */
import { build, createLogger, type Rolldown } from 'vite';
import { expect, it } from 'vitest';

it('builds for users without the test device, and without a warning', async () => {
  const warnings: string[] = [];
  const customLogger = { ...createLogger('silent'), warn: (text: string) => void warnings.push(text) };
  const result = await build({ mode: 'production', customLogger, build: { write: false, sourcemap: false } });
  const scripts = (result as Rolldown.RolldownOutput).output.filter((file) => file.type === 'chunk');
  const withDevice = scripts.filter(({ code }) => code.includes('startedForTests'));
  expect(withDevice.map(({ fileName }) => fileName)).toEqual([]);
  expect(warnings).toEqual([]);
});
