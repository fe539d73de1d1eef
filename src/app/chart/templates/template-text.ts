import { langTerm } from '@/language';
import { loadPart } from '@/platform';
import { escapeHTML } from '@/utils';

/** Stands for a line break within a value, so that the output has one line for each of the source. */
const BREAK = '{~n}';
const PLACEHOLDERS = /\{[^}]+\}/g;

/** The engine is large, and most charts never need it. */
export const loadTemplateEngine = () => loadPart(() => import('./template-engine'));

/** The text of a robust template; nothing when it can't be rendered. Rejects when the engine can't be loaded. */
export async function compileDustTemplate(
  source: string | null | undefined,
  variables: Readonly<Record<string, unknown>>,
): Promise<string | undefined> {
  if (!source) return undefined;
  const { renderDust } = await loadTemplateEngine();
  const inOneLine = Object.entries(variables).map(([name, value]) => [
    name,
    // The engine takes the number 0 for no answer, and its line would go.
    typeof value === 'string' || typeof value === 'number' ? String(value).replace(/\r?\n/g, BREAK) : value,
  ]);
  try {
    const output = await renderDust(source, { ...Object.fromEntries(inOneLine), _default: '' });
    return replaceEmptyLines(source, output).replaceAll('&amp;', '&');
  } catch (error) {
    console.error('A chart template could not be rendered:', error);
    return undefined;
  }
}

/** Leaves out lines whose values are all empty, and headings with nothing under them. */
function replaceEmptyLines(source: string, output: string): string {
  const sourceLines = source.split(/\r?\n/);
  const lines = output.split(/\r?\n/);
  const says = (line: string, index: number) => {
    const original = sourceLines[index]?.trim() ?? '';
    const bare = original.replace(PLACEHOLDERS, '').trim();
    if (bare !== original && line === bare) return false;
    const isLoneHeading = line === original && line.endsWith(':') && !lines[index + 1];
    return line !== '' && !isLoneHeading;
  };
  return lines
    .map((line) => line.trim())
    .filter(says)
    .map((line) => line.replaceAll(BREAK, '\n'))
    .join('\n\n');
}

const NAME_PLACE = /<\s*span\s+class\s*=\s*["']physician-name["']\s*>.*?<\s*\/\s*span\s*>|~signature~/;

/** The signature line of an attestation as HTML, with the name as far as it has been typed. */
export function fillSignatureLine(html: string | null | undefined, name: string | null | undefined): string {
  const missing = `<span class="italic-text">(${escapeHTML(langTerm('provider_no_response_given'))})</span>`;
  const line = (html ?? '')
    .replace(/\s+/g, ' ')
    .replace(NAME_PLACE, () => (name ? escapeHTML(name) : missing));
  return `<div>${line}</div>`;
}
