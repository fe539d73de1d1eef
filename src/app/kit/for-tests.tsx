import { act, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { componentFactory, Theme, type ThemeOverrides, type Values } from '@/framework';
import { platformForTests } from '@/platform';
import { DataStore } from '@/store';
import { sleep } from '@/utils';
import { ApplicationBase } from './frame/application-base';

const TestApplication = componentFactory(
  'TestApplication',
  ({ Parent }) =>
    class TestApplication extends Parent {
      readonly faults: unknown[] = [];

      override provideContext(): Values {
        return { ...super.provideContext(), store: this.getStore(), theme: this.getTheme() };
      }

      keepAliveHeartbeat() {}

      playSound() {}

      isSideBarOpen() {
        return false;
      }

      override airbrakeError(error: unknown) {
        this.faults.push(error);
      }

      airbrakeNotify(report: unknown) {
        this.faults.push(report);
      }
    },
  { parent: ApplicationBase },
);
type TestApplication = InstanceType<typeof TestApplication>;

/** For unit tests: shows the components in an application frame, with a real store and theme. */
export async function showInApplication(
  children?: ReactNode,
  { view = 'phone', theme }: { view?: 'phone' | 'desktop'; theme?: ThemeOverrides } = {},
) {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  platformForTests.use({ device: { view } });
  const page = document.body.appendChild(document.createElement('div'));
  const root = createRoot(page);
  let app!: TestApplication;
  const capture = (component: TestApplication | null) => {
    if (component) app = component;
  };
  const store = new DataStore();
  const props = {
    zoStore: store,
    zoTheme: new Theme(theme, { platform: view === 'desktop' ? 'desktop' : 'android' }),
  };
  const show = (shown: ReactNode) =>
    act(async () =>
      root.render(
        <TestApplication {...props} ref={capture}>
          {shown}
        </TestApplication>,
      ),
    );
  await show(children);
  return {
    app,
    store,
    page,
    show,
    async close() {
      await act(async () => root.unmount());
      page.remove();
      platformForTests.reset();
    },
  };
}

/** Lets everything that is due within the time happen, and draws it. */
export const pass = (milliseconds = 20) =>
  act(async () => {
    // In steps: after one stall of a busy machine, timers that set timers would get no turn.
    const end = performance.now() + milliseconds;
    for (let left = 5; left > 0; left--)
      await sleep(Math.max(0, Math.ceil((end - performance.now()) / left)));
  });

const searchText = (text: string, within: ParentNode = document) =>
  [...within.querySelectorAll<HTMLElement>('*')].filter(({ textContent }) => textContent === text).at(-1);

/** The innermost element with exactly this text. */
export function findByText(text: string, within?: ParentNode): HTMLElement {
  const found = searchText(text, within);
  if (!found) throw new Error(`Nothing says "${text}"`);
  return found;
}

/** Until there is what is bound to come: a busy machine takes its time to open a list. */
export async function until(find: () => unknown): Promise<void> {
  for (let tries = 100; tries > 0 && !find(); tries--) await pass();
}

export async function press(target: string | Element): Promise<void> {
  if (typeof target === 'string') await until(() => searchText(target));
  const element = typeof target === 'string' ? findByText(target) : target;
  await act(async () => {
    element.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    element.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
  });
  await pass();
}

export const pressKey = (code: string, options: KeyboardEventInit = {}) =>
  act(async () => {
    const event = new KeyboardEvent('keydown', {
      code,
      key: code,
      bubbles: true,
      cancelable: true,
      ...options,
    });
    (document.activeElement ?? document.body).dispatchEvent(event);
  });

/** The text that a keystroke leaves in the input, and where the caret stands then. */
export const type = (input: HTMLInputElement, text: string, caret = text.length) =>
  act(async () => {
    if (document.activeElement !== input) input.focus();
    Object.getOwnPropertyDescriptor(Object.getPrototypeOf(input), 'value')!.set!.call(input, text);
    if (input.selectionStart !== null) input.setSelectionRange(caret, caret);
    input.dispatchEvent(new Event('input', { bubbles: true }));
  });
