// The forms that a phone shows on pages of their own, and the desktop view in the sign-in page's card.
import type { ReactElement, ReactNode } from 'react';
import {
  Button,
  buildTOSAgreementsComponents,
  EmailField,
  Form,
  NavigationButtons,
  PasswordField,
} from '@/app/kit';
import type { TermKey } from '@/language';
import { getDefaultTOS, getPracticeTOS } from '@/store';
import type { AuthBasePage } from './pages/auth-base/auth-base';

/** A page on which a form can be left without sending it. */
type FormPage = AuthBasePage & { onBack(): unknown };

interface Action {
  term: TermKey;
  eventID: string;
  testID: string;
  disabled?: boolean;
  waiting?: boolean;
  onPress(): unknown;
}

const PAGE_DATA = 'enrollment/RegistrationPage';
const CONFIRMATION = 'required,password(matchAgainst:password)';

const fieldTheme = (page: FormPage) => (page.isMobileView ? 'default' : 'auth');

/** The main button, and links below it. All are disabled while the page waits. */
export function renderActions(page: FormPage, main: Action, ...links: Action[]): ReactNode {
  const isWaiting = page.isWaiting();
  const propsOf = ({ term, disabled, onPress, ...action }: Action) => ({
    ...action,
    caption: page.langTerm(term),
    disabled: isWaiting || disabled,
    onPress: () => onPress(),
  });
  return (
    <NavigationButtons
      vertical
      dynamicSpacing={false}
      style={page.style('buttons')}
      buttonContainerStyle={page.style('button')}
    >
      <Button actionable waiting={isWaiting} {...propsOf(main)} />
      {links.map((link) => (
        <Button key={link.eventID} type="link" {...propsOf(link)} />
      ))}
    </NavigationButtons>
  );
}

export function renderResetRequest(page: FormPage): ReactNode {
  return (
    <>
      <Form ref={page.setFormReference}>
        <EmailField
          field="email"
          testID="email"
          theme={fieldTheme(page)}
          validate="required,email"
          value={page.state.email}
          actionable="resetPassword"
        />
      </Form>
      {renderActions(
        page,
        { term: 'send', eventID: 'resetPassword', testID: 'resetPassword', onPress: page.resetPassword },
        { term: 'cancel', eventID: 'cancelResetPassword', testID: 'cancelReset', onPress: page.onBack },
      )}
    </>
  );
}

export const renderResetDone = (page: FormPage): ReactNode =>
  renderActions(page, {
    term: 'done',
    eventID: 'cancelResetPassword',
    testID: 'cancelReset',
    onPress: page.onBack,
  });

/** A new password and its confirmation. On a phone, each is disabled until the fields above it are valid. */
function renderPasswordFields(
  page: FormPage,
  captions: [password: TermKey, confirmation: TermKey],
  { action, fieldsAbove }: { action: string; fieldsAbove: string[] },
): ReactElement[] {
  const isClosed = (names: string[]) => page.isMobileView && page.fieldsAreInvalid(names);
  const shared = {
    theme: fieldTheme(page),
    pageDataSource: PAGE_DATA,
    skipValidationIfDisabled: true,
    onBlur: page.onValidateRegistrationForm,
  };
  return [
    <PasswordField
      key="password"
      {...shared}
      field="password"
      testID="password"
      caption={page.langTerm(captions[0])}
      // A form takes a field without a rule for valid, whatever the password's own rules say.
      validate="required"
      noOptional
      report
      disabled={isClosed(fieldsAbove)}
      onValueChange={page.onRegistrationPasswordValueChange}
    />,
    <PasswordField
      key="confirmation"
      {...shared}
      field="password_confirmation"
      testID="confirmPassword"
      caption={page.langTerm(captions[1])}
      validate={CONFIRMATION}
      skipRulesValidation
      actionable={action}
      disabled={isClosed([...fieldsAbove, 'password'])}
      onValueChange={page.onRegistrationConfirmPasswordValueChange}
    />,
  ];
}

export function renderNewPassword(page: FormPage): ReactNode {
  const action = 'updatePassword';
  return (
    <>
      <Form ref={page.setFormReference} showFirstError>
        {renderPasswordFields(page, ['enter_new_password', 're_enter_new_password'], {
          action,
          fieldsAbove: [],
        })}
      </Form>
      {renderActions(
        page,
        {
          term: 'update_password',
          eventID: action,
          testID: action,
          disabled: !page.allFieldsAreValid(),
          onPress: page.updatePassword,
        },
        {
          term: 'cancel',
          eventID: 'cancelUpdatingPassword',
          testID: 'cancelSetNewPassword',
          onPress: page.onBack,
        },
      )}
    </>
  );
}

export function renderRegistration(page: FormPage): ReactNode {
  const { email, paramsEmail, currentPractice } = page.state;
  const terms = [getDefaultTOS(), getPracticeTOS(page.getStore()!, currentPractice)];
  const box = {
    pageDataSource: PAGE_DATA,
    validateSilently: true,
    onValueChange: page.onValidateRegistrationFormSilently,
  };
  return (
    <>
      <Form guarded ref={page.setFormReference} showFirstError>
        <EmailField
          field="email"
          testID="email"
          autoComplete="username"
          theme={fieldTheme(page)}
          pageDataSource={PAGE_DATA}
          validate="required,email"
          value={paramsEmail ?? email}
          // An invitation is for one address.
          disabled={Boolean(paramsEmail)}
          autoFocus={!paramsEmail}
          onValueChange={page.onRegistrationEmailValueChange}
          onBlur={page.onValidateRegistrationForm}
        />
        {renderPasswordFields(page, ['create_password', 'confirm_password'], {
          action: 'registerUser',
          fieldsAbove: ['email'],
        })}
        {page.renderRememberMe()}
        {buildTOSAgreementsComponents(terms, 'auth', box, page.getTOSVerbiageViewProps())}
      </Form>
      {renderActions(
        page,
        {
          term: 'create_patient_account',
          eventID: 'registerUser',
          testID: 'register',
          disabled: !page.allFieldsAreValid(),
          onPress: page.register,
        },
        {
          term: 'sign_in_to_existing_account',
          eventID: 'alreadyRegistered',
          testID: 'alreadyRegistered',
          onPress: page.onBack,
        },
      )}
    </>
  );
}
