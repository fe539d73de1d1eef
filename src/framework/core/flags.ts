import { capitalize } from '@/utils';

/** Component flags by name, each a single bit. */
export type FlagSet = Readonly<Record<string, number>>;

export const BASE_FLAGS: FlagSet = Object.freeze({
  DISABLED: 1,
  FOCUSSED: 2,
  HOVERED: 4,
  ERROR: 8,
  VIEW_ONLY: 16,
  HIDDEN: 32,
  LOADING: 64,
});

const names = new Map<string, string>();

/** "viewOnly" for VIEW_ONLY. */
export function flagName(key: string): string {
  let name = names.get(key);
  if (!name) {
    name = key.toLowerCase().replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase());
    names.set(key, name);
  }
  return name;
}

const cache = new Map<string, readonly string[]>();

/**
 * The style entries that apply to an element: "caption", "captionPressed", "defaultCaption",
 * "defaultCaptionPressed". Later ones win; names without an entry in the sheet are skipped.
 */
export function generateStyleNames(
  prefix: string | null | undefined,
  element: string,
  flags?: readonly (string | false | null | undefined)[] | Readonly<Record<string, unknown>> | null,
): readonly string[] {
  const names = (
    Array.isArray(flags)
      ? flags
      : Object.entries(flags ?? {}).flatMap(([name, value]) => (value ? [name] : []))
  ).filter(Boolean) as string[];
  const key = `${prefix ?? ''}/${element}/${names.join()}`;
  let result = cache.get(key);
  if (!result) {
    const withFlags = (name: string) => [name, ...names.map((flag) => name + capitalize(flag))];
    result = [...withFlags(element), ...(prefix ? withFlags(prefix + capitalize(element)) : [])];
    cache.set(key, result);
  }
  return result;
}
