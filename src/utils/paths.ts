const steps = new Map<string, string[]>();

/** "body.error_codes[0]" as its member names. */
function parsePath(path: string): string[] {
  let parsed = steps.get(path);
  if (!parsed) {
    parsed = path
      .replace(/\[(\w+)\]/g, '.$1')
      .split('.')
      .filter(Boolean);
    if (steps.size > 5000) steps.clear();
    steps.set(path, parsed);
  }
  return parsed;
}

/** The value at a path, or the fallback when nothing is there. */
export function get<T = unknown>(object: unknown, path: string | number): T | undefined;
export function get<T>(object: unknown, path: string | number, fallback: T): T;
export function get(object: unknown, path: string | number, fallback?: unknown): unknown {
  let value = object;
  for (const step of parsePath(String(path))) {
    if (value == null) return fallback;
    value = (value as Record<string, unknown>)[step];
  }
  return value ?? fallback;
}

const UNSAFE_STEPS = new Set(['__proto__', 'constructor', 'prototype']);

/** Writes a value at a path, making the records and lists on the way. Answers the object. */
export function set<T>(object: T, path: string, value: unknown): T {
  if (object == null) return object;
  const names = path
    .replace(/\[(\w+)\]/g, '.#$1')
    .split('.')
    .filter(Boolean);
  if (names.length === 0 || names.some((name) => UNSAFE_STEPS.has(name.replace('#', '')))) return object;
  let target = object as Record<string, unknown>;
  names.forEach((name, index) => {
    const key = name.replace('#', '');
    if (index === names.length - 1) {
      target[key] = value;
      return;
    }
    if (target[key] === null || typeof target[key] !== 'object') {
      target[key] = /^#\d+$/.test(names[index + 1]!) ? [] : {};
    }
    target = target[key] as Record<string, unknown>;
  });
  return object;
}
