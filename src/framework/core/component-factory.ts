import { getOrMake } from '@/utils';
import type { StyleSheet } from '../theme';
import { Component } from './component';

// biome-ignore lint/suspicious/noExplicitAny: constructors are only compared by what they make
type AnyProps = any;

export type ComponentClass<I extends Component = Component> = (new (
  props: AnyProps,
) => I) &
  Omit<typeof Component, 'prototype'>;

/** Intersection of the members that the mixins bring. */
type Mixed<Ms extends readonly unknown[]> = Ms extends readonly [Mixin<infer M>, ...infer Rest]
  ? M & Mixed<Rest>
  : unknown;

/**
 * The parent as a definer sees it: it takes the new component's own properties and state on top. Default properties
 * and styles are merged into the parent's, so they needn't repeat them. A mixin names as `Host` what it needs of the
 * component that takes it in, and finds that on `this.host`.
 */
export type ParentOf<B extends ComponentClass, Ms extends readonly unknown[] = []> = Omit<
  B,
  'prototype' | 'defaultProps' | 'styleSheet'
> & {
  defaultProps?: object;
  styleSheet?: StyleSheet;
} & (new <P = {}, S = {}, Host = unknown>(
    props: AnyProps,
  ) => InstanceType<B> & Mixed<Ms> & { props: Readonly<P>; state: Readonly<S>; readonly host: Host });

/** Refuses a component that lacks what its mixins ask of their host, and names those members. */
export type HostCheck<I extends Component> = [I] extends [I['host']]
  ? unknown
  : { hostLacks: { [K in keyof I['host']]-?: I extends Pick<I['host'], K> ? never : K }[keyof I['host']] };

export interface DefinerContext<Parent> {
  Parent: Parent;
  componentName: string;
}

export interface Mixin<M = unknown> {
  readonly mixinName: string;
  apply(Parent: ComponentClass): ComponentClass;
  /** Carries the type only. */
  readonly members?: M;
}

export interface FactoryOptions<B extends ComponentClass, Ms extends readonly Mixin[]> {
  parent?: B;
  mixins?: readonly [...Ms];
  /** Called once with the finished class, in place of the static `_componentFactoryHook`; its answer is used. */
  componentFactoryHook?<C extends ComponentClass>(component: C): C;
}

export interface MixinOptions<B extends ComponentClass, Ms extends readonly Mixin[]> {
  /** The class whose descendants alone can take the mixin in; it sees and overrides the members of that class. */
  parent?: B;
  /** The mixins that it builds on. They come with it. */
  mixins?: readonly [...Ms];
}

type Name = string | { name: string; displayName?: string };

interface Definition {
  name: Name;
  definer(context: DefinerContext<ComponentClass>): ComponentClass;
  parent: ComponentClass;
  mixins: readonly Mixin[];
  hook: FactoryOptions<ComponentClass, []>['componentFactoryHook'];
}

const definitions = new WeakMap<object, Definition>();

const mixinOfClass = new WeakMap<object, Mixin>();

const applyMixins = (Parent: ComponentClass, mixins: readonly Mixin[]) =>
  mixins.reduce((Below, mixin) => mixin.apply(Below), Parent);

/** The class and all that it descends from. */
function lineOf(Class: ComponentClass): ComponentClass[] {
  return Class === Component ? [Class] : [Class, ...lineOf(Object.getPrototypeOf(Class))];
}

/** React reads only the nearest `defaultProps`, and the core only the nearest `resolvableProps`. */
function inheritStatics(Class: ComponentClass): void {
  const inherited = Object.getPrototypeOf(Class) as ComponentClass & { defaultProps?: object };
  if (Object.hasOwn(Class, 'defaultProps')) {
    const own = (Class as typeof inherited).defaultProps;
    Object.assign(Class, { defaultProps: { ...inherited.defaultProps, ...own } });
  }
  if (Object.hasOwn(Class, 'resolvableProps')) {
    Class.resolvableProps = [...new Set([...inherited.resolvableProps, ...Class.resolvableProps])];
  }
}

