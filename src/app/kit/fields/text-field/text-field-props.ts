import type { ReactNode } from 'react';
import type { Handler, ImageProps, StyleInput, StyleValue, TextInputProps } from '@/framework';
import type { SelectionRange } from './caret';
import type { TextField } from './text-field';

type InputProps = Pick<
  TextInputProps,
  'autoCapitalize' | 'autoComplete' | 'autoCorrect' | 'keyboardType' | 'maxLength' | 'returnKeyType'
>;

export interface TextFieldProps extends InputProps {
  /** A multi-line input that grows with its text. */
  autoExpand?: boolean;
  multiline?: boolean;
  /** False keeps the browser from filling it in. */
  autoFill?: boolean;
  autoFocus?: boolean;
  captionStyle?: StyleValue;
  /** A line under the input. */
  description?: ReactNode;
  /** Decides whether the caption has to make room. */
  hasValue?(value: unknown): boolean;
  hideUnderLine?: boolean;
  icon?: ReactNode;
  iconStyle?: StyleValue;
  iconContainerStyle?: StyleValue;
  /** What a screen reader calls the icon. */
  iconLabel?: string;
  iconTestID?: string;
  iconEventID?: string;
  iconDisabled?: boolean;
  onIconPress?: Handler<[event: unknown]>;
  inputStyle?: StyleValue;
  textInputContainerStyle?: StyleValue;
  /** "placeholder" shows the caption in the empty input only. */
  labelPosition?: 'placeholder' | (string & {});
  /** An empty field that can't be changed stays quite empty. */
  lowerDisabledCaption?: boolean;
  secureTextEntry?: boolean;
  /** False leaves the text to the input itself, which spares a drawing for each keystroke. */
  realTimeUpdates?: boolean | ((field: unknown) => boolean);
  renderCaption?(props: CaptionRenderProps): ReactNode;
  selectionRange?: SelectionRange | null;
  type?: string;
  fieldThumb?: ImageProps['source'];
  /** What the browser fills in; by default it follows from the field's name. */
  name?: string;
}

export interface TextFieldState {
  sceneMounted: boolean;
  /** The selection to impose at the next drawing. */
  selectionRange: SelectionRange | null;
  secureTextEntry: boolean;
  /** The browser has filled in a text that the page can't read yet. */
  webKitAutoFill: boolean;
}

export type TextFieldRenderProps = ReturnType<TextField['getTextFieldProps']>;

export interface CaptionRenderProps {
  captionCaptureRef: TextField['captureCaption'];
  captionClassName: string;
  captionPositionStyle: StyleValue;
  captionStyle: StyleValue;
  captionPositionStyleNames: StyleInput;
  captionStyleNames: StyleInput;
  onCaptionLayout: TextField['onCaptionLayout'];
  renderDefaultCaption(props: CaptionRenderProps): ReactNode;
  caption: ReactNode;
  [prop: string]: unknown;
}
