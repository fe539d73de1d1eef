/*
 * Lets the user pick a new provider from a list that can be searched, sorted and filtered, beside
 * a filter panel on a desktop and in turn with it on a phone. The state set up on opening feeds
 * the list: a new sort order or filter goes into `setState`, the provider field is rendered with
 * it, and each load that gives an answer reports its count back. On Assign, the parent's handler
 * does the work, and `getAssignmentDetails` supplies the state to be recorded with it. Title and
 * buttons are drawn inside the list column, so they disappear with it while a phone shows the
 * filters.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  Button,
  ContainerView,
  Icon,
  IconButton,
  type LoadAnswer,
  type ModalButtonEntry,
  SelectBoxField,
} from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { langTerm } from '@/language';
import { getVisitPatientLocation, type User } from '@/store';
import { ProviderChoiceModal, type ReassignModalProps } from '../provider-choice';
import { ProviderFilterPanel, type ProviderFilters } from '../provider-filter-panel/provider-filter-panel';
import { reassignToProviderModalStyles } from './reassign-to-provider-modal-styles';

/**
 * The keys are the values of the sort field and the entries are what the provider list is asked
 * for, so an option needs the same key here and in `listSortOptions`. Both queue orders use one
 * column and differ in direction alone.
 */
const SORT_PARAMS = {
  shortest_queue: { sort_by: 'queue', direction: 'asc' },
  longest_queue: { sort_by: 'queue', direction: 'desc' },
  alphabetical: { sort_by: 'last_name', direction: 'asc' },
} as const;

/**
 * A function, so that the captions are looked up at rendering and not once when the module loads.
 */
const listSortOptions = () => [
  { value: 'shortest_queue', caption: langTerm('shortest_queue'), testID: 'shortestQueueSortTestID' },
  { value: 'longest_queue', caption: langTerm('longest_queue'), testID: 'longestQueueSortTestID' },
  {
    value: 'alphabetical',
    caption: langTerm('alphabetical', '{term} (A-Z)'),
    testID: 'alphabeticalSortTestID',
  },
];

interface ReassignState {
  /** On a phone the filters show in place of the list. */
  isFilterMode: boolean;
  /**
   * Typed by the keys above, so indexing `SORT_PARAMS` with it finds an entry.
   */
  sortBy: keyof typeof SORT_PARAMS;
  /** The patient's state is set by hand. */
  override: boolean;
  /**
   * Its `state` is the one searched in, and may differ from `stateCode`, which the parent keeps
   * for the visit.
   */
  filters: ProviderFilters;
  /**
   * Stays 0 until the first load has ended.
   */
  providerCount: number;
}

