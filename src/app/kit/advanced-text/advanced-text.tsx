/*
 * Renders text through the framework's Text, or its animated variant, after changing the strings
 * among its children. render gives the children to processElements with mutateText as the hook for
 * each; mutateText passes text on to transformText, which applies the case and the line-break
 * rule, and returns other content as it is.
 */
import type { ReactNode } from 'react';
import { Animated, componentFactory, type LayoutContext, Text, type TextProps } from '@/framework';
import { getComponentTestID, prettify } from '@/utils';
import { advancedTextStyles } from './advanced-text-styles';

export interface AdvancedTextProps extends Omit<TextProps, 'id' | 'testID' | 'ref'> {
  textTransform?: 'uppercase' | 'lowercase' | 'capitalize' | (string & {}) | ((text: string) => string);
  enableAnimation?: boolean;
  /** Marks a caption that flows within other text. */
  raw?: boolean;
  layoutContext?: LayoutContext;
}

/** The text component of every screen. */
export const AdvancedText = componentFactory(
  'AdvancedText',
  ({ Parent }) =>
    class AdvancedText extends Parent<AdvancedTextProps> {
      static override styleSheet = advancedTextStyles;

      /**
       * The declaration creates no property by itself; setNativeRef does, and React passes it null
       * when the element goes away.
       */
      declare _nativeRef?: HTMLElement | null;

      setNativeRef(element: HTMLElement | null) {
        this._nativeRef = element;
      }

      getNativeRef() {
        return this._nativeRef;
      }

      getFilteredProps() {
        return this.filterProps(
          /^(textTransform|layoutContext|raw|suppressHighlighting|enableAnimation)$/,
          this.props,
          {
            testID: this.props.testID ?? getComponentTestID('text', this.props),
          },
        );
      }

      /**
       * A function gets the text as it came. The named transforms match in any letter case, and
       * any other string leaves the case alone.
       */
      transformText(text: string): string {
        const { textTransform, numberOfLines } = this.props;
        let result = text;
        if (typeof textTransform === 'function') result = textTransform(text);
        else if (/^uppercase$/i.test(textTransform ?? '')) result = text.toUpperCase();
        else if (/^lowercase$/i.test(textTransform ?? '')) result = text.toLowerCase();
        else if (/^capitalize$/i.test(textTransform ?? '')) result = prettify(text, true);
        // With one line, a run of breaks becomes one space: "a\r\n\r\nb" gives "a b". Otherwise
        // only \r is replaced, so "a\r\nb" keeps its \n.
        return numberOfLines === 1 ? result.replace(/[\r\n]+/g, ' ') : result.replace(/\r/g, ' ');
      }

      /**
       * Numbers and true become text, but 0, the empty string, false and null are returned
       * untouched.
       */
      mutateText(child: ReactNode): ReactNode {
        const isText = typeof child === 'string' || typeof child === 'number' || child === true;
        return isText && child ? this.transformText(String(child)) : child;
      }

      override render(children?: ReactNode) {
        const { elements } = this.processElements(children, {
          cloneElement: (child) => this.mutateText(child),
        });
        const Native = this.props.enableAnimation ? Animated.Text : Text;
        return (
          <Native
            {...this.getFilteredProps()}
            style={this.style('container', this.props.style)}
            ref={this.setNativeRef}
          >
            {elements}
          </Native>
        );
      }
    },
);
export type AdvancedText = InstanceType<typeof AdvancedText>;
