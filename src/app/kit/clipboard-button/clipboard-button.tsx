import type { ReactNode } from 'react';
import {
  componentFactory,
  createStyleSheet,
  type Handler,
  type ResolveContext,
  TouchableOpacity,
  type Values,
} from '@/framework';
import { noe } from '@/utils';
import { copyToClipboard } from './copy-to-clipboard';

type CopiedText = string | number | null | undefined;

export interface ClipboardButtonProps {
  /** What is copied. A function is asked at the press, and may take its time. */
  text?: CopiedText | (() => CopiedText | Promise<CopiedText>);
  onSuccess?: Handler<{ text: string | number }>;
  onError?: Handler<{ text: string | number }>;
  disabled?: boolean;
  children?: ReactNode;
}

const clipboardButtonStyles = createStyleSheet(() => ({
  container: { width: '100%', height: '100%', justifyContent: 'center' },
}));

/** Copies a text when it is pressed, and tells its owner how that went. */
export const ClipboardButton = componentFactory(
  'ClipboardButton',
  ({ Parent }) =>
    class ClipboardButton extends Parent<ClipboardButtonProps, { isCopying: boolean }> {
      static override styleSheet = clipboardButtonStyles;

      override resolveState(context: ResolveContext<ClipboardButtonProps>): Values {
        return this.own(super.resolveState(context), this.getState({ isCopying: false }));
      }

      async onPress() {
        const { disabled } = this.props;
        if (disabled || this.state.isCopying) return;
        const text = await this._getText();
        // Without a text, the function has told the person why. Once the button has gone, other things may be copied.
        if (noe(text) || !this.isMounted()) return;
        try {
          await copyToClipboard(text);
        } catch (error) {
          console.warn('Could not copy to the clipboard:', error);
          this.callProvidedCallback('onError', { text });
          return;
        }
        this.callProvidedCallback('onSuccess', { text });
      }

      async _getText(): Promise<CopiedText> {
        const { text } = this.props;
        if (typeof text !== 'function') return text;
        this.setState({ isCopying: true });
        try {
          return await text.call(this);
        } finally {
          this.setState({ isCopying: false });
        }
      }

      override render(children?: ReactNode) {
        return (
          <TouchableOpacity
            accessibilityRole="button"
            style={this.style('container')}
            disabled={this.props.disabled}
            testID={this.props.testID}
            onPress={this.onPress}
          >
            {children}
          </TouchableOpacity>
        );
      }
    },
);
export type ClipboardButton = InstanceType<typeof ClipboardButton>;
