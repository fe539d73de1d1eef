import type { ComponentType } from 'react';
import type { ModalName, NamedModals } from '@/framework';

/** A class whose properties take all that openers may give under that name. */
type ModalClasses<M> = {
  [N in keyof M]: N extends ModalName
    ? M[N] extends new (
        props: never,
      ) => { props: infer P }
      ? NamedModals[N] extends P
        ? M[N]
        : { mustTake: NamedModals[N] }
      : never
    : { isNotAmong: NamedModals };
};

const modals = new Map<string, ComponentType<object>>();

/** Lets these modals be opened by their names (`NamedModals`), from rooms that can't import them. */
export function registerModals<M extends Record<string, ComponentType<object>>>(
  components: M & NoInfer<ModalClasses<M>>,
): void {
  for (const [name, component] of Object.entries<ComponentType<object>>(components))
    modals.set(name, component);
}

export const getRegisteredModals = () => Object.fromEntries(modals);

export function getRegisteredModal(name: ModalName): ComponentType<object> {
  const modal = modals.get(name);
  if (!modal) throw new TypeError(`There is no modal "${name}"`);
  return modal;
}
