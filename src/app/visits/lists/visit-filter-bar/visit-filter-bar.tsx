/*
 * Draws the filters above a list of visits and keeps their current values in its own state. The
 * props seed that state once and decide, through HIDERS, which filters are shown. On each render
 * getFiltersFromState gathers the shown values into one object, which passes through the left and
 * right containers down to the fields. A field reports a change through the onFieldValueChange
 * handler inherited from FilterBar. The current practice adds the cosignature and expired-visits
 * switches and the id for the provider search.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import {
  AdvancedText,
  ContainerView,
  DateRangeField,
  FilterBar,
  type FilterBarProps,
  SelectBoxField,
  SelectCheckBoxField,
  TextField,
} from '@/app/kit';
import { SelectProviderField } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import type { User } from '@/store';
import { visitFilterBarStyles } from './visit-filter-bar-styles';
import {
  listFilterOptions,
  type SelectFilterName,
  type VisitDateRange,
  type VisitFilters,
} from './visit-filters';

/** Each filter by the property that hides it, in the order in which they are reported. */
const HIDERS = {
  status: 'hideStatusFilter',
  completedStatus: 'hideCompletedStatusFilter',
  scheduledStatus: 'hideScheduledStatusFilter',
  kind: 'hideKindFilter',
  actionsRequired: 'hideActionsRequiredFilter',
  provider: 'hideProviderFilter',
  dateRange: 'hideDateRangeFilter',
  search: 'hideSearchFilter',
} as const;

/**
 * Names and hiding properties both follow from HIDERS, so a new entry there also adds its optional
 * boolean prop. The same name serves as state key and as key in VisitFilters, and the three must
 * stay equal.
 */
type FilterName = keyof typeof HIDERS;

/** The values are taken once; from then on they live in the bar. */
export interface VisitFilterBarProps
  extends FilterBarProps,
    Partial<Record<(typeof HIDERS)[FilterName], boolean>> {
  /**
   * Unlike the properties in HIDERS, this one removes a single option from the date field, not the
   * field itself.
   */
  hideAllTimeDateRange?: boolean;
  /**
   * The provider field stays visible and its value is still reported; the user just can't change
   * it.
   */
  disableProviderFilter?: boolean;
  autofocusSearch?: boolean;
  defaultSearchText?: string | null;
  defaultStatus?: string | null;
  defaultCompletedStatus?: string | null;
  defaultScheduledStatus?: string | null;
  defaultKind?: string | null;
  defaultActionsRequired?: readonly string[] | null;
  defaultProvider?: VisitFilters['provider'];
  /**
   * Despite its name without "default", this too is read only when the state is first resolved.
   * Later changes of the prop don't move the range.
   */
  dateRange?: VisitDateRange | null;
  /** The captions of the date field's presets, for past and for scheduled visits. */
  pastDateRange?: string;
  futureDateRange?: string;
}

interface VisitFilterBarState {
  currentPracticeID?: number;
  displayExpiredVisitsFeature: boolean;
  cosignatureEnabled: boolean;
}

