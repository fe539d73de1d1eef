/*
 * Extends the shared filter bar with the filters of the patient list. Two select boxes write
 * status and activity into the state, and a search writes either typed text or the id of a picked
 * patient under the same `search` key. Practice preferences and the width of the view decide which
 * kind of search is drawn. All changes of a single field go through the inherited
 * `onFieldValueChange`, and `getFiltersFromState` names the keys that make up the resulting
 * filters.
 */
import type { ReactNode } from 'react';
import { ContainerView, FilterBar, type Filters, SelectBoxField, TextField } from '@/app/kit';
import { SelectPatientField } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { langTerm, type TermKey } from '@/language';
import type { PreferenceName, User } from '@/store';
import { SearchHints } from '../search-hints';
import { patientFilterBarStyles } from './patient-filter-bar-styles';

interface PatientFilterBarState {
  /**
   * Holds an option's value and not its term, so the choice shown as `registered` is kept as
   * `enrolled`.
   */
  status: string;
  activity: string;
  /** Kept in the state, since an open side bar takes away the picker, while its search stays in force. */
  pickedPatient: User | null;
  /**
   * Worked out anew whenever the state is resolved, so a change of preference or view can swap the
   * search field.
   */
  hasPicker: boolean;
}

/**
 * The term is what the user reads and the value is what the filter carries; the two may differ, so
 * keep their order.
 */
type Option = readonly [term: TermKey, value: string, testID: string];

const STATUSES: readonly Option[] = [
  ['all', 'all', 'allStatusOptionTestID'],
  ['pending', 'pending', 'pendingStatusOptionTestID'],
  ['registered', 'enrolled', 'registeredStatusOptionTestID'],
];

/**
 * Here too the term and value can part: `recently_registered` stands for the value
 * `recently_enrolled`.
 */
const ACTIVITIES: readonly Option[] = [
  ['all', 'all', 'allOrderOptionTestID'],
  ['recently_registered', 'recently_enrolled', 'recentlyRegisteredOrderOptionTestID'],
  ['recently_seen', 'recently_seen', 'recentlySeenOrderOptionTestID'],
];

/**
 * Terms are translated when this runs, not when the module loads, which is why the tables above
 * hold term keys and not finished captions.
 */
const toOptions = (options: readonly Option[]) =>
  options.map(([term, value, testID]) => ({ caption: langTerm(term), value, testID }));

/** Narrows the patient list: by status and activity on wide views, and by a text or a picked patient. */
export const PatientFilterBar = componentFactory(
  'PatientFilterBar',
  ({ Parent }) =>
    class PatientFilterBar extends Parent<{ hideSearch?: boolean }, PatientFilterBarState> {
      static override styleSheet = patientFilterBarStyles;
      static override defaultProps: object = { searchDelay: 500 };

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // A preference that has no value counts as switched off.
        const allows = (name: PreferenceName) => Boolean(selectors.getPracticePreferenceValue(state, name));
        // The picker needs a wide view and at least one of the two preferences. On mobile it stays
        // off even when both are on.
        return this.own(super.resolveState(context), {
          ...this.getState({ status: 'all', activity: 'all', pickedPatient: null }),
          hasPicker:
            !this.isMobileView && (allows('quick_entry_visits') || allows('feature_flag_create_patient')),
        });
      }

      /**
       * `pickedPatient` is deliberately absent from the keys: the filters carry its id under
       * `search`, not the whole record. Keys from the caller are added after these three.
       */
      override getFiltersFromState(extraKeys: readonly string[] = [], forReport = false): Filters {
        return super.getFiltersFromState(['status', 'search', 'activity', ...extraKeys], forReport);
      }

      /** Null: the search was cleared. Status and activity go back to all, since they could hide the patient. */
      onPatientSelected(value: unknown, event: unknown): void {
        const patient = value as User | null;
        // Picking patient 42 while the status is `pending` leaves status and activity at `all` and
        // the search at 42. Clearing the picker resets them in the same way and makes the search
        // null.
        this.setState({ status: 'all', activity: 'all', pickedPatient: patient });
        // The picker yields a whole patient, so the id is taken out here and passed on with a
        // hand-made `props.field`, which names the filter that changed.
        this.onFieldValueChange(patient?.id ?? null, event, { props: { field: 'search' } });
      }

      /**
       * Given to the picker as a function, to supply the hints it shows when it has no match.
       */
      renderNoPatientMessage(): ReactNode {
        return (
          <SearchHints
            title="no_patient_found"
            lead="you_may_also_enter"
            hints={['date_of_birth', 'email_address', 'first_last_name']}
          />
        );
      }

      /**
       * `field` does several jobs: it is the state key, the name of the changed filter and the end
       * of the caption's term, as in `patient_status`. It is also the cache id, which keeps the
       * two option lists apart, so a new field needs a matching term and state entry.
       */
      renderSelectBox(field: 'status' | 'activity', options: readonly Option[], testID: string): ReactNode {
        return (
          <ContainerView style={this.style('filterField')}>
            <SelectBoxField
              field={field}
              testID={testID}
              caption={this.langTerm(`patient_${field}`)}
              options={this.memoizeWithCacheID(field, toOptions, options)}
              displayField="caption"
              valueField="value"
              value={this.state[field]}
              noOptional
              onChange={(value, event) => this.onFieldValueChange(value, event, { props: { field } })}
            />
          </ContainerView>
        );
      }

      /**
       * The picker shows `pickedPatient`, because `search` then holds just an id, while the text
       * field shows `search` itself. Both report under the same field, so the rest of the bar need
       * not know which one is drawn.
       */
      renderSearch(): ReactNode {
        const { hasPicker, pickedPatient, search } = this.state;
        // The text field also passes this object on as the `props` of its change, so `field` must
        // stay in it.
        const shared = {
          field: 'search',
          caption: this.langTerm('search'),
          icon: 'fal-fa-search',
          iconStyle: this.style('searchIcon'),
          noOptional: true,
        };
        return hasPicker ? (
          <SelectPatientField
            {...shared}
            testID="createPatientSearchFilterTestID"
            value={pickedPatient}
            popupPosition={{ right: 'right', bottom: 'top' }}
            pageSize={10}
            emptyMessage={this.renderNoPatientMessage}
            onChange={this.onPatientSelected}
          />
        ) : (
          <TextField
            {...shared}
            testID="patientSearchFilterTestID"
            value={search}
            autoFill={false}
            autoCorrect={false}
            onChange={(value, event) => this.onFieldValueChange(value, event, { props: shared })}
            onSubmitEditing={this.onSearchSubmit}
          />
        );
      }

      /**
       * Mobile views leave out the select boxes, but status and activity remain in the state and
       * among the filter keys. `hideSearch` removes just the search, without clearing its value.
       */
      override render(): ReactNode {
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('container')}>
            {!this.isMobileView && (
              <ContainerView style={this.style('leftContainer')}>
                {this.renderSelectBox('status', STATUSES, 'patientStatusFilterTestID')}
                {this.renderSelectBox('activity', ACTIVITIES, 'patientActivityFilter')}
              </ContainerView>
            )}
            {!this.props.hideSearch && (
              <ContainerView style={this.style('rightContainer')}>
                <ContainerView style={this.style('searchField')}>{this.renderSearch()}</ContainerView>
              </ContainerView>
            )}
          </ContainerView>
        );
      }
    },
  { parent: FilterBar },
);
