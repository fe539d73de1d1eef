import { langTerm } from '@/language';
import { addPendingUnloadTask, removePendingUnloadTask } from '@/platform';
import { createResolvable } from '@/utils';
import type { Component } from '../core';

/** A field as far as its entry can be lost. */
export interface EntryField {
  value(): unknown;
}

/** What can be locked: a form, or an editor that stands alone. */
export interface EntryHolder extends Component {
  getPlace(): object;
  hasLeft(): boolean;
  /** While it is locked, what stands in it can be read, but not changed. */
  lock(isLocked: boolean): void;
  showToastWarning(message: string): unknown;
}

interface Worker {
  isWaiting(): boolean;
  getPlace(): object;
}

/** Between two steps of a save nobody waits for a moment. Milliseconds. */
const STEP_TIME = 50;

const held = new Set<Entries>();

/** The worker has begun or ended to wait: what was handed in beside it is locked for as long. */
export function followWork(worker: Worker): void {
  for (const entries of held) entries.follow(worker);
}

/** Those that are lost with the forms that the function names. */
export const findEntries = (isLeft: (form: Component) => boolean): Entries[] =>
  [...held].filter((entries) => isLeft(entries.form) && entries.isPending());

/** The session ends, and says itself what is lost with it. */
export function giveUpEntries(): void {
  for (const entries of held) entries.giveUp();
}

/** The session has ended under what is on its way: nothing will tell whether it was saved. */
export function loseEntries(): void {
  for (const entries of held) entries.lose();
}

/** The person is told how a save went. After a failure, what its form has handed in may exist nowhere else. */
export function settleEntries(isSaved: boolean): void {
  // What a page is told while it slides away is about the next one.
  for (const entries of held) if (!entries.form.hasLeft()) entries.settle(isSaved);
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
  #isLost = false;
  /** From the handing in until those who wait for the answer have it. */
  #isOnItsWay = false;
  readonly #waiting = new Set<Worker>();

  constructor(readonly form: EntryHolder) {}

  /** The person changes the field, whose value is still the former one. */
  note(field: EntryField): void {
    if (this.#isHandedIn) this.#before.clear();
    if (!this.#before.has(field)) this.#before.set(field, contentOf(field.value()));
    this.#isHandedIn = false;
    this.#isOnItsWay = false;
    this.#isGivenUp = false;
    held.add(this);
    addPendingUnloadTask(this.#unloadTask);
  }

  forget(field: EntryField): void {
    this.#before.delete(field);
  }

  isPending(): boolean {
    if (this.#isGivenUp) return false;
    if (this.#isLost) return true;
    if (this.#isHandedIn) return false;
    return [...this.#before].some(([field, before]) => contentOf(field.value()) !== before);
  }

  /** The form's values are right, and on their way to be saved. */
  handIn(): void {
    this.#isHandedIn = true;
    this.#isOnItsWay = true;
    held.add(this);
  }

  /** What was sent stays as it was sent: more would be lost, or saved with a part of it. */
  follow(worker: Worker): void {
    if (!this.#isOnItsWay || worker.getPlace() !== this.form.getPlace()) return;
    if (worker.isWaiting()) {
      this.#waiting.add(worker);
      this.form.lock(true);
    } else if (this.#waiting.delete(worker)) this.form.delay(() => this.#unlock(), STEP_TIME, 'unlock');
  }

  #unlock(): void {
    if (this.#waiting.size > 0) return;
    this.#isOnItsWay = false;
    this.form.lock(false);
  }

  settle(isSaved: boolean): void {
    if (this.#isHandedIn && isSaved) this.#before.clear();
    this.#isHandedIn = false;
  }

  lose(): void {
    if (this.#waiting.size === 0) return;
    this.#isLost = true;
    addPendingUnloadTask(this.#unloadTask);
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
