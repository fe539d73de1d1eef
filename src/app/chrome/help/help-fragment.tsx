/*
 * Shows the help text inside a scrollable view. resolveState picks the text, getHelpVerbiage trims
 * it, and render hands it to VerbiageView together with the web view's CSS and the interceptor
 * that adapts its markup.
 */
import { ContainerView, VerbiageView } from '@/app/kit';
import {
  componentFactory,
  type MarkupNode,
  type ResolveContext,
  type StyleInput,
  type Values,
} from '@/framework';
import { DEFAULT_SUPPORT_NUMBER } from '@/utils';
import { getDefaultHelpPage } from './default-help-page';
import { helpFragmentStyles } from './help-styles';

export interface HelpFragmentProps {
  containerStyle?: StyleInput;
  style?: StyleInput;
}

/** How to get help: the practice's own text, or where to reach support. */
export const HelpFragment = componentFactory(
  'HelpFragment',
  ({ Parent }) =>
    class HelpFragment extends Parent<HelpFragmentProps, { helpVerbiage: string }> {
      static override styleSheet = helpFragmentStyles;

      /**
       * An empty custom text counts as none, because of ||, and gives way to the standard page
       * with the default support number.
       */
      override resolveState(context: ResolveContext<HelpFragmentProps>): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          helpVerbiage:
            selectors.getCurrentPracticeCustomVerbiage(state, 'help') ||
            getDefaultHelpPage(DEFAULT_SUPPORT_NUMBER),
        });
      }

      getHelpVerbiage(): string {
        return this.state.helpVerbiage.trim();
      }

      /** Practices have buttons in their texts that only their own site can draw. */
      domInterceptor(node: MarkupNode): MarkupNode {
        // Turns such a button into an ordinary link, whatever the case of its tag name. Its inline
        // style is dropped, while its other attributes, such as a link target, remain. The name is
        // optional on a node, hence the ?. before the comparison.
        if (node.name?.toLowerCase() === 'md-button') {
          node.name = 'a';
          delete node.attributes.style;
        }
        // The node is changed in place and the same object is returned, also when nothing had to
        // change.
        return node;
      }

      override render() {
        const { containerStyle, style } = this.props;
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('container', containerStyle)}>
            <VerbiageView
              theme="help"
              verbiage={this.getHelpVerbiage()}
              webviewCSS={this.styleProp('WEBVIEW_CSS')}
              domInterceptor={this.domInterceptor}
              style={style}
              scrollEnabled
              autoHeight
            />
          </ContainerView>
        );
      }
    },
);
export type HelpFragment = InstanceType<typeof HelpFragment>;
