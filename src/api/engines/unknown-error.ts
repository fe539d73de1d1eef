import { langTerm } from '@/language';
import { DEFAULT_SUPPORT_NUMBER } from '@/utils';
import type { APIHost } from '../host';

/** The text for a failure that nothing explains: whom to call. */
export function createUnknownError(host: APIHost): string {
  const store = host.getStore();
  const phone = store?.selectors.getPracticePreferenceValue(store.getState(), 'support_phone_number');
  return langTerm('system_error', { phone: String(phone || DEFAULT_SUPPORT_NUMBER) });
}
