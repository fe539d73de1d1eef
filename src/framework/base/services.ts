import type { ReactElement, ReactNode } from 'react';
import type { API } from '@/api';
import type { ToastProps } from '@/app/chrome';
import type { AlertModalProps, ConfirmModalProps, NavigationArguments, TooltipProps } from '@/app/kit';
import type {
  FlowName,
  FlowStep,
  PageName,
  RouteHookArguments,
  RouteInfo,
  RouteRequest,
  RouteTable,
  RouteTarget,
} from '@/navigation';
import type { ApplicationCore, ApplicationState } from '@/shell';
import type { ID, SessionChanges, Store, StoreContext, User } from '@/store';
import type { Component, Delay } from '../core';
import type { ModalRequest } from './named-modals';

/** What pages and the chrome around them use of the navigation service. */
export interface NavigationServices {
  /** Settles when the page has slid in: with its route, or with nothing when another one came instead. */
  navigateTo(route: RouteRequest): Promise<RouteInfo | undefined>;
  navigateNext(options?: RouteTarget): Promise<RouteInfo | undefined>;
  navigateBack(options?: RouteTarget): Promise<RouteInfo | undefined>;
  canNavigateBack(): boolean;
  /** True once the person has chosen another page, and that one is shown. */
  watchArrivals(): () => boolean;
  /** Lays a page under the way back, and makes it current unless `updatePage` is false. */
  stackPush(route: RouteRequest, options?: { updatePage?: boolean }): unknown;
  /** Makes a route current without moving. */
  updateCurrentPage(route: RouteRequest): unknown;
  getCurrentFlow(): FlowName | undefined;
  getCurrentPage(): PageName | undefined;
  getCurrentArea(): string | undefined;
  getCurrentRoute(): RouteInfo | null | undefined;
  /** The page before the current one, else the fallback. */
  getLastRoute<T>(fallback?: T | (() => T)): RouteInfo | T | undefined;
  hasRouteBeenVisited(query: { flow?: FlowName | RegExp; page?: PageName | RegExp }): boolean;
  getRoutes(): RouteTable;
  getRouteInfo(route: RouteRequest | null | undefined, flow?: FlowName): RouteInfo | undefined;
  getPageCaption(route: RouteRequest | null | undefined): string | undefined;
  getHeadTitle(title?: string): string;
  pageHasSideMenu(route: RouteRequest): boolean;
  getFlowSteps(route?: RouteRequest): Promise<FlowStep[]>;
  isFlowName(name: string): name is FlowName;
  isPageName(name: string): name is PageName;
  /** What the hook of a route would be given now. */
  getHookArguments(): RouteHookArguments;
}

/** What the framework uses of the component that shows the pages. */
export interface NavigatorServices {
  stateUpdatesAreFrozen(component: Component): boolean;
  /** Of the page that shows or slides in, from before it is made. */
  getNewestPageID(): string | undefined;
  currentScene?: { readonly pageProps: { readonly id?: string } };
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

export type ToastType = NonNullable<ToastProps['type']>;

export interface Toast extends ToastProps {
  message: ReactNode;
  type: ToastType;
  id?: string;
  /** False: above the page, in place of over it. */
  overlay?: boolean;
  /** A success or a notice stays until it is closed, too. */
  sticky?: boolean;
  /** For what must be read wherever the person is by then: `navigateTo` takes the others away. */
  outlastsPages?: boolean;
}

/** A toast's text, or the toast without its type. */
export type ToastContent = string | Omit<Toast, 'type'>;

/** Takes away what was shown. */
export type Closer = () => unknown;

/** What holds a stack of modals: the application, or a part of a page with a stack of its own. */
export interface ModalContext {
  pushModal(...request: ModalRequest): Closer | undefined;
  popModal(modal?: ReactElement): void;
  popAllModals(): void;
  showAlertModal(props: AlertModalProps): Closer | undefined;
  showConfirmModal(props: ConfirmModalProps): Closer | undefined;
  getModals(): readonly ReactElement[];
  isModalActive(): boolean;
}

export interface ConfigManager {
  getConfig(): Readonly<Record<string, unknown>>;
}

/** What every component can ask of the application: the operations of all its concerns, and those of its frame. */
export interface ApplicationServices extends Omit<ApplicationCore, 'store'>, ModalContext {
  getState<K extends keyof ApplicationState>(key: K): ApplicationState[K] | undefined;
  setState(changes: Partial<ApplicationState>): void;
  /** As `setState`, without drawing. */
  setStatePassive(changes: Partial<ApplicationState>): void;
  isMounted(): boolean;
  getLocale(): string | null;
  setLocale(locale: string): void;
  addExtraClass(...names: string[]): void;
  removeExtraClass(...names: string[]): void;
  focusNextComponent(args: NavigationArguments): void;
  pushTooltip(tooltip: TooltipProps & { id: string }): void;
  popTooltip(id: string): void;
  enterSession(changes: SessionChanges): Promise<boolean>;
  hasEntries(): boolean;
  askToLeave(isLeft?: (form: Component) => boolean): true | Promise<boolean>;
  triggerAnalyticsEvent(event: AnalyticsEvent): unknown;
  getPatientInHand(visitID?: ID): User | undefined;
}

export type EngineName = 'rarezeAPI' | 'vozezaAPI' | 'mapsAPI' | 'paymentProcessorAPI' | 'analyticsAPI';
export type APIEngines = Pick<API, EngineName>;

export type { Delay, RouteInfo, RouteRequest, RouteTarget, Store, StoreContext, User };
