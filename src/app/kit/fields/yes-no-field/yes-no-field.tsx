/*
 * Asks a question that is answered with one of two buttons, and keeps the answer as the value of a
 * field. A press writes true or false through the inherited `value`; render reads it back from the
 * state and works out which button is highlighted and which is chosen. Both buttons come from one
 * method, so they differ just by name, caption, handler and these two flags.
 */
import type { ReactNode } from 'react';
import { componentFactory, type StyleValue } from '@/framework';
import { guessBooleanFromString, noe } from '@/utils';
import { Button, type ButtonTheme } from '../../button/button';
import { ContainerView } from '../../container-view/container-view';
import { LoadingSpinner } from '../../loading-spinner/loading-spinner';
import { Field } from '../field/field';
import { yesNoFieldStyles } from './yes-no-field-styles';

export interface YesNoFieldProps {
  /** False has "Yes" stand out until "No" is chosen, as for a confirmation. */
  toggle?: boolean;
  /**
   * The language's own word is used for null or undefined; an empty string stays as it is. The
   * same holds for `noCaption`.
   */
  yesCaption?: string;
  noCaption?: string;
  /**
   * Disables both buttons and makes them transparent, so that they keep their place in the row
   * while the spinner shows.
   */
  waiting?: boolean;
  /** The row of the buttons. */
  containerStyle?: StyleValue;
  buttonInternalContainerStyle?: StyleValue;
  buttonStyle?: StyleValue;
  captionStyle?: StyleValue;
}

export const YesNoField = componentFactory(
  'YesNoField',
  ({ Parent }) =>
    class YesNoField extends Parent<YesNoFieldProps> {
      static override styleSheet = yesNoFieldStyles;
      static override defaultProps: object = { toggle: true };

      override canReceiveFocus() {
        return false;
      }

      onYesPress({ event }: { event?: unknown } = {}) {
        this.value(true, { userInitiated: true, event });
      }

      onNoPress({ event }: { event?: unknown } = {}) {
        this.value(false, { userInitiated: true, event });
      }

      /**
       * Highlighted and chosen are apart because "Yes" can stand out before there is an answer;
       * `aria-pressed` follows the choice alone. A testID of "smoker" gives "smokerYes" and
       * "smokerNo", none gives "yes" and "no".
       */
      _renderButton(name: 'yes' | 'no', isHighlighted: boolean, isChosen: boolean): ReactNode {
        const { props } = this;
        const theme: ButtonTheme = isHighlighted ? 'default' : 'white';
        return (
          <Button
            eventID={name}
            testID={props.testID ? `${props.testID}${name === 'yes' ? 'Yes' : 'No'}` : name}
            caption={props[`${name}Caption`] ?? this.langTerm(name)}
            theme={this.isFlagError() ? 'error' : theme}
            actionable={isHighlighted}
            {...{ 'aria-pressed': isChosen }}
            disabled={Boolean(props.waiting || props.disabled)}
            internalContainerStyle={props.buttonInternalContainerStyle}
            style={this.style('button', props.buttonStyle, props.waiting && 'hiddenButton')}
            onPress={name === 'yes' ? this.onYesPress : this.onNoPress}
          />
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { caption, captionStyle, containerStyle, toggle, waiting } = this.props;
        const { value } = this.state;
        // Undefined equals neither true nor false, so an empty value leaves both buttons unchosen.
        const answer = noe(value) ? undefined : guessBooleanFromString(value);
        const names = this.generateStyleNames(null, 'questionCaption', this.getComponentFlags());
        const question = this.getCaption({
          caption: children ?? caption,
          style: this.style(names, captionStyle),
        });
        // The group's label ties the bare "Yes" and "No" to their question for a screen reader.
        return super.render(
          <ContainerView
            role="group"
            aria-label={this.getLabel()}
            {...this.getErrorProps()}
            style={this.style('questionContainer', this.props.style)}
          >
            {question}
            <ContainerView style={this.style('buttonContainer', containerStyle)}>
              {this._renderButton('no', answer === false, answer === false)}
              <ContainerView style={this.style('buttonSpacer')} />
              {this._renderButton('yes', answer === true || !toggle, answer === true)}
              {waiting && (
                <ContainerView style={this.style('spinnerContainer')}>
                  <LoadingSpinner size="small" />
                </ContainerView>
              )}
            </ContainerView>
          </ContainerView>,
        );
      }
    },
  { parent: Field },
);
export type YesNoField = InstanceType<typeof YesNoField>;
