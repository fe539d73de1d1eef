/** What the API client needs of the application that it runs in. */
export interface APIHost {
  /** The whole configuration: services, build, device, navigation and the like. */
  getConfig(): object;
  /** True in a debug build or session. */
  isDebugMode(): boolean;
  /** The text for a failure that nothing explains, with the practice's telephone number. */
  getUnknownErrorText(): string;
  triggerAnalyticsEvent(event: AnalyticsEvent): void;
}

export interface AnalyticsEvent {
  /** The area of the application where it happened. */
  area?: string;
  action?: string;
  /** What was acted on: a control's event id, "API" … */
  actionTarget?: string;
  role?: string;
  targetType?: string;
  targetName?: string;
  value?: unknown;
  extraData?: unknown;
  /** Also sent to the host environment's own tracker. */
  trackEvent?: boolean;
}
