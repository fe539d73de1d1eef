/*
 * Extends the shared provider choice modal with a plain layout: the name of the patient's state,
 * one search field and two buttons in the modal's own button bar. The state code held in
 * `this.state` is both the text on show and the filter of the search, so the two cannot differ.
 * Keeping the choice, waiting and assigning are left to the parent, whose handlers the buttons
 * call.
 */
import type { ReactNode } from 'react';
import { AdvancedText, type AlertModal, type ModalButtonEntry } from '@/app/kit';
import { componentFactory } from '@/framework';
import { getStateName } from '@/store';
import { ProviderChoiceModal } from './provider-choice';

/** Chooses who takes a visit over by name alone, among those who serve the patient's state. */
export const ReassignToProviderModalOld = componentFactory(
  'ReassignToProviderModalOld',
  ({ Parent }) =>
    class ReassignToProviderModalOld extends Parent {
      override resolveProps(...args: Parameters<AlertModal['resolveProps']>): this['props'] {
        const title = this.langTerm('which_provider_do_you_want_to_reassign_to');
        return {
          ...super.resolveProps(...args),
          title: this.isMobileView ? this.splitLangTermOnWordCount(title, 5) : title,
        };
      }

      override getButtons(): readonly ModalButtonEntry[] {
        // Read once, so both buttons lock together while the modal waits. A missing choice does
        // not disable Assign: pressing it then brings up a request to select a provider.
        const disabled = this.isWaiting();
        return [
          {
            caption: this.langTerm('cancel'),
            testID: 'reassignToProviderModalOldCancel',
            disabled,
            onPress: this.onCancel,
          },
          {
            caption: this.langTerm('assign'),
            testID: 'assignToProviderModalConfirm',
            actionable: true,
            disabled,
            onPress: this.onAssign,
          },
        ];
      }

      override getContent(): ReactNode {
        const { stateCode } = this.state;
        // Passed into the phrase below as an element rather than as text, so that only the state's
        // name is semibold.
        const state = (
          <AdvancedText key="state" style={this.style('contentTextSemibold')}>
            {getStateName(stateCode)}
          </AdvancedText>
        );
        return (
          <>
            {stateCode && (
              <AdvancedText style={this.style('contentText')}>
                {this.langTerm('patient_location_state', { state })}
              </AdvancedText>
            )}
            {this.renderProviderField({
              caption: this.langTerm('enter_provider_name', '{_^term}'),
              filters: { state: stateCode },
            })}
          </>
        );
      }
    },
  { parent: ProviderChoiceModal },
);
