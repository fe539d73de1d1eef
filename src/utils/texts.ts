/** First letter upper-cased, the rest unchanged; with `everyWord`, of every word. */
export function capitalize(text: string | null | undefined, everyWord = false): string {
  const value = text ?? '';
  return everyWord
    ? value.replace(/(^|\s)(\p{L})/gu, (_, space, letter) => space + letter.toUpperCase())
    : value.charAt(0).toUpperCase() + value.slice(1);
}

/** "practice_providerName" as "Practice provider name"; with `everyWord`, "Practice Provider Name". */
export function prettify(name: string | null | undefined, everyWord = false): string {
  const words = (name ?? '')
    .replace(/([a-z0-9])([A-Z])/g, '$1 $2')
    .replace(/[\s_-]+/g, ' ')
    .trim();
  return capitalize(words, everyWord);
}

/** JSON text that never fails: cycles and what JSON can't hold are left out. */
export function safeJSONStringify(value: unknown, space?: number): string {
  const line: unknown[] = [];
  function replace(this: unknown, _key: string, item: unknown) {
    if (typeof item === 'bigint') return String(item);
    if (item === null || typeof item !== 'object') return item;
    while (line.length > 0 && line[line.length - 1] !== this) line.pop();
    if (line.includes(item)) return undefined;
    line.push(item);
    return item;
  }
  try {
    return JSON.stringify(value, replace, space) ?? '';
  } catch {
    return '';
  }
}

export function escapeHTML(text: string): string {
  return text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);
}
