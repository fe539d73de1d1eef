/*
 * Draws a text field that looks for matches while the user types and offers them in a list. Each
 * keystroke stores the trimmed text as the value, cancels the search before it and plans a new one
 * after a pause; the matches land in the `options` state, which the drawing reads. A choice
 * replaces the value and cancels the search as well, so that late matches can't reopen the list.
 * The list is drawn inline in the mobile view and as a menu elsewhere.
 */
import type { FocusEvent, ReactNode } from 'react';
import {
  componentFactory,
  type ResolveContext,
  ScrollView,
  type StyleInput,
  type Values,
  View,
} from '@/framework';
import { formatVerbiageProp } from '@/language';
import { type FormatterMode, getComponentTestID, isPlainObject, newestOnly, noe } from '@/utils';
import { AdvancedText } from '../../advanced-text/advanced-text';
import { SettlingRows } from '../../list/settling-rows';
import { LoadingSpinner } from '../../loading-spinner/loading-spinner';
import { type MenuItem, toListEntries } from '../../popup-menu/menu-items';
import type { FieldOption, Options } from '../field/field-options';
import type { FieldProps, FormatOptions } from '../field/field-props';
import { PopupField } from '../popup-field/popup-field';
import { TextField } from '../text-field/text-field';
import { autoCompleteFieldStyles } from './auto-complete-field-styles';

/**
 * Null and undefined count as nothing found; `searchOptions` turns them into an empty list.
 */
type Matches = readonly unknown[] | null | undefined;

export interface AutoCompleteFieldProps {
  /** Gets the typed text, trimmed and in small letters. Without it the `options` are filtered. */
  fetchOptions?(text: string): Matches | Promise<Matches>;
  /** Whether one of the `options` fits the text; by default its caption has to contain it. */
  matcher?(option: FieldOption, text: string): unknown;
  /** The typed text is offered after the `options` that fit. */
  manualOption?: boolean;
  /**
   * Gets the text in the letters it was typed in, not in small ones. Where it answers null or
   * undefined, the typed text itself is offered.
   */
  manualOptionFormatter?(text: string): unknown;
  /** 0 searches before anything is typed. */
  minSearchLength?: number;
  /** Milliseconds from the last keystroke to the search. */
  gracePeriod?: number;
  /**
   * Limits the rows that are drawn, not the matches that are kept in the state.
   */
  maxOptions?: number;
  /** The list is open whenever there is text, whatever was found. */
  showLoadingPopUp?: boolean;
  /**
   * Each change of it is copied into the state, and between changes the field opens and closes the
   * list by itself.
   */
  popupVisible?: boolean;
  /**
   * Concerns the spinner inside the menu; the one on the face follows `isSearching`.
   */
  loading?: boolean;
  emptyMessage?: string | { term: string } | (() => ReactNode) | null;
  /** The floating list is exactly as wide as the field. */
  fixedPopupWidth?: boolean;
  rowContainerStyle?: StyleInput;
  renderRow?(option: FieldOption, key: string, selected: boolean): ReactNode;
  /**
   * Told of typing only, after the value is set, with the trimmed text; choosing a match doesn't
   * call it.
   */
  onTextChange?(text: string, userInitiated: boolean): unknown;
  onFormatTextFieldValue?(value: unknown, direction: FormatterMode, options: FormatOptions): unknown;
}

interface AutoCompleteFieldState {
  /** As it stands in the face, blanks at its ends included. */
  typedText: string;
  /**
   * Set when a search begins; only the newest search or `_dropSearch` resets it.
   */
  isSearching: boolean;
}

/**
 * Names the planned search. `delay` and `clearDelay` have to use the same name, or a keystroke
 * could not cancel the search planned before it.
 */
const SEARCH_DELAY = 'AutocompleteOnTextChange';

