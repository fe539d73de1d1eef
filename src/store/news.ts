/** Whether a record of an answer tells anything that the store doesn't have: who writes only such draws nothing in vain. */
export const tellsNews = (record: object, stored: object | null | undefined): boolean =>
  Object.entries(record).some(
    ([name, value]) => JSON.stringify(value) !== JSON.stringify(Reflect.get(stored ?? {}, name)),
  );
