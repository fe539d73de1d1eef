import { type ScheduleBlock, writeOnce } from '@/api';
import { type Handler, mixinFactory, type ResolveContext, type Values } from '@/framework';
import { restartPage } from '@/platform';
import type { ID, User } from '@/store';
import { newestOnly } from '@/utils';

/** Each is called before its write, and cancels it by answering false. */
export interface BlockActionsProps {
  onAddBlock?: Handler<[block: ScheduleBlock]>;
  onUpdateBlock?: Handler<[block: ScheduleBlock]>;
  onDeleteAllBlocks?: Handler<[block: ScheduleBlock]>;
  onDeleteSingleBlock?: Handler<[block: ScheduleBlock, date: string]>;
}

interface BlockActionsState {
  currentPracticeID?: ID | null;
  /** Whose blocks show. None while a name is being typed. */
  selectedProvider?: User;
  scheduledBlocks: readonly ScheduleBlock[];
  /** Why the blocks could not be read. */
  failure?: string;
}

/** Whose schedule a request is for, noted as a write begins: another provider may be picked meanwhile. */
interface Owner {
  providerID: ID;
  practiceID: ID;
}

/** How much of a record a deletion takes. */
type Extent = 'whole' | 'occurrence' | 'future';

const useCalendarBlocks = true;

/** What the service's codes mean for a person. */
const REASONS = [
  ['forbidden', 'error_not_authorized'],
  ['unable-to-find-block', 'error_invalid_parameters'],
  ['practice-member-not-found', 'error_invalid_parameters'],
  ['overlapping', 'error_already_have_schedulability_or_availability_at_time'],
] as const;

/** What a person sets of a block, to compare two. The service may write the same instant with another offset. */
const getSettings = ({ begin_datetime, end_datetime, available, schedulable, repeat }: ScheduleBlock) =>
  String([
    ...[begin_datetime, end_datetime].map((instant) => Date.parse(instant ?? '')),
    ...[available, schedulable, repeat].map(Boolean),
  ]);
const isSameBlock = (one: ScheduleBlock, other: ScheduleBlock) => getSettings(one) === getSettings(other);

/**
 * Whether a colleague has changed the block. Days that were taken out of a series count, too: they would come back
 * with the next save.
 */
function hasChanged(now: ScheduleBlock, shown: ScheduleBlock): boolean {
  const lastDay = shown.extrapolated_end_at?.slice(0, 10);
  return (
    !isSameBlock(now, shown) ||
    String(now.exceptions ?? []) !== String(shown.exceptions ?? []) ||
    Boolean(lastDay && now.extrapolated_end_at?.slice(0, 10) !== lastDay)
  );
}

/** Whether the blocks are as they must be after the deletion. */
function isDeleted(blocks: readonly ScheduleBlock[], { id }: ScheduleBlock, date: string, extent: Extent) {
  const left = blocks.find((block) => block.id === id);
  if (!left) return true;
  if (extent === 'whole') return false;
  return extent === 'occurrence'
    ? Boolean(left.exceptions?.includes(date))
    : Boolean(left.extrapolated_end_at && left.extrapolated_end_at.slice(0, 10) < date);
}

