/*
 * Lets a user put together a visit's list of codes of one kind: the search adds to it, tapping a
 * row highlights it for removal, and a star marks a favorite. The working list lives in the state
 * and is mirrored into the view object that the parent passes in. Saving sends the whole list
 * through the draft, then its count to the visit's statistics, and ends in onClose or, if refused,
 * onRefused. Favorites don't wait for that and go to the API at each tap.
 */
import type { ReactNode } from 'react';
import type { ChartCode } from '@/api';
import { AdvancedText, Button, IconButton, NavigationButtons } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  ScrollView,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import type { ID, Visit } from '@/store';
import { codesEdit, toShownAnswer } from '../../document/chart-document';
import type { ChartDraft } from '../../document/chart-draft';
import type { CodesView } from '../../document/chart-views';
import { ChartCodesAutocomplete } from '../chart-codes-autocomplete/chart-codes-autocomplete';
import type { CodeKind } from '../code-kinds';
import { chartCodesFragmentStyles } from './chart-codes-fragment-styles';

interface ChartCodesFragmentProps {
  /** Keeps the codes as they are picked. */
  view: CodesView;
  /**
   * Names the list that a save replaces, and stands in for the kind of a code that has none.
   */
  mode: CodeKind;
  visit: Visit;
  draft: ChartDraft;
  /** After a save, or on cancel. */
  onClose?: Handler;
  /** A colleague has changed the codes. */
  onRefused?: Handler;
  /** A code was chosen in the search field. */
  onSelection?: Handler;
}

interface ChartCodesFragmentState {
  practiceID: ID;
  currentCodes: readonly ChartCode[];
  /** Highlighted, to be removed. */
  selectedCodes: readonly string[];
  currentFavorites: readonly string[];
}

/**
 * Returns a new list and leaves the given one alone: with A and B listed, A gives B, and C gives
 * A, B, C.
 */
const toggle = (list: readonly string[], code: string) =>
  list.includes(code) ? list.filter((other) => other !== code) : [...list, code];

