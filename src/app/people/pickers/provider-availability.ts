import type { User } from '@/store';
import { noe } from '@/utils';

/** How a provider can be seen, as the term that says so. In the mode "all", being there now needs a schedule too. */
export function getProviderAvailability(
  provider: User,
  mode?: string,
): 'available' | 'appointment_only' | 'no_availability' {
  if (provider.is_available && (mode !== 'all' || !noe(provider.schedulability))) return 'available';
  return provider.is_schedulable ? 'appointment_only' : 'no_availability';
}
