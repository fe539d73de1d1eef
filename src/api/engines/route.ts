import { nextMoment, type SignIn } from '@/store';
import { get } from '@/utils';
import type { CacheEntry } from './cache';
import type { APIEngine } from './engine';
import type { RoutePath } from './paths';

export type ID = number | string;

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'BLOB:GET';

/** A missing or empty value takes the header of that name out. */
export type HeaderValues = Record<string, string | null | undefined>;

/** What the service answered: header names in lower case, a JSON body parsed. */
export interface APIResponse {
  status: number;
  headers: Record<string, string>;
  body: unknown;
  /** The network failed, and no service has said any of this. */
  isMadeUp?: boolean;
}

/** What a route sends, and how. */
export interface RouteRequest {
  /** "GET" when not given. "BLOB:GET" downloads the answer into a file. */
  method?: Method;
  /** Below the service's versioned prefix, or an address of its own. */
  url?: RoutePath;
  /** The query of a "GET", the body of every other method. */
  data?: unknown;
  headers?: HeaderValues;
  /** The main service's version, 2 when not given; "root" for a path right below the host. */
  API_VERSION?: 1 | 2 | 3 | 4 | 'root';
  /** False lets a route of the main service run without a signed-in user. */
  needsAuthorization?: boolean;
  bypassInternalProxy?: boolean;
  /** The name under which results are kept; without it none is. */
  cache?: string;
  cacheKey?: string;
  cacheInvalid?: (entry: CacheEntry) => boolean;
  /** The name of the file that a download is kept in. */
  fileName?: string;
}

/** What every call may add to the route's own properties. */
export interface CallOptions {
  headers?: HeaderValues;
  skipAirbrake?: boolean;
}

// biome-ignore lint/suspicious/noConfusingVoidType: what a hook without a return answers
type Nothing = undefined | void;

/**
 * One named operation of a service, such as
 *
 *     export const signVisit = mainRoute({
 *       require: ['visitID'],
 *       request: ({ visitID }: { visitID: ID }) => ({ method: 'POST', url: path`/visits/${visitID}/sign` }),
 *       mutator: answers<{ signed_at: string }>(),
 *     });
 *
 * P are the properties of a call, M what the mutator makes of the answer's body, S what `beforeSuccess`
 * makes of that, A what a hook answers in place of a request or a refusal.
 */
export interface RouteDefinition<E extends APIEngine, P, M, S, A> {
  /** Properties, or paths into them ("card.name"), that must have a value; false and [] are values. */
  require?: readonly string[];
  request(props: P, route: APIRoute<unknown, E>): RouteRequest;
  /**
   * Makes the result from the body. Nothing means that the answer was no valid one. Without a mutator, an empty answer is
   * valid.
   */
  mutator?(body: unknown, route: APIRoute<P, E>): M;
  /** The mutator makes do with an empty body, which it gets as {}. */
  mayBeEmpty?: boolean;
  /** Members of the body of which one has to be there for the order, charge or signature to count as done. */
  reads?: readonly string[];
  /** Runs before the request. A value is the result, and nothing is sent. */
  before?(route: APIRoute<P, E>): A | Promise<A>;
  /** Gets the mutator's result and answers what the caller gets; nothing hands out the raw response. */
  beforeSuccess?(result: NonNullable<M>, route: APIRoute<P, E>): S | Promise<S>;
  /** After `route.abort()` its value is the result; what it throws becomes the failure. */
  beforeError?(failure: unknown, route: APIRoute<P, E>): A | Promise<A>;
  /** Throws the response to refuse it; in place of the check for a status from 200 to 299. */
  validateNetworkResponse?(response: APIResponse, route: APIRoute<P, E>): void;
}

type Result<S, A> =
  | Exclude<S, Nothing | null>
  | Exclude<A, Nothing | null>
  | (Extract<S, Nothing> extends never ? never : APIResponse);

export type AnyDefinition = RouteDefinition<APIEngine, unknown, unknown, unknown, unknown>;

declare const types: unique symbol;

/** A route with the types of its call: its properties and its result. */
export interface Route<P, R> {
  readonly definition: AnyDefinition;
  /** The name of its operation. */
  name?: string;
  readonly [types]?: (props: P) => R;
}

/** The function that declares the routes of one engine. */
export const routesOf =
  <E extends APIEngine>() =>
  <P, M = Record<string, unknown>, S = NonNullable<M>, A = undefined>(
    definition: RouteDefinition<E, P, M, S, A>,
  ): Route<P, Result<S, A>> => ({ definition: definition as AnyDefinition });

/** The mutator of a route whose body is the result as it stands. */
export const answers =
  <T>() =>
  (body: unknown) =>
    body as T;

type CallArguments<P> = Record<never, never> extends P ? [props?: P & CallOptions] : [props: P & CallOptions];

/** Each route as an operation. It answers nothing when the route was aborted, as without a signed-in user. */
export type RouteOperations<Routes> = {
  [Name in keyof Routes]: Routes[Name] extends Route<infer P, infer R>
    ? (...args: CallArguments<P>) => Promise<R | undefined>
    : never;
};

/** One call of a route. */
export class APIRoute<P = unknown, E extends APIEngine = APIEngine> {
  readonly definition: AnyDefinition;
  readonly name: string;
  readonly request: RouteRequest = {};
  /** The moment of the call, for `dateAnswer` of the store. */
  readonly asked = nextMoment();
  /** For whom it is. */
  readonly signIn: SignIn | undefined;
  /** Where the request goes. */
  address = '';
  /** True after `abort`: no request is sent, and the call resolves. */
  cancelled = false;
  /** True once the service has answered that it took the request. */
  isTaken = false;

  constructor(
    readonly engine: E,
    { definition, name = '' }: Route<never, unknown>,
    readonly props: P & CallOptions,
  ) {
    this.definition = definition;
    this.name = name;
    this.signIn = engine.host.getStore()?.signIn;
  }

  /** Fails the call, before anything is sent, when one of the properties has no value. */
  require(...paths: string[]): void {
    const missing = paths.find((name) => get(this.props, name) == null);
    if (missing) throw new TypeError(`${this.name}: "${missing}" is required`);
  }

  abort(): void {
    this.cancelled = true;
  }

  /** Runs another route of the same service. */
  call<Q, R>(route: Route<Q, R>, ...[props]: CallArguments<Q>): Promise<R | undefined> {
    return this.engine.run(route, props as Q & CallOptions);
  }

  getConfigValue<T>(path: string): T | undefined;
  getConfigValue<T>(path: string, fallback: T): T;
  getConfigValue<T>(path: string, fallback?: T): T | undefined {
    return this.engine.getConfigValue(path) ?? fallback;
  }

  /** Fails with an `APIError`; errors and codes left out are those of the response. */
  throwError(response: unknown, errors?: unknown, errorCodes?: unknown): never {
    return this.engine.throwError(this, response, errors, errorCodes);
  }
}
