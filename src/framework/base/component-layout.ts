import { Children, cloneElement, isValidElement, type ReactElement, type ReactNode } from 'react';
import { extend, isPlainObject } from '@/utils';
import { ComponentAccessors } from './component-accessors';

type Props = Record<string, unknown>;
type Element = ReactElement<Props>;

/** Where an element belongs on its page: a name, or one for the phone and one for wide views. */
export type LayoutContext =
  | string
  | number
  | boolean
  | null
  | undefined
  | {
      mobile?: LayoutContext;
      browser?: LayoutContext;
      page?: LayoutContext;
      modal?: LayoutContext;
      remove?: boolean;
      name?: string;
    };

export interface ElementLayoutContext {
  definesContext: boolean;
  context: unknown;
  removeElement: boolean;
}

type ContextDecision = (context: unknown, options: ProcessOptions, props: Props) => boolean | undefined;

export interface ProcessOptions {
  /** Properties to lay over those of an element. */
  getElementProps?(child: Element, props: Props, index: number, depth: number): Props | null | undefined;
  /** A replacement for any child, texts too; nothing keeps it. */
  cloneElement?(child: ReactNode, props: Props, index: number, depth: number): ReactNode | undefined;
  removeContexts?: Readonly<Record<string, boolean | undefined>> | ContextDecision;
}

export interface ProcessedElements {
  elements: ReactNode;
  /** The last element of each layout context. */
  contexts: Record<string, Element>;
}

export type PropsMutator = (
  child: Element,
  props: Props,
  index: number,
  depth: number,
) => Props | null | undefined;
export type ElementMutator = (child: ReactNode, props: Props, index: number, depth: number) => ReactNode;

/** An element's properties with the defaults of its component, which JSX leaves out of the element. */
export function getElementProps<P extends object>(element: ReactElement<P>): P {
  return extend({}, (element.type as { defaultProps?: object }).defaultProps, element.props);
}

/** Copies of the children, one level deep, with changed properties or replaced. */
export function cloneComponents(
  children: ReactNode,
  _context?: unknown,
  propsMutator?: PropsMutator | null,
  elementMutator?: ElementMutator | null,
): ReactNode {
  return mapChildren(children, (child, index) => {
    const props = isValidElement<Props>(child) ? getElementProps(child) : {};
    if (isValidElement<Props>(child) && propsMutator)
      Object.assign(props, propsMutator(child, props, index, 0));
    const clone = isValidElement<Props>(child) ? cloneElement(child, props) : child;
    return elementMutator ? elementMutator(clone, props, index, 0) : clone;
  });
}

/** Replaces each child where it stands. A single child stays single, so that React finds it again. */
function mapChildren(children: ReactNode, change: (child: ReactNode, index: number) => ReactNode): ReactNode {
  if (!Array.isArray(children)) return change(children, 0);
  return Children.toArray(children).map(change);
}

export class ComponentLayout<P = {}, S = {}> extends ComponentAccessors<P, S> {
  getLayoutContext(value: LayoutContext): unknown {
    if (value == null || value === '') return value;
    if (!isPlainObject(value)) return String(value);
    return this.isMobileView ? value.mobile : value.browser;
  }

  getElementLayoutContext(options: ProcessOptions, props: Props): ElementLayoutContext {
    if (!('layoutContext' in props)) return { definesContext: false, context: null, removeElement: false };
    const value = props.layoutContext as LayoutContext;
    const marked = isPlainObject(value) && value.remove === true;
    const context = marked ? value.name : this.getLayoutContext(value);
    const { removeContexts } = options;
    const decided =
      typeof removeContexts === 'function'
        ? removeContexts.call(this, context, options, props)
        : removeContexts?.[String(context)];
    return { definesContext: true, context, removeElement: decided ?? marked };
  }

  /** Walks the elements and all below them, and finds those that belong to a layout context. */
  processElements(elements: ReactNode, options: ProcessOptions = {}): ProcessedElements {
    const contexts: Record<string, Element> = {};
    const walk = (children: ReactNode, depth: number): ReactNode =>
      mapChildren(children, (child, index) => {
        if (!isValidElement<Props>(child)) return options.cloneElement?.(child, {}, index, depth) ?? child;
        const props = getElementProps(child);
        Object.assign(props, options.getElementProps?.(child, props, index, depth));
        const inner = props.children as ReactNode;
        if (inner != null && typeof inner !== 'function') props.children = walk(inner, depth + 1);
        const clone = cloneElement(child, props);
        const result = options.cloneElement?.(clone, props, index, depth) ?? clone;
        const { definesContext, context, removeElement } = this.getElementLayoutContext(options, props);
        if (!definesContext || !context) return result;
        if (removeElement) return null;
        if (isValidElement<Props>(result)) contexts[String(context)] = result;
        return result;
      });
    return { elements: walk(elements, 0), contexts };
  }

  /** The properties merged, without those that belong to one element alone. */
  safePassProps(...sources: (object | null | undefined)[]): Props {
    const { id, ref, children, key, ...props } = Object.assign({}, ...sources) as Props;
    return props;
  }

  getNativeEvent(event?: { nativeEvent?: object } | object | null): Props {
    return ((event as { nativeEvent?: object } | null)?.nativeEvent ?? event ?? {}) as Props;
  }
}
