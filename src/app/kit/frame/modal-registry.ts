import type { ComponentClass } from '@/framework';

const modals = new Map<string, ComponentClass>();

/** Lets these modals be opened by their names, from rooms that can't import them. */
export function registerModals(components: Readonly<Record<string, unknown>>): void {
  for (const [name, component] of Object.entries(components)) modals.set(name, component as ComponentClass);
}

export function getRegisteredModal(name: string): ComponentClass {
  const modal = modals.get(name);
  if (!modal) throw new TypeError(`There is no modal "${name}"`);
  return modal;
}
