import type { ReactNode } from 'react';
import { PageHeader, PanelBase } from '@/app/kit';
import { componentFactory } from '@/framework';
import { AvailabilityCalendar } from '../availability-calendar/availability-calendar';
import { availabilityPanelStyles } from './availability-panel-styles';

/** The availability tab of a provider's or a scheduler's account. */
export const AvailabilityPanel = componentFactory(
  'AvailabilityPanel',
  ({ Parent }) =>
    class AvailabilityPanel extends Parent {
      static override styleSheet = availabilityPanelStyles;

      override render(): ReactNode {
        return super.render(
          <>
            <PageHeader
              pageTitle={this.langTerm('set_availability')}
              pageDescription={this.langTerm('click_and_select_the_times')}
              pageIcon="fal-fa-calendar-day"
            />
            <AvailabilityCalendar />
          </>,
        );
      }
    },
  { parent: PanelBase },
);
