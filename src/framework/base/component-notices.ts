import type { ReactElement } from 'react';
import type { AlertModalProps, ConfirmModalProps } from '@/app/kit';
import { langTerm, langTermExists } from '@/language';
import { DEFAULT_SUPPORT_NUMBER, getErrorText, MAX_ERROR_LENGTH, noe, prettify } from '@/utils';
import { ComponentServices } from './component-services';
import { settleEntries } from './entries';
import type { ModalRequest } from './named-modals';
import type { Closer, ModalContext, Toast, ToastContent, ToastType } from './services';

/** An error that names its kind, and maybe the one that it came from. */
export interface TypedError extends Error {
  type?: string;
  originalError?: unknown;
  originalErrorMessage?: string;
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

  pushModal(...request: ModalRequest): Closer | undefined {
    return this.getModalContext()?.pushModal(...request);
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

  showConfirmModal(options: ConfirmModalProps): Closer | undefined {
    return this.getModalContext()?.showConfirmModal(options);
  }

  showToast(toast: Toast): Closer | undefined {
    return this.getApp()?.pushToast(toast);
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

  /** For what a person has asked for, such as a save. A notice about anything else goes through `showToast`. */
  showToastError(error: unknown, action?: Toast['action'], overlay?: boolean): Closer | undefined {
    settleEntries(false);
    return this._showToast('error', this.getErrorMessage(error), action, overlay);
  }

  /** As `showToastError`. */
  showToastSuccess(message: ToastContent, action?: Toast['action'], overlay?: boolean): Closer | undefined {
    settleEntries(true);
    return this._showToast('success', message, action, overlay);
  }

  showToastWarning(message: ToastContent, action?: Toast['action'], overlay?: boolean): Closer | undefined {
    return this._showToast('warning', message, action, overlay);
  }

  _showToast(type: ToastType, message: ToastContent, action: Toast['action'], overlay: boolean | undefined) {
    return this.showToast(
      typeof message === 'string'
        ? { message, type, overlay, action }
        : { type, overlay, action, ...message },
    );
  }

  // ---------------------------------------------------------------- errors

  /** What a person is told about an error. */
  getErrorMessage(error: unknown): string {
    const { originalError, message } = (error ?? {}) as TypedError;
    const text = this._describeError(originalError ?? error);
    return originalError && message ? `${message.replace(/[!?.]+$/, '')}: ${text}` : text;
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
      selectors.getPracticePreferenceValue(state, 'support_phone_number', DEFAULT_SUPPORT_NUMBER),
    );
    return String(phone ? langTerm('system_error', { phone }) : langTerm('error_generic_error_message'));
  }

  throwError(type: string, message: string, extra: Record<string, unknown> = {}): never {
    const error: TypedError = Object.assign(new Error(message), { type }, extra);
    if (error.originalError instanceof Error)
      error.originalErrorMessage = this.getErrorMessage(error.originalError);
    throw error;
  }

  errorIsType(type: string | undefined, error: unknown): boolean {
    return Boolean(type && error && (error as TypedError).type === type);
  }
}
