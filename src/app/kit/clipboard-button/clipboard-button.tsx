import type { ReactNode } from 'react';
import {
  componentFactory,
  createStyleSheet,
  type ResolveContext,
  TouchableOpacity,
  type Values,
} from '@/framework';
import { noe } from '@/utils';
import { copyToClipboard } from './copy-to-clipboard';

export interface ClipboardButtonProps {
  /** What is copied. A function is asked at the press, and may take its time. */
  text?: unknown;
  onSuccess?(result: { text: unknown }): unknown;
  onError?(result: { text: unknown }): unknown;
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
        return { ...super.resolveState(context), ...this.getState({ isCopying: false }) };
      }

      async onPress() {
        const { disabled } = this.props;
        if (disabled || this.state.isCopying) return;
        const text = await this._getText();
        // Whoever could not give one has told why.
        if (noe(text)) return;
        try {
          await copyToClipboard(text);
        } catch (error) {
          console.warn('Could not copy to the clipboard:', error);
          this.callProvidedCallback('onError', { text });
          return;
        }
        this.callProvidedCallback('onSuccess', { text });
      }

      async _getText(): Promise<unknown> {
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
