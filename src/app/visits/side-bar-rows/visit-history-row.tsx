/*
 * Draws a past visit as a row and, when it is pressed, hands it to the owner of the tree.
 * `resolveState` takes the provider and the health record from the store; a change of document ID
 * starts `loadVisitPHI`, which fetches the document holding the reason. Rendering and pressing
 * both get the reason from `_getReason`, and a press first waits for the load kept in `_loading`.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, GenericRow, Icon, LoadingSpinner, type RowPress } from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { asTrackableRecord, getNameWithPrefix, type PHIRecord, type User, type Visit } from '@/store';
import { firstOf } from '@/utils';
import { describeReason, getVisitDate } from '../details/visit-facts';
import type { SideBarSection, SideBarSelection } from './side-bar-row';
import { visitHistoryRowStyles } from './visit-history-row-styles';

interface VisitHistoryRowProps extends SideBarSection {
  visit: Visit;
  waiting?: boolean;
  onSelect?: Handler<SideBarSelection>;
}

interface VisitHistoryRowState {
  provider?: User;
  visitHealthRecord?: PHIRecord;
  /** Changes when the row is given another visit. */
  documentID?: string | null;
}

/** A past visit in a tree of the side bar: its reason, read from the vault, its date and its provider. */
export const VisitHistoryRow = componentFactory(
  'VisitHistoryRow',
  ({ Parent }) =>
    class VisitHistoryRow extends Parent<VisitHistoryRowProps, VisitHistoryRowState> {
      static override styleSheet = visitHistoryRowStyles;

      /**
       * The latest load, undefined before the first one, in which case a press goes straight on.
       */
      declare _loading?: Promise<unknown>;

      override resolveState(context: ResolveContext<VisitHistoryRowProps>): Values {
        const { state, selectors } = context;
        const { visit } = context.props;
        return this.own(super.resolveState(context), {
          provider: selectors.getVisitProvider(state, visit),
          visitHealthRecord: selectors.getVisitHealthRecord(state, visit),
          documentID: visit.health_doc_id,
        });
      }

      /**
       * The ID is copied into the state so that a row reused for another visit comes through here
       * and fetches that visit's document.
       */
      onStateUpdated_documentID() {
        this.delay(this.loadVisitPHI, 5, 'loadVisitPHI');
      }

      /** A document that can't be read leaves the reason empty. */
      loadVisitPHI(): void {
        const { id, vault_id: vaultID, health_doc_id: documentID } = this.props.visit;
        // Without a record in the store, the visit's own vault and document IDs are enough to ask
        // for the document.
        const record = asTrackableRecord(
          this.state.visitHealthRecord ?? { vaultID, documentID },
          'visit',
          id,
        );
        // Because of the `catch` this promise doesn't reject, so a failed load can't stop
        // `onPress`, which awaits it.
        this._loading = this.getHealthDocument(record).catch(() => {});
      }

      /**
       * Holds back the reason only: the date and the provider are drawn meanwhile. Either the
       * owner's `waiting` or the row's own loading is enough.
       */
      waitingOnData(): boolean {
        return Boolean(this.props.waiting) || this.isWaiting('data');
      }

      /**
       * Reads the store at the time of the call, so that `onPress` finds a document which arrived
       * while it was waiting. A missing reason becomes an empty string.
       */
      _getReason(): string {
        const { visit } = this.props;
        const reason = this.getStore(({ state, selectors }) =>
          describeReason(
            firstOf(selectors.getVisitHealthRecord(state, visit)?.document?.reason)?.response,
            selectors.getVisitIntakeForm(state, visit),
          ),
        );
        return reason ?? '';
      }

      override async onPress({ event }: RowPress): Promise<unknown> {
        const { id, patient_id } = this.props.visit;
        // Pressed too early, the row would put an empty caption into the session, as the reason
        // comes with the document.
        await this._loading;
        // The side bar may have gone on to another patient meanwhile.
        if (this.props.visit.id !== id) return undefined;
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: 'visit',
          targetType: 'row',
          value: id,
          extraData: [id, patient_id],
        });
        // Shown as the caption until a `SideBarRow` is pressed, which sets it back to null.
        void this.enterSession({ selectedVisitCaption: this._getReason() });
        // The section is all of the row's props, so the owner also gets back what `SideBarRow`
        // spread from the item, such as `parentCaption` and `panel`.
        return this.callProvidedCallback('onSelect', { event, section: this.props });
      }

      override render(): ReactNode {
        const { visit, testID } = this.props;
        const date = getVisitDate(visit);
        return super.render(
          <ContainerView style={this.style('line')} testID={testID}>
            <Icon icon="fal-fa-clipboard-list" style={this.style('icon')} />
            <ContainerView style={this.style('texts')}>
              {this.waitingOnData() ? (
                <LoadingSpinner size="tiny" />
              ) : (
                <AdvancedText style={this.style('reason')}>{this._getReason()}</AdvancedText>
              )}
              {date && <AdvancedText style={this.style('text')}>{moment(date).format('LL')}</AdvancedText>}
              <AdvancedText style={this.style('text')}>{getNameWithPrefix(this.state.provider)}</AdvancedText>
            </ContainerView>
          </ContainerView>,
        );
      }
    },
  { parent: GenericRow },
);
