/*
 * Adds an open and a closed state to the generic row. The state is a component flag, which
 * `getFlags` defines, `expand` sets, and `onPress` and `render` read. A press first runs the
 * generic row's own handling, then asks `onExpandChange`, and only then turns the flag. Rendering
 * wraps the children and the arrow in one container and hands it to the generic row.
 */
import type { ReactNode } from 'react';
import { componentFactory, type Handler, type StyleValue, View } from '@/framework';
import { ContainerView } from '../container-view/container-view';
import { GenericRow, type GenericRowProps, type RowPress } from '../generic-row/generic-row';
import { Icon } from '../icon/icon';
import { expandableRowStyles } from './expandable-row-styles';

export interface ExpandableRowProps extends GenericRowProps {
  /** False: no arrow, and a press doesn't open the row. */
  expandable?: boolean;
  /**
   * Where the row starts; a press changes the state afterwards, even while this property stays the
   * same.
   */
  expanded?: boolean;
  /** Told of a press with the state before it; false keeps that state. */
  onExpandChange?: Handler<RowPress>;
  expandedStyle?: StyleValue;
  collapsedStyle?: StyleValue;
  expandedIcon?: string;
  collapsedIcon?: string;
  arrowContainerStyle?: StyleValue;
  arrowIconActiveStyle?: StyleValue;
  arrowIconInactiveStyle?: StyleValue;
}

/** A row that a press opens and closes. */
export const ExpandableRow = componentFactory(
  'ExpandableRow',
  ({ Parent }) =>
    class ExpandableRow extends Parent<ExpandableRowProps> {
      static override styleSheet = expandableRowStyles;
      /**
       * A press anywhere on the row is meant to open it, so it is selectable by default.
       */
      static override defaultProps: Partial<ExpandableRowProps> = { rowSelectable: true, activeOpacity: 1 };

      /**
       * Takes the bit above the parent's highest, so it can't collide with a flag of the parent:
       * with flags 1, 2 and 4 it is 4 << 1 = 8. The parent must have at least one flag, or the
       * shift would give 0.
       */
      override getFlags() {
        const flags = super.getFlags();
        return { ...flags, EXPANDED: Math.max(...Object.values(flags)) << 1 };
      }

      /**
       * Without an argument it turns the state round. It asks neither `expandable` nor
       * `onExpandChange`, so code can open a row that a press can't.
       */
      expand(expanded = !this.isComponentFlag('expanded')): void {
        this.setComponentFlagsFromObject({ expanded });
      }

      /**
       * The state is read before any handler runs, so both callbacks hear the one from before the
       * press, and the new state is its opposite even if a handler called `expand` meanwhile.
       */
      override onPress(press: RowPress): unknown {
        const expanded = this.isComponentFlag('expanded');
        const complete = { ...press, expanded };
        const result = super.onPress(complete);
        // A false from the generic row's handling ends the press here, before `onExpandChange` is
        // told.
        if (result === false || this.props.expandable === false) return result;
        // Only a strict false keeps the state; a handler that returns nothing lets the row turn.
        if (this.callProvidedCallback('onExpandChange', complete) !== false) this.expand(!expanded);
        return result;
      }

      renderExpandArrow({ expanded }: { expanded: boolean }): ReactNode {
        const { props } = this;
        const icon = expanded
          ? (props.expandedIcon ?? 'fal-fa-angle-up')
          : (props.collapsedIcon ?? 'fal-fa-angle-down');
        // The row holds buttons and so can't be one: its arrow tells the state, and a press on it reaches the row.
        return (
          <View
            role="button"
            aria-label={this.langTerm('details')}
            aria-expanded={expanded}
            className={this.getClassName(null, 'expandArrow')}
            style={this.style('arrowContainer', props.arrowContainerStyle)}
          >
            <Icon
              icon={icon}
              style={this.style(
                'arrowIcon',
                expanded ? 'arrowIconActive' : 'arrowIconInactive',
                expanded ? props.arrowIconActiveStyle : props.arrowIconInactiveStyle,
              )}
            />
          </View>
        );
      }

      /**
       * With `expandable` false the arrow and its padding go, but the flag still picks the
       * expanded or collapsed style, since `expand` can set it.
       */
      override render(children?: ReactNode) {
        const { expandable, expandedStyle, collapsedStyle } = this.props;
        const expanded = this.isComponentFlag('expanded');
        const isExpandable = expandable !== false;
        return super.render(
          <ContainerView
            style={this.style(
              'rowContent',
              isExpandable && 'rowContentExpandable',
              expanded ? 'rowExpanded' : 'rowCollapsed',
              expanded ? expandedStyle : collapsedStyle,
            )}
          >
            {children}
            {isExpandable && this.renderExpandArrow({ expanded })}
          </ContainerView>,
        );
      }
    },
  GenericRow,
);
export type ExpandableRow = InstanceType<typeof ExpandableRow>;
