/*
 * Gives a page its header data, its way back and the questions about its route, and offers itself
 * to what lies below as `page` and `place`. Title and icon come from the page's own props first
 * and then from `routeInfo`. The back button leads through `onBack`, so a subclass can change what
 * going back means, while `canNavigateBack` decides whether there is a button at all. The header
 * isn't drawn here: `getPageHeaderProps` only gathers its properties.
 */
import type { ReactNode } from 'react';
import { componentFactory, type RouteInfo, type StyleInput, type Values } from '@/framework';
import type { FlowName, PageName } from '@/navigation';
import { noe } from '@/utils';
import { Button, type ButtonProps } from '../button/button';
import { ContainerView } from '../container-view/container-view';
import type { PageHeaderProps } from '../page-header/page-header';
import { slateStyles } from './slate-styles';

/** What a page says about its header; the rest comes from its route. */
export type SlateHeaderProps = Pick<
  PageHeaderProps,
  | 'pageTitle'
  | 'pageTitleStyle'
  | 'pageDescription'
  | 'pageDescriptionStyle'
  | 'pageIcon'
  | 'pageIconStyle'
  | 'pageHeaderStyle'
>;

export interface SlateProps extends SlateHeaderProps {
  /** The route that this page shows. */
  routeInfo?: Partial<RouteInfo> & { title?: string | (() => string); icon?: string };
  style?: StyleInput;
  children?: ReactNode;
}

/**
 * Open to other keys, so that a caller can pass a whole props object; only those in `HEADER_KEYS`
 * are copied.
 */
type HeaderOverrides = SlateHeaderProps & { pageHeader?: unknown; [other: string]: unknown };

const HEADER_KEYS = [
  'pageHeader',
  'pageHeaderStyle',
  'pageDescription',
  'pageDescriptionStyle',
  'pageTitle',
  'pageTitleStyle',
  'pageIcon',
  'pageIconStyle',
] as const;

/**
 * A text has to equal the value, a pattern only to be found in it: for 'visitHistory', 'visit'
 * gives false and /visit/ true. A pattern sees a missing value as ''.
 */
const matches = (value: unknown, wanted: string | RegExp) =>
  wanted instanceof RegExp ? wanted.test(String(value ?? '')) : value === wanted;

/** The base of all that fills the screen as a page, and of modals: everything below it finds it as its page. */
export const Slate = componentFactory(
  'Slate',
  ({ Parent }) =>
    class Slate extends Parent<SlateProps> {
      static override styleSheet = slateStyles;
      /**
       * The same names as in `SlateHeaderProps`. `HEADER_KEYS` repeats them and adds `pageHeader`,
       * so a new header property concerns all three lists.
       */
      static override resolvableProps = [
        'pageTitle',
        'pageTitleStyle',
        'pageDescription',
        'pageDescriptionStyle',
        'pageIcon',
        'pageIconStyle',
        'pageHeaderStyle',
      ];

      /**
       * The own entries come last and so replace a `page` or `place` that the parent class
       * provides.
       */
      override provideContext(): Values {
        return { ...super.provideContext(), page: this, place: this };
      }

      override getPlace() {
        return this;
      }

      /** The page's header properties; an override replaces those for which it has a value. */
      getPageHeaderProps(...overrides: (HeaderOverrides | null | undefined)[]): SlateHeaderProps {
        const { props } = this;
        // `??` turns to the route only for null or undefined, so a `pageTitle` of '' stays empty.
        // A title that is a function is passed on without being called.
        const header: Record<string, unknown> = {
          pageHeaderStyle: this.style('pageHeader', props.pageHeaderStyle),
          pageDescription: props.pageDescription,
          pageDescriptionStyle: this.style('pageDescriptionText', props.pageDescriptionStyle),
          pageTitle: props.pageTitle ?? props.routeInfo?.title,
          pageTitleStyle: this.style('pageTitleText', props.pageTitleStyle),
          pageIcon: props.pageIcon ?? props.routeInfo?.icon,
          pageIconStyle: this.style('pageHeaderIcon', props.pageIconStyle),
        };
        // Goes key by key, and a later override wins over an earlier one. '' and false replace a
        // value, null and undefined don't; an override that is itself null is passed over.
        for (const override of overrides)
          for (const key of HEADER_KEYS) if (override?.[key] != null) header[key] = override[key];
        return header;
      }

      onBack(): unknown {
        return this.navigateBack();
      }

      /** A phone has a back button of its own, so there this one is drawn only with `force`. */
      renderGoBackButton(
        force?: boolean,
        ...props: (Partial<ButtonProps> | null | undefined | false)[]
      ): ReactNode {
        // `force` lifts only the rule for phones; without a way back there is no button either
        // way.
        if ((this.isMobileView && !force) || !this.canNavigateBack()) return null;
        // Later `props` win, so a caller can replace the caption or `onPress`. `Object.assign`
        // skips null, undefined and false, which allows conditional arguments.
        return (
          <Button
            {...Object.assign(
              { caption: this.langTerm('back'), onPress: () => this.onBack(), testID: 'back' },
              ...props,
            )}
          />
        );
      }

      /**
       * Asks the route's title alone, not `pageTitle`, and calls it if it is a function.
       */
      hasStatusBar(): boolean {
        const { title } = this.props.routeInfo ?? {};
        return !noe(typeof title === 'function' ? title() : title);
      }

      /**
       * Without a navigation service there is no way back.
       */
      canNavigateBack(): boolean {
        return this.getNavigationService()?.canNavigateBack() ?? false;
      }

      isCurrentFlow(flow: FlowName | RegExp): boolean {
        return matches(this.props.routeInfo?.flow, flow);
      }

      isCurrentPage(page: PageName | RegExp): boolean {
        return matches(this.props.routeInfo?.page, page);
      }

      isCurrentRoute(flow: FlowName | RegExp, page: PageName | RegExp): boolean {
        return this.isCurrentFlow(flow) && this.isCurrentPage(page);
      }

      /**
       * Can return a function, since a route's title may be one; the caller has to allow for that.
       */
      getPageCaption() {
        return this.props.routeInfo?.title ?? '';
      }

      /** The page shows another of its parts: back in the browser leads to the one before. */
      pushNewRouteToHistory(params: object, before: object): void {
        // `before` belongs to the entry that back leads to, `params` to the part now shown. Both
        // are copied, so a key that the caller sets later doesn't reach the history.
        const route = { page: this.props.routeInfo?.page, urlParams: { ...before } };
        this.getApp()?.updateBrowserNavigationStack?.(route, { ...params });
      }

      /**
       * Draws the children handed over as an argument and doesn't read `this.props.children`.
       */
      override render(children?: ReactNode): ReactNode {
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('pageContainer', this.props.style)}
          >
            {children}
          </ContainerView>
        );
      }
    },
);
export type Slate = InstanceType<typeof Slate>;
