/*
 * Searches pharmacies and lets the user pick one, in a vertical or a horizontal layout over the
 * same state. Edits of address, name and filters, and moves of the map, lead through
 * `executeSearch` to `findPharmacies`, which stores the results that map and list draw; the first
 * search on mounting calls `findPharmacies` directly. Only the newest search may store its
 * results. A pick from map or list goes through `onPharmacySelect`, usually with a question, to
 * `confirmPharmacy`, which saves it or only marks it.
 */
import type { ReactNode } from 'react';
import { isNetworkFailure } from '@/api';
import { AddressField, Button, CheckBoxField, IconButton, TextField } from '@/app/kit';
import {
  type Closer,
  componentFactory,
  type ResolveContext,
  type StyleValue,
  Text,
  type Values,
  View,
} from '@/framework';
import type { MapPoint } from '@/platform';
import { isProviderUser, type Pharmacy } from '@/store';
import { newestOnly } from '@/utils';
import { PharmacyActions, type PharmacyPick, type PlacedAddress } from '../pharmacy-actions';
import { getLocation, type Located, pharmacyListWithHighlightedPharmacy } from '../pharmacy-record';
import { PharmacyRow } from '../pharmacy-row/pharmacy-row';
import { PharmacySearchList } from '../pharmacy-search-list/pharmacy-search-list';
import { PharmacySearchMap } from '../pharmacy-search-map/pharmacy-search-map';
import { pharmacySearchFragmentStyles } from './pharmacy-search-fragment-styles';

/**
 * The wait between an edit of the address or name and its search; filters and map moves search
 * without it.
 */
const SEARCH_DELAY = 250;

export interface PharmacySearchFragmentProps {
  /** False puts the list beside the map. */
  verticalLayout?: boolean;
  /** False passes a pick on without asking. */
  confirmSelection?: boolean;
  /** False leaves the saving to the owner: the pick is only marked. */
  onPharmacySelect?(pick: PharmacyPick): unknown;
  /**
   * Called when the question is answered with no, so never when `confirmSelection` is false.
   */
  onPharmacySelectDeny?(pick: PharmacyPick): unknown;
  listStyle?: StyleValue;
  mapStyle?: StyleValue;
  pharmacyRowStyle?: StyleValue;
}

/**
 * The value of the address field. `executeSearch` refuses one that isn't `verified`, and `locate`
 * prefers the geometry in `details` to a lookup.
 */
interface SearchAddress extends PlacedAddress {
  /** Picked from the suggestions, or the patient's own. */
  verified?: boolean;
  /** True for a picked ZIP code, which comes without a position. */
  details?: { geometry?: Located } | boolean | null;
}

type Filter = 'retailFilter' | 'mailOrderFilter';

interface PharmacySearchFragmentState extends Record<Filter, boolean> {
  patientAddress: SearchAddress | undefined;
  pharmacyName: string;
  /**
   * Undefined until a search has succeeded; an empty list means that it found nothing.
   */
  pharmacies: readonly Pharmacy[] | undefined;
  /**
   * The centre of the results now shown. It is set together with them, so it doesn't run ahead of
   * a search still under way.
   */
  searchedLocation: MapPoint | undefined;
  /**
   * Stays undefined when the practice names none or the loading failed.
   */
  defaultPharmacy: Pharmacy | undefined;
  /**
   * Opens the filter panel, which is drawn in line above the map and only in the vertical layout.
   */
  displayFilterModal: boolean;
}

