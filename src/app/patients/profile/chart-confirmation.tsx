/*
 * Draws one of three things for a health document: a button when lists that need acknowledging
 * have changed, the time of the last acknowledgement when they haven't, or nothing. The button
 * opens a question that names the changed lists, and a yes saves the history as the acknowledged
 * one, with time and user. Since changes are worked out against that saved copy, the button gives
 * way to the time once the store holds it.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView } from '@/app/kit';
import { componentFactory, rarezeStyleFactory } from '@/framework';
import type { HealthDocument, PHIRecord } from '@/store';
import { listChangesToConfirm } from './history-changes';

interface ChartConfirmationProps {
  /** The store's entry of the patient's health document, once that is loaded. */
  healthRecord: PHIRecord;
}

const chartConfirmationStyles = rarezeStyleFactory((theme) => ({
  container: { padding: theme.DEFAULT_PADDING * 0.75 },
  confirmedAt: {
    ...theme.FONT_ITALIC,
    fontSize: theme.FONT_SIZE_XSMALL,
    color: theme.GREY04_COLOR,
    textAlign: 'center',
  },
  itemToConfirm: { ...theme.FONT_SEMIBOLD, textAlign: 'center' },
}));

/** Asks a provider to acknowledge changed allergies and conditions, or says when that was last done. */
export const ChartConfirmation = componentFactory(
  'ChartConfirmation',
  ({ Parent }) =>
    class ChartConfirmation extends Parent<ChartConfirmationProps> {
      static override styleSheet = chartConfirmationStyles;

      confirmChartModification(): void {
        // Taken once for both the names and the history to save, so they belong together even if a
        // newer document arrives while the question is open.
        const { document } = this.props.healthRecord;
        const names = listChangesToConfirm(document).map((name) => this.langTerm(name));
        this.showConfirmModal({
          title: this.langTerm('acknowledge_health_records'),
          message: (
            <>
              {this.langTerm('are_you_sure_acknowledge_health_record_change')}
              <AdvancedText raw style={this.style('itemToConfirm')}>
                {`\n\n${names.join('\n')}`}
              </AdvancedText>
            </>
          ),
          defaultAction: 'no',
          onConfirm: () => this.saveChartModification(document?.phh),
        });
      }

      /** Acknowledges the history that the question listed. Later changes are asked about again. */
      async saveChartModification(history: HealthDocument['phh']): Promise<void> {
        // The time is written in UTC, so it doesn't depend on the device's zone. A missing history
        // is saved as {}, which still counts as acknowledged, so a list added later shows up as a
        // change.
        const changes = {
          confirmed_at: moment.utc().format(),
          confirmed_by_physician_id: this.getStore(
            ({ state, selectors }) => selectors.getCurrentUser(state)?.id,
          ),
          confirmed_phh: history ?? {},
        };
        // The same name that the button's waiting state asks for in render.
        const options = { awaitingState: 'chartConfirmation' };
        const save = () => this.updateHealthDocument(this.props.healthRecord, changes, options);
        // The rejection ends here, so a failed save doesn't surface as an unhandled one from the
        // dialog's handler.
        await this.attempt('confirmHistory', save).catch(() => undefined);
      }

      override render(): ReactNode {
        const { document } = this.props.healthRecord;
        const hasChanges = listChangesToConfirm(document).length > 0;
        // A first sight of the history, as the profile panel stores it, sets confirmed_phh without
        // a time. Nothing is drawn then until a list changes.
        if (!hasChanges && !document?.confirmed_at) return null;
        return (
          <ContainerView style={this.style('container')}>
            {hasChanges ? (
              <Button
                caption={this.langTerm('confirm_hr_change')}
                eventID="chartConfirmationRequirement"
                testID="confirmChart"
                waiting={this.isWaiting('chartConfirmation')}
                onPress={this.confirmChartModification}
                actionable
              />
            ) : (
              <AdvancedText style={this.style('confirmedAt')}>
                {this.langTerm('health_record_confirmed_at', {
                  value: moment(document?.confirmed_at).format('lll'),
                })}
              </AdvancedText>
            )}
          </ContainerView>
        );
      }
    },
);
