import type { MouseEvent, PointerEvent, ReactNode, Ref, WheelEvent } from 'react';
import type { Style } from '../theme';

/** A style, or a list of them; empty entries are skipped. */
export type StyleValue = Style | false | null | undefined | '' | readonly StyleValue[];

/** What every native view takes here besides its own properties. */
export interface HostProps {
  className?: string;
  style?: StyleValue;
  children?: ReactNode;
  ref?: Ref<HTMLElement>;
  tabIndex?: number;
  /** Nothing in it takes a press or the focus, and screen readers pass over it. */
  inert?: boolean;
  onMouseDown?(event: MouseEvent): void;
  onMouseEnter?(event: PointerEvent): void;
  onMouseLeave?(event: PointerEvent): void;
  onWheel?(event: WheelEvent): void;
  [data: `data-${string}`]: unknown;
}

const classStyles = new Map<string, object>();

/** The class as a style, the only form in which it passes through the views below. */
function classStyle(className: string): object {
  let style = classStyles.get(className);
  if (!style) {
    style = { $$css: true, [className]: className };
    classStyles.set(className, style);
  }
  return style;
}

/** Class names and data attributes as the views below take them. */
export function toNativeProps({ className, style, ...props }: HostProps): Record<string, unknown> {
  const native: Record<string, unknown> = {};
  const dataSet: Record<string, unknown> = {};
  let hasData = false;
  for (const [name, value] of Object.entries(props)) {
    if (!name.startsWith('data-')) native[name] = value;
    else if (value != null && value !== false) {
      dataSet[name.slice(5)] = value;
      hasData = true;
    }
  }
  if (hasData) native.dataSet = { ...dataSet, ...(native.dataSet as object) };
  native.style = className ? [style, classStyle(className)] : style;
  return native;
}
