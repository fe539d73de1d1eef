/** True for a value that is missing or has nothing to read in it, such as " " or an empty list. */
export const isBlank = (value: unknown) => value == null || String(value).trim() === '';
