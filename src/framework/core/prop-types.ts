import type { TermReference } from '@/language';
import type { Component } from './component';

type ArgumentsOf<A> = [A] extends [unknown[]] ? A : [args: A];

/**
 * A property that tells its owner of something: `Handler` without arguments, `Handler<{ visit: Visit }>` with one
 * record, `Handler<[value: string, event: unknown]>` with a list. Where its component asks, an answer of false
 * refuses, and a promise is awaited.
 */
// Declared as a method, so that a subclass may narrow the arguments of an inherited handler.
export type Handler<A = []> = { handle(...args: ArgumentsOf<A>): unknown }['handle'];

/** What a resolvable property is called with: its component, and that one's properties as they were given. */
export interface ResolverArguments {
  ref: Component;
  refProps: Readonly<Record<string, unknown>>;
}

type OrTerm<T> = T | (string extends T ? TermReference : never);

/** A property in `resolvableProps`: its value, a term in place of a text, or a function that answers either. */
export type ResolvableProp<T> = OrTerm<T> | ((args: ResolverArguments) => OrTerm<T> | undefined);

type AnyFunction = (...args: never[]) => unknown;

/** What the component reads of a resolvable property. */
export type Resolved<V> = Exclude<V, AnyFunction | TermReference>;

/** The names of those properties that may hold a function. */
export type CallbackName<P> = keyof {
  [K in keyof P as [Extract<P[K], AnyFunction>] extends [never] ? never : K]: true;
} &
  keyof P &
  string;

export type CallbackAnswer<F> = F extends (...args: never[]) => infer R ? R : never;

/** Some values of a state. Without the extra member, a component that declares no state could set any key. */
export type StateChanges<S> = Partial<S> & { [NO_KEY]?: never };

declare const NO_KEY: unique symbol;
