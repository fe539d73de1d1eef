/*
 * Shows the page of the active tab, with a PagerBar on one of its four sides. The pager and its
 * bar both hold an active index: the pager hands its own down as a prop, and the bar asks the
 * pager before it moves. A press goes through onBeforeTabPress, the tab's own onPress and then
 * onTabPress, which asks the owner and changes the page. Changes by prop or by code go through
 * setActiveTab instead and can't be refused.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleInput,
  type StyleValue,
  type Values,
  View,
} from '@/framework';
import { isElemOrDescendant } from '@/platform';
import { PagerBar, type PagerBarProps, type Tab, type TabPress } from '../pager-bar/pager-bar';
import { pagerStyles } from './pager-styles';

export type PagerBarPlacement = 'north' | 'south' | 'west' | 'east' | (string & {});

export interface PageArguments {
  activeTab: number;
  /**
   * Undefined when the active index lies outside `tabs`, as with an empty list.
   */
  tab?: Tab;
  tabs: readonly Tab[];
  /**
   * The pager doesn't draw its children itself; they show if renderPage puts them somewhere.
   */
  children?: ReactNode;
  pagerBarPlacement: PagerBarPlacement;
  pageContainerNames: readonly string[];
}

export interface PagerBarArguments {
  activeTab: number;
  direction: 'horizontal' | 'vertical';
  pagerBarPlacement: PagerBarPlacement;
  onTabPress(press: TabPress): unknown;
  pagerBarRenderExtra?: PagerProps['pagerBarRenderExtra'];
  tabBarStyle?: StyleValue;
}

/**
 * Leaves out `direction`, which follows from the placement.
 */
export interface PagerProps extends Omit<PagerBarProps, 'direction'> {
  /** The side of the page that the tabs stand on. */
  pagerBarPlacement?: PagerBarPlacement;
  showTabs?: boolean;
  /**
   * Adds a class name and no more; the bar and the page are still drawn.
   */
  collapsed?: boolean;
  renderPage?(args: PageArguments): ReactNode;
  /** Told before the page changes; false keeps the present one. */
  onPageChange?: Handler<TabPress>;
  /** Drawn at the end of the bar. */
  pagerBarRenderExtra?(args: PagerBarArguments): ReactNode;
  /**
   * Gets the same arguments as renderPage, and its result stands before the page.
   */
  renderPageHeader?(args: PageArguments): ReactNode;
  pageHeaderStyle?: StyleValue;
  tabBarStyle?: StyleValue;
  pageContainerStyle?: StyleValue;
}

