import type { CallServices } from '@/app/video';
import type { Mixin } from '@/framework';
import { loadVideoLibrary } from '@/platform';
import type { Calls as Operations } from '../application-types';
import { concernFactory } from '../concern';

/** Gives the application what calls need of it, once that has come with the pages. */
export const Calls = concernFactory<Operations>(
  'Calls',
  ({ Parent }) =>
    class Calls extends Parent {
      declare _hasCallServices?: boolean;

      takeCallServices(create: Parameters<Operations['takeCallServices']>[0]) {
        if (this._hasCallServices || !this.canUpdateState()) return;
        this._hasCallServices = true;
        Object.assign(this, create(this));
        void this.startMediaStatsManager();
        // A waiting room stays open for days, and then there may be another build, without this one's files.
        loadVideoLibrary(this.configManager.getConfig().services?.video).catch(() => undefined);
      }

      override componentUnmounting() {
        super.componentUnmounting();
        if (this._hasCallServices) this.stopMediaStatsManager();
      }
    },
) as Mixin<Operations & CallServices>;
