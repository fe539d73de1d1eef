// A new attendee is typed as one line: "First Last (address)".
import { capitalize } from '@/utils';

export interface NamedAttendee {
  id?: number | null;
  first_name?: string | null;
  last_name?: string | null;
  full_name?: string | null;
  email?: string | null;
}

/** Stands between the parentheses, selected, until the address is typed over it. */
const PROMPT = 'email';

const WIDE = '\\u00A0-\\uD7FF\\uF900-\\uFDCF\\uFDF0-\\uFFEF';
const LETTER = `[a-z${WIDE}]`;
const SIGN = `[a-z\\d${WIDE}]`;
const INNER = `[a-z\\d${WIDE}._~-]`;
const RUN = `[a-z\\d${WIDE}!#$%&'*+/=?^_\`{|}~-]+`;
const LOCAL_PART = `${RUN}(\\.${RUN})*|"([^"\\\\]|\\\\.)*"`;
const LAST_LABEL = `(?=${INNER}*${LETTER}{2})${LETTER}${INNER}*${LETTER}`;
const ADDRESS = new RegExp(`^(${LOCAL_PART})@${SIGN}(${INNER}*${SIGN})?\\.${LAST_LABEL}$`, 'i');

function splitLine(line: string): [first: string, last?: string, contact?: string] {
  const [first = '', last, contact] = line.trimStart().split(/\s+/);
  return [first, last, contact?.replace(/[()]/g, '')];
}

/** The line as it should stand after a keystroke, and the caret or the selection; -1 is its end. */
export function shapeLine(typed: string, previous: string): { text: string; caret: number | number[] } {
  const [first, last, contact] = splitLine(typed.replace(/^[^\p{L}\p{N}_]+/u, ''));
  const names = last === undefined ? first : `${first} ${last}`;
  const wasErased = contact === '' && Boolean(splitLine(previous)[2]);
  if (contact === undefined || wasErased) return { text: names, caret: -1 };
  const shown = contact || PROMPT;
  return { text: `${names} (${shown})`, caret: shown === PROMPT ? [-2 - PROMPT.length, -2] : -2 };
}

/** Whether the names are done, and the address has begun. */
export const hasContact = (line: string) => /\S\s+\S+\s\(/.test(line);

/** The new attendee that a whole line names. */
export function readLine(line: string): NamedAttendee | undefined {
  const [first, last = '', email = ''] = splitLine(line);
  if (!ADDRESS.test(email)) return undefined;
  const [first_name, last_name] = [first, last].map((name) => capitalize(name.toLowerCase()));
  return { id: null, full_name: `${first_name} ${last_name}`, first_name, last_name, email };
}

/** The line for a person. The e-mail address is shown only as long as they have no user record. */
export function writeLine({ id, first_name, last_name, email }: NamedAttendee): string {
  const names = [first_name, last_name].flatMap((name) => name?.match(/\S+/) ?? []).join(' ');
  return names && id == null && email ? `${names} (${email})` : names;
}