/** Every filter that a list of visits can have; each list hides those that it doesn't need. */
export const VisitFilterBar = componentFactory(
  'VisitFilterBar',
  ({ Parent }) =>
    class VisitFilterBar extends Parent<VisitFilterBarProps, VisitFilterBarState> {
      static override styleSheet = visitFilterBarStyles;
      /**
       * Without further props the bar shows status, completed status, kind, provider, date range
       * and search. A list of scheduled visits must pass hideScheduledStatusFilter as false, which
       * also turns the date field from past to future.
       */
      static override defaultProps: object = {
        hideScheduledStatusFilter: true,
        hideActionsRequiredFilter: true,
        hideAllTimeDateRange: true,
      };

      /**
       * The filter values are added only on the initial pass; adding them on later ones would
       * overwrite what the user has chosen. The practice's values are read anew on each pass, so
       * switching the practice updates them while the filters stay.
       */
      override resolveState(context: ResolveContext<VisitFilterBarProps>): Values {
        const { state, selectors, props, initial } = context;
        const practice = selectors.getCurrentPractice(state);
        return this.own(
          { ...super.resolveState(context), ...(initial && this._getInitialFilters(props)) },
          {
            currentPracticeID: practice?.id,
            cosignatureEnabled: Boolean(practice?.cosignature_enabled),
            displayExpiredVisitsFeature: Boolean(
              selectors.getPracticePreferenceValue(state, 'feature_flag_display_expired_visits'),
            ),
          },
        );
      }

      /**
       * Hidden filters get a value as well, so one that is shown later has something to start
       * from. Null and undefined both fall back to the default. A given dateRange is taken whole:
       * one with only a startDate gets no endDate added. The default range covers seven calendar
       * days, today included: opened on 3 March, it runs from the start of 3 March to the end of 9
       * March.
       */
      _getInitialFilters(props: VisitFilterBarProps): VisitFilters {
        return {
          status: props.defaultStatus ?? 'waiting',
          completedStatus: props.defaultCompletedStatus ?? 'recent',
          scheduledStatus: props.defaultScheduledStatus ?? 'all',
          kind: props.defaultKind ?? 'all',
          actionsRequired: props.defaultActionsRequired ?? [],
          search: props.defaultSearchText ?? null,
          provider: props.defaultProvider ?? {
            id: 'all',
            full_name: this.langTerm('all'),
            role: 'physician',
          },
          dateRange: props.dateRange ?? {
            startDate: moment().startOf('day'),
            endDate: moment().add(6, 'days').endOf('day'),
          },
        };
      }

      /**
       * The props are read at each call, so hiding or showing a filter takes effect on the next
       * render. A hiding property that is left out means shown.
       */
      _isShown(name: FilterName): boolean {
        return !this.props[HIDERS[name]];
      }

      /**
       * Hidden filters are left out of the requested keys, so that a value the user can't see
       * doesn't narrow the list. The key order of HIDERS sets the order, with the extra keys after
       * it. With the default props, the keys are status, completedStatus, kind, provider,
       * dateRange and search.
       */
      override getFiltersFromState(extraKeys: readonly string[] = [], forReport = false): VisitFilters {
        const shown = (Object.keys(HIDERS) as FilterName[]).filter(this._isShown);
        return super.getFiltersFromState([...shown, ...extraKeys], forReport);
      }

      /**
       * The name is passed twice: first as the cache ID that keeps the selects' lists apart, then
       * as the argument of listFilterOptions. The expired-visits switch goes along as an argument
       * because the resulting list depends on it.
       */
      _getOptions(name: SelectFilterName) {
        return this.memoizeWithCacheID(name, listFilterOptions, name, this.state.displayExpiredVisitsFeature);
      }

      /**
       * The field name picks the value here and travels with the field as its `field` prop, so the
       * shared change handler can tell the filters apart. The Name parameter ties the value's type
       * to that one filter.
       */
      _getFieldProps<Name extends FilterName>(
        field: Name,
        caption: TermKey,
        testID: string,
        filters: VisitFilters,
      ) {
        return {
          field,
          caption: this.langTerm(caption),
          testID,
          value: filters[field],
          onChange: this.onFieldValueChange,
        };
      }

      /** A field in a box of the bar's width for it; nothing for a hidden one. */
      _renderField(name: FilterName, field: ReactNode, style = 'filterField'): ReactNode {
        // For a hidden filter this returns false, which React draws as nothing. The field element
        // has been created by then, but it is never mounted.
        return this._isShown(name) && <ContainerView style={this.style(style)}>{field}</ContainerView>;
      }

      _renderSelect(
        name: SelectFilterName,
        caption: TermKey,
        testID: string,
        filters: VisitFilters,
      ): ReactNode {
        // Required actions are a list of which several may be chosen, hence the check boxes; the
        // other selects hold a single string.
        const Select = name === 'actionsRequired' ? SelectCheckBoxField : SelectBoxField;
        return this._renderField(
          name,
          <Select
            {...this._getFieldProps(name, caption, testID, filters)}
            options={this._getOptions(name)}
          />,
        );
      }

      /**
       * Without a user the row is still drawn, with no text in it.
       */
      renderProviderRow({ user }: { user?: User }): ReactNode {
        return (
          <AdvancedText numberOfLines={1} style={this.style('providerRow')}>
            {user?.full_name}
          </AdvancedText>
        );
      }

      renderLeftContainerVisitFilters(filters: VisitFilters): ReactNode {
        const { props } = this;
        // A bar without the scheduled status filter counts as one for past visits. This allows
        // past dates and picks the caption: pastDateRange or "last_seven_days", otherwise
        // futureDateRange or "next_seven_days".
        const isPast = props.hideScheduledStatusFilter;
        return (
          <>
            {this._renderSelect('status', 'visit_status', 'visitStatusFilterTestID', filters)}
            {this._renderSelect(
              'completedStatus',
              'visit_status',
              'visitCompletedStatusFilterTestID',
              filters,
            )}
            {this._renderSelect(
              'scheduledStatus',
              'visit_status',
              'visitScheduledStatusFilterTestID',
              filters,
            )}
            {this._renderSelect('kind', 'visit_kind', 'visitKindFilterTestID', filters)}
            {this._renderField(
              'provider',
              <SelectProviderField
                {...this._getFieldProps('provider', 'provider', 'visitProviderFilterTestID', filters)}
                source="practice"
                practiceID={this.state.currentPracticeID}
                optionAll
                selectUnschedulableProviders
                hideProviderAvailability
                hidePopupOnBlur
                disabled={props.disableProviderFilter}
                renderProviderRow={this.renderProviderRow}
              />,
            )}
            {this._renderField(
              'dateRange',
              <DateRangeField
                {...this._getFieldProps('dateRange', 'date_range', 'visitDateRangeFilterTestID', filters)}
                allowPastDate={isPast}
                range={
                  isPast
                    ? (props.pastDateRange ?? this.langTerm('last_seven_days'))
                    : (props.futureDateRange ?? this.langTerm('next_seven_days'))
                }
                hideAllTimeOption={props.hideAllTimeDateRange}
              />,
              'dateRangeField',
            )}
            {this.state.cosignatureEnabled &&
              this._renderSelect(
                'actionsRequired',
                'actions_required',
                'actionsRequiredFilterTestID',
                filters,
              )}
          </>
        );
      }

      /**
       * Typing goes through the same change handler as the other fields, while submitting the text
       * calls the inherited onSearchSubmit.
       */
      renderRightContainerVisitFilters(filters: VisitFilters): ReactNode {
        return this._renderField(
          'search',
          <TextField
            {...this._getFieldProps('search', 'search', 'visitSearchFilterTestID', filters)}
            icon="fal-fa-search"
            iconStyle={this.style('searchIcon')}
            autoFocus={this.props.autofocusSearch}
            autoComplete="off"
            autoCorrect={false}
            onSubmitEditing={this.onSearchSubmit}
          />,
          'searchField',
        );
      }

      /**
       * Both sides get the same filters object, so their fields agree within one render.
       */
      renderVisitFilters(filters: VisitFilters): ReactNode {
        return (
          <>
            <ContainerView style={this.style('leftContainer')}>
              {this.renderLeftContainerVisitFilters(filters)}
            </ContainerView>
            <ContainerView style={this.style('rightContainer')}>
              {this.renderRightContainerVisitFilters(filters)}
            </ContainerView>
          </>
        );
      }

      /**
       * The filters are gathered once per render and without extra keys, since only the bar's own
       * fields need them here.
       */
      override render(): ReactNode {
        return (
          <ContainerView style={this.style('container')} testID={this.props.testID}>
            {this.renderVisitFilters(this.getFiltersFromState())}
          </ContainerView>
        );
      }
    },
  { parent: FilterBar },
);
