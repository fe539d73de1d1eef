/*
 * Runs the import checker on one-line sources, each given as a made-up path and a text, so no file
 * is read. The first cases pass and the rest must name a problem.
 */
import { expect, it } from 'vitest';
import { findImportProblems } from './import-rules.mjs';

// An undefined third value means that nothing is wrong. Chat stands before video in the order, so
// a plain import of video looks up, while the same import with "type" passes.
it.each([
  ['app/chat/chat.tsx', "import { Button } from '@/app/kit';", undefined],
  ['app/chat/row/row.tsx', "import { Chat } from '../chat';", undefined],
  ['app/chat/chat.tsx', "import type { Call } from '@/app/video';", undefined],
  ['app/chat/chat.test.tsx', "import { press } from '@/app/kit/for-tests';", undefined],
  ['app/chat/chat.tsx', "import {\n  Call,\n} from '@/app/video';", 'looks up'],
  ['app/chat/chat.tsx', "const load = () => import('@/app/video');", 'looks up'],
  ['app/chat/index.ts', "export { Call } from '@/app/video';", 'looks up'],
  ['store/users.ts', "import '@/app/kit';", 'looks up'],
  ['app/chat/chat.tsx', "import { Button } from '@/app/kit/button/button';", 'goes past'],
  ['app/chat/chat.tsx', "import { Button } from '../kit/button/button';", 'goes past'],
  ['app/chat/chat.tsx', "import { press } from '@/app/kit/for-tests';", 'goes past'],
  ['app/chat/chat.tsx', "import { noe } from '../../utils';", "import it as '@/utils'"],
  ['app/components/chat.tsx', '', 'no known room'],
])('%s with %s', (file, text, problem) => {
  // Exactly one problem may come back.
  expect(findImportProblems(file, text)).toEqual(problem ? [expect.stringContaining(problem)] : []);
});
