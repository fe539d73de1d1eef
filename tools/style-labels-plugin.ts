import type { Plugin } from 'vite';

const CALL = /(?<![\w.])rarezeStyleFactory\(/g;

/** Labels every style sheet with the path of its file below `src/`. */
export function styleLabels(): Plugin {
  return {
    name: 'style-labels',
    enforce: 'pre',
    transform: {
      filter: { id: /\/src\/.*\.tsx?$/, code: 'rarezeStyleFactory(' },
      handler(code, id) {
        const label = JSON.stringify(id.replace(/^.*\/src\/|\.tsx?$/g, ''));
        // No line moves, so the source map holds.
        return { code: code.replace(CALL, `rarezeStyleFactory.call(${label}, `), map: null };
      },
    },
  };
}
