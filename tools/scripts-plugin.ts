import type { Plugin, Rolldown } from 'vite';

/**
 * The scripts of the first screen, each with the modules that no earlier one has taken. A browser compiles a script
 * on one core, so several of a like size are ready sooner than one. They follow the floors: scripts that import
 * each other would run in the wrong order.
 */
const GROUPS: Rolldown.CodeSplittingGroup[] = [
  { name: 'start', tags: ['$initial'], includeDependenciesRecursively: false },
  { name: 'media', test: /virtual:/ },
  { name: 'react', test: /node_modules\/(react|react-dom|scheduler)\// },
  { name: 'views', test: /node_modules\/react-native-web\// },
  { name: 'dates', test: /node_modules\/moment|^\0moment-timezone/ },
  { name: 'texts', test: /\/src\/language\// },
  // The call is not of the first screen, but would come along with the platform's door, which names all of it.
  {
    name: 'call',
    test: /\/src\/platform\/(index\.ts|video\/(?!local-room))/,
    includeDependenciesRecursively: false,
  },
  { name: 'framework', test: /\/src\/(utils|store|framework)\// },
  { name: 'services', test: /\/src\/(api|realtime|navigation)\// },
];

/**
 * Has a script compiled whole while it loads, on another core, and not function by function while the first page is
 * drawn. It counts only as the first line.
 */
const COMPILE_HINT = '//# allFunctionsCalledOnLoad';
const MOSTLY_UNUSED = ['media', 'dates', 'texts'];

const isUsedAtOnce = ({ name, isDynamicEntry }: Rolldown.RenderedChunk) =>
  name === 'shell' || !(isDynamicEntry || MOSTLY_UNUSED.includes(name));

/** The first script, and all that it needs to show the application. */
function findStartScripts(bundle: Rolldown.OutputBundle, first: string): string[] {
  const read = (name: string) => bundle[name] as Rolldown.OutputChunk;
  const withImports = (names: string[]) => {
    const all = new Set(names);
    for (const name of all) for (const other of read(name).imports) all.add(other);
    return [...all];
  };
  const askedFor = withImports([first]).flatMap((name) => read(name).dynamicImports);
  return withImports([first, ...askedFor]);
}

/** Cuts the application into scripts so that its first page comes soon. */
export function startScripts(): Plugin {
  return {
    name: 'start-scripts',
    // The benchmarks build entries of their own, and what the start is compared with has to stay as it is.
    apply: ({ build }) => !(build?.lib || build?.ssr || build?.rolldownOptions?.input),
    config: () => ({
      build: {
        // It would write its lists above the hint. The page names the scripts instead.
        modulePreload: false,
        rolldownOptions: {
          // Through these doors comes only what is asked for.
          treeshake: {
            moduleSideEffects: [
              { test: /\/src\/platform\/for-tests/, sideEffects: true },
              { test: /\/src\/(platform\/|app\/[\w-]+\/index\.ts)/, sideEffects: false },
            ],
          },
          output: {
            codeSplitting: { groups: GROUPS },
            postBanner: (chunk) => (isUsedAtOnce(chunk) ? COMPILE_HINT : ''),
          },
        },
      },
    }),
    transformIndexHtml: {
      order: 'post',
      handler: (_html, { bundle, chunk }) =>
        bundle &&
        chunk &&
        findStartScripts(bundle, chunk.fileName)
          .slice(1)
          .map((name) => ({
            tag: 'link',
            attrs: { rel: 'modulepreload', crossorigin: true, href: `/${name}` },
            injectTo: 'head' as const,
          })),
    },
  };
}
