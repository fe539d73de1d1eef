import { posix } from 'node:path';

/** The rooms of src/app, from the bottom up. */
const ROOMS = [
  'kit',
  'people',
  'chrome',
  'sign-in',
  'attendees',
  'visits',
  'billing',
  'prescriptions',
  'chart',
  'chat',
  'attachments',
  'scheduling',
  'visit-request',
  'account',
  'patients',
  'waiting-room',
  'video',
  'workspace',
];

/** Each imports only what stands before it. */
const ORDER = [
  'platform',
  'utils',
  'language',
  'store',
  'framework',
  'api',
  'realtime',
  'navigation',
  ...ROOMS.map((room) => `app/${room}`),
  'app',
  'shell',
  'debug',
];

/** These name single modules, because the order or the moment of loading counts. */
const LOADERS = ['main.tsx', 'app/index.ts', 'app/pages.ts'];

const IMPORT = /^(?:import|export)\s+(type\s)?(?:[^'";=]*?\sfrom\s+)?'([^']+)'|\bimport\('([^']+)'\)/gm;

const roomOf = (path) => ORDER.find((room) => `${path}/`.startsWith(`${room}/`));
const isForTests = (path) => /\.test\.tsx?$|(^|\/)for-tests/.test(path);

/** What is wrong with the imports of a file, given by its path below src/. Types may look up, and tests may load all pages. */
export function findImportProblems(file, text) {
  if (LOADERS.includes(file)) return [];
  const room = roomOf(file);
  if (!room || (room === 'app' && file.split('/').length > 2)) return [`${file} stands in no known room`];

  function judge(target, typeOnly) {
    const byAlias = target.startsWith('@/');
    if (!byAlias && !target.startsWith('.')) return undefined;
    const path = byAlias ? target.slice(2) : posix.join(posix.dirname(file), target);
    const other = roomOf(path);
    if (!other) return undefined;
    if (other === room) return byAlias ? 'is its own room: name the file' : undefined;
    const doors = isForTests(file) ? [other, `${other}/for-tests`, 'app/pages'] : [other];
    if (!doors.includes(path)) return `goes past the front door of ${other}/`;
    if (!byAlias) return `is a door: import it as '@/${path}'`;
    const mayLookUp = typeOnly || (isForTests(file) && other === 'app');
    if (!mayLookUp && ORDER.indexOf(other) > ORDER.indexOf(room))
      return `looks up from ${room}/ to ${other}/`;
  }

  return [...text.matchAll(IMPORT)].flatMap(([, typeOnly, named, loaded]) => {
    const problem = judge(named ?? loaded, Boolean(typeOnly));
    return problem ? [`${file}: '${named ?? loaded}' ${problem}`] : [];
  });
}
