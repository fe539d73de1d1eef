/*
 * Merges the tables and the supplement into one set of terms for each language and holds the two
 * sets against each other: same keys, same placeholders, no English left in the Spanish. Both
 * plain texts and term functions pass through one helper that yields raw templates. The later
 * tests leave the merged sets and ask the public lookup instead, setting a locale first where the
 * wording matters. That locale is shared state, so it goes back to English after each test.
 */
import { afterEach, expect, test } from 'vitest';
import { computedTerm, langTermExists, setLocale } from '.';
import { supplement } from './supplement';
import { tables } from './tables';
import type { LocaleTable, TermFunction } from './types';

/**
 * For a key that stands in both sources, the later spread wins, so the supplement's text is the
 * one compared.
 */
const english: LocaleTable['terms'] = { ...tables.en_US.terms, ...supplement.en_US };
const spanish: LocaleTable['terms'] = { ...tables.es_MX.terms, ...supplement.es_MX };
const keys = Object.keys(english);

/** Every template of a term: a term function may choose by its parameters. */
function templatesOf(term: string | TermFunction | undefined): string[] {
  if (typeof term !== 'function') return [term ?? ''];
  // The template comes back unfilled, so its placeholders stay visible. All parameters count as
  // present in one call and as absent in the other; a choice between single parameters is not told
  // apart.
  const callWith = (present: boolean) =>
    term({ format: (template) => template, params: { mobile: present }, hasParams: () => present });
  return [callWith(true), callWith(false)].map((text) => String(text ?? ''));
}

afterEach(() => {
  setLocale('en');
});

test('both languages have every text, and fill the same placeholders', () => {
  // Sorted, because word order differs between the languages, while repeats are kept: a
  // placeholder used once in English and twice in Spanish counts as a difference.
  const placeholders = (term: string | TermFunction | undefined) =>
    templatesOf(term).map((template) => (template.match(/\{[^}]+\}/g) ?? []).sort());
  // A key that Spanish lacks shows up here too, as its type is then undefined.
  const different = keys.filter(
    (key) =>
      typeof english[key] !== typeof spanish[key] ||
      templatesOf(spanish[key])[0] === '' ||
      JSON.stringify(placeholders(english[key])) !== JSON.stringify(placeholders(spanish[key])),
  );
  // This one says its value twice in Spanish.
  expect(different).toEqual(['patient_name_visit_is_starting']);
});

test('nothing is left in English in the Spanish table', () => {
  const same = keys.filter((key) => templatesOf(english[key])[0] === templatesOf(spanish[key])[0]);
  // The list is exact: a new text that reads the same in both languages fails here until its key
  // is added, in sorted order.
  expect(same.sort().join(' ')).toBe(
    '@zo/no audio cha_ching cpt_code cvc duration_min email eprescribe error express_visit facebook fax geo_ip ' +
      'height_cm icd_code metrovan mmj no pharma rx_pcn twitter video youtube',
  );
  const englishWords =
    /\b(the|your|you|and|of|to|for|with|please|is|are|not|this|visit|provider|on|in|by)\b/i;
  expect(keys.filter((key) => templatesOf(spanish[key]).some((text) => englishWords.test(text)))).toEqual([]);
});

test('every key that screens put together at run time has its text', () => {
  // Builds every combination, starting from one empty string: two platforms and three steps make 1
  // × 2 × 1 × 3 = 6 lobby keys.
  const join = (...lists: string[][]) =>
    lists.reduce((starts, ends) => starts.flatMap((start) => ends.map((end) => start + end)), ['']);
  const topics = ['general_allergies', 'medication_allergies', 'medications', 'conditions', 'procedures'];
  const built = [
    ...join(['attendee', 'patient', 'provider'], ['_connected', '_disconnected']),
    ...join(['video_lobby_'], ['ios', 'android'], ['_permission_advice_step_'], ['1', '2', '3']),
    ...join(['user_', 'other_'], [...topics, 'family_history'], ['_question_description']),
    ...join(['user', 'other'], ['_would_you_like_to_add_insurance']),
    ...join(
      ['provider', 'patient'],
      ['_are_you_sure_'],
      ['cancel', 'end'],
      ['_visit_'],
      ['title', 'message'],
    ),
    ...['male', 'female', 'other', 'unknown', 'he', 'she'],
    ...['rareze_agreements', 'practice_agreement', 'practice_agreements'],
    ...join(['insurance', 'dependent', 'visit'], ['_consent']),
  ];
  expect(built.filter((key) => !langTermExists(key))).toEqual([]);
});

test.each(['en', 'es'])(
  'a message that stands inside a validation rule does not end it early (%s)',
  (locale) => {
    setLocale(locale);
    const messages = [
      'authentication_code_cannot_be_empty',
      'confirm_prescription_not_contain_substances',
      'confirm_youare_in_location',
      'dispense',
      'expiration_date_required',
      'must_accept_insurance_agreement',
      'please_fulfill_the_required_field',
      'please_select_a_reason',
      'please_select_either_yes_or_no',
      'value_required_for_field_caption',
      'value_required_for_insurance_company',
      'you_must_confirm_the_guarantor_agreement',
    ];
    // The arrow function keeps map's index from reaching computedTerm as its parameters.
    expect(messages.map((key) => computedTerm(key)).filter((text) => /[,():\\]/.test(text))).toEqual([]);
  },
);

// The parameters pick the wording: the same attachment key gives a time in one row and a name in
// the next.
test.each([
  ['attachment_uploaded_info', { fileName: 'a.png', uploadedAt: 'hoy' }, 'Subido en hoy'],
  ['attachment_uploaded_info', { fullName: 'ana de la luz' }, 'Subido por\nAna De La Luz'],
  ['invalid_date', {}, 'Fecha no válida'],
  ['waiting_room', { format: '{^^term}' }, 'Sala De Espera'],
  [
    'error_scheduling_block_spanning_multiple_days',
    { fullName: 'Ana Luz', dayStart: '8:00', timezone: 'CST' },
    'Los bloques de programación no pueden abarcar días. El día de Ana Luz comienza a las 8:00 en CST.',
  ],
  ['join_later', {}, 'Unirse más tarde'],
])('%s with %o in Spanish', (key, params, text) => {
  setLocale('es_MX');
  expect(computedTerm(key, params)).toBe(text);
});
