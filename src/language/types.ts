import type { ReactElement, ReactNode } from 'react';
import type { TermKey } from './english';

/** What a text becomes when elements stand among its parameters: its pieces, in order. */
export type RichText = (string | ReactElement)[];

/** The values of a text's placeholders, by name. `format` is a template for the finished text: "{^term}: ". */
export type TermParams = object;

/** Plain text, unless a parameter may hold an element. */
export type TermText<P extends TermParams> = [Extract<P[keyof P], ReactElement | (() => ReactNode)>] extends [
  never,
]
  ? string
  : string | RichText;

export interface TermContext {
  /** Fills the placeholders of a template from the caller's parameters. */
  format(template: string): string | RichText;
  params: Readonly<Record<string, unknown>>;
  /** Whether every one of these parameters has a value. */
  hasParams(...names: string[]): boolean;
}

/** A text that is made when it is looked up. */
export type TermFunction = (context: TermContext) => string | RichText | undefined;

/** Names a text where a ready one may stand too. */
export interface TermReference {
  term: TermKey | readonly TermKey[];
  params?: TermParams;
}

export interface LocaleTable {
  chart_cosigned: string;
  currancy: string;
  name: string;
  numberCombinator: string;
  numbers: Readonly<Record<string, string>>;
  radix: string;
  signed_by_system: string;
  system_auto_signed_on: string;
  thousands: string;
  terms: Readonly<Record<string, string | TermFunction>>;
}
