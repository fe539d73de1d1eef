// Imports between the floors and rooms of src/ go down, and only through a front door.
// (Circles inside a room are the linter's business.)
import { readdirSync, readFileSync } from 'node:fs';
import { join, sep } from 'node:path';
import { findImportProblems } from './import-rules.mjs';

const source = join(import.meta.dirname, '../src');
const problems = readdirSync(source, { recursive: true })
  .filter((file) => /\.tsx?$/.test(file))
  .flatMap((file) => findImportProblems(file.replaceAll(sep, '/'), readFileSync(join(source, file), 'utf8')));
if (problems.length > 0) {
  console.error(problems.join('\n'));
  process.exit(1);
}
