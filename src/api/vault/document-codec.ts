import { readJSON } from '../read-json';

/*
 * A document travels as base64 of JSON whose texts are percent-encoded. The member __cr says how: 1 as
 * `encodeURIComponent` does, 0 or none in the older `escape` form.
 */

/** Half of a character that needs two, as when an emoji was cut: it has no encoding. */
const HALF_CHARACTERS = /\p{Surrogate}/gu;

const encodeText = (text: string) => encodeURIComponent(text.replace(HALF_CHARACTERS, '\uFFFD'));

const decodeEscapes = (text: string) =>
  text.replace(/%u([\da-f]{4})|%([\da-f]{2})/gi, (_, long, short) =>
    String.fromCharCode(Number.parseInt(long ?? short, 16)),
  );

export function encodeDocument(document: object): string {
  const json = JSON.stringify({ ...document, __cr: 1 }, (_name, value) =>
    typeof value === 'string' ? encodeText(value) : value,
  );
  // The names of members aren't percent-encoded: written like this, any of them is plain ASCII.
  return btoa(
    json.replace(/[\u0080-\uFFFF]/g, (char) => `\\u${char.charCodeAt(0).toString(16).padStart(4, '0')}`),
  );
}

/** Reads an encoded document; base64url is understood as well. An empty text is an empty document. */
export function parseDocument<T extends object>(encoded: string | null | undefined): T {
  if (!encoded) return {} as T;
  try {
    const json = atob(encoded.replaceAll('-', '+').replaceAll('_', '/'));
    const version = Number(/"__cr"\s*:\s*(\d+)/.exec(json)?.[1] ?? 0);
    const decodeText = version === 0 ? decodeEscapes : decodeURIComponent;
    const { __cr, ...document } = readJSON(json, (_name, value) =>
      typeof value === 'string' ? decodeText(value) : value,
    );
    return document;
  } catch (error) {
    console.error('Error decoding Vozeza document.');
    throw error;
  }
}
