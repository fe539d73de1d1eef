import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';
import { type Service, startService } from '../service';
import type { Fields } from '../service/core/tables';
import type { User, Visit } from '../service/records';
import type { LoggedRequest } from '../service/test-controls';
import { addVisit } from '../service/visits/create';
import type { World } from '../service/world';
import { findWindowlessChromium } from '../tools/chromium.mjs';

export const FLAGS = [
  '--disable-gpu',
  '--disable-quic',
  '--no-first-run',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--use-fake-ui-for-media-stream',
  '--use-fake-device-for-media-stream',
  '--autoplay-policy=no-user-gesture-required',
  // The two sides of a call are on one machine, which may have no network.
  '--allow-loopback-in-peer-connection',
  // The address bar's popups cost each new window seconds of processor time, and a process kept ready half a second.
  '--disable-features=WebRtcHideLocalIpsWithMdns,WebUIOmniboxPopup,WebUIOmniboxAimPopup,SpareRendererForSitePerProcess',
  // Compiling everything at once is quick on idle cores. Here other tests need them.
  '--js-flags=--no-compile-hints-magic',
];

/** A page of a test is open for seconds: optimising its code costs more than it saves. Benchmarks need that. */
const UNOPTIMISED = '--js-flags=--no-compile-hints-magic --no-maglev --no-turbofan';

export const NOTHING_TO_REPORT = {
  allergies_general: ['none'],
  allergies_medications: ['none'],
  medications: ['none'],
  conditions: ['none'],
};

/** The built application with its service, and a browser to use it. */
export class TestApplication {
  private constructor(
    readonly service: Service,
    readonly browser: Browser,
  ) {}

  /** A flag given here holds over the usual one of its name. */
  static async start(
    flags: string[] = [],
    executablePath = findWindowlessChromium(),
  ): Promise<TestApplication> {
    const service = await startService({ port: 0, test: true });
    const browser = await chromium.launch({ executablePath, args: [...FLAGS, UNOPTIMISED, ...flags] });
    return new TestApplication(service, browser);
  }

  /** Two people on one machine have two host names, each with cookies and storage of its own. */
  address(path = '', person = 'patient'): string {
    return `http://${person}.localhost:${this.service.port}/${path}`;
  }

  /** A control of the service: "reset", "faults", "cut" … */
  async control(name: string, body: object = {}): Promise<Response> {
    return this.ask(`_test/${name}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
    });
  }

  async clearFaults(): Promise<void> {
    await this.ask('_test/faults', { method: 'DELETE' });
  }

  /** What the service was sent since its reset: with that in the path, and by that method. */
  async requests(part = '', method?: string): Promise<LoggedRequest[]> {
    const log: LoggedRequest[] = await (await this.ask('_test/requests')).json();
    return log.filter((one) => one.path.includes(part) && one.method === (method ?? one.method));
  }

  /** How often the service was sent a request whose path ends so. */
  async countRequests(ending: string): Promise<number> {
    return (await this.requests()).filter(({ path }) => path.endsWith(ending)).length;
  }

  /** The page that shows the e-mails and text messages that were sent. */
  async readOutbox(): Promise<string> {
    return (await this.ask('outbox')).text();
  }

  /** The service's records. A reset makes new ones. */
  get world(): World {
    return this.service.world;
  }

  /** By their full name, or by their e-mail address at example.test: "Elena Marsh" or "patient". */
  user(name: string): User {
    const user = this.world.users.find(
      (one) => one.full_name === name || one.email === `${name}@example.test`,
    );
    if (!user) throw new Error(`The service knows nobody as "${name}".`);
    return user;
  }

  /** A general visit of that patient with Dr. Osei, but for what is given, and what the vault holds of it. */
  arrangeVisit(patient: string, visit: Pick<Visit, 'state'> & Partial<Visit>, document?: Fields): Visit {
    const usual = { practiceID: 12, visitTypeID: 41, providerID: this.user('provider').id };
    return addVisit(this.world, { patient: this.user(patient), ...usual, ...visit }, document);
  }

  /** What the vault holds of a visit. */
  documentOf({ vault_id, health_doc_id }: Visit) {
    return this.world.vault.read(vault_id, health_doc_id);
  }

  /** What the vault holds of a patient. */
  healthRecordOf(name: string) {
    const { vault_vault_id, vault_health_doc_id } = this.user(name);
    return this.world.vault.read(vault_vault_id, vault_health_doc_id);
  }

  /** Answers what a request for a visit would ask about insurance and health: with "none", but for `lists`. */
  answerHealthQuestions(name: string, lists: object = {}): void {
    const { vault_vault_id, vault_health_doc_id } = this.user(name);
    const phh = { ...NOTHING_TO_REPORT, ...lists };
    this.world.vault.write(vault_vault_id, vault_health_doc_id, { insurance: { no_insurance: true }, phh });
  }

  /** Closes the browsers of everybody. */
  async closeAll(): Promise<void> {
    await Promise.all(this.browser.contexts().map(closeBrowser));
  }

  async stop(): Promise<void> {
    await this.browser.close();
    await this.service.stop();
  }

  private ask(path: string, options?: RequestInit): Promise<Response> {
    return fetch(`http://localhost:${this.service.port}/${path}`, options);
  }
}

/** Chromium never finishes closing a page that begins to reload just then, as a desk does after signing out. */
export async function closeBrowser(context: BrowserContext): Promise<void> {
  await Promise.allSettled(context.pages().map((page) => page.goto('about:blank')));
  await context.close();
}

/** Of every account that the local service starts with. */
export const PASSWORD = 'Telehealth-1';

declare global {
  /** Whatever the application wrote to the console, or would have if it weren't silenced. */
  var logged: string[];
}

/** Notes in `logged` what the pages that open next write to the console. */
export async function recordConsole(page: Page): Promise<void> {
  await page.addInitScript(() => {
    globalThis.logged = [];
    const text = (value: unknown) =>
      value instanceof Error ? `${value} ${JSON.stringify({ ...value })}` : (JSON.stringify(value) ?? '');
    const write = (...args: unknown[]) => globalThis.logged.push(args.map(text).join(' '));
    // The application replaces the console's functions; these stay.
    for (const name of ['log', 'info', 'warn', 'error', 'debug'])
      Object.defineProperty(console, name, { get: () => write, set: () => undefined, enumerable: true });
  });
}

/** Everything that the device keeps. */
export const readStorage = (page: Page): Promise<string> =>
  page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]));
