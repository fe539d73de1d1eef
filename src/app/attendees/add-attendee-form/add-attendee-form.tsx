/*
 * Offers two forms for inviting someone into a visit, one for the telephone and one for e-mail,
 * and mounts only the one that callMode selects. The send button goes through sendInvite, which
 * saves the mounted form, turns its data into an Invitation and runs inviteAttendeeAction to call
 * the service. After a success the form is emptied, unless it was prefilled, and onCreated
 * receives the invitation. While isWaiting answers true, the tabs and the send button are
 * disabled.
 */
import type { ReactNode } from 'react';
import { Button, CheckBoxField, EmailField, Form, Icon, PhoneField } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleValue,
  Text,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import type { TermKey } from '@/language';
import { getContactPerson, getEmailAddress } from '@/store';
import { addAttendeeFormStyles } from './add-attendee-form-styles';

export interface Invitation {
  visitID: number;
  /**
   * Both 'sms' and 'voice' come from the telephone form: a ticked useSms box makes it 'sms', an
   * unticked one 'voice'.
   */
  kind: 'email' | 'sms' | 'voice';
  /** The address or the number that it goes to. */
  target: string;
}

interface AddAttendeeFormProps {
  visitID: number;
  /** Invites the visit's patient, at the number or the address on file. */
  prefill?: boolean;
  containerStyles?: StyleValue;
  /**
   * Called on a press of the cancel link. The form doesn't hide itself, so closing it is up to the
   * owner.
   */
  onCancel?: Handler;
  /**
   * Called only after the service has accepted the invitation, and after the form was emptied
   * where that applies.
   */
  onCreated?: Handler<{ attendee: Invitation }>;
  /** What to say of a failure, in place of the service's own words. */
  describeFailure?: (attendee: Invitation) => string;
}

interface AddAttendeeFormState {
  /** The patient's; of a child the parent's. */
  email: string | null | undefined;
  phone: string | null | undefined;
  /** The telephone's form shows, and not the one for e-mail. */
  callMode: boolean;
}

