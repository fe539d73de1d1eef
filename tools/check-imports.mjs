// Imports between the rooms of src/ go down or sideways, and only through a room's front door.
// Types may look up. (Circles inside a room are the linter's business.)
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative, resolve, sep } from 'node:path';

const FLOORS = [
  'platform',
  'utils',
  'language',
  'store',
  'framework',
  'api',
  'realtime',
  'navigation',
  'app',
  'video',
  'shell',
  'debug',
];
const source = resolve(import.meta.dirname, '../src');
const roomOf = (file) => relative(source, file).split(sep)[0];
const problems = [];

for (const entry of readdirSync(source, { recursive: true, withFileTypes: true })) {
  if (!entry.isFile() || !/\.tsx?$/.test(entry.name)) continue;
  const file = join(entry.parentPath, entry.name);
  const room = roomOf(file);
  const floor = FLOORS.indexOf(room);
  const text = readFileSync(file, 'utf8');
  for (const [, , typeOnly, target] of text.matchAll(
    /^(import|export)\s+(type\s)?[^'"]*?(?:from\s+)?['"](\.[^'"]+)['"]/gm,
  )) {
    const path = resolve(dirname(file), target);
    const other = roomOf(path);
    if (floor === -1 || other === room || other.startsWith('..')) continue;
    const where = `${relative(source, file)}: '${target}'`;
    if (FLOORS.includes(other) && relative(join(source, other), path).replace(/^index(\.ts)?$/, '') !== '') {
      problems.push(`${where} goes past the front door of ${other}/`);
    }
    if (!typeOnly && FLOORS.indexOf(other) > floor)
      problems.push(`${where} looks up from ${room}/ to ${other}/`);
  }
}
if (problems.length > 0) {
  console.error(problems.join('\n'));
  process.exit(1);
}
