/*
 * Checks file names, downloads and viewing with the test device in place of the network and the
 * viewers. Downloads get their content from the function given to `setFetch`, and a file that is
 * opened shows up in `platformForTests.acts`. The reset after each test keeps its settings from
 * reaching the next.
 */
import { afterEach, expect, it } from 'vitest';
import {
  downloadBinaryFile,
  getFilenameExtension,
  getMimeTypeFromFileExtension,
  openFile,
  platformForTests,
  removeSavedFiles,
} from '.';

afterEach(platformForTests.reset);

it.each([
  ['Report.final.PDF', 'pdf', 'application/pdf'],
  ['/a.b/photo.jpeg', 'jpeg', 'image/jpeg'],
  ['a.b/notes', '', 'application/octet-stream'],
  ['.profile', '', 'application/octet-stream'],
  ['Scan 12.05.2026', '', 'application/octet-stream'],
])('%s ends in "%s"', (name, extension, type) => {
  expect(getFilenameExtension(name)).toBe(extension);
  expect(getMimeTypeFromFileExtension(extension)).toBe(type);
});

it('never shows one file for another of the same name, and none after signing out', async () => {
  platformForTests.use();
  // The answer's body is the address itself, so the text of a shown blob tells which download it
  // came from.
  platformForTests.setFetch(async (uri) => new Response(uri));
  const download = (uri: string) => downloadBinaryFile({ uri, fileName: 'photo.jpg' });
  const [{ data: first }, { data: second }] = [await download('patient 1'), await download('patient 2')];
  await openFile(first);
  // The path alone opens a file as well as the whole record does.
  await openFile(second.path);
  // An act of another kind becomes false and so fails the comparison below.
  const shown = platformForTests.acts.map((act) => act.kind === 'view' && act.blob.text());
  expect(await Promise.all(shown)).toEqual(['patient 1', 'patient 2']);
  removeSavedFiles();
  await expect(openFile(first)).rejects.toThrow('no longer');
});

it('tells which viewer is missing, and takes an empty answer for a failure', async () => {
  platformForTests.use({ missingViewers: ['application/msword'] });
  platformForTests.setFetch(async () => new Response('x'));
  const { data } = await downloadBinaryFile({ uri: 'x', fileName: 'letter.doc' });
  await expect(openFile(data)).rejects.toMatchObject({
    needExternalApplication: true,
    contentType: 'application/msword',
    fileExtension: 'doc',
  });
  // The status is still 200 here: the missing content alone makes the download reject.
  platformForTests.setFetch(async () => new Response(''));
  await expect(downloadBinaryFile({ uri: 'x', fileName: 'letter.doc' })).rejects.toThrow('empty');
});
