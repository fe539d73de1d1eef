/*
 * Shows a row of tabs and slides a panel of chat, attendees or features up above it. A press or a
 * change of `activeButton` leads to `setActiveView`, and the close button or the device's back
 * button to `closeSelectedView`; both set the state first and then call `runAnimations`, which
 * derives the target height from it. `selectedTab` changes at once, while `activePanel` keeps the
 * content drawn until the closing slide has ended. Focus in the chat's text field takes a separate
 * path that lowers the panel and hides the tabs.
 */
import type { ReactNode } from 'react';
import type { EasingFunction } from 'react-native';
import { AdvancedText, Button, Icon, IconButton, NotificationExclamationBubble } from '@/app/kit';
import {
  Animated,
  componentFactory,
  type Handler,
  type ResolveContext,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import { backButton } from '@/platform';
import { VisitAttendeesPanel } from '../attendees-panel/visit-attendees-panel';
import { videoNavigationBarStyles } from './video-navigation-bar-styles';
import { type PanelEntry, VisitMorePanel } from './visit-more-panel';

type TabID = 'chat' | 'attendees' | 'features';

const TAB_ICONS: Record<TabID, string> = {
  chat: 'fas-fa-comments',
  attendees: 'fas-fa-user-friends',
  features: 'fal-fa-ellipsis',
};

/**
 * A page opened from within the features tab, shown in place of the tab's own content and under
 * its own caption.
 */
interface Subpanel {
  caption: string;
  render(): ReactNode;
}

interface VideoNavigationBarProps {
  /** Selects the tab in this place whenever it changes to a number. */
  activeButton?: number | null;
  showNotificationBubble?: boolean;
  /** The chat tab's content. The panel makes room for the keyboard while its text field has the focus. */
  renderChat(handlers: { onTextFieldFocus(): void; onTextFieldBlur(): void }): ReactNode;
  /** What the Chart feature opens. */
  renderChart(): ReactNode;
  /**
   * Runs on each change to another tab, also directly from one to the next, without `onViewClosed`
   * in between.
   */
  onViewSelected?: Handler;
  onViewClosed?: Handler;
}

interface VideoNavigationBarState {
  chatEnabled: boolean;
  /**
   * Needs the practice's charting preference and a viewer who is neither a patient nor a
   * participant. Without it the features tab has no entry and is left out.
   */
  enableDrawerChart: boolean;
  selectedTab: TabID | null;
  /** The tab whose panel is on screen: it stays while the panel slides down. */
  activePanel: TabID | null;
  /**
   * The last one is on screen. Neither closing the panel nor changing the tab empties the stack,
   * so the features tab comes back as it was left.
   */
  subpanelStack: readonly Subpanel[];
  isSelectedViewExpanded: boolean;
  /**
   * Follows the focus of the chat's text field, not the keyboard itself.
   */
  isKeyboardOpen: boolean;
}

const SHARE_BESIDE_KEYBOARD = 0.75;
/** A press on Send takes the focus first, and the button must not move from under the finger. */
const BLUR_DELAY_MS = 100;

/** The tabs at the bottom of a call on a phone, and the panel that slides up above them. */
export const VideoNavigationBar = componentFactory(
  'VideoNavigationBar',
  ({ Parent }) =>
    class VideoNavigationBar extends Parent<VideoNavigationBarProps, VideoNavigationBarState> {
      static override styleSheet = videoNavigationBarStyles;

      /** The panel's height as a share of its expanded height. */
      readonly _ratio = new Animated.Value(0);
      /**
       * Set while a tab is selected, and undefined again once the panel is closed.
       */
      declare _stopBackButton?: () => void;

      override resolveState(context: ResolveContext<VideoNavigationBarProps>): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          ...this.getState({
            selectedTab: null,
            activePanel: null,
            subpanelStack: [],
            isSelectedViewExpanded: false,
            isKeyboardOpen: false,
          }),
          chatEnabled: selectors.getVisitTypePreference(state, 'chat_enabled', false),
          enableDrawerChart:
            Boolean(selectors.getPracticePreferenceValue(state, 'charting_enabled')) &&
            !selectors.isCurrentUserAPatient(state) &&
            !selectors.isCurrentUserAParticipant(state),
        });
      }

      /**
       * Stopping the slide ends it as unfinished, so its callback doesn't set state on a component
       * that is going away.
       */
      override componentUnmounting() {
        this._ratio.stopAnimation();
        this._stopBackButton?.();
        super.componentUnmounting();
      }

      onPropUpdated_activeButton(place: number | null | undefined) {
        // Later, since the call screen changes its state on a selection, and is drawing now.
        if (place != null) this.delay(() => this.setActiveView(this.getTabs()[place]));
      }

      /**
       * The places that `activeButton` refers to shift with this list: 0 is the chat where it is
       * enabled, and the attendees otherwise.
       */
      getTabs(): TabID[] {
        const hasFeatures = this.getPanelEntries().length > 0;
        return [
          ...(this.state.chatEnabled ? ['chat' as const] : []),
          'attendees',
          ...(hasFeatures ? ['features' as const] : []),
        ];
      }

      getPanelEntries(): PanelEntry[] {
        const { renderChart: render } = this.props;
        if (!this.state.enableDrawerChart) return [];
        const caption = this.langTerm('chart', '{^term}');
        // Makes a new array with the chart on top, which `renderPanel` then shows instead of the
        // list of features.
        const onPress = () =>
          this.setState({ subpanelStack: [...this.state.subpanelStack, { caption, render }] });
        return [{ icon: 'fal-fa-clipboard-list', tooltip: caption, onPress }];
      }

      setActiveView(tab: TabID | undefined) {
        // A place beyond the last tab arrives as undefined and is ignored. Pressing the selected
        // tab does nothing either: it doesn't close the panel.
        if (!tab || tab === this.state.selectedTab) return;
        this.setState({ selectedTab: tab, activePanel: tab, isKeyboardOpen: false });
        // Moving from one tab to another keeps the listener already there; a second one would
        // overwrite the only means of stopping the first.
        this._stopBackButton ??= backButton.onPress(this.onBackButton);
        this.runAnimations();
        this.callProvidedCallback('onViewSelected');
      }

      closeSelectedView() {
        // `activePanel` is left alone here, or the content would vanish before the panel has slid
        // down. The end of the animation clears it.
        this.setState({ selectedTab: null, isSelectedViewExpanded: false, isKeyboardOpen: false });
        this._stopBackButton?.();
        // Lets the `??=` in `setActiveView` register a listener again at the next opening.
        this._stopBackButton = undefined;
        this.runAnimations();
        this.callProvidedCallback('onViewClosed');
      }

      /** The device's back button closes an open panel; it would leave the call otherwise. */
      onBackButton(): boolean {
        // While a modal is open the panel stays as it is, and false reports the press as not
        // handled here.
        if (this.getModalContext()?.isModalActive()) return false;
        this.closeSelectedView();
        return true;
      }

      /**
       * Works both ways: the expand and the collapse button both call it.
       */
      expandSelectedView() {
        this.setState({ isSelectedViewExpanded: !this.state.isSelectedViewExpanded });
        this.runAnimations();
      }

      onTextFieldFocus() {
        // A focus within the delay cancels the pending blur, so the panel doesn't jump when the
        // field loses the focus only for a moment.
        this.clearDelay('blur');
        this.setKeyboardOpen(true);
      }

      onTextFieldBlur() {
        this.delay(() => this.setKeyboardOpen(false), BLUR_DELAY_MS, 'blur');
      }

      setKeyboardOpen(isKeyboardOpen: boolean) {
        // Focus events can still come while a closed panel slides away; without this check they
        // would hide the tabs with no panel selected.
        if (!this.state.selectedTab) return;
        this.setState({ isKeyboardOpen });
        this.runAnimations();
      }

      /**
       * With an app height of 850 and a tab row of 50, the open panel is 520 / 800 = 0.65, and
       * beside the keyboard 0.65 × 0.75 = 0.4875, or 390. Closed is 0 and expanded is 1.
       */
      getViewHeightRatio(): number {
        const { selectedTab, isKeyboardOpen, isSelectedViewExpanded } = this.state;
        const open =
          this.styleProp<number>('OPEN_VIEW_HEIGHT') / this.styleProp<number>('EXPANDED_VIEW_HEIGHT');
        if (!selectedTab) return 0;
        // Comes before the expanded case, so an expanded panel shrinks too while someone types,
        // and returns to full height after the blur.
        if (isKeyboardOpen) return open * SHARE_BESIDE_KEYBOARD;
        return isSelectedViewExpanded ? 1 : open;
      }

      /**
       * Callers must set the state first, since the target is read from it.
       */
      runAnimations() {
        // The native driver can't animate a layout property such as height, so it is off.
        Animated.timing(this._ratio, {
          toValue: this.getViewHeightRatio(),
          duration: this.getAnimationDuration(this.styleProp<number>('DEFAULT_ANIMATION_DURATION')),
          easing: this.styleProp<EasingFunction>('DEFAULT_ANIMATION_EASING'),
          useNativeDriver: false,
        }).start(({ finished }) => {
          // Opening a tab during the closing slide starts a new animation, which ends the old one
          // unfinished; the new panel is therefore not cleared. An opening slide that finishes is
          // held back by `selectedTab`.
          if (finished && !this.state.selectedTab) this.setState({ activePanel: null });
        });
      }

      renderTitleBarButton(icon: string, term: 'close' | 'expand' | 'collapse', onPress: Handler): ReactNode {
        return (
          <IconButton
            icon={icon}
            testID={`${term}SelectedView`}
            tooltip={this.langTerm(term)}
            size={this.styleProp<number>('ICON_SIZE_XSMALL')}
            style={this.style('titleBarButton')}
            onPress={() => onPress()}
          />
        );
      }

      /**
       * A subpanel has Back where the close button would be, and Back drops only the topmost page.
       * The expand button is absent beside the keyboard, where expansion has no effect on the
       * height.
       */
      renderTitleBar(caption: string, isSubpanel: boolean): ReactNode {
        const { isSelectedViewExpanded: isExpanded, isKeyboardOpen, subpanelStack } = this.state;
        return (
          <View style={this.style('titleBar', isExpanded && 'titleBarExpanded')}>
            <View style={this.style('titleBarStart')}>
              {isSubpanel ? (
                <Button
                  type="link"
                  caption={this.langTerm('back', '{^term}')}
                  onPress={() => this.setState({ subpanelStack: subpanelStack.slice(0, -1) })}
                />
              ) : (
                this.renderTitleBarButton('fal-fa-times', 'close', this.closeSelectedView)
              )}
            </View>
            <AdvancedText style={this.style('caption')} role="heading">
              {caption}
            </AdvancedText>
            <View style={this.style('titleBarEnd')}>
              {!isKeyboardOpen &&
                (isExpanded
                  ? this.renderTitleBarButton('fal-fa-chevron-down', 'collapse', this.expandSelectedView)
                  : this.renderTitleBarButton('fal-fa-chevron-up', 'expand', this.expandSelectedView))}
            </View>
          </View>
        );
      }

      renderTabContent(tab: TabID): ReactNode {
        // Passed on as plain functions, so this relies on the methods staying bound to the
        // instance.
        const { onTextFieldFocus, onTextFieldBlur } = this;
        if (tab === 'chat') return this.props.renderChat({ onTextFieldFocus, onTextFieldBlur });
        return tab === 'attendees' ? (
          <VisitAttendeesPanel />
        ) : (
          <VisitMorePanel panelEntries={this.getPanelEntries()} />
        );
      }

      renderPanel(tab: TabID): ReactNode {
        // The stack belongs to the features tab; the other tabs ignore it even while it holds a
        // page.
        const subpanel = tab === 'features' ? this.state.subpanelStack.at(-1) : undefined;
        return (
          <View style={this.style('selectedViewContainer')} role="tabpanel">
            {this.renderTitleBar(subpanel?.caption ?? this.langTerm(tab, '{^term}'), Boolean(subpanel))}
            <View style={this.style('selectedViewBody')}>
              {subpanel ? subpanel.render() : this.renderTabContent(tab)}
            </View>
          </View>
        );
      }

      renderTab(tab: TabID): ReactNode {
        const isSelected = tab === this.state.selectedTab;
        // The mark disappears as soon as the chat is selected, whatever the prop says, and may
        // return once the panel is closed.
        const hasUnread = tab === 'chat' && !isSelected && this.props.showNotificationBubble;
        const name = this.langTerm(tab, '{^term}');
        return (
          <TouchableOpacity
            key={tab}
            role="tab"
            aria-label={hasUnread ? `${name}. ${this.langTerm('visit_has_unread_messages')}` : name}
            aria-selected={isSelected}
            testID={`${tab}Tab`}
            style={this.style('tab', isSelected && 'activeTab')}
            onPress={() => this.setActiveView(tab)}
          >
            <Icon icon={TAB_ICONS[tab]} style={this.style('tabIcon')}>
              {hasUnread && (
                <NotificationExclamationBubble style={this.style('notificationBubble')} testID="unreadChat" />
              )}
            </Icon>
          </TouchableOpacity>
        );
      }

      override render(): ReactNode {
        const { activePanel, isKeyboardOpen } = this.state;
        const closed = this.styleProp<number>('NAVIGATION_BAR_HEIGHT');
        // Ratio 0 leaves just the tab row, 50 in the example above, and ratio 1 gives 50 + 800 =
        // 850, the whole app height.
        const height = this._ratio.interpolate({
          inputRange: [0, 1],
          outputRange: [closed, closed + this.styleProp<number>('EXPANDED_VIEW_HEIGHT')],
        });
        return (
          <Animated.View style={[this.style('navigationContainer'), { height }]} testID="videoNavigationBar">
            {activePanel && this.renderPanel(activePanel)}
            {!isKeyboardOpen && (
              <View style={this.style('tabRow')} role="tablist">
                {this.getTabs().map(this.renderTab)}
              </View>
            )}
          </Animated.View>
        );
      }
    },
);
