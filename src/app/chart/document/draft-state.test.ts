/*
 * Checks how typed edits are judged against the vault's document and what a finished write leaves
 * of them. The functions are pure, so plain documents and a failure count stand in for the store
 * and the timers. The table covers the state and the delay before the next save; the last test
 * follows one answer through typing, writing and settling.
 */
import { expect, test } from 'vitest';
import type { HealthDocument } from '@/store';
import { answerEdit } from './chart-document';
import { settle, stateOf, typeOn } from './draft-state';

const [PLAN, EXAM] = [{ label: 'Plan' }, { label: 'Exam' }];
const answered = (...answers: [string, string][]): HealthDocument => ({
  chart: answers.map(([label, value]) => ({ label, value })),
});
const BEGAN = answered(['Plan', 'Rest']);
/**
 * The default basis is a new array on each call, so two edits share one only through `typeOn`;
 * `settle` compares them by identity.
 */
const edit = (question: object, basis = [BEGAN]) => answerEdit(basis, question, 'Mine', {}, []);

// The delay doubles with each failure: three give 5000 * 2 ** 2 = 20,000, and thirty hit the cap
// of 60,000.
test.each([
  ['all is in the vault', [], BEGAN, 0, { is: 'saved' }],
  ['a write follows the typing', [edit(PLAN)], BEGAN, 0, { is: 'typed', saveIn: 5000 }],
  [
    "a colleague's other answer is in nobody's way",
    [edit(PLAN)],
    answered(['Exam', 'Theirs'], ['Plan', 'Rest']),
    0,
    { is: 'typed', saveIn: 5000 },
  ],
  ["a colleague's answer stays", [edit(PLAN)], answered(['Plan', 'Theirs']), 0, { is: 'refused' }],
  ['it holds up no other', [edit(PLAN), edit(EXAM)], answered(['Plan', 'Theirs']), 0, { is: 'typed' }],
  [
    'nothing slips in under a signature',
    [edit(EXAM)],
    { ...BEGAN, chartSigner: { npi: '1' } },
    0,
    { is: 'refused' },
  ],
  ['a failure is followed by another try', [edit(PLAN)], BEGAN, 1, { is: 'failing', saveIn: 5000 }],
  ['and that by later ones', [edit(PLAN)], BEGAN, 3, { is: 'failing', saveIn: 20_000 }],
  ['which never stop', [edit(PLAN)], BEGAN, 30, { is: 'failing', saveIn: 60_000 }],
])('%s', (_name, edits, document, failures, state) => {
  expect(stateOf(edits, document, failures)).toMatchObject(state);
});

test('what is typed during a write rests on what that has written', () => {
  const sent = edit(PLAN);
  const next = typeOn(sent, edit(PLAN, [answered(['Plan', 'What the screen showed'])]));
  expect(next.basis).toBe(sent.basis);
  const written = answered(['Plan', 'Mine']);
  // The sent edit is done with, while the later one shares its basis and so moves on to the
  // written version.
  expect([settle(sent, [sent], written), settle(next, [sent], written)?.basis]).toEqual([
    undefined,
    [written],
  ]);
  expect(settle(next, [edit(EXAM)], written)).toBe(next);
});
