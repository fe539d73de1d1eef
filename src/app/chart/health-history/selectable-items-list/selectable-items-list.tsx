/*
 * Renders a list of texts or records, flat or in sections, in which an icon on each row adds the
 * item to a selection or takes it out. The selection lives in the state: the prop fills it at
 * first and replaces it on an update, while a press asks the owner's callback before changing it.
 * Each render rebuilds the rows by dropping repeated texts, filtering, and grouping if asked.
 * Formatted text decides what is shown, filtered and grouped, whereas the selection works with the
 * item's own label.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, Icon, IconButton, List } from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { capitalize } from '@/utils';
import {
  filterToUnique,
  getTestID,
  groupByLetter,
  type ItemSection,
  includesItem,
  type ListItem,
  labelOf,
} from './items';
import { selectableItemsListStyles } from './selectable-items-list-styles';

export interface SelectableItemsListProps {
  /**
   * Null entries are allowed and dropped when the rows are built.
   */
  data: readonly (ListItem | null)[];
  selection?: readonly ListItem[];
  /** Shows the icons that add and remove. */
  allowSelection?: boolean;
  /** In sections by first letter. */
  grouped?: boolean;
  /**
   * Gets the formatted text; an answer of undefined keeps the item.
   */
  filterData?(text: string, isSelected: boolean): boolean;
  /**
   * Used only together with `grouped`; without a result, the sections go by first letter.
   */
  groupData?(items: readonly ListItem[]): ItemSection[];
  itemFormatter?(item: ListItem): string;
  headerFormatter?(title: string): { left?: string; right?: string };
  /** Of a list that isn't grouped; null: no header. */
  defaultHeaderTitle?: string | null | (() => string | null);
  hideHeader?: boolean;
  itemIcon?: string;
  /** Asked before the change; false refuses it. */
  onItemAdd?: Handler<[text: string]>;
  onItemRemove?: Handler<[text: string]>;
  /**
   * Hears a translated message when the item to add is already selected.
   */
  onSelectError?: Handler<[message: string]>;
  renderHeader?(title: string): ReactNode;
  renderRow?(item: ListItem, index: number): ReactNode;
  renderSeparator?(): ReactNode;
  renderAddIcon?(text: string): ReactNode;
  renderRemoveIcon?(text: string): ReactNode;
}

