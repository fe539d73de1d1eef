/*
 * Draws a practice's own message over a gradient, between a logo and a second mark at the foot.
 * The text comes out of the store in resolveState, and render hands it to VerbiageView together
 * with TEXT_RULES. The route asks for no authorization and is first in its flow, so the message
 * does not depend on a sign-in.
 */
import type { ReactNode } from 'react';
import { ContainerView, Logo, type PageRules, VerbiageView } from '@/app/kit';
import { getMediaAsset, Image, type ResolveContext, type Values } from '@/framework';
import { pageFactory } from '@/navigation';
import type { BasePageProps } from '../base-page/base-page';
import { genericPracticeAlertPageStyles } from './generic-practice-alert-styles';

/**
 * Passed on as webviewCSS, so the keys are CSS selectors and not entries of the style sheet. Links
 * are as white as the text around them, and the underline is what tells them apart.
 */
const TEXT_RULES: PageRules = {
  '*': { textAlign: 'center', color: '#FFFFFF', margin: 0, padding: 0 },
  // A link's usual colour is that of the ground.
  'a:link,a:visited': { color: '#FFFFFF', textDecoration: 'underline' },
};

/** A practice's message in place of the whole application. It has no way out. */
pageFactory(
  genericPracticeAlertPageStyles,
  'GenericPracticeAlertPage',
  ({ Parent }) =>
    class GenericPracticeAlertPage extends Parent<{}, { practiceAlertVerbiage: string | undefined }> {
      /**
       * The message scrolls inside its own view, so the scene around it does not need to.
       */
      static override defaultProps: object = { disableSceneScrolling: true };

      override resolveState(context: ResolveContext<BasePageProps>): Values {
        const { selectors, state } = context;
        // The base page's state is resolved first and handed to own along with the verbiage, so
        // that neither is dropped.
        return this.own(super.resolveState(context), {
          practiceAlertVerbiage: selectors.getCurrentPracticeCustomVerbiage(
            state,
            'native_mobile_alert_page',
          ),
        });
      }

      /**
       * Null replaces the bar that Scene would draw, and with it the back button and the side
       * menu.
       */
      override renderPageHeaderBar() {
        return null;
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('page')}>
            <Image
              source={getMediaAsset('gradient-bg')}
              resizeMode="stretch"
              style={this.style('gradient')}
            />
            <ContainerView style={this.style('content')}>
              <Logo />
              <VerbiageView
                verbiage={this.state.practiceAlertVerbiage}
                webviewCSS={TEXT_RULES}
                style={this.style('text')}
                scrollEnabled
                autoHeight
              />
            </ContainerView>
            <Image
              source={getMediaAsset('powered-by-rareze-white')}
              accessibilityLabel="Rareze"
              resizeMode="contain"
              style={this.style('poweredBy')}
            />
          </ContainerView>,
        );
      }
    },
  () => ({ practiceAlert: { authorizationRequired: false, firstInFlow: true, headTitle: { term: 'help' } } }),
);
