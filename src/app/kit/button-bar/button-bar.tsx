/*
 * Draws a list of buttons in a strip and keeps two separate things in state: which buttons are on,
 * and which one is active. A new list sets the toggles through onPropUpdated_buttons. A press
 * marks its button active, asks the button's handler and then the owner's, and reaches
 * toggleButton if neither says false. For drawing, _renderButton gathers state, style names and
 * corner radii into one object, which renderButton or the owner's replacement turns into an
 * element.
 */
import type { ReactNode, Ref } from 'react';
import {
  componentFactory,
  type Handler,
  type ResolvableProp,
  type ResolveContext,
  type Style,
  type StyleInput,
  type StyleValue,
  type Values,
} from '@/framework';
import { extend, get, selectFirst, set } from '@/utils';
import { Button, type ButtonProps } from '../button/button';
import { LayoutContainer } from '../layout-container/layout-container';
import { buttonBarStyles } from './button-bar-styles';

/** Parts of a button that a bar and its buttons can give styles for. */
type Part = 'Button' | 'ButtonContainer' | 'ButtonIcon' | 'ButtonIconContainer' | 'ButtonCaption';
/**
 * Builds prop names from a prefix and a part, such as toggledButtonIconStyle. A new Part so adds
 * its props to the bar and to its buttons alike.
 */
type StylesFor<When extends string> = { [P in Part as `${When}${P}Style`]?: StyleValue };

export interface BarButton extends StylesFor<'toggled'>, StylesFor<'active'> {
  icon?: string;
  caption?: ButtonProps['caption'];
  /** The colour of the button's icon and caption. */
  color?: string;
  /** Among the buttons of one group, only one is on at a time. */
  group?: string;
  /** Goes on and off. */
  toggleable?: boolean;
  /** Fixes the button as on or off: presses don't change it. */
  toggled?: boolean;
  active?: boolean;
  /** False ends the press. */
  onPress?(press: ButtonPress): unknown;
  disabled?: boolean;
  theme?: string;
  tooltip?: string;
  tooltipSide?: string;
  tooltipType?: string;
  testID?: string;
  className?: string;
  ref?: Ref<Button>;
  leftIconRenderExtra?: ButtonProps['leftIconRenderExtra'];
  /** Drawn after the button's own content. */
  renderExtra?(args: BarButtonArguments): ReactNode;
  [detail: string]: unknown;
}

/**
 * The index travels with the button because state refers to buttons by their place in the list.
 */
export interface ButtonPosition {
  button: BarButton;
  buttonIndex: number;
}

interface ButtonPress extends ButtonPosition {
  event: unknown;
}

/**
 * A custom renderButton gets this object too, so its fields are part of what owners rely on. The
 * name lists already take direction and flags into account.
 */
export interface BarButtonArguments extends ButtonPosition {
  buttonNames: readonly string[];
  buttonIconNames: readonly string[];
  buttonIconContainerNames: readonly string[];
  buttonCaptionNames: readonly string[];
  direction: string;
  flags: { toggled: boolean; disabled: boolean };
  isFirst: boolean;
  isLast: boolean;
  /**
   * Set for the first button alone, as the next field is for the last. A single button gets both.
   */
  firstButtonRadiusStyle?: Style | null;
  lastButtonRadiusStyle?: Style | null;
  toggled: boolean;
  isActive: boolean;
}

interface RadiusArguments {
  direction: string;
  containerStyle: Style;
  first: boolean;
}

