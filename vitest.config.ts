import { availableParallelism } from 'node:os';
import { defineConfig, mergeConfig } from 'vitest/config';
import viteConfig from './vite.config.ts';

export default mergeConfig(
  viteConfig,
  defineConfig({
    test: {
      // react-native-web must pass through the alias above, so it is bundled rather than loaded by Node.
      server: { deps: { inline: [/react-native-web/] } },
      projects: [
        {
          extends: true,
          test: {
            name: 'unit',
            include: ['{src,service,tools}/**/*.test.{ts,tsx}'],
            setupFiles: 'tools/test-patience.ts',
            // A test that signs in loads every page first.
            testTimeout: 60_000,
            hookTimeout: 60_000,
          },
        },
        {
          extends: true,
          test: {
            name: 'app',
            include: ['tests/**/*.test.ts'],
            // What a test awaits has its own limit. Several browsers that encode video may reach none, and yet
            // need minutes on a busy machine.
            testTimeout: 600_000,
            hookTimeout: 600_000,
            expect: { poll: { timeout: 60_000, interval: 100 } },
            // A machine that others share now and then holds up a browser for longer than that.
            retry: process.env['CI'] ? 1 : 0,
            // Each file has a browser or two of its own, and a call needs cores to spare.
            maxWorkers: Math.max(1, Math.floor(availableParallelism() / 2.5)),
            sequence: { groupOrder: 1 },
          },
        },
      ],
    },
  }),
);
