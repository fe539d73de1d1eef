import type { Component } from '@/framework';
import { isHidden } from '@/platform';

/** What a component that can hold the focus may have. */
export interface FocusableComponent extends Component {
  canReceiveFocus?(): boolean;
  focus?(reverse?: boolean): unknown;
  blur?(): unknown;
  /** The components among which the focus moves on; nothing for all. */
  getFocusableContext?(args: object): Component[] | null | undefined;
  /** Sees Tab, Enter and Space first; false consumes the key. */
  onKeyboardNavigation?(args: object): unknown;
  onAction?(args: object): unknown;
}

const WIDTH = 4;

function orderOf(component: Component): string {
  const props = component.props as { 'data-tabindex'?: unknown; tabIndex?: unknown };
  return `${String(props['data-tabindex'] ?? props.tabIndex ?? 0).padStart(WIDTH, '0')}:${component.getComponentID()}`;
}

function sortComponentsForFocus<C extends Component>(components: readonly C[]): C[] {
  return components
    .map((component) => ({ component, order: orderOf(component) }))
    .sort((a, b) => (a.order < b.order ? -1 : 1))
    .map(({ component }) => component);
}

/** The one after the current one, or before it; round at the ends. What is hidden is passed over. */
export function findNextFocusableComponent(
  current: Component | null | undefined,
  reverse: boolean,
  components: readonly (FocusableComponent | null | undefined)[],
): FocusableComponent | undefined {
  const candidates = sortComponentsForFocus(
    components.filter(
      (component) => component?.canReceiveFocus?.() && !isHidden(component),
    ) as FocusableComponent[],
  );
  const index = candidates.indexOf(current as FocusableComponent);
  if (index < 0) return candidates.at(reverse ? -1 : 0);
  return candidates.at((index + (reverse ? -1 : 1)) % candidates.length);
}

/** The first control in sight that is marked `actionable`: Enter presses it while nothing has the focus. */
export function findMainAction(components: readonly FocusableComponent[]): FocusableComponent | undefined {
  return components.find(
    (component) =>
      'actionable' in component.props &&
      component.props.actionable &&
      component.onAction &&
      !isHidden(component),
  );
}