/** Loads, saves and deletes the blocks of the provider that shows. */
export const BlockActions = mixinFactory(
  'BlockActions',
  ({ Parent }) =>
    class BlockActions extends Parent<BlockActionsProps, BlockActionsState> {
      readonly _beginLoad = newestOnly();

      override resolveState(context: ResolveContext<BlockActionsProps>): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({ scheduledBlocks: [] }),
          currentPracticeID: context.selectors.getCurrentPracticeID(context.state),
        });
      }

      _getOwner(): Owner | undefined {
        const { selectedProvider, currentPracticeID: practiceID } = this.state;
        return selectedProvider && practiceID ? { providerID: selectedProvider.id, practiceID } : undefined;
      }

      // ---------------------------------------------------------------- loading

      /** Answers whether the grid has got the provider's blocks. A failure is shown. */
      async loadProviderSchedule(): Promise<boolean> {
        const owner = this._getOwner();
        const isNewest = this._beginLoad();
        if (!owner) return false;
        const loaded = await this.runNamedAction('loadScheduledBlocks', owner).then(
          (scheduledBlocks) => ({ scheduledBlocks, failure: undefined }),
          (error) => ({ failure: this.getErrorMessage(error) }),
        );
        if (!isNewest()) return false;
        this.setState(loaded);
        return !loaded.failure;
      }

      async loadScheduledBlocksAction(owner: Owner): Promise<ScheduleBlock[]> {
        const answer = await this.rarezeAPI('loadScheduledBlocks', owner).catch((cause: unknown) => {
          throw new Error(this.langTerm('availability_not_loaded'), { cause });
        });
        if (answer?.schedule_blocks) await this.updateStore(owner, () => answer);
        return answer?.schedule_blocks ?? [];
      }

      /** Keeps the provider's record in step, for the availability switch. */
      async updateStore(
        { providerID }: Owner,
        change: (blocks: ScheduleBlock[]) => NonNullable<User['schedulability']>,
      ): Promise<void> {
        const user = this.getStore(({ state, selectors }) => selectors.getUser(state, providerID));
        if (!user) return;
        const schedulability = {
          ...user.schedulability,
          ...change(user.schedulability?.schedule_blocks ?? []),
        };
        await this.getStore()?.multiDispatchUpdate({ data: { users: [{ id: user.id, schedulability }] } });
      }

      /** Puts a saved block on the grid, where it stays also when the reload fails. */
      _storeBlock(owner: Owner, id: ScheduleBlock['id'], block: ScheduleBlock | undefined): Promise<void> {
        const replace = (blocks: readonly ScheduleBlock[]) => [
          ...blocks.filter((other) => other.id != null && other.id !== id),
          ...(block ? [block] : []),
        ];
        const { selectedProvider, scheduledBlocks } = this.state;
        if (selectedProvider?.id === owner.providerID)
          this.setState({ scheduledBlocks: replace(scheduledBlocks) });
        return this.updateStore(owner, (blocks) => ({ schedule_blocks: replace(blocks) }));
      }

      // ---------------------------------------------------------------- saving

      /** The grid shows the change at once, and the service's own list afterwards, whatever came of the write. */
      async doUpdateBlock(record: ScheduleBlock): Promise<void> {
        const owner = this._getOwner();
        if (!owner) return;
        const { integration: _, ...block } = record;
        const isNew = block.id == null;
        const before = this.state.scheduledBlocks;
        const hoped = isNew
          ? [...before, record]
          : before.map((other) => (other.id === record.id ? record : other));
        this.setState({ scheduledBlocks: hoped });

        const isAllowed =
          (await this.callProvidedCallback(isNew ? 'onAddBlock' : 'onUpdateBlock', [block])) !== false;
        const shown = before.find(({ id }) => id === record.id) ?? block;
        const isSaved =
          isAllowed &&
          (await (isNew
            ? this.runAction('addScheduledBlock', owner, block)
            : this.runAction('updateScheduledBlock', owner, block, shown)));
        // A change that wasn't saved goes from the grid, also when the reload fails.
        if (!isSaved && this.state.scheduledBlocks === hoped) this.setState({ scheduledBlocks: before });
        if (isAllowed) await this.loadProviderSchedule();
      }

      addScheduledBlockAction(owner: Owner, block: ScheduleBlock): Promise<boolean> {
        const known = this.state.scheduledBlocks.map(({ id }) => id);
        const isIt = (found: ScheduleBlock) => !known.includes(found.id) && isSameBlock(found, block);
        return this._write(owner, {
          send: async () => {
            const answer = await this.rarezeAPI('addScheduledBlock', { ...owner, block, useCalendarBlocks });
            return answer?.schedule_block_id;
          },
          find: (blocks) => blocks.find(isIt)?.id,
          store: (id) => this._storeBlock(owner, id, { ...block, id }),
        });
      }

      updateScheduledBlockAction(owner: Owner, block: ScheduleBlock, shown: ScheduleBlock): Promise<boolean> {
        return this._write(owner, {
          shown,
          send: () => this.rarezeAPI('updateScheduledBlock', { ...owner, block, useCalendarBlocks }),
          find: (blocks) => blocks.some((found) => found.id === block.id && isSameBlock(found, block)),
          store: () => this._storeBlock(owner, block.id, block),
        });
      }

      // ---------------------------------------------------------------- deleting

      /** `date` is the day of the occurrence that was chosen. */
      askToDelete(block: ScheduleBlock, date: string): void {
        this.showConfirmModal({
          title: this.langTerm('delete_time_block'),
          message: this.langTerm('delete_time_block_message'),
          denyButtonCaption: this.langTerm('cancel'),
          confirmButtonCaption: this.langTerm('delete'),
          defaultAction: 'no',
          closeButton: true,
          onConfirm: () => {
            if (block.repeat) this.onDeleteRepeatingEvent(block, date);
            else void this.deleteBlock(block, date, 'whole');
          },
        });
      }

      onDeleteRepeatingEvent(block: ScheduleBlock, date: string): void {
        this.showConfirmModal({
          title: this.langTerm('delete_repeating_time_block'),
          message: this.langTerm('delete_repeating_time_block_message'),
          denyButtonCaption: this.langTerm('delete_all_future_events'),
          confirmButtonCaption: this.langTerm('delete_only_this_event'),
          closeButton: true,
          // Without an event of its own, closing would count as a denial, which deletes here.
          closeButtonEventName: 'closeDeleteWhichBlocksModal',
          onDeny: () => void this.deleteBlock(block, date, 'future'),
          onConfirm: () => void this.deleteBlock(block, date, 'occurrence'),
        });
      }

      async deleteBlock(block: ScheduleBlock, date: string, extent: Extent): Promise<void> {
        const owner = this._getOwner();
        const answer = await (extent === 'occurrence'
          ? this.callProvidedCallback('onDeleteSingleBlock', [block, date])
          : this.callProvidedCallback('onDeleteAllBlocks', [block]));
        if (!owner || answer === false) return;
        await this.runAction('deleteScheduledBlock', owner, block, date, extent);
        await this.loadProviderSchedule();
      }

      deleteScheduledBlockAction(
        owner: Owner,
        block: ScheduleBlock,
        date: string,
        extent: Extent,
      ): Promise<boolean> {
        const onlySingleBlock = extent === 'occurrence';
        const exceptions = [...new Set(block.exceptions).add(date)];
        return this._write(owner, {
          shown: block,
          send: () =>
            this.rarezeAPI('deleteScheduledBlock', {
              ...owner,
              ...{ date, onlySingleBlock, useCalendarBlocks },
              blockID: block.id!,
              isRepeatingBlock: extent === 'future',
            }),
          find: (blocks) => isDeleted(blocks, block, date, extent),
          store: () =>
            this._storeBlock(owner, block.id, onlySingleBlock ? { ...block, exceptions } : undefined),
        });
      }

      // ---------------------------------------------------------------- refusals

      /** `find` looks for the result among the provider's blocks. */
      async _write<T>(
        owner: Owner,
        write: {
          /** The block as it showed before the change. */
          shown?: ScheduleBlock;
          send(): Promise<T>;
          find(blocks: readonly ScheduleBlock[]): T | boolean | undefined;
          store(result: T): Promise<void>;
        },
      ): Promise<boolean> {
        const { shown } = write;
        const readBlocks = async () =>
          (await this.rarezeAPI('loadScheduledBlocks', owner))?.schedule_blocks ?? [];
        const send = async () => {
          const now = shown && (await readBlocks()).find(({ id }) => id === shown.id);
          if (now && hasChanged(now, shown)) throw new Error(this.langTerm('time_block_was_changed'));
          return write.send();
        };
        const run = async () => {
          const result = await writeOnce(this.getStore(), {
            subject: `blocks of ${owner.providerID}`,
            send,
            find: async () => write.find(await readBlocks()),
            isShared: true,
          });
          await write.store(result as T);
          return true;
        };
        // All changes share one name, so that one which succeeds takes away the message of one that failed.
        return this.attempt('changeBlocks', () => run().catch(this._explain)).catch(() => false);
      }

      /** Throws the error with the words for the toast. Answers false when a dialog tells of it instead. */
      _explain(error: unknown): false {
        const message = error instanceof Error ? error.message : '';
        const reason = REASONS.find(([code]) => message.includes(code))?.[1];
        if (reason) throw new Error(this.langTerm(reason), { cause: error });
        if (!message.includes('must-use-calendar-block-controller')) throw error;
        this.showAlertModal({
          title: this.langTerm('new_calendar_alert_title'),
          message: this.langTerm('new_calendar_alert_message'),
          denyButtonCaption: this.langTerm('new_calendar_alert_button'),
          closeButton: false,
          onClose: () => {
            if (!this.switchToNuv('provider/my_account/availability')) restartPage();
          },
        });
        return false;
      }
    },
);
