/*
 * Shows its children in a bubble and turns an arrow towards the anchor. `Paper` reports where the
 * bubble lies, `onPositionUpdated` keeps that in the state, and the next drawing derives the side
 * styles and the arrow from it. Until the first report the paper is told to be invisible. An
 * inline popup skips the paper, and with it the report that an arrow depends on.
 */
import type { ReactNode } from 'react';
import {
  type CloseRequest,
  clamp,
  componentFactory,
  Paper,
  type PaperProps,
  type Placement,
  type Style,
  type StyleInput,
  View,
} from '@/framework';
import { capitalize } from '@/utils';
import { popupStyles } from './popup-styles';

export interface PopupProps extends Omit<PaperProps, 'style'> {
  hasArrow?: boolean;
  arrowStyle?: StyleInput;
  style?: StyleInput;
  /** The style of the bubble. */
  internalContainerStyle?: StyleInput;
  /** Drawn in place, without a surface of its own. */
  inline?: boolean;
}

/** A popup closes when another of its group opens, and at a press outside when it has `autoClose`. */
function shouldPopupClose({ childProps, action, actionChild }: CloseRequest): boolean {
  if (action === 'close') return Boolean(childProps.autoClose);
  // Without the first test, two popups that have no group would count as one group, since
  // undefined equals undefined.
  return Boolean(childProps.popupGroup) && childProps.popupGroup === actionChild?.props.popupGroup;
}

/** A bubble at its anchor, with an arrow that points there. */
export const Popup = componentFactory(
  'Popup',
  ({ Parent }) =>
    class Popup extends Parent<PopupProps, { position?: Placement }> {
      static override styleSheet = popupStyles;
      static override defaultProps = { hasArrow: true, autoClose: true, onShouldClose: shouldPopupClose };

      /**
       * The owner hears of the position before the state changes, and the paper gets the same
       * position back.
       */
      onPositionUpdated({ position }: { position: Placement }): Placement {
        this.props.onPositionUpdated?.({ position });
        this.setState({ position });
        return position;
      }

      /** There is no arrow while the bubble lies over its anchor, or across its corner. */
      getArrowStyle(): Style | undefined {
        const { position } = this.state;
        if (!this.props.hasArrow || !position) return undefined;
        const { quadrant, size, target } = position;
        // From here on exactly one of the two is set, which the direction and the choice of axis
        // below rely on.
        if (Boolean(quadrant.x) === Boolean(quadrant.y)) return undefined;
        const { arrowStyle } = this.props;
        // The arrow points against the side on which the bubble lies: a bubble at the top of its
        // anchor has it pointing down. The cast only satisfies the types; the value may be any of
        // the four sides.
        const direction = { top: 'Down', bottom: 'Up', left: 'Right', right: 'Left' }[
          (quadrant.x || quadrant.y) as 'top'
        ];
        // Read from the merged style, so that a width in `arrowStyle` also moves the arrow's
        // centre.
        const width = Number(this.rawStyle('arrow', arrowStyle).width);
        const margin = this.styleProp('DEFAULT_BORDER_RADIUS', 0);
        // Centres the arrow on the anchor but keeps it off the rounded corners. With a width of
        // 10, a margin of 4 and a length of 200, a middle of 100 gives 95, while a middle of 2
        // would give -3 and is held at 4.
        const along = (middle: number, length: number) =>
          clamp(middle - width / 2, margin, length - margin - width);
        // Half of the square is the triangle; the other half lies outside the box or under the bubble.
        const shift = { Up: -1, Left: -1, Down: 1, Right: 1 }[direction]! * (width / 2);
        // The order matters: the bubble's colour goes on all four borders, and the mask then
        // clears three of them. `arrowStyle` comes last, so the caller can override either.
        return this.style(
          'arrow',
          `arrow${direction}`,
          quadrant.y
            ? { left: along(target.x, size.width), transform: [{ translateY: shift }] }
            : { top: along(target.y, size.height), transform: [{ translateX: shift }] },
          {
            borderColor: this.rawStyle('internalContainer', this.props.internalContainerStyle)
              .backgroundColor,
          },
          `arrow${direction}ColorMask`,
          arrowStyle,
        );
      }

      _renderPopup(children: ReactNode): ReactNode {
        const { hasArrow, style, internalContainerStyle } = this.props;
        const { x = '', y = '' } = this.state.position?.quadrant ?? {};
        const sides = [x, y].filter(Boolean).map((side) => capitalize(side));
        const arrowStyle = this.getArrowStyle();
        // For a bubble to the right with an arrow, 'container' gives `container`, `containerRight`
        // and `containerWithArrowRight`. Before a position is known there are no sides, and only
        // the plain name remains.
        const namesOf = (element: string) => [
          element,
          sides.map((side) => element + side),
          hasArrow && sides.map((side) => `${element}WithArrow${side}`),
        ];
        return (
          <View className={this.getRootClassName()} style={this.style(...namesOf('container'), style)}>
            <View style={this.style(...namesOf('internalContainer'), internalContainerStyle)}>
              {children}
            </View>
            {arrowStyle && <View style={arrowStyle} />}
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        // `style` is meant for the view around the bubble, where `_renderPopup` applies it, so it
        // is kept from the paper.
        const { inline, style: _, ...props } = this.props;
        if (inline) return this._renderPopup(children);
        return (
          <Paper
            {...props}
            id={props.id ?? this.getComponentID()}
            visible={Boolean(this.state.position)}
            onPositionUpdated={this.onPositionUpdated}
          >
            {this._renderPopup(children)}
          </Paper>
        );
      }
    },
);
/**
 * The constant is a value; this type of the same name lets others write `Popup` for an instance,
 * as in a reference.
 */
export type Popup = InstanceType<typeof Popup>;
