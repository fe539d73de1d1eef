/*
 * Shapes records into JSON:API answers. `document` writes the main resources and, while writing,
 * collects whatever they relate to, at any depth; `page` cuts a list and counts it, and its `meta`
 * fits that of a document.
 */
import { number } from './input';
import type { Fields } from './tables';

export interface Resource {
  type: string;
  attributes: Fields & { id: number | string };
  related?: Record<string, Resource | Resource[] | null | undefined>;
}

interface Identifier {
  id: string;
  type: string;
}

export const resource = (
  type: string,
  attributes: Fields & { id: number | string },
  related?: Resource['related'],
): Resource => ({ type, attributes, related });

/** A JSON:API document: the resources, and beside them once each everything they relate to. */
export function document(data: Resource | Resource[], meta: Fields = {}) {
  const included = new Map<string, object>();

  function identify(item: Resource): Identifier {
    const identifier = { id: String(item.attributes.id), type: item.type };
    const key = `${identifier.type}:${identifier.id}`;
    if (!included.has(key)) {
      // The empty entry marks the resource as met before its own relations are followed. Without
      // it, two resources that relate to each other would recurse without end.
      included.set(key, {});
      included.set(key, write(item));
    }
    return identifier;
  }

  function write({ type, attributes, related = {} }: Resource) {
    const relationships = Object.fromEntries(
      Object.entries(related).map(([name, value]) => [
        name,
        { data: Array.isArray(value) ? value.map(identify) : value ? identify(value) : null },
      ]),
    );
    return { id: String(attributes.id), type, attributes, relationships };
  }

  return {
    data: Array.isArray(data) ? data.map(write) : write(data),
    included: [...included.values()],
    meta,
  };
}

/**
 * The asked page of the matching records and its counts: `total` counts the list before it was searched,
 * `total_in_set` what matches.
 */
export function page<T>(matching: T[], data: Fields, total = matching.length) {
  // Offset 20 and limit 10 show the records at 20 to 29. A negative offset counts as 0, a limit of
  // 0 or none shows all the rest, and -10 works as 10.
  const start = Math.max(0, number(data['offset']) ?? 0);
  const size = number(data['limit']) || Number.POSITIVE_INFINITY;
  return {
    shown: matching.slice(start, start + Math.abs(size)),
    meta: { total, total_in_set: matching.length },
  };
}
