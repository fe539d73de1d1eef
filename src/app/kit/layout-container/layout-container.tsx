/*
 * Places a spacer between neighbouring children, so three children get two spacers and a single
 * child gets none. Render settles the direction and order, then asks _renderSpacer for each gap,
 * which works out the size and calls either the owner's renderSpacer or the default one.
 */
import { Fragment, type ReactNode } from 'react';
import { componentFactory, type Style, type StyleValue, View, type ViewProps } from '@/framework';
import { capitalize } from '@/utils';
import { layoutContainerStyles } from './layout-container-styles';

export interface SpacerArguments {
  /** "Horizontal" or "Vertical". */
  direction: string;
  spacing: number;
  isVertical: boolean;
  /**
   * Tells that the children were turned round before the spacers were placed.
   */
  reversed: boolean;
  spacingStyle: Style;
}

export interface LayoutContainerProps extends Omit<ViewProps, 'id' | 'testID'> {
  direction?: 'horizontal' | 'vertical' | (string & {});
  /** Layout units between two children. */
  spacing?: number;
  spacerStyle?: StyleValue;
  reverse?: boolean;
  /**
   * Replaces the default spacer; it is called with the container as "this".
   */
  renderSpacer?(args: SpacerArguments): ReactNode;
}

/** Lines its children up in a row or a column, with a spacer between each pair. */
export const LayoutContainer = componentFactory(
  'LayoutContainer',
  ({ Parent }) =>
    class LayoutContainer extends Parent<LayoutContainerProps> {
      static override styleSheet = layoutContainerStyles;

      renderSpacer({ direction, spacingStyle }: SpacerArguments): ReactNode {
        return (
          <View
            className={this.getClassName(null, `${direction}Spacer`)}
            style={this.style('spacer', this.props.spacerStyle, spacingStyle)}
          />
        );
      }

      /**
       * Spacing runs along the main axis: 8 becomes a height of 8 in a column and a width of 8 in
       * a row.
       */
      _renderSpacer(args: Omit<SpacerArguments, 'spacingStyle'>): ReactNode {
        const spacingStyle = args.isVertical ? { height: args.spacing } : { width: args.spacing };
        const render = this.props.renderSpacer ?? this.renderSpacer;
        return render.call(this, { ...args, spacingStyle });
      }

      override render(children?: ReactNode) {
        // The props named here are taken out so that they don't reach the View with the rest.
        const {
          direction: name,
          spacing = 0,
          spacerStyle,
          reverse = false,
          renderSpacer,
          style,
          ...props
        } = this.props;
        const direction = capitalize(name ?? 'horizontal');
        // Whatever isn't "Horizontal" after capitalizing counts as vertical for the spacers.
        const isVertical = direction !== 'Horizontal';
        const items = this.getChildren(children, true);
        // Turned round before the spacers go in, so no spacer lands at the start, and the keys
        // follow the new places.
        if (reverse) items.reverse();
        // The direction's style comes after the caller's own style.
        return (
          <View
            {...this.safePassProps(props)}
            className={props.className ?? this.getRootClassName()}
            style={this.style('container', style, `container${direction}`)}
          >
            {items.map((item, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a child is known by its place
              <Fragment key={index}>
                {index > 0 && this._renderSpacer({ direction, spacing, isVertical, reversed: reverse })}
                {item}
              </Fragment>
            ))}
          </View>
        );
      }
    },
);