/** A search by place, name and kind, with its results on a map and in a list. */
export const PharmacySearchFragment = componentFactory(
  'PharmacySearchFragment',
  ({ Parent }) =>
    class PharmacySearchFragment extends Parent<PharmacySearchFragmentProps, PharmacySearchFragmentState> {
      static override styleSheet = pharmacySearchFragmentStyles;

      /**
       * Each call begins a new turn and returns a test that tells whether that turn is still the
       * newest.
       */
      readonly _beginSearch = newestOnly();
      /**
       * `declare` gives the type alone and creates no field, so constructing the class doesn't
       * write undefined here.
       */
      declare _closeToast?: Closer;
      declare _closeQuestion?: Closer;

      override resolveState(context: ResolveContext<PharmacySearchFragmentProps>): Values {
        return this.own(
          super.resolveState(context),
          this.getInitialState({
            pharmacyName: '',
            retailFilter: false,
            mailOrderFilter: false,
            displayFilterModal: false,
          }),
        );
      }

      override componentMounting() {
        super.componentMounting();
        const { patient, patientPharmacy } = this.state;
        const address = this.getStore(({ state, selectors }) => selectors.getUserAddress(state, patient));
        // Without a street line the patient's address isn't verified: the first search still uses
        // it, but later ones through `executeSearch` wait until an address is picked.
        this.setState({
          patientAddress: address && { ...address, verified: Boolean(address.line1) },
          selectedPharmacy: patientPharmacy,
        });
      }

      override componentMounted() {
        super.componentMounted();
        // Around the patient's pharmacy, else their address. A failure has been shown, and leaves the list empty.
        this.findPharmacies(getLocation(this.state.patientPharmacy), true).catch(() => {});
        // Runs beside the first search and needs no catch, since `loadDefaultPharmacy` turns a
        // failure into undefined.
        void this.loadDefaultPharmacy().then((defaultPharmacy) => this.setState({ defaultPharmacy }));
        // Only an explicit false brings the message; a record without the field passes as active.
        if (this.state.patientPharmacy?.active === false)
          this.showToastError(this.langTerm('selected_pharmacy_no_longer_active'));
      }

      override componentUnmounting() {
        super.componentUnmounting();
        // Begins a turn that belongs to no search. An answer still on its way then finds itself
        // outdated and sets no state after unmounting.
        this._beginSearch();
        this._closeToast?.();
        this._closeQuestion?.();
      }

      // ---------------------------------------------------------------- searching

      async locate(address: SearchAddress | undefined): Promise<MapPoint | undefined> {
        // `typeof null` is 'object' as well, hence the second `?.`; a plain `true` has no geometry
        // and goes on to the lookup.
        const geometry = typeof address?.details === 'object' ? address.details?.geometry : undefined;
        return getLocation(geometry ?? (await this.runDataAction('checkAddressLocation', address)));
      }

      /** Searches around the point, else around the address. Answers nothing when a newer search has begun. */
      async findPharmacies(given: MapPoint | undefined, moveMap: boolean): Promise<Pharmacy[] | undefined> {
        // Must come before the first await: a search that begins while this one is still locating
        // its address has to outdate it.
        const isNewest = this._beginSearch();
        // Filters and name are read before the awaits too, so that one search uses the values of
        // one moment.
        const { patientAddress, retailFilter, mailOrderFilter } = this.state;
        const name = this.state.pharmacyName.trim() || undefined;
        // A given point spares the lookup of the address. If neither gives a point, the action
        // answers an empty list.
        const point = given ?? (await this.locate(patientAddress));
        const pharmacies = await this.runDataAction(
          'searchPharmacies',
          point,
          retailFilter,
          mailOrderFilter,
          name,
        );
        // Undefined, not an empty list, so that `executeSearch` can tell an overtaken search from
        // one without results.
        if (!isNewest()) return undefined;
        // `moveMapLocation` is left out altogether when the map should stay, for even an undefined
        // value would replace the old one.
        this.setState({ pharmacies, searchedLocation: point, ...(moveMap && { moveMapLocation: point }) });
        return pharmacies;
      }

      searchPharmacies(): void {
        // The search starts from the address and takes the map along. It reads the state when the
        // delay is over, not at the time of the edit.
        this.delay(() => this.executeSearch(undefined, true), SEARCH_DELAY, 'searchPharmacies');
      }

      async executeSearch(point: MapPoint | undefined, moveMap: boolean): Promise<void> {
        const { patientAddress, pharmacyName } = this.state;
        const hasName = pharmacyName.trim() !== '';
        // An address that isn't verified starts no search. The user is told only if a name was
        // entered, so an unfinished address alone brings no message.
        if (!patientAddress?.verified) {
          if (hasName) this.complain(this.langTerm('address_or_zip_code_required'));
          return;
        }
        try {
          const found = await this.findPharmacies(point, moveMap);
          // An overtaken search neither closes nor shows a message; that is left to the newer one.
          if (!found) return;
          // Closed before the result is judged, so that an old complaint doesn't stand beside a
          // new one.
          this._closeToast?.();
          // With a name, the advice is to change the criteria; without one, the message is that
          // the radius holds no pharmacy. Markers are fitted only when there are some and the map
          // may move.
          if (found.length === 0)
            this.complain(this.langTerm(hasName ? 'modify_search_criteria' : 'no_pharmacy_found_in_radius'));
          else if (moveMap) this.getReference<PharmacySearchMap>('map')?.fitToMarkers();
        } catch (error) {
          // The action has told that the service wasn't reached. The ZIP code may be right.
          if (isNetworkFailure(error)) return;
          // Only a search from the address can blame the ZIP code, and only if the line is exactly
          // five digits: '12345' does, while '1234' or a street gets the general message. A search
          // from a map point gets the general one too.
          const isZipCode = !point && /^\d{5}$/.test(patientAddress.line1?.trim() ?? '');
          this.complain(this.langTerm(isZipCode ? 'invalid_zip_code' : 'error_generic_error_message'));
        }
      }

      /** Stands until a search succeeds. */
      complain(message: string): void {
        this._closeToast = this.showToastError(message);
      }

      onRegionChanged(centre: MapPoint): void {
        // Moves during a running data action start no search. The search passes false, as moving
        // the map again would take it from where the user has put it.
        if (!this.isWaiting('data')) void this.executeSearch(centre, false);
      }

      onAddressChange(address: SearchAddress | null): void {
        // A cleared field gives null, stored as undefined, which `executeSearch` treats like an
        // unverified address.
        this.setState({ patientAddress: address ?? undefined });
        this.searchPharmacies();
      }

      onNameChange(pharmacyName: string | null): void {
        this.setState({ pharmacyName: pharmacyName ?? '' });
        // In the vertical layout the name waits for the Apply button; only the horizontal one
        // searches while it is typed.
        if (this.props.verticalLayout === false) this.searchPharmacies();
      }

      toggleFilter(filter: Filter): void {
        this.setState({ [filter]: !this.state[filter] });
        // Passing no point means searching around the address again, even if the last search
        // followed a move of the map; false keeps the map where it is.
        void this.executeSearch(undefined, false);
      }

      // ---------------------------------------------------------------- picking

      async onPharmacySelect({ pharmacy }: PharmacyPick): Promise<void> {
        // Goes straight to `confirmPharmacy`, with neither the question nor the analytics event.
        if (this.props.confirmSelection === false) return this.confirmPharmacy(pharmacy);
        this.triggerAnalyticsEvent({ action: 'selected', actionTarget: 'pharmacy', targetType: 'pharmacy' });
        const message = isProviderUser(this.state.currentUser)
          ? this.langTerm('provider_change_pharmacy_are_you_sure_message')
          : this.langTerm('patient_change_pharmacy_are_you_sure_message');
        // The closer is kept so that unmounting takes the question away; its answer would
        // otherwise reach a fragment that is gone.
        this._closeQuestion = this.showConfirmModal({
          title: this.langTerm('change_pharmacy'),
          defaultAction: 'yes',
          children: (
            <View style={this.style('question')}>
              <Text style={this.style('questionText')}>{message}</Text>
              <PharmacyRow pharmacy={pharmacy} hideIcon showSpecialties />
            </View>
          ),
          onConfirm: () => void this.confirmPharmacy(pharmacy),
          onDeny: () => void this.props.onPharmacySelectDeny?.({ pharmacy }),
        });
      }

      async confirmPharmacy(pharmacy: Pharmacy): Promise<void> {
        try {
          // The owner's handler is awaited first and can prevent the save by answering false,
          // directly or by a promise. The comparison is strict: undefined, as from a missing
          // handler or one that returns nothing, leads to the save. A handler that throws ends in
          // the catch with nothing saved or marked.
          if ((await this.props.onPharmacySelect?.({ pharmacy })) === false)
            this.updateSelectedPharmacyState(pharmacy);
          else await this.saveSelectedPharmacy(pharmacy);
        } catch {
          // The failed save has been shown, and the mark stays on the pharmacy that is on record.
        }
      }

      // ---------------------------------------------------------------- drawing

      renderAddressField(): ReactNode {
        // The value lives in this fragment's state and not in a surrounding form, hence
        // `skipFormRegistration` here and on the name and the filters.
        return (
          <View style={this.style('wideField')}>
            <AddressField
              field="address"
              caption={this.langTerm('address_or_zip_code')}
              extraFields={false}
              zipInSearch
              canClear={false}
              searchType="geocode"
              requestLocation="never"
              skipFormRegistration
              value={this.state.patientAddress}
              onChange={this.onAddressChange}
            />
          </View>
        );
      }

      renderNameField(): ReactNode {
        return (
          <TextField
            field="pharmacyName"
            testID="pharmacyName"
            caption={this.langTerm('pharmacy_name_optional')}
            noOptional
            autoCorrect={false}
            skipFormRegistration
            value={this.state.pharmacyName}
            onChange={this.onNameChange}
          />
        );
      }

      /**
       * The filter's name is at once the key in the state, the field's name and the test id, so
       * renaming one changes all three.
       */
      renderFilter(filter: Filter): ReactNode {
        return (
          <CheckBoxField
            field={filter}
            testID={filter}
            caption={this.langTerm(filter === 'retailFilter' ? 'retail' : 'mail_order')}
            captionInteractable
            skipFormRegistration
            value={this.state[filter]}
            onChange={() => this.toggleFilter(filter)}
          />
        );
      }

      /**
       * Both layouts draw the map through this method, so the reference 'map', on which
       * `executeSearch` calls `fitToMarkers`, is captured in either.
       */
      renderMap(pharmacies: readonly Pharmacy[] | undefined, style: 'narrowMap' | 'wideMap'): ReactNode {
        return (
          <PharmacySearchMap
            ref={this.captureReference('map')}
            pharmacies={pharmacies}
            searchedLocation={this.state.searchedLocation}
            moveMapLocation={this.state.moveMapLocation}
            selectedPharmacy={this.state.selectedPharmacy}
            onAwaitingData={this.isWaiting('data', 'transition')}
            onRegionChanged={this.onRegionChanged}
            onSelect={this.onPharmacySelect}
            style={this.style(style, this.props.mapStyle)}
          />
        );
      }

      renderList(pharmacies: readonly Pharmacy[] | undefined): ReactNode {
        // The recommended pharmacy is handed over separately and isn't mixed into the results
        // here.
        return (
          <PharmacySearchList
            pharmacies={pharmacies}
            selectedPharmacy={this.state.selectedPharmacy}
            defaultPharmacy={this.state.defaultPharmacy}
            mobile={this.props.verticalLayout !== false}
            onSelect={this.onPharmacySelect}
            pharmacyRowStyle={this.props.pharmacyRowStyle}
            style={this.props.listStyle}
          />
        );
      }

      renderVerticalLayout(): ReactNode {
        // Map and list get the results unchanged; unlike in the horizontal layout, a selected
        // pharmacy outside them isn't added.
        const { pharmacies, displayFilterModal } = this.state;
        return (
          <View>
            <View style={this.style('addressRow')}>
              {this.renderAddressField()}
              <IconButton
                icon="fas-fa-filter-list"
                testID="filterIcon"
                eventID="filterIcon"
                tooltip={this.langTerm('filters')}
                size={this.styleProp('ICON_SIZE_SMALL')}
                containerStyle={this.style('filterButton')}
                // A name counts only while its field is shown.
                onPress={() => this.setState({ displayFilterModal: !displayFilterModal, pharmacyName: '' })}
              />
            </View>
            {displayFilterModal && (
              <View style={this.style('filterPanel')}>
                <Text style={this.style('filterTitle')}>{this.langTerm('filters')}</Text>
                {this.renderNameField()}
                {this.renderFilter('retailFilter')}
                {this.renderFilter('mailOrderFilter')}
                <Button
                  caption={this.langTerm('apply')}
                  testID="applyPharmacyFiltersBtn"
                  actionable
                  style={this.style('applyButton')}
                  onPress={this.searchPharmacies}
                />
              </View>
            )}
            {this.renderMap(pharmacies, 'narrowMap')}
            {this.renderList(pharmacies)}
          </View>
        );
      }

      renderHorizontalLayout(): ReactNode {
        const { pharmacies, selectedPharmacy } = this.state;
        // Puts the selected pharmacy in front when the results lack it, so that it has a place in
        // both list and map. Before the first results `shown` stays undefined, so the selected one
        // doesn't appear alone as if it had been found. Memoizing lets renders with the same
        // pharmacy and results reuse the array.
        const shown =
          pharmacies && this.memoize(pharmacyListWithHighlightedPharmacy, selectedPharmacy, pharmacies);
        return (
          <View>
            <View style={this.style('filterRow')}>
              {this.renderAddressField()}
              <View style={this.style('wideField')}>{this.renderNameField()}</View>
              {this.renderFilter('retailFilter')}
              {this.renderFilter('mailOrderFilter')}
            </View>
            <View style={this.style('columns')}>
              <View style={this.style('leftColumn')}>{this.renderList(shown)}</View>
              {this.renderMap(shown, 'wideMap')}
            </View>
          </View>
        );
      }

      override render(): ReactNode {
        // Only an explicit false gives the horizontal layout; leaving the prop out means vertical,
        // and `renderList` and `onNameChange` test it in the same way.
        return this.props.verticalLayout === false
          ? this.renderHorizontalLayout()
          : this.renderVerticalLayout();
      }
    },
  { mixins: [PharmacyActions] },
);
