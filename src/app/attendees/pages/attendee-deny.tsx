/*
 * Tells a guest that the organizer has denied their request to join. The page is a plain notice in
 * the attendee flow, with no action of its own, and it asks for no sign-in, since a guest who was
 * turned away may have no account.
 */
import type { ReactNode } from 'react';
import { ContainerView, PageHeader } from '@/app/kit';
import { pageFactory } from '@/navigation';
import { attendeeNoticeStyles } from './attendee-page-styles';

pageFactory(
  attendeeNoticeStyles,
  'AttendeeDenyPage',
  ({ Parent }) =>
    class AttendeeDenyPage extends Parent {
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('notice')}>
            <PageHeader
              pageTitle={this.langTerm('unable_join_call', '{^^^term}')}
              pageTitleStyle={this.style('title', 'denialTitle')}
              pageDescription={this.langTerm('organizer_denied_your_request')}
              pageIcon="fal-fa-ban"
              pageIconStyle={this.style('denialIcon')}
            />
          </ContainerView>,
        );
      }
    },
  () => ({ attendee: { title: { term: 'welcome' }, authorizationRequired: false, hasSideMenu: false } }),
);
