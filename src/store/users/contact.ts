/*
 * Turns the telephone numbers and e-mail addresses of users into text to show, whole or masked. A
 * number is parted from what follows it, stripped to its digits and read from the right, so that a
 * country code is whatever stands before the last ten. `getUserPhoneNumber` picks one of a user's
 * numbers and sends it through the same formatting.
 */
import { splitPhoneNumber } from '@/platform';
import { groupPhoneDigits } from '@/utils';
import type { User } from '../records/users';

/**
 * "(555) 123-4567", or "+44-555-123-4567" from abroad, with its extension if it has one. A `mask` character hides all but
 * the last four digits.
 */
export function formatPhoneNumber(
  phone: string | number | null | undefined,
  { mask }: { mask?: string } = {},
): string {
  const { number, rest } = splitPhoneNumber(String(phone ?? ''));
  // The number is formatted alone and gets its tail back. Under a mask the tail is dropped:
  // "8005551234x20" gives "(XXX) XXX-1234".
  if (rest && !mask) return `${formatPhoneNumber(number)} ${rest}`;
  // "1-800-GET-CARE"
  if (/\d.*\p{L}/u.test(number) && !mask) return number;
  const digits = number.replace(/\D/g, '');
  if (digits.length < 10) return digits;
  const hide = (part: string) => (mask ? part.replace(/\d/g, mask) : part);
  // Empty for ten digits. "15551234567" gives "1", which isn't shown.
  const country = digits.slice(0, -10);
  const [area, exchange, line] = [digits.slice(-10, -7), digits.slice(-7, -4), digits.slice(-4)];
  return country && country !== '1'
    ? `+${hide(country)}-${hide(area)}-${hide(exchange)}-${line}`
    : `(${hide(area)}) ${hide(exchange)}-${line}`;
}

/** "xxx-xxx-4567" */
export const maskPhoneNumber = (phone: string | number | null | undefined) =>
  groupPhoneDigits(phone, { mask: true });

export function getUserPhoneNumber(user: User | null | undefined, format = true): string | undefined {
  // With `||`, an empty string also gives way to the next number.
  const phone = user?.phone_cell || user?.phone_home || user?.phone_work || user?.phone || undefined;
  return format ? formatPhoneNumber(phone) : phone;
}

/** Nothing for the made-up address of a patient who was registered without one. */
export const getEmailAddress = (user: User | null | undefined) =>
  /^noemail-\d+@/i.test(user?.email ?? '') ? undefined : user?.email;

/** "a•••e@example.com" */
export function maskEmailAddress(email: string | null | undefined): string {
  const [name = '', domain] = (email ?? '').split('@');
  if (domain === undefined) return name;
  const hidden = name.length > 2 ? name[0] + '•'.repeat(name.length - 2) + name.at(-1) : name;
  return `${hidden}@${domain}`;
}
