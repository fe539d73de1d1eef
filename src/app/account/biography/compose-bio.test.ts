/*
 * Checks the whole text that `composeBio` makes for one provider, with answers from none to
 * several groups.
 */
import { expect, test } from 'vitest';
import { type Answers, composeBio } from './compose-bio';

/**
 * Education has two answers instead of four here: the missing ones must count as blank too.
 */
const BLANK: Answers = {
  education: [['', '']],
  specialty: [['']],
  awards_and_recognition: [['', '']],
  hobbies: [['']],
};

// A blank group between filled ones must leave no stray comma and no second "and".
test.each<[Partial<Answers>, string]>([
  [{}, 'Tom Berg'],
  [{ hobbies: [['chess'], [''], ['golf'], ['tea']] }, 'Tom Berg He enjoys chess, golf and tea'],
  [
    {
      awards_and_recognition: [
        ['A', '2001'],
        ['', ''],
        ['B', ''],
      ],
    },
    'Tom Berg Tom Berg has been recognized for A in 2001 and B.',
  ],
  [
    { specialty: [['S1'], ['S2']], education: [['U', 'D', 'M', '1999']] },
    'Tom Berg is a S1, S2 specialist who received his undergraduate degree from U in D. After U, he completed his medical school education at M in 1999.',
  ],
])('the answers %j make a text', (answers, text) => {
  expect(composeBio({ full_name: 'Tom Berg', gender: 'male' }, { ...BLANK, ...answers })).toBe(text);
});
