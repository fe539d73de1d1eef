import type { Plugin } from 'vite';

const NOT_AT_THE_START = /\bgallery-/;

/** The page names all scripts that the application starts with, so that they load beside the first one. */
export function preloads(): Plugin {
  return {
    name: 'preloads',
    transformIndexHtml: {
      order: 'post',
      handler(_html, { bundle, chunk }) {
        if (!bundle || !chunk) return undefined;
        const names = new Set<string>();
        const add = (name: string) => {
          const script = bundle[name];
          if (script?.type !== 'chunk' || names.has(name)) return;
          names.add(name);
          for (const other of script.imports) add(other);
        };
        // The build itself names these.
        add(chunk.fileName);
        const { size } = names;
        for (const name of chunk.dynamicImports) if (!NOT_AT_THE_START.test(name)) add(name);
        return [...names].slice(size).map((name) => ({
          tag: 'link',
          attrs: { rel: 'modulepreload', crossorigin: true, href: `/${name}` },
          injectTo: 'head' as const,
        }));
      },
    },
  };
}
