import { device, getPlatformName } from '@/platform';
import { dateAnswer, type ID, nextMoment } from '@/store';
import { get, instanceOf, noe } from '@/utils';
import { APIEngine } from './engine';
import { type APIError, getStatus } from './errors';
import { secureLocation } from './paths';
import {
  type APIRoute,
  type CallOptions,
  type HeaderValues,
  type Route,
  type RouteRequest,
  routesOf,
} from './route';

export const TOKEN_HEADER_NAME = 'Secure-Authentication-Token';

/** Gets the failed response (`getStatus` reads its status) and the errors found in it. */
export type GlobalErrorHandler = (route: APIRoute, failure: unknown, errors: unknown) => void;

const practiceHeaders = (id: ID | null | undefined): HeaderValues => {
  const value = id ? String(id) : undefined;
  return { 'Practice-Id': value, 'CR-Practice-Id': value };
};

/** The client of the main service, without its routes. */
export class MainEngine extends APIEngine {
  private globalErrorHandlers: { id: string; handler: GlobalErrorHandler }[] = [];
  private readonly reported = new WeakSet<APIError>();

  override getDefaultHeaders(call?: APIRoute): HeaderValues {
    const practiceID = call && this.getPracticeOf(call);
    return {
      'CR-Client-Version': `${device.getBuildNumber()}/${this.getConfigValue('build.version', '')}`,
      'CR-Client-Build-Time': this.getConfigValue('build.buildTime'),
      Platform: getPlatformName(),
      ...super.getDefaultHeaders(),
      ...(practiceID && practiceHeaders(practiceID)),
      ...this.getConfigValue<HeaderValues>('rareze.headers'),
    };
  }

  /** Sets the practice that requests are for, unless they name another one. */
  setPractice(id: ID | undefined): void {
    for (const [name, value] of Object.entries(practiceHeaders(id))) this.setDefaultHeader(name, value);
  }

  /** A request about a visit is for the visit's own practice, also when the person has turned to another one. */
  private getPracticeOf({ props }: APIRoute): ID | null | undefined {
    const { practiceID, visitID } = props as { practiceID?: ID | null; visitID?: ID | null };
    const store = this.host.getStore();
    return practiceID ?? store?.selectors.getVisit(store.getState(), visitID)?.practice_id;
  }

  getAuthToken(): string | undefined {
    return this.getDefaultHeader(TOKEN_HEADER_NAME) ?? undefined;
  }

  /** Without a token the session ends on this device. */
  setAuthToken(token: string | null | undefined): void {
    this.setDefaultHeader(TOKEN_HEADER_NAME, token);
  }

  override resetState(): void {
    super.resetState();
    this.globalErrorHandlers = [];
  }

  /** Told of every failed call, in the order they were added. */
  addGlobalErrorHandler(handler: GlobalErrorHandler, id: string): void {
    this.globalErrorHandlers.push({ id, handler });
  }

  removeGlobalErrorHandler(id: string): void {
    const index = this.globalErrorHandlers.findIndex((entry) => entry.id === id);
    if (index !== -1) this.globalErrorHandlers.splice(index, 1);
  }

  /** Answers nothing when the person who asked has signed out meanwhile. */
  override async run<P, R>(route: Route<P, R>, props?: P & CallOptions): Promise<R | undefined> {
    const signIn = this.host.getStore()?.signIn;
    const result = await super.run(route, props);
    return signIn?.hasEnded ? undefined : result;
  }

  /**
   * Dates the answer for the store. The answer to a question is as old as the question, and changes nothing that has
   * come since; the answer to a write counts from its arrival.
   */
  protected override success(result: unknown, call: APIRoute): void {
    // Some questions are too long for an address, and are sent with a body.
    const isQuestion =
      /^(get|search)/.test(call.name) || !/^(POST|PUT|PATCH|DELETE)$/.test(call.request.method ?? '');
    dateAnswer(result, isQuestion ? call.asked : nextMoment());
  }

  protected override getLocation(): string {
    const proxy = this.getConfigValue<string>('rareze.backendProxy');
    return secureLocation(proxy || this.getConfigValue('rareze.apiEndpoint', ''), ', (Rareze API)');
  }

  protected override resolveAddress(request: RouteRequest): string {
    const { API_VERSION = 2 } = request;
    return super.resolveAddress(request, API_VERSION === 'root' ? '' : `api/v${API_VERSION}`);
  }

  protected override before(call: APIRoute): void {
    if (call.cancelled || this.getAuthToken() || call.request.needsAuthorization === false) return;
    console.log('Aborting request because user is not logged in!', call.address);
    call.abort();
  }

  protected override checkBody(body: unknown, call: APIRoute): void {
    if (get(body, 'success') === false) call.throwError(body, get(body, 'reason'));
  }

  /** The handlers hear of a failure once, also when the failed call was part of another one. */
  protected override error(failure: unknown, call: APIRoute): APIError {
    const error = super.error(failure, call);
    if (this.reported.has(error)) return error;
    this.reported.add(error);
    // A 401 for an earlier session's token doesn't end the present session.
    const token = call.request.headers?.[TOKEN_HEADER_NAME] ?? undefined;
    if (getStatus(error) === 401 && token !== this.getAuthToken()) return error;
    const errors = getResponseError(error.response);
    for (const { handler } of [...this.globalErrorHandlers]) handler.call(this, call, error.response, errors);
    return error;
  }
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
