import type { FormatOptions } from '@/app/kit';
import type { FormatterMode } from '@/utils';

interface PartRule {
  /** Matches the part when it is complete. */
  validator: RegExp;
  /** What is typed after a complete part begins the next one. */
  autoNext?: boolean;
  /** Answers the text that a part keeps when it is left; false stays in it. */
  onNext?(text: string): string | false;
}

interface CaretHolder {
  setCaretPos<T>(value: T, position: number): T;
}

/** Shapes a text while it is typed, by a template such as "{month}/{day}" with a rule for each part. */
export function generateFormatter(template: string, rules: Readonly<Record<string, PartRule>>) {
  const parts = [...template.matchAll(/\{(\w+)\}([^{]*)/g)].map(([, name = '', separator = '']) => ({
    ...rules[name],
    separator,
  }));

  /** A separator comes with the character that follows it, or it could never be deleted. */
  function format(typed: string): string {
    let done = '';
    let text = '';
    let index = 0;
    for (const character of typed) {
      const { validator, autoNext, onNext, separator = '' } = parts[index] ?? {};
      const isSeparator = separator.includes(character);
      const isComplete = validator?.test(text) === true;
      if (isSeparator || (isComplete && autoNext && index < parts.length - 1)) {
        const kept = onNext ? onNext(text) : text;
        if (kept === false) continue;
        done += kept + separator;
        text = isSeparator ? '' : character;
        index += 1;
      } else if (!isComplete) {
        text += character;
      }
    }
    return done + text;
  }

  return {
    create: (field: CaretHolder) => ({
      execute(value: unknown, direction: FormatterMode, { update }: FormatOptions): unknown {
        if (direction === 'unformat' || value == null) return value;
        const text = format(String(value));
        return update && text !== value ? field.setCaretPos(text, -1) : text;
      },
    }),
  };
}