/** A value found by typing. Until a match is chosen, the value is the typed text. */
export const AutoCompleteField = componentFactory(
  'AutoCompleteField',
  ({ Parent }) =>
    class AutoCompleteField extends Parent<AutoCompleteFieldProps, AutoCompleteFieldState> {
      static override styleSheet = autoCompleteFieldStyles;
      static override defaultProps: object = {
        // The option itself is the value unless the owner names another `valueField`.
        valueField: (option: unknown) => option,
        minSearchLength: 4,
        gracePeriod: 250,
        maxOptions: 55,
        emptyMessage: { term: 'no_items_found' },
      };

      /**
       * Each call makes the functions answered by earlier calls tell false, which is how an
       * overtaken search notices that it is out of date.
       */
      readonly _askAnew = newestOnly();
      /** The text that shows was searched for. */
      _isSearched = false;

      override resolveState(context: ResolveContext<FieldProps>): Values {
        return this.own(super.resolveState(context), this.getState({ typedText: '', isSearching: false }));
      }

      override formatPropValue(name: string, value: unknown): unknown {
        // A function is kept as it is, because `renderEmptyMessage` calls it when drawing. Other
        // messages are turned into text here, since that method draws nothing but a string.
        const isMessage = name === 'emptyMessage' && typeof value !== 'function';
        return isMessage ? formatVerbiageProp(value) : super.formatPropValue(name, value);
      }

      override componentMounted() {
        super.componentMounted();
        // Fetches the first offers ahead of time, so that `onTextFocus` has something to open. The
        // list stays closed when they arrive unless the field has the focus by then.
        if (this.props.minSearchLength === 0) void this.searchOptions('');
      }

      onPropUpdated_options() {
        this.setStatePassive({ options: this._getGivenOptions() });
      }

      onPropUpdated_popupVisible(popupVisible: boolean | undefined) {
        // Sets the state directly, so `shouldShowPopup` has no say when the owner decides.
        // Undefined closes the list.
        this.setStatePassive({ popupVisible: Boolean(popupVisible) });
      }

      override hasTypedFace() {
        return true;
      }

      /** A subclass may refuse to open or close the list. */
      shouldShowPopup(_open: boolean): boolean {
        return true;
      }

      override togglePopup(open = !this.state.popupVisible, event?: unknown): void {
        // Typing, focus, blur and finished searches all open or close the list through here, so a
        // refusal by a subclass holds for each of them.
        if (this.shouldShowPopup(open)) super.togglePopup(open, event);
      }

      // ---------------------------------------------------------------- searching

      _getGivenOptions(): Options {
        const { options } = this.props;
        return (typeof options === 'function' ? options.call(this) : options) ?? [];
      }

      /** Rows can read every member of a record. */
      override getFormattedOption(option: unknown, key: string | number, options: Options) {
        const formatted = super.getFormattedOption(option, key, options);
        // The formatted members come last and win over members of the same name in the record. An
        // option that formats to nothing stays nothing, which leaves it out of the matches.
        return formatted && isPlainObject(option) ? { ...option, ...formatted } : formatted;
      }

      /**
       * Matching uses small letters, while the manual option keeps the typed ones. With the
       * captions Mango and Lime, typing "Ma" matches on "ma" and gives Mango, followed by "Ma" if
       * `manualOption` is set. Without the owner's `fetchOptions`, empty text gives no matches and
       * no manual option either.
       */
      fetchOptions(typed: string): Matches | Promise<Matches> {
        const { fetchOptions, matcher = captionContains, manualOption, manualOptionFormatter } = this.props;
        const text = typed.toLowerCase();
        if (fetchOptions) return fetchOptions.call(this, text);
        if (!text) return [];
        const options = this._getGivenOptions();
        const matches = Object.entries(options).flatMap(([key, option]) => {
          const formatted = this.getFormattedOption(option, key, options);
          return formatted && matcher(formatted, text) ? [option] : [];
        });
        return manualOption ? [...matches, manualOptionFormatter?.(typed) ?? typed] : matches;
      }

      /** The answered function tells whether the search is still the newest. */
      beginSearch(): () => boolean {
        // This is a plain member and not state, so it is set before the `setState` that leads to a
        // redraw; `renderOptions` reads it to decide whether the empty message may show.
        this._isSearched = true;
        this.setState({ isSearching: true });
        return this._askAnew();
      }

      async searchOptions(text: string): Promise<void> {
        const isNewest = this.beginSearch();
        let options: Matches;
        try {
          // The await stands inside the try, so a rejected promise is caught like a direct throw.
          // `options` then stays undefined, which ends as an empty list.
          options = await this.fetchOptions(text);
        } catch {
          // Suggestions only help: without them the typed text is the value.
        }
        // An overtaken search must leave the state alone, `isSearching` included: that now belongs
        // to the newer search or was already reset by `_dropSearch`.
        if (!isNewest()) return;
        this.setState({ options: options || [], isSearching: false });
        // With `showLoadingPopUp` and some text, `onTextChange` has already opened the list and it
        // stays open. Otherwise it opens only for a non-empty result, and only while the field has
        // the focus, so slow matches don't pop up after the user has left.
        if (!text || !this.props.showLoadingPopUp) this.togglePopup(!noe(options) && this.isFlagFocussed());
      }

      /** Ignores the matches of an earlier text that are still on their way. */
      _dropSearch() {
        // Stops a search that is still waiting for its delay; the next line outdates one that is
        // already running. Both are needed, as a search can be in either stage.
        this.clearDelay(SEARCH_DELAY);
        this._askAnew();
        this._isSearched = false;
        this.setState({ isSearching: false });
      }

      // ---------------------------------------------------------------- typing and choosing

      onTextChange(typed: unknown, event?: unknown): void {
        const typedText = String(typed ?? '');
        const text = typedText.trim();
        // Has to come before the new search is planned below, because it clears the delay of the
        // same name.
        this._dropSearch();
        this.setState({ typedText });
        if (!text || this.props.showLoadingPopUp) this.togglePopup(Boolean(text), event);
        this.clearError();
        this.value(text, { event });
        this.callProvidedCallback('onTextChange', [text, true]);
        // With a `gracePeriod` of 250, keystrokes at 0 and 100 ms lead to one search, at 350 ms.
        // Emptied text is searched for too, which replaces the old matches.
        this.delay(() => this.searchOptions(text), this.props.gracePeriod, SEARCH_DELAY);
      }

      override onChange(value: unknown, event?: unknown): void {
        this.togglePopup(false, event);
        super.onChange(value, event);
      }

      onSelectItem(event: unknown, item: MenuItem | FieldOption): void {
        // Comes before the new value, so that matches for the half-typed text can't arrive
        // afterwards and open the list again.
        this._dropSearch();
        this.value(item.value, { userInitiated: true, event });
        // Nothing is left to type: the on-screen keyboard can go.
        if (this.isMobileView) this.blur();
      }

      /** False: the focus is this field's, and the face is told of it by its flag. */
      onTextFocus(event?: unknown): false {
        this.defaultOnFocusHandler(event);
        // Offers without any text exist only where the search needs none; otherwise the list opens
        // on focus only if the face shows text.
        const hasOffers = this.props.minSearchLength === 0 && !noe(this.getOptions());
        // Focus that returns from the list itself doesn't open it again.
        const isBack = this.isInPopup((event as FocusEvent | undefined)?.relatedTarget);
        if (!isBack && (hasOffers || this._getFaceText())) this.togglePopup(true, event);
        return false;
      }

      onTextBlur(event?: unknown): void {
        // Where the focus went to another control, the list closes when that one's press is over.
        if (!(event as FocusEvent | undefined)?.relatedTarget) this.togglePopup(false, event);
        this.defaultOnBlurHandler(event);
      }

      onSubmitEditingEvent(text: unknown, event?: unknown): false {
        // Keeps a planned or running search from opening the list after the text was submitted.
        this._dropSearch();
        this.onSubmitEditing(text, event);
        this.blur();
        return false;
      }

      // ---------------------------------------------------------------- drawing

      formatTextFieldValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        const format = this.props.onFormatTextFieldValue;
        return format ? format(value, direction, options) : value;
      }

      /**
       * The value holds trimmed text, so showing it alone would swallow a blank while the user
       * types. With "New " typed and the caption "New", the face keeps "New "; once "New York" is
       * chosen the two differ and the caption shows.
       */
      _getFaceText(): string {
        const { value, typedText } = this.state;
        const shown = noe(value) ? '' : this.getSelectedOptionCaption(value);
        const caption = String((isPlainObject(shown) ? this.getOptionCaption(shown) : shown) ?? '');
        return caption === typedText.trim() ? typedText : caption;
      }

      renderLoadingSpinner(): ReactNode {
        return <LoadingSpinner size="large" containerStyle={this.style('loadingSpinner')} />;
      }

      renderWaitingSpinner(): ReactNode {
        return <LoadingSpinner size="tiny" containerStyle={this.style('spinnerContainer')} />;
      }

      renderEmptyMessage(): ReactNode {
        const { emptyMessage } = this.props;
        if (typeof emptyMessage === 'function') return emptyMessage.call(this);
        if (typeof emptyMessage !== 'string' || !emptyMessage) return null;
        return (
          <View style={this.style('emptyMessageContainer')}>
            <AdvancedText style={this.style('emptyMessage')}>{emptyMessage}</AdvancedText>
          </View>
        );
      }

      renderRow({ caption, extendedDescription }: FieldOption, _key: string, _selected: boolean): ReactNode {
        if (!extendedDescription) return caption;
        return (
          <View style={this.style('optionsContainer')}>
            <AdvancedText style={this.style('optionText', 'optionHeader')}>{caption}</AdvancedText>
            <AdvancedText style={this.style('optionText')}>{extendedDescription}</AdvancedText>
          </View>
        );
      }

      _renderInlineRow(option: FieldOption, key: string, selected: boolean): ReactNode {
        // Draws a row of the mobile list. The owner's `renderRow` takes precedence over the
        // method, and either is called with the field as `this`.
        return this.renderOptionRow({
          key,
          selected,
          content: (this.props.renderRow ?? this.renderRow).call(this, option, key, selected),
          onPress: (event) => this.onSelectItem(event, option),
          testID: getComponentTestID('option', { caption: option.caption }),
          style: this.props.rowContainerStyle,
        });
      }

      /**
       * The arguments aren't read in the body; they are there for `memoize`, which is handed the
       * options and the value that the items depend on.
       */
      _buildMenuItems(_options: Options, _value: unknown): MenuItem[] {
        return this.iterateOptions(
          ({ caption, value, extendedDescription }, _key, selected): MenuItem => ({
            caption,
            value,
            extendedDescription,
            selected,
          }),
          this.props.maxOptions,
        ).filter((item) => item !== null);
      }

      renderOptions(): ReactNode {
        const { maxOptions, loading, showLoadingPopUp, fixedPopupWidth } = this.props;
        const options = this.getOptions();
        // Worked out before the views part, since the mobile list passes the items to
        // `SettlingRows` and the menu draws them.
        const items = this.memoize(this._buildMenuItems, options, this.state.value);
        if (this.isMobileView) {
          if (noe(options)) return null;
          return this.renderInlinePopup(
            <ScrollView
              role={'listbox' as 'list'}
              aria-label={this.getLabel()}
              style={this.style('optionsWrapper')}
            >
              <SettlingRows entries={this.memoize(toListEntries, items)} />
              {this.iterateOptions(this._renderInlineRow, maxOptions)}
            </ScrollView>,
          );
        }
        // The empty message is for a text that was searched for, not for a stored one.
        if (noe(options) && !this._isSearched && !showLoadingPopUp && !loading) return null;
        return this.renderMenu({
          items,
          // Enter and Tab choose only what the arrows have led to.
          passive: true,
          onItemClick: this.onSelectItem,
          popupInternalContainerStyle: fixedPopupWidth && { width: this.getFaceWidth() },
          shouldRenderLoadingSpinner: loading,
          renderDataSourceLoading: this.renderLoadingSpinner,
          renderEmptyMessage: this.renderEmptyMessage,
        });
      }

      override render(): ReactNode {
        return super.render(
          <>
            <TextField
              {...this.getFaceProps()}
              ref={this.captureReference<TextField>('textField')}
              value={this._getFaceText()}
              autoCorrect={false}
              autoCapitalize="none"
              autoFill={false}
              onFormatValue={this.formatTextFieldValue}
              onFocus={this.onTextFocus}
              onBlur={this.onTextBlur}
              onSubmitEditing={this.onSubmitEditingEvent}
              onChange={this.onTextChange}
              onIconPress={this.props.onIconPress}
              onClearIconPress={this.onClearIconPress}
            />
            {this.state.isSearching && this.renderWaitingSpinner()}
            {this.state.popupVisible && this.renderOptions()}
          </>,
        );
      }
    },
  { parent: PopupField },
);
export type AutoCompleteField = InstanceType<typeof AutoCompleteField>;

/**
 * Expects the text in small letters already, as `fetchOptions` passes it. Being a constant below
 * the class, it can be used there only because the default is read when a search runs, after the
 * module has loaded.
 */
const captionContains = ({ caption }: FieldOption, text: string) =>
  String(caption ?? '')
    .toLowerCase()
    .includes(text);
