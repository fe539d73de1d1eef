/*
 * Draws a button with caption, icons and spinner, and runs its owner's handler for one press at a
 * time. A touch goes through `_onTouch`, which catches failures, to `onPress`, which holds
 * `awaitingClick` for as long as the handler's promise is pending. That state also makes the
 * default content show the spinner. For drawing, `render` gathers theme, flags, caption and icons
 * in one object, which `renderContent` hands to the owner's function or to the default content,
 * and from which `_styleOf` derives the style names.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  Focusable,
  getRequestedTheme,
  type Handler,
  type HoverArguments,
  Hoverable,
  type ResolveContext,
  type Style,
  type StyleInput,
  type StyleValue,
  Text,
  TouchableOpacity,
  type TouchableProps,
  type Values,
  View,
} from '@/framework';
import { formatVerbiageProp } from '@/language';
import { stopEventPropagation } from '@/platform';
import { noe } from '@/utils';
import { ContainerView } from '../container-view/container-view';
import { Icon } from '../icon/icon';
import { LoadingSpinner } from '../loading-spinner/loading-spinner';
import { buttonStyles } from './button-styles';

/**
 * The last member admits any string, while editors still suggest the named themes.
 */
export type ButtonTheme = 'default' | 'white' | 'dark' | 'cancel' | 'error' | (string & {});

/** What a button's children get when they are a function, to draw the content themselves. */
export interface ButtonContentArguments {
  theme: ButtonTheme;
  /**
   * The component's active flags, plus `withCaption` when there is a caption; they take part in
   * choosing the style names.
   */
  flags: string[];
  /**
   * An empty string when the owner gives none.
   */
  caption: ReactNode;
  leftIcon?: string;
  rightIcon?: string;
  /**
   * Applied after the themed caption style but before `captionStyle`, which therefore wins.
   */
  captionExtraStyle?: StyleInput;
  iconExtraStyle?: StyleInput;
  /**
   * Drawn after the right icon by the default content, which puts the spinner here.
   */
  children?: ReactNode;
}

export interface ButtonProps extends Omit<TouchableProps, 'id' | 'ref' | 'testID' | 'children' | 'onPress'> {
  caption?: ReactNode;
  /**
   * Reaches the icons too, before their own styles, and its colour also tints the spinner.
   */
  captionStyle?: StyleValue;
  disabled?: boolean;
  iconContainerStyle?: StyleValue;
  leftIconContainerStyle?: StyleValue;
  rightIconContainerStyle?: StyleValue;
  iconStyle?: StyleValue;
  leftIconStyle?: StyleValue;
  rightIconStyle?: StyleValue;
  internalContainerStyle?: StyleValue;
  leftIcon?: string;
  rightIcon?: string;
  /**
   * Called only when there is a left icon, since the result is drawn inside it.
   */
  leftIconRenderExtra?(args: ButtonContentArguments): ReactNode;
  rightIconRenderExtra?(args: ButtonContentArguments): ReactNode;
  /** While a promise that it returns is pending, further presses are ignored. */
  onPress?: Handler<{ event: unknown }>;
  /**
   * Returning exactly `false` keeps the button from being flagged as pressed.
   */
  onPressStart?: Handler<{ event: unknown }>;
  /**
   * Returning exactly `false` leaves the pressed flag set.
   */
  onPressEnd?: Handler<{ event: unknown }>;
  theme?: ButtonTheme;
  tooltip?: string;
  tooltipSide?: string;
  tooltipType?: string;
  type?: 'button' | 'link';
  /** Marks the main action of its screen. */
  actionable?: boolean | string;
  waiting?: boolean;
  /**
   * Hides the spinner only: presses during a pending handler are still ignored.
   */
  disableWaiting?: boolean;
  /** In a row of `NavigationButtons` it begins a new line. */
  forceNewLine?: boolean;
  eventID?: string;
  children?: ReactNode | ((args: ButtonContentArguments, button: unknown) => ReactNode);
}

/** "Join Visit" as "joinVisit". */
const toEventID = (caption: unknown) =>
  String(caption ?? '')
    .toLowerCase()
    .replace(/^\W+|\W+$/g, '')
    .replace(/\W+(\w)/g, (_, letter: string) => letter.toUpperCase());

