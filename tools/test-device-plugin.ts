import type { Plugin } from 'vite';

/** Keeps the test device out of the application, unless that is built in the mode "for-tests". */
export function withoutTestDevice(): Plugin {
  return {
    name: 'without-test-device',
    // Tests and benchmarks that build an entry of their own keep it.
    apply: ({ build }, { command, mode }) =>
      command === 'build' &&
      mode !== 'for-tests' &&
      !(build?.lib || build?.ssr || build?.rolldownOptions?.input || build?.rollupOptions?.input),
    load: {
      filter: { id: /\/src\/platform\/for-tests\.ts$/ },
      handler: () => 'export const platformForTests = undefined;',
    },
  };
}
