/*
 * Shows HelpFragment as a page and declares two routes for it, account and enrollment, which share
 * an area and a title but decide on their menu entries separately.
 */
import type { ReactNode } from 'react';
import { ContainerView } from '@/app/kit';
import { pageFactory } from '@/navigation';
import { HelpFragment } from '../../help/help-fragment';
import { ENROLMENT, sideMenuItem } from '../../side-menu/side-menu-item';
import { helpPageStyles } from './help-styles';

/**
 * Spread into both routes, so a change here reaches both.
 */
const route = { area: 'help', title: { term: 'contact_support' } } as const;
/**
 * Used by both menu entries. In account the order is 90 for a patient and 80 otherwise; in
 * enrollment the entry is false outside the ENROLMENT flow.
 */
const icon = 'fal-fa-user-headset';

/** How to reach support. The side menu offers it in one of its two flows, wherever the person is. */
pageFactory(
  helpPageStyles,
  'HelpPage',
  ({ Parent }) =>
    class HelpPage extends Parent {
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <HelpFragment containerStyle={this.style('fragment')} />
          </ContainerView>,
        );
      }
    },
  () => ({
    account: {
      ...route,
      sideMenuItem: sideMenuItem(({ isPatient }) => ({ order: isPatient ? 90 : 80, icon })),
    },
    enrollment: { ...route, sideMenuItem: ({ isFlow }) => isFlow(ENROLMENT) && { order: 80, icon } },
  }),
);
