import { langTerm } from '@/language';
import { addPendingUnloadTask, holdSession, removePendingUnloadTask } from '@/platform';
import { createResolvable } from '@/utils';
import type { Component } from '../core';

/** A field as far as its entry can be lost. */
export interface EntryField {
  value(): unknown;
}

/** What can be locked: a form, or an editor that stands alone. */
export interface EntryHolder extends Component {
  hasLeft(): boolean;
  /** While it is locked, what stands in it can be read, but not changed. */
  lock(isLocked: boolean): void;
  showToastWarning(message: string): unknown;
}

const held = new Set<Entries>();

/** The unsaved entries of the forms that the function names. */
export const findEntries = (isLeft: (form: Component) => boolean): Entries[] =>
  [...held].filter((entries) => isLeft(entries.form) && entries.isPending());

/** For the end of the session, which tells the person itself what is lost. */
export function giveUpEntries(): void {
  for (const entries of held) entries.giveUp();
}

/** Blanks, nothing, and a box that isn't ticked are all the same: no entry. */
function contentOf(value: unknown): string {
  const content = JSON.stringify(value, (_name, part) =>
    typeof part === 'string' ? part.trim() || undefined : part || undefined,
  );
  return /^(\{\}|\[\])$/.test(content) ? '' : (content ?? '');
}

/** What a person has entered into a form and not saved. Of the values, only the former ones are kept. */
export class Entries {
  /** Settles when the form is gone. */
  readonly ended = createResolvable();
  readonly #before = new Map<EntryField, string>();
  /** The fields of a save that has failed: it may have arrived all the same. */
  #unanswered: readonly EntryField[] = [];
  readonly #unloadTask = Object.assign(this.ended, { isPending: () => this.isPending() });
  #isGivenUp = false;
  /** How many saves are under way. */
  #saves = 0;

  constructor(readonly form: EntryHolder) {}

  /** The person changes the field, whose value is still the former one. */
  note(field: EntryField): void {
    if (!this.#before.has(field)) this.#before.set(field, contentOf(field.value()));
    this.#isGivenUp = false;
    held.add(this);
    addPendingUnloadTask(this.#unloadTask);
  }

  forget(field: EntryField): void {
    this.#before.delete(field);
  }

  /** True when the service may hold a value whose save seemed to fail, so that a change back has to be sent, too. */
  isUnanswered(field: EntryField): boolean {
    return this.#unanswered.includes(field);
  }

  isPending(): boolean {
    if (this.#isGivenUp || this.#saves > 0) return false;
    return [...this.#before].some(([field, before]) => contentOf(field.value()) !== before);
  }

  /**
   * Does the work that saves what was entered. Nothing more can be entered meanwhile: it would be lost, or saved with a
   * part of it. When the work fails or answers false, the entries are still to be saved.
   */
  async save<T>(work: () => T | PromiseLike<T>): Promise<T> {
    this.#saves += 1;
    this.form.lock(true);
    const unanswered = [...this.#unanswered, ...this.#before.keys()];
    try {
      const result = await holdSession((async () => work())());
      if (result !== false) this.#before.clear();
      this.#unanswered = [];
      return result;
    } catch (error) {
      this.#unanswered = unanswered;
      throw error;
    } finally {
      this.#saves -= 1;
      if (this.#saves === 0) this.form.lock(false);
    }
  }

  /** The person has chosen to go without them. */
  giveUp(): void {
    this.#isGivenUp = true;
  }

  /**
   * The form is gone. Every way out that a person chooses asks first: what still stands here has gone with its page,
   * dialog or side bar tab by itself.
   */
  end(): void {
    if (this.form.hasLeft() && this.isPending()) this.form.showToastWarning(langTerm('entries_not_saved'));
    held.delete(this);
    removePendingUnloadTask(this.#unloadTask);
    this.ended.resolve();
  }
}
