import {
  type ComponentClass,
  componentFactory as coreComponentFactory,
  mixinFactory as coreMixinFactory,
  type DefinerContext,
  type FactoryOptions,
  type Handler,
  type HostCheck,
  isValidComponent,
  type Mixin,
  type MixinOptions,
  type ParentOf,
} from '../core';
import type { AwaitingStates } from './component-actions';
import { ComponentForms } from './component-forms';

export interface ComponentBaseProps {
  id?: string;
  /** Lets the component change while a page slides in. */
  noNavigatorStateFreezes?: boolean;
  onAwaitingStateChange?: Handler<[previous: AwaitingStates, current: AwaitingStates, name: string]>;
  testID?: string;
  trackEvent?: boolean;
}

/** The class that every screen, field, modal and control derives from. */
export const ComponentBase = coreComponentFactory(
  'ComponentBase',
  ({ Parent }) =>
    class ComponentBase<P = {}, S = {}> extends Parent<ComponentBaseProps & P, S> {
      /** Begins the names of the pages that are built on this class. */
      static pagePrefix(): string {
        return '';
      }
    },
  { parent: ComponentForms },
);
export type ComponentBase = InstanceType<typeof ComponentBase>;

type BaseClass = typeof ComponentBase;
type Definer<B extends ComponentClass, Ms extends readonly Mixin[], C> = (
  context: DefinerContext<ParentOf<B, Ms>>,
) => C;
type Name = Parameters<typeof coreComponentFactory>[0];

/** Makes a component over ComponentBase, or over the parent that is given alone or among the options. */
export function componentFactory<B extends ComponentClass, C extends ComponentClass>(
  name: Name,
  definer: Definer<B, [], C>,
  parent: B,
): C;
export function componentFactory<
  C extends ComponentClass,
  B extends ComponentClass = BaseClass,
  const Ms extends readonly Mixin[] = [],
>(
  name: Name,
  definer: Definer<B, Ms, C>,
  options?: FactoryOptions<B, Ms> & NoInfer<HostCheck<InstanceType<C>>>,
): C;
export function componentFactory(
  name: Name,
  definer: Definer<ComponentClass, readonly Mixin[], ComponentClass>,
  parentOrOptions?: ComponentClass | FactoryOptions<ComponentClass, readonly Mixin[]>,
): ComponentClass {
  const options = isValidComponent(parentOrOptions) ? { parent: parentOrOptions } : parentOrOptions;
  return coreComponentFactory(name, definer, { ...options, parent: options?.parent ?? ComponentBase });
}

/** Makes a mixin for any component, or for the descendants of the parent among the options. */
export const mixinFactory = coreMixinFactory as <
  C extends ComponentClass,
  B extends ComponentClass = BaseClass,
  const Ms extends readonly Mixin[] = [],
>(
  name: string,
  definer: Definer<B, Ms, C>,
  options?: MixinOptions<B, Ms>,
) => Mixin<InstanceType<C>>;
