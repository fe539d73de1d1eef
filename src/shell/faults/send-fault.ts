import { http } from '@/platform';
import type { EnvironmentConfig } from '../config';
import { cleanForReport } from './clean-for-report';

/** A fault as its finder tells it. */
export interface Fault {
  error?: unknown;
  params?: unknown;
  context?: object;
  environment?: object;
  [field: string]: unknown;
}

type Settings = Partial<EnvironmentConfig['services']['airbrake']> | undefined;

const DEFAULT_HOST = 'https://api.airbrake.io';

/**
 * Tells those who run the service of a fault, without secrets or personal data. Without a project nothing is sent.
 * A report that doesn't arrive is lost in silence: to log it would be a fault again.
 */
export function sendFault(settings: Settings, { error, ...notice }: Fault): void {
  const { projectID, apiKey, host = DEFAULT_HOST } = settings ?? {};
  if (!projectID || !apiKey) return;
  const body = JSON.stringify(cleanForReport({ ...notice, errors: [describe(error)] }));
  http
    .fetch(`${host}/api/v3/projects/${projectID}/notices?key=${encodeURIComponent(apiKey)}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body,
    })
    .catch(() => {});
}

function describe(error: unknown) {
  if (!(error instanceof Error)) return { type: 'Error', message: textOf(error), backtrace: [] };
  const { name: type, message, stack, ...details } = cleanForReport(error) as Record<string, unknown>;
  return { type, message, backtrace: readStack(String(stack)), details };
}

const textOf = (value: unknown) =>
  typeof value === 'string' ? value : JSON.stringify(cleanForReport(value));

/** "at call (https://host/file.js:12:5)" as its parts. */
const readStack = (stack: string) =>
  [...stack.matchAll(/at (?:(\S.*?) \()?(\S+?):(\d+):(\d+)\)?$/gm)].map((match) => ({
    function: match[1] ?? '',
    file: match[2],
    line: Number(match[3]),
    column: Number(match[4]),
  }));
