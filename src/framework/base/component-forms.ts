import { formDataHasChanged } from '@/store';
import { get, noe } from '@/utils';
import { ComponentDocuments } from './component-documents';
import type { Closer } from './services';

export type FormData = Record<string, unknown>;

/** What a page uses of its form. */
export interface FormReference {
  validate(silent?: boolean): Promise<unknown>;
  /** Does the work that saves what was entered, and is locked meanwhile. */
  saveEntries<T>(work: () => T | PromiseLike<T>): Promise<T>;
  value(data?: FormData): FormData;
  /** What the screen gives the fields at this moment, as `value` would answer it. */
  getGivenData?(): FormData | undefined;
  clear(userInitiated?: boolean): unknown;
  isValidField(name: string): boolean;
  allFieldsAreValid(): boolean;
  allFieldsAreValidExcept(names: readonly string[]): boolean;
}

/** Milliseconds within which a page that has come to rest draws what was held back. */
const DRAWING_MS = 30;

interface FieldError {
  message?: string;
  /** Resolves when the field has become right. */
  promise?: Promise<unknown>;
}

export class ComponentForms<P = {}, S = {}> extends ComponentDocuments<P, S> {
  declare onFormReferenceSet?: (form: FormReference) => unknown;
  setFormReference(form: FormReference | null): void {
    this.setReference('form', form);
    if (form) this.onFormReferenceSet?.(form);
  }

  _findForm(name: string): FormReference | undefined {
    return this.getReference<FormReference>(name) ?? (Reflect.get(this, name) as FormReference | undefined);
  }

  _needForm(name: string): FormReference {
    const form = this._findForm(name);
    if (!form) throw new Error(`'${name}' reference must be present`);
    return form;
  }

  /** Runs the work on the form; what is wrong with its fields is shown, and thrown as a "Validation" error. */
  async _withForm<T>(name: string, work: (form: FormReference) => T | PromiseLike<T>): Promise<T> {
    // While a page slides in, its form may not be drawn yet: a press waits for it.
    let isHeldBack = this.areUpdatesFrozen();
    while (isHeldBack && !this._findForm(name)) {
      isHeldBack = this.areUpdatesFrozen();
      await this.delay(null, DRAWING_MS);
    }
    const form = this._needForm(name);
    try {
      return await work(form);
    } catch (error) {
      return this.throwError('Validation', this.defaultValidateErrorHandler(error));
    }
  }

  async validateFormData(name = 'form'): Promise<void> {
    await this._withForm(name, (form) => form.validate());
  }

  /** The values of the form, as the record that its fields make up. */
  getFormData<T extends object = FormData>(validate?: boolean, name?: string, silent?: boolean): Promise<T>;
  async getFormData(validate = true, name = 'form', silent = false): Promise<FormData> {
    if (!validate) return this._needForm(name).value();
    return this._withForm(name, async (form) => {
      await form.validate(silent);
      return form.value();
    });
  }

  /**
   * Hands the values of the form to the work that saves them. Until that has ended, the form is locked and the session
   * is held. When the work fails or answers false, leaving still asks about what was entered.
   */
  async save<T, D extends object = FormData>(
    work: (values: D) => T | PromiseLike<T>,
    name = 'form',
  ): Promise<T> {
    const values = await this.getFormData<D>(true, name);
    return this._needForm(name).saveEntries(() => work.call(this, values));
  }

  /** A form that has gone meanwhile takes nothing. */
  async setFormData(data: FormData, name = 'form'): Promise<void> {
    if (this._findForm(name)) await this._withForm(name, (form) => form.value(data));
  }

  /** A form that has gone meanwhile needs no clearing. */
  async clearFormData(userInitiated?: boolean, name = 'form'): Promise<void> {
    if (this._findForm(name)) await this._withForm(name, (form) => form.clear(userInitiated));
  }

  isValidField(field: string, name = 'form'): boolean {
    return this._findForm(name)?.isValidField(field) ?? false;
  }

  allFieldsAreValid(name = 'form'): boolean {
    return this._findForm(name)?.allFieldsAreValid() ?? false;
  }

  allFieldsAreValidExcept(fields: readonly string[], name = 'form'): boolean {
    return this._findForm(name)?.allFieldsAreValidExcept(fields) ?? false;
  }

  hasFormDataChanged(data: FormData, name = 'form'): boolean {
    const given = this._findForm(name)?.getGivenData?.() ?? {};
    return formDataHasChanged(given, data);
  }

  /**
   * What was changed in the form, to be saved without undoing other people's changes since. A field can begin
   * with a proposal, which is saved, too, as long as the record has no value there.
   */
  getChangedData<T extends FormData>(data: T, record: object = {}, name = 'form'): T {
    const given = this._findForm(name)?.getGivenData?.();
    const isNew = ([field, value]: [string, unknown]) =>
      formDataHasChanged({ value: given?.[field] }, { value }) || (noe(get(record, field)) && !noe(value));
    return Object.fromEntries(Object.entries(data).filter(isNew)) as T;
  }

  showValidationError(message: string): Closer | undefined {
    return this.showToastError(message);
  }

  /** Shows what is wrong until every field is right, and answers the text. */
  defaultValidateErrorHandler(error: unknown): string {
    const errors = [
      (error as { errors?: FieldError | FieldError[] })?.errors ?? error,
    ].flat() as FieldError[];
    const text = errors.map(({ message }) => message).join('. ');
    // Only the messages are logged: the errors themselves carry what was typed.
    console.log(
      'Error promises: ',
      errors.map(({ message }) => message),
    );
    const close = this.showValidationError(text);
    // A failure that comes from no field can't be corrected in one: its toast stays.
    const corrections = errors.map(({ promise }) => promise);
    if (close && corrections.every(Boolean)) Promise.all(corrections).then(close, () => {});
    return text;
  }
}
