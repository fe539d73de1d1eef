import type { ReactElement } from 'react';
import type { AlertModalProps, ConfirmModalProps } from '@/app/kit';
import { langTerm, langTermExists } from '@/language';
import { type DataStore, type ID, isPatientUser, nameFirst, type User, type Visit } from '@/store';
import { getErrorText, MAX_ERROR_LENGTH, noe, prettify } from '@/utils';
import { ComponentServices } from './component-services';
import type { ModalRequest } from './named-modals';
import type { Closer, ModalContext, Toast, ToastContent, ToastType } from './services';

/** An error that names its kind, and maybe the one that it came from. */
export interface TypedError extends Error {
  type?: string;
  originalError?: unknown;
  originalErrorMessage?: string;
}

/** What takes each failure off the screen, by what has failed: the next try may come from a new component of the same kind. */
const makeFailures = () => new Map<string, Closer | undefined>();

/** Of all that an action is given, only ids tell one appointment from another. */
const getID = (value: unknown): unknown =>
  typeof value === 'number' ? value : (value as { id?: ID } | null | undefined)?.id;

/** Errors that a person has been told of: they are not reported as faults. */
const shownErrors = new WeakSet<object>();

/** Where a component and its page may hold the person whom they are about. */
interface Holder {
  props?: { visit?: Visit; patient?: User; user?: User };
  state?: { visit?: Visit; patient?: User; user?: User };
}

/** What a component tells and asks the person: modals, toasts, and the words for an error. */
export class ComponentNotices<P = {}, S = {}> extends ComponentServices<P, S> {
  // ---------------------------------------------------------------- modals and toasts

  getModalContext(): ModalContext | undefined {
    return (
      this.getReference<ModalContext>('modalContext') ??
      (this.context.modalContext as ModalContext) ??
      this.getApp()
    );
  }

  /** Not once the person has gone on: it would open over something else. */
  pushModal(...request: ModalRequest): Closer | undefined {
    return this.hasLeft() ? undefined : this.getModalContext()?.pushModal(...request);
  }

  popModal(modal?: ReactElement): void {
    this.getModalContext()?.popModal(modal);
  }

  popAllModals(): void {
    this.getModalContext()?.popAllModals();
  }

  showAlertModal(options: AlertModalProps): Closer | undefined {
    return this.getModalContext()?.showAlertModal(options);
  }

  /** As `pushModal`. */
  showConfirmModal(options: ConfirmModalProps): Closer | undefined {
    return this.hasLeft() ? undefined : this.getModalContext()?.showConfirmModal(options);
  }

  showToast(toast: Toast): Closer | undefined {
    return this.isForFormerAccount() ? undefined : this.getApp()?.pushToast(toast);
  }

  popToast(...toasts: Toast[]): void {
    this.getApp()?.popToast(...toasts);
  }

  popLastToast(): void {
    this.getApp()?.popLastToast();
  }

  popAllToasts(): void {
    this.getApp()?.popAllToasts();
  }

  showToastError(error: unknown, action?: Toast['action'], overlay?: boolean): Closer | undefined {
    if (error instanceof Object) shownErrors.add(error);
    return this._showToast('error', this.getErrorMessage(error), action, overlay);
  }

  showToastSuccess(message: ToastContent, action?: Toast['action'], overlay?: boolean): Closer | undefined {
    return this._showToast('success', message, action, overlay);
  }

  showToastWarning(message: ToastContent, action?: Toast['action'], overlay?: boolean): Closer | undefined {
    return this._showToast('warning', message, action, overlay);
  }

  _showToast(type: ToastType, message: ToastContent, action: Toast['action'], overlay: boolean | undefined) {
    return this.showToast(
      typeof message === 'string'
        ? { message: this.sayWhose(message), type, overlay, action }
        : { type, overlay, action, ...message },
    );
  }

  // ---------------------------------------------------------------- tries

  /**
   * Does what the person has asked for. A failure reaches the caller too, who needs no `catch` without a use for it. It
   * is shown until a later try of the same succeeds: of that name, for that patient and for the records `about`.
   */
  attempt<T>(name: string, work: () => T | PromiseLike<T>, about: readonly unknown[] = []): Promise<T> {
    const attempt = this._runAttempt(name, work, about);
    attempt.catch(() => {});
    return attempt;
  }

  async _runAttempt<T>(name: string, work: () => T | PromiseLike<T>, about: readonly unknown[]): Promise<T> {
    const patient = this.getPatientInHand();
    const failures = this._getFailures();
    const failure = this._nameFailure(name, patient, about);
    // A failure that comes while this try runs belongs to another one, and stays.
    const close = failures.get(failure);
    try {
      const result = await work.call(this);
      if (close && failures.get(failure) === close) close();
      return result;
    } catch (error) {
      this.showFailure(name, error, patient, about);
      throw error;
    }
  }

