/*
 * Draws a switch for the signed-in provider's availability and keeps it in step with the store,
 * the service and the calendar. The store's `is_available` sets the shown value, and a change of
 * practice or the loss of the calendar loads the schedule blocks into the store. A press runs the
 * named action, which may ask for confirmation, then calls the service, and only then writes to
 * the store. When the provider declines or the call fails, the switch goes back to the value in
 * the store.
 */
import type { ReactNode } from 'react';
import { AdvancedText, CLOSE_RESULT, IconButton, SwitchField, type SwitchRenderOptions } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { Practice, User } from '@/store';
import { availabilitySwitchStyles } from './availability-switch-styles';
import { isScheduledAsAvailable } from './scheduled-availability';

interface AvailabilitySwitchProps {
  /** The knob is the provider's picture, and a warning shows when the switch contradicts the calendar. */
  showAvatar?: boolean;
  /** With `showAvatar`: says in words what the switch is set to. */
  showCaption?: boolean;
}

interface AvailabilitySwitchState {
  currentUser?: User;
  currentPracticeID?: number | null;
  currentPractice?: Practice;
  isAvailable: boolean;
  hasSchedule: boolean;
}

/** Whether the signed-in provider takes on-demand visits now. */
export const AvailabilitySwitch = componentFactory(
  'AvailabilitySwitch',
  ({ Parent }) =>
    class AvailabilitySwitch extends Parent<AvailabilitySwitchProps, AvailabilitySwitchState> {
      static override styleSheet = availabilitySwitchStyles;
      static override defaultProps: object = {
        eventID: 'onCall',
        testID: 'availabilityToggle',
      };

      override resolveState(context: ResolveContext<AvailabilitySwitchProps>): Values {
        const { state, selectors } = context;
        const currentUser = selectors.getCurrentUser(state);
        // `hasSchedule` is reduced to a boolean so that its update hook reports the calendar
        // coming or going, not each change within it.
        return this.own(super.resolveState(context), {
          currentUser,
          currentPracticeID: selectors.getCurrentPracticeID(state),
          currentPractice: selectors.getCurrentPractice(state),
          isAvailable: Boolean(currentUser?.is_available),
          hasSchedule: Boolean(currentUser?.schedulability),
        });
      }

      onStateUpdated_isAvailable(isAvailable: boolean, _previous: unknown, initial: boolean) {
        // On the first run a `value` given as a prop is kept. Later changes in the store always
        // reach the switch.
        if (!initial || this.props.value === undefined) this.value(isAvailable);
      }

      /**
       * Blocks are loaded for one practice, so those of the former practice say nothing about the
       * new one.
       */
      onStateUpdated_currentPracticeID() {
        this._readSchedule();
      }

      /** The end of a switch of practice empties the store once more. */
      onStateUpdated_hasSchedule(hasSchedule: boolean, _previous: unknown, initial: boolean) {
        // Only a calendar that was there and has gone is read again. Storing the loaded one turns
        // the flag to true, which ends here, so loading does not set off another load.
        if (!hasSchedule && !initial) this._readSchedule();
      }

      _readSchedule() {
        this.loadProviderSchedule().catch(() => {
          // Without the calendar there is no warning; the call has reported its failure.
        });
      }

      async loadProviderSchedule(): Promise<void> {
        const { currentUser, currentPracticeID: practiceID } = this.state;
        // While the store is empty there is nobody to ask for. The hooks call again once a
        // practice is there.
        if (!currentUser || !practiceID) return;
        const schedulability = await this.rarezeAPI('loadScheduledBlocks', {
          providerID: currentUser.id,
          practiceID,
        });
        // An answer without blocks leaves the stored calendar as it is.
        if (schedulability?.schedule_blocks)
          await this._storeProvider({ id: currentUser.id, schedulability });
      }

      /** A sign-out has taken the provider out of the store: then nothing is written. */
      async _storeProvider(changes: User): Promise<void> {
        // Both callers arrive here after waiting for the service, so the user they read before the
        // call is looked up again in the store at the time of writing.
        await this.getStore(({ state, selectors, multiDispatchUpdate }) =>
          selectors.getUser(state, changes.id) ? multiDispatchUpdate({ data: { users: [changes] } }) : null,
        );
      }

      /**
       * True means that the calendar has the provider available right now, which is no error by
       * itself. It becomes one together with a switch that is off or about to go off, and the
       * callers check that part. Without a user or blocks the result is false.
       */
      checkProviderScheduleForError(): boolean {
        const { currentUser, currentPractice } = this.state;
        return isScheduledAsAvailable(currentUser?.schedulability?.schedule_blocks, currentPractice);
      }

      override onPress(event?: unknown): false | undefined {
        // The action lasts until the dialog is answered and the service has replied. A second
        // press in that time is dropped, so it can open no second dialog and send no second call.
        // The name must be the one given to `runNamedAction` in `onChange`.
        return this.isWaiting('toggleAvailability') ? false : super.onPress(event);
      }

      override onChange(value: unknown, event?: unknown): void {
        // Unless the service has taken the change, patients are sent as before: the switch must say so at once.
        this.runNamedAction('toggleAvailability', Boolean(value)).catch(() =>
          this.value(this.state.isAvailable),
        );
        // The change is reported at once, without waiting for the action, which may still put the
        // switch back.
        super.onChange(value, event);
      }

      async toggleAvailabilityAction(available: boolean): Promise<void> {
        // The order of the conditions decides who is asked. Switching on never asks, and switching
        // off asks only against the calendar: with a block from 9 to 17, a press at 10 opens the
        // dialog and one at 18 goes straight to the service.
        const isAgreed =
          available || !this.checkProviderScheduleForError() || (await this._confirmDiscrepancy());
        if (isAgreed) await this.updateProviderAvailability(available);
        else this.value(this.state.isAvailable);
      }

      _confirmDiscrepancy(): Promise<boolean> {
        const paragraphs = [
          this.langTerm('availability_discrepancy_description'),
          this.langTerm('availability_discrepancy_question'),
        ];
        // Turns the dialog's close callback into a promise the action can wait for. Closing it in
        // any way other than confirming resolves to false, so the availability stays as it was.
        return new Promise((resolve) => {
          this.showConfirmModal({
            title: this.langTerm('availability_discrepancy'),
            message: paragraphs.join('\n\n'),
            style: this.isMobileView ? undefined : { width: 600, maxWidth: 600 },
            onClose: ({ result }) => resolve(result === CLOSE_RESULT.confirmed),
          });
        });
      }

      async updateProviderAvailability(available: boolean): Promise<void> {
        const { currentUser, currentPracticeID: practiceID } = this.state;
        if (!currentUser || !practiceID) return;
        // The service comes first. If it refuses, the line that writes to the store is never
        // reached, and the rejection travels up to `onChange`, which restores the old value.
        await this.rarezeAPI('toggleProviderAvailability', {
          providerID: currentUser.id,
          practiceID,
          available,
        });
        // Writing the new value to the store also brings other views of this user up to date, and
        // through `isAvailable` this switch too.
        await this._storeProvider({ id: currentUser.id, is_available: available });
      }

      // ---------------------------------------------------------------- drawing

      override renderKnob(options: SwitchRenderOptions): ReactNode {
        const { showAvatar, showCaption } = this.props;
        // Without the picture the field's own knob is drawn, and `showCaption` has no effect.
        if (!showAvatar) return super.renderKnob(options);
        return (
          <>
            {showCaption && (
              <AdvancedText numberOfLines={1} style={this.style(options.styleNames('trackCaption'))}>
                {this.langTerm(options.checked ? 'on_call' : 'unavailable', '{^^^term}')}
              </AdvancedText>
            )}
            <UserAvatar user={this.state.currentUser} size="small" />
          </>
        );
      }

      override getLabel(): string {
        return this.langTerm('on_call');
      }

      /** The warning stands in the caption's place. */
      override renderCaption(): ReactNode {
        // Warns in one direction only: off while the calendar says available. It looks at the
        // stored value, not at the position of the knob, so it does not flash up while a change is
        // still being confirmed.
        const scheduleError = !this.state.isAvailable && this.checkProviderScheduleForError();
        if (!this.props.showAvatar || !scheduleError) return null;
        return (
          <IconButton
            icon="fak-fa-exclamation-triangle-solid"
            size={20}
            inactiveColor={this.styleProp<string>('SUNFLOWER_COLOR')}
            tooltip={this.langTerm('provider_availability_discrepancy')}
            testID="availabilityWarning"
            containerStyle={this.style('warning')}
          />
        );
      }
    },
  { parent: SwitchField },
);
