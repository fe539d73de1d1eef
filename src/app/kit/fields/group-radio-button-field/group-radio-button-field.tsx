/*
 * Draws a radio button for each formatted option under one shared caption, with the single answer
 * held in the state that comes with the parent `Field`. A button is on when its option's value
 * equals that answer, and a button that turns on sends its value back through `this.value`.
 */
import type { ReactNode } from 'react';
import { componentFactory, type StyleValue, View } from '@/framework';
import { get } from '@/utils';
import { Field } from '../field/field';
import { RadioButtonField, type RadioButtonFieldProps } from '../radio-button-field/radio-button-field';
import { groupRadioButtonFieldStyles } from './group-radio-button-field-styles';

export interface GroupRadioButtonFieldProps {
  captionStyle?: StyleValue;
}

/** One answer out of a few, all of them in sight. An option may have `type`, `validate`, `disabled` and `theme`. */
export const GroupRadioButtonField = componentFactory(
  'GroupRadioButtonField',
  ({ Parent }) =>
    class GroupRadioButtonField extends Parent<GroupRadioButtonFieldProps> {
      static override styleSheet = groupRadioButtonFieldStyles;

      override focus(): undefined {
        // The checked radio comes first, then the first radio of the group. Without either, or
        // without a host node, nothing is focused.
        const group = this.getHostNode();
        const button = group?.querySelector('[aria-checked=true]') ?? group?.querySelector('[role=radio]');
        if (button instanceof HTMLElement) button.focus();
      }

      renderRadioButtons(): ReactNode {
        const { defaultValue, field, inputWrapperStyle, theme, viewOnly, wrapperStyle } = this.props;
        // Only null and undefined fall back to `defaultValue`, so a stored false, 0 or empty text
        // remains the answer.
        const current = this.state.value ?? defaultValue;
        const options = this.getOptions();
        return this.mapOptions(options, (option, key) => {
          const formatted = this.getFormattedOption(option, key, options);
          if (!formatted) return null;
          // The comparison is strict: an answer of '1' does not turn on an option whose value is
          // 1. In `onChange`, the `isOn` guard ignores a button that goes off, so it cannot write
          // its own value over the new choice.
          return (
            <RadioButtonField
              key={String(formatted.value)}
              value={formatted.value === current}
              caption={formatted.caption}
              type={get<RadioButtonFieldProps['type']>(option, 'type')}
              option={option}
              groupName={field ?? this.getComponentID()}
              disabled={this.isFlagDisabled() || Boolean(get(option, 'disabled'))}
              error={this.isFlagError()}
              viewOnly={viewOnly}
              theme={theme === 'default' ? get<string>(option, 'theme') : theme}
              captionStyle={inputWrapperStyle}
              wrapperStyle={wrapperStyle}
              testID={formatted.testID}
              onChange={(isOn, event) => isOn && this.value(formatted.value, { userInitiated: true, event })}
            />
          );
        });
      }

      override render(children?: ReactNode): ReactNode {
        const { caption, captionStyle, testID } = this.props;
        const names = this.generateStyleNames(null, 'groupCaption', this.getComponentFlags());
        // Children passed to `render` take the place of the caption, and the options still follow
        // them.
        return super.render(
          <View role="radiogroup" aria-label={this.getLabel()} {...this.getErrorProps()} testID={testID}>
            {this.getCaption({ caption: children ?? caption, style: this.style(names, captionStyle) })}
            {this.renderRadioButtons()}
          </View>,
        );
      }
    },
  { parent: Field },
);
export type GroupRadioButtonField = InstanceType<typeof GroupRadioButtonField>;
