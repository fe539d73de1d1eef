import type { NavigationServices } from '@/framework';
import type { Store, StoreAction } from '@/store';
import { encodeBase64 } from '@/utils';
import { cleanForReport } from './clean-for-report';

/** The newest of them tell how it came to the error. */
const MAX_ACTIONS = 100;

interface ErrorInformation {
  error?: { message: string; stack?: string };
  route: { flow?: string; page?: string };
  data?: StoreAction[];
}

/** What a developer needs to understand an error, without secrets: a record, or its JSON in base64. */
export function prepareErrorInformation(
  error?: Error | null,
  raw = false,
  navigationService?: Pick<NavigationServices, 'getCurrentFlow' | 'getCurrentPage'> | null,
  store?: Pick<Store, 'recordedActions'> | null,
): string | ErrorInformation {
  const information = cleanForReport({
    error: error ? { message: error.message, stack: error.stack } : undefined,
    route: { flow: navigationService?.getCurrentFlow(), page: navigationService?.getCurrentPage() },
    data: store?.recordedActions.slice(-MAX_ACTIONS),
  }) as ErrorInformation;
  return raw ? information : encodeBase64(new TextEncoder().encode(JSON.stringify(information)));
}
