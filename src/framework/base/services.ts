import type { ReactElement, ReactNode } from 'react';
import type { API } from '@/api';
import type { FlowStep, RouteInfo, RouteRequest, RouteTable, RouteTarget } from '@/navigation';
import type { Store, StoreContext, User } from '@/store';
import type { Component, Delay } from '../core';

/** What pages and the chrome around them use of the navigation service. */
export interface NavigationServices {
  /** Settles when the page has slid in: with its route, or with nothing when another one came instead. */
  navigateTo(route: RouteRequest): Promise<unknown>;
  navigateNext(options?: RouteTarget): Promise<unknown>;
  navigateBack(options?: RouteTarget): Promise<unknown>;
  canNavigateBack(): boolean;
  /** Lays a page under the way back, and makes it current unless `updatePage` is false. */
  stackPush(route: RouteRequest, options?: { updatePage?: boolean }): unknown;
  /** Makes a route current without moving. */
  updateCurrentPage(route: RouteRequest): unknown;
  getCurrentFlow(): string | undefined;
  getCurrentPage(): string | undefined;
  getCurrentArea(): string | undefined;
  getCurrentRoute(): RouteInfo | null | undefined;
  /** The page before the current one, else the fallback. */
  getLastRoute<T>(fallback?: T | (() => T)): RouteInfo | T | undefined;
  hasRouteBeenVisited(query: { flow?: string | RegExp; page?: string | RegExp }): boolean;
  getRoutes(): RouteTable;
  getRouteInfo(route: RouteRequest | null | undefined, flow?: string): RouteInfo | undefined;
  getPageCaption(route: RouteRequest | null | undefined): string | undefined;
  getHeadTitle(title?: string): string;
  pageHasSideMenu(route: RouteRequest): boolean;
  getFlowSteps(route?: RouteRequest): Promise<FlowStep[]>;
  isFlowName(name: string): boolean;
  isPageName(name: string): boolean;
}

/** What the framework uses of the component that shows the pages. */
export interface NavigatorServices {
  stateUpdatesAreFrozen(component: Component): boolean;
  currentScene?: unknown;
}

/** What a control or an operation tells about itself; area and role are added on the way. */
export interface AnalyticsEvent {
  action?: string;
  actionTarget?: string;
  targetType?: string;
  targetName?: string;
  value?: unknown;
  extraData?: unknown;
  isPageTracking?: boolean;
  trackEvent?: boolean;
  [member: string]: unknown;
}

export type ToastType = 'error' | 'success' | 'warning';

export interface Toast {
  message: ReactNode;
  type: ToastType;
  /** Laid over the page in place of standing in it. */
  overlay?: boolean;
  action?: unknown;
  [member: string]: unknown;
}

/** Takes away what was shown. */
export type Closer = () => unknown;

export interface ConfirmOptions {
  title?: ReactNode;
  message?: ReactNode;
  onConfirm?(event?: unknown): unknown;
  onDeny?(event?: unknown): unknown;
  onClose?(event?: unknown): unknown;
  confirmButtonCaption?: string;
  denyButtonCaption?: string;
  [property: string]: unknown;
}

/** Whoever holds a stack of modals: the application, or a part of a page with a stack of its own. */
export interface ModalContext {
  pushModal(modal: ReactElement | string, props?: object): Closer | undefined;
  popModal(modal?: unknown): unknown;
  popAllModals(): unknown;
  showAlertModal(options: ConfirmOptions): Closer | undefined;
  showConfirmModal(options: ConfirmOptions): Closer | undefined;
}

export interface ConfigManager {
  getConfig(): Readonly<Record<string, unknown>>;
}

/** What every component can ask of the application core. */
export interface ApplicationServices extends ModalContext {
  getAPI(): APIEngines | undefined;
  getStore(): Store;
  getNavigationService(): NavigationServices | undefined;
  getConfigManager(): ConfigManager | undefined;
  getLocale(): string | null | undefined;
  getState(key: 'iPadSupport'): unknown;
  getDeveloperSessionProp?(name: string, fallback?: unknown): unknown;
  toggleSideBar(open?: boolean): unknown;
  pushToast(...toasts: Toast[]): Closer;
  popToast(...toasts: Toast[]): unknown;
  popLastToast(): unknown;
  popAllToasts(): unknown;
  airbrakeNotify(report: Readonly<Record<string, unknown>>): unknown;
  trackPHIAccess(record: unknown): unknown;
  logout(options?: object): Promise<unknown>;
  keepAliveHeartbeat(force: boolean): unknown;
  _lastUserInteraction: number;
}

export type EngineName = 'rarezeAPI' | 'vozezaAPI' | 'mapsAPI' | 'paymentProcessorAPI' | 'analyticsAPI';
export type APIEngines = Pick<API, EngineName>;

export type { Delay, RouteInfo, RouteRequest, RouteTarget, Store, StoreContext, User };
