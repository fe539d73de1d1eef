/*
 * Lets the current practice's public details be edited and saved. A press on update first asks the
 * `onUpdate` prop, then passes `_savePractice` to the panel's `save`, which supplies the form's
 * data. The changed fields go out through a data action, and the service's answer is written to
 * the store, where `resolveState` finds the practice.
 */
import type { ReactNode } from 'react';
import { type ButtonDefinition, ButtonsHelper } from '@/app/kit';
import { componentFactory, type FormData, type Handler, type ResolveContext, type Values } from '@/framework';
import type { ID, Practice } from '@/store';
import { AccountPanel } from '../account-panel';
import { formPanelStyles } from '../panel-styles';
import { PracticeInfoForm } from './practice-info-form';

interface PracticeInfoPanelProps {
  /** False cancels the update. */
  onUpdate?: Handler<{ event: unknown }>;
}

/** Where the owner keeps the practice's public details. */
export const PracticeInfoPanel = componentFactory(
  'PracticeInfoPanel',
  ({ Parent }) =>
    class PracticeInfoPanel extends Parent<PracticeInfoPanelProps, { practice: Practice | undefined }> {
      static override styleSheet = formPanelStyles;

      override resolveState(context: ResolveContext<PracticeInfoPanelProps>): Values {
        return this.own(super.resolveState(context), {
          practice: context.selectors.getCurrentPractice(context.state),
        });
      }

      async onUpdate(press: { event: unknown }): Promise<void> {
        if (this.callProvidedCallback('onUpdate', press) !== false) await this.updatePractice();
      }

      updatePractice(): Promise<void> {
        return this.save(this._savePractice);
      }

      async _savePractice(data: FormData): Promise<void> {
        // Unchanged data ends here, with neither a request nor a toast.
        if (!this.hasFormDataChanged(data)) return;
        // The form is rendered only when there is a practice, hence the assertion.
        const practice = this.state.practice!;
        // Only the differences are sent: editing just the web address sends an object with `url`
        // alone. A rejected action skips the toast below.
        await this.runDataAction('updatePractice', practice.id, this.getChangedData(data, practice));
        this.showToastSuccess(this.langTerm('successfully_updated_information'));
      }

      /**
       * Runs as the data action `updatePractice`, with the arguments in the order `_savePractice`
       * gives them.
       */
      async updatePracticeAction(practiceID: ID, practice: Partial<Practice>): Promise<void> {
        const saved = (await this.rarezeAPI('updatePractice', { practiceID, practice }))?.practice;
        // The store takes the record the service returned, not the typed values. An answer without
        // a practice leaves the store alone.
        if (saved) await this.getStore()?.multiDispatchUpdate({ data: { practices: [saved] } });
      }

      /**
       * The waiting flag goes along because it decides whether the button is disabled.
       */
      override _buttonsHelperMemoizeButtons(build: () => ButtonDefinition[]): ButtonDefinition[] {
        return super._buttonsHelperMemoizeButtons(() => build(), this.isWaiting());
      }

      override getButtons(): ButtonDefinition[] {
        return [
          {
            name: 'update',
            eventID: 'savePracticeInfo',
            testID: 'savePracticeInfo',
            caption: this.langTerm('update'),
            actionable: true,
            disabled: this.isWaiting(),
            onPress: this.onUpdate,
          },
        ];
      }

      /**
       * The practice's ID is the key, so switching practice starts a new form.
       */
      override render(): ReactNode {
        const { practice } = this.state;
        return super.render(
          <>
            {this.renderHeader('practice', 'fal-fa-building')}
            {practice && (
              <PracticeInfoForm
                key={practice.id}
                practice={practice}
                formRef={this.setFormReference}
                disabled={this.isWaiting()}
              />
            )}
            {this._renderButtons()}
          </>,
        );
      }
    },
  { parent: AccountPanel, mixins: [ButtonsHelper] },
);
