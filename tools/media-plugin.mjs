// The modules that the build makes itself: fonts, pictures and sounds, which travel inside the application.
import { createHash } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import { join, sep } from 'node:path';
import { makeIconFont, makeTextFont } from './fonts.mjs';

const ASSETS = join(import.meta.dirname, '../assets');
const TYPES = { svg: 'image/svg+xml', mp3: 'audio/mpeg', js: 'text/javascript', css: 'text/css' };

/**
 * Keyed by the id that code imports. Fonts are made once per process, while media is gathered anew
 * on each load, so that a changed file is seen.
 */
const makers = {
  'virtual:icon-font': once(async () => ({ data: base64(await makeIconFont()) })),
  'virtual:text-fonts': once(async () => ({
    light: base64(await makeTextFont('300Light')),
    regular: base64(await makeTextFont('400Regular')),
    semiBold: base64(await makeTextFont('600SemiBold')),
  })),
  'virtual:media': async (watch) => ({
    images: await gather('images', watch),
    sounds: await gather('audio', watch),
    editorFiles: await gather('tinymce', watch),
  }),
};

/** A plugin for Vite. */
export function madeModules() {
  return {
    name: 'made-modules',
    resolveId: (id) => (Object.hasOwn(makers, id) ? `\0${id}` : undefined),
    async load(id) {
      const make = makers[id.slice(1)];
      // The lookup above drops the first character whatever it is, so only this check for the null
      // character keeps an ordinary id from matching.
      if (!id.startsWith('\0') || !make) return undefined;
      const made = await make((file) => this.addWatchFile(file));
      // Each property becomes a named export, so the keys of a maker's result must be valid
      // identifiers.
      return Object.entries(made)
        .map(([name, value]) => `export const ${name} = ${JSON.stringify(value)};`)
        .join('\n');
    },
  };
}

/**
 * Keeps the promise and not its result, so callers that come while the work runs share it. A
 * rejection is kept too.
 */
function once(make) {
  let made;
  return () => {
    made ??= make();
    return made;
  };
}

const base64 = (bytes) => Buffer.from(bytes).toString('base64');

async function gather(folder, watch) {
  // A folder that can't be read counts as empty.
  const found = await readdir(join(ASSETS, folder), { recursive: true }).catch(() => []);
  const files = found
    .map((name) => ({ name, type: TYPES[name.split('.').at(-1)] }))
    .filter(({ type }) => type);
  // Sorted by name, the list doesn't depend on the order in which the disk gives the files.
  return Promise.all(
    files
      .sort((a, b) => (a.name < b.name ? -1 : 1))
      .map(async ({ name, type }) => {
        const file = join(ASSETS, folder, name);
        watch(file);
        const bytes = await readFile(file);
        return {
          path: `${folder}/${name.split(sep).join('/')}`,
          hash: createHash('md5').update(bytes).digest('hex'),
          uri: `data:${type};base64,${base64(bytes)}`,
        };
      }),
  );
}
