/** "Tom & Jerry's" as "tom_and_jerrys". */
export function toSnakeCase(text: string): string {
  return text.toLowerCase().replace(/&+/g, 'and').replace(/\s+/g, '_').replace(/\W/g, '');
}

/** Lets a long name, such as a drug's, wrap after each of its signs. */
export function addZeroWidthSpaces(text: string): string {
  return text.replace(/[/;.,-]/g, '$&\u200b');
}
