/** A complete number, and what a person wrote behind it: an extension, or another number. */
export function splitPhoneNumber(phone: string): { number: string; rest: string } {
  const [, number = phone] = /^((?:[^\p{L}\d#,;/]*\d){10,})/u.exec(phone) ?? [];
  const rest = phone.slice(number.length).trim();
  return { number, rest: /[\p{L}\d]/u.test(rest) ? rest : '' };
}

/** Such as "1-800-GET-CARE" */
const SPELT = /^\W*(1\W*)?[2-9](?!11)\d\d\W[^a-z]*[A-Z]/;
const KEYS = '22233344455566677778889999';

/** What the dialler gets. An extension follows after a pause. */
export function toDialledNumber(phone: string): string {
  const { number, rest } = splitPhoneNumber(phone);
  const [, extension] = /^\D*(\d{1,6})\D*$/.exec(rest) ?? [];
  const digits = SPELT.test(number)
    ? number.replace(/[A-Z]/g, (letter) => KEYS[letter.charCodeAt(0) - 65]!)
    : number;
  return digits.replace(/[^\d+*#,]/g, '') + (extension ? `,${extension}` : '');
}
