/** Checks a value: a text says what is wrong with it, anything else that it is right. */
export type ValidatorCheck = (value: unknown, args: Record<string, unknown>, context: unknown) => unknown;
export type Validator = (value: unknown, context?: unknown) => unknown;
/** "required", ["required", "email"] or { length: { max: 5 } }. */
export type ValidatorSpec = string | readonly ValidatorSpec[] | Record<string, unknown> | Validator;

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
