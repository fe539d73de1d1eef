import { isPlainObject } from '@/utils';

/** Members by these names never leave the device: personal details, credentials and payment data. */
const BLOCKED =
  /email|password|full_?name|first_?name|last_?name|dob|phone|address|line1|line2|city|state|zip|history|token|authorization|secret|card|number|cvc/i;

const WITHHELD = '[withheld]';
const MAX_DEPTH = 8;
const MAX_ITEMS = 100;
const MAX_LENGTH = 10_000;

/** Members inside a text: in an address's query, and in JSON. */
const IN_TEXTS = [/([?&#]([^=&#\s]+)=)[^&#\s"']+/g, /("([^"\\]+)"\s*:\s*)("(?:[^"\\]|\\.)*"|[\w.+-]+)/g];

function cleanText(text: string): string {
  let result = text.slice(0, MAX_LENGTH);
  for (const pattern of IN_TEXTS) {
    result = result.replace(pattern, (all, start: string, name: string) =>
      BLOCKED.test(name) ? `${start}${WITHHELD}` : all,
    );
  }
  return result
    .replace(/\b(Basic|Bearer) [\w.+/=~-]+/g, `$1 ${WITHHELD}`)
    .replace(/[\w.+-]+@[\w-]+(\.[\w-]+)+/g, WITHHELD);
}

/**
 * A copy that may be sent to those who run the service: plain data without the blocked members. What is neither
 * data nor an error, such as a component or an element of the page, becomes its kind's name.
 */
export function cleanForReport(value: unknown, depth = 0): unknown {
  if (typeof value === 'string') return cleanText(value);
  if (typeof value === 'bigint') return String(value);
  if (value === null || typeof value !== 'object') return typeof value === 'function' ? '[function]' : value;
  if (depth > MAX_DEPTH) return '[…]';
  if (Array.isArray(value)) return value.slice(0, MAX_ITEMS).map((item) => cleanForReport(item, depth + 1));
  if (value instanceof Date) return value;
  const isError = value instanceof Error;
  if (!isError && !isPlainObject(value)) return `[${value.constructor?.name ?? 'object'}]`;
  const members = Object.entries(value).map(([name, member]) => [
    name,
    BLOCKED.test(name) ? WITHHELD : cleanForReport(member, depth + 1),
  ]);
  const own = Object.fromEntries(members) as Record<string, unknown>;
  if (!isError) return own;
  return { ...own, name: value.name, message: cleanText(value.message), stack: cleanText(value.stack ?? '') };
}
