/*
 * Combines the search field of a visit list with the button for personal views, and adds the
 * selection of the current view to the filters that the field yields. The selection is taken from
 * the store at the start and afterwards changes through `onFiltersChanged`, which is handed to the
 * button. The number on the button is different: it is read from the store at each resolve.
 */
import type { ReactNode } from 'react';
import { ContainerView } from '@/app/kit';
import { VisitFilterBar, type VisitFilters } from '@/app/visits';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import { FiltersButton } from '../filters-button/filters-button';
import { readSelection, type ViewReport, type ViewSelection } from '../view-selection';

const personalViewsVisitFilterBarStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  return {
    container: { desktop: { flexShrink: 1, paddingVertical: 0, paddingHorizontal: 0 } },
    row: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      gap: padding / 2,
      mobile: { flexDirection: 'row-reverse', gap: padding / 3, paddingHorizontal: padding / 2 },
    },
    searchField: { flexShrink: 1, mobile: { flex: 1, width: 'auto' } },
  };
});

/** The search field of a list, beside the button of its personal views. */
export const PersonalViewsVisitFilterBar = componentFactory(
  'PersonalViewsVisitFilterBar',
  ({ Parent }) =>
    class PersonalViewsVisitFilterBar extends Parent<
      { area: string },
      { filtersCount: number; filters: ViewSelection }
    > {
      static override styleSheet = personalViewsVisitFilterBarStyles;
      static override defaultProps: object = {
        hideStatusFilter: true,
        hideCompletedStatusFilter: true,
        hideKindFilter: true,
        hideProviderFilter: true,
        hideDateRangeFilter: true,
        keepSearchFilterFocusOnEnter: true,
      };

      /**
       * `filters` is supplied at the first resolve alone. Later ones leave it out, so a change in
       * the store doesn't overwrite the selection that `onFiltersChanged` has set.
       */
      override resolveState(context: ResolveContext<{ area: string }>): Values {
        const { state, selectors, props, initial } = context;
        return this.own(
          super.resolveState(context),
          {
            filtersCount: selectors.getPersonalFilterViewFilterCountForCurrentPracticeAndArea(
              state,
              props.area,
            ),
          },
          initial && {
            filters: readSelection(selectors.getShownPersonalFilterView(state, props.area)),
          },
        );
      }

      /**
       * The selection is spread last, so it wins where the parent yields a filter under the same
       * key.
       */
      override getFiltersFromState(extraKeys?: readonly string[], forReport?: boolean): VisitFilters {
        return { ...super.getFiltersFromState(extraKeys, forReport), ...this.state.filters };
      }

      onFiltersChanged({ filters }: ViewReport): void {
        // Has to be taken before the state changes: `getFiltersFromState` merges in
        // `this.state.filters`, so a later call would already contain the new selection and there
        // would be no earlier one to compare with.
        const previous = this.getFiltersFromState([], true);
        this.setStatePassive({ filters });
        this.onPendingChange(previous);
      }

      /**
       * The search comes first and the button second; on mobile the reversed row puts the button
       * on the other side of it.
       */
      override renderVisitFilters(filters: VisitFilters): ReactNode {
        return (
          <ContainerView style={this.style('row')}>
            {this.renderRightContainerVisitFilters(filters)}
            <FiltersButton
              area={this.props.area}
              filtersCount={this.state.filtersCount}
              onFiltersChanged={this.onFiltersChanged}
            />
          </ContainerView>
        );
      }
    },
  { parent: VisitFilterBar },
);
