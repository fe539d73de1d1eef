/*
 * Checks the way of an answer from the form to the note and back. One group hands Dust sources and
 * variables to `compileDustTemplate`; the other tests start from raw form values, which
 * `readTemplateForm` splits into variables and stored responses, and some pass these on to the
 * renderer or to `toFormValue`. The real engine and language terms run, and only `console.error`
 * is mocked. The locale is shared state: the expected words and dates are English unless a test
 * switches it, and that test has to switch it back.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { setLocale } from '@/language';
import { isOwnSignature, readTemplateForm, toFormValue } from './template-answers';
import { compileDustTemplate, fillSignatureLine } from './template-text';

describe("a robust template's text", () => {
  // Each row is a name, a source, the variables and the text. In the row on line breaks, `a` goes
  // in as "one{~n}{~n}two", so the output keeps four lines like the source; "Since:" is then
  // matched with its own source line and dropped, and only afterwards do the marks become breaks
  // again.
  test.each([
    ['a line whose values are empty goes', 'Pain: {a}\nSince: {b}', { a: 'head', b: '' }, 'Pain: head'],
    ['so does one whose value is missing', 'Pain: {a} {b}\nEnd', {}, 'End'],
    ['one with an amount of 0 stays', 'Copay: {a}', { a: 0 }, 'Copay: 0'],
    ['a heading stays above text', 'Exam:\n{a}', { a: 'clear' }, 'Exam:\n\nclear'],
    ['a heading goes with its text, or at the end', 'Exam:\n{a}\nDone\nPlan:', { a: '' }, 'Done'],
    ['an answer that ends in a colon is no heading', '{a}', { a: 'As follows:' }, 'As follows:'],
    [
      "an answer's line breaks stay, and don't shift the lines after it",
      '{a}\n\nSince: {b}\nEnd',
      { a: 'one\n\ntwo' },
      'one\n\ntwo\n\nEnd',
    ],
    ['an ampersand is plain, a bracket escaped', '{a}', { a: 'A & B < C' }, 'A & B &lt; C'],
    [
      'an empty text counts as given',
      '{?a}given{:else}not{/a} {?b}given{:else}not{/b}',
      { a: '', b: [] },
      'given not',
    ],
    [
      'a part is repeated for each entry of a list, and sees what is around it',
      '{#drugs with="{a}s"}{name} {with}{#dose}, {.}{/dose}; {:else}none{/drugs}{#none}x{:else} End{/none}',
      { a: 'meal', drugs: [{ name: 'A', dose: 1 }, { name: 'B' }], none: [] },
      'A meals, 1; B meals;  End',
    ],
    ['an answer is never read as a template', '{a}', { a: '{b} $&', b: 'x' }, '{b} $&'],
  ])('%s', async (_name, source, variables, text) => {
    expect(await compileDustTemplate(source, variables)).toBe(text);
  });

  // The two sources fail at different points: null returns before the engine is loaded, while the
  // unclosed section makes the parser throw, which rejects the promise and is caught.
  test.each([null, '{#open}never closed'])('is missing for the source %s', async (source) => {
    // The caught parse error is logged, so the mock keeps an expected message out of the test
    // output.
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    expect(await compileDustTemplate(source, {})).toBeUndefined();
  });
});

test('answers are stored by their labels, go into the text by their outputs, and fill the form again', () => {
  // "has fever" has a space to show that the variable becomes `has_fever`, while the response
  // keeps the name as it is.
  const questions = [
    { kind: 'boolean', config: { name: 'has fever', yes_label: 'Present', yes_output: 'With fever.' } },
    { kind: 'date', config: { name: 'since' } },
    { kind: 'options', config: { name: 'kind', options: [{ output: '&quot;dull&quot;' }] } },
    { kind: 'esignature', config: { name: 'esignature' } },
  ];
  // Values belong to questions by position alone. The month counts from 0, so 2 is March.
  const { variables, responses } = readTemplateForm(questions, [
    true,
    new Date(2026, 2, 9, 12),
    '&quot;dull&quot;',
    'Amara Osei',
  ]);
  // The signature carries the current time, so only its shape can be compared.
  expect(variables).toMatchObject({
    has_fever: 'With fever.',
    since: '03/09/2026',
    esignature: expect.stringMatching(/^Amara Osei\n\d\d\/\d\d\/\d{4} /),
  });
  expect(responses.map(({ response }) => response)).toEqual([
    'Present',
    '03/09/2026',
    '"dull"',
    'Amara Osei',
  ]);
  expect(responses.map(({ timestamp }) => Boolean(timestamp))).toEqual([false, false, false, true]);
  // A date returns as the stored string, not as a `Date`. The option returns with its quotes
  // encoded, because `toFormValue` decodes only to compare and then gives the option's own output.
  expect(questions.map((question) => toFormValue(question, responses))).toEqual([
    true,
    '03/09/2026',
    '&quot;dull&quot;',
    'Amara Osei',
  ]);
});

// Only the variables follow the language. The stored responses stay in the numeric format, so that
// a record reads the same whichever language it was written in.
test.each([
  ['en', '12/05/2026', '12/05/2026 03:30pm', /^Amara Osei\n\d\d\/\d\d\/\d{4} /],
  ['es', '5 de diciembre de 2026', '5 de diciembre de 2026 03:30pm', /^Amara Osei\n\d+ de [a-z]+ de \d{4} /],
])('dates in a note in the language "%s" read "%s"', (language, day, time, signature) => {
  setLocale(language);
  // Registered before the expectations, so it also runs when one of them fails; otherwise later
  // tests that expect "Yes" would get the Spanish word.
  onTestFinished(() => void setLocale('en'));
  const date = new Date(2026, 11, 5, 15, 30);
  const questions = ['date', 'datetime', 'esignature'].map((kind) => ({ kind, config: { name: kind } }));
  const { variables, responses } = readTemplateForm(questions, [date, date, 'Amara Osei']);
  expect(variables).toEqual({ date: day, datetime: time, esignature: expect.stringMatching(signature) });
  expect(responses.map(({ response }) => response)).toEqual([
    '12/05/2026',
    '12/05/2026 03:30pm',
    'Amara Osei',
  ]);
});

// The question's own labels are tried first, then "yes" and "no" in both languages, without regard
// to case. "Abnormal" matches neither, and undefined leaves the question unanswered instead of
// turning it into a "no".
test.each([
  ['Present', true],
  ['Absent', false],
  // From before the practice worded its answers, or from a device in the other language.
  ['Yes', true],
  ['Si', true],
  ['No', false],
  ['YES', true],
  ['absent', false],
  ['Abnormal', undefined],
])('the stored answer "%s" opens a question of "Present" or "Absent" as %s', (response, value) => {
  const question = { kind: 'boolean', config: { name: 'rash', yes_label: 'Present', no_label: 'Absent' } };
  expect(toFormValue(question, [{ name: 'rash', response }])).toBe(value);
});

// A "yes" falls back to its label only if neither output is set. With just `no_output` set, the
// value is undefined and the whole line goes, which leaves an empty text, not undefined.
test.each([
  ['boolean', {}, true, 'Reaction: Yes'],
  ['boolean', { no_output: 'none' }, true, ''],
  ['boolean', {}, false, ''],
  ['checkbox', {}, true, 'Reaction: Yes'],
  ['checkbox', {}, false, ''],
])('a %s with the texts %o, answered with %s, writes "%s"', async (kind, texts, answer, text) => {
  const question = { kind, config: { ...texts, name: 'reaction' } };
  const { variables } = readTemplateForm([question], [answer]);
  expect(await compileDustTemplate('Reaction: {reaction}', variables)).toBe(text);
});

// Both sides are normalized, so the curly apostrophe may stand in the typed text or in the record:
// the first row becomes "amara o'neil" on either side.
test.each([
  [' amara   O’NEIL ', "O'Neil", true],
  ["Amara O'Neil", 'O’Neil', true],
  ['Amara', "O'Neil", false],
  ['', "O'Neil", false],
])('the signature "%s" is that of Amara %s: %s', (typed, last_name, isOwn) => {
  expect(isOwnSignature(typed, { id: 1, first_name: 'Amara', last_name })).toBe(isOwn);
});

// The name "<b>$&" shows that the replacement is not read as a pattern: "$&" would otherwise
// insert the matched placeholder. In the second row, the line break becomes a space before the
// span is searched for.
test.each([
  ['I, ~signature~, agree', '<b>$&', 'I, &#60;b&#62;$&#38;, agree'],
  ['By\n < span class="physician-name" >Name</ span >', 'Amara', 'By Amara'],
  ['~signature~', '', '<span class="italic-text">(Not fulfilled)</span>'],
])('the signature line %j takes the name %j', (html, name, line) => {
  expect(fillSignatureLine(html, name)).toBe(`<div>${line}</div>`);
});
