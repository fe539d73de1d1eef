/** Whether a record of an answer tells anything that the store doesn't have. Any other would draw the screens in vain. */
export const tellsNews = (record: object, stored: object | null | undefined): boolean =>
  Object.entries(record).some(
    ([name, value]) => JSON.stringify(value) !== JSON.stringify(Reflect.get(stored ?? {}, name)),
  );
