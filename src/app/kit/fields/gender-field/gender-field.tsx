/*
 * Wraps the select box around a fixed pair of options, `male` and `female`, and hands it a
 * normalizer so that codes and words from elsewhere can match one of them.
 */
import type { ComponentProps } from 'react';
import { componentFactory } from '@/framework';
import { SelectBoxField } from '../select-box-field/select-box-field';

export type GenderFieldProps = Omit<ComponentProps<typeof SelectBoxField>, 'ref' | 'options'>;

/** Records from other systems have "M", "F" or "Female". */
function normalizeGender(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  // Only the first letter counts, in either case: "Female" and "f" both give 'female', while
  // "other" comes back unchanged.
  if (/^m/i.test(value)) return 'male';
  return /^f/i.test(value) ? 'female' : value;
}

export const GenderField = componentFactory(
  'GenderField',
  ({ Parent }) =>
    class GenderField extends Parent<GenderFieldProps> {
      getOptions() {
        return this.memoizeWithCacheID('options', () => ({
          male: { caption: this.langTerm('male'), testID: 'maleOption' },
          female: { caption: this.langTerm('female'), testID: 'femaleOption' },
        }));
      }

      override render() {
        // The passed props may replace the caption and the formatter, but not `field` and
        // `options`, which follow the spread.
        const { caption, field } = this.props;
        return (
          <SelectBoxField
            caption={this.langTerm('gender')}
            onFormatValue={normalizeGender}
            {...this.passProps()}
            // The name must not change with the language of the caption.
            field={field ?? (caption ? undefined : 'gender')}
            options={this.getOptions()}
          />
        );
      }
    },
);
