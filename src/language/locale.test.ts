/*
 * Checks that one call to `setLocale` switches both the term lookup and moment's global locale,
 * and that dates then read as each language expects. The language is module-wide state, so the
 * tests set it before they read anything and put English back afterwards. Importing from the index
 * also loads the date definitions, which `locale.ts` imports for their side effect.
 */
import moment from 'moment';
import 'moment-timezone';
import { afterEach, expect, test } from 'vitest';
import { areLocaleEquals, getLocale, langTerm, setLocale } from '.';

// Both the module's current locale and moment's global one outlive a test, so without this a
// Spanish case would leak into the next.
afterEach(() => {
  setLocale('en');
});

// Two leading characters decide, compared with their case: 'es-US' gives 'es' and so es_MX, while
// 'ES_MX' gives 'ES', which is no supported key and falls back to English. 'e' is too short to
// match, and undefined is treated as an empty text.
test.each([
  ['es', 'es_MX'],
  ['es-US', 'es_MX'],
  ['en_GB', 'en_US'],
  ['fr_FR', 'en_US'],
  ['ES_MX', 'en_US'],
  ['e', 'en_US'],
  [undefined, 'en_US'],
])('%s is spoken as %s, by the dates too', (text, locale) => {
  // Starting from Spanish makes the English rows meaningful: a call that left the locale alone
  // would still report es_MX and fail.
  setLocale('es');
  expect(setLocale(text)).toBe(locale);
  expect(getLocale()).toBe(locale);
  // Moment is given the short language, so 'es_MX' is compared as 'es'. Moment keeps its previous
  // locale when it doesn't know the one asked for, which this line would reveal.
  expect(moment.locale()).toBe(locale.slice(0, 2));
});

test('two texts are the same language by their first two letters', () => {
  expect(areLocaleEquals('es_MX', 'es-US')).toBe(true);
  expect(areLocaleEquals('en', 'en_US')).toBe(true);
  // No case folding takes place, in line with `setLocale`, which doesn't recognise 'EN' either.
  expect(areLocaleEquals('EN', 'en')).toBe(false);
  // A missing text yields undefined, which differs from 'en'. Two missing texts would compare as
  // equal, since undefined equals undefined.
  expect(areLocaleEquals(undefined, 'en')).toBe(false);
});

test('dates read the same in a bundle and in Node, in Spanish with the day first', () => {
  // The text is read as wall-clock time in the named zone, so it formats as 2:15 PM whatever zone
  // the machine runs in.
  const date = moment.tz('2024-01-05T14:15:00', 'America/Chicago');
  const write = (locale: string) => {
    // This has to come first: the `langTerm` call, `moment.locale()` and the new moment in the
    // return line all read the language set here.
    setLocale(locale);
    // The values are moment tokens, so the filled term is itself a format. In Spanish it becomes
    // 'L [a las] LT', where the brackets keep moment from reading the words as tokens.
    const pattern = langTerm('date_at_time', { date: 'L', time: 'LT' });
    // A moment keeps the locale it was created with, so changing the global one doesn't affect
    // `date`. Cloning first matters because `locale()` changes the instance it is called on, and
    // `date` is used for both languages.
    const texts = [pattern, 'LL', 'lll', 'dddd D', 'MMMM Do'].map((format) =>
      date.clone().locale(moment.locale()).format(format),
    );
    // 5 January 2024 is a Friday. A week that starts on Sunday begins on 31 December and gives 31;
    // one that starts on Monday would give 1.
    return [...texts, moment.weekdays()[0], moment('2024-01-05').startOf('week').date()];
  };
  // The month is lower case inside a full date but capitalised where the format starts with it,
  // and the day has no ordinal suffix. The week starts on Sunday here too, unlike moment's stock
  // Spanish locale, which starts it on Monday.
  expect(write('es')).toEqual([
    '05/01/2024 a las 2:15 PM',
    '5 de enero de 2024',
    '5 ene 2024 2:15 PM',
    'Viernes 5',
    'Enero 5',
    'Domingo',
    31,
  ]);
  // Running English after Spanish also shows that the earlier switch leaves nothing behind in the
  // patterns or the names.
  expect(write('en')).toEqual([
    '01/05/2024 at 2:15 PM',
    'January 5, 2024',
    'Jan 5, 2024 2:15 PM',
    'Friday 5',
    'January 5th',
    'Sunday',
    31,
  ]);
});
