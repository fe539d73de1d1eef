import { get, getErrorText, isPlainObject, noe } from '@/utils';
import type { APIHost } from '../host';
import { APICacheEngine } from './cache';
import { APIError, getErrorsFromResponse } from './errors';
import { buildURL, isAbsoluteURL } from './paths';
import { sendRequest } from './request';
import {
  type APIResponse,
  APIRoute,
  type CallOptions,
  type HeaderValues,
  type Route,
  type RouteOperations,
  type RouteRequest,
} from './route';
import { createUnknownError } from './unknown-error';

const makeCache = () => new APICacheEngine();

/** The common part of the clients of all outside services: it runs their routes. */
export class APIEngine {
  /** What messages call the service. */
  readonly serviceName: string = 'API';
  private headers: HeaderValues = {};

  constructor(readonly host: APIHost) {}

  async start(): Promise<void> {}

  async stop(): Promise<void> {}

  resetState(): void {
    this.headers = {};
  }

  /** The headers of every request, or of that call; those set at run time come last. */
  getDefaultHeaders(_call?: APIRoute): HeaderValues {
    return {
      'Cache-Control': 'no-cache',
      Accept: 'application/json, text/plain, */*',
      'Content-Type': 'application/json',
      ...this.headers,
    };
  }

  getDefaultHeader(name: string): string | null | undefined {
    return this.getDefaultHeaders()[name];
  }

  setDefaultHeader(name: string, value: string | null | undefined): void {
    this.headers[name] = value;
  }

  getConfigValue<T>(path: string): T | undefined;
  getConfigValue<T>(path: string, fallback: T): T;
  getConfigValue<T>(path: string, fallback?: T): T | undefined {
    return get<T>(this.host.getConfigManager()?.getConfig(), path) ?? fallback;
  }

  /** Where the service is, read anew for each call. */
  protected getLocation(): string {
    return '';
  }

  /** The absolute address of a request. */
  protected resolveAddress(request: RouteRequest, ...prefix: string[]): string {
    const url: string = request.url ?? '';
    return isAbsoluteURL(url) ? url : buildURL(this.getLocation(), ...prefix, url);
  }

  /** The address to use for a request, and the host that a proxy is to pass it on to. */
  buildRequestURL(url: string, _useProxy = true): { url: string; proxyHost?: string } {
    return { url };
  }

  /** One call of a route, from its properties to its result. */
  async run<P, R>(route: Route<P, R>, props?: P & CallOptions): Promise<R | undefined> {
    const call = new APIRoute<unknown>(this, route, props ?? {});
    try {
      this.prepare(call);
    } catch (error) {
      this.throwError(call, error);
    }
    const { cache, cacheKey = '', cacheInvalid } = call.request;
    // Kept for each sign-in, since the service may answer another person differently.
    const kept = call.signIn?.own(makeCache);
    const stored = cache ? kept?.get(cache, cacheKey) : undefined;
    if (stored && !cacheInvalid?.(stored)) return stored.result as R;
    try {
      const result = await this.answer(call);
      if (call.cancelled) return result as R;
      this.success(result, call);
      if (call.request.cache) kept?.set(call.request.cache, cacheKey, result);
      return result as R;
    } catch (failure) {
      return (await this.recover(failure, call)) as R;
    }
  }

  private async answer(call: APIRoute): Promise<unknown> {
    this.before(call);
    if (call.cancelled) return undefined;
    const { before, beforeSuccess } = call.definition;
    const instead = await before?.(call);
    if (call.cancelled || instead != null) return instead;
    const response = await sendRequest(this, call);
    const result = this.readResult(response, call);
    return beforeSuccess ? ((await beforeSuccess(result, call)) ?? response) : result;
  }

  private async recover(failure: unknown, call: APIRoute): Promise<unknown> {
    let reason = failure;
    try {
      const instead = await call.definition.beforeError?.(failure, call);
      if (call.cancelled) return instead;
    } catch (error) {
      reason = error;
    }
    const error = this.error(reason, call);
    error.wasTaken ||= call.isTaken;
    throw error;
  }

