/*
 * Draws the pharmacies as a scrolling column of rows and hands a pick to the owner through
 * `onSelect`. It keeps no state: `pharmacyListWithSections` works out the rows afresh at each
 * render from the found, the selected and the default pharmacy. Changes of the first two can also
 * send the view back to the top.
 */
import type { ReactNode } from 'react';
import { componentFactory, ScrollView, type StyleValue, View } from '@/framework';
import type { Pharmacy } from '@/store';
import type { PharmacyPick } from '../pharmacy-actions';
import { isSamePharmacy, pharmacyListWithSections } from '../pharmacy-record';
import { PharmacyRow } from '../pharmacy-row/pharmacy-row';
import { NoPharmacyView } from './no-pharmacy-view';
import { pharmacySearchListStyles } from './pharmacy-search-list-styles';

interface PharmacySearchListProps {
  /** Nothing until the first search has ended. */
  pharmacies: readonly Pharmacy[] | undefined;
  selectedPharmacy?: Pharmacy;
  defaultPharmacy?: Pharmacy;
  onSelect(pick: PharmacyPick): unknown;
  pharmacyRowStyle?: StyleValue;
  /** Under the map, in place of beside it. */
  mobile?: boolean;
  style?: StyleValue;
}

export const PharmacySearchList = componentFactory(
  'PharmacySearchList',
  ({ Parent }) =>
    class PharmacySearchList extends Parent<PharmacySearchListProps> {
      static override styleSheet = pharmacySearchListStyles;

      /**
       * New results start at their first row; the offset reached in the old ones means nothing
       * here.
       */
      onPropUpdated_pharmacies() {
        this.scrollToTop();
      }

      /** Next to a recommended pharmacy the chosen one moves to the head of the list, and the view follows it. */
      onPropUpdated_selectedPharmacy() {
        if (this.props.defaultPharmacy) this.scrollToTop();
      }

      /**
       * The scroll runs from a timer, not within the property update, and looks up the list only
       * then. If the list is gone by that time, `?.` makes it do nothing.
       */
      scrollToTop() {
        this.delay(() => this.getReference<HTMLElement>('list')?.scroll({ top: 0 }), 0, 'scrollToTop');
      }

      override render(): ReactNode {
        const { pharmacies, selectedPharmacy, defaultPharmacy, mobile, style } = this.props;
        // `undefined` counts as an empty list here, but the message below tests `pharmacies`
        // itself. So before the first search no message appears, while a search that ended with
        // `[]` shows it.
        const rows = pharmacyListWithSections(pharmacies ?? [], selectedPharmacy, defaultPharmacy);
        return (
          <ScrollView
            ref={this.captureReference('list')}
            style={this.style('listContainer', mobile && 'narrow', style)}
          >
            {pharmacies?.length === 0 && (
              <NoPharmacyView message={this.langTerm('no_pharmacies_found_in_this_location')} />
            )}
            {rows.map((pharmacy, index) => (
              <View key={pharmacy.id ?? pharmacy.dosespot_pharmacy_id} style={this.style('row')}>
                <PharmacyRow
                  pharmacy={pharmacy}
                  testID={`pharmacyRow${index}`}
                  recommended={isSamePharmacy(pharmacy, defaultPharmacy)}
                  active={isSamePharmacy(pharmacy, selectedPharmacy)}
                  selectable
                  showSpecialties
                  pharmacyContainerStyle={this.props.pharmacyRowStyle}
                  onSelect={this.props.onSelect}
                />
              </View>
            ))}
          </ScrollView>
        );
      }
    },
);
