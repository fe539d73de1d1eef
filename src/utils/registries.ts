import { getOrMake } from './get-or-make';

/** What a check says of a value that it refuses. */
export interface ErrorRecord {
  type: 'error';
  message: string;
}

/** Where a value comes from, for checks that look at more than the value. */
export interface ValidationContext {
  /** All values of the form, in their records. */
  formData?: Readonly<Record<string, unknown>>;
  /** The field's properties; its caption is a text here. */
  props?: Readonly<Record<string, unknown>>;
  state?: Readonly<Record<string, unknown>>;
  component?: unknown;
  langTerm(key: string | readonly string[], params?: Readonly<Record<string, unknown>>): string;
  /** The field's option that has the value. */
  getOption?(value: unknown): unknown;
}

/** Answers an error record for a value that it refuses, and nothing for one that passes. */
export type Validator = (
  value: unknown,
  /** What the spec gives in parentheses. */
  args: Readonly<Record<string, string | undefined>>,
  context: ValidationContext,
) => ErrorRecord | null | undefined | Promise<ErrorRecord | null | undefined>;

/** Names of validators with their arguments, such as "required,age(min:18,max:120)"; or a validator itself. */
export type ValidatorSpec = string | Validator;

/** Thrown by a validator function that refuses a value. */
export class ValidationFailure extends Error {
  override name = 'ValidationFailure';
  /** Resolves when the error no longer shows at its field. */
  promise?: Promise<unknown>;

  constructor(readonly error: ErrorRecord) {
    super(error.message);
  }
}

const validators = new Map<string, Validator>();

export function addValidator(name: string, validator: Validator): void {
  validators.set(name, validator);
}

/** Runs the spec's validators in their order, and rejects with what the first one refuses. */
export function validatorFunction(
  spec: ValidatorSpec,
): (value: unknown, mode: 'validate', context: ValidationContext) => Promise<void> {
  const steps = typeof spec === 'string' ? getOrMake(parsed, spec, () => parseSpec(spec)) : [{ check: spec }];
  return async (value, _mode, context) => {
    for (const step of steps) {
      const check = 'check' in step ? step.check : findValidator(step.name);
      const error = await check?.(value, 'args' in step ? step.args : {}, context);
      if (error) throw new ValidationFailure(error);
    }
  };
}

function findValidator(name: string): Validator | undefined {
  const validator = validators.get(name);
  // Specs also come with a practice's forms. One that is ahead of this version must not lock people out.
  if (!validator) console.error(`There is no validator "${name}"`);
  return validator;
}

interface SpecItem {
  name: string;
  args: Record<string, string>;
}

const parsed = new Map<string, SpecItem[]>();

// Messages are people's sentences, and not everybody escapes the signs in them. So a ")" only ends the arguments
// where the next validator or nothing follows, and a "," only parts them where the next name and its ":" follow.
const ITEM = /([\w-]+)\s*(?:\(((?:\\.|[^\\])*?)\)(?=\s*(?:$|,\s*[\w-]+\s*(?:[(,]|$))))?\s*(?:,|$)/gs;
const ARGUMENT = /(\w+)\s*:((?:\\.|[^\\])*?)(?:,\s*(?=\w+\s*:)|$)/gs;

/** A text as an argument of a spec: none of its signs can end the argument or begin another validator. */
export const escapeSpecText = (text: string): string => text.replace(/[\\:,()]/g, '\\$&');

function parseSpec(spec: string): SpecItem[] {
  return [...spec.matchAll(ITEM)].map(([, name = '', list = '']) => ({
    name,
    args: Object.fromEntries(
      [...list.matchAll(ARGUMENT)].map(([, key = '', value = '']) => [key, value.replace(/\\(.)/gs, '$1')]),
    ),
  }));
}

export type FormatterMode = 'format' | 'unformat';
export type Formatter = (value: unknown, mode: FormatterMode, options?: Record<string, unknown>) => unknown;

const formatters = new Map<string, Formatter>();

export function addFormatter(name: string, formatter: Formatter): void {
  formatters.set(name, formatter);
}

/** The formatter of that name; an unknown one leaves its value as it is. */
export function formatterFunction(name: string): Formatter {
  return formatters.get(name) ?? ((value) => value);
}
