/*
 * Explains to an invited person that their invitation couldn't be processed. The texts are fixed
 * and carry no detail of the failure, so the page can be shown whatever went wrong. It needs no
 * sign-in, because the failure may come before there is a session.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, PageHeader } from '@/app/kit';
import { pageFactory } from '@/navigation';
import { attendeeNoticeStyles } from './attendee-page-styles';

pageFactory(
  attendeeNoticeStyles,
  'AttendeeErrorPage',
  ({ Parent }) =>
    class AttendeeErrorPage extends Parent {
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('notice', 'wideNotice')}>
            <PageHeader
              pageTitle={this.langTerm('welcome_to_rareze')}
              pageDescription={this.langTerm('you_were_about_to_join_a_visit_something_went_wrong')}
              pageDescriptionProps={{ skipFormatting: true }}
            />
            <AdvancedText style={this.style('text')}>
              {this.langTerm('you_are_here_because_your_invitation_couldnt_be_processed')}
            </AdvancedText>
          </ContainerView>,
        );
      }
    },
  () => ({ attendee: { title: { term: 'welcome' }, authorizationRequired: false, hasSideMenu: false } }),
);
