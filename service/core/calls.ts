import type { Context } from 'hono';
import type { User } from '../records';
import type { World } from '../world';
import { parseQuery } from './input';
import { inLanguage } from './language';
import { missing, Refusal } from './refusals';
import type { Fields } from './tables';

export interface Cookies {
  get(name: string): string | undefined;
  /** Null takes the cookie back. */
  set(name: string, value: string | null): void;
}

/** One request, taken apart. */
export interface OpenCall {
  world: World;
  /** Who is signed in. */
  user?: User;
  /** The session token that the request carried, in its header or cookie. */
  token?: string;
  /** The named steps of the path. */
  params: Record<string, string>;
  /** The query's members, with those of the body over them. */
  data: Fields;
  request: Context['req'];
  cookies: Cookies;
}

export type Call = OpenCall & { user: User; token: string };

type Answer = unknown;

/**
 * Routes by method, version and path: "PUT v3 /visits/:visitID". A handler answers the JSON body, or a
 * whole response. Every route needs a signed-in user unless its handler is wrapped in `open`.
 */
export type Routes = Record<string, ((call: Call) => Answer) | Open>;

interface Open {
  open: (call: OpenCall) => Answer;
}

export const open = (handle: (call: OpenCall) => Answer): Open => ({ open: handle });

export const OK = { success: true };

const PREFIXES: Record<string, string> = { root: '', vault: '/vault/v1' };

export const routePath = (version: string, path: string) => (PREFIXES[version] ?? `/api/${version}`) + path;

export async function answerCall(
  context: Context,
  handler: Routes[string],
  call: Omit<OpenCall, 'data' | 'params' | 'request'>,
): Promise<Response> {
  if (!('open' in handler) && !call.user) throw new Refusal(401, 'Please sign in.', 'not-authorized');
  const full = {
    ...call,
    params: context.req.param() as Record<string, string>,
    data: { ...parseQuery(new URL(context.req.url).search), ...(await readBody(context)) },
    request: context.req,
  };
  // In the language of the account, or of the device when there is no account or it has not chosen one.
  const locale = call.user?.locale ?? context.req.header('accept-language');
  const answer = await inLanguage(locale, () =>
    'open' in handler ? handler.open(full) : handler(full as Call),
  );
  // Through the context, which holds the cookies that the call has set.
  if (answer instanceof Response) return context.newResponse(answer.body, answer);
  // The application takes an empty answer for a failure.
  if (answer == null) throw missing('What you asked for');
  return inLanguage(locale, () => context.json(answer as object));
}

async function readBody(context: Context): Promise<Fields> {
  const type = context.req.header('content-type') ?? '';
  if (context.req.method === 'GET' || type.startsWith('multipart/')) return {};
  const body = await context.req.text();
  if (body.trim() === '') return {};
  if (type.startsWith('application/x-www-form-urlencoded')) return parseQuery(body);
  try {
    const parsed = JSON.parse(body);
    if (parsed !== null && typeof parsed === 'object' && !Array.isArray(parsed)) return parsed;
  } catch {
    // Refused below, like any other body that is no record.
  }
  throw new Refusal(400, 'The request could not be read.', 'invalid-parameters');
}
