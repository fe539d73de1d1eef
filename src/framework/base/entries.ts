import { addPendingUnloadTask, removePendingUnloadTask } from '@/platform';
import { createResolvable } from '@/utils';
import type { Component } from '../core';

/** A field as far as its entry can be lost. */
export interface EntryField {
  value(): unknown;
}

const held = new Set<Entries>();

/** Those that are lost with the forms that the function names. */
export const findEntries = (isLeft: (form: Component) => boolean): Entries[] =>
  [...held].filter((entries) => isLeft(entries.form) && entries.isPending());

/** The session ends, and says itself what is lost with it. */
export function giveUpEntries(): void {
  for (const entries of held) entries.giveUp();
}

/** The person is told how a save went. After a failure, what its form has handed in may exist nowhere else. */
export function settleEntries(isSaved: boolean): void {
  for (const entries of held) entries.settle(isSaved);
}

/** Blanks, nothing, and a box that isn't ticked are all the same: no entry. */
function contentOf(value: unknown): string {
  const content = JSON.stringify(value, (_name, part) =>
    typeof part === 'string' ? part.trim() || undefined : part || undefined,
  );
  return /^(\{\}|\[\])$/.test(content) ? '' : (content ?? '');
}

/** What a person has entered into a form and has not handed in. Of the values, only the former ones are kept. */
export class Entries {
  /** Settles when the form is gone. */
  readonly ended = createResolvable();
  readonly #before = new Map<EntryField, string>();
  readonly #unloadTask = Object.assign(this.ended, { isPending: () => this.isPending() });
  #isHandedIn = false;
  #isGivenUp = false;

  constructor(readonly form: Component) {}

  /** The person changes the field, whose value is still the former one. */
  note(field: EntryField): void {
    if (this.#isHandedIn) this.#before.clear();
    if (!this.#before.has(field)) this.#before.set(field, contentOf(field.value()));
    this.#isHandedIn = false;
    this.#isGivenUp = false;
    held.add(this);
    addPendingUnloadTask(this.#unloadTask);
  }

  forget(field: EntryField): void {
    this.#before.delete(field);
  }

  isPending(): boolean {
    if (this.#isHandedIn || this.#isGivenUp) return false;
    return [...this.#before].some(([field, before]) => contentOf(field.value()) !== before);
  }

  /** The form's values are right, and on their way to be saved. */
  handIn(): void {
    this.#isHandedIn = true;
  }

  settle(isSaved: boolean): void {
    if (this.#isHandedIn && isSaved) this.#before.clear();
    this.#isHandedIn = false;
  }

  /** The person has chosen to leave without them. */
  giveUp(): void {
    this.#isGivenUp = true;
  }

  end(): void {
    held.delete(this);
    removePendingUnloadTask(this.#unloadTask);
    this.ended.resolve();
  }
}
