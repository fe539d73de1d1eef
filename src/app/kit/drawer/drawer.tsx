/*
 * Slides a panel in and out, either over the page with a dimmed backdrop or as part of the layout.
 * Changes of the visible prop, the backdrop, the close button and the back button all end in the
 * visible method, which updates the state, moves the focus, follows the back button, starts the
 * slide and tells the callbacks. The state flips at once, while one animated value between 0 and 1
 * carries the movement and the hidden flag follows when the slide out ends.
 */
import type { ReactNode } from 'react';
import type { EasingFunction } from 'react-native';
import {
  Animated,
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleInput,
  settle,
  TouchableOpacity,
  type Values,
} from '@/framework';
import { backButton, keyboard, offerFocus } from '@/platform';
import { ContainerView } from '../container-view/container-view';
import { IconButton } from '../icon-button/icon-button';
import { drawerStyles } from './drawer-styles';

export interface DrawerProps {
  /**
   * Sets the first state and is followed when it changes; the drawer can still close itself in
   * between.
   */
  visible?: boolean;
  /** Lays the drawer over a dimmed screen, at its side, with a button that closes it. */
  overlay?: boolean;
  fullScreen?: boolean;
  /** Comes from below and not from the side. */
  slideUp?: boolean;
  /** What screen readers call it while it lies over the page. */
  label?: string;
  onVisible?: Handler;
  onHidden?: Handler;
  onVisibilityChange?: Handler<[isVisible: boolean]>;
  style?: StyleInput;
  drawerStyle?: StyleInput;
  children?: ReactNode;
}

interface DrawerState {
  /**
   * What was last asked for, so it is already false while the drawer is still sliding out.
   */
  visible: boolean;
  /** The drawer has slid out, and takes no room. */
  hidden: boolean;
  /** It has just come up, and takes no press: one that opened it may have been a double one. */
  isSettling: boolean;
}

const DIM_OPACITY = 0.8;