/** Edits the diagnosis or the procedure codes of a visit. Nothing is stored before "Save". */
export const ChartCodesFragment = componentFactory(
  'ChartCodesFragment',
  ({ Parent }) =>
    class ChartCodesFragment extends Parent<ChartCodesFragmentProps, ChartCodesFragmentState> {
      static override styleSheet = chartCodesFragmentStyles;

      /**
       * The list starts from the view's codes, so picks mirrored there earlier are taken up again,
       * while highlights and favorites start empty. The practice is read from the store's state
       * whenever this runs.
       */
      override resolveState(context: ResolveContext<ChartCodesFragmentProps>): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({
            currentCodes: context.props.view.codes,
            selectedCodes: [],
            currentFavorites: [],
          }),
          practiceID: context.selectors.getCurrentPracticeID(context.state)!,
        });
      }

      override componentMounted() {
        super.componentMounted();
        void this.loadFavorites();
      }

      /**
       * Mirrors each later change of the list into the view, in place. The first call is skipped
       * because the list has just come from there.
       */
      onStateUpdated_currentCodes(codes: readonly ChartCode[], _previous: unknown, initial: boolean) {
        if (!initial) this.props.view.codes = codes;
      }

      async loadFavorites(): Promise<void> {
        const request = this.rarezeAPI('chartCodesFavorites', {
          kind: this.props.mode,
          practiceID: this.state.practiceID,
        });
        // Without them every star is an outline, and the codes can be edited all the same.
        const found = await request.catch(() => undefined);
        this.setState({ currentFavorites: found?.data.map(({ code }) => code) ?? [] });
      }

      /**
       * Announces the choice even when the code is already listed, but adds it just once, at the
       * top: choosing C with A and B listed gives C, A, B, and choosing B then changes nothing.
       */
      onAutocompleteItemSelected({ item }: { item: ChartCode }): void {
        const { currentCodes } = this.state;
        this.callProvidedCallback('onSelection');
        if (!currentCodes.some(({ code }) => code === item.code))
          this.setState({ currentCodes: [item, ...currentCodes] });
      }

      toggleCodeSelection(code: string): void {
        this.setState({ selectedCodes: toggle(this.state.selectedCodes, code) });
      }

      removeSelectedCodes(): void {
        const { currentCodes, selectedCodes } = this.state;
        this.setState({
          currentCodes: currentCodes.filter(({ code }) => !selectedCodes.includes(code)),
          selectedCodes: [],
        });
      }

      /**
       * Changes the star only after the API has accepted the change, so a failure needs no
       * undoing. A code's own kind goes before the mode, which serves for codes that have none.
       */
      async toggleCodeFavorite({ code, kind }: ChartCode): Promise<void> {
        const { currentFavorites, practiceID } = this.state;
        const isFavorite = currentFavorites.includes(code);
        try {
          await this.rarezeAPI(isFavorite ? 'chartCodesRemoveFavorites' : 'chartCodesAddFavorites', {
            code,
            kind: kind ?? this.props.mode,
            practiceID,
          });
        } catch {
          // The star stays as it was.
          return;
        }
        // Read again from the state, since other stars may have changed during the wait. Taking
        // the code out before adding it keeps it single: if two quick taps both send an addition
        // of B, the second turns A, B into A, B and not A, B, B.
        const others = this.state.currentFavorites.filter((other) => other !== code);
        this.setState({ currentFavorites: isFavorite ? others : [...others, code] });
      }

      /**
       * When the parent hands in another view, its codes replace the working list; the first call
       * is skipped since resolveState has already read them.
       */
      onPropUpdated_view({ codes }: CodesView, _previous: unknown, initial: boolean) {
        if (!initial) this.setStatePassive({ currentCodes: codes });
      }

      /**
       * Turns the outcome into a callback: true closes, false reports the refusal. An error calls
       * neither, so the picked codes stay in the state and in the view.
       */
      async saveChartCodesTemplate(): Promise<void> {
        try {
          const isSaved = await this.waitOn('data', this.saveChartCodes);
          this.callProvidedCallback(isSaved ? 'onClose' : 'onRefused');
        } catch (error) {
          console.error('The codes could not be saved:', error);
        }
      }

      /** False: a colleague has changed them. */
      async saveChartCodes(): Promise<boolean> {
        const { mode, view, visit, draft } = this.props;
        const { currentCodes } = this.state;
        // The edit takes the place of the whole stored list of this mode. It is overtaken if that
        // list, or the chart's signature, differs from every version in view.basis: when the basis
        // knows only code A, a stored list of A and B gets the save refused.
        if ((await draft.save(codesEdit(view.basis, mode, currentCodes))) === 'refused') return false;
        // Codes of the other kind are left out of the count: with mode icd, three codes of kind
        // icd, none and cpt count as 2.
        const count = currentCodes.filter(({ kind }) => (kind ?? mode) === mode).length;
        // Sent after the codes, so that a refused list isn't counted. The property is icdCodes or
        // cptCodes, by mode.
        await this.rarezeAPI('saveVisitStats', { visitID: visit.id, [`${mode}Codes`]: count });
        return true;
      }

      onCancelChartCodes(): void {
        this.callProvidedCallback('onClose');
      }

      // ---------------------------------------------------------------- drawing

      _getEventID(name: string): string {
        return name + this.props.mode.toUpperCase();
      }

      /**
       * Handed to map as a bare method, as the handlers in render are, so it relies on the
       * framework's Parent class to bind this.
       */
      renderCode(item: ChartCode): ReactNode {
        const { code, description } = item;
        const isSelected = this.state.selectedCodes.includes(code);
        const isFavorite = this.state.currentFavorites.includes(code);
        const color = this.styleProp<string>(isFavorite ? 'STAR_COLOR' : 'OUTLINE_COLOR');
        return (
          <View key={code} style={this.style('row', isSelected && 'highlighted')}>
            <TouchableOpacity
              role="checkbox"
              aria-checked={isSelected}
              testID={`code${code}`}
              style={this.style('rowTexts')}
              onPress={() => this.toggleCodeSelection(code)}
            >
              <AdvancedText style={this.style('bold')}>{code}</AdvancedText>
              <AdvancedText style={this.style('text')}>{description}</AdvancedText>
            </TouchableOpacity>
            <IconButton
              icon={isFavorite ? 'fas-fa-star' : 'fal-fa-star'}
              size={this.styleProp<number>('ICON_SIZE')}
              style={this.style('iconButton')}
              activeColor={color}
              inactiveColor={color}
              accessibilityLabel={`${this.langTerm(isFavorite ? 'remove_from_favorites' : 'add_to_favorites')}: ${code}`}
              eventID={this._getEventID(isFavorite ? 'unmarkFavorite' : 'markFavorite')}
              onPress={() => this.toggleCodeFavorite(item)}
            />
          </View>
        );
      }

      renderList(): ReactNode {
        const { currentCodes } = this.state;
        if (currentCodes.length > 0)
          return <ScrollView style={this.style('list')}>{currentCodes.map(this.renderCode)}</ScrollView>;
        return (
          <View style={this.style('list', 'emptyList')}>
            <AdvancedText style={this.style('text')}>{this.langTerm('selected_codes_here')}</AdvancedText>
          </View>
        );
      }

      /**
       * Takes the chart's entry named history from the draft's document, with the brackets of
       * template texts decoded. Without such an entry the heading stands over an empty text.
       */
      renderHistory(): ReactNode {
        const history = this.props.draft.document?.chart?.find((entry) => entry?.name === 'history');
        return (
          <View style={this.style('history')}>
            <AdvancedText style={this.style('bold')}>
              {this.langTerm('history_of_present_illness')}
            </AdvancedText>
            <AdvancedText style={this.style('text')}>{toShownAnswer(history)?.value}</AdvancedText>
          </View>
        );
      }

      override render(): ReactNode {
        const { mode } = this.props;
        // Without a highlighted code the trash button is disabled and takes the inactive color.
        const hasSelection = this.state.selectedCodes.length > 0;
        return (
          <View className={this.getRootClassName()}>
            <ChartCodesAutocomplete
              mode={mode}
              field="icdCodes"
              testID="chartCodesSearch"
              caption={this.langTerm('search')}
              emptyMessage={this.langTerm('no_matches_found')}
              iconEventID={this._getEventID('chartCodesAutocompleteFavorites')}
              onSelectItem={this.onAutocompleteItemSelected}
            />
            <View style={this.style('titleRow')}>
              <AdvancedText style={this.style('bold')}>{this.langTerm('codes')}</AdvancedText>
              <IconButton
                icon="fal-fa-trash-alt"
                size={this.styleProp<number>('ICON_SIZE')}
                style={this.style('iconButton')}
                disabled={!hasSelection}
                inactiveColor={hasSelection ? undefined : this.styleProp<string>('INACTIVE_COLOR')}
                accessibilityLabel={this.langTerm('remove')}
                testID="removeSelectedCodes"
                eventID={this._getEventID('chartCodesRemoveSelected')}
                onPress={this.removeSelectedCodes}
              />
            </View>
            {this.renderList()}
            {mode === 'icd' && this.renderHistory()}
            <NavigationButtons vertical>
              <Button
                actionable
                testID="saveChartCodes"
                eventID={this._getEventID('saveChartCode')}
                caption={this.langTerm('save')}
                onPress={this.saveChartCodesTemplate}
              />
              <Button
                type="link"
                testID="cancelChartCodes"
                eventID={this._getEventID('cancelChartCode')}
                caption={this.langTerm('cancel')}
                onPress={this.onCancelChartCodes}
              />
            </NavigationButtons>
          </View>
        );
      }
    },
);
