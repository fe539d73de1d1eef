/*
 * Lists the password rules and marks those that are met. The first drawing judges the password
 * from the props; after that the owner has to call validatePassword with each new text, which
 * stores the text together with its results and so redraws the list.
 */
import type { ReactNode } from 'react';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { AdvancedText } from '../../advanced-text/advanced-text';
import { ContainerView } from '../../container-view/container-view';
import { Icon } from '../../icon/icon';
import { checkPasswordRules, type PasswordRuleResult } from './password-rules';
import { passwordValidationReportStyles } from './password-validation-report-styles';

interface ReportProps {
  /**
   * Read for the first state only. A later change of this property doesn't reach the list.
   */
  password?: string;
}

interface ReportState {
  password: string | undefined;
  /**
   * Undefined until validatePassword is called for the first time.
   */
  validationResult: readonly PasswordRuleResult[] | undefined;
}

/** Tells which rules a new password meets already. */
export const PasswordValidationReport = componentFactory(
  'PasswordValidationReport',
  ({ Parent }) =>
    class PasswordValidationReport extends Parent<ReportProps, ReportState> {
      static override styleSheet = passwordValidationReportStyles;

      /**
       * Later resolves keep the state as it is, or they would put the first password back over the
       * typed one.
       */
      override resolveState(context: ResolveContext<ReportProps>): Values {
        const state = super.resolveState(context);
        return context.initial
          ? { ...state, password: context.props.password, validationResult: undefined }
          : state;
      }

      /**
       * A rule that is met gets the check mark, and its text the success colour on top of the
       * normal style.
       */
      renderTestResult(key: string, { langTerm, valid }: PasswordRuleResult): ReactNode {
        return (
          <ContainerView key={key} style={this.style('line')}>
            <Icon
              icon={valid ? 'fas-fa-check' : 'fas-fa-circle'}
              style={this.style(valid ? 'checkIcon' : 'bulletIcon')}
              containerStyle={this.style('iconContainer')}
            />
            <AdvancedText style={this.style('lineText', valid && 'lineTextValid')}>
              {this.langTerm(langTerm)}
            </AdvancedText>
          </ContainerView>
        );
      }

      /**
       * Password and results are set in one step, so they always belong together.
       */
      validatePassword(password: string): void {
        this.setState({ password, validationResult: checkPasswordRules(password) });
      }

      override render() {
        const { validationResult, password } = this.state;
        // Until there are stored results, the rules are checked while drawing, so the list is
        // right from the start.
        const results = validationResult ?? checkPasswordRules(password);
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('report')}>
            {this.isMobileView && <ContainerView style={this.style('topLine')} />}
            <AdvancedText style={this.style('title')}>
              {this.langTerm('your_security_is_important')}
            </AdvancedText>
            <AdvancedText style={this.style('subtitle')}>
              {this.langTerm('use_criteria_to_create_password')}
            </AdvancedText>
            {results.map((result) => this.renderTestResult(result.langTerm, result))}
          </ContainerView>
        );
      }
    },
);
export type PasswordValidationReport = InstanceType<typeof PasswordValidationReport>;
