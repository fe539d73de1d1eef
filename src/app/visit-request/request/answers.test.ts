/*
 * Checks how form values become stored answers and how these find their questions again. Several
 * tests go the whole way round, through the store's fillIntakeForm and listQuestionKeys, so a
 * change of the stored shape on either side shows up here. The last ones cover required answers
 * and the survey with its average.
 */
import moment from 'moment';
import { expect, test } from 'vitest';
import { type AnsweredQuestion, fillIntakeForm, listQuestionKeys } from '@/store';
import {
  getRatingAverage,
  getRequestQuestionAnswers,
  getSurveyAnswers,
  lacksRequiredAnswer,
  toFieldValue,
} from './answers';

/**
 * The extras come last and can replace any default, the label included. Only the name 'reason'
 * makes a question the reason by default.
 */
const ask = (name: string, kind: string, more?: Partial<AnsweredQuestion>): AnsweredQuestion => ({
  name,
  label: `${name}?`,
  kind,
  isReason: name === 'reason',
  ...more,
});

// Without a format a date is stored month first, so 3 February becomes 02/03/2031. Text in a date
// field, even an unfinished 03/15/202, has to come through unchanged.
test.each([
  ['boolean', undefined, true, 'Yes'],
  ['boolean', undefined, false, 'No'],
  ['date', undefined, moment('2031-02-03'), '02/03/2031'],
  ['date', 'YYYY-MM-DD', moment('2031-02-03'), '2031-02-03'],
  ['date', undefined, '', ''],
  ['date', undefined, '03/15', '03/15'],
  ['date', undefined, '03/15/202', '03/15/202'],
  ['text', undefined, 'It’s niño', 'It’s niño'],
])('a %s answer in the format %s is stored as its readers expect', (kind, format, value, response) => {
  // The message 'note' asks nothing and so must not appear among the answers.
  const questions = [ask('note', 'message'), ask('reason', 'string'), ask('more.1', kind, { format })];
  expect(getRequestQuestionAnswers(questions, { reason: 'Cough', 'more.1': value })).toEqual({
    reason: { name: 'reason', label: 'reason?', response: 'Cough' },
    description: [{ name: 'more.1', label: 'more.1?', response: { response } }],
  });
});

// Read month first, 03/02/2031 would be 2 March and would return as 02/03/2031.
test('a date that was stored day first is the same day when it is edited again', () => {
  const question = ask('since', 'date', { format: 'DD/MM/YYYY', value: '03/02/2031' });
  const { description } = getRequestQuestionAnswers([question], { since: toFieldValue(question) });
  expect(description[0]?.response).toEqual({ response: '03/02/2031' });
});

test('each answer stands under its own question again, also where questions share a name or have none', () => {
  const form = {
    reasons: [ask('reason', 'string'), ask('reason', 'text', { label: 'What else?' })],
    descriptions: [
      ask('other', 'message', { value: 'Now the others' }),
      ask('other', 'string', { label: 'Other symptoms?' }),
      ask('other', 'string', { label: 'Other medications?' }),
      { label: 'Since when?' },
      { label: 'How strong?' },
    ],
  };
  const asked = fillIntakeForm(form, null);
  // Each key gets its own position as its value, so a mixed-up answer is visible at once. Position
  // 2 is a message that keeps its own text, which is why '2' is absent below.
  const values = Object.fromEntries(listQuestionKeys(asked).map((key, index) => [key, `${index}`]));
  const answered = fillIntakeForm(form, getRequestQuestionAnswers(asked, values));
  expect(answered.map(({ label }) => label)).toEqual(asked.map(({ label }) => label));
  expect(answered.map(({ value }) => value)).toEqual(['0', '1', 'Now the others', '3', '4', '5', '6']);
  expect(getSurveyAnswers(asked, values)[4]?.response).toBe('4');
});

test('a chief complaint, which has no name where nobody asks for the reason, answers none of the questions', () => {
  const form = { descriptions: [{ name: 'question', label: 'Since when?' }, { label: 'How strong?' }] };
  const { description } = getRequestQuestionAnswers(fillIntakeForm(form, null), {
    question: 'Monday',
    'question #2': 'Very',
  });
  // Neither this reason nor the second question has a name. Matching the two on that would put
  // 'Cough' under 'How strong?'.
  const document = { reason: { response: 'Cough' }, description };
  expect(fillIntakeForm(form, document).map(({ value }) => value)).toEqual(['Monday', 'Very']);
});

// An answer is lacking only if the question is required, visible and without a value.
test.each([
  [ask('a', 'text', { required: true }), true],
  [ask('a', 'text', { required: true, value: 'No' }), false],
  [ask('a', 'text', { required: false }), false],
  [ask('a', 'hidden', { required: true }), false],
])('the review waits for the answer to %o: %s', (question, waits) => {
  expect(lacksRequiredAnswer([question])).toBe(waits);
});

const SURVEY = [ask('provider', 'rating'), ask('overall', 'rating'), ask('next', 'date')].map(
  ({ name, kind }) => ({ name, kind }),
);

test('a survey sends every question, and an unrated one lowers the average', () => {
  const values = { provider: 5, next: moment('2031-02-03') };
  // Unlike the intake answers above, a survey date without a format is sent year first. The
  // average takes the two ratings alone, (5 + 0) / 2 = 2.5, and an empty survey gives 0 instead of
  // a division by zero.
  expect(getSurveyAnswers(SURVEY, values).map(({ response }) => response)).toEqual([5, null, '2031-02-03']);
  expect(getRatingAverage(SURVEY, values)).toBe(2.5);
  expect(getRatingAverage([], values)).toBe(0);
});
