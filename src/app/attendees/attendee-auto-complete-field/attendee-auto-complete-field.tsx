/*
 * Connects the one-line notation of attendee-line to an autocomplete field. Its value can be a
 * chosen option, a record with a null id read from the typed line, or plain text while that line
 * is unfinished. Each keystroke is reshaped by formatTextFieldValue, and formatValue then tries to
 * read a record from the text. In the other direction, optionFormatter and _getFaceText decide
 * what a record shows as.
 */
import type { ReactNode } from 'react';
import { AutoCompleteField, autoCompleteFieldStyles, type FormatOptions } from '@/app/kit';
import { PatientRow } from '@/app/people';
import { componentFactory, rarezeStyleFactory, View } from '@/framework';
import { langTerm } from '@/language';
import type { User } from '@/store';
import { type FormatterMode, isPlainObject } from '@/utils';
import { hasContact, readLine, shapeLine, writeLine } from './attendee-line';

const attendeeAutoCompleteFieldStyles = rarezeStyleFactory(
  () => ({ attendeeRow: { height: 72, flexGrow: 1, alignSelf: 'stretch', justifyContent: 'center' } }),
  autoCompleteFieldStyles,
);

/** Picks a user from `options`, or takes a new person as "First Last (address)". The value is the record. */
export const AttendeeAutoCompleteField = componentFactory(
  'AttendeeAutoCompleteField',
  ({ Parent }) =>
    class AttendeeAutoCompleteField extends Parent {
      static override styleSheet = attendeeAutoCompleteFieldStyles;
      static override defaultProps: object = {
        caption: () => langTerm('attendee_name'),
        displayField: 'full_name',
      };

      /**
       * The whole record is the value, not its id, because a new person has none.
       */
      override getOptionValue(option: unknown): unknown {
        return option;
      }

      /**
       * Steps in only where the parent hands the record back unformatted. A record without names
       * gives an empty line, and then the option itself is returned.
       */
      override optionFormatter(option: unknown): unknown {
        const formatted = super.optionFormatter(option);
        return formatted === option && isPlainObject(option) ? writeLine(option) || option : formatted;
      }

      /** What is typed stays as it is typed, also once it has become a record. */
      override _getFaceText(): string {
        // Someone typing "ann lee" and an address gets a record named "Ann Lee", yet the small
        // letters stay while the field has focus. Replacing them mid-word would disturb the
        // typing.
        const { value, typedText } = this.state;
        const isTyped = isPlainObject(value) && value['id'] === null && readLine(typedText);
        return isTyped && this.isFlagFocussed() ? typedText : super._getFaceText();
      }

      /**
       * Closing is always allowed. Opening is refused once the address has begun, as in "Ann Lee
       * (", since a new person is being typed then.
       */
      override shouldShowPopup(open: boolean): boolean {
        return !open || !hasContact(this.state.typedText);
      }

      override formatTextFieldValue(
        value: unknown,
        direction: FormatterMode,
        options: FormatOptions,
      ): unknown {
        // Only the user's own typing is reshaped; values set by the program and empty ones pass
        // unchanged.
        if (direction !== 'format' || !value || !options.userInitiated) return value;
        const { text, caret } = shapeLine(String(value), String(options.oldValue ?? ''));
        return typeof options['setCaretPos'] === 'function' ? options['setCaretPos'](text, caret) : text;
      }

      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        const isLine = direction === 'unformat' && typeof value === 'string';
        // An incomplete line stays text while the field has focus, so typing can go on. Without
        // focus it becomes null.
        const read = isLine ? (readLine(value) ?? (options.focussed ? value : null)) : value;
        return super.formatValue(read, direction, options);
      }

      /** Typing goes on from what shows. */
      override onTextFocus(event?: unknown): false {
        this.setState({ typedText: this._getFaceText() });
        return super.onTextFocus(event);
      }

      /** Clears a line that is still text: it was neither chosen nor complete enough for a record. */
      override onTextBlur(event?: unknown): void {
        super.onTextBlur(event);
        // Focus that moves into the popup doesn't count as leaving, or the text would be cleared
        // while an option is being chosen.
        const isLeft = !this.isInPopup((event as FocusEvent | undefined)?.relatedTarget);
        if (isLeft && typeof this.state.value === 'string') this.clearValue(true);
      }

      override renderRow({ value }: Parameters<AutoCompleteField['renderRow']>[0]): ReactNode {
        return (
          <View style={this.style('attendeeRow')}>
            <PatientRow patient={value as User} hideEmailAddress={false} hideGenderAge hideControls />
          </View>
        );
      }
    },
  { parent: AutoCompleteField },
);
