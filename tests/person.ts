// A person at a phone or a desk, who knows of the application only what its screen shows.
import { readFile } from 'node:fs/promises';
import type { BrowserContextOptions, FrameLocator, Locator, Page } from 'playwright-core';
import { closeBrowser, PASSWORD, type TestApplication } from './application';

/** What is bound to come may take this long on a busy machine. */
export const PATIENCE = { timeout: 60_000, interval: 100 };

const PHONE = { viewport: { width: 412, height: 915 }, hasTouch: true };
const CHROME_ON_ANDROID =
  'Mozilla/5.0 (Linux; Android 14; K) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36';
const DEVICES = {
  phone: PHONE,
  /** The desktop view, in a phone's browser. */
  phoneBrowser: { ...PHONE, userAgent: CHROME_ON_ANDROID },
  desktop: { viewport: { width: 1280, height: 800 }, hasTouch: false },
};

export type Device = keyof typeof DEVICES;

/** A device for each of the two layouts. */
export const VIEWS = ['phone', 'desktop'] as const;
export type View = (typeof VIEWS)[number];

export interface PersonOptions {
  device?: Device;
  /** At a desk: presses nothing with the mouse. */
  byKeyboard?: boolean;
  /** Where to begin, below the application's address: "?gallery", or the path of a link. */
  path?: string;
  /** What differs from the usual device: its language, time zone, size … */
  settings?: BrowserContextOptions;
  /** Runs before the application loads, such as `watchMedia` or `recordConsole`. */
  prepare?: (page: Page) => Promise<unknown>;
  /** Runs whenever the person has found what they looked for, before they act on it. */
  onLook?: (person: Person) => Promise<unknown>;
}

/** A control by its test id, or whatever a locator finds. */
type Target = string | RegExp | Locator;
type Text = string | RegExp;

interface PressOptions {
  /** Within the control; its middle otherwise. */
  position?: { x: number; y: number };
}

export interface PickedFile {
  name: string;
  mimeType: string;
  buffer: Buffer;
}

export class Person {
  /** Errors and rejections that nothing caught. */
  readonly faults: string[] = [];
  /** What the application reported to those who run it, such as a component that failed and went blank. */
  readonly reports: string[] = [];

  private constructor(
    readonly name: string,
    readonly page: Page,
    private readonly options: PersonOptions,
  ) {
    page.context().setDefaultTimeout(PATIENCE.timeout);
    page.on('pageerror', (error) => this.faults.push(error.stack || error.message));
    page.on('request', (request) => {
      if (request.url().includes('/notices?')) this.reports.push(request.postData() ?? '');
    });
  }

  /** Opens the application on a device of that person's own, with its own host name, cookies and storage. */
  static async open(
    application: Pick<TestApplication, 'browser' | 'address'>,
    name: string,
    options: PersonOptions = {},
  ): Promise<Person> {
    const { device = 'phone', path, settings, prepare } = options;
    const context = await application.browser.newContext({ ...DEVICES[device], ...settings });
    const person = new Person(name, await context.newPage(), options);
    const address = new URL(application.address(path, name));
    if (device !== 'phone') address.searchParams.set('view', 'desktop');
    await prepare?.(person.page);
    await person.page.goto(address.href);
    return person;
  }

  get hasTouch(): boolean {
    return DEVICES[this.options.device ?? 'phone'].hasTouch;
  }

  // ---------------------------------------------------------------- finding

  /** Those that can be seen and used: not what is hidden, in a closed drawer or on a page that slides away. */
  all(target: Target): Locator {
    const found =
      typeof target === 'string' || target instanceof RegExp ? this.page.getByTestId(target) : target;
    return found.and(this.page.locator(':not([inert], [inert] *)')).filter({ visible: true });
  }

  /** Of several the last, since what lies on top is drawn last. */
  control(target: Target): Locator {
    return this.all(target).last();
  }

  /** A text as a whole; a pattern finds a part of one. */
  text(wanted: Text): Locator {
    return this.control(this.page.getByText(wanted, { exact: true }));
  }

  button(name: Text): Locator {
    return this.control(this.page.getByRole('button', { name, exact: true }));
  }

  field(name: Text): Locator {
    return this.control(this.page.getByRole('textbox', { name, exact: true }));
  }

  /** A row of the list or menu that is open. */
  option(text: Text): Locator {
    return this.all(this.page.locator('[role=option], [role=menuitem]')).filter({ hasText: text }).first();
  }

  /** The service's own pages, which the application shows in a frame. */
  get webUI(): FrameLocator {
    return this.page.frameLocator('iframe[title=Rareze]');
  }

  // ---------------------------------------------------------------- waiting

  /** Until that text shows, alone or within a longer one, or what the locator finds. */
  async sees(wanted: Text | Locator): Promise<void> {
    const isText = typeof wanted === 'string' || wanted instanceof RegExp;
    await this.find(isText ? this.control(this.page.getByText(wanted)) : wanted);
  }

