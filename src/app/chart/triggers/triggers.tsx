import { type Method, wasRefused } from '@/api';
import { AdvancedText } from '@/app/kit';
import { mixinFactory } from '@/framework';
import { holdSession } from '@/platform';
import type { Practice, User, Visit } from '@/store';
import { parseURIParts } from '@/utils';
import type { ChartDraft } from '../document/chart-draft';
import { collectTriggerData, type TriggerDefinition } from './trigger-data';
import { buildTriggerRequest } from './trigger-request';

interface TriggersState {
  currentPractice: Practice | undefined;
  currentUser: User | undefined;
  visit: Visit | undefined;
  draft: ChartDraft | undefined;
  /** The name of the trigger that is being sent. Its button is disabled, so that it isn't sent twice. */
  sending: string | undefined;
}

/**
 * Sends a visit's data to the systems that the practice has set up. The host's style sheet has `triggerButton`,
 * `triggerButtonCaption` and `boldText`.
 */
export const Triggers = mixinFactory(
  'Triggers',
  ({ Parent }) =>
    class Triggers extends Parent<{}, TriggersState> {
      getTriggerPracticeTriggers(): TriggerDefinition[] {
        const triggers: unknown = this.getStore(({ state, selectors }) =>
          selectors.getPracticePreferenceValue(state, 'triggers'),
        );
        return Array.isArray(triggers) ? triggers.filter((trigger) => trigger?.name) : [];
      }

      async getTriggerPrescriptions(patient: User, visit: Visit, practice: Practice): Promise<object[]> {
        const answer = await this.rarezeAPI('getPrescriptionsByVisitID', {
          patientID: patient.id,
          practiceID: practice.id,
          visitID: visit.id,
        });
        const { savedPrescription = [], submittedPrescription = [] } = answer?.visit.prescription ?? {};
        return [...savedPrescription, ...submittedPrescription];
      }

      async getTriggerData(
        trigger: TriggerDefinition,
        { currentPractice: practice, currentUser, visit }: TriggersState,
      ) {
        const missing = new Error(this.langTerm('required_data_not_available'));
        const store = this.getStore();
        const patient = store?.selectors.getUser(store.getState(), visit?.patient_id);
        if (!store || !practice || !currentUser || !visit || !patient) throw missing;
        const { selectors, getState } = store;
        // Read anew, since the patient may have entered an allergy a minute ago.
        const anew = { awaitingState: false, force: true } as const;
        const [visitPHI, patientPHI, prescriptions] = await Promise.all([
          this.getHealthDocument(selectors.getVisitHealthRecord(getState(), visit), anew),
          this.getHealthDocument(selectors.getUserHealthRecord(getState(), patient), anew),
          this.getTriggerPrescriptions(patient, visit, practice),
        ]);
        if (!visitPHI || !patientPHI) throw missing;
        return collectTriggerData({
          config: { vozezaEndpoint: this.vozezaAPI('getHostConfiguration').VOZEZA_ENDPOINT },
          currentUser,
          patient,
          patientAddress: selectors.getUserAddress(getState(), patient),
          patientPHI,
          practice,
          prescriptions: prescriptions.toReversed(),
          trigger,
          visit,
          visitPHI,
        });
      }

      /** Answers the destination's reply; nothing when the session has ended meanwhile. */
      async sendTriggerData(trigger: TriggerDefinition, source: TriggersState): Promise<unknown> {
        // Saved first, so that what was just typed is sent, too.
        if ((await source.draft?.save()) === 'refused')
          throw new Error(this.langTerm('chart_changes_refused'));
        const { method, ...request } = buildTriggerRequest(
          trigger,
          await this.getTriggerData(trigger, source),
        );
        const { host } = parseURIParts(trigger.url);
        return this.rarezeAPI('sendTriggerData', { ...request, method: method as Method }).catch((cause) => {
          // After a lost answer, only that system can tell whether it has the data.
          throw wasRefused(cause)
            ? cause
            : new Error(this.langTerm('trigger_not_answered', { url: host }), { cause });
        });
      }

      showTriggerSendModal(name: string): void {
        const trigger = this.getTriggerPracticeTriggers().find((other) => other.name === name);
        if (!trigger) return;
        // The state as it is now: another visit may be on screen when the question is answered.
        const source = { ...this.state };
        const { host } = parseURIParts(trigger.url);
        const send = async () => {
          this.setState({ sending: name });
          const reply = await this.sendTriggerData(trigger, source).finally(() =>
            this.setState({ sending: undefined }),
          );
          if (reply !== undefined)
            this.showToastSuccess(this.langTerm('trigger_send_data_success_message', { url: host }));
        };
        this.showConfirmModal({
          title: null,
          message: (
            <AdvancedText style={this.style('text')}>
              {this.langTerm('trigger_send_data_waring_modal_message', {
                url: <AdvancedText style={this.style('text', 'boldText')}>{host}</AdvancedText>,
              })}
            </AdvancedText>
          ),
          denyButtonCaption: this.langTerm('cancel'),
          confirmButtonCaption: this.langTerm('continue'),
          buttonInternalContainerStyle: this.style('triggerButton'),
          buttonCaptionStyle: this.style('triggerButtonCaption'),
          onConfirm: () => void holdSession(this.attempt('sendTriggerData', send)),
        });
      }
    },
);
