export type DateField = 'year' | 'month' | 'day' | 'hour' | 'minute' | 'second' | 'meridiem';
/** A field, or the separator that follows it. */
type Key = DateField | `${DateField | 0}_sep`;

/** A text as it was typed, cut into the fields of a format. */
export type ParsedDateText = {
  input: string;
  format: { order: DateField[]; format: string } & {
    [K in Key]?: string;
  } & { [K in `${Key}_length` | `${Key}_maxLength`]?: number };
} & {
  /** The field's value, within its range; and the separator typed after it. */
  [K in Key]?: string;
} & {
  /** The field as it was typed. */
  [K in `${DateField}_parsed`]?: string;
};

interface Token {
  key: Key;
  text: string;
  length: number;
  maxLength?: number;
  /** What is typed for it, as a pattern. */
  pattern: string;
  /** The least and the greatest value. */
  range?: [number, number];
}

const NUMBERS: Record<string, { key: DateField; range: [number, number] } | undefined> = {
  Y: { key: 'year', range: [0, 9999] },
  M: { key: 'month', range: [1, 12] },
  D: { key: 'day', range: [1, 31] },
  H: { key: 'hour', range: [0, 23] },
  h: { key: 'hour', range: [1, 12] },
  m: { key: 'minute', range: [0, 59] },
  s: { key: 'second', range: [0, 59] },
};

/** A parser for a date while it is being typed: every field and separator may still be missing. */
export function getDateParserFromFormat(
  format: string | null | undefined,
): ((text: string | null | undefined) => ParsedDateText | undefined) | undefined {
  if (!format) return undefined;
  const tokens = readTokens(format);
  const fields = tokens.filter((token): token is Token & { key: DateField } => !token.key.endsWith('_sep'));
  const pattern = new RegExp(`^\\s*${tokens.map((token) => `(${token.pattern})?`).join('')}$`, 'i');

  const details = Object.assign(
    { order: fields.map(({ key }) => key), format },
    ...tokens.map(({ key, text, length, maxLength }) => ({
      [key]: text,
      [`${key}_length`]: length,
      [`${key}_maxLength`]: maxLength,
    })),
  ) as ParsedDateText['format'];

  return (text) => {
    const match = text && pattern.exec(text);
    if (!match) return undefined;
    const parsed: ParsedDateText = { input: text, format: details };
    tokens.forEach((token, index) => {
      const typed = match[index + 1];
      parsed[token.key] = typed;
      if (typed === undefined || !isField(token.key)) return;
      parsed[`${token.key}_parsed`] = typed;
      // A complete field needs no separator. Where the format has one, the next token overwrites this.
      if (typed.length >= token.length) parsed[`${token.key}_sep`] = '';
    });
    for (const field of fields) {
      if (parsed[field.key] !== undefined) parsed[field.key] = normalise(field, parsed);
    }
    return parsed;
  };
}

const isField = (key: Key): key is DateField => !key.endsWith('_sep');

function readTokens(format: string): Token[] {
  let before: DateField | 0 = 0;
  return (format.match(/Y+|M+|D+|H+|h+|m+|s+|a|A|[^YMDHhmsaA]+/g) ?? []).map((text): Token => {
    const number = NUMBERS[text[0]!];
    if (number) {
      before = number.key;
      const digits = number.key === 'year' ? text.length : 2;
      const maxLength = number.key === 'year' ? undefined : 2;
      return { ...number, text, length: text.length, maxLength, pattern: `\\d{1,${digits}}` };
    }
    if (text === 'a' || text === 'A') {
      before = 'meridiem';
      return { key: 'meridiem', text, length: 2, pattern: '[ap]m?' };
    }
    return { key: `${before}_sep`, text, length: text.length, pattern: '[^\\dymdhsap]+' };
  });
}

function normalise({ key, text, length, range }: Token & { key: DateField }, parsed: ParsedDateText): string {
  const typed = parsed[key]!;
  if (!range) {
    const meridiem = /^p/i.test(typed) ? 'PM' : 'AM';
    return text === 'a' ? meridiem.toLowerCase() : meridiem;
  }
  const greatest = key === 'day' ? daysOf(Number.parseInt(parsed.month ?? '', 10) || 1) : range[1];
  const number = Math.min(Math.max(Number.parseInt(typed, 10), range[0]), greatest);
  const value = String(number).padStart(parsed[`${key}_sep`] === undefined ? 0 : length, '0');
  if (key !== 'year' || length !== 2 || value.length >= 4) return value;
  return value.padStart(2, '0').padStart(4, '20');
}

/** February has 29: the year may not be typed yet. */
const daysOf = (month: number) => (month === 2 ? 29 : [4, 6, 9, 11].includes(month) ? 30 : 31);