  /** Until that text shows as a whole. */
  async reads(wanted: Text): Promise<void> {
    await this.find(this.text(wanted));
  }

  /** Until the control of that test id shows. */
  async finds(testID: string | RegExp): Promise<void> {
    await this.find(testID);
  }

  async seesNoMore(target: Target): Promise<void> {
    await this.control(target).waitFor({ state: 'detached' });
  }

  /** Until that page has come and the one before it has gone, so that a control of both is this one's. */
  async reaches(pageName: string): Promise<void> {
    const scene = '[data-testid^="sceneContainer/Page/"]';
    // After a sign-out a number follows the name.
    const another = `${scene}:not([data-testid$="/${pageName}"], [data-testid*="/${pageName}/"])`;
    await this.find(this.page.locator(`[data-route-page=${pageName}]:not(:has(${another}))`));
  }

  // ---------------------------------------------------------------- acting

  /** With a finger or the mouse, as the device has it, or by keyboard. */
  async press(target: Target, options: PressOptions = {}): Promise<void> {
    const control = await this.find(target);
    if (this.options.byKeyboard) {
      await this.moveFocus(control);
      return this.page.keyboard.press('Enter');
    }
    // A framed text that finds its height moves what stands below it away from under the finger.
    await this.seesNoMore(this.page.locator('[style*="height: 45px"] iframe'));
    await (this.hasTouch ? control.tap(options) : control.click(options));
  }

  pressText(wanted: Text): Promise<void> {
    return this.press(this.text(wanted));
  }

  pressButton(name: Text): Promise<void> {
    return this.press(this.button(name));
  }

  /** Presses a check box on its box: its caption can hold links. */
  tick(target: Target): Promise<void> {
    return this.press(target, { position: { x: 12, y: 12 } });
  }

  /** Key by key, in place of what the field holds. */
  async type(target: Target, text: string): Promise<void> {
    await this.enter(target);
    await this.page.keyboard.press('ControlOrMeta+A');
    await (text ? this.page.keyboard.type(text) : this.page.keyboard.press('Backspace'));
  }

  /** At once and without a press, in place of what the field holds. */
  async paste(target: Target, text: string): Promise<void> {
    await (await this.find(target)).fill(text);
  }

  /** Types each text into the field of that test id. */
  async fillIn(texts: Record<string, string>): Promise<void> {
    for (const [testID, text] of Object.entries(texts)) await this.type(testID, text);
  }

  /** Opens a list and presses one of its rows. */
  async choose(target: Target, option: Text): Promise<void> {
    await this.enter(target);
    await this.press(this.option(option));
  }

  /** Presses what asks the device for a file, and picks that one. */
  async upload(target: Target, file: PickedFile): Promise<void> {
    const [chooser] = await Promise.all([this.page.waitForEvent('filechooser'), this.press(target)]);
    await chooser.setFiles(file);
  }

  /** Presses what saves a file on the device, and answers that file. */
  async download(target: Target): Promise<{ name: string; content: Buffer }> {
    const [file] = await Promise.all([this.page.waitForEvent('download'), this.press(target)]);
    return { name: file.suggestedFilename(), content: await readFile(await file.path()) };
  }

  /** Presses what opens another window, and answers that window. */
  async openWindow(target: Target): Promise<Page> {
    const [opened] = await Promise.all([this.page.context().waitForEvent('page'), this.press(target)]);
    return opened;
  }

  /** Fills in the form and sends it. What comes of that is for the caller to await. */
  async signIn(email = `${this.name}@example.test`, password = PASSWORD): Promise<void> {
    await this.fillIn({ email, password });
    await this.press('loginButton');
  }

  leave(): Promise<void> {
    return closeBrowser(this.page.context());
  }

  /** A field, which the keyboard needs no press for. */
  private async enter(field: Target): Promise<void> {
    if (this.options.byKeyboard) await this.moveFocus(await this.find(field));
    else await this.press(field);
  }

  /** With the arrows in an open menu, else with Tab, which has to lead to each control of the page. */
  private async moveFocus(control: Locator): Promise<void> {
    for (let steps = 0; steps < 100; steps += 1) {
      const key = await control.evaluate((element) => {
        const item = element.closest('[role=menuitem]');
        if (item) return item.querySelector('[class*=MenuItemFocussed]') ? null : 'ArrowDown';
        const stop = element.closest('[tabindex="0"], a, button, input, textarea');
        return (stop ?? element).matches(stop ? ':focus' : ':focus-within') ? null : 'Tab';
      });
      if (!key) return;
      await this.page.keyboard.press(key);
    }
    throw new Error(`No key leads to ${control}.`);
  }

  /** A locator is taken as it stands: it may lead into a frame, or to the first of many. */
  private async find(target: Target): Promise<Locator> {
    const found = typeof target === 'string' || target instanceof RegExp ? this.control(target) : target;
    await found.waitFor();
    await this.options.onLook?.(this);
    return found;
  }
}
