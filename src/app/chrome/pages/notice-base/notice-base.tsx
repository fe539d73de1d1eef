/*
 * Provides the base for pages that tell one thing and wait for a confirmation. The header is built
 * from the page's own props, and the button leads to onConfirm, which either runs the host's
 * handler or moves on. It is declared for enrollment and account, but as not navigatable itself.
 */
import type { ReactNode } from 'react';
import { Button, ContainerView, NavigationButtons, PageHeader } from '@/app/kit';
import type { Handler } from '@/framework';
import { pageFactory } from '@/navigation';
import type { BasePage } from '../base-page/base-page';
import { noticeBasePageStyles } from './notice-base-styles';

interface NoticeBasePageProps {
  /** "Okay" when absent. */
  buttonCaption?: string;
  /** Called in place of a navigation to the next page. */
  onConfirm?: Handler;
}

/** A large icon, a few words and one button. */
pageFactory(
  noticeBasePageStyles,
  'FullPageNoticeBasePage',
  ({ Parent }) =>
    class FullPageNoticeBasePage extends Parent<NoticeBasePageProps> {
      static override resolvableProps = ['buttonCaption'];

      /**
       * A given handler replaces the navigation, so it must move on itself if the page is to be
       * left. It runs with the page as its `this`.
       */
      onConfirm(): unknown {
        const { onConfirm } = this.props;
        return onConfirm ? onConfirm.call(this) : this.navigateNext();
      }

      /**
       * Hands over the bigIcon style combined with the host's pageIconStyle, then the page's
       * props, then the caller's overrides, in that order.
       */
      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        const pageIconStyle = this.style('bigIcon', this.props.pageIconStyle);
        return super.getPageHeaderProps({ pageIconStyle }, this.props, ...overrides);
      }

      override render(): ReactNode {
        // One flag both disables the button and shows it as waiting, so a second press can't
        // confirm again while data loads or a page slides in.
        const isBusy = this.isWaiting('data', 'transition');
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            <NavigationButtons vertical={this.isMobileView}>
              {this.renderGoBackButton()}
              <Button
                eventID="noticeOk"
                caption={this.props.buttonCaption ?? 'Okay'}
                actionable
                disabled={isBusy}
                waiting={isBusy}
                onPress={() => this.onConfirm()}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({ enrollment: {}, account: {} }),
  { isNavigatable: false },
);