/** Slides in over the page or beside it, and out again. What it holds stays as it was. */
export const Drawer = componentFactory(
  'Drawer',
  ({ Parent }) =>
    class Drawer extends Parent<DrawerProps, DrawerState> {
      static override styleSheet = drawerStyles;

      /**
       * 0 is fully out and 1 fully in. The panel, the dimming and the close button all follow this
       * one value, which keeps them in step.
       */
      declare _shown: InstanceType<typeof Animated.Value>;
      /**
       * Set only while the drawer listens to the back button.
       */
      declare _stopBackButton?: () => void;
      /**
       * Turns true at the first change and never back, so content once drawn stays mounted and
       * keeps its state.
       */
      declare _wasShown: boolean;

      override construct() {
        super.construct();
        // A drawer that starts visible begins at 1 and so appears in place without sliding.
        this._shown = new Animated.Value(this.props.visible ? 1 : 0);
        this._wasShown = Boolean(this.props.visible);
      }

      override resolveState(context: ResolveContext<DrawerProps>): Values {
        const visible = Boolean(context.props.visible);
        return this.own(
          super.resolveState(context),
          this.getState({ visible, hidden: !visible, isSettling: false }),
        );
      }

      override componentUnmounting() {
        // A stopped slide reports that it did not finish, so its end handler leaves the state of
        // the unmounted drawer alone.
        this._shown.stopAnimation();
        this._stopBackButton?.();
        // An open drawer that is removed never passes through visible(false), so the header has to
        // be told here.
        if (this.state.visible) this.setGlobalVisibility(false);
        super.componentUnmounting();
      }

      onPropUpdated_visible(isVisible: boolean | undefined, _previous: unknown, initial: boolean) {
        // The first value is skipped because construct and resolveState have already used it.
        if (!initial) this.visible(Boolean(isVisible));
      }

      /** Tells the page's header, which dims with the rest of the screen. */
      setGlobalVisibility(isVisible: boolean) {
        const { fullScreen, slideUp } = this.props;
        if (fullScreen && slideUp)
          this.getStore(({ dispatch, actions }) =>
            dispatch(actions.updateUIShowSlideUpFullScreenDrawer(isVisible)),
          );
      }

      /** Says whether it shows, or shows and hides it. */
      visible(): boolean;
      visible(isVisible: boolean): void;
      visible(isVisible?: boolean): unknown {
        // Asking for the present state changes nothing and calls no callback, so closing twice is
        // reported once.
        if (isVisible === undefined || isVisible === this.state.visible) return this.state.visible;
        this._wasShown = true;
        // Opening clears hidden at once, so the slide in can be seen. Closing an open drawer gives
        // true && false, so hidden stays false until the slide has ended.
        this.setState({ visible: isVisible, hidden: !isVisible && this.state.hidden });
        if (isVisible) settle(this);
        this.setGlobalVisibility(isVisible);
        if (isVisible && this._isOverPage()) this._takeFocus();
        // This and the slide read the new visible state, so both must come after setState. It runs
        // on closing too, to drop the listener.
        this._followBackButton();
        this._slide();
        this.callProvidedCallback(isVisible ? 'onVisible' : 'onHidden');
        this.callProvidedCallback('onVisibilityChange', [isVisible]);
        return undefined;
      }

      /** From what was pressed, once the drawer is drawn. */
      _takeFocus() {
        keyboard.dismiss();
        // On the first opening nothing was drawn before, so the dialog reference exists only after
        // the next drawing.
        this.delay(() => offerFocus(this.getReference<HTMLElement>('dialog')));
      }

      _slide() {
        const { visible } = this.state;
        Animated.timing(this._shown, {
          toValue: visible ? 1 : 0,
          duration: this.getAnimationDuration(this.styleProp('DEFAULT_ANIMATION_DURATION', 300)),
          easing: this.styleProp<EasingFunction>('DEFAULT_ANIMATION_EASING'),
          useNativeDriver: false,
        }).start(({ finished }) => {
          // A slide that was interrupted, or a drawer opened again meanwhile, must not be hidden
          // by the end of an older slide.
          if (!finished || visible || this.state.visible) return;
          this.setState({ hidden: true });
          this.callProvidedCallback('onHidden');
        });
      }

      /** While it lies over the page, the device's back button closes it and not the page. */
      _followBackButton() {
        // The old listener goes first, so there is never more than one, and none is left after
        // closing.
        this._stopBackButton?.();
        this._stopBackButton = undefined;
        if (!this.state.visible || !this._isOverPage()) return;
        this._stopBackButton = backButton.onPress(() => {
          // A modal above the drawer comes first: false leaves the press to others, while true
          // below marks it as used.
          if (this.getApp()?.isModalActive()) return false;
          this.onClose();
          return true;
        });
      }

      /**
       * Changes the state and not the visible prop, so an owner that keeps that prop has to follow
       * onVisibilityChange.
       */
      onClose() {
        this.visible(false);
      }

      // ---------------------------------------------------------------- drawing

      _isOverPage(): boolean {
        const { overlay, slideUp, fullScreen } = this.props;
        // A full-screen drawer from below covers the page only on mobile views; elsewhere, without
        // overlay, it is part of the layout.
        return Boolean(overlay || (slideUp && fullScreen && this.isMobileView));
      }

      renderDrawer(...containerStyle: StyleInput[]): ReactNode {
        const { slideUp, fullScreen, style, drawerStyle, children, testID } = this.props;
        // The distance is a share of the panel's own size: at 0.5 it stands 50% away, downwards
        // with slideUp and to the right otherwise.
        const distance = this._shown.interpolate({ inputRange: [0, 1], outputRange: ['100%', '0%'] });
        return (
          <Animated.View
            className={this.getRootClassName()}
            style={[
              this.style('container', containerStyle, fullScreen && 'fullScreenContainer', style),
              { transform: [slideUp ? { translateY: distance } : { translateX: distance }] },
            ]}
            testID={testID}
            pointerEvents={this.state.isSettling ? 'box-only' : 'auto'}
            inert={!this.state.visible}
          >
            <ContainerView style={this.style('drawer', drawerStyle)}>{children}</ContainerView>
          </Animated.View>
        );
      }

      /**
       * The dialog role, the presses and the keys all depend on visible, so they are withdrawn as
       * soon as closing starts, while the panel can still be seen. Only hidden removes it from the
       * layout.
       */
      renderOverlayDrawer(): ReactNode {
        const { overlay, fullScreen, label } = this.props;
        const { visible, hidden } = this.state;
        // Halfway through the slide the dimming stands at 0.4.
        const opacity = this._shown.interpolate({ inputRange: [0, 1], outputRange: [0, DIM_OPACITY] });
        return (
          <ContainerView
            ref={this.captureReference<HTMLElement>('dialog')}
            role={visible ? 'dialog' : undefined}
            aria-label={label}
            tabIndex={-1}
            style={this.style('fullView', hidden && 'hidden')}
            pointerEvents={visible ? 'auto' : 'none'}
            inert={!visible}
          >
            <Animated.View style={[this.style('dim'), { opacity }]}>
              <TouchableOpacity
                activeOpacity={1}
                style={this.style('dimPressArea')}
                focusable={false}
                onPress={this.onClose}
                testID="drawerBackdrop"
              />
            </Animated.View>
            {this.renderDrawer('overlayContainer')}
            {overlay && (
              <Animated.View
                style={[
                  this.style('closeButtonContainer', fullScreen && 'fullScreenCloseButtonContainer'),
                  { opacity: this._shown },
                ]}
              >
                <IconButton
                  icon="fal-fa-times"
                  tooltip={this.langTerm('close')}
                  eventID="closeSideMenu"
                  inactiveColor={this.styleProp(fullScreen ? 'MAIN_COLOR' : 'INACTIVE_COLOR')}
                  style={this.style('closeButton')}
                  onPress={this.onClose}
                />
              </Animated.View>
            )}
          </ContainerView>
        );
      }

      override render(): ReactNode {
        // A menu takes a while to draw, and many pages never open it.
        if (this.props.overlay && !this._wasShown) return null;
        // Tested before the sheet case, so a drawer over the page always gets the backdrop and the
        // dialog role.
        if (this._isOverPage()) return this.renderOverlayDrawer();
        const isSheet = this.props.slideUp && this.isMobilePlatform;
        // Without the surrounding dialog the panel has to carry the hidden style itself, or it
        // would keep its room after sliding out.
        return this.renderDrawer(isSheet && 'bottomSheet', this.state.hidden && 'hidden');
      }
    },
);
export type Drawer = InstanceType<typeof Drawer>;