export const Button = componentFactory(
  'Button',
  ({ Parent }) =>
    class Button extends Parent<ButtonProps, { awaitingClick: boolean }> {
      static override styleSheet = buttonStyles;

      /**
       * Only the caption is treated as verbiage before the usual formatting.
       */
      override formatPropValue(name: string, value: unknown) {
        return super.formatPropValue(name, name === 'caption' ? formatVerbiageProp(value) : value);
      }

      override resolveProps(...args: [Readonly<ButtonProps>?, Readonly<ButtonProps>?]) {
        const props = super.resolveProps(...args);
        // The first usable one of `eventID` and `testID` wins, otherwise the caption is converted:
        // "Save & Close" gives "saveClose".
        const eventID = [props.eventID, props.testID].find((id) => !noe(id)) ?? toEventID(props.caption);
        return { ...props, eventID };
      }

      override resolveState(context: ResolveContext<ButtonProps>): Values {
        return this.own(super.resolveState(context), this.getState({ awaitingClick: false }));
      }

      override getFlags() {
        const flags = super.getFlags();
        // Flags are bits, so the new one takes the place above the highest inherited: after 8
        // comes 16. There must be an inherited flag, as the maximum of nothing would shift to 0,
        // which is no bit.
        return { ...flags, PRESSED: Math.max(...Object.values(flags)) << 1 };
      }

      override getFocusableReference() {
        // The name must match the one under which `render` captures the touchable.
        return this.getReference<HTMLElement>('_rootView');
      }

      // Press feedback is the touchable's opacity.
      override styleHelper = ({ styleName, style }: { styleName: string; style: Style }) =>
        /(Hovered|Pressed)$/.test(styleName) ? null : style;

      getRequestedTheme(): ButtonTheme {
        const { theme, type, actionable } = this.props;
        // The theme goes in twice, with and without the fallback, so that the helper can tell a
        // chosen theme from a missing one. An empty string counts as missing.
        return getRequestedTheme(theme || 'default', theme, type, Boolean(actionable), this.isMobileView);
      }

      getSpinnerTheme(): string {
        // These three have the contrast colour as background; every other theme name, custom ones
        // included, gets the contrast spinner.
        return /^(white|cancel|error)$/.test(this.getRequestedTheme()) ? 'default' : 'contrast';
      }

      override onMouseLeave(args: HoverArguments = {}) {
        // `pressed` comes last, so it is reset whatever extra state the caller passes along.
        super.onMouseLeave({ ...args, extraState: { ...args.extraState, pressed: false } });
      }

      onAction({ event }: { event?: unknown } = {}) {
        // An action started in code takes the same way as a touch, with the same reporting of
        // failures.
        return this._onTouch(event);
      }

      /** A failure has no caller beyond the touch: it is reported, and the button works again. */
      async _onTouch(event: unknown): Promise<unknown> {
        try {
          // Without `await` a rejected promise would leave this block before the `catch` could see
          // it.
          return await this.onPress(event);
        } catch (error) {
          this.airbrakeError(error);
          return undefined;
        }
      }

      onPressHandler(args: { event: unknown }): unknown {
        // The result must be passed on: `onPress` waits for it before it accepts another press.
        return this.callProvidedCallback('onPress', args);
      }

      async onPress(event?: unknown): Promise<unknown> {
        const { eventID, disabled } = this.props;
        // Comes before the check below, so presses on a disabled or busy button are recorded as
        // well.
        this.triggerAnalyticsEvent({ action: 'selected', actionTarget: eventID, targetType: 'button' });
        this.triggerUserInteraction();
        // Even an ignored press is stopped here, so that it doesn't act on whatever surrounds the
        // button.
        stopEventPropagation(event);
        if (disabled || this.getState('awaitingClick')) return undefined;
        this.setState({ awaitingClick: true });
        try {
          // Awaited so that `finally` runs once the promise has settled, not as soon as it is
          // returned. A handler that takes two seconds blocks presses for two seconds, and one
          // that fails releases the button too.
          return await this.onPressHandler({ event });
        } finally {
          this.setState({ awaitingClick: false });
        }
      }

      onPressStart(event: unknown) {
        if (this.props.disabled || this.isComponentFlag('pressed')) return;
        // A handler that returns nothing lets the press proceed, because only `false` itself
        // counts as a refusal.
        if (this.callProvidedCallback('onPressStart', { event }) === false) return;
        this.setComponentFlagsFromObject({ pressed: true });
      }

      onPressEnd(event: unknown) {
        if (this.props.disabled || !this.isComponentFlag('pressed')) return;
        if (this.callProvidedCallback('onPressEnd', { event }) === false) return;
        this.setComponentFlagsFromObject({ pressed: false });
      }

      /** The styles of an element for the theme and the flags. */
      _styleOf({ theme, flags }: ButtonContentArguments, elements: string[], ...extra: StyleInput[]) {
        // Names run from general to particular, such as `icon` before `leftIcon`, and the owner's
        // styles follow them.
        return this.style(
          elements.map((element) => this.generateStyleNames(theme, element, flags)),
          ...extra,
        );
      }

      _renderIcon(args: ButtonContentArguments, side: 'left' | 'right'): ReactNode {
        const { props } = this;
        const icon = args[`${side}Icon`];
        if (!icon) return null;
        return (
          <Icon
            icon={icon}
            className={this.getClassName(null, `${side}Icon`)}
            containerStyle={this._styleOf(
              args,
              ['iconContainer', `${side}IconContainer`],
              props.iconContainerStyle,
              props[`${side}IconContainerStyle`],
            )}
            style={this._styleOf(
              args,
              ['icon', `${side}Icon`],
              props.captionStyle,
              args.iconExtraStyle,
              props.iconStyle,
              props[`${side}IconStyle`],
            )}
          >
            {props[`${side}IconRenderExtra`]?.(args)}
          </Icon>
        );
      }

      renderDefaultContent(given: ButtonContentArguments): ReactNode {
        const { theme, type, disabled, waiting, disableWaiting, captionStyle } = this.props;
        // A copy, because the changes below must not show up in the caller's object.
        const args = { ...given };
        // On mobile an enabled link takes its colour from an entry such as `darkLinkCaption`; a
        // disabled one keeps the colour of its disabled state.
        if (this.isMobileView && type === 'link' && !disabled)
          args.captionExtraStyle = `${theme ?? 'default'}LinkCaption`;
        const isWaiting = disableWaiting !== true && (waiting || this.getState('awaitingClick'));
        if (isWaiting) {
          // Caption and icons stay in the layout, so that the button keeps its size.
          const { color } = this.rawStyle(
            this._styleOf(args, ['caption'], args.captionExtraStyle, captionStyle),
          );
          // The colour was read from the caption's style without `hiddenCaption`, so the spinner
          // looks like the text it covers.
          args.children = (
            <ContainerView style={this.style('waitingSpinnerContainer')}>
              <LoadingSpinner size="tiny" theme={this.getSpinnerTheme()} color={color as string} />
            </ContainerView>
          );
          args.iconExtraStyle = [args.iconExtraStyle, 'hiddenCaption'];
        }
        return (
          <>
            {this._renderIcon(args, 'left')}
            {!noe(args.caption) && (
              <Text
                style={this._styleOf(
                  args,
                  ['caption'],
                  args.captionExtraStyle,
                  captionStyle,
                  isWaiting && 'hiddenCaption',
                )}
              >
                {args.caption}
              </Text>
            )}
            {this._renderIcon(args, 'right')}
            {args.children}
          </>
        );
      }

      renderContent(args: ButtonContentArguments, children: ReactNode | ButtonProps['children']): ReactNode {
        // The owner's function gets the arguments and the button itself; other children that
        // aren't empty replace caption and icons altogether.
        if (typeof children === 'function') return children(args, this);
        return noe(children) ? this.renderDefaultContent(args) : children;
      }

      override render() {
        const { props } = this;
        const flags = this.getComponentFlagsAsArray();
        // Brings in the padding between icon and caption, which a button with only an icon doesn't
        // need.
        if (!noe(props.caption)) flags.push('withCaption');
        const args: ButtonContentArguments = {
          theme: this.getRequestedTheme(),
          flags,
          caption: props.caption ?? '',
          leftIcon: props.leftIcon,
          rightIcon: props.rightIcon,
        };
        // The order of the attributes matters: the owner's `accessibilityLabel` overrides the
        // tooltip given before it, whereas the press handlers come after the owner's props and
        // replace them, so that every touch passes through `_onTouch`.
        return (
          <TouchableOpacity
            accessibilityRole="button"
            accessibilityLabel={noe(props.caption) ? props.tooltip : undefined}
            // The focus is told by the component itself, with arguments of its own.
            {...this.filterProps(/^(children|key|ref|id|onFocus|onBlur)$/)}
            activeOpacity={props.activeOpacity ?? this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            className={[this.getRootClassName(null, 'container', flags), props.className]
              .filter(Boolean)
              .join(' ')}
            style={this._styleOf(args, ['container'], props.style)}
            onPress={this._onTouch}
            onPressIn={this.onPressStart}
            onPressOut={this.onPressEnd}
            data-tooltip={props.tooltip}
            data-tooltip-side={props.tooltipSide ?? 'bottom'}
            data-tooltip-type={props.tooltipType ?? 'default'}
            {...this.getHoverableProps()}
            {...this.getFocusProps()}
            ref={this.captureReference<HTMLElement>('_rootView')}
          >
            <View
              style={this._styleOf(
                args,
                ['internalContainer'],
                props.type === 'link' && 'linkInternalContainer',
                props.internalContainerStyle,
              )}
            >
              {this.renderContent(args, props.children)}
            </View>
          </TouchableOpacity>
        );
      }
    },
  { mixins: [Hoverable, Focusable] },
);
/**
 * Shares its name with the constant, so one import serves as component and as instance type.
 */
export type Button = InstanceType<typeof Button>;
