import type { ReactNode } from 'react';
import { mixinFactory, type StyleValue } from '@/framework';
import { get, isPlainObject, noe } from '@/utils';

/** A list, or a map from values to captions or records. */
export type Options = readonly unknown[] | Readonly<Record<string, unknown>>;

/** How an option's caption, value or description is read: the name of its member, or a function. */
export type OptionReader = string | ((option: unknown) => unknown);

/** An option as the kinds that offer a choice draw it. */
export interface FieldOption {
  value: unknown;
  caption: ReactNode;
  captionStyle?: StyleValue;
  extendedDescription?: ReactNode;
  testID?: string;
  icon?: string;
  iconStyle?: StyleValue;
  iconContainerStyle?: StyleValue;
  useSeparator?: boolean;
}

export interface FieldOptionsProps {
  options?: Options | (() => Options | null | undefined) | null;
  displayField?: OptionReader;
  valueField?: OptionReader;
  extendedDescriptionField?: OptionReader;
  /** Changes how an option shows. */
  optionFormatter?(option: unknown): unknown;
  /** Changes how the chosen option shows; by default it shows as in the list. */
  selectedOptionFormatter?(option: unknown): unknown;
}

/** What a field offers to choose from. */
export const FieldOptions = mixinFactory(
  'FieldOptions',
  ({ Parent }) =>
    class FieldOptions extends Parent<FieldOptionsProps, { value: unknown; options?: Options | null }> {
      optionFormatter(option: unknown): unknown {
        return this.props.optionFormatter ? this.props.optionFormatter(option) : option;
      }

      selectedOptionFormatter(option: unknown): unknown {
        return this.props.selectedOptionFormatter?.(option) ?? this.optionFormatter(option);
      }

      getSelectedOptionCaption(option: unknown): unknown {
        return this.selectedOptionFormatter(option);
      }

      getOptions(): Options {
        const { options } = this.props;
        return this.state.options ?? (typeof options === 'function' ? options.call(this) : options) ?? [];
      }

      /** Calls the function for each option, the first ones only when a limit is given. */
      mapOptions<T>(
        options: Options | null | undefined,
        fn: (option: unknown, key: string, index: number, count: number) => T,
        limit?: number,
      ): T[] {
        const entries = Object.entries(options ?? {});
        return entries
          .slice(0, limit)
          .map(([key, option], index) => fn.call(this, option, key, index, entries.length));
      }

      getFormattedOption(option: unknown, key: string | number, options: Options): FieldOption | undefined {
        if (option == null || option === false) return undefined;
        // In a map of captions the key is the value.
        const isCaption = typeof option === 'string' && !Array.isArray(options);
        const value = isCaption ? key : this.getOptionValue(option);
        const record = (isPlainObject(option) ? option : {}) as Partial<FieldOption>;
        const { captionStyle, testID, icon, iconStyle, useSeparator, iconContainerStyle } = record;
        return {
          value: value ?? key,
          caption: this.getOptionCaption(option) as ReactNode,
          extendedDescription: this.getExtendedDescription(option) as ReactNode,
          captionStyle,
          testID,
          icon,
          iconStyle,
          useSeparator,
          iconContainerStyle,
        };
      }

      /** The option that has the value. */
      getOption(value: unknown): unknown {
        const options = this.getOptions();
        return Object.entries(options).find(
          ([key, option]) => this.getFormattedOption(option, key, options)?.value === value,
        )?.[1];
      }

      getOptionCaption(option: unknown): unknown {
        return this._readOption(option, this.props.displayField);
      }

      getOptionValue(option: unknown): unknown {
        return this._readOption(option, this.props.valueField);
      }

      getExtendedDescription(option: unknown): unknown {
        const { extendedDescriptionField } = this.props;
        return noe(extendedDescriptionField) ? undefined : this._readOption(option, extendedDescriptionField);
      }

      _readOption(option: unknown, reader: OptionReader | undefined): unknown {
        if (typeof reader === 'function') return reader.call(this, option);
        if (typeof option === 'number' || typeof option === 'boolean') return String(option);
        return isPlainObject(option) && reader ? get(option, reader) : option;
      }

      /** Calls the function for each option as it is drawn; a missing option gives null. */
      iterateOptions<T>(
        fn: (option: FieldOption, key: string, selected: boolean) => T,
        limit?: number,
      ): (T | null)[] {
        const options = this.getOptions();
        return this.mapOptions(
          options,
          (option, key) => {
            const formatted = this.getFormattedOption(option, key, options);
            return formatted ? fn.call(this, formatted, key, this.state.value === formatted.value) : null;
          },
          limit,
        );
      }
    },
);
