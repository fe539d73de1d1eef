/*
 * Draws its children as a row or column of buttons, each in a container that carries the gap to
 * the one before. The render method walks the children in display order and remembers the previous
 * element, _getSpacing works out the gap from that pair, and _renderChild turns it into a margin.
 * Because of this memory the children must be handled one after another, in the order shown.
 */
import { Children, isValidElement, type ReactElement, type ReactNode } from 'react';
import {
  cloneComponents,
  componentFactory,
  type LayoutContext,
  type Style,
  type StyleInput,
} from '@/framework';
import { ContainerView } from '../container-view/container-view';
import { Link } from '../link/link';
import { navigationButtonsStyles } from './navigation-buttons-styles';

export interface NavigationButtonsProps {
  /** Puts the buttons in a column, in place of a row that wraps. */
  vertical?: boolean;
  /**
   * Turns the order round before the gaps are worked out, so each gap still fits the neighbours as
   * shown.
   */
  reverseOrder?: boolean;
  /** Less space next to a link than between two buttons. */
  dynamicSpacing?: boolean;
  className?: string;
  style?: StyleInput;
  buttonContainerStyle?: StyleInput;
  layoutContext?: LayoutContext;
  children?: ReactNode;
}

/** What a child may say about its own place. */
interface ButtonChildProps {
  style?: StyleInput;
  type?: string;
  /** Replaces the space before it. */
  spacing?: number;
  /** In a row of buttons, this one begins a new line. */
  forceNewLine?: boolean;
  /**
   * Added to the container after the group's buttonContainerStyle.
   */
  buttonContainerStyle?: StyleInput;
}
type ButtonChild = ReactElement<ButtonChildProps>;

/**
 * Either the Link component itself or another component, such as a button, with the type 'link'.
 */
const isLink = ({ type, props }: ButtonChild) => type === Link || props.type === 'link';

/** The buttons of a page or a panel. */
export const NavigationButtons = componentFactory(
  'NavigationButtons',
  ({ Parent }) =>
    class NavigationButtons extends Parent<NavigationButtonsProps> {
      static override styleSheet = navigationButtonsStyles;
      static override defaultProps = { dynamicSpacing: true, layoutContext: 'pageButtons' };

      /**
       * A child's own spacing wins, even 0 and even on the first child. Otherwise the first gets
       * 0, and the rest depend on how many of the two neighbours are links: none gives
       * BUTTON_SPACING, one gives BUTTON_LINK_SPACING, two give 0.
       */
      _getSpacing(previous: ButtonChild | undefined, child: ButtonChild): number {
        if (child.props.spacing !== undefined) return child.props.spacing;
        if (!previous) return 0;
        const links = Number(isLink(previous)) + Number(isLink(child));
        // With dynamicSpacing off, links are spaced like buttons.
        if (links === 0 || !this.props.dynamicSpacing) return this.styleProp('BUTTON_SPACING', 0);
        return links === 1 ? this.styleProp('BUTTON_LINK_SPACING', 0) : 0;
      }

      _renderChild(child: ButtonChild, previous: ButtonChild | undefined, index: number): ReactNode {
        const { vertical, buttonContainerStyle } = this.props;
        const spacing = this._getSpacing(previous, child);
        const { forceNewLine } = child.props;
        // A forced new line takes the full width through its flexBasis, which makes the row wrap;
        // its gap then belongs above it and not to its left. In a column forceNewLine has no
        // effect.
        const margins: Style = vertical
          ? { marginTop: spacing }
          : forceNewLine
            ? { marginLeft: 0, marginTop: spacing, flexBasis: '100%' }
            : { marginLeft: spacing };
        return (
          <ContainerView
            key={String(index)}
            style={this.style(
              vertical ? 'verticalChildContainer' : 'horizontalChildContainer',
              margins,
              buttonContainerStyle,
              child.props.buttonContainerStyle,
            )}
          >
            {cloneComponents(child, false, () => ({
              style: this.style(
                child.props.style,
                vertical ? 'buttonStyleVertical' : 'buttonStyleHorizontal',
              ),
            }))}
          </ContainerView>
        );
      }

      override render(children?: ReactNode) {
        const { vertical, reverseOrder, className, style } = this.props;
        // Null and false are dropped here, so a button left out by a condition leaves neither an
        // empty container nor a gap.
        const items = Children.toArray(children);
        if (items.length === 0) return null;
        // Reversing in place is fine: toArray has made a new array, and the children themselves
        // stay as they were.
        if (reverseOrder) items.reverse();
        const direction = vertical ? 'vertical' : 'horizontal';
        let previous: ButtonChild | undefined;
        let count = 0;
        return (
          <ContainerView
            className={
              className ??
              `${this.getRootClassName(null, 'buttonContainer')} ${this.getClassName(null, direction, 'buttonContainer')}`
            }
            style={this.style('container', `${direction}Container`, style)}
          >
            {items.map((item) => {
              // Plain text gets no container and isn't remembered, so the gap of the next button
              // is measured from the last element before the text.
              if (!isValidElement<ButtonChildProps>(item)) return item;
              const element = this._renderChild(item, previous, count);
              // Must come after _renderChild, which would otherwise compare the child with itself.
              previous = item;
              count += 1;
              return element;
            })}
          </ContainerView>
        );
      }
    },
);
