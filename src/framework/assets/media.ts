import { editorFiles, images, sounds } from 'virtual:media';

export interface Asset {
  /** A data address. */
  uri: string;
}

export interface AssetFile extends Asset {
  path: string;
  /** The digest of the file's content. */
  hash: string;
}

interface AssetTables {
  assets: Record<string, Asset>;
  /** Each name of a file to its hash, and the hash back to its path. */
  names: Record<string, string>;
}

/** A picture by its short name, such as "images/visa", or a sound by its path, such as "audio/x.mp3". */
export const getMediaAsset = lookupIn(
  tabulate([...images, ...sounds], (path) =>
    path.startsWith('images/') ? pictureNames(path) : [fileName(path)],
  ),
);

/** A file of the rich-text editor, by its path there. */
export const getAsset = lookupIn(tabulate(editorFiles, (path) => [belowRoot(path)]));

/** The drawings also answer to the names of plain pictures: "visa.svg" is "visa.png" too. */
function pictureNames(path: string) {
  const short = belowRoot(path).replace(/\.\w+$/, '');
  return [short, belowRoot(path), `${short}.png`, `images/${short}.png`];
}

function belowRoot(path: string) {
  return path.slice(path.indexOf('/') + 1);
}

function fileName(path: string) {
  return path.slice(path.lastIndexOf('/') + 1);
}

function tabulate(files: AssetFile[], namesOf: (path: string) => string[]): AssetTables {
  const tables: AssetTables = { assets: {}, names: {} };
  for (const { path, hash, uri } of files) {
    tables.assets[hash] = { uri };
    tables.names[hash] = path;
    for (const name of [path, ...namesOf(path)]) tables.names[name] = hash;
  }
  return tables;
}

function lookupIn({ assets, names }: AssetTables) {
  function lookup(name: string): Asset;
  function lookup(name: string, uriOnly: true): string;
  function lookup(name: string, uriOnly = false): Asset | string {
    const key = Object.hasOwn(assets, name) ? name : Object.hasOwn(names, name) ? names[name]! : '';
    const asset = assets[key];
    if (!asset) throw new Error(`Asset: ${name} not found`);
    return uriOnly ? asset.uri : asset;
  }
  return lookup;
}
