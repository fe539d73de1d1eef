/*
 * Draws a bar of tab buttons and keeps the index of the active one in its state. Drawing goes from
 * render through _renderTabButton, which works out the direction, the active flag and the style
 * names, to renderTabButton, which makes the button. A press comes back through onTabPress, where
 * three callbacks can refuse in turn before the state changes. Hidden tabs count in the index, so
 * it fits the `tabs` list as given.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  type Handler,
  type ResolvableProp,
  type ResolveContext,
  type Style,
  type StyleInput,
  type StyleValue,
  type Values,
  View,
} from '@/framework';
import { Button, type ButtonProps } from '../button/button';
import { pagerBarStyles } from './pager-bar-styles';

export interface Tab {
  /**
   * Left out when the bar's showIcons is false.
   */
  icon?: string;
  caption?: ButtonProps['caption'];
  tooltip?: string;
  tooltipSide?: string;
  /**
   * Becomes 'default' when missing.
   */
  tooltipType?: string;
  /** For screen readers, where they are to hear more than the caption or the tooltip. */
  label?: string;
  /**
   * Becomes 'white' when missing.
   */
  theme?: string;
  /**
   * Either this or the bar's own `disabled` is enough to disable the button.
   */
  disabled?: boolean;
  /** Has no button; the others keep their places. */
  hidden?: boolean;
  testID?: string;
  /** False keeps the present page. */
  onPress?(press: TabPress): unknown;
  /** Drawn after the caption. */
  renderExtra?(args: TabButtonArguments): ReactNode;
  /**
   * Further details travel with the tab into the callbacks, where an owner can read them again.
   */
  [detail: string]: unknown;
}

export interface TabPress {
  tab: Tab;
  /**
   * The place in the full `tabs` list, not among the buttons that show.
   */
  tabIndex: number;
  event?: unknown;
}

/**
 * Put together by _renderTabButton for renderTabButton, and handed on unchanged to the tab's
 * renderExtra.
 */
export interface TabButtonArguments {
  tab: Tab;
  tabIndex: number;
  active: boolean;
  direction: string;
  /**
   * These names serve twice, for the button's class name and for its inner style.
   */
  tabButtonNames: readonly string[];
  tabIconNames: readonly string[];
  tabIconContainerNames: readonly string[];
  tabCaptionNames: readonly string[];
}

export interface PagerBarProps {
  tabs: ResolvableProp<readonly Tab[]>;
  /**
   * A changed value moves the bar, but it is no lock: a press moves the state while this stays the
   * same.
   */
  activeTab?: number;
  /** The active tab at first, unless `activeTab` is given. */
  defaultActiveTab?: number;
  direction?: 'horizontal' | 'vertical' | (string & {});
  disabled?: boolean;
  /**
   * Icons show unless this is exactly false, so leaving it out shows them; showCaptions works
   * alike.
   */
  showIcons?: boolean;
  showCaptions?: boolean;
  /** Asked before the tab itself is told; false keeps the present one. */
  onBeforeTabPress?: Handler<TabPress>;
  /** False keeps the present tab. */
  onTabPress?: Handler<TabPress>;
  renderBackground?(): ReactNode;
  /** Puts the children into a tail that fills the rest of the bar. */
  autoExpand?: boolean;
  /**
   * Laid on the bar, and again on the tail when there is one.
   */
  style?: StyleValue;
  tabContainerStyle?: StyleValue;
  tabButtonContainerStyle?: StyleValue;
  tabStyle?: StyleValue;
  tabIconStyle?: StyleValue;
  tabIconContainerStyle?: StyleValue;
  tabCaptionStyle?: StyleValue;
  /**
   * Listed after tabStyle, and for the active tab alone; the icon and caption styles below follow
   * the same order.
   */
  activeTabStyle?: StyleValue;
  activeTabIconStyle?: StyleValue;
  activeTabCaptionStyle?: StyleValue;
  className?: string;
  children?: ReactNode;
}

/** Fades the edges of a row of tabs behind which there are more. One that fits doesn't scroll, and stays as it is. */
const MORE_TABS_CSS = `@keyframes rareze-more-tabs{
from{--before:0px;--after:32px}5%,95%{--before:32px;--after:32px}to{--before:32px;--after:0px}}
@property --before{syntax:'<length>';inherits:false;initial-value:0px}
@property --after{syntax:'<length>';inherits:false;initial-value:0px}
[role=tablist]{animation:rareze-more-tabs linear;animation-timeline:scroll(self inline);
mask-image:linear-gradient(to right,#0000,#000 var(--before),#000 calc(100% - var(--after)),#0000)}`;

