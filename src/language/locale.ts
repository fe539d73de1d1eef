import moment from 'moment';
import './dates';

export const DEFAULT_LOCALE = 'en_US';
export const DEFAULT_LOCALE_SHORT = 'en';
export const SUPPORTED_LANGUAGES = { en: 'en_US', es: 'es_MX' } as const;
export const SUPPORTED_LANGUAGES_SHORTS = { en: 'en', es: 'es' } as const;

export type Language = keyof typeof SUPPORTED_LANGUAGES;
export type Locale = (typeof SUPPORTED_LANGUAGES)[Language];

let current: Locale = DEFAULT_LOCALE;

export const getLocale = (): Locale => current;

/** Takes any language or locale text ("es", "es-US"); one that isn't spoken here gives English. */
export function setLocale(text: string | null | undefined): Locale {
  const language = languageOf(text);
  moment.locale(language);
  current = SUPPORTED_LANGUAGES[language];
  return current;
}

/** The supported language of a language or locale text, "en" for any other. */
export function languageOf(text: string | null | undefined): Language {
  const short = (text ?? '').slice(0, 2);
  return Object.hasOwn(SUPPORTED_LANGUAGES_SHORTS, short) ? (short as Language) : DEFAULT_LOCALE_SHORT;
}

/** Whether two texts name the same language: "es-US" and "es_MX" do. */
export function areLocaleEquals(one: string | null | undefined, other: string | null | undefined): boolean {
  return one?.slice(0, 2) === other?.slice(0, 2);
}
