/*
 * Shows the form fields in their states and kinds, and a small registration form that validates
 * and saves. The field samples are plain elements with fixed properties and no handlers. The form
 * is a component class that hands its form reference to the framework, starts a save on a press
 * and keeps either the problem or the saved data in its state. Saved data is printed as JSON below
 * the form, so the result can be read without a service.
 */
import type { ReactNode } from 'react';
import { Toast } from '@/app/chrome';
import {
  Button,
  CheckBoxField,
  EmailField,
  Form,
  MoneyField,
  NumberField,
  PasswordField,
  PhoneField,
  SwitchField,
  TextField,
  YesNoField,
} from '@/app/kit';
import { componentFactory, View } from '@/framework';
import type { GallerySection } from '../catalogue';

/**
 * Takes the full width, so that the fields stand below one another whatever the layout around the
 * example.
 */
const Column = ({ children }: { children: ReactNode }) => <View style={{ width: '100%' }}>{children}</View>;

/** A page with a form, which shows a problem until it has been mended. */
const Registration = componentFactory(
  'Registration',
  ({ Parent }) =>
    class Registration extends Parent<object, { problem?: string; saved?: string }> {
      /**
       * Shows the problem and returns the function that takes it away again, so the caller must
       * keep that function and call it once the input is right. Earlier saved data is cleared at
       * the same time, so an old success never stands beside a new problem.
       */
      override showValidationError(problem: string) {
        this.setState({ problem, saved: undefined });
        return () => this.setState({ problem: undefined });
      }

      /**
       * The callback receives the form's data and only stores it as text. The catch turns a
       * rejected save into undefined, so the press handler's promise does not reject; an error
       * thrown inside the callback would be swallowed too.
       */
      onSave() {
        return this.save((data) => this.setState({ saved: JSON.stringify(data) })).catch(() => undefined);
      }

      /**
       * Some strings here depend on each other. The rule matchAgainst:password names the field
       * "password", and actionable="save" on the repeated password repeats the button's eventID,
       * so rename them together. The toast and the saved block appear only while their state holds
       * a text that is not empty.
       */
      override render() {
        const { problem, saved } = this.state;
        return (
          <Column>
            {problem && <Toast type="error" message={problem} />}
            <Form ref={this.setFormReference} columns={2}>
              <TextField field="first_name" caption="First name" validate="required" />
              <TextField field="last_name" caption="Last name" validate="required" />
              <EmailField field="contact.email" validate="required,email" colSpan={2} />
              <PhoneField field="contact.phone" caption="Mobile phone" validate="phone" />
              <NumberField field="weight" caption="Weight in pounds" decimalPlaces={1} />
              <PasswordField field="password" caption="Create password" report noOptional />
              <PasswordField
                field="password_confirmation"
                caption="Repeat password"
                validate="required,password(matchAgainst:password)"
                actionable="save"
              />
              <CheckBoxField
                field="terms"
                caption="I accept the terms of use"
                captionInteractable
                validate="required(message:You must accept the terms of use)"
                colSpan={2}
              />
            </Form>
            <View style={{ padding: 24 }}>
              <Button eventID="save" caption="Save" actionable onPress={this.onSave} />
            </View>
            {saved && (
              <View testID="saved">{<TextField caption="Saved" value={saved} viewOnly multiline />}</View>
            )}
          </Column>
        );
      }
    },
);

/**
 * Each key is both the caption and the React key of a field, and its value is spread as
 * properties. The states without a value stand beside their filled partners: 'disabled and empty'
 * against 'disabled', 'no answer' against 'view only'.
 */
const STATES = {
  empty: {},
  filled: { value: 'Amelia' },
  disabled: { value: 'Amelia', disabled: true },
  'disabled and empty': { disabled: true },
  'view only': { value: 'Amelia', viewOnly: true },
  'no answer': { viewOnly: true },
  wrong: { value: 'Am', error: true },
};

export const textFields: GallerySection = {
  title: 'Text fields',
  examples: {
    // The properties are spread after the caption, so a caption inside an entry of STATES would
    // replace the key as the label.
    States: () => (
      <Column>
        {Object.entries(STATES).map(([caption, props]) => (
          <TextField key={caption} caption={caption} {...props} />
        ))}
      </Column>
    ),
    // Values are given in different forms on purpose of the sample: the price is the number
    // 1250.5, while the amount to dispense is the string "2.50" with two decimal places. The
    // symptoms need braces around the string, since \n in a plain JSX attribute would not become a
    // line break.
    Kinds: () => (
      <Column>
        <EmailField value="amelia.hart@example.test" />
        <PhoneField value="5551234567" />
        <MoneyField caption="Price" value={1250.5} />
        <NumberField caption="Dispense" value="2.50" decimalPlaces={2} />
        <PasswordField value="Telehealth-1" report />
        <TextField caption="Symptoms" autoExpand value={'Headache since Monday.\nNo fever.'} />
        <TextField caption="Search" labelPosition="placeholder" icon="fal-fa-search" />
        <TextField
          caption="Pharmacy"
          description="Where we send your prescription"
          icon="fal-fa-angle-down"
        />
      </Column>
    ),
  },
};

export const choiceFields: GallerySection = {
  title: 'Check boxes, switches and questions',
  examples: {
    'Check boxes': () => (
      <Column>
        <CheckBoxField caption="Remember me" captionInteractable />
        <CheckBoxField caption="Ticked" value />
        <CheckBoxField caption="Ticked and solid" value solid />
        <CheckBoxField caption="Disabled" value disabled />
        <CheckBoxField caption="Must be ticked" error />
      </Column>
    ),
    // A bare value attribute means true in JSX, so the first switch is the only one here without a
    // value.
    Switches: () => (
      <Column>
        <SwitchField caption="Sign in with a fingerprint" />
        <SwitchField caption="On" value />
        <SwitchField caption="Small" value theme="small" />
        <SwitchField caption="Available" value theme="available" />
        <SwitchField caption="Disabled" value disabled />
      </Column>
    ),
    // An answer of false is not the same as no answer: "Answered" passes value={false}, while the
    // first question passes no value at all.
    Questions: () => (
      <Column>
        <YesNoField caption="Do you take any medication?" />
        <YesNoField caption="Answered" value={false} />
        <YesNoField caption="To be confirmed" toggle={false} />
        <YesNoField caption="Still to be answered" error />
        <YesNoField caption="Waiting" value waiting />
      </Column>
    ),
  },
};

export const forms: GallerySection = {
  title: 'Form',
  examples: { 'What is wrong stays until it is right': () => <Registration /> },
};
