import { getFilenameExtension, isAndroid } from '@/platform';
import type { UploadFile } from '../vault/vault-engine';

/** As camera, picture library and file picker give it. */
export interface PickedFile {
  uri?: string | null;
  path?: string | null;
  type?: string | null;
  fileName?: string | null;
  name?: string | null;
  /** Of a file that is in the vault already. */
  blob_id?: string | null;
}

const EXTENSIONS: Record<string, string> = {
  'image/jpeg': '.jpg',
  'image/png': '.png',
  'image/tiff': '.tiff',
  'image/x-tiff': '.tiff',
  'image/gif': '.gif',
  'image/webp': '.webp',
  'image/bmp': '.bmp',
};

/** The file as the vault takes it, under a name that is safe everywhere. */
export function toUploadFile(file: PickedFile): UploadFile {
  const uri = file.uri || file.path || '';
  if (!uri) console.warn('Problem getting file information from picker');
  return {
    uri: isAndroid() && /^\//.test(uri) ? `file://${uri}` : uri,
    type: file.type || 'image/jpeg',
    name: cleanName(file),
  };
}

function cleanName({ fileName, name, uri, type }: PickedFile): string {
  // The end of a "data:" address is no name, but a piece of the picture.
  const ending = /^data:/i.test(uri ?? '') ? '' : uri?.split('/').pop();
  const given = fileName || name || ending || '';
  const missing = getFilenameExtension(given) ? undefined : EXTENSIONS[type?.toLowerCase() ?? ''];
  return toStoredName(given) + (missing ?? '');
}

/** What the vault calls a file of that name. */
export function toStoredName(name: string): string {
  const [, stem = '', extension = ''] = /^(.*?)(\.[^.]*)?$/s.exec(name) ?? [];
  // An accent becomes a character of its own, so that its letter stays.
  const letters = stem.normalize('NFKD');
  const clean = letters.replace(/\s+/g, '-').replace(/[^\w-]/g, '');
  // Of words in another script only the spaces are left, and the number of a further file of that name.
  return clean.replace(/^-*(?=(_\d+)?$)/, 'attachment') + extension;
}
