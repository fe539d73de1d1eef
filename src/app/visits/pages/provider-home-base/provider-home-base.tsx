/*
 * Sets up the provider's home as a page whose scene does not scroll, with column styles as
 * defaults and a header bar without background. Video chat actions are mixed in.
 */
import { BasePage, type HeaderBarProps } from '@/app/chrome';
import { componentFactory } from '@/framework';
import { VideoChatActions } from '../../actions/video-chat-actions';
import { providerHomeBasePageStyles } from './provider-home-base-styles';

/** Fills the screen exactly; its panels scroll inside it. */
export const ProviderHomeBasePage = componentFactory(
  'ProviderHomeBasePage',
  ({ Parent }) =>
    class ProviderHomeBasePage extends Parent {
      static override styleSheet = providerHomeBasePageStyles;
      static override defaultProps = { disableSceneScrolling: true };

      static override pagePrefix() {
        return 'ProviderHome';
      }

      override resolveProps(...args: Parameters<BasePage['resolveProps']>): this['props'] {
        // Column styles come first, so props resolved by the base win over them.
        return { ...this.getColumnStyles(), ...super.resolveProps(...args) };
      }

      override renderPageHeaderBar(props?: Partial<HeaderBarProps>) {
        // The caller's props are spread last and can override both defaults.
        return super.renderPageHeaderBar({
          disableBackground: true,
          headerContainerStyle: this.style('headerContainerStyle'),
          ...props,
        });
      }
    },
  { parent: BasePage, mixins: [VideoChatActions] },
);