/** Invites one more person into a visit: by a call, a text message or an e-mail. */
export const AddAttendeeForm = componentFactory(
  'AddAttendeeForm',
  ({ Parent }) =>
    class AddAttendeeForm extends Parent<AddAttendeeFormProps, AddAttendeeFormState> {
      static override styleSheet = addAttendeeFormStyles;

      /**
       * Looks the patient up from the store, so the contact data follows the visit in the props.
       * Only the telephone falls back to the patient, and it does so for an empty string as well:
       * a parent with '' and a child with '555' gives '555'.
       */
      override resolveState(context: ResolveContext<AddAttendeeFormProps>): Values {
        const { state, selectors, props } = context;
        const patient = selectors.getVisitPatient(state, props.visitID);
        const recipient = getContactPerson(patient);
        return this.own(super.resolveState(context), {
          ...this.getState({ callMode: true }),
          email: getEmailAddress(recipient),
          // The family's only number may be filed with the child.
          phone: recipient?.phone_cell || patient?.phone_cell,
        });
      }

      /**
       * Both tabs share this handler, so it flips the mode instead of setting a particular one.
       */
      toggleButton() {
        this.setState({ callMode: !this.state.callMode });
      }

      onSendEmailInvite() {
        return this.sendInvite(true);
      }

      onSendPhoneInvite() {
        return this.sendInvite(false);
      }

      onCancelInvite() {
        return this.callProvidedCallback('onCancel');
      }

      /**
       * Hands save a callback that receives the form's data. For { phone: '555', useSms: true }
       * and isEmail false, the attendee becomes kind 'sms' with target '555'. The catch keeps a
       * failed save from rejecting the promise that the press handler returns.
       */
      async sendInvite(isEmail: boolean): Promise<void> {
        const send = async (data: { phone?: string; email?: string; useSms?: boolean }) => {
          const target = isEmail ? data.email : data.phone;
          // Nothing is sent without a target, nor while an earlier request is still running, as
          // after a quick second press.
          if (!target || this.isWaiting()) return false;
          // For an e-mail this yields 'voice', which goes unused because isEmail decides the kind
          // first.
          const byPhone = data.useSms ? 'sms' : 'voice';
          const attendee: Invitation = {
            visitID: this.props.visitID,
            kind: isEmail ? 'email' : byPhone,
            target,
          };
          return this.runNamedAction('inviteAttendee', attendee);
        };
        // The form and the action show what is wrong.
        await this.save(send).catch(() => undefined);
      }

      /**
       * Runs by way of runNamedAction in sendInvite, under its name without the ending "Action",
       * so the two names have to change together. The event is logged before the request and
       * therefore also counts attempts that fail.
       */
      async inviteAttendeeAction(attendee: Invitation): Promise<void> {
        const { describeFailure } = this.props;
        this.getApp()?.mediaStatsManagerLogCtrlEvent({ event: 'inviteAttendee', kind: attendee.kind });
        try {
          await this.rarezeAPI('inviteVisitAttendee', attendee);
        } catch (error) {
          // Throwing in both cases skips the steps below: the entered data stays in the form for
          // another try, and onCreated isn't called.
          throw describeFailure ? new Error(describeFailure(attendee)) : error;
        }
        // A locked field could not be filled again.
        if (!this.props.prefill) await this.clearFormData();
        this.callProvidedCallback('onCreated', { attendee });
      }

      renderTab(caption: TermKey, icon: string, isSelected: boolean): ReactNode {
        // The icon and the caption take the same value, so they change colour together. For an
        // unselected tab it is false and names no style.
        const color = isSelected && 'tabTextSelected';
        return (
          <TouchableOpacity
            role="tab"
            aria-selected={isSelected}
            aria-label={this.langTerm(caption)}
            style={this.style('tab', isSelected && 'tabSelected')}
            // The form that is being sent is emptied afterwards, and no other one.
            disabled={this.isWaiting()}
            onPress={this.toggleButton}
          >
            <Icon icon={icon} style={this.style('tabText', color)} />
            <Text style={this.style('tabCaption', 'tabText', color)}>{this.langTerm(caption)}</Text>
          </TouchableOpacity>
        );
      }

      /** With `prefill` the field holds what is on file for the patient, and is locked, unless there is nothing. */
      getContactProps(kind: 'phone' | 'email', onFile: string | null | undefined) {
        // The kind serves as field name, caption term and validation rule at once, and sendInvite
        // reads the data under the same names. Without prefill the value stays undefined, even
        // when the patient has a number on file.
        const { prefill } = this.props;
        return {
          field: kind,
          caption: this.langTerm(kind),
          validate: `required,${kind}`,
          value: prefill ? onFile : undefined,
          disabled: prefill && Boolean(onFile),
          autoFill: false,
        };
      }

      /**
       * The two forms have different keys, so React mounts a fresh one on a switch instead of
       * reusing the other's fields. Both report to setFormReference, which lets the same save
       * serve whichever is shown.
       */
      phoneForm(): ReactNode {
        return (
          <Form guarded={!this.props.prefill} key="phone-form" id="phone-form" ref={this.setFormReference}>
            <CheckBoxField
              field="useSms"
              testID="useSMS"
              caption={this.langTerm('send_text_link')}
              captionInteractable
            />
            <PhoneField testID="phone" {...this.getContactProps('phone', this.state.phone)} />
          </Form>
        );
      }

      emailForm(): ReactNode {
        return (
          <Form guarded={!this.props.prefill} key="email-form" id="email-form" ref={this.setFormReference}>
            <EmailField testID="emailField" {...this.getContactProps('email', this.state.email)} />
          </Form>
        );
      }

      /**
       * The form and the send handler must follow the same callMode: onSendPhoneInvite reads
       * data.phone, which the e-mail form doesn't have, and would then send nothing.
       */
      override render(): ReactNode {
        const { callMode } = this.state;
        const isSending = this.isWaiting();
        return (
          <View style={this.style('container', this.props.containerStyles)}>
            <View role="tablist" style={this.style('tabs')}>
              {this.renderTab('call', 'fal-fa-phone', callMode)}
              {this.renderTab('invite', 'fal-fa-envelope', !callMode)}
            </View>
            <View style={this.style('form')}>{callMode ? this.phoneForm() : this.emailForm()}</View>
            <View style={this.style('buttons')}>
              <Button
                caption={this.langTerm('send_invite')}
                testID={callMode ? 'sendPhoneInvite' : 'sendEmailInvite'}
                actionable
                waiting={isSending}
                disabled={isSending}
                onPress={callMode ? this.onSendPhoneInvite : this.onSendEmailInvite}
              />
              <Button
                type="link"
                caption={this.langTerm('cancel')}
                testID="cancelInviteForm"
                style={this.style('cancel')}
                onPress={this.onCancelInvite}
              />
            </View>
          </View>
        );
      }
    },
);
