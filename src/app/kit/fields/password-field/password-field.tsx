/*
 * Turns a text field into one for passwords, with a toggle that shows or hides the text, an
 * optional icon to sign in by the device's sensor, and an optional report on the rules. Typing
 * goes through onChangeText, which updates the parent, then the open report, then the flag for an
 * empty field. That flag decides in render between the plain field and the one with toggle and
 * report. Leaving the field takes effect only after a delay, which a new focus or a press on the
 * toggle cancels.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  type Delay,
  type Handler,
  type ResolveContext,
  TouchableOpacity,
  type Values,
} from '@/framework';
import { noe } from '@/utils';
import { AdvancedText } from '../../advanced-text/advanced-text';
import { ContainerView } from '../../container-view/container-view';
import { Icon } from '../../icon/icon';
import type { FieldProps } from '../field/field-props';
import { KEEPS_FOCUS, TextField } from '../text-field/text-field';
import { passwordFieldStyles } from './password-field-styles';
import { validatePassword } from './password-rules';
import { PasswordValidationReport } from './password-validation-report';

export interface PasswordFieldProps {
  /** Tells which rules the password meets while it is typed. */
  report?: boolean;
  /** Any password passes that the validator lets pass, such as one that exists already. */
  skipRulesValidation?: boolean;
  /** Signs in with the device's sensor; without it there is no icon for that. */
  onBiometricIconPress?: Handler;
  biometricMode?: boolean;
  /** The icon of the device's sensor, when signing in by it is enabled. */
  biometricIcon?: string;
  /**
   * Changes the colour of the icon and nothing else here: a press still reaches the handler.
   */
  biometricSensorLocked?: boolean;
  hideIcon?: boolean;
}

export interface PasswordFieldState {
  hideIcon: boolean;
  biometricMode: boolean;
  biometricSensorLocked: boolean;
  /**
   * True while the field is empty, even without a sensor. It therefore also decides whether the
   * toggle and the report are drawn.
   */
  showBiometricIcon: boolean;
  /**
   * Set by the focus when `report` is given, and cleared when the delayed blur runs.
   */
  showReport: boolean;
}

/** Milliseconds after which a field that was left closes its report: "Show" may have been pressed. */
const BLUR_DELAY = 200;

