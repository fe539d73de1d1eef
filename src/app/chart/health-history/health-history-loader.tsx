import type { ReactNode } from 'react';
import { ContainerView, LoadingSpinner } from '@/app/kit';
import { HealthRecordFailure } from '@/app/people';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { HealthDocument, PHIRecord, User } from '@/store';
import { newestOnly } from '@/utils';

interface LoaderState {
  /** The person whose history it is. The host resolves it. */
  user: User | undefined;
  healthRecord: PHIRecord | undefined;
  /** Only a loaded history can be edited, since a save would otherwise replace what is stored. */
  status: 'loading' | 'loaded' | 'failed';
}

interface LoaderHost {
  isEditing(): boolean;
  /** Takes the host's part of the history; without a document it forgets what it showed. */
  showHistory(document: HealthDocument | null | undefined): void;
  renderHistory(): ReactNode;
}

/** Loads a person's health history, anew for each person. The host's style sheet has `container` and `spinner`. */
export const HealthHistoryLoader = mixinFactory(
  'HealthHistoryLoader',
  ({ Parent }) =>
    class HealthHistoryLoader extends Parent<{}, LoaderState, LoaderHost> {
      readonly _beginLoad = newestOnly();
      /** Answers false from the time on when another person's history is loaded. */
      declare _isSamePerson?: () => boolean;

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), this.getState({ status: 'loading' }));
      }

      override componentMounted() {
        super.componentMounted();
        void this.loadHealthRecord();
      }

      onStateUpdated_user(user: User | undefined, before: User | undefined) {
        if (this._isSamePerson && user?.id !== before?.id) void this.loadHealthRecord();
      }

      /** Shows what any read or write of the document has brought, unless the person is editing. */
      onStateUpdated_healthRecord(record: PHIRecord | undefined, before: PHIRecord | undefined) {
        const document = record?.document;
        const isNew = document && document !== before?.document;
        if (isNew && this.getState('status') === 'loaded' && !this.host.isEditing())
          this.host.showHistory(document);
      }

      async loadHealthRecord(): Promise<void> {
        const isNewest = this._beginLoad();
        this._isSamePerson = isNewest;
        this.setState({ status: 'loading' });
        this.host.showHistory(undefined);
        const record = this.getStore(({ state, selectors }) =>
          selectors.getUserHealthRecord(state, this.getState('user')),
        );
        // Read anew, since the patient may have entered an allergy a minute ago.
        const document = await this.getHealthDocument(record, { force: true }).catch(() => undefined);
        if (!isNewest()) return;
        this.host.showHistory(document);
        this.setState({ status: document ? 'loaded' : 'failed' });
      }

      /** As an action, so that the message of a try that failed leaves with the next success. */
      async saveHistoryAction(...change: Parameters<InstanceType<typeof Parent>['updateHealthDocument']>) {
        await this.updateHealthDocument(...change);
      }

      override render(): ReactNode {
        const status = this.getState('status');
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('container')}>
            {status === 'loading' && <LoadingSpinner size="large" containerStyle={this.style('spinner')} />}
            {status === 'failed' && <HealthRecordFailure onRetry={this.loadHealthRecord} />}
            {status === 'loaded' && this.host.renderHistory()}
          </ContainerView>
        );
      }
    },
);
