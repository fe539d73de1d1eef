import { type Handler, mixinFactory } from '@/framework';
import {
  createResolvable,
  type Resolvable,
  type ValidationContext,
  ValidationFailure,
  type ValidatorSpec,
  validatorFunction,
} from '@/utils';

type RunValidator = ReturnType<typeof validatorFunction>;

export interface FieldValidationProps {
  /** "required,email", or a function that answers what is wrong. A field of several parts also takes one for each. */
  validate?: ValidatorSpec | Readonly<Record<string, ValidatorSpec | undefined>> | null;
  /** Runs the validator itself, or something in its place. */
  onValidate?: Handler<[validator: RunValidator, value: unknown, context: ValidationContext]>;
  /** "required" also refuses a value that is none of the field's options. */
  validateOptions?: boolean;
  skipValidationIfDisabled?: boolean;
  /** What is wrong neither shows nor stops the form. */
  validateSilently?: boolean;
  hidden?: boolean;
  disabled?: boolean;
}

const MAX_REPORTED_LENGTH = 255;

/** Checks a field's value, and shows what is wrong until it is right. */
export const FieldValidation = mixinFactory(
  'FieldValidation',
  ({ Parent }) =>
    class FieldValidation extends Parent<FieldValidationProps, { errorMessage: string | null }> {
      declare _pendingError?: Resolvable;

      override componentUnmounting() {
        super.componentUnmounting();
        this._pendingError?.resolve();
      }

      /** Shows the message. The promise resolves when the error is gone. */
      setError(message: string): Promise<void> {
        const promise = createResolvable();
        this._pendingError = promise;
        this.setState({ errorMessage: message });
        this.setComponentFlagsFromObject({ error: true });
        return promise;
      }

      /** Takes the error away, and the state records over. */
      clearError(...changes: (Readonly<Record<string, unknown>> | null | undefined)[]): void {
        this._pendingError?.resolve();
        this._pendingError = undefined;
        const state = Object.assign({ errorMessage: null }, ...changes);
        // Each keystroke comes here, and some fields must not be drawn for it.
        if (changes.length > 0 || this.state.errorMessage !== null) this.setState(state);
        this.setComponentFlagsFromObject({ error: false });
      }

      throwValidationError(message: string, silent = false): never {
        throw this._showFailure(new ValidationFailure({ type: 'error', message }), silent, true);
      }

      _showFailure(failure: ValidationFailure, silent: boolean, isAlwaysReported = false): ValidationFailure {
        const { message } = failure.error;
        const isQuiet = silent || this.props.validateSilently;
        if (!isQuiet) failure.promise = this.setError(message);
        if (!isQuiet || isAlwaysReported) {
          this.triggerAnalyticsEvent({
            action: 'error',
            actionTarget: (this.props as { field?: string }).field,
            targetType: 'field',
            value: message.slice(0, MAX_REPORTED_LENGTH),
          });
        }
        return failure;
      }

      /** Rejects with a `ValidationFailure` when the value is wrong, and shows it unless it is to be silent. */
      async validate(value: unknown, options: object = {}, silent = false): Promise<unknown> {
        const { validate, hidden, disabled, skipValidationIfDisabled, validateSilently, onValidate } =
          this.props;
        if (!validate || typeof validate === 'object' || hidden || (disabled && skipValidationIfDisabled))
          return undefined;
        const validator = validatorFunction(validate);
        const context = this._getValidationContext(options);
        try {
          const result = await (onValidate
            ? onValidate.call(this, validator, value, context)
            : validator(value, 'validate', context));
          this.clearError();
          return result;
        } catch (error) {
          if (error instanceof ValidationFailure) this._showFailure(error, silent);
          if (validateSilently) return undefined;
          throw error;
        }
      }

      _getValidationContext(options: object): ValidationContext {
        return {
          ...options,
          props: this.props,
          state: this.state,
          component: this,
          langTerm: (key, params) => this.computedTerm(key, params),
        };
      }
    },
);