/** Shows one page of several, with their tabs. */
export const Pager = componentFactory(
  'Pager',
  ({ Parent }) =>
    class Pager extends Parent<PagerProps, { activeTab: number }> {
      static override styleSheet = pagerStyles;
      static override resolvableProps = ['tabs'];
      /**
       * The bar is drawn when showTabs is truthy, so without this default a pager would come
       * without tabs.
       */
      static override defaultProps: Partial<PagerProps> = {
        pagerBarPlacement: 'north',
        showTabs: true,
        collapsed: false,
      };

      _getTabs(): readonly Tab[] {
        return this.getResolvedProp('tabs');
      }

      onPropUpdated_activeTab(activeTab: number | undefined, _old: unknown, initial: boolean) {
        // Called without `notify`, so the owner isn't told of a change that it made itself. The
        // first value is left to resolveState.
        if (!initial && activeTab != null) void this.setActiveTab(activeTab);
      }

      /** Shows the page. With `notify` its owner is told, and can't prevent it. */
      async setActiveTab(tabIndex: number, notify?: boolean): Promise<false | undefined> {
        // Showing the present page again does nothing, and `notify` makes no difference to that.
        if (tabIndex === this.getState('activeTab')) return undefined;
        // Set before the owner is told, which is why a false answer is passed on to the caller but
        // doesn't bring the old page back.
        this.setState({ activeTab: tabIndex });
        if (!notify) return undefined;
        const answer = await this.callProvidedCallback('onPageChange', {
          tab: this._getTabs()[tabIndex],
          tabIndex,
        });
        return answer === false ? false : undefined;
      }

      override resolveState(context: ResolveContext<PagerProps>): Values {
        const { activeTab, defaultActiveTab = 0 } = context.props;
        return this.own(
          super.resolveState(context),
          this.getState({ activeTab: activeTab ?? defaultActiveTab }),
        );
      }

      /**
       * Everything that compares or builds names from the placement relies on these small letters:
       * 'NORTH' becomes 'north', and so does an empty string.
       */
      getTabBarPlacement(): PagerBarPlacement {
        return (this.props.pagerBarPlacement || 'north').toLowerCase();
      }

      /** Asks before another tab discards what was typed on the shown page or in its side bar. */
      async onBeforeTabPress({ tabIndex }: TabPress): Promise<boolean> {
        // A press on the shown tab discards nothing, so there is nothing to ask.
        if (tabIndex === this.getState('activeTab')) return true;
        // The function picks the forms at stake: those within this pager, and those in a side bar
        // if the pager stands outside one. For a pager in a side bar just the first kind counts.
        return this.mayLeave(
          (form) =>
            isElemOrDescendant(this.getHostNode(), form.getHostNode()) ||
            Boolean(form.context.sidebar && !this.context.sidebar),
        );
      }

      /**
       * The bar calls this after the tab's own onPress. The owner's onTabPress hears of a press on
       * the active tab too, while onPageChange is kept for a real change. Returning false makes
       * the bar keep its tab, so that bar and page stay in step.
       */
      async onTabPress({ event, tab, tabIndex }: TabPress): Promise<false | undefined> {
        const press = { event, tab, tabIndex };
        if ((await this.callProvidedCallback('onTabPress', press)) === false) return false;
        if (tabIndex === this.getState('activeTab')) return undefined;
        if ((await this.callProvidedCallback('onPageChange', press)) === false) return false;
        this.setState({ activeTab: tabIndex });
        return undefined;
      }

      /**
       * Props written after the spread win over those passed on from the pager. The pager's own
       * index goes down as activeTab, so a page changed by setActiveTab reaches the bar as a
       * changed prop.
       */
      renderPagerBar(args: PagerBarArguments): ReactNode {
        return (
          <PagerBar
            {...(this.passProps() as Partial<PagerProps>)}
            // The background and the test id belong to the pager, not to its bar.
            renderBackground={undefined}
            testID={undefined}
            className={this.getClassName(null, 'tabs')}
            activeTab={args.activeTab}
            style={args.tabBarStyle}
            direction={args.direction}
            onBeforeTabPress={this.onBeforeTabPress}
            onTabPress={args.onTabPress}
          >
            {args.pagerBarRenderExtra?.call(this, args)}
          </PagerBar>
        );
      }

      /**
       * The pattern takes whole words: 'north' and 'south' give a row, and any other placement
       * gives a column.
       */
      _renderPagerBar(pagerBarPlacement: PagerBarPlacement): ReactNode {
        const { pagerBarRenderExtra, tabBarStyle } = this.props;
        return this.renderPagerBar({
          pagerBarPlacement,
          activeTab: this.getState('activeTab', 0),
          direction: /^(north|south)$/.test(pagerBarPlacement) ? 'horizontal' : 'vertical',
          onTabPress: this.onTabPress,
          pagerBarRenderExtra,
          tabBarStyle,
        });
      }

      /**
       * Without a header the page is returned as it is. The callbacks run with the pager as
       * `this`, which an arrow function would not see.
       */
      renderPage(args: PageArguments): ReactNode {
        const { renderPage, renderPageHeader, pageHeaderStyle } = this.props;
        const page = renderPage?.call(this, args);
        if (!renderPageHeader) return page;
        return (
          <>
            <View style={this.style('pageHeader', pageHeaderStyle as StyleInput)}>
              {renderPageHeader.call(this, args)}
            </View>
            {page}
          </>
        );
      }

      /**
       * Looks the tab up in the full list, hidden ones included, since the index counts them.
       */
      _renderPage(children: ReactNode, pagerBarPlacement: PagerBarPlacement): ReactNode {
        const pageContainerNames = this.generateStyleNames(pagerBarPlacement, 'pageContainer');
        const activeTab = this.getState('activeTab', 0);
        const tabs = this._getTabs();
        return (
          <View
            className={this.getClassName(null, pageContainerNames)}
            style={this.style(pageContainerNames, this.props.pageContainerStyle as StyleInput)}
          >
            {this.renderPage({
              activeTab,
              tab: tabs[activeTab],
              tabs,
              children,
              pagerBarPlacement,
              pageContainerNames,
            })}
          </View>
        );
      }

      /** Lies behind the tabs and the page. */
      renderBackground(): ReactNode {
        return this.props.renderBackground?.();
      }

      override render(children?: ReactNode) {
        const { showTabs, collapsed, style, testID } = this.props;
        const placement = this.getTabBarPlacement();
        const names = this.generateStyleNames(placement, 'container');
        // The order in the document places the bar: before the page for north and west, after it
        // otherwise.
        const isBarFirst = /^(north|west)$/.test(placement);
        const bar = showTabs && this._renderPagerBar(placement);
        return (
          <View
            className={this.getRootClassName(null, names, collapsed && 'collapsed')}
            style={this.style(names, style as StyleInput)}
            testID={testID}
          >
            {this.renderBackground()}
            {isBarFirst && bar}
            {this._renderPage(children, placement)}
            {!isBarFirst && bar}
          </View>
        );
      }
    },
);
/**
 * Makes `Pager` usable as the type of an instance, as for a ref.
 */
export type Pager = InstanceType<typeof Pager>;
