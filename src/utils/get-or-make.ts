interface Table<Key, Value> {
  get(key: Key): Value | undefined;
  set(key: Key, value: Value): unknown;
}

/** The value kept under the key, made at the first call. */
export function getOrMake<Key, Value extends object>(
  table: Table<Key, Value>,
  key: Key,
  make: () => Value,
): Value {
  const found = table.get(key);
  if (found) return found;
  const made = make();
  table.set(key, made);
  return made;
}
