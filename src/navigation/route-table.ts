import { createElement } from 'react';
import type { ComponentClass } from '@/framework';
import { extend } from '@/utils';
import type { FlowName, PageName } from './route-names';
import type { PageProps, RouteDeclarations, RouteInfo, RouteTable, RouteTarget } from './route-types';

const table: RouteTable = {};

/** Every page class by its internal name, the base pages among them. */
export const BasePages: Record<string, ComponentClass> = {};

export const getRoutes = (): RouteTable => table;

type PageClass = ComponentClass & { displayName?: string; navigation?: RouteDeclarations };

/** Enters a page class, and its routes as far as it declares any. Every class over `Scene` comes here once. */
export function registerPage<C extends ComponentClass>(Page: C): C {
  const { componentName, displayName: page = componentName, navigation } = Page as PageClass;
  // A page that is built on another one does not take over its routes.
  const declarations = Object.hasOwn(Page, 'navigation') ? navigation : undefined;
  BasePages[componentName] = Page;
  let component: ComponentClass = Page;
  const shared = {
    getPageComponent: () => component,
    setPageComponent: (replacement: ComponentClass) => {
      component = replacement;
      return replacement;
    },
    createPage: (props: PageProps, route: RouteInfo) =>
      createElement<PageProps>(route.getPageComponent(), { key: String(props.pageID), ...props }),
  };
  for (const [flow, declaration] of Object.entries(declarations ?? {})) {
    table[flow] ??= {};
    const pages = table[flow];
    if (declaration.firstInFlow) {
      for (const other of Object.values(pages)) {
        if (other.page === page) continue;
        if (other.firstInFlow) {
          console.warn(`!!!!!! WARNING !!!!!! The firstInFlow flag for ${other.page} is disabled`);
        }
        other.firstInFlow = false;
      }
    }
    const names = { flow: flow as FlowName, page: page as PageName };
    pages[page] = { ...declaration, ...shared, ...names, componentName, id: `Page/${flow}/${page}` };
  }
  return Page;
}

type Patch = Partial<RouteInfo> | ((route: RouteInfo) => RouteInfo);

/** Changes routes by their "flow/page". */
export function modifyRoutes(patches: Readonly<Record<string, Patch>>): void {
  for (const [key, patch] of Object.entries(patches)) {
    const [flow = '', page = ''] = splitRoute(key);
    const pages = lookUp(table, flow);
    const route = pages && lookUp(pages, page);
    if (!pages) console.error(`"modifyRoutes" can not modify route, no such flow: ${flow}`);
    else if (!route) console.error(`"modifyRoutes" can not modify route, no such page: ${page}`);
    else if (typeof patch === 'function') pages[page] = patch(route);
    else Object.assign(route, patch);
  }
}

/** Says which flows have no first page, or several. */
export function validateRoutes(): void {
  for (const [flow, pages] of Object.entries(table)) {
    const first = Object.values(pages).filter(({ firstInFlow }) => firstInFlow);
    if (first.length === 0) {
      console.warn(`Error: Navigation flow '${flow}' has no 'firstInFlow' set on any page (no first page)`);
    } else if (first.length > 1) {
      const names = first.map(({ page }) => page).join(', ');
      console.warn(
        `Error: Navigation flow '${flow}' has more than one 'firstInFlow' (first page) set. Check the following pages: ${names}`,
      );
    }
  }
}

/** The pages of a flow. Throws when there is none of that name. */
export function pagesOf(flow: string | undefined): Record<string, RouteInfo> {
  const pages = lookUp(table, String(flow));
  if (!pages) throw new Error(`No such flow for navigator: ${flow}`);
  return pages;
}

export function routeOf(flow: string | undefined, page: string | undefined): RouteInfo {
  const route = lookUp(pagesOf(flow), String(page));
  if (!route) throw new Error(`No such page for navigator: ${flow}/${page ?? ''}`);
  return route;
}

// A name from a link must not find "constructor".
const lookUp = <T>(record: Readonly<Record<string, T>>, name: string): T | undefined =>
  Object.hasOwn(record, name) ? record[name] : undefined;

export const splitRoute = (text: string) =>
  text
    .split('/')
    .map((part) => part.trim())
    .filter(Boolean);

const TRAVELLING = ['force', 'reset', 'toast', 'afterNavigate', 'page', 'flow'] as const;

/**
 * The new route with what the old one was asked to do, where the new one says nothing about it. The new one's
 * `props` and `urlParams` stay only with `skipParams` false.
 */
export function mergeRouteData<N extends RouteTarget | null | undefined>(
  newRoute: N,
  oldRoute: RouteTarget | null | undefined,
  { skipParams = true }: { skipParams?: boolean } = {},
): N {
  if (!newRoute || !oldRoute) return newRoute;
  const result = Object.fromEntries(TRAVELLING.map((name) => [name, oldRoute[name]]));
  for (const [name, value] of Object.entries(newRoute)) {
    if (skipParams && (name === 'props' || name === 'urlParams')) continue;
    if (name !== 'page' && value == null && name in result) continue;
    result[name] = value;
  }
  return { ...result, page: newRoute.page } as N;
}

export const copyRoute = (...parts: (object | null | undefined)[]) => extend<RouteInfo>({}, ...parts);
