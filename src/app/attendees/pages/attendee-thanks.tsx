/*
 * Registers the page that closes a visit for a guest, saying either that it was canceled or that
 * it has ended. The route's willMount runs first: it sends people with an account home, and logs a
 * guest out before the page appears. The props then decide which of the two notices render shows.
 */
import type { ReactNode } from 'react';
import type { HeaderBarProps } from '@/app/chrome';
import { ContainerView, Logo, PageHeader } from '@/app/kit';
import { getMediaAsset, Image } from '@/framework';
import { pageFactory, type RouteDeclaration, type RouteTarget } from '@/navigation';
import { isVisitCanceled } from '@/store';
import { getHome, isGuest } from '../join-attendee';
import { attendeeNoticeStyles } from './attendee-page-styles';

const route: RouteDeclaration = {
  authorizationRequired: false,
  scopes: ['quick_entry_visit'],

  /** A session that was for this one visit ends with it. People with an account of their own go home. */
  async willMount(args): Promise<RouteTarget | true> {
    const { app, state, selectors, navigationService } = args;
    // A person who isn't a guest keeps the session and leaves here. In an unsupported browser they
    // aren't sent home but go on to the logout below, as a guest does.
    if (!isGuest(args) && !app?.isBrowserUnsupported()) return getHome(selectors.getCurrentUser(state));
    // Worked out before the logout, because the current visit belongs to the session that is about
    // to end. It holds only for someone who comes from the video page.
    const wasCanceled =
      navigationService.getCurrentPage() === 'VideoChatPage' &&
      isVisitCanceled(selectors.getCurrentVisit(state));
    // The device has forgotten the session even when the service could not be told.
    await app?.logout({ navigate: false }).catch(() => undefined);
    // byOthers leaves out the sentence that says the guest canceled the visit themselves.
    const props = { isVisitCanceled: true, byOthers: true };
    // The target is this same page, now with props that choose the canceled notice. Answering true
    // keeps the props the page was opened with.
    return wasCanceled ? { page: 'AttendeeThanksPage', props } : true;
  },
};

pageFactory(
  attendeeNoticeStyles,
  'AttendeeThanksPage',
  ({ Parent }) =>
    class AttendeeThanksPage extends Parent<{ isVisitCanceled?: boolean; byOthers?: boolean }> {
      override renderPageHeaderBar(props?: Partial<HeaderBarProps>) {
        return super.renderPageHeaderBar({ hideHeaderActions: true, disableBackground: true, ...props });
      }

      /**
       * Without byOthers the cancellation is taken as the guest's own, and the description says
       * so.
       */
      renderCanceled(): ReactNode {
        return (
          <>
            <Image
              source={getMediaAsset('canceled-visit-illustration')}
              resizeMode="contain"
              style={this.style('illustration')}
            />
            <PageHeader
              pageTitle={this.langTerm('visit_canceled', '{^^term}')}
              pageTitleStyle={this.style('title')}
              pageDescription={
                this.props.byOthers ? undefined : this.langTerm('you_have_canceled_this_visit')
              }
            />
          </>
        );
      }

      renderEnded(): ReactNode {
        return (
          <>
            <Logo theme="color" containerStyle={this.style('logo')} />
            <PageHeader
              pageDescription={this.langTerm('this_visit_has_ended', '{^^^term}')}
              pageDescriptionStyle={this.style('title')}
              pageDescriptionProps={{ skipFormatting: true }}
            />
          </>
        );
      }

      /**
       * Without props, as when the waiting page leads here, the notice says that the visit has
       * ended.
       */
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('notice')}>
            {this.props.isVisitCanceled ? this.renderCanceled() : this.renderEnded()}
          </ContainerView>,
        );
      }
    },
  () => ({ attendee: route }),
);
