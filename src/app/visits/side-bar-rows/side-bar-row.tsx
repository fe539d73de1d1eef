import type { ElementType, ReactNode } from 'react';
import { AdvancedText, ContainerView, ExpandableRow, Icon, MessageRow, type RowPress } from '@/app/kit';
import { componentFactory, type Handler } from '@/framework';
import { sideBarRowStyles } from './side-bar-row-styles';
import { VisitHistoryRow } from './visit-history-row';

/** A row of a tree in the side bar, as its owner describes it and gets it back when it is chosen. */
export interface SideBarSection {
  caption?: string;
  icon?: string;
  /** Further sections, or with `type` the rows of that kind, each given by its `props`. */
  items?: readonly SideBarSection[];
  type?: ElementType;
  /** What the owner opens for this section, and with which properties. */
  panel?: ElementType;
  props?: object;
  parentCaption?: string;
  rowIndex?: number;
  testID?: string;
}

export interface SideBarSelection {
  event?: unknown;
  section: SideBarSection;
}

export interface SideBarRowProps extends SideBarSection {
  /** How deep in the tree it stands. */
  level?: number;
  onSelect?: Handler<SideBarSelection>;
}

/** One row of a tree in the side bar. With items it opens to show them; without, a press chooses it. */
export const SideBarRow = componentFactory(
  'SideBarRow',
  ({ Parent }) =>
    class SideBarRow extends Parent<SideBarRowProps> {
      static override styleSheet = sideBarRowStyles;

      override resolveProps(...args: Parameters<ExpandableRow['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        return { ...props, expandable: Boolean(props.items?.length) };
      }

      override onPress(press: RowPress): unknown {
        const result = super.onPress(press);
        void this.enterSession({ selectedVisitCaption: null });
        if (this.props.expandable) return result;
        return this.callProvidedCallback('onSelect', { event: press.event, section: this.props });
      }

      _getChildProps(item: SideBarSection): object | undefined {
        const { type, level = 0 } = this.props;
        if (!type) return { ...item, level: level + 1 };
        if (type === MessageRow) return { style: this.style('message'), ...item.props };
        return {
          ...(type === VisitHistoryRow && item),
          ...item.props,
          style: this.style('secondLevelContainer'),
        };
      }

      renderSubSections(): ReactNode {
        const { items, onSelect } = this.props;
        const Child: ElementType = this.props.type ?? SideBarRow;
        return items?.map((item, index) => (
          <Child
            key={String(index)}
            index={index}
            testID={`rowSubsection${index}`}
            {...this._getChildProps(item)}
            onSelect={onSelect}
          />
        ));
      }

      override render(): ReactNode {
        const { icon, caption, level = 0, expandable, testID } = this.props;
        const isOpen = expandable && this.isComponentFlag('expanded');
        const paddingLeft = (level + 1) * this.styleProp<number>('INDENT_SPACING');
        return (
          <>
            {super.render(
              <ContainerView style={this.style('line', { paddingLeft })} testID={testID}>
                {icon && (
                  <Icon
                    icon={icon}
                    containerStyle={this.style('iconContainer')}
                    style={this.style('icon', isOpen && 'active')}
                  />
                )}
                <AdvancedText style={this.style('caption', isOpen && 'active')}>{caption}</AdvancedText>
              </ContainerView>,
            )}
            {isOpen && this.renderSubSections()}
          </>
        );
      }
    },
  { parent: ExpandableRow },
);