/** The tabs of a pager, in a row or a column. */
export const PagerBar = componentFactory(
  'PagerBar',
  ({ Parent }) =>
    class PagerBar extends Parent<PagerBarProps, { activeTab: number }> {
      static override styleSheet = pagerBarStyles;
      /**
       * Has `tabs` resolved beforehand, which is why render can treat it as a plain array.
       */
      static override resolvableProps = ['tabs'];
      static override defaultProps: Partial<PagerBarProps> = { autoExpand: true };

      /**
       * The first value is skipped because resolveState has already taken it up. Null or undefined
       * leaves the present tab, and a change made this way doesn't ask the press callbacks.
       */
      onPropUpdated_activeTab(activeTab: number | undefined, _old: unknown, initial: boolean) {
        if (!initial && activeTab != null) this.setState({ activeTab });
      }

      override resolveState(context: ResolveContext<PagerBarProps>): Values {
        // A given 0 counts, as `??` passes over null and undefined alone: activeTab 0 with
        // defaultActiveTab 2 starts on 0.
        const { activeTab, defaultActiveTab = 0 } = context.props;
        return this.own(
          super.resolveState(context),
          this.getState({ activeTab: activeTab ?? defaultActiveTab }),
        );
      }

      /**
       * Asks one after the other and waits for each answer, so a later callback isn't run once an
       * earlier one has refused. Exactly false refuses; undefined, as from a callback without a
       * return value, lets the press go on. The result is false for a refused press.
       */
      async onTabPress(press: TabPress): Promise<unknown> {
        if ((await this.callProvidedCallback('onBeforeTabPress', press)) === false) return false;
        if ((await press.tab.onPress?.call(this, press)) === false) return false;
        if ((await this.callProvidedCallback('onTabPress', press)) === false) return false;
        // Comes last, so that the tab doesn't look active while an answer is still awaited.
        this.setState({ activeTab: press.tabIndex });
        return undefined;
      }

      getDirection(): string {
        // An empty string also falls back to horizontal. Capitals are lowered because the word
        // goes into the style names: 'VERTICAL' becomes 'vertical'.
        return (this.props.direction || 'horizontal').toLowerCase();
      }

      /**
       * The function given as the button's child draws the default content first and the tab's
       * renderExtra after it. The key is the tab's place, so React matches buttons by position and
       * not by caption.
       */
      renderTabButton(args: TabButtonArguments): ReactNode {
        const { tab, tabIndex, active, direction } = args;
        const { props } = this;
        // Lets lists of names and loose styles stand in one list; an inactive tab adds false for
        // its active styles.
        const style = (...entries: (StyleValue | readonly string[])[]) => this.style(entries as StyleInput);
        return (
          <Button
            key={String(tabIndex)}
            role="tab"
            aria-selected={active}
            aria-label={tab.label}
            className={this.getRootClassName(null, args.tabButtonNames)}
            style={style(
              this.generateStyleNames(direction, 'buttonContainer', { active }),
              props.tabButtonContainerStyle,
            )}
            internalContainerStyle={style(
              args.tabButtonNames,
              props.tabStyle,
              active && props.activeTabStyle,
            )}
            leftIcon={props.showIcons === false ? undefined : tab.icon}
            leftIconStyle={style(args.tabIconNames, props.tabIconStyle, active && props.activeTabIconStyle)}
            iconContainerStyle={style(args.tabIconContainerNames, props.tabIconContainerStyle)}
            caption={props.showCaptions === false ? undefined : tab.caption}
            captionStyle={style(
              args.tabCaptionNames,
              props.tabCaptionStyle,
              active && props.activeTabCaptionStyle,
            )}
            tooltip={tab.tooltip}
            tooltipSide={tab.tooltipSide}
            tooltipType={tab.tooltipType ?? 'default'}
            theme={tab.theme ?? 'white'}
            testID={tab.testID}
            disabled={Boolean(tab.disabled || props.disabled)}
            onPress={({ event }) => this.onTabPress({ tab, tabIndex, event })}
          >
            {(content, button) => (
              <>
                {(button as Button).renderDefaultContent(content)}
                {tab.renderExtra?.call(this, args)}
              </>
            )}
          </Button>
        );
      }

      /**
       * Handed bare to `map` by render, so it relies on being bound to the bar.
       */
      _renderTabButton(tab: Tab, tabIndex: number): ReactNode {
        // Returning null here, instead of filtering the list first, keeps the numbering: with One,
        // a hidden Two and Three, the last button still reports 2.
        if (tab.hidden) return null;
        const direction = this.getDirection();
        // Compared with the state and not the prop, since a press changes just the state.
        const active = tabIndex === this.getState('activeTab');
        const names = (element: string) => this.generateStyleNames(direction, element, { active });
        return this.renderTabButton({
          tab,
          tabIndex,
          active,
          direction,
          tabButtonNames: names('tabButton'),
          tabIconNames: names('tabIcon'),
          tabIconContainerNames: names('tabIconContainer'),
          tabCaptionNames: names('tabCaption'),
        });
      }

      /**
       * Serves the bar without extras and the tail with 'tail'. The extras stand after the bar's
       * own names and before the owner's style, which closes the list in both cases.
       */
      getContainerStyle(...extra: StyleInput[]): Style | undefined {
        const names = this.generateStyleNames(this.getDirection(), 'container');
        return this.style('container', names, ...extra, this.props.style as StyleInput);
      }

      renderBackground(): ReactNode {
        return this.props.renderBackground?.();
      }

      /**
       * React moves a style that has `href` and `precedence` into the head and keeps one for each
       * href, so several bars share the fading rules. The tail lies outside the tab list and so
       * doesn't scroll with the tabs.
       */
      override render(children?: ReactNode) {
        const direction = this.getDirection();
        const { tabs, tabContainerStyle, autoExpand, className, testID } = this.props;
        const names = this.generateStyleNames(direction, 'container');
        return (
          <View
            className={[this.getRootClassName(null, names), className].filter(Boolean).join(' ')}
            style={this.getContainerStyle()}
            testID={testID}
          >
            <style href="rareze-more-tabs" precedence="low">
              {MORE_TABS_CSS}
            </style>
            {this.renderBackground()}
            <View
              role="tablist"
              style={this.style(
                this.generateStyleNames(direction, 'tabContainer'),
                tabContainerStyle as StyleInput,
              )}
            >
              {(tabs as readonly Tab[]).map(this._renderTabButton)}
            </View>
            {autoExpand ? <View style={this.getContainerStyle('tail')}>{children}</View> : children}
          </View>
        );
      }
    },
);
/**
 * Lets the name of the const serve as the type of an instance too, for refs and casts.
 */
export type PagerBar = InstanceType<typeof PagerBar>;