/** Chooses who takes a visit over, by name, queue, availability and the patient's state. */
export const ReassignToProviderModal = componentFactory(
  'ReassignToProviderModal',
  ({ Parent }) =>
    class ReassignToProviderModal extends Parent<object, ReassignState> {
      static override styleSheet = reassignToProviderModalStyles;
      static override defaultProps = { title: { term: 'choose_provider_to_reassign' } };

      override resolveState(context: ResolveContext<ReassignModalProps>): Values {
        const values = super.resolveState(context);
        // Later passes return the parent's values alone. Setting the initial ones again would undo
        // the sort order and filters that the user has chosen.
        if (!context.initial) return values;
        // The origin matters as well as the state: a location that a provider has set before opens
        // with the override on, so it is sent again without a tick.
        const { state, locationOrigin } = getVisitPatientLocation(context.props.visit);
        const initial: ReassignState = {
          isFilterMode: false,
          sortBy: 'alphabetical',
          override: locationOrigin === 'provider_override',
          filters: { availability: 'all', state },
          providerCount: 0,
        };
        return { ...values, ...initial };
      }

      /**
       * A state is sent if the override is on or the filter has moved away from the visit's own
       * state. With the visit in ME and the filter on ME, the result is null without the override
       * and 'ME' with it; a filter on TX gives 'TX' either way. If no state is chosen, the final
       * `|| null` gives null even with the override on.
       */
      override getAssignmentDetails() {
        const { filters, override, stateCode } = this.state;
        return { overriddenStateCode: ((override || filters.state !== stateCode) && filters.state) || null };
      }

      onSortByChange(sortBy: unknown) {
        // An emptied field is ignored, as the list needs one of the known orders.
        if (sortBy) this.setState({ sortBy: sortBy as ReassignState['sortBy'] });
      }

      /**
       * Takes the whole new set of filters, not a change to merge. The comparison must come before
       * `setState`, while the state still holds the former filters; a change of availability alone
       * keeps the chosen provider.
       */
      onFiltersUpdate(filters: ProviderFilters) {
        // The chosen provider may not be licensed in the new state.
        if (filters.state !== this.state.filters.state) this.clearSelectedUser();
        this.setState({ filters, isFilterMode: false });
      }

      onLoadEnd(answer: LoadAnswer | undefined) {
        // The total of the whole set is preferred, since the items may be only the part loaded so
        // far. A total of 0 counts as a total, and a load without an answer leaves the former
        // count.
        if (answer) this.setState({ providerCount: answer.totalInSet ?? answer.items.length });
      }

      /**
       * The heading stands in the list column instead, so a bar here would show the title twice.
       */
      override renderTitleBar(): ReactNode {
        return null;
      }

      /**
       * Cancel and Assign are rendered in `getContent`, below the list, and not in the modal's
       * button bar.
       */
      override getButtons(): readonly ModalButtonEntry[] {
        return [];
      }

      override renderProviderRow(row: { user?: User }): ReactNode {
        return super.renderProviderRow(row, true);
      }

      _renderSortRow(): ReactNode {
        // The count is shown on a desktop only, where 1 takes the singular and 0 the plural; a
        // phone has the button to the filters in its place.
        const { sortBy, providerCount } = this.state;
        return (
          <ContainerView style={this.style('sortRow')}>
            {!this.isMobileView && <Icon icon="fal-fa-sort-amount-down-alt" style={this.style('sortIcon')} />}
            <ContainerView style={this.style('sortField')}>
              <SelectBoxField
                field="sortBy"
                caption={this.langTerm('sort_by')}
                testID="sortByField"
                options={this.memoize(listSortOptions)}
                value={sortBy}
                onChange={this.onSortByChange}
              />
            </ContainerView>
            {this.isMobileView ? (
              <IconButton
                icon="fas-fa-sliders-h"
                size={18}
                caption={this.langTerm('filters')}
                inactiveColor={this.styleProp<string>('GREY03_COLOR')}
                onPress={() => this.setState({ isFilterMode: true })}
              />
            ) : (
              <AdvancedText style={this.style('contentText')}>
                {`${providerCount} ${this.langTerm(providerCount === 1 ? 'result' : 'results')}`}
              </AdvancedText>
            )}
          </ContainerView>
        );
      }

      /**
       * In filter mode the list column is hidden by style but stays mounted, so the search field
       * keeps what it holds. The panel is mounted only while it shows: beside the list on a
       * desktop, in its place on a phone. Its override arrives by a callback of its own, apart
       * from the filters, and Cancel changes nothing here but the mode.
       */
      override getContent(): ReactNode {
        const { isFilterMode, sortBy, filters, override, selectedProvider } = this.state;
        return (
          <>
            <ContainerView style={this.style('listColumn', isFilterMode && 'hidden')}>
              <AdvancedText style={this.style('title')} role="heading">
                {this.langTerm('choose_provider_to_reassign')}
              </AdvancedText>
              {this._renderSortRow()}
              {this.renderProviderField({
                caption: this.langTerm('search_by_name'),
                labelPosition: 'placeholder',
                canClear: false,
                sortBy: SORT_PARAMS[sortBy],
                filters,
                onLoadEnd: this.onLoadEnd,
              })}
              <ContainerView style={this.style('buttons')}>
                <Button
                  theme="white"
                  caption={this.langTerm('cancel')}
                  testID="reassignModalClose"
                  onPress={this.onCancel}
                />
                <Button
                  caption={this.langTerm('assign')}
                  testID="reassignModalApply"
                  actionable
                  disabled={!selectedProvider}
                  waiting={this.isWaiting('assign')}
                  onPress={this.onAssign}
                />
              </ContainerView>
            </ContainerView>
            {(isFilterMode || !this.isMobileView) && (
              <ProviderFilterPanel
                visit={this.props.visit}
                filters={filters}
                override={override}
                onFiltersUpdate={this.onFiltersUpdate}
                onSetOverrideInProgress={({ value }) => this.setState({ override: value })}
                onCancel={() => this.setState({ isFilterMode: false })}
              />
            )}
          </>
        );
      }
    },
  { parent: ProviderChoiceModal },
);