export const PasswordField = componentFactory(
  'PasswordField',
  ({ Parent }) =>
    class PasswordField extends Parent<PasswordFieldProps, PasswordFieldState> {
      static override styleSheet = passwordFieldStyles;
      static override defaultProps: object = {
        autoCapitalize: 'none',
        autoCorrect: false,
        canClear: false,
        name: 'current-password',
        secureTextEntry: true,
        type: 'password',
      };

      /**
       * The pending blur. It is undefined until the field is left for the first time, hence the
       * optional calls.
       */
      declare _blurTimer?: Delay;

      /**
       * Steps in only when no caption is given. A `field` that was passed in wins over "password".
       */
      override resolveProps(...args: Parameters<InstanceType<typeof Parent>['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        if (!noe(props.caption)) return props;
        // The name must not change with the language of the caption.
        return { ...props, field: props.field ?? 'password', caption: this.langTerm('password') };
      }

      /**
       * The three flags follow the props at each resolve. The other two are given only at the
       * first one, because typing and focus change them later and a new resolve must not undo
       * that.
       */
      override resolveState(context: ResolveContext<FieldProps>): Values {
        const { hideIcon, biometricMode, biometricSensorLocked } = this.props;
        return this.own(
          super.resolveState(context),
          {
            hideIcon: Boolean(hideIcon),
            biometricMode: Boolean(biometricMode),
            biometricSensorLocked: Boolean(biometricSensorLocked),
          },
          context.initial && {
            showBiometricIcon: noe(this.props.value ?? this.props.defaultValue),
            showReport: false,
          },
        );
      }

      /**
       * Looks again once mounted, now at the value in the state instead of the one in the props.
       */
      override componentMounted() {
        super.componentMounted();
        this.setState({ showBiometricIcon: noe(this.state.value) });
      }

      // ---------------------------------------------------------------- value

      override formatValue(value: unknown): string {
        // Drops blanks anywhere, in both directions: " ab c1" becomes "abc1", and null becomes an
        // empty text.
        return String(value ?? '').replace(/\s/g, '');
      }

      /**
       * Without an exemption the rules have the last word, and an empty password fails them, too.
       * An error thrown by the parent's check ends the method before the rules are tried.
       */
      override async validate(value: unknown, options?: object, silent?: boolean): Promise<unknown> {
        const { hidden, disabled, report, skipRulesValidation, skipValidationIfDisabled } = this.props;
        if (skipRulesValidation || hidden || (disabled && skipValidationIfDisabled))
          return super.validate(value, options, silent);
        // With a report the parent's check is left out, and the rules alone decide.
        if (!report) await super.validate(value, options, silent);
        if (validatePassword(String(value ?? ''))) return true;
        return this.throwValidationError(this.langTerm('invalid_password'), silent);
      }

      /** Has the open report judge the text. */
      validatePassword(text: string): void {
        // For the first character typed there is no report to call yet. The one drawn right after
        // it judges the password it is given.
        if (this.props.report)
          this.getReference<PasswordValidationReport>('_validationReport')?.validatePassword(text);
      }

      override onChangeText(text: string, event?: unknown): void {
        super.onChangeText(text, event);
        this.validatePassword(text);
        this.setState({ showBiometricIcon: text === '' });
      }

      // ---------------------------------------------------------------- focus and presses

      override onFocus(event?: unknown) {
        // Coming back within the 200 milliseconds drops the pending blur; otherwise it would close
        // the report under the typing user.
        this._blurTimer?.cancel();
        if (this.props.report) this.setState({ showReport: true });
        super.onFocus(event);
      }

      /**
       * The parent's blur waits along with the report, so whatever depends on it also happens 200
       * milliseconds late, or not at all if the timer is cancelled.
       */
      override onBlur(event?: unknown) {
        this._blurTimer = this.delay(
          () => {
            this.setState({ showReport: false });
            super.onBlur(event);
          },
          BLUR_DELAY,
          'blur',
        );
      }

      onTextPress(): void {
        this._blurTimer?.cancel();
        if (this.isFlagDisabled()) return;
        const input = this.getFieldReference();
        // Has to be read before the switch. A caret after the third character gives 3 and 3, and
        // both are put back once the text is shown or hidden.
        const { selectionStart = null, selectionEnd = null } = input ?? {};
        this.setState({ secureTextEntry: !this.state.secureTextEntry });
        // The browser puts the caret first when it shows or hides the text.
        this.delay(() => input?.setSelectionRange(selectionStart, selectionEnd));
      }

      onBiometricIconPress(): void {
        // The touchable itself isn't disabled, so a disabled field has to ignore the press here.
        if (!this.isFlagDisabled()) this.callProvidedCallback('onBiometricIconPress', []);
      }

      // ---------------------------------------------------------------- drawing

      override getTextFieldProps(...args: Parameters<InstanceType<typeof Parent>['getTextFieldProps']>) {
        const props = super.getTextFieldProps(...args);
        // The browser must not fill the old password into a field for a new one, known by its rules or report.
        const isNew = props.report || /password\(/.test(String(props.validate));
        // The validator is searched as a text: "password(" anywhere in it marks a new password,
        // while "password" without the bracket doesn't.
        return isNew ? { ...props, autoComplete: 'new-password' as const } : props;
      }

      override renderIcon(): ReactNode {
        const { hideIcon, biometricMode, showBiometricIcon } = this.state;
        const { biometricIcon, onBiometricIconPress } = this.props;
        // All five conditions must hold for the icon. Otherwise an empty container that takes no
        // presses is drawn in its place.
        if (hideIcon || !biometricMode || !showBiometricIcon || !biometricIcon || !onBiometricIconPress)
          return <ContainerView style={this.style('iconContainer', 'noPointer')} />;
        return (
          <TouchableOpacity
            accessibilityRole="button"
            aria-label={this.langTerm('sign_in')}
            onPress={this.onBiometricIconPress}
            style={this.style('iconContainer')}
            testID="biometry_button"
          >
            <Icon
              icon={biometricIcon}
              style={this.style('biometricIcon', this.state.biometricSensorLocked && 'biometricIconLocked')}
              testID="biometry_icon"
            />
          </TouchableOpacity>
        );
      }

      /**
       * The label names what a press will do: "show" while the text is hidden. A disabled field
       * only dims it, and onTextPress ignores the press.
       */
      _renderToggle(): ReactNode {
        const disabled = this.isFlagDisabled();
        return (
          <TouchableOpacity
            {...KEEPS_FOCUS}
            key="toggle"
            accessibilityRole="button"
            onPress={this.onTextPress}
            style={this.style('toggle')}
            testID="togglePassword"
          >
            <AdvancedText style={this.style('toggleText', disabled && 'toggleTextDisabled')}>
              {this.langTerm(this.state.secureTextEntry ? 'show' : 'hide')}
            </AdvancedText>
          </TouchableOpacity>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { showBiometricIcon, showReport, value } = this.state;
        // An empty field has nothing to show or to judge, so a focussed field opens its report
        // only with the first character.
        if (showBiometricIcon) return super.render(children);
        return super.render(
          <>
            {children}
            {this._renderToggle()}
            {this.props.report && !this.isFlagDisabled() && showReport && (
              <PasswordValidationReport
                ref={this.captureReference<PasswordValidationReport>('_validationReport')}
                password={String(value ?? '')}
              />
            )}
          </>,
        );
      }
    },
  { parent: TextField },
);
export type PasswordField = InstanceType<typeof PasswordField>;
