import type { ReactNode } from 'react';
import {
  AdvancedText,
  LoadingSpinner,
  type MenuItem,
  PopupField,
  type PopupMenuProps,
  TextField,
} from '@/app/kit';
import { componentFactory, View } from '@/framework';
import { getNativeEvent, preventEventDefault } from '@/platform';
import { isPlainObject } from '@/utils';
import { ALL_ID, PickerSearch } from './picker-search';
import { pickerStyles } from './picker-styles';
import type { PickedRecord } from './picker-types';

/** Milliseconds from the last keystroke to the search. */
const SEARCH_PAUSE = 1000;
/** Milliseconds from leaving the input to the closing of the list. */
const HIDE_DELAY = 250;

/** A field whose value is a record that is found by typing part of its name, and chosen from a paged list. */
export const Picker = componentFactory(
  'Picker',
  ({ Parent }) =>
    class Picker extends Parent {
      static override styleSheet = pickerStyles;

      declare _pendingSearch?: string;
      /** A list under the input grows when its rows come, maybe behind the on-screen keyboard. */
      declare _hasNewRows?: boolean;

      override componentMounting() {
        super.componentMounting();
        this.setStatePassive({ searchTerm: this._getSearchTermOf(this.getRecord()) });
      }

      override componentMounted() {
        super.componentMounted();
        this.getFieldReference()?.addEventListener('click', this._onInputClick);
      }

      override componentDidUpdate() {
        if (this._hasNewRows) this.getHostNode()?.scrollIntoView?.({ block: 'nearest' });
        this._hasNewRows = false;
      }

      onStateUpdated_isLoading(isLoading: boolean) {
        this._hasNewRows = !isLoading && this.state.popupVisible && this.isInline();
      }

      override hasTypedFace() {
        return true;
      }

      isInline(): boolean {
        return Boolean(this.isMobileView || this.props.popupInline || this.props.forcePopupVisible);
      }

      isResponsive(): boolean {
        return this.props.responsive ?? !this.isMobileView;
      }

      // ---------------------------------------------------------------- the value

      /** An empty value is the "all" entry where there is one, and a text is a name that was typed. */
      override formatValue(
        ...[value, ...rest]: Parameters<InstanceType<typeof Parent>['formatValue']>
      ): unknown {
        const record = typeof value === 'string' && value ? { full_name: value } : value;
        return super.formatValue(record || (this.props.optionAll ? this.getAllEntry() : null), ...rest);
      }

      getRecord(): PickedRecord | undefined {
        const { value } = this.state;
        return isPlainObject(value) ? value : undefined;
      }

      getRecordName(record: PickedRecord | undefined): string {
        return record?.full_name ?? '';
      }

      _getSearchTermOf(record: PickedRecord | undefined): string {
        return record?.id === ALL_ID ? '' : this.getRecordName(record);
      }

      setRecord(
        record: PickedRecord | null | undefined,
        options: { userInitiated: boolean; event?: unknown },
      ): void {
        this._cancelSearch();
        this.setState({ typedText: null, searchTerm: this._getSearchTermOf(record ?? undefined) });
        this.value(record ?? null, options);
      }

      override onPropUpdated_value(value: unknown, _previous: unknown, initial: boolean) {
        if (initial) return;
        const { id } = (isPlainObject(value) ? value : {}) as PickedRecord;
        const isTyping = this.state.typedText !== null && this.isFlagFocussed();
        // The owner may answer typing by clearing the value: the typed text stays.
        if (isTyping && (id === undefined || id === ALL_ID)) this.value(value ?? null);
        else
          this.setRecord(this.formatValue(value, 'unformat', {}) as PickedRecord | null, {
            userInitiated: false,
          });
      }

      /** Only a record that was chosen counts, and only while its name stands in the input. */
      override validate(value: unknown, options?: object, silent?: boolean): Promise<unknown> {
        const record = this.getRecord();
        const { typedText } = this.state;
        const isChosen =
          record?.id !== undefined && (typedText === null || typedText === this.getRecordName(record));
        return super.validate(isChosen ? value : null, options, silent);
      }

      /** What a press on a row does. */
      chooseRecord(event: unknown, record: PickedRecord): void {
        this.setRecord(record, { userInitiated: true, event });
        this.finishChoice(event);
      }

      finishChoice(event?: unknown): void {
        this.togglePopup(false, event);
        // Nothing is left to type: the on-screen keyboard can go.
        if (this.isMobileView) this.blur();
      }

      // ---------------------------------------------------------------- typing

      getSearchPause(text: string): number {
        return text ? SEARCH_PAUSE : 0;
      }

      onTextChange(typed: unknown, event?: unknown): void {
        // Null comes from the clear icon, which reports itself.
        if (typeof typed !== 'string') return;
        this.setState({ typedText: typed });
        this.getMenu()?.forgetFocus();
        if (this.isMobileView && !this.isResponsive())
          this.value(typed.trim(), { userInitiated: true, event });
        this._pendingSearch = typed.trim();
        this.delay(this._search, this.getSearchPause(this._pendingSearch), 'search');
      }

      _search(): void {
        const text = this._pendingSearch ?? '';
        const { id } = this.getRecord() ?? {};
        this._cancelSearch();
        // A choice that can't be read any more must not go on counting, such as in a filter.
        if (id !== undefined && id !== ALL_ID && text !== this.getRecordName(this.getRecord()))
          this.value(null, { userInitiated: true });
        this._showMatches(text);
        this.clearError();
        this.callProvidedCallback('onTextChange', [text, true]);
      }

      _showMatches(searchTerm: string): void {
        this.setState({ searchTerm });
        this.refreshDataSource();
        if (this.isFlagFocussed() && !this.state.popupVisible) this.togglePopup(true);
      }

      _cancelSearch(): void {
        this._pendingSearch = undefined;
        this.clearDelay('search');
      }

      onTextClear(event?: unknown): void {
        this.setRecord(null, { userInitiated: true, event });
        this._showMatches('');
        this.callProvidedCallback('onTextChange', ['', true]);
        this.callProvidedCallback('onClearIconPress', [event]);
      }

      // ---------------------------------------------------------------- opening and closing

      override togglePopup(open = !this.state.popupVisible, event?: unknown): void {
        if (this.props.forcePopupVisible) return;
        // Every opening starts from a fresh first page: the rows of the last one must not show meanwhile.
        if (open && !this.state.popupVisible) this.setStatePassive({ isLoading: true });
        super.togglePopup(open, event);
      }

      /** False: the focus is this field's, and the input is told of it by its flag. */
      onTextFocus(event?: unknown): false {
        this.clearDelay('hide');
        this.defaultOnFocusHandler(event);
        if (!this.isMobilePlatform) this.getFieldReference()?.select();
        this.togglePopup(true, event);
        return false;
      }

      /** After a choice the input keeps the focus, so no focus event would open the list again. */
      _onInputClick(event: unknown): void {
        if (!this.state.popupVisible && !this.isLocked()) this.onTextFocus(event);
      }

      onTextBlur(event?: unknown): void {
        if (this.props.hidePopupOnBlur) this.delay(this.onLeft, HIDE_DELAY, 'hide');
        this.defaultOnBlurHandler(event);
      }

      /** The input has lost the focus, and the list is to go with it. */
      onLeft(): void {
        this.togglePopup(false);
      }

      override onIconPress(event?: unknown): unknown {
        if (this.state.popupVisible) return this.blur();
        this.togglePopup(true, event);
        return this.focus();
      }

      // ---------------------------------------------------------------- keys

      /** The menu gets the arrows and Escape, and only while the input has the focus. */
      onHandlePopupMenuKeyDown(event: unknown): boolean {
        const { key } = getNativeEvent<KeyboardEvent>(event);
        if (!this.isFlagFocussed()) return false;
        if (key === 'Tab') this._takeLedRecord(event);
        return key === 'ArrowDown' || key === 'ArrowUp' || (key === 'Escape' && this.state.popupVisible);
      }

      /** Tab takes whom the arrows have led to, and the browser moves on. */
      _takeLedRecord(event: unknown): void {
        const { records, isLoading } = this.state;
        const record = records[this.getMenu()?.getFocussedIndex() ?? -1];
        const isSettled = this._pendingSearch === undefined && !isLoading;
        if (isSettled && record && record.id !== this.getRecord()?.id) this.chooseRecord(event, record);
      }

      /** The menu listens to no keys on a phone, where one may be plugged in all the same. */
      override onPopupKeyDown(event: unknown): undefined {
        this.getMenu()?.onKeyDown(event);
      }

      /** Enter. The rows of an earlier text must never be chosen by it. */
      onTextSubmit(text: unknown, event?: unknown): false {
        preventEventDefault(event);
        const menu = this.getMenu();
        const { records, isLoading } = this.state;
        // The first row is a match only after a search, or as long as no person is chosen.
        const takesFirst = !this.isMobileView && (this.state.typedText !== null || !this.getRecord());
        const record = menu && records[menu.getFocussedIndex(takesFirst ? 0 : -1)];
        if (this._pendingSearch !== undefined) this._search();
        else if (menu && (isLoading || menu.hasLostFocus())) return false;
        else if (record) this.chooseRecord(event, record);
        else {
          this.togglePopup(false, event);
          this.onSubmitEditing(text, event);
        }
        return false;
      }

      // ---------------------------------------------------------------- drawing

      /** A row's content; a text gets the look of the list. */
      renderRecord(record: PickedRecord, _index: number, _selected: boolean): ReactNode {
        return this.getRecordName(record);
      }

      renderItem({ record }: MenuItem, index: number, selected: boolean): ReactNode {
        const content = this.renderRecord(record as PickedRecord, index, selected);
        return (
          <View style={this.style('itemContent', index > 0 && 'itemLine')}>
            {typeof content === 'string' ? (
              <AdvancedText style={this.style('itemText')}>{content}</AdvancedText>
            ) : (
              content
            )}
          </View>
        );
      }

      renderEmptyMessage(): ReactNode {
        const message = this.props.emptyMessage ?? this.langTerm('no_items_found');
        if (typeof message === 'function') return message.call(this);
        return <AdvancedText style={this.style('emptyMessage')}>{message}</AdvancedText>;
      }

      renderLoadingSpinner(): ReactNode {
        const { renderLoadingSpinner, loadingSpinnerStyle } = this.props;
        if (renderLoadingSpinner) return renderLoadingSpinner({});
        return (
          <LoadingSpinner size="large" containerStyle={this.style('loadingSpinner', loadingSpinnerStyle)} />
        );
      }

      getMenuProps(): PopupMenuProps & { testID?: string } {
        const { props } = this;
        const { records, isLoading } = this.state;
        const isInline = this.isInline();
        const width = Math.max(
          this.getFaceWidth(),
          props.minimumPopupWidth ?? this.styleProp('MIN_MENU_WIDTH', 0),
        );
        return {
          items: this.memoize(toMenuItems, records),
          selectedIndex: records.findIndex(({ id }) => id === this.getRecord()?.id),
          onItemClick: (event, { record }) => this.chooseRecord(event, record as PickedRecord),
          // Whether a choice closes the list is for `chooseRecord` to say.
          onClose: (event, item) => item || this.togglePopup(false, event),
          onHandleKeyDown: this.onHandlePopupMenuKeyDown,
          onDataSourceLoadItems: this.loadRecords,
          renderItem: this.renderItem,
          renderEmptyMessage: this.renderEmptyMessage,
          renderDataSourceLoading: this.renderLoadingSpinner,
          shouldRenderLoadingSpinner: isLoading,
          // To a screen reader, a menu without items is broken.
          menuRole: !isLoading && records.length === 0 ? 'group' : 'menu',
          pageSize: props.pageSize,
          itemHeight: props.itemHeight,
          renderInline: isInline,
          ...(props.popupPosition && { anchorPosition: props.popupPosition }),
          containerStyle: this.style(
            'list',
            isInline && ['inlineList', props.popupContainerStyle, props.popupStyle],
          ),
          contentContainerStyle: props.contentContainerStyle,
          itemContainerStyle: this.style('item', props.popupItemContainerStyle),
          popupInternalContainerStyle: { width },
        };
      }

      renderPopup(): ReactNode {
        return this.renderMenu(this.getMenuProps());
      }

      getIcon(): ReactNode {
        const { showSearchIcon, icon } = this.props;
        if (showSearchIcon) return 'fal-fa-search';
        return this.isInline() || this.isLocked() ? undefined : (icon ?? this.getArrowProps().icon);
      }

      canClearText(): boolean {
        const { canClear, responsive } = this.props;
        return canClear ?? Boolean(responsive || (!this.isMobileView && this.getRecord()?.id !== ALL_ID));
      }

      override render(): ReactNode {
        const { props, state } = this;
        const hasOwnIcon = props.showSearchIcon || props.icon;
        return super.render(
          <>
            <TextField
              {...this.getFaceProps()}
              value={state.typedText ?? this.getRecordName(this.getRecord())}
              icon={this.getIcon()}
              iconStyle={props.iconStyle ?? (hasOwnIcon ? undefined : this.getArrowProps().iconStyle)}
              wrapperStyle={this.style(props.textFieldWrapperStyle)}
              canClear={this.canClearText()}
              autoCorrect={false}
              autoFill={false}
              lowerDisabledCaption
              onFocus={this.onTextFocus}
              onBlur={this.onTextBlur}
              onChange={this.onTextChange}
              onSubmitEditing={this.onTextSubmit}
              onClearIconPress={this.onTextClear}
              onIconPress={this.onIconPress}
            />
            {(state.popupVisible || props.forcePopupVisible) && this.renderPopup()}
          </>,
        );
      }
    },
  { parent: PopupField, mixins: [PickerSearch] },
);

const toMenuItems = (records: readonly PickedRecord[]): MenuItem[] =>
  records.map((record) => ({ id: record.id, record }));
