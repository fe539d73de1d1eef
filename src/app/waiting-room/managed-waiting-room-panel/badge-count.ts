import type { NormalizedResponse } from '@/api';
import { DataSource, type LoadAnswer } from '@/app/kit';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import { isVisitManagerUser, type User, type Visit } from '@/store';
import { hasChangedPlace } from '../has-changed-place';

interface BadgeCountState {
  currentUser?: User;
  currentPracticeID?: number | null;
  waitingRoomVisits: readonly Visit[];
  storedVisits: readonly Visit[];
}

interface Host {
  /** Gets the answer to each count, which also counts each segment. */
  onVisitsCounted?(response: NormalizedResponse): void;
}

/**
 * Counts the upcoming visits that the signed-in person is responsible for, and tells `onDataSourceItemsUpdated`.
 * The service counts, since the store holds only those visits that a list or an event has brought.
 */
export const BadgeCount = mixinFactory(
  'BadgeCount',
  ({ Parent }) =>
    class BadgeCount extends Parent<object, BadgeCountState, Host> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          currentUser: selectors.getCurrentUser(state),
          currentPracticeID: selectors.getCurrentPracticeID(state),
          waitingRoomVisits: selectors.getUpcomingVisits(state),
          storedVisits: selectors.getVisits(state),
        });
      }

      /** Counts anew, also when a failed switch leads back to the former practice. */
      onStateUpdated_currentPracticeID(_id: unknown, _before: unknown, initial: boolean) {
        if (!initial) this._askAgain();
      }

      override dataSourceIsResponsive(): boolean {
        return true;
      }

      override dataSourceShouldInvalidateItemCache(visit: Visit, before: Visit): boolean {
        return hasChangedPlace(visit, before);
      }

      override getDataSourceItems(): readonly Visit[] {
        return this.state.waitingRoomVisits;
      }

      /**
       * Counts anew when a counted visit has moved to another segment or ended. The store may not have held it before:
       * that of a tab which was never opened comes only with the event, and has a `vtime`.
       */
      onStateUpdated_storedVisits(visits: readonly Visit[], before: readonly Visit[], initial: boolean) {
        if (initial) return;
        const counted = new Set(this.getDataSourceItemFilterIDs()?.map(String));
        const upcoming = new Set(this.state.waitingRoomVisits);
        const known = new Set(before.map(({ id }) => id));
        const mayHaveMoved = (visit: Visit) => !upcoming.has(visit) || (visit.vtime && !known.has(visit.id));
        if (visits.some((visit) => counted.has(String(visit.id)) && mayHaveMoved(visit))) this._askAgain();
      }

      override async onDataSourceLoadItems(): Promise<LoadAnswer | undefined> {
        const { currentUser } = this.state;
        if (!currentUser) return undefined;
        const response = await this.rarezeAPI('searchVisits', {
          providerID: isVisitManagerUser(currentUser) ? null : currentUser.id,
          filters: { all_segments: true, status: 'upcoming' },
          fields: ['id', 'state'],
          filterByProvider: null,
          offset: 0,
        });
        if (!response) return undefined;
        this.host.onVisitsCounted?.(response);
        const total = Number(response.meta?.['total_visits'] ?? 0);
        return this.dataSourceLoadedItemsResponse(response.data.visits, total, total);
      }
    },
  { mixins: [DataSource] },
);
