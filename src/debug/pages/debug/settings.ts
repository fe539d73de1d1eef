import type { ApplicationServices } from '@/framework';
import { storage } from '@/platform';
import { decodeBase64, get } from '@/utils';

/** What the root component takes for its next start. */
export const PRACTICE_OVERRIDE = '_rarezePracticeOverride';
export const ENVIRONMENT_OVERRIDE = '_rarezeEnvironmentOverride';

export interface Place {
  environment: string;
  practiceHandle?: string | null;
}

export type MovableApplication = Pick<
  ApplicationServices,
  'getEnvironment' | 'getState' | 'loadPractice' | 'logout' | 'setEnvironment'
>;

/** Takes the application to another practice or environment. Neither may see the session of the one before. */
export async function moveTo(app: MovableApplication, { environment, practiceHandle }: Place): Promise<void> {
  const isNewPractice = Boolean(practiceHandle) && practiceHandle !== app.getState('practiceHandle');
  const isNewEnvironment = environment !== app.getEnvironment();
  if (isNewPractice || isNewEnvironment) {
    // The device forgets the session also when the service can't be told.
    await app.logout({ navigate: false, loadPractice: !isNewEnvironment }).catch(() => undefined);
    app.setEnvironment(environment);
    if (practiceHandle) await app.loadPractice(practiceHandle);
  }
  if (!practiceHandle) await storage.removeItem(PRACTICE_OVERRIDE, 'session');
  else if (isNewPractice) await storage.setItem(PRACTICE_OVERRIDE, practiceHandle, 'session');
}

/** "10.0.0.7:8085" as its parts. Only the digits of the port count. */
export function readConsoleAddress(text: string): { host: string; port: number | undefined } {
  const [host = '', port = ''] = text.split(':');
  const digits = port.replace(/\D/g, '');
  return { host: host.trim(), port: digits ? Number(digits) : undefined };
}

export interface LastError {
  error?: { message?: string };
}

/** The record in a stored text, or nothing when that isn't base64 of JSON. */
export function decodeLastError(stored: string): LastError | undefined {
  try {
    const record: unknown = JSON.parse(new TextDecoder().decode(decodeBase64(stored)));
    return record ? { error: { message: get<string>(record, 'error.message') } } : undefined;
  } catch {
    return undefined;
  }
}
