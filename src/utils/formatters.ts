import { addFormatter } from './registries';
import { noe, toNumber } from './values';

const ADDRESS_PARTS = ['line1', 'line2', 'city', 'state', 'zipCode', 'country'] as const;

export function initializeCustomFormatters(): void {
  // { line1: '1 Main St', city: 'Springfield', state: 'IL' } as "1 Main St, Springfield, IL".
  addFormatter('address', (value, mode, options) => {
    if (mode === 'unformat') return value;
    const address = (value ?? {}) as Readonly<Record<string, unknown>>;
    const parts = { ...address, zipCode: address.zipCode ?? address.zip } as Readonly<
      Record<string, unknown>
    >;
    return ADDRESS_PARTS.filter((name) => options?.[name] !== false && !noe(parts[name]))
      .map((name) => parts[name])
      .join(', ');
  });

  addFormatter('zipCode', (value, mode) =>
    mode === 'unformat' || noe(value)
      ? value
      : String(value)
          .replace(/\D/g, '')
          .replace(/(\d{5})(\d{4})/g, '$1-$2'),
  );
}

// A number text with the wanted decimals, not above the greatest allowed one; "" when it begins with no number.
addFormatter('number', (value, _mode, { decimalPlaces, noLocale, formatClampRange } = {}) => {
  if (noe(value)) return value;
  const number = Number.parseFloat(String(value).replace(/,/g, ''));
  if (Number.isNaN(number)) return '';
  const clamped = Math.min(number, toNumber(formatClampRange, Number.POSITIVE_INFINITY));
  const digits = toNumber(decimalPlaces);
  if (noLocale) return digits === undefined ? String(clamped) : clamped.toFixed(digits);
  return clamped.toLocaleString('en-US', {
    minimumFractionDigits: digits,
    maximumFractionDigits: digits ?? 20,
  });
});
