import type { ReactNode } from 'react';
import type { Handler, StyleValue } from '@/framework';
import type { FormatterMode } from '@/utils';
import type { Caption } from '../../caption/caption';

/** What formatters are told besides the value; the field's flags are among it. */
export interface FormatOptions {
  /** What the formatter answered last time in this direction. */
  oldValue?: unknown;
  /** False when the value is only read. */
  update?: boolean;
  userInitiated?: boolean;
  focussed?: boolean;
  [option: string]: unknown;
}

export interface ValueOptions {
  /** The person did it: an error goes away, and `onChange` is called. */
  userInitiated?: boolean;
  /** The control shows the value already, so nothing is drawn. */
  skipStateUpdate?: boolean;
  event?: unknown;
  /** When reading: the value as it displays ("format"). */
  format?: FormatterMode;
}

export interface FieldProps {
  caption?: Caption;
  /** Its name for screen readers, where the caption stands outside the field. */
  accessibilityLabel?: string;
  /** The path of the value in the form's data; by default it follows from the caption. */
  field?: string;
  value?: unknown;
  /** Counts while `value` is not given. */
  defaultValue?: unknown;
  /** Fills the empty field when it first gets the focus. */
  initialValue?: unknown;
  skipFormRegistration?: boolean;
  /** "page" or "flow/page": whose developer data gives the default value. */
  pageDataSource?: string;
  /** Names the component that Enter presses: its reference, its id or its `eventID`. */
  actionable?: boolean | string;
  onFormatValue?: Handler<[value: unknown, direction: FormatterMode, options: FormatOptions]>;
  /** Called for what the person changes only. */
  onChange?: Handler<[value: unknown, event: unknown, field: unknown]>;
  /** Called for each write, and once for the first value. */
  onValueChange?: Handler<[value: unknown, userInitiated: boolean, event: unknown, field: unknown]>;
  onFocus?: Handler<[event: unknown, value: unknown, input: unknown, field: unknown]>;
  onBlur?: Handler<[event: unknown, value: unknown, input: unknown, field: unknown]>;
  onSubmitEditing?: Handler<[value: unknown, event: unknown, reverse: unknown, field: unknown]>;
  onClearIconPress?: Handler<[event: unknown]>;
  inputRef?(input: unknown): unknown;
  readOnly?: boolean;
  viewOnly?: boolean;
  error?: boolean;
  focussed?: boolean;
  hovered?: boolean;
  canClear?: boolean;
  noOptional?: boolean;
  theme?: 'default' | 'auth' | (string & {});
  tooltip?: string;
  tooltipSide?: string;
  tooltipType?: string;
  /** Text that is cut off shows in a tooltip. */
  autoTooltip?: boolean;
  style?: StyleValue;
  wrapperStyle?: StyleValue;
  inputWrapperStyle?: StyleValue;
  fieldStyle?: StyleValue;
  customStyles?: Readonly<Record<string, StyleValue>>;
  eventID?: string;
  /** How many columns of its form it spans. */
  colSpan?: number | string;
  formFieldWrapperStyle?: StyleValue;
  children?: ReactNode;
}

export interface FieldState {
  /** The field's value as callers get it, not as it is formatted for display. */
  value: unknown;
  tooltip: string | undefined;
  height: number;
}

/** What a field uses of its native control. */
export type FieldInput = HTMLInputElement | HTMLTextAreaElement;
