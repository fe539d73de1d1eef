/*
 * Finds codes by text or lists the favourites, and hands the chosen one to `onSelectItem`. Both
 * ways go through `_find`, which opens the popup, waits and ignores an answer that a newer request
 * has overtaken. They share `codes` in the state, and `showFavorites` says which of them is
 * showing, so the list is emptied on going from one to the other. The parent field supplies the
 * input, the popup and the tracking of searches.
 */
import type { ReactNode } from 'react';
import type { ChartCode } from '@/api';
import { AdvancedText, AutoCompleteField, Icon, type MenuItem } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  ScrollView,
  type Values,
  View,
} from '@/framework';
import type { ID } from '@/store';
import type { CodeKind } from '../code-kinds';
import { chartCodesAutocompleteStyles } from './chart-codes-autocomplete-styles';

interface ChartCodesAutocompleteProps {
  mode: CodeKind;
  onSelectItem?: Handler<{ item: ChartCode }>;
}

interface ChartCodesAutocompleteState {
  practiceID: ID;
  codes: readonly ChartCode[];
  /** How many the service has found; it sends only the first. */
  totalOptions: number;
  showFavorites: boolean;
}

/**
 * `_find` turns a failed request into undefined, which differs from an answer whose `data` is
 * empty.
 */
type Found = { data: ChartCode[]; meta: { total: number } } | undefined;

/** The most codes that one answer has, and that can be favourites. */
const LIMIT = 20;

const toMenuItems = (codes: readonly ChartCode[]): MenuItem[] =>
  codes.map((code) => ({
    caption: code.code,
    extendedDescription: code.description,
    value: code,
    testID: `option${code.code}`,
  }));

