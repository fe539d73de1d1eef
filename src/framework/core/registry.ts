import type { Component } from './component';

/** All mounted components by their ids, in the order in which they were made. */
const mounted = new Map<string, Component>();
let made = 0;

/** Ids compare as texts in the order of making. */
export function nextComponentID(): string {
  made += 1;
  return `C${String(made).padStart(10, '0')}`;
}

export function registerComponent(component: Component): void {
  mounted.set(component.getComponentID(), component);
}

export function unregisterComponent(component: Component): void {
  mounted.delete(component.getComponentID());
}

export const findComponent = (componentID: string | undefined): Component | undefined =>
  componentID === undefined ? undefined : mounted.get(componentID);

/** The mounted components that pass the test, in the order in which they were made. */
export function findComponents(test: (component: Component) => unknown = () => true): Component[] {
  return [...mounted.values()]
    .filter(test)
    .sort((a, b) => (a.getComponentID() < b.getComponentID() ? -1 : 1));
}

let focussed: object | null = null;
export const getFocussedComponent = () => focussed;
export function setFocussedComponent(component: object | null): void {
  focussed = component;
}

export interface EventAction {
  callback(event: never): unknown;
}

/** One component's handlers of document events, by event type; the frame asks the newest component first. */
export interface EventActionGroup {
  readonly _order: number;
  readonly actions: Readonly<Record<string, readonly EventAction[]>>;
}

const groups = new Map<object, { _order: number; actions: Record<string, EventAction[]> }>();
let order = 0;

export function addEventAction(component: object, type: string, callback: EventAction['callback']): void {
  let group = groups.get(component);
  if (!group) {
    order += 1;
    group = { _order: order, actions: {} };
    groups.set(component, group);
  }
  group.actions[type] = [...(group.actions[type] ?? []), { callback }];
}

export function removeEventActions(component: object): void {
  groups.delete(component);
}

export const getGlobalEventActionHooks = (): readonly EventActionGroup[] => [...groups.values()];