  showFailure(
    name: string,
    error: unknown,
    patient = this.getPatientInHand(),
    about: readonly unknown[] = [],
  ): void {
    const message = this.getErrorMessage(error);
    const named = this.sayWhose(message, patient);
    const close = this.showToastError(named === message ? error : named);
    this._getFailures().set(this._nameFailure(name, patient, about), close);
    if (error instanceof Object) shownErrors.add(error);
  }

  _getFailures() {
    return (this.getStore() as DataStore | undefined)?.signIn.own(makeFailures) ?? makeFailures();
  }

  _nameFailure(name: string, patient: User | undefined, about: readonly unknown[]): string {
    return [this.getComponentName(), name, patient?.id, ...about.map(getID)].join('/');
  }

  /** An error that the person has been told of is no fault of the application. */
  override airbrakeError(message: unknown, detail?: unknown): void {
    const wasShown = [message, detail].some((error) => error instanceof Object && shownErrors.has(error));
    if (!wasShown) super.airbrakeError(message, detail);
  }

  // ---------------------------------------------------------------- whose it is

  /** The patient of that visit; without one, whom this component, or else its page, is about. */
  getPatientInHand(visitID?: ID): User | undefined {
    return this.getStore(({ state, selectors }) => {
      if (visitID) return selectors.getVisitPatient(state, selectors.getVisit(state, visitID));
      for (const holder of [this, this.context.place] as (Holder | undefined)[]) {
        const { visit, patient, user } = { ...holder?.props, ...holder?.state };
        const person = patient ?? selectors.getVisitPatient(state, visit) ?? (isPatientUser(user) && user);
        if (person) return person;
      }
      return undefined;
    });
  }

  /** What comes when the person has turned to another patient names its own. */
  sayWhose(message: string, patient = this.getPatientInHand()): string {
    const named = nameFirst(message, patient);
    if (!patient || named === message) return message;
    const isPlain = this.getStore(({ state, selectors }) => {
      if (selectors.isCurrentUserAPatient(state))
        return selectors.getCurrentUserID(state) === patient.id || (this.canUpdateState() && !this.hasLeft());
      const shownID = selectors.getCurrentVisit(state)?.patient_id;
      return shownID ? shownID === patient.id : !this.hasLeft();
    });
    return isPlain ? message : named;
  }

  // ---------------------------------------------------------------- errors

  /** What a person is told about an error. */
  getErrorMessage(error: unknown): string {
    const { originalError, message } = (error ?? {}) as TypedError;
    const inner = this._describeError(originalError ?? error);
    const text = originalError && message ? `${message.replace(/[!?.]+$/, '')}: ${inner}` : inner;
    // Not the error itself: it can hold what was typed, passwords too.
    console.log('An error happened!', text);
    return text;
  }

  _describeError(error: unknown): string {
    const { error_codes: codes, errors } = (error ?? {}) as { error_codes?: unknown; errors?: unknown };
    if (!noe(codes)) {
      const texts = [codes]
        .flat()
        .filter(Boolean)
        .map((code, index) => this._describeErrorCode(code, errors, index).trim());
      return texts.map((text) => (/[?!.]$/.test(text) ? text : `${text}.`)).join(' ');
    }
    const text = getErrorText(error, () => this._getSystemErrorText());
    return text.length > MAX_ERROR_LENGTH || /<html/i.test(text) ? this._getSystemErrorText() : text;
  }

  _describeErrorCode(code: unknown, errors: unknown, index: number): string {
    const term = `error_${String(code).replaceAll('-', '_')}`;
    if (langTermExists(term)) return langTerm(term);
    if (Array.isArray(errors) && !noe(errors[index])) return String(errors[index]);
    if (typeof errors === 'string' && errors) return errors;
    return code instanceof Error ? code.message : prettify(String(code).replace(/-+/g, ' '), true);
  }

  /** "Call us": the sentence for what can't be explained. */
  _getSystemErrorText(): string {
    const phone = this.getStore(({ state, selectors }) =>
      selectors.getPracticePreferenceValue(state, 'support_phone_number'),
    );
    return String(phone ? langTerm('system_error', { phone }) : langTerm('error_generic_error_message'));
  }

  throwError(type: string, message: string, extra: Record<string, unknown> = {}): never {
    const error: TypedError = Object.assign(new Error(message), { type }, extra);
    if (error.originalError instanceof Error)
      error.originalErrorMessage = this.getErrorMessage(error.originalError);
    // A validation error is shown in its form, and is no fault to be reported.
    if (type === 'Validation') shownErrors.add(error);
    throw error;
  }

  errorIsType(type: string | undefined, error: unknown): boolean {
    return Boolean(type && error && (error as TypedError).type === type);
  }
}