function build(definition: Definition): ComponentClass {
  const { name, definer, parent, mixins, hook } = definition;
  const componentName = typeof name === 'string' ? name : name.name;
  const displayName = typeof name === 'string' ? name : (name.displayName ?? name.name);
  const Parent = applyMixins(parent, mixins);
  const Class = definer({ Parent, componentName });
  Object.assign(Class, { componentName, displayName });
  inheritStatics(Class);
  const register =
    hook ??
    (Class as { _componentFactoryHook?(component: ComponentClass): ComponentClass })._componentFactoryHook;
  const finished = register ? register.call(Class, Class) : Class;
  definitions.set(finished, definition);
  return finished;
}

/** Makes a component class over its parent with the mixins applied. */
export function componentFactory<
  B extends ComponentClass,
  const Ms extends readonly Mixin[],
  C extends ComponentClass,
>(
  name: Name,
  definer: (context: DefinerContext<ParentOf<B, Ms>>) => C,
  options: FactoryOptions<B, Ms> & { parent: B },
): C {
  return build({
    name,
    definer: definer as Definition['definer'],
    parent: options.parent as ComponentClass,
    mixins: options.mixins ?? [],
    hook: options.componentFactoryHook as Definition['hook'],
  }) as C;
}

/**
 * Makes members that components take in, in the order of their list of mixins. A class that has the mixin already,
 * by a parent or by another mixin, doesn't get it a second time.
 */
export function mixinFactory<
  C extends ComponentClass,
  B extends ComponentClass = ComponentClass,
  const Ms extends readonly Mixin[] = [],
>(
  name: string,
  definer: (context: DefinerContext<ParentOf<B, Ms>>) => C,
  options?: MixinOptions<B, Ms>,
): Mixin<InstanceType<C>>;
export function mixinFactory(
  name: string,
  definer: Definition['definer'],
  { parent, mixins = [] }: MixinOptions<ComponentClass, readonly Mixin[]> = {},
): Mixin {
  // Components that take in the same mixin over the same parent share what it makes.
  const made = new WeakMap<ComponentClass, ComponentClass>();
  const make = (Parent: ComponentClass) => {
    const line = lineOf(Parent);
    if (line.some((Class) => mixinOfClass.get(Class) === mixin)) return Parent;
    // By name: a rebased component descends from a copy of its parent.
    if (parent && !line.some(({ componentName }) => componentName === parent.componentName)) {
      throw new TypeError(`The mixin ${name} needs a component that descends from ${parent.componentName}`);
    }
    const Class = definer({ Parent: applyMixins(Parent, mixins), componentName: name });
    inheritStatics(Class);
    mixinOfClass.set(Class, mixin);
    return Class;
  };
  const mixin: Mixin = { mixinName: name, apply: (Parent) => getOrMake(made, Parent, () => make(Parent)) };
  return mixin;
}

export const isValidComponent = (value: unknown): value is ComponentClass =>
  typeof value === 'function' && value.prototype instanceof Component;

export interface RebaseStep {
  Parent: ComponentClass;
  /** True for the direct parent, false for those above it. */
  isImmediateParent: boolean;
}

/**
 * A copy of the component over another parent: the chooser is asked for each parent upwards and answers its
 * replacement, or nothing to keep it. The definers run again, since `super` belongs to a class body.
 */
export function rebaseComponent<C extends ComponentClass, B extends ComponentClass = C>(
  component: C,
  chooser: (step: RebaseStep) => B | undefined,
): C & (new (props: AnyProps) => InstanceType<B>) {
  const rebase = (Class: ComponentClass, isImmediateParent: boolean): ComponentClass => {
    const definition = definitions.get(Class);
    if (!definition) return Class;
    const Parent = definition.parent;
    const chosen = chooser({ Parent, isImmediateParent }) as ComponentClass | undefined;
    const replacement = chosen ?? rebase(Parent, false);
    return replacement === Parent ? Class : build({ ...definition, parent: replacement });
  };
  return rebase(component, true) as C & (new (props: AnyProps) => InstanceType<B>);
}
