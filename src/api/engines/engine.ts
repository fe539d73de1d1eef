import { get } from '../../utils';
import type { AnalyticsEvent, APIHost } from '../host';
import { APICacheEngine } from './cache';
import { APIError, getErrorMessage, getErrorsFromResponse } from './errors';
import { type Fetch, type FetchBlob, sendRequest } from './request';
import {
  type APIResponse,
  APIRoute,
  type CallOptions,
  type HeaderValues,
  type Route,
  type RouteOperations,
  type RouteRequest,
} from './route';

export interface EngineOptions {
  fetch: Fetch;
  fetchBlob: FetchBlob;
}

/** The common part of the clients of all outside services: it runs their routes. */
export class APIEngine {
  readonly cache = new APICacheEngine();
  private headers: HeaderValues = {};

  constructor(
    readonly host: APIHost,
    readonly options: EngineOptions,
  ) {}

  async start(): Promise<void> {}

  async stop(): Promise<void> {}

  resetState(): void {
    this.headers = {};
  }

  /** The headers of every request; those set at run time come last. */
  getDefaultHeaders(): HeaderValues {
    return { ...this.headers };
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
    return get<T>(this.host.getConfig(), path) ?? fallback;
  }

  triggerAnalyticsEvent(event: AnalyticsEvent): void {
    this.host.triggerAnalyticsEvent(event);
  }

  /** The address to use for a request, and the host that a proxy is to pass it on to. */
  buildRequestURL(url: string, _useProxy = true): { url: string; proxyHost?: string } {
    return { url };
  }

  /** One call of a route, from its properties to its result. */
  async run<P, R>(route: Route<P, R>, props: P & CallOptions, name = 'route'): Promise<R | undefined> {
    const call = new APIRoute<unknown>(this, name, route.definition, props ?? {});
    this.prepare(call);
    const { cache, cacheKey = '', cacheInvalid } = call.request;
    const stored = cache ? this.cache.get(cache, cacheKey) : undefined;
    if (stored && !cacheInvalid?.(stored)) return stored.result as R;
    try {
      const answer = await this.answer(call);
      if (call.cancelled) return answer as R;
      const result = (await this.success(answer, call)) ?? answer;
      if (cache) this.cache.set(cache, cacheKey, result);
      return result as R;
    } catch (failure) {
      let reason = failure;
      try {
        const instead = await call.definition.beforeError?.(failure, call);
        if (call.cancelled) return instead as R;
      } catch (other) {
        reason = other;
      }
      throw await this.error(reason, call);
    }
  }

  private async answer(call: APIRoute): Promise<unknown> {
    await this.before(call);
    if (call.cancelled) return undefined;
    const instead = await call.definition.before?.(call);
    if (call.cancelled || instead != null) return instead;
    const response = await sendRequest(this, call);
    const result = await this.beforeSuccess(response, call);
    return call.definition.beforeSuccess
      ? ((await call.definition.beforeSuccess(result as NonNullable<unknown>, call)) ?? response)
      : result;
  }

  /** The absolute address of a request. */
  getAddress(request: RouteRequest): string {
    return request.url ?? '';
  }

  /** Fills in the request of a new call. Later headers win: the engine's, the call's, the route's. */
  protected prepare(call: APIRoute): void {
    // Read before the route runs: the request that ends a session still carries its token.
    const headers = { ...this.getDefaultHeaders(), ...call.props.headers };
    const request = call.definition.request(call.props, call);
    Object.assign(call.request, request, { headers: { ...headers, ...request.headers } });
  }

  /** May abort the call. */
  protected async before(_call: APIRoute): Promise<void> {}

  /** Makes the result of a response. */
  protected async beforeSuccess(response: APIResponse, _call: APIRoute): Promise<unknown> {
    return response;
  }

  protected async success(result: unknown, _call: APIRoute): Promise<unknown> {
    return result;
  }

  /** Makes the error that the call rejects with. */
  protected async error(failure: unknown, call: APIRoute): Promise<unknown> {
    return failure instanceof APIError ? failure : this.createError(call, failure);
  }

  getErrorMessage(value: unknown): string {
    return getErrorMessage(value, () => this.host.getUnknownErrorText());
  }

  createError(route: APIRoute, response: unknown, errors?: unknown, errorCodes?: unknown): APIError {
    const found = getErrorsFromResponse(response);
    const error = new APIError();
    error.response = response;
    error.errors = errors ?? found.errors;
    error.error_codes = (errorCodes ?? found.errorCodes) as string[] | undefined;
    error.route = route;
    error.engine = this;
    error.message = this.getErrorMessage(error.errors || error.error_codes);
    return error;
  }

  throwError(route: APIRoute, response: unknown, errors?: unknown, errorCodes?: unknown): never {
    throw this.createError(route, response, errors, errorCodes);
  }
}

type EngineClass<E extends APIEngine> = new (host: APIHost, options: EngineOptions) => E;

/** The engine with an operation for each route, under the route's name. */
export function withRoutes<E extends APIEngine, Routes extends Record<string, Route<never, unknown>>>(
  Engine: EngineClass<E>,
  routes: Routes,
) {
  const WithRoutes = class extends (Engine as EngineClass<APIEngine>) {};
  for (const [name, route] of Object.entries(routes)) {
    Object.defineProperty(WithRoutes.prototype, name, {
      value(this: E, props: never) {
        return this.run(route, props, name);
      },
    });
  }
  return WithRoutes as unknown as EngineClass<E & RouteOperations<Routes>>;
}
