import { getLocale, setLocale } from '@/language';

/** A text in both languages. An answer has it in the language of the request. */
export class Bilingual {
  constructor(
    private readonly english: string,
    private readonly spanish: string,
  ) {}

  toString(): string {
    return getLocale() === 'es_MX' ? this.spanish : this.english;
  }

  toJSON(): string {
    return this.toString();
  }
}

/** A name or a sentence that a record holds. */
export type Wording = string | Bilingual;

export const both = (english: string, spanish: string) => new Bilingual(english, spanish);

/** Words something in that language. It is one for the whole process, so the wording can't wait for anything. */
export function inLanguage<T>(locale: string | null | undefined, word: () => T): T {
  const before = getLocale();
  setLocale(locale);
  try {
    return word();
  } finally {
    setLocale(before);
  }
}
