/*
 * Frames the availability calendar as a panel, with a header that holds an icon, a title and a
 * short instruction. It keeps no state and passes the calendar no props, so the calendar has to
 * find its provider and blocks by itself.
 */
import type { ReactNode } from 'react';
import { Icon, PageHeader, PanelBase } from '@/app/kit';
import { componentFactory, View } from '@/framework';
import { AvailabilityCalendar } from '../availability-calendar/availability-calendar';
import { availabilityPanelStyles } from './availability-panel-styles';

/** The availability tab of a provider's or a scheduler's account. */
export const AvailabilityPanel = componentFactory(
  'AvailabilityPanel',
  ({ Parent }) =>
    class AvailabilityPanel extends Parent {
      static override styleSheet = availabilityPanelStyles;

      override render(): ReactNode {
        // The content goes through the render method of `PanelBase`, which is the parent only
        // because of the `parent` option below.
        return super.render(
          <>
            <View style={this.style('header')}>
              <Icon icon="fal-fa-calendar-day" style={this.style('headerIcon')} />
              <PageHeader
                pageTitle={this.langTerm('set_availability')}
                pageDescription={this.langTerm('click_and_select_the_times')}
                pageHeaderStyle={this.style('headerTexts')}
                pageTitleStyle={this.style('headerTitle')}
                pageDescriptionStyle={this.style('headerDescription')}
              />
            </View>
            <AvailabilityCalendar />
          </>,
        );
      }
    },
  { parent: PanelBase },
);
