// The forms that the desktop view's card shows in place of the sign-in form. They load with the later pages.
import { Fragment, type ReactNode } from 'react';
import { AdvancedText, buildTOSAgreementsComponents, ContainerView, Form, Icon, TextField } from '@/app/kit';
import type { TermKey } from '@/language';
import { getPracticeSignInTOS } from '@/store';
import {
  renderActions,
  renderNewPassword,
  renderRegistration,
  renderResetDone,
  renderResetRequest,
} from '../../password-forms';
import type { LoginPage } from './login';

/**
 * Each form is a plain function of the page. It holds no state of its own and takes what it shows
 * and calls from the page's state and methods, so it can be run again at every drawing.
 */
type Mode = (page: LoginPage) => ReactNode;

const renderTitle = (page: LoginPage, term: TermKey) => (
  <AdvancedText accessibilityRole="header" style={page.style('cardTitle')}>
    {page.langTerm(term)}
  </AdvancedText>
);

const renderText = (page: LoginPage, text: string) => (
  <AdvancedText style={page.style('messageText', 'cardText')}>{text}</AdvancedText>
);

/**
 * Gives the data of a button, not an element. `as const` keeps the term a literal, which a plain
 * object would widen to any string.
 */
const cancel = (page: LoginPage, eventID: string) =>
  ({ term: 'cancel', eventID, testID: 'cancel', onPress: page.onBack }) as const;

const renderLoginLockedMode: Mode = (page) => (
  <>
    {renderText(page, page.langTerm('login_account_temporarily_locked'))}
    {renderActions(
      page,
      {
        term: 'reset_password',
        eventID: 'resetPassword',
        testID: 'unlockReset',
        onPress: page.onUnlockAccount,
      },
      cancel(page, 'unlockCancel'),
    )}
  </>
);

/**
 * `sendUnlockCode` itself moves the card on to "unlock/confirm", so this form has nothing to do
 * after the press.
 */
const renderUnlockRequestMode: Mode = (page) => (
  <>
    {renderText(page, page.langTerm('send_authentication_code_sms', { smsLastFour: page.getSMSLastFour() }))}
    {renderActions(
      page,
      { term: 'send_code', eventID: 'unlockSend', testID: 'sendCode', onPress: page.sendUnlockCode },
      cancel(page, 'unlockCancel'),
    )}
  </>
);

/**
 * Shows the code field with up to three buttons. While `codeResent` is true, the notice takes the
 * place of the resend button, so another code can't be asked for until the page clears the flag.
 */
const renderUnlockConfirmMode: Mode = (page) => {
  const { codeResent } = page.state;
  // Waits only on `sendUnlockCode`, so a running check of the code doesn't make this button look
  // busy.
  const resend = {
    term: 'resend_code',
    eventID: 'confirmCodeResend',
    testID: 'resendCode',
    waiting: page.isWaiting('sendUnlockCode'),
    onPress: page.onResendPress,
  } as const;
  return (
    <>
      {renderText(page, page.langTerm('enter_authentication_code'))}
      <Form ref={page.setFormReference}>
        <TextField
          field="confirm_code"
          testID="enterCode"
          theme="auth"
          caption={page.langTerm('enter_code')}
          name="one-time-code"
          autoCapitalize="none"
          validate={`required(message:${page.langTerm('unlock_code_required')})`}
          actionable="confirmCodeVerify"
        />
      </Form>
      {codeResent && (
        <AdvancedText accessibilityRole="alert" style={page.style('successText')}>
          {page.langTerm('security_code_resent')}
        </AdvancedText>
      )}
      {renderActions(
        page,
        {
          term: 'verify',
          eventID: 'confirmCodeVerify',
          testID: 'verify',
          waiting: page.isWaiting('verifyCode', 'transition'),
          onPress: page.onVerifyPress,
        },
        ...(codeResent ? [] : [resend]),
        cancel(page, 'confirmCodeCancel'),
      )}
    </>
  );
};