  private readResult(response: APIResponse, call: APIRoute): NonNullable<unknown> {
    const invalid = `${this.serviceName} Error: Server returned an invalid response`;
    this.checkBody(response.body, call);
    call.isTaken = true;
    const { mutator } = call.definition;
    const body = readBody(response, call) ?? call.throwError(response, invalid);
    return (mutator ? mutator(body, call) : body) || call.throwError(response, invalid);
  }

  /** Fills in the request of a new call. Later headers win: the engine's, the call's, the route's. */
  private prepare(call: APIRoute): void {
    // Read before the route runs: the request that ends a session still carries its token.
    const headers = { ...this.getDefaultHeaders(call), ...call.props.headers };
    call.require(...(call.definition.require ?? []));
    const request = call.definition.request(call.props, call);
    Object.assign(call.request, request, { headers: { ...headers, ...request.headers } });
    call.address = this.resolveAddress(request);
  }

  /** May change the request or abort the call. */
  protected before(_call: APIRoute): void {}

  /** Fails the call when the body of a good answer tells of an error all the same. */
  protected checkBody(_body: unknown, _call: APIRoute): void {}

  protected success(_result: unknown, _call: APIRoute): void {}

  /** Makes the error that the call rejects with. */
  protected error(failure: unknown, call: APIRoute): APIError {
    return failure instanceof APIError ? failure : this.createError(call, failure);
  }

  protected createError(
    route: APIRoute,
    response: unknown,
    errors: unknown = getErrorsFromResponse(response).errors,
    codes: unknown = getErrorsFromResponse(response).errorCodes,
  ): APIError {
    const unknown = () => createUnknownError(this.host);
    const message = getErrorText(errors || codes, unknown) || unknown();
    return new APIError(message, { response, errors, error_codes: codes, route, engine: this });
  }

  throwError(route: APIRoute, response: unknown, errors?: unknown, errorCodes?: unknown): never {
    throw this.createError(route, response, errors, errorCodes);
  }
}

/** A page, such as a gateway's, in place of what was asked for. */
const HTML = /^\s*<(!doctype|html)/i;

/** The body, unless it is a page in place of data, or is empty although the route reads it. */
function readBody({ status, body }: APIResponse, { definition, request }: APIRoute): unknown {
  // Some routes accept a 404. Whatever its body says, they find no records in it.
  if (status > 299) return isPlainObject(body) ? body : {};
  const { mutator, beforeSuccess, reads } = definition;
  const isRead = mutator ?? beforeSuccess ?? request.method === 'BLOB:GET';
  const { mayBeEmpty = !isRead } = definition;
  if (noe(body) && !Array.isArray(body)) return mayBeEmpty ? {} : undefined;
  const isPage = typeof body === 'string' && HTML.test(body) && !isAbsoluteURL(request.url ?? '');
  const isIncomplete = reads && !reads.some((name) => get(body, name));
  return isPage || isIncomplete ? undefined : body;
}

type EngineClass<E extends APIEngine> = new (host: APIHost) => E;

/** The engine with an operation for each route, under the route's name. */
export function withRoutes<E extends APIEngine, Routes extends Record<string, Route<never, unknown>>>(
  Engine: EngineClass<E>,
  routes: Routes,
) {
  const WithRoutes = class extends (Engine as EngineClass<APIEngine>) {};
  for (const [name, route] of Object.entries(routes)) {
    if (name in Engine.prototype)
      throw new Error(`The route "${name}" would hide what the engine does itself`);
    route.name = name;
    Object.defineProperty(WithRoutes.prototype, name, {
      configurable: true,
      writable: true,
      value(this: APIEngine, props: never) {
        return this.run(route, props);
      },
    });
  }
  return WithRoutes as EngineClass<E & RouteOperations<Routes>>;
}
