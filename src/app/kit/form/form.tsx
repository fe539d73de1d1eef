import { Children, isValidElement, type ReactNode } from 'react';
import {
  type Component,
  componentFactory,
  Entries,
  Focusable,
  type FocusRequest,
  type FormData,
  type StyleInput,
  type StyleValue,
  type Values,
} from '@/framework';
import { getNativeEvent, keepFocusWithin, preventEventDefault } from '@/platform';
import { type ErrorRecord, noe, selectFirst, toNumber } from '@/utils';
import { ContainerView } from '../container-view/container-view';
import type { FocusableComponent } from '../frame/focus-order';
import { readFormValue, writeFormValue } from './form-data';
import { type GridCell, layOutGrid } from './form-grid';
import { formStyles } from './form-styles';

/** What a form asks of whatever stands in it. */
export interface FormField extends Component {
  getFieldName(): string | undefined;
  value(value?: unknown): unknown;
  /** What its screen gives it, in the form that `value` has. */
  getDefaultValue?(): unknown;
  validate(value: unknown, options: { formData: FormData }, silent: boolean): Promise<unknown>;
  clearValue?(userInitiated?: boolean): unknown;
  canReceiveFocus?(): boolean;
}

/** What is wrong with one field. */
export interface FormError extends Partial<ErrorRecord> {
  /** Resolves when the field's error is gone. */
  promise?: Promise<unknown>;
  field?: { id: string; element: Component; field: string | undefined; value: unknown };
}

/** How a form rejects: with what its fields, or all of them together, have to say. */
export class FormFailure extends Error {
  override name = 'FormFailure';

  constructor(readonly errors: readonly FormError[]) {
    super('Form validation failed');
  }
}

export interface FormProps {
  /** The form's name within an outer form. */
  field?: string;
  columns?: number;
  /** Keeps the columns on a phone, too. */
  forceMobileColumns?: boolean;
  fieldSpacing?: number;
  horizontalFieldSpacing?: number;
  verticalFieldSpacing?: number;
  fieldWrapperStyle?: StyleValue;
  skipFormRegistration?: boolean;
  /** The keyboard's focus stays among these fields. */
  retainFocus?: boolean;
  /** When several fields are wrong, shows only the first one's error. */
  showFirstError?: boolean;
  /** What a person enters here isn't lost without a word: leaving asks first. Not for searches and filters. */
  guarded?: boolean;
  /** On a tablet, too, the fields reach as far as what stands around them. */
  fullWidth?: boolean;
  style?: StyleValue;
  children?: ReactNode;
}

/** What the form reads from its children to lay them out. */
interface ChildProps {
  field?: string;
  hidden?: boolean;
  colSpan?: number | string;
  formFieldWrapperStyle?: StyleValue;
}

/** The given value of a field whose last save seemed to fail: it differs from everything that can be entered. */
const UNKNOWN = Number.NaN;

