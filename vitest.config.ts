import { availableParallelism } from 'node:os';
import { defineConfig, mergeConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';
import viteConfig from './vite.config.ts';

/**
 * Each has a process to itself: it replaces modules, registers pages or modals, counts on nobody else's, starts the
 * whole application, whose timers go on, or needs Node's own classes.
 */
const ALONE = [
  '{service,tools}/**/*.test.ts',
  'src/api/routes/*.test.ts',
  'src/app/pages.test.ts',
  'src/app/chrome/navigator/*.test.tsx',
  'src/app/kit/frame/*.test.tsx',
  'src/framework/{assets/media,surfaces/surfaces,theme/theme}.test.{ts,tsx}',
  'src/navigation/*.test.ts',
  'src/platform/{files,video/load-library}.test.ts',
  'src/shell/**/*.test.ts',
];

// A test that signs in loads every page first.
const patience = { testTimeout: 60_000, hookTimeout: 60_000 };

/**
 * In a fresh clone the largest files go first. Journeys and calls take longer than their size tells. Unit tests, which
 * leave cores idle while they load the application, run beside them. Those that share it stay together: a worker ends
 * when a file of another kind comes next.
 */
class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const place = ({ moduleId, project }: TestSpecification) => {
      if (project.name !== 'app') return project.name === 'unit' ? 1 : 2;
      return /\/tests\/(journeys\/|call-layer)/.test(moduleId) ? 0 : 3;
    };
    return (await super.sort(files)).sort((one, other) => place(one) - place(other));
  }
}

export default mergeConfig(
  viteConfig,
  defineConfig({
    test: {
      sequence: { sequencer: LongestFirst },
      // Each file of whole-application tests has a browser or two of its own, which use more than a core.
      maxWorkers: Math.max(1, Math.floor(availableParallelism() * 0.65)),
      // react-native-web must pass through the alias above, so it is bundled rather than loaded by Node.
      server: { deps: { inline: [/react-native-web/] } },
      projects: [
        {
          extends: true,
          test: {
            name: 'unit',
            include: ['src/**/*.test.{ts,tsx}'],
            exclude: ALONE,
            environment: 'jsdom',
            // Loading the application takes longer than most tests of it. A worker does that once for all its files.
            isolate: false,
            setupFiles: ['tools/test-patience.ts', 'tools/test-tidy.ts'],
            ...patience,
          },
        },
        {
          extends: true,
          test: {
            name: 'unit-alone',
            include: ALONE,
            setupFiles: 'tools/test-patience.ts',
            ...patience,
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
          },
        },
      ],
    },
  }),
);