export interface ButtonBarProps
  extends StylesFor<'first'>,
    StylesFor<'last'>,
    StylesFor<'toggled'>,
    StylesFor<'active'> {
  buttons: ResolvableProp<readonly BarButton[]>;
  direction?: 'horizontal' | 'vertical' | (string & {});
  spacing?: number;
  spacerStyle?: StyleValue;
  style?: StyleValue;
  disabled?: boolean;
  showIcons?: boolean;
  showCaptions?: boolean;
  defaultActiveButton?: number;
  /**
   * Applied when the prop is updated; null and undefined leave the active button as it is.
   */
  activeButton?: number | null;
  /** False keeps the button from being toggled. */
  onButtonPress?: Handler<ButtonPress>;
  renderButton?(args: BarButtonArguments, bar: unknown): ReactNode;
  /** Gives the outer corners of the first and the last button. */
  calculateButtonRadiusStyle?(args: RadiusArguments, bar: unknown): Style | null | undefined;
  tooltipSide?: string;
  tooltipType?: string;
  /**
   * These five have no prefix and apply to each button. _getExtraStyles composes their names, so
   * they must match the names in Part.
   */
  buttonStyle?: StyleValue;
  buttonContainerStyle?: StyleValue;
  buttonIconStyle?: StyleValue;
  buttonIconContainerStyle?: StyleValue;
  buttonCaptionStyle?: StyleValue;
  children?: ReactNode;
}

/**
 * The two fields are independent: a press can move the active index and leave the toggles as they
 * were.
 */
interface ButtonBarState {
  /** The place of the button that is on, or null, by group and for each button without one. */
  toggledStates: Record<string, unknown>;
  activeButtonIndex: number | null;
}

type Corner = 'TopLeft' | 'TopRight' | 'BottomLeft' | 'BottomRight';

