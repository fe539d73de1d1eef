import type { Component } from '@/framework';
import { isHidden } from '@/platform';

/** What a component that can hold the focus may have. */
export interface FocusableComponent extends Component {
  focus?(reverse?: boolean): unknown;
  blur?(): unknown;
  /** The components among which the focus moves on; nothing for all. */
  getFocusableContext?(): Component[] | null | undefined;
  /** Sees Enter and Space first; false consumes the key. */
  onKeyboardNavigation?(args: object): unknown;
  onAction?(args: object): unknown;
}

/** The one after the current one, or before it; round at the ends. What is hidden is passed over. */
export function findNextComponent(
  current: Component | null | undefined,
  reverse: boolean,
  components: readonly FocusableComponent[],
): FocusableComponent | undefined {
  const candidates = components.filter((component) => !isHidden(component));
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
