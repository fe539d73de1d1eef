import { en_US } from './english';
import type { Locale } from './locale';
import type { LocaleTable } from './types';

export const tables: Record<Locale, LocaleTable> = { en_US, es_MX: en_US };
