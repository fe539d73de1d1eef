import type { ReactNode } from 'react';
import type { StyleValue } from '@/framework';
import { noe } from '@/utils';
import { AdvancedText } from '../advanced-text/advanced-text';

export type Caption = ReactNode | (() => ReactNode);

export interface CaptionOptions {
  caption?: Caption;
  /** Takes the place of an empty caption. */
  defaultValue?: Caption;
  style?: StyleValue;
  /** False gives a text caption as its trimmed text. */
  asElement?: boolean;
}

const resolve = (caption: Caption, receiver: unknown): ReactNode =>
  typeof caption === 'function' ? caption.call(receiver) : caption;

/** A caption ready to be drawn. Elements stay as they are. */
export function getCaption(
  this: unknown,
  { caption, defaultValue, style, asElement = true }: CaptionOptions,
): ReactNode {
  const given = resolve(caption, this);
  const value = noe(given) ? resolve(defaultValue, this) : given;
  if (typeof value !== 'string' && typeof value !== 'number' && typeof value !== 'boolean') return value;
  if (!asElement) return String(value).trim();
  return (
    <AdvancedText style={style} raw>
      {String(value)}
    </AdvancedText>
  );
}
