/*
 * Lets tests drive the real navigation service without the application around it. Pages are
 * declared first, and `openScreen` then joins a new store, an imitated application and the
 * service. The service hands a route to `setState`, which asks it for the page's element and,
 * after a timer, calls `afterNavigate` as a navigator would at the end of its slide. That call
 * settles the navigation a test awaits.
 */
import { Component, type ReactElement } from 'react';
import { vi } from 'vitest';
import type { ComponentClass } from '@/framework';
import { DataStore, type SessionChanges, settlePerson } from '@/store';
import {
  AppNavigationService,
  type FlowName,
  type NavigationApplication,
  type PageProps,
  type RouteDeclaration,
  type RouteInfo,
  registerPage,
} from '.';

type AnyName<T> = T extends string
  ? string
  : T extends { flow?: FlowName }
    ? Omit<T, 'flow' | 'page'> & { flow?: string; page?: string }
    : T;

/** A service whose operations take the flows and pages that a test has made up. */
export type WithAnyNames<S> = {
  [K in keyof S]: S[K] extends (...args: infer A) => infer R
    ? (...args: { [I in keyof A]: AnyName<A[I]> }) => R
    : S[K];
};

/** Declares pages as their classes would, in that order. */
export function declarePages(flow: string, pages: Readonly<Record<string, RouteDeclaration>>): void {
  for (const [page, declaration] of Object.entries(pages)) {
    // Each page needs a class of its own: the declaration is assigned to the class itself, so a
    // shared one would carry just the page declared last.
    const Page = class extends Component {};
    Object.assign(Page, { componentName: page, displayName: page, navigation: { [flow]: declaration } });
    registerPage(Page as ComponentClass);
  }
}

type Page = ReactElement<PageProps & { routeInfo: RouteInfo }>;

/** An application with a screen on which each page takes some milliseconds to slide in. */
export function openScreen({ slideTime = 5 } = {}) {
  const store = new DataStore();
  const toasts: string[] = [];
  let shown: Page | null = null;
  const app = {
    navigator: {},
    getAPI: () => ({}),
    loadPages: vi.fn(async () => {}),
    isCBA: () => false,
    isBrowserUnsupported: () => false,
    getCurrentlyFocussedComponent: () => null,
    login: vi.fn(async (): Promise<unknown> => {
      throw new Error('No cookie');
    }),
    logout: vi.fn(async () => {}),
    getBrandingUpdateNotice: vi.fn(async () => {}),
    enterSession: async (session: SessionChanges) =>
      store.multiDispatchSet({ data: { session: settlePerson(store.getState(), session) } }),
    toggleSideMenu: vi.fn(),
    toggleSideBar: vi.fn(),
    popAllModals: vi.fn(),
    popAllToasts: vi.fn(),
    hasEntries: () => false,
    askToLeave: () => true as const,
    pushToast({ message }: { message: string }) {
      toasts.push(message);
      return () => void toasts.splice(toasts.indexOf(message), 1);
    },
    triggerAnalyticsEvent: vi.fn(),
    updateAppConfig: vi.fn(),
    setState({ currentRoute }: { currentRoute: RouteInfo }) {
      const before = shown;
      // The `service` constant is assigned further down, so `setState` must not run before
      // `openScreen` has created it.
      shown = service.getNavigationScene(currentRoute) as Page;
      // With an unchanged key nothing slides and no timer starts; the service itself must then
      // settle the navigation.
      if (shown.key === before?.key) return;
      const page = shown;
      setTimeout(() => {
        before?.props.routeInfo.afterNavigate?.(before.props.routeInfo, true);
        // Another page may have replaced this one during the slide, and then it must not report
        // that it entered. The properties are read from `shown` because the same page may have
        // been drawn again meanwhile.
        if (shown?.key === page.key) {
          const { routeInfo } = shown.props;
          routeInfo.afterNavigate?.(routeInfo, false);
        }
      }, slideTime);
    },
  };
  const service = new AppNavigationService(app as typeof app & NavigationApplication, store);
  return {
    app,
    store,
    service: service as WithAnyNames<AppNavigationService>,
    toasts,
    /** "Page" that is to be seen. */
    page: () => shown?.props.routeInfo.page,
    props: (): PageProps => shown?.props ?? {},
    stack: () => service.getCurrentRoutes().map(({ page }) => page),
  };
}