export const Form = componentFactory(
  'Form',
  ({ Parent }) =>
    class Form extends Parent<FormProps> {
      static override styleSheet = formStyles;

      declare _fields: (FormField | Form)[];
      /** The first that was wrong when the form was last validated. */
      declare _wrongField?: Component;
      /** Whether each field is valid, by its name; missing until the form has been validated. */
      declare _results?: Map<string | undefined, boolean>;
      /** How many looks at the fields have begun, and which one the results are of. */
      _begunLooks = 0;
      _resultsLook = 0;
      declare _entries?: Entries;
      /** The inputs that are read-only because the form is locked. */
      declare _lockedInputs?: readonly HTMLInputElement[];

      override construct() {
        super.construct();
        this._fields = [];
      }

      override componentMounting() {
        super.componentMounting();
        if (!this.props.skipFormRegistration) this.getParentForm<Form>()?.registerFormField(this);
        if (this.props.retainFocus) this.registerDefaultEventAction('keydown', this._onKeyDown);
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._entries?.end();
        this.getParentForm<Form>()?.unregisterFormField(this);
      }

      override provideContext(): Values {
        return { ...super.provideContext(), parentForm: this };
      }

      // ---------------------------------------------------------------- fields

      getFieldName(): string | undefined {
        return this.props.field;
      }

      registerFormField(field: FormField | Form): void {
        this._fields = [...this._fields, field].sort((a, b) =>
          a.getComponentID() < b.getComponentID() ? -1 : 1,
        );
      }

      unregisterFormField(field: Component): void {
        this._fields = this._fields.filter((other) => other.getComponentID() !== field.getComponentID());
      }

      /** Entries count in the form that guards them, which may be around this one. */
      getEntries(): Entries | undefined {
        if (!this.props.guarded) return this.getParentForm<Form>()?.getEntries();
        this._entries ??= new Entries(this);
        return this._entries;
      }

      saveEntries<T>(work: () => T | PromiseLike<T>): Promise<T> {
        return (this.getEntries() ?? new Entries(this)).save(work);
      }

      /** Read-only inputs keep the focus and a screen reader's place, as disabled ones would not. */
      lock(isLocked: boolean): void {
        const isOpen = !this._lockedInputs;
        if (isLocked === !isOpen) return;
        const inputs = isLocked
          ? [...(this.getHostNode()?.querySelectorAll<HTMLInputElement>('input, textarea') ?? [])]
          : (this._lockedInputs ?? []);
        const changed = inputs.filter((input) => input.readOnly !== isLocked);
        for (const input of changed) input.readOnly = isLocked;
        this._lockedInputs = isLocked ? changed : undefined;
      }

      isLocked(): boolean {
        return Boolean(this._lockedInputs) || (this.getParentForm<Form>()?.isLocked() ?? false);
      }

      getChildFields() {
        return this._fields.map((field) => ({
          id: field.getComponentID(),
          field,
          name: field.getFieldName(),
        }));
      }

      /** Answers what the function answers for each field; false ends it. */
      eachField<T>(fn: (field: FormField | Form, name: string | undefined) => T | false): T[] {
        const results: T[] = [];
        for (const { field, name } of this.getChildFields()) {
          const result = fn.call(this, field, name);
          if (result === false) break;
          results.push(result);
        }
        return results;
      }

      /** The values of all named fields, texts trimmed. Given some data, writes it into the fields. */
      value(data?: FormData): FormData {
        if (!data) return this._collect((field) => field.value());
        for (const { field, name } of this.getChildFields()) {
          const value = name ? readFormValue(data, name) : undefined;
          if (value !== undefined) field.value(value as FormData);
        }
        return {};
      }

      /** The fields' values as their record has them now, without what was typed. */
      getGivenData(): FormData {
        return this._collect((field) => {
          if (isForm(field)) return field.getGivenData();
          return this.getEntries()?.isUnanswered(field) ? UNKNOWN : field.getDefaultValue?.();
        });
      }

      _collect(read: (field: FormField | Form) => unknown): FormData {
        const result: FormData = {};
        for (const { field, name } of this.getChildFields()) {
          if (!name) continue;
          const value = read(field);
          writeFormValue(result, name, typeof value === 'string' ? value.trim() : value);
        }
        return result;
      }

      clear(userInitiated = false): void {
        for (const { field, name } of this.getChildFields()) {
          if (isForm(field)) field.clear(userInitiated);
          else if (name) field.clearValue?.(userInitiated);
        }
      }

      // ---------------------------------------------------------------- validation

      override isValidField(name: string): boolean {
        return this._results?.get(name) ?? false;
      }

      override allFieldsAreValid(): boolean {
        return this.allFieldsAreValidExcept([]);
      }

      /** Leaves out each field whose name contains one of the texts. */
      override allFieldsAreValidExcept(texts: readonly string[] = []): boolean {
        const results = this._results;
        if (!results) return false;
        return this.getChildFields().every(
          ({ name }) => texts.some((text) => name?.includes(text)) || results.get(name) === true,
        );
      }

      /** Rejects with a `FormFailure` unless all is right or it is to be silent. */
      async validate(silent = false): Promise<void> {
        const look = ++this._begunLooks;
        const formData = this.value();
        const fields = this.getChildFields();
        const failures = await Promise.all(
          fields.map(({ field }) => this._validateField(field, formData, silent)),
        );
        const errors = failures.flat();
        const results = new Map<string | undefined, boolean>();
        for (const { field, name } of fields) {
          const isValid = isForm(field)
            ? field.allFieldsAreValid()
            : !(field.props as { validate?: unknown }).validate ||
              (Boolean(this._getValueOf(field, formData)) &&
                !errors.some((error) => error.field?.element === field));
          results.set(name, isValid && results.get(name) !== false);
        }
        // An earlier validation that took longer must not replace the results of a later one.
        if (look > this._resultsLook) {
          this._resultsLook = look;
          this._results = results;
        }
        if (silent) return;
        if (errors.length > 0) {
          const first = fields[failures.findIndex((failure) => failure.length > 0)]?.field;
          this._wrongField = first && isForm(first) ? first._wrongField : first;
          // The wrong field of a long form may be scrolled out of sight.
          if (!this.getParentForm())
            this._wrongField?.getHostNode()?.scrollIntoView?.({ block: 'nearest', behavior: 'smooth' });
          throw new FormFailure(this._summarize(errors));
        }
      }

      _getValueOf(field: FormField, formData: FormData): unknown {
        const name = field.getFieldName();
        return name ? readFormValue(formData, name) : field.value();
      }

      async _validateField(
        field: FormField | Form,
        formData: FormData,
        silent: boolean,
      ): Promise<readonly FormError[]> {
        const value = isForm(field) ? undefined : this._getValueOf(field, formData);
        try {
          await (isForm(field) ? field.validate(silent) : field.validate(value, { formData }, silent));
          return [];
        } catch (failure) {
          const { errors, error, promise } = failure as Partial<FormFailure> & {
            error?: FormError;
            promise?: Promise<unknown>;
          };
          if (errors) return errors;
          const record = error ?? (failure as FormError);
          return [
            {
              type: record.type,
              message: record.message,
              promise: promise ?? record.promise,
              field: { id: field.getComponentID(), element: field, field: field.getFieldName(), value },
            },
          ];
        }
      }

      /** One fault is told by itself, several in one sentence. */
      _summarize(errors: readonly FormError[]): readonly FormError[] {
        if (errors.length === 1 || this.props.showFirstError) return errors.slice(0, 1);
        return [
          {
            type: 'error',
            message: this.langTerm('required_information_is_missing'),
            promise: Promise.all(errors.map(({ promise }) => promise)),
          },
        ];
      }

      // ---------------------------------------------------------------- focus

      _onKeyDown(event: unknown) {
        keepFocusWithin(this.getHostNode(), getNativeEvent(event));
      }

      _getFocusableFields(): Component[] {
        return this._fields.flatMap((field): Component[] => {
          if (isForm(field)) return field._getFocusableFields();
          return (field.canReceiveFocus?.() ?? true) ? [field] : [];
        });
      }

      /** The fields that Enter leads through on a phone: from those of an inner form it goes on to the outer one's. */
      override getFocusableContext(argument?: unknown): Component[] | undefined {
        const { retainFocus, skipFormRegistration } = this.props;
        if (argument !== true && !retainFocus) return undefined;
        const outer = retainFocus || skipFormRegistration ? undefined : this.getParentForm<Form>();
        if (outer) return outer.getFocusableContext(true);
        const fields = this._getFocusableFields();
        return fields.length > 0 ? fields : undefined;
      }

      override getFocusableReference({ reverse }: Partial<FocusRequest> = {}) {
        const field = this._getFocusableFields().at(reverse ? -1 : 0) as FocusableComponent | undefined;
        return field && { focus: () => void field.focus?.(reverse) };
      }

      getFocusedField(): FormField | Form | undefined {
        return this._fields.findLast((field) => field.isFlagFocussed());
      }

      onSubmitHandler(event: unknown): void {
        preventEventDefault(event);
      }

      /** Password managers look for a real form; the page must not be left for it. */
      _setFormElement(element: HTMLElement | null) {
        element?.addEventListener('submit', this.onSubmitHandler);
      }

      // ---------------------------------------------------------------- drawing

      _renderCell(cell: GridCell, key: string, content?: ReactNode, props: ChildProps = {}) {
        const { fieldSpacing, horizontalFieldSpacing, verticalFieldSpacing, fieldWrapperStyle } = this.props;
        const style: StyleInput = {
          flexGrow: 0,
          flexShrink: 0,
          flexBasis: `${cell.width}%`,
          maxWidth: `${cell.width}%`,
          overflow: 'hidden',
          paddingRight: cell.hasRightSpacing
            ? selectFirst(horizontalFieldSpacing, fieldSpacing, this.styleProp<number>('FIELD_SPACING_X'))
            : 0,
          paddingBottom: cell.hasBottomSpacing
            ? selectFirst(verticalFieldSpacing, fieldSpacing, this.styleProp<number>('FIELD_SPACING_Y'))
            : 0,
        };
        return (
          <ContainerView
            key={key}
            className={this.getClassName(null, 'fieldWrapper', !content && 'blank')}
            style={this.style(
              style,
              fieldWrapperStyle,
              props.formFieldWrapperStyle,
              props.hidden && { display: 'none' },
            )}
          >
            {content}
          </ContainerView>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { columns = 1, forceMobileColumns, fullWidth, style } = this.props;
        const keepsColumns = forceMobileColumns || !this.isMobileView;
        const count = keepsColumns ? columns : 1;
        const elements = Children.toArray(children);
        const propsOf = (child: ReactNode) => (isValidElement<ChildProps>(child) ? child.props : {});
        const spans = elements.filter(isValidElement).map((child) => {
          const { hidden, colSpan } = propsOf(child);
          if (hidden) return 0;
          return keepsColumns ? Math.min(toNumber(colSpan, 1), count) : 1;
        });
        const cells = layOutGrid(spans, count);
        const used = new Set<string>();
        let index = 0;
        const content = elements.map((child) => {
          if (!isValidElement<ChildProps>(child)) return child;
          const { field } = child.props;
          const key = field && !used.has(field) ? field : String(child.key);
          used.add(key);
          const cell = cells[index++]!;
          return this._renderCell(cell, key, child, child.props);
        });
        const outer = this.getParentForm();
        // Another form or a dialog has margins of its own.
        const isWide = fullWidth || Boolean(outer || this.context.modal);
        return (
          <ContainerView
            role={outer ? undefined : 'form'}
            className={this.getRootClassName()}
            style={this.style('container', isWide && 'fullWidth', style)}
            ref={outer ? undefined : this._setFormElement}
          >
            {content}
            {!noe(spans) &&
              cells.slice(spans.length).map((cell) => this._renderCell(cell, `blank-${cell.total - 1}`))}
          </ContainerView>
        );
      }
    },
  { mixins: [Focusable] },
);
export type Form = InstanceType<typeof Form>;

const isForm = (field: FormField | Form): field is Form => 'getChildFields' in field;
