/** Ten digits in groups, with or without the country's 1, else as many as stand there. */
const COMPLETE =
  /^[^\d+]*(\+?1[^\d+]*)?\d{3}[^\p{L}\d]*\d{3}[^\p{L}\d]*\d{4}(?!\d)|^([^\p{L}\d#,;/]*\d){10,}/u;

/** A complete number, and what a person wrote behind it: an extension, another number, or "24/7". */
export function splitPhoneNumber(phone: string): { number: string; rest: string } {
  const [number = phone] = COMPLETE.exec(phone) ?? [];
  const rest = phone.slice(number.length).trim();
  return { number, rest: /[\p{L}\d]/u.test(rest) ? rest : '' };
}

/** Such as "1-800-GET-CARE" */
const SPELT = /^\W*(1\W*)?[2-9](?!11)\d\d\W[^a-z]*[A-Z]/;
const KEYS = '22233344455566677778889999';

/** What the dialler gets. An extension follows after a pause. */
export function toDialledNumber(phone: string): string {
  const { number, rest } = splitPhoneNumber(phone);
  const [, extension] = /^\D*(\d{1,6})\W*$/.exec(rest) ?? [];
  const digits = SPELT.test(number)
    ? number.replace(/[A-Z]/g, (letter) => KEYS[letter.charCodeAt(0) - 65]!)
    : number;
  return digits.replace(/[^\d+*#,]/g, '') + (extension ? `,${extension}` : '');
}
