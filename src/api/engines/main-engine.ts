import { get, instanceOf, isPlainObject, noe } from '../../utils';
import { APIEngine } from './engine';
import { APIError } from './errors';
import { buildURL, isAbsoluteURL, type RoutePath, secureLocation } from './paths';
import type { APIResponse, APIRoute, HeaderValues, RouteRequest } from './route';
import { routesOf } from './route';

export const TOKEN_HEADER_NAME = 'Secure-Authentication-Token';

const INVALID_RESPONSE = 'API Error: Server returned an invalid response';

export type GlobalErrorHandler = (route: APIRoute, failure: unknown, errors: unknown) => void;

/** The client of the main service, without its routes. */
export class MainEngine extends APIEngine {
  private errorHandlers: { id: string; handler: GlobalErrorHandler }[] = [];
  private readonly reported = new WeakSet<Error>();

  override getDefaultHeaders(): HeaderValues {
    return {
      'Cache-Control': 'no-cache',
      Accept: 'application/json, text/plain, */*',
      'Content-Type': 'application/json',
      'CR-Client-Version': `${this.getConfigValue('device.buildNumber', '')}/${this.getConfigValue('build.version', '')}`,
      'CR-Client-Build-Time': this.getConfigValue('build.buildTime'),
      Platform: this.getConfigValue('device.platform'),
      ...super.getDefaultHeaders(),
      ...this.getConfigValue<HeaderValues>('rareze.headers'),
    };
  }

  getAuthToken(): string | undefined {
    return this.getDefaultHeader(TOKEN_HEADER_NAME) ?? undefined;
  }

  setAuthToken(token: string | null | undefined): void {
    this.setDefaultHeader(TOKEN_HEADER_NAME, token);
  }

  override resetState(): void {
    super.resetState();
    this.errorHandlers = [];
  }

  /** Told of every failed call, in the order they were added. */
  addGlobalErrorHandler(handler: GlobalErrorHandler, id: string): void {
    this.errorHandlers.push({ id, handler });
  }

  removeGlobalErrorHandler(id: string): void {
    const index = this.errorHandlers.findIndex((entry) => entry.id === id);
    if (index !== -1) this.errorHandlers.splice(index, 1);
  }

  private getLocation(): string {
    const host =
      this.getConfigValue('rareze.backendProxy', '') || this.getConfigValue('rareze.apiEndpoint', '');
    return secureLocation(host, ', (Rareze API)');
  }

  override getAddress({ url = '' as RoutePath, API_VERSION = 2 }: RouteRequest): string {
    if (isAbsoluteURL(url)) return url;
    return buildURL(this.getLocation(), API_VERSION === 'root' ? '' : `api/v${API_VERSION}`, url);
  }

  protected override async before(call: APIRoute): Promise<void> {
    if (call.cancelled || this.getAuthToken() || call.request.needsAuthorization === false) return;
    console.log('Aborting request because user is not logged in!', call.request.url);
    call.abort();
  }

  protected override async beforeSuccess(response: APIResponse, call: APIRoute): Promise<unknown> {
    const body = readBody(response, call);
    if (body == null) call.throwError(response, INVALID_RESPONSE);
    if (get(body, 'success') === false) call.throwError(body, get(body, 'reason'));
    const { mutator } = call.definition;
    return mutator ? mutator(body, call) || call.throwError(body, INVALID_RESPONSE) : body;
  }

  /** The handlers hear of a failure once, also when the failed call was part of another one. */
  protected override async error(failure: unknown, call: APIRoute): Promise<unknown> {
    if (failure instanceof APIError && this.reported.has(failure)) return failure;
    const response = get(failure, 'response') ?? failure;
    const errors = getResponseError(response);
    for (const { handler } of [...this.errorHandlers]) handler.call(this, call, response, errors);
    const error = failure instanceof APIError ? failure : this.createError(call, failure);
    this.reported.add(error);
    return error;
  }
}

/** The body, unless it is empty or a web page in place of one. */
function readBody({ status, body }: APIResponse, call: APIRoute): unknown {
  // A route that takes a 404 for an answer finds no records in it, whatever the service wrote.
  if (status > 299) return isPlainObject(body) ? body : {};
  const isPage = typeof body === 'string' && !isAbsoluteURL(call.request.url ?? '');
  return isPage || (noe(body) && !Array.isArray(body)) ? undefined : body;
}

function getResponseError(failure: unknown): unknown {
  const names = ['errors', 'error', 'status', 'reason', 'message'];
  return (
    [get(failure, 'body'), failure]
      .flatMap((place) => names.map((name) => get(place, name)))
      .find((value) => !noe(value) && instanceOf(value, 'string', 'array', 'object')) ?? failure
  );
}

/** Declares a route of the main service. */
export const mainRoute = routesOf<MainEngine>();