/**
 * `onBack` sets the mode to "login" without a sub-mode, which brings back the sign-in form and not
 * the locked message.
 */
const renderUnlockSuccessMode: Mode = (page) => (
  <>
    {renderText(page, page.langTerm('account_unlocked'))}
    {renderActions(page, { term: 'done', eventID: 'unlockSuccess', testID: 'done', onPress: page.onBack })}
  </>
);

const renderForgotPasswordMode: Mode = (page) => (
  <>
    {renderTitle(page, 'forgot_password')}
    {renderText(page, page.langTerm('forgot_password_message'))}
    {renderResetRequest(page)}
  </>
);

const renderForgotPasswordResetMode: Mode = (page) => (
  <>
    {renderTitle(page, 'forgot_password')}
    {renderText(page, page.langTerm('forgot_password_email_sent'))}
    {renderResetDone(page)}
  </>
);

const renderRegistrationMode: Mode = (page) => (
  <>
    {renderTitle(page, 'registration')}
    {renderRegistration(page)}
  </>
);

const renderSetNewPasswordMode: Mode = (page) => (
  <>
    {renderTitle(page, 'new_password')}
    <ContainerView style={page.style('center')}>
      <Icon icon="fal-fa-lock-alt" style={page.style('cardIcon')} />
    </ContainerView>
    {renderText(page, page.langTerm('set_your_password'))}
    {renderText(page, page.langTerm('please_specify_a_new_password'))}
    {renderNewPassword(page)}
  </>
);

/**
 * Asks for consent to the current practice's terms before the account is joined to it. The form
 * reference lets the page reach the fields of the agreements.
 */
const renderNotBelongToPracticeMode: Mode = (page) => {
  // The assertion means that this form may be drawn only when the page has a store.
  const terms = getPracticeSignInTOS(page.getStore()!, page.state.currentPractice);
  return (
    <>
      <Form ref={page.setFormReference}>
        {buildTOSAgreementsComponents(terms, 'auth', undefined, page.getTOSVerbiageViewProps())}
      </Form>
      {renderActions(
        page,
        { term: 'continue', eventID: 'addPractice', testID: 'addPractice', onPress: page.addPractice },
        { ...cancel(page, 'declinePractice'), onPress: page.declinePractice },
      )}
    </>
  );
};

/** By "mode/sub-mode", in small letters. */
const MODES = new Map<string, Mode>([
  ['login/locked', renderLoginLockedMode],
  ['unlock/request', renderUnlockRequestMode],
  ['unlock/confirm', renderUnlockConfirmMode],
  ['unlock/success', renderUnlockSuccessMode],
  ['forgotpassword', renderForgotPasswordMode],
  ['forgotpassword/reset', renderForgotPasswordResetMode],
  ['registration', renderRegistrationMode],
  ['setnewpassword', renderSetNewPasswordMode],
  ['notbelongtopractice', renderNotBelongToPracticeMode],
]);

/** The form of the page's mode; undefined for the sign-in form and unknown modes. */
export function renderCardMode(page: LoginPage): ReactNode {
  // Mode "unlock" with sub-mode "confirm" gives "unlock/confirm", which is in the map. Mode
  // "forgotPassword" with a null sub-mode gives "forgotpassword/null", which isn't, so
  // "forgotpassword" is taken. Mode "login" with null finds neither key and the result is
  // undefined, which the page reads as its own sign-in form.
  const { areaMode, areaSubMode } = page.state;
  // The longer key must come first, or "forgotpassword/reset" would stop at "forgotpassword" and
  // show the request form again. An unknown sub-mode falls back to the plain mode where there is
  // one; "unlock" has none, so it then shows no form from here.
  const name = [`${areaMode}/${areaSubMode}`, `${areaMode}`]
    .map((text) => text.toLowerCase())
    .find((key) => MODES.has(key));
  // The key keeps what was typed in one mode out of the next one's fields.
  return name && <Fragment key={name}>{MODES.get(name)?.(page)}</Fragment>;
}
