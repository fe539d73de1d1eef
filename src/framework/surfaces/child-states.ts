import { Children, isValidElement, type ReactElement, type ReactNode } from 'react';
import { Animated } from '../views';

type ChildElement = ReactElement<Record<string, unknown>>;

/** One child of a transition group, from its first sight to the end of its leaving. */
export interface ChildState {
  /** The child's key. */
  readonly id: string;
  /** The child's element as it was last given; a child that leaves is drawn until it is gone. */
  element?: ChildElement;
  state: 'entering' | 'entered' | 'leaving';
  /** From 0 to 1 while it enters, and back while it leaves. */
  readonly animation: InstanceType<typeof Animated.Value>;
  /** Milliseconds; set while an animation runs. */
  animationStartTime?: number;
  /** The state whose animation was started last. */
  startedState?: ChildState['state'];
  index: number;
  /** The element round the child, once it is in the page. */
  node?: HTMLElement;
  capture?(node: HTMLElement | null): void;
}

export type ChildMap = ReadonlyMap<string, ChildState>;

/** Brings the records in step with the children: new ones enter, missing ones leave, the rest stay in place. */
export function updateChildStates(children: ReactNode, current: ChildMap): ChildMap {
  const childMap = new Map(current);
  const present = new Set<string>();
  Children.forEach(children, (child, index) => {
    if (!isValidElement<Record<string, unknown>>(child)) return;
    const id = String(child.key ?? index);
    present.add(id);
    const known = childMap.get(id);
    if (!known) {
      const animation = new Animated.Value(0);
      childMap.set(id, { id, element: child, state: 'entering', animation, index: childMap.size });
      return;
    }
    known.element = child;
    if (known.state === 'leaving') known.state = 'entering';
  });
  for (const record of childMap.values()) if (!present.has(record.id)) record.state = 'leaving';
  return childMap;
}
