import { listen } from './signal';
import { getWindow } from './window';

/** A press or key event as components get it, or the browser's own. */
export interface AnyEvent {
  nativeEvent?: unknown;
  preventDefault?(): void;
  stopPropagation?(): void;
  stopImmediatePropagation?(): void;
}

type MaybeEvent = AnyEvent | null | undefined;

/** React no longer tells what a component drew, so components answer themselves. */
interface Drawn {
  getHostNode(): Node | null | undefined;
}

const isNode = (value: unknown): value is Node =>
  value !== null && typeof value === 'object' && typeof (value as Node).nodeType === 'number';

/** The element that a component drew, as the component itself kept it; an element is its own. */
export function findDOMNode(component: unknown): HTMLElement | null {
  const node = isNode(component)
    ? component
    : (component as Partial<Drawn> | null | undefined)?.getHostNode?.();
  return (node as HTMLElement | null | undefined) ?? null;
}

/** Whether the node is the parent or lies inside it. Either may be a component. */
export function isElemOrDescendant(parent: unknown, node: unknown): boolean {
  const inner = findDOMNode(node);
  return inner !== null && (findDOMNode(parent)?.contains(inner) ?? false);
}

/** Whether the element, or the one that a component drew, is out of sight or on its way out. */
export function isHidden(component: unknown): boolean {
  const node = findDOMNode(component);
  return node?.closest('[inert]') != null || node?.checkVisibility?.({ visibilityProperty: true }) === false;
}

/** The element that has the focus, unless it is on its way out. */
function getFocusedElement(): Element | null {
  const { activeElement = null, body } = getWindow()?.document ?? {};
  return activeElement === body || activeElement?.closest('[inert]') ? null : activeElement;
}

/** Whether something outside the component has the focus: a person may be typing there. */
export function isFocusOutside(component: unknown): boolean {
  const focused = getFocusedElement();
  return focused !== null && !isElemOrDescendant(component, focused);
}

/**
 * Gives the element the focus if nothing else has it, or only what is going. Screen readers tell of a dialog once the
 * focus is in it, and one that isn't a field brings no on-screen keyboard.
 */
export function offerFocus(element: HTMLElement | null | undefined): void {
  if (!getFocusedElement()) element?.focus({ preventScroll: true });
}

const TAB_STOPS = 'a[href], button, input, textarea, iframe, [contenteditable=true], [tabindex]';

/** The element within the container that Tab leads to, and whether it is reached round the container's end. */
function findTabStop(container: Element, isReverse: boolean) {
  const stops = [...container.querySelectorAll<HTMLElement>(TAB_STOPS)].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(':disabled') && !isHidden(stop),
  );
  const side = isReverse ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING;
  const place = getFocusedElement();
  const ahead = stops.filter((stop) => place && place.compareDocumentPosition(stop) & side);
  const end = isReverse ? -1 : 0;
  return { stop: ahead.at(end) ?? stops.at(end), isRound: ahead.length === 0 };
}

/** Moves the focus on as Tab does, but round at the ends of the container, or of the page. */
export function moveFocus(isReverse: boolean, container?: Element | null): void {
  const within = container ?? getWindow()?.document.body;
  if (within) findTabStop(within, isReverse).stop?.focus();
}

/** Keeps Tab from leaving the container: the browser leads through it, but not round at its ends. */
export function keepFocusWithin(container: Element | null | undefined, event: KeyboardEvent): void {
  if (event.key !== 'Tab' || event.defaultPrevented || !container || isFocusOutside(container)) return;
  const { stop, isRound } = findTabStop(container, event.shiftKey);
  if (!isRound) return;
  event.preventDefault();
  stop?.focus();
}

/** The browser's event behind a component's; an empty record when there is none. */
export function getNativeEvent<T = Record<string, unknown>>(event: unknown): T {
  return ((event as MaybeEvent)?.nativeEvent ?? event ?? {}) as T;
}

export const preventEventDefault = (event: unknown): void => (event as MaybeEvent)?.preventDefault?.();

export const stopEventPropagation = (event: unknown): void => (event as MaybeEvent)?.stopPropagation?.();

/** No other handler hears of the event, not even those of the same element. */
export function stopEventImmediatePropagation(event: unknown): void {
  stopEventPropagation(event);
  getNativeEvent<AnyEvent>(event).stopImmediatePropagation?.();
}

/** Listens to events of the whole page, before the elements get them; names are separated by blanks. */
export const listenToPage = (names: string, listener: (event: Event) => void): (() => void) =>
  listen(getWindow()?.document, names, listener, { capture: true });

/**
 * Calls the listener each time that the element comes within so many visible heights of what shows, and at first when
 * it is there already. Answers the function that ends the watching.
 */
export function watchNearness(element: Element | null, heights: number, listener: () => void): () => void {
  const Observer = getWindow()?.IntersectionObserver;
  if (!element) return () => {};
  if (!Observer) {
    // A browser without observers can't tell what is near, so everything counts as near.
    const timer = setTimeout(listener);
    return () => clearTimeout(timer);
  }
  const margin = `${heights * 100}% 0px`;
  const observer = new Observer((changes) => changes.at(-1)?.isIntersecting && listener(), {
    rootMargin: margin,
    scrollMargin: margin,
  });
  observer.observe(element);
  return () => observer.disconnect();
}