/** Finds a diagnosis or procedure code, by typing or among the provider's favourites. It empties itself after each. */
export const ChartCodesAutocomplete = componentFactory(
  'ChartCodesAutocomplete',
  ({ Parent }) =>
    class ChartCodesAutocomplete extends Parent<ChartCodesAutocompleteProps, ChartCodesAutocompleteState> {
      static override styleSheet = chartCodesAutocompleteStyles;
      static override defaultProps: object = {
        minSearchLength: 2,
        gracePeriod: 450,
        fixedPopupWidth: true,
        canClear: true,
      };

      /**
       * Set after the inherited props, so the favourites take the icon even if another
       * `onIconPress` was passed.
       */
      override resolveProps(...args: Parameters<InstanceType<typeof Parent>['resolveProps']>): this['props'] {
        return { ...super.resolveProps(...args), onIconPress: this.renderFavorites };
      }

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({ codes: [], totalOptions: 0, showFavorites: false }),
          practiceID: context.selectors.getCurrentPracticeID(context.state)!,
        });
      }

      /**
       * Closing by this method also leaves the favourites, so the popup doesn't open with them
       * again. Without an argument it switches between open and closed.
       */
      override togglePopup(open = !this.state.popupVisible, event?: unknown): void {
        if (!open) this._leaveFavorites();
        super.togglePopup(open, event);
      }

      // ---------------------------------------------------------------- finding

      /** Only the answer to the last request shows. After a failure no list says that there are no such codes. */
      async _find(request: Promise<Found>): Promise<void> {
        // Has to run before the wait: a later call to `_find` begins a search of its own, and
        // `isNewest` of this one then answers false.
        const isNewest = this.beginSearch();
        // Opened before the answer is there, so that the list can show its spinner.
        this.togglePopup(true);
        const found = await this.attempt('findCodes', () => request).catch(() => undefined);
        // An overtaken request leaves the state alone, `isSearching` included, as the newer one
        // may still be waiting.
        if (!isNewest()) return;
        if (!found) this._dropSearch();
        this.setState({
          codes: found?.data ?? [],
          totalOptions: found?.meta.total ?? 0,
          isSearching: false,
        });
      }

      override async searchOptions(text: string): Promise<void> {
        const { mode: kind, minSearchLength = 0 } = this.props;
        // The limit itself is too short: with the default of 2, 'mi' sends nothing and 'mig' is
        // searched.
        if (text.length <= minSearchLength) return;
        await this._find(
          this.rarezeAPI('chartCodeSearch', {
            query: text.toLowerCase(),
            kind,
            practiceID: this.state.practiceID,
          }),
        );
      }

      override onTextChange(typed: unknown, event?: unknown): void {
        // The favourites go before the parent handles the text. In the other order,
        // `_leaveFavorites` could drop the search that this typing begins.
        if (this.state.showFavorites) this.togglePopup(false, event);
        super.onTextChange(typed, event);
      }

      _leaveFavorites(): void {
        // `togglePopup` calls this at each closing. Without this check, closing the popup after a
        // search by text would drop that search and its codes too.
        if (!this.state.showFavorites) return;
        this._dropSearch();
        this.setState({ showFavorites: false, codes: [] });
      }

      /** Shows the favourites in place of what was found, or puts them away. */
      async renderFavorites(): Promise<void> {
        // A second press just closes the popup, and `togglePopup` puts the favourites away.
        if (this.state.showFavorites) return this.togglePopup(false);
        // Ends the search by text, so that an answer still on its way can't appear among the
        // favourites.
        this._dropSearch();
        this.setState({ showFavorites: true, codes: [] });
        return this._find(
          this.rarezeAPI('chartCodesFavorites', { kind: this.props.mode, practiceID: this.state.practiceID }),
        );
      }

      override onSelectItem(event: unknown, { value }: MenuItem): void {
        // Compared by identity, which works because `toMenuItems` puts the code object itself into
        // `value`. An option that is no longer in the list gives -1 and no item, so after the
        // reset nothing is reported. It has to be looked up before `codes` is emptied below.
        const index = this.state.codes.indexOf(value as ChartCode);
        const item = this.state.codes[index];
        // The parent gets null in place of the code, so the field keeps no value and is ready for
        // the next search.
        super.onSelectItem(event, { value: null });
        this.setState({ typedText: '', codes: [] });
        if (!item) return;
        // `value` is the position in the list, counted from 0, and not the code.
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: 'chartCodeSelected',
          targetType: 'option',
          value: index,
        });
        this.callProvidedCallback('onSelectItem', { item });
      }

      // ---------------------------------------------------------------- drawing

      override getFaceProps() {
        return {
          ...super.getFaceProps(),
          icon: 'fak-fa-favorites-folder',
          iconLabel: this.langTerm('prescription_favorites'),
          iconStyle: this.style('favoritesIcon'),
          iconContainerStyle: this.style(
            'favoritesIconContainer',
            this.state.showFavorites && 'favoritesShown',
          ),
        };
      }

      /** The spinner is shown in the list. */
      override renderWaitingSpinner(): ReactNode {
        return null;
      }

      renderPopupHeader(): ReactNode {
        const { showFavorites, totalOptions: total } = this.state;
        // The favourites have a header at any total. For a search it appears from a total of 20,
        // in the mobile view from 21.
        if (!showFavorites && total < (this.isMobileView ? LIMIT + 1 : LIMIT)) return null;
        const lines = showFavorites
          ? [this.langTerm('save_up_to_favorites', { value: LIMIT })]
          : [
              this.langTerm('total_results_show', { limit: LIMIT, total }),
              this.langTerm('refine_your_search'),
            ];
        return (
          <View style={this.style('header')}>
            <AdvancedText style={this.style('headerText')}>{lines.join('\n')}</AdvancedText>
          </View>
        );
      }

      renderPopupItem({ caption, extendedDescription }: MenuItem): ReactNode {
        return (
          <View style={this.style('codeRow')}>
            <View style={this.style('codeTexts')}>
              <AdvancedText style={this.style('code')}>{caption}</AdvancedText>
              <AdvancedText style={this.style('codeDescription')}>{extendedDescription}</AdvancedText>
            </View>
            {this.state.showFavorites && <Icon icon="fas-fa-star" style={this.style('star')} />}
          </View>
        );
      }

      override renderOptions(): ReactNode {
        const { codes, isSearching } = this.state;
        const items = this.memoize(toMenuItems, codes);
        // Before a search there is nothing to say about an empty list, so no popup is drawn; after
        // one, it shows the empty message.
        if (items.length === 0 && !this._isSearched) return null;
        if (!this.isMobileView) {
          // During a search the menu gets no items, so a code from the previous answer can't be
          // picked while the spinner shows.
          return this.renderMenu({
            items: isSearching ? [] : items,
            passive: true,
            onItemClick: this.onSelectItem,
            popupInternalContainerStyle: this.props.fixedPopupWidth && { width: this.getFaceWidth() },
            shouldRenderLoadingSpinner: isSearching,
            renderDataSourceLoading: this.renderLoadingSpinner,
            renderEmptyMessage: this.renderEmptyMessage,
            renderHeader: this.renderPopupHeader,
            renderItem: this.renderPopupItem,
          });
        }
        // The mobile view draws the list in place. The spinner, empty message and header, which
        // `renderMenu` takes as options, are therefore put together here.
        if (isSearching) return this.renderInlinePopup(this.renderLoadingSpinner());
        return this.renderInlinePopup(
          <ScrollView
            role={'listbox' as 'list'}
            aria-label={this.getLabel()}
            style={this.style('optionsWrapper')}
          >
            {items.length === 0 && this.renderEmptyMessage()}
            {this.renderPopupHeader()}
            {items.map((item) =>
              this.renderOptionRow({
                key: String(item.caption),
                testID: item.testID,
                content: this.renderPopupItem(item),
                onPress: (event) => this.onSelectItem(event, item),
              }),
            )}
          </ScrollView>,
        );
      }
    },
  { parent: AutoCompleteField },
);
