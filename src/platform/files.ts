import { getBrowserDetails } from './device-kind';
import { getFilenameExtension, getMimeTypeFromFileExtension } from './file-types';
import { http } from './http';
import { links } from './links';
import { heldByTest, testDevice } from './test-device';

/** A file kept in memory. It never reaches the disk, and no two share an address, whatever their names. */
export interface SavedFile {
  /** Opens and shows the file for as long as it is kept. */
  path: string;
  fileName: string;
  extension: string;
  contentType: string;
  blob: Blob;
}

export interface DownloadOptions {
  uri: string;
  fileName: string;
  header?: Record<string, string>;
  contentType?: string;
  extension?: string;
}

/** Why a file didn't open: the device has nothing that shows such files. */
export interface MissingViewerError extends Error {
  needExternalApplication: true;
  contentType: string;
  fileExtension: string;
}

const files = new Map<string, SavedFile>();
/** A window keeps what it shows, also when the file's address is gone. */
const windows = new Set<Window>();

export function saveFile(
  data: Blob,
  options: Pick<DownloadOptions, 'fileName' | 'contentType' | 'extension'>,
): SavedFile {
  const extension = options.extension || getFilenameExtension(options.fileName);
  const contentType =
    options.contentType || (extension ? getMimeTypeFromFileExtension(extension) : data.type);
  const blob = new Blob([data], { type: contentType });
  const fileName = options.fileName.split(/[/\\]/).pop() || 'download';
  const file = { path: URL.createObjectURL(blob), fileName, extension, contentType, blob };
  files.set(file.path, file);
  return file;
}

/** At sign-out: nothing that was downloaded stays for the next person. */
export function removeSavedFiles(): void {
  for (const path of files.keys()) URL.revokeObjectURL(path);
  files.clear();
  for (const shown of windows) shown.close();
  windows.clear();
}

/** Rejects when the service refuses or sends nothing. */
export async function downloadBinaryFile(options: DownloadOptions): Promise<{ data: SavedFile }> {
  const response = await http.fetch(options.uri, { headers: options.header, credentials: 'same-origin' });
  if (!response.ok) throw new Error(`The download failed (${response.status}).`);
  const blob = await response.blob();
  if (blob.size === 0) throw new Error('The download is empty.');
  return { data: saveFile(blob, options) };
}

// A page or drawing may hold scripts, and would run them with the application's own rights: those are saved.
const SHOWN_BY_BROWSER =
  /^(application\/pdf|text\/plain|image\/(jpeg|png|gif|webp|bmp)|(audio|video)\/[\w.-]+)$/;

/** Shows the file in the device's viewer. Rejects with a `MissingViewerError` when there is none for it. */
export async function openFile(wanted: string | { path: string }): Promise<void> {
  const file = files.get(typeof wanted === 'string' ? wanted : wanted.path);
  if (!file) throw new Error('This file is no longer here.');
  const { path, fileName, contentType, extension, blob } = file;
  if (testDevice.missingViewers.includes(contentType)) {
    const message = `Nothing on this device opens ${contentType}.`;
    throw Object.assign(new Error(message), {
      needExternalApplication: true,
      contentType,
      fileExtension: extension,
    } satisfies Omit<MissingViewerError, keyof Error>);
  }
  if (heldByTest({ kind: 'view', fileName, contentType, blob })) return;
  // Android's browser shows no PDF, and a file in memory leaves it with an empty window.
  const isShown = SHOWN_BY_BROWSER.test(contentType) && getBrowserDetails()?.os !== 'android';
  const opened = isShown && window.open(path, '_blank');
  if (opened) windows.add(opened);
  // Saved, it opens with whatever the device has for it.
  else downloadFile(fileName, path);
}

/** Hands an address to the browser's downloads under that name. */
export function downloadFile(fileName: string, uri: string): void {
  if (heldByTest({ kind: 'save', fileName })) return;
  const anchor = document.createElement('a');
  anchor.href = uri;
  anchor.download = fileName;
  anchor.click();
}

const VIEWERS: [RegExp, string][] = [
  [/pdf/, 'pdf viewer'],
  [/msword|wordprocessing|opendocument\.text|rtf/, 'document viewer'],
  [/excel|spreadsheet|csv/, 'spreadsheet viewer'],
  [/powerpoint|presentation/, 'presentation viewer'],
  [/^image\//, 'image viewer'],
  [/^(audio|video)\//, 'media player'],
  [/zip/, 'zip file opener'],
];

/** Opens the app store on viewers for a type; rejects with `unknownAppForSupport` when it knows none. */
export async function openAppStoreForMimeTypeSupport(
  contentType: string,
  fileExtension: string,
): Promise<void> {
  const viewer = VIEWERS.find(([pattern]) => pattern.test(contentType))?.[1];
  if (!viewer) {
    const error = new Error(`No application is known that opens ".${fileExtension}" files.`);
    throw Object.assign(error, { unknownAppForSupport: true });
  }
  await links.openURL(`market://search?q=${encodeURIComponent(viewer)}&c=apps`);
}
