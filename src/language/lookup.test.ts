/*
 * Pins down how a key and its parameters become a finished text: the key is looked up, the term is
 * filled or called, and the result then passes through the optional `format` template. The cases
 * run against the real English tables, so rewording a term used here changes an expected value.
 * Beside plain texts they cover React elements as values, HTML terms, missing keys and the
 * property forms that `formatVerbiageProp` accepts.
 */
import { createElement } from 'react';
import { afterEach, expect, test } from 'vitest';
import { computedTerm, formatVerbiageProp, langTerm, langTermExists, setLocale } from '.';

// The expected texts are English, and the lookup as well as the possessive modifier depend on the
// module-wide locale.
afterEach(() => {
  setLocale('en');
});

// Each row runs a modifier on the finished term, not on a parameter. '{_^term}' lowers the whole
// text before raising its first letter, whereas '{^term}' leaves the rest as the table has it.
// Characters around the placeholder are kept, as the parentheses show. An empty template is falsy,
// so the second pass is skipped and the term comes back as it is.
test.each([
  ['provider', '{^term}', 'Provider'],
  ['send', '{^^^term}', 'SEND'],
  ['confirm_your_location', '{^^term}', 'Confirm Your Location'],
  ['your_insurance_company', '{_term}', 'your insurance company'],
  ['number_on_card', '({_term})', '(number on card)'],
  ['enter_provider_name', '{_^term}', 'Enter provider name'],
  ['success', '{term}!', 'Success!'],
  ['provider', '', 'Provider'],
])('%s in the template "%s" reads "%s"', (key, template, text) => {
  // A string in second place is turned into an object with that `format`, so this call and the
  // next must agree.
  expect(computedTerm(key, template)).toBe(text);
  expect(computedTerm(key, { format: template })).toBe(text);
});

// These rows exercise parameters that are present, absent or empty. An empty `uploadedAt` counts
// as missing, so the upload text falls back to the name alone, and when no wording fits the result
// is an empty string, not undefined. In the last row `practiceName` is absent: `fill` drops the
// blank or line break before a missing value that ends the template, so nothing trails after "Dr.
// Lee."
test.each([
  ['add_another_section', { section: 'note' }, 'Add another note'],
  ['heshe_enjoys_hobbies', { heShe: 'she', hobbies: 'chess' }, 'She enjoys chess'],
  ['please_list_any_known_x', { itemName: 'Allergies' }, 'Please list any known allergies'],
  ['health_record_list_of_items', { itemNamePlural: 'Allergies', format: '{term}:' }, 'List of Allergies:'],
  ['you_can_use_to_sign_in', { type: 'Touch ID' }, 'You can use Touch ID to sign in.'],
  ['invalid_date', {}, 'Invalid date'],
  ['invalid_date', { field: 'date of birth' }, 'Invalid date specified for Date Of Birth'],
  ['attachment_uploaded_info', { uploadedAt: 'noon', fileName: 'a.png' }, 'noon'],
  ['attachment_uploaded_info', { fullName: 'ann lee', uploadedAt: '' }, 'Uploaded by\nAnn Lee'],
  ['attachment_uploaded_info', {}, ''],
  [
    'error_scheduling_block_spanning_multiple_days',
    { fullName: 'Ann Lee', dayStart: '8 AM', timezone: 'EST' },
    "Scheduling blocks can not span days. Ann Lee's day starts at 8 AM in EST.",
  ],
  [
    'you_can_now_join_your_visit_with_providername',
    { providerName: 'Dr. Lee' },
    'You can now join your visit with Dr. Lee.',
  ],
])('%s with %o reads "%s"', (key, params, text) => {
  expect(computedTerm(key, params)).toBe(text);
});

// `fill` finds placeholders in the template alone and never scans what it has inserted. So
// '{last_name}' stays literal although a value for it is passed, and '{term}' survives the second
// pass through `format`. The '$&' would be expanded if the values went in as a replacement string
// of `String.replace`.
test('what a person typed stays as typed', () => {
  const first_name = '$& {last_name} {term}';
  expect(langTerm('hi_first_name', { first_name, last_name: 'Lee', format: '{term}' })).toBe(
    'Hi $& {last_name} {term},',
  );
});

// `practiceTerms` escapes the name as HTML, and the handle is encoded twice: once as a path
// segment of the document address, then again with that whole address as the viewer's `url`
// parameter.
test("a practice's own terms let neither its name nor its handle into the markup", () => {
  const text = langTerm('custom_terms', { practiceName: '<b>A & B</b>', handle: 'a"/../b&c' });
  expect(text).not.toContain('<b>');
  // The capture ends at the first double quote, so an unencoded one in the handle would cut the
  // address short. If no link is found, `new URL('')` throws and the test fails.
  const link = new URL(/href="([^"]+)"/.exec(text)?.[1] ?? '');
  // Reading the parameter undoes the outer encoding and leaves the document address with its own
  // encoding intact.
  const file = new URL(link.searchParams.get('url') ?? '');
  // The slashes of the handle stay as %2F, so '..' is not a segment of its own and the URL parser
  // doesn't shorten the path.
  expect(file.pathname).toBe(
    `/documents/Rareze/practice-terms/master/${encodeURIComponent('a"/../b&c')}/terms.md`,
  );
});

// As soon as one piece isn't a string, `fill` returns an array in place of a joined text, so
// callers that pass elements have to render a list. The element has a key because React asks for
// one on array children.
test('an element keeps its place between the words', () => {
  const icon = createElement('i', { key: 'icon' });
  const text = ['Tap on the ', icon, ' symbol in your URL bar.'];
  expect(langTerm('video_lobby_ios_permission_advice_step_1', { icon })).toEqual(text);
  // A function given as a value is called to get the element. In the second pass the term is
  // already an array; it is flattened into the new pieces, so the bullet lands beside the words
  // and not around a nested list. The empty piece after '{term}' is filtered out.
  expect(
    langTerm('video_lobby_ios_permission_advice_step_1', { icon: () => icon, format: '• {term}' }),
  ).toEqual(['• ', ...text]);
});

// The tables are plain objects that inherit names such as 'constructor'. `findTerm` asks for own
// keys, otherwise it would return a built-in function and the lookup would call it as a term.
test('only own keys of the tables are terms, and a missing one is its own text', () => {
  expect(langTermExists('constructor')).toBe(false);
  expect(langTermExists(undefined)).toBe(false);
  expect(computedTerm('constructor')).toBe('constructor');
  // The fallback text goes through the template too. The blank after the colon stays, because
  // trimming happens just before a missing value at the end of a template.
  expect(computedTerm('Video Insights', '{^term}: ')).toBe('Video Insights: ');
  // Without a key there is no last key to fall back on either, so the result is an empty string.
  expect(langTerm(undefined)).toBe('');
  // The capital shows that a table entry was found: had neither key had a text, the last key
  // itself, 'add', would have come back.
  expect(computedTerm(['add_tooltip', 'add'])).toBe('Add');
  expect(langTerm('join_later')).toBe('Join Later');
});

test('a verbiage property is a text, a term reference or a framework key', () => {
  // 'add' is a term as well, yet a bare string is taken as finished text and isn't looked up.
  expect(formatVerbiageProp('add')).toBe('add');
  expect(formatVerbiageProp({ term: 'choose_a_view_name', params: { format: '{_term}' } })).toBe(
    'choose a view name',
  );
  expect(formatVerbiageProp('@zo/yes')).toBe('Yes');
  // `typeof null` is 'object', so `isTermReference` has to rule null out before it uses `in`,
  // which would throw.
  expect(formatVerbiageProp(null)).toBeNull();
});
