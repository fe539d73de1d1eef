import { addFormatter } from './registries';

/** "+1 (555) 123-4567" as "555-123-4567"; masked, "xxx-xxx-4567". */
export function groupPhoneDigits(phone: unknown, { mask = false, maskChar = 'x' } = {}): string {
  const digits = String(phone ?? '')
    .replace(/\D/g, '')
    .replace(/^1(?=\d{10}$)/, '');
  const groups = [digits.slice(0, 3), digits.slice(3, 6), digits.slice(6)].filter(Boolean);
  return groups
    .map((group, index) => (mask && index < groups.length - 1 ? group.replace(/\d/g, maskChar) : group))
    .join('-');
}

addFormatter('phone', (value, mode, options) =>
  mode === 'format' && value ? groupPhoneDigits(value, options) : value,
);
