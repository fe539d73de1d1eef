import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { getNativeEvent } from '@/platform';
import { get, noe } from '@/utils';
import { filterBarStyles } from './filter-bar-styles';

/** The value of each filter field by its name; null for an empty one. */
export type Filters = Record<string, unknown>;

export interface FilterReport<F = Filters> {
  filters: F;
  /** As they stood before the last change. */
  _filters: F | undefined;
}

export interface FilterBarProps {
  /** Milliseconds from the last change to the report. */
  searchDelay?: number;
  /** The fields show empty, while reports still carry what was entered. */
  overrideAllFilters?: boolean;
  keepSearchFilterFocusOnEnter?: boolean;
  onChange?(report: FilterReport): unknown;
}

const REPORT_DELAY = 'filterChangeDelay';

/** Keeps the values of the fields above a list, and reports them once for each burst of changes. Subclasses draw. */
export const FilterBar = componentFactory(
  'FilterBar',
  ({ Parent }) =>
    class FilterBar extends Parent<FilterBarProps, { search: string | null }> {
      static override styleSheet = filterBarStyles;
      static override defaultProps: object = { searchDelay: 1000 };

      /** Makes the report that is waiting. */
      declare _pendingReport?: () => unknown;

      override resolveState(context: ResolveContext<FilterBarProps>): Values {
        return this.own(super.resolveState(context), { search: this.getState('search') ?? null });
      }

      /** Runs before a field's new value is stored. */
      onFilterChanged(_name: string, _value: unknown, _previous: unknown): void {}

      _getFiltersFromState(keys: readonly string[] = [], forReport = false): Filters {
        const isHidden = this.props.overrideAllFilters && !forReport;
        return Object.fromEntries(
          keys.map((key) => {
            const value = get(this.state, key);
            return [key, isHidden || noe(value) ? null : value];
          }),
        );
      }

      /** A subclass puts the names of its own fields in front of the keys. */
      getFiltersFromState(extraKeys: readonly string[] = [], forReport = false): Filters {
        return this._getFiltersFromState(extraKeys, forReport);
      }

      async onChange(extra?: object, previous?: Filters): Promise<void> {
        const filters = this.getFiltersFromState([], true);
        await this.callProvidedCallback('onChange', [{ filters, _filters: previous, ...extra }]);
      }

      onPendingChange(previous?: Filters): void {
        this._pendingReport = () => {
          this.clearDelay(REPORT_DELAY);
          this._pendingReport = undefined;
          return this.onChange({}, previous);
        };
        this.delay(this._pendingReport, this.props.searchDelay, REPORT_DELAY);
      }

      /** The `onChange` of every filter field. */
      onFieldValueChange(value: unknown, _event: unknown, field: { props: { field?: string } }): void {
        const name = field.props.field;
        if (!name) return;
        const previous = this.getFiltersFromState([], true);
        this.onFilterChanged(name, value, previous[name]);
        this.setState({ [name]: value });
        this.onPendingChange(previous);
      }

      /** The `onSubmitEditing` of the search field: reports at once. False keeps the focus in the field. */
      onSearchSubmit(_value: unknown, event: unknown): false | undefined {
        this._pendingReport?.();
        const { key, code } = getNativeEvent<Partial<KeyboardEvent>>(event);
        const isEnter = /^(Enter|NumpadEnter|13)$/.test(String(key ?? code));
        return isEnter && this.props.keepSearchFilterFocusOnEnter ? false : undefined;
      }
    },
);
export type FilterBar = InstanceType<typeof FilterBar>;
