/*
 * Renders one row of the default height with a centred message, in the styles of the pharmacy
 * list. Without `message` the row keeps its height and stays blank.
 */
import type { ReactNode } from 'react';
import { componentFactory, Text, View } from '@/framework';
import { pharmacySearchListStyles } from './pharmacy-search-list-styles';

/** Stands where a pharmacy would. */
export const NoPharmacyView = componentFactory(
  'NoPharmacyView',
  ({ Parent }) =>
    class NoPharmacyView extends Parent<{ message?: string }> {
      static override styleSheet = pharmacySearchListStyles;

      override render(): ReactNode {
        return (
          <View style={this.style('emptyRow')}>
            <Text style={this.style('emptyMessage')}>{this.props.message}</Text>
          </View>
        );
      }
    },
);