/** Items with an icon each that adds it to the selection or takes it out. */
export const SelectableItemsList = componentFactory(
  'SelectableItemsList',
  ({ Parent }) =>
    class SelectableItemsList extends Parent<SelectableItemsListProps, { selection: readonly ListItem[] }> {
      static override styleSheet = selectableItemsListStyles;

      override resolveState(context: ResolveContext<SelectableItemsListProps>): Values {
        return this.own(
          super.resolveState(context),
          this.getState({ selection: context.props.selection ?? [] }),
        );
      }

      /**
       * The default matters when the owner takes the prop away: the selection is then emptied. An
       * update also overwrites what was added or removed here since the last one.
       */
      onPropUpdated_selection(selection: readonly ListItem[] = []) {
        this.setSelected(selection);
      }

      getSelected(): readonly ListItem[] {
        return this.getState('selection', []);
      }

      setSelected(selection: readonly ListItem[]): void {
        this.setState({ selection: filterToUnique(selection) });
      }

      /**
       * Compares labels without regard to case, so 'milk' is selected when 'Milk' is. An item with
       * an empty label never counts as selected.
       */
      isItemSelected(item: ListItem, selection = this.getSelected()): boolean {
        return includesItem(selection, item);
      }

      /**
       * With 'Peanuts' selected, adding 'peanuts' only reports an error, and onItemAdd isn't
       * asked. Adding 'Milk' gives 'Milk', 'Peanuts', with the newest in front. What is added is
       * the text, even if the row was a record.
       */
      selectItem(text: string): void {
        if (!text) return;
        if (this.isItemSelected(text)) {
          this.callProvidedCallback('onSelectError', [
            this.langTerm('item_is_already_in_list', { item: text }),
          ]);
        } else if (this.callProvidedCallback('onItemAdd', [text]) !== false) {
          this.setSelected([text, ...this.getSelected()]);
        }
      }

      /**
       * Takes out each entry with this label in whatever case, so removing 'milk' drops both
       * 'Milk' and 'MILK'. Only an answer of exactly false refuses; a callback that returns
       * nothing lets the removal go on.
       */
      unselectItem(text: string): void {
        if (!text || this.callProvidedCallback('onItemRemove', [text]) === false) return;
        this.setSelected(this.getSelected().filter((item) => !includesItem([text], item)));
      }

      /**
       * A formatter that returns null or undefined falls back to the label, but an empty text from
       * it stands.
       */
      itemFormatter(item: ListItem): string {
        return this.props.itemFormatter?.(item) ?? labelOf(item);
      }

      headerFormatter(title: string): { left?: string; right?: string } {
        const hasHint = this.props.allowSelection && this.isMobileView;
        const right = hasHint ? this.langTerm('add_or_delete') : undefined;
        // The owner's formatter replaces both sides, so the hint is lost unless it supplies its
        // own `right`.
        return this.props.headerFormatter?.(title) ?? { left: title, right };
      }

      /** The rows, or their sections. */
      rebuildData(): readonly (ListItem | ItemSection)[] {
        const { data, grouped, filterData, groupData } = this.props;
        // Repeats are judged by the formatted text, so two records that read the same become one
        // row, the first. This happens before the filter, which therefore sees each text once.
        const items = filterToUnique(data, this.itemFormatter).filter(
          (item) => filterData?.(this.itemFormatter(item), this.isItemSelected(item)) ?? true,
        );
        if (!grouped) return items;
        // 'pear', 'Apple' and 'plum' become section A with 'Apple' and section P with 'pear' and
        // 'plum'.
        return groupData?.(items) ?? groupByLetter(items, this.itemFormatter);
      }

      renderHeader(title: string): ReactNode {
        if (this.props.renderHeader) return this.props.renderHeader(title);
        const { left, right } = this.headerFormatter(title);
        return (
          <ContainerView style={this.style('header')}>
            <AdvancedText style={this.style('headerText')}>{left}</AdvancedText>
            {right && <AdvancedText style={this.style('headerText')}>{right}</AdvancedText>}
          </ContainerView>
        );
      }

      _renderIcon(text: string, isSelected: boolean): ReactNode {
        const custom = isSelected ? this.props.renderRemoveIcon : this.props.renderAddIcon;
        // A custom icon receives nothing but the text, so the owner has to handle its press.
        if (custom) return custom(text);
        const color = this.styleProp<string>(isSelected ? 'REMOVE_COLOR' : 'ADD_COLOR');
        return (
          <IconButton
            icon={isSelected ? 'fal-fa-minus-circle' : 'fal-fa-plus-circle'}
            accessibilityLabel={`${this.langTerm(isSelected ? 'remove' : 'add')}: ${text}`}
            size={this.styleProp<number>('ICON_SIZE')}
            activeColor={color}
            inactiveColor={color}
            eventID={isSelected ? 'unselectItem' : 'selectItem'}
            testID={getTestID(text) + (isSelected ? 'Remove' : 'Add')}
            onPress={() => (isSelected ? this.unselectItem(text) : this.selectItem(text))}
          />
        );
      }

      renderRow(item: ListItem, index: number): ReactNode {
        const { renderRow, itemIcon, allowSelection } = this.props;
        // The owner's row replaces the whole line, its icon included.
        if (renderRow) return renderRow(item, index);
        return (
          <ContainerView key={`selectable-item-${index}`} style={this.style('row')}>
            {itemIcon && <Icon icon={itemIcon} style={this.style('itemIcon')} />}
            <AdvancedText style={this.style('rowText')}>{capitalize(this.itemFormatter(item))}</AdvancedText>
            {allowSelection && this._renderIcon(labelOf(item), this.isItemSelected(item))}
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const { grouped, hideHeader, defaultHeaderTitle, renderSeparator } = this.props;
        // A function is called with this component as `this`. Null or undefined leaves the header
        // out, while an empty text still renders one. In a grouped list each section brings its
        // own header, which hideHeader doesn't affect.
        const title =
          typeof defaultHeaderTitle === 'function' ? defaultHeaderTitle.call(this) : defaultHeaderTitle;
        return (
          <ContainerView className={this.getRootClassName()}>
            {!grouped && !hideHeader && title != null && this.renderHeader(title)}
            <List
              key="data-list"
              simpleView
              data={this.rebuildData()}
              grouped={grouped}
              renderItem={({ item, index }) => this.renderRow(item as ListItem, index)}
              renderSectionHeader={({ section }) => this.renderHeader(section.title ?? '')}
              renderSeparator={
                renderSeparator ?? (() => <ContainerView style={this.style('listRowSeparator')} />)
              }
            />
          </ContainerView>
        );
      }
    },
);
