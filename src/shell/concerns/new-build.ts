/*
 * Listens from mounting to unmounting for the platform's signal that this build is outdated, and
 * answers it with one chain of awaited steps: the questions and pending saves first, then the
 * clearing, the held URL, the saved session and the restart. A refusal at any question ends the
 * chain with nothing cleared, and the next signal begins it anew.
 */
import { giveUpEntries } from '@/framework';
import { clearPendingUnloadTasks, links, onOutdated, restartPage, runPendingUnloadTasks } from '@/platform';
import { concernFactory } from '../concern';
import { saveSession } from '../web-ui';

/**
 * Restarts the application on the same page when something is needed that only its newer build has. What was
 * typed is saved or asked about first, and so is leaving a call.
 */
export const NewBuild = concernFactory<object>(
  'NewBuild',
  ({ Parent }) =>
    class NewBuild extends Parent {
      declare _stopWatchingBuild?: () => void;
      declare _startingAfresh?: Promise<void>;

      override componentMounted() {
        super.componentMounted();
        this._stopWatchingBuild = onOutdated(() => {
          // Signals that come during an attempt share it; once it settles, by refusal or failure
          // too, the field is emptied so that a later signal can ask again.
          this._startingAfresh ??= this._startAfresh().finally(() => {
            this._startingAfresh = undefined;
          });
        });
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._stopWatchingBuild?.();
      }

      async _startAfresh() {
        if (this.state.laterParts && this.isInCall() && !(await this._askInCall())) return;
        if (!(await this.mayLeave()) || !(await runPendingUnloadTasks())) return;
        clearPendingUnloadTasks();
        giveUpEntries();
        // Without a current route both parts become empty strings, and the path is `//`.
        const { flow = '', page = '' } = this.state.currentRoute ?? {};
        links.holdURL(
          this.buildHostURL({ path: `/${flow}/${page}`, practiceHandle: this.getCurrentPracticeHandle() }),
        );
        await saveSession(this.store);
        restartPage();
      }

      _askInCall() {
        return new Promise<boolean>((resolve) => {
          this.showConfirmModal({
            title: { term: 'new_version' },
            message: { term: 'new_version_in_call' },
            confirmButtonCaption: { term: 'start_afresh' },
            onConfirm: () => resolve(true),
            onDeny: () => resolve(false),
          });
        });
      }
    },
);