/** A strip of buttons that can go on and off, alone or as a choice of one. */
export const ButtonBar = componentFactory(
  'ButtonBar',
  ({ Parent }) =>
    class ButtonBar extends Parent<ButtonBarProps, ButtonBarState> {
      static override styleSheet = buttonBarStyles;
      /**
       * The list may come in a form that has to be resolved first, so the code reads it through
       * _getList and not from props.
       */
      static override resolvableProps = ['buttons'];
      static override defaultProps: Partial<ButtonBarProps> = {
        direction: 'horizontal',
        spacing: 1,
        showCaptions: false,
      };

      _getList(): readonly BarButton[] {
        return this.getResolvedProp('buttons');
      }

      /**
       * Without a defaultActiveButton the index starts at 0, so the first button is active before
       * any press.
       */
      override resolveState(context: ResolveContext<ButtonBarProps>): Values {
        return this.own(
          super.resolveState(context),
          this.getState({
            toggledStates: {},
            activeButtonIndex: context.props.defaultActiveButton || 0,
          }),
        );
      }

      /**
       * The loose comparison lets 0 through and stops both null and undefined. An owner that
       * withdraws the prop leaves the last active button in place.
       */
      onPropUpdated_activeButton(value: number | null | undefined) {
        if (value != null) this.setState({ activeButtonIndex: value });
      }

      /** Every new list begins with what it says is on; of a group that says nothing, the first. */
      onPropUpdated_buttons(buttons: readonly BarButton[]) {
        const met = new Set<string>();
        buttons.forEach((button, buttonIndex) => {
          const { group } = button;
          // The first member met settles its group. A later member that is toggleable still goes
          // to the second branch and, unless its toggled is false, takes the group over: [{ group
          // }, { group, toggleable: true }] begins with the second on.
          if (group && !met.has(group)) {
            met.add(group);
            const members = buttons.filter((other) => other.group === group);
            // Only a toggled of exactly true marks a member; without one the first member is
            // taken.
            const chosen = members.find((member) => member.toggled === true) ?? members[0]!;
            // indexOf compares by identity, so an object that is listed twice counts at its first
            // place.
            this.toggleButton({ button: chosen, buttonIndex: buttons.indexOf(chosen), fromList: true });
          } else if (button.toggleable) this.toggleButton({ button, buttonIndex, fromList: true });
        });
      }

      /**
       * The path of a button's entry in toggledStates. Members of the group "view" share
       * group.view.toggledIndex, so turning one on turns the others off. A button without a group
       * at place 2 has nogroup.2.toggledIndex to itself.
       */
      getButtonToggleScope({ button, buttonIndex }: ButtonPosition): string {
        return button.group ? `group.${button.group}.toggledIndex` : `nogroup.${buttonIndex}.toggledIndex`;
      }

      /**
       * The stored value is a place and not a flag: with 1 stored for a group, only its member at
       * place 1 is on. Null, or no entry yet, matches no button.
       */
      isButtonToggled(position: ButtonPosition): boolean {
        return (
          get(this.getState('toggledStates'), this.getButtonToggleScope(position)) === position.buttonIndex
        );
      }

      /**
       * An index in state decides alone. The buttons' own active flags are read only while there
       * is none, and then several can be active at once.
       */
      isButtonActive({ button, buttonIndex }: ButtonPosition): boolean {
        const active = this.getState('activeButtonIndex');
        return active == null ? button.active === true : active === buttonIndex;
      }

      /**
       * Works out on or off, then stores the button's place or null. A toggleable button from a
       * new list is on unless its toggled is false; when pressed, it flips. A button that isn't
       * toggleable always goes on, so a second press on the chosen member of a plain group doesn't
       * turn it off.
       */
      toggleButton({ button, buttonIndex, fromList }: ButtonPosition & { fromList?: boolean }): void {
        const isOn = button.toggleable
          ? fromList
            ? button.toggled !== false
            : !this.isButtonToggled({ button, buttonIndex })
          : true;
        // Copied before set writes to a nested path, so that the present state isn't changed in
        // place. One pass over a list can call this method several times, and each call has to
        // build on the state that the one before it stored.
        const toggledStates = extend(true, {}, this.getState('toggledStates'));
        set(toggledStates, this.getButtonToggleScope({ button, buttonIndex }), isOn ? buttonIndex : null);
        this.setState({ toggledStates });
      }

      /**
       * Resolves to false when a handler ended the press and to undefined otherwise.
       */
      async onButtonPress({ button, buttonIndex }: ButtonPosition, event: unknown): Promise<unknown> {
        // Set before the handlers are asked, so a press that they refuse still moves the active
        // index.
        this.setState({ activeButtonIndex: buttonIndex });
        const press = { button, buttonIndex, event };
        // Both handlers are awaited, so they may answer with a promise. A false from the button
        // also keeps the owner from being asked. Any other result, undefined included, lets the
        // press go on.
        if ((await button.onPress?.call(this, press)) === false) return false;
        if ((await this.callProvidedCallback('onButtonPress', press)) === false) return false;
        // Buttons with neither a group nor toggleable have nothing to switch. A toggled of true or
        // false fixes the button, so only null or undefined leaves it to presses.
        if ((button.toggleable || button.group) && button.toggled == null) {
          // State is read here, after both awaits, so toggles that changed while the handlers ran
          // are taken into account.
          this.toggleButton({ button, buttonIndex });
        }
        return undefined;
      }

      /**
       * Lower case lets "Horizontal" match too. The corner calculation treats any value but
       * "horizontal" as vertical.
       */
      getDirection(): string {
        return (this.props.direction || 'horizontal').toLowerCase();
      }

      /** The radius inside the strip's border. */
      adjustBorderRadius(radius: unknown): number {
        // The container's border is 1 wide, so a radius of 20 becomes 19. Values below 1 give 0,
        // and so does anything that isn't a finite number, such as "50%".
        return typeof radius === 'number' && Number.isFinite(radius) && radius >= 1 ? radius - 1 : 0;
      }

      _getRadiusStyle(args: RadiusArguments): Style | null | undefined {
        const { calculateButtonRadiusStyle } = this.props;
        // The owner's function replaces the whole calculation. It gets the bar both as this and as
        // its second argument.
        if (calculateButtonRadiusStyle) return calculateButtonRadiusStyle.call(this, args, this);
        const isHorizontal = args.direction === 'horizontal';
        // In both directions the first button has the top left corner and the last the bottom
        // right. The direction decides the second one: a horizontal strip rounds its left and
        // right ends, a vertical one its top and bottom.
        const corners: Corner[] = args.first
          ? ['TopLeft', isHorizontal ? 'BottomLeft' : 'TopRight']
          : ['BottomRight', isHorizontal ? 'TopRight' : 'BottomLeft'];
        return Object.fromEntries(
          corners.map((corner) => {
            const name = `border${corner}Radius` as const;
            const { containerStyle } = args;
            // The candidates go from special to general: the corner's own radius, the container's
            // borderRadius, then the default of the style sheet.
            const radius = selectFirst<unknown>(
              containerStyle[name],
              containerStyle.borderRadius,
              this.styleProp('DEFAULT_CONTAINER_BORDER_RADIUS'),
            );
            return [name, this.adjustBorderRadius(radius)];
          }),
        );
      }

      getFirstButtonRadiusStyle(args: Omit<RadiusArguments, 'first'>): Style | null | undefined {
        return this._getRadiusStyle({ ...args, first: true });
      }

      getLastButtonRadiusStyle(args: Omit<RadiusArguments, 'first'>): Style | null | undefined {
        return this._getRadiusStyle({ ...args, first: false });
      }

      /** What the bar and the button itself lay over the look of one part. */
      _getExtraStyles(part: Part, { button, isFirst, isLast, toggled, isActive }: BarButtonArguments) {
        const { props } = this;
        // The props without a prefix begin in lower case, so the part's first letter is replaced:
        // ButtonIcon gives buttonIconStyle. Under toggled and active the button's own style
        // follows the bar's and so wins over it. The three stay separate because callers put other
        // styles between them.
        return {
          base: [
            props[`b${part.slice(1)}Style` as 'buttonStyle'],
            isFirst && props[`first${part}Style`],
            isLast && props[`last${part}Style`],
          ] as StyleInput,
          toggled: (toggled && [props[`toggled${part}Style`], button[`toggled${part}Style`]]) as StyleInput,
          active: (isActive && [props[`active${part}Style`], button[`active${part}Style`]]) as StyleInput,
        };
      }

      renderButton(args: BarButtonArguments): ReactNode {
        const { button, buttonIndex, direction, flags } = args;
        // Only false hides icons or captions. As defaultProps sets showCaptions to false, a bar
        // shows no captions unless its owner asks for them.
        const { showIcons, showCaptions, tooltipSide, tooltipType } = this.props;
        // Orders a part's styles from weak to strong: base, whatever the caller puts between,
        // toggled, active.
        const styles = (part: Part, ...between: StyleInput[]) => {
          const { base, toggled, active } = this._getExtraStyles(part, args);
          return [base, ...between, toggled, active];
        };
        // Passed between base and toggled, this colour wins over the style sheet's icon and
        // caption colours, but toggled and active styles from the bar or the button can still
        // change it.
        const color = button.color ? { color: button.color } : null;
        // Not put together by the helper above, because the corner radii have to come between
        // toggled and active: they win over a toggled style, and an active style can still change
        // them.
        const container = this._getExtraStyles('ButtonContainer', args);
        // The function given as child draws the button's default content first and then
        // renderExtra, which gets the bar as this. Presses come back to onButtonPress with the
        // place the button had at this drawing.
        return (
          <Button
            key={buttonIndex}
            className={[this.getRootClassName(null, args.buttonNames), button.className]
              .filter(Boolean)
              .join(' ')}
            onPress={({ event }) => this.onButtonPress({ button, buttonIndex }, event)}
            style={this.style(
              this.generateStyleNames(direction, 'buttonContainer', flags),
              ...styles('Button'),
            )}
            internalContainerStyle={this.style(
              args.buttonNames,
              container.base,
              container.toggled,
              args.firstButtonRadiusStyle,
              args.lastButtonRadiusStyle,
              container.active,
            )}
            leftIcon={showIcons === false ? undefined : button.icon}
            leftIconStyle={this.style(args.buttonIconNames, ...styles('ButtonIcon', color))}
            leftIconRenderExtra={button.leftIconRenderExtra}
            iconContainerStyle={this.style(args.buttonIconContainerNames, ...styles('ButtonIconContainer'))}
            caption={showCaptions === false ? undefined : button.caption}
            captionStyle={this.style(args.buttonCaptionNames, ...styles('ButtonCaption', color))}
            tooltip={button.tooltip}
            tooltipSide={button.tooltipSide ?? tooltipSide}
            tooltipType={button.tooltipType ?? tooltipType ?? 'default'}
            theme={button.theme ?? 'white'}
            disabled={flags.disabled}
            {...({ ref: button.ref } as object)}
            testID={button.testID}
          >
            {(content, drawn) => (
              <>
                {(drawn as Button).renderDefaultContent(content)}
                {button.renderExtra?.call(this, args)}
              </>
            )}
          </Button>
        );
      }

      /**
       * Works out all that depends on state and place before anything is drawn, so that the
       * built-in and a custom renderer get the same arguments.
       */
      _renderButton(position: ButtonPosition, containerStyle: Style): ReactNode {
        const direction = this.getDirection();
        const toggled = this.isButtonToggled(position);
        // A disabled bar disables all its buttons, whatever they say themselves.
        const flags = { toggled, disabled: Boolean(position.button.disabled || this.props.disabled) };
        // Style names of one element for this direction and these flags; the style sheet has rules
        // such as verticalButton and buttonToggled to match.
        const names = (element: string) => this.generateStyleNames(direction, element, flags);
        const isFirst = position.buttonIndex === 0;
        const isLast = position.buttonIndex === this._getList().length - 1;
        const args: BarButtonArguments = {
          ...position,
          buttonNames: names('button'),
          buttonIconNames: names('buttonIcon'),
          buttonIconContainerNames: names('buttonIconContainer'),
          buttonCaptionNames: names('buttonCaption'),
          direction,
          flags,
          isFirst,
          isLast,
          firstButtonRadiusStyle: isFirst
            ? this.getFirstButtonRadiusStyle({ direction, containerStyle })
            : undefined,
          lastButtonRadiusStyle: isLast
            ? this.getLastButtonRadiusStyle({ direction, containerStyle })
            : undefined,
          toggled,
          isActive: this.isButtonActive(position),
        };
        // A custom renderer gets the bar as this and as second argument, so it can still call the
        // bar's own renderButton for some of the buttons.
        const { renderButton } = this.props;
        return renderButton ? renderButton.call(this, args, this) : this.renderButton(args);
      }

      /**
       * Uses rawStyle, where the other parts use style, because _getRadiusStyle reads single
       * properties such as borderTopLeftRadius from the result.
       */
      getContainerStyle(names: readonly string[]): Style {
        return this.rawStyle('container', names, this.props.style as StyleInput);
      }

      /**
       * Only the bar's own disabled prop changes the spacers; a single disabled button leaves
       * those beside it as they are.
       */
      getSpacerStyle(): Style | undefined {
        const names = this.generateStyleNames(this.getDirection(), 'spacer', {
          disabled: this.props.disabled,
        });
        return this.style('spacer', names, this.props.spacerStyle as StyleInput);
      }

      /**
       * Children are drawn after the buttons but don't count as buttons, so the last one in the
       * list still gets the rounded end.
       */
      override render(children?: ReactNode) {
        const names = this.generateStyleNames(this.getDirection(), 'container');
        // Worked out once for two uses: it styles the container, and the outer buttons take their
        // radii from it. Both then agree when the owner's style changes the corners.
        const containerStyle = this.getContainerStyle(names);
        return (
          <LayoutContainer
            className={this.getRootClassName(null, names)}
            direction={this.props.direction}
            spacing={this.props.spacing}
            spacerStyle={this.getSpacerStyle()}
            style={containerStyle}
            testID={this.props.testID}
          >
            {this._getList().map((button, buttonIndex) =>
              this._renderButton({ button, buttonIndex }, containerStyle),
            )}
            {children}
          </LayoutContainer>
        );
      }
    },
);
export type ButtonBar = InstanceType<typeof ButtonBar>;
