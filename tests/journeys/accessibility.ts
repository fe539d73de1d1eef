// Finds what would stop a person who uses a screen reader.
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type axeCore from 'axe-core';
import type { Frame } from 'playwright-core';
import type { Person } from '../person';

declare global {
  var axe: typeof axeCore | undefined;
  /** The controls that the document had when it was last found in order. */
  var checkedControls: string | undefined;
}

const AXE = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');

/** A screen that is still being drawn has this many looks to come into order. */
const LOOKS = 40;

/** Fails when axe finds something critical on the person's screen, or a control there has no name. */
export async function checkAccessibility({ name, page }: Person): Promise<void> {
  let barriers: string[] = [];
  for (let look = 0; look < LOOKS; look += 1) {
    // The other frames show a text and run no scripts.
    const frames = page.frames().filter((frame) => !frame.parentFrame() || frame.url().includes('/ui/'));
    barriers = (await Promise.all(frames.map(findBarriers))).flat();
    if (barriers.length === 0) return;
  }
  throw new Error(`On the screen of ${name}:\n${barriers.join('\n')}`);
}

async function findBarriers(frame: Frame): Promise<string[]> {
  try {
    if (await frame.evaluate(() => !globalThis.axe)) await frame.evaluate(`${AXE}\n;0`);
    return await frame.evaluate(inspectDocument);
  } catch (error) {
    // Such as a frame that has moved on meanwhile: the next look finds what took its place.
    return [String(error)];
  }
}

/** Runs in the page. */
async function inspectDocument(): Promise<string[]> {
  const CONTROL = 'a[href], button, input, textarea, select, [tabindex="0"], [role]';
  const controls = [...document.querySelectorAll<HTMLInputElement>(CONTROL)].filter(
    (one) => one.checkVisibility({ visibilityProperty: true }) && !one.closest('[inert], [aria-hidden=true]'),
  );
  const signature = controls.map((one) => [one.role, one.dataset['testid'], one.ariaLabel]).join();
  if (signature === globalThis.checkedControls) return [];

  // An icon is a letter of a font of our own, which axe takes for a name.
  const unnamed = controls
    .filter((one) => one.tabIndex >= 0 && !one.hasAttribute('aria-labelledby') && !one.labels?.length)
    .filter((one) => !/[\p{L}\d]/u.test(`${one.ariaLabel ?? ''}${one.title}${one.textContent}`))
    .map((one) => `no name: ${one.outerHTML}`);
  const { violations } = await globalThis.axe!.run(document, {
    // Every critical rule is of this level.
    runOnly: ['wcag2a'],
    resultTypes: ['violations'],
    iframes: false,
  });
  const critical = violations
    .filter(({ id, impact }) => impact === 'critical' || /(command|field|tab|link)-name$/.test(id))
    .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));

  const barriers = [...unnamed, ...critical];
  if (barriers.length === 0) globalThis.checkedControls = signature;
  return barriers.map((barrier) => barrier.replace(/ (class|style)="[^"]*"/g, '').slice(0, 300));
}
