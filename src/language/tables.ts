/*
 * Pairs each locale with its table; the type demands all.
 */
import { en_US } from './english';
import type { Locale } from './locale';
import { es_MX } from './spanish';
import type { LocaleTable } from './types';

export const tables: Record<Locale, LocaleTable> = { en_US, es_MX };
