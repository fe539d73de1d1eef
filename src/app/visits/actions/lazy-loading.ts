import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { Visit } from '@/store';

/** The visits whose people are being read: all lists share them. */
const makeRunning = () => new Set<number>();

/** Reads the people of listed visits whose provider or patient isn't stored, so that rows can name them. */
export const LazyLoading = mixinFactory(
  'LazyLoading',
  ({ Parent }) =>
    class LazyLoading extends Parent<object, { allVisits: readonly Visit[] }> {
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          allVisits: context.selectors.getVisits(context.state),
        });
      }

      onStateUpdated_allVisits() {
        this.delay(this.lazyLoadParticipants, 0, 'lazyLoadParticipants');
      }

      /** One visit for each missing person is enough. A failed reading is tried again when the visits change. */
      lazyLoadParticipants(): void {
        this.getStore(({ state, selectors }) => {
          const seen = new Set<number>();
          for (const visit of selectors.getVisits(state)) {
            // The lists of appointments leave out staff, who can be patients, too.
            const people = [
              [visit.preferred_physician_id, selectors.getVisitProvider(state, visit)],
              [visit.patient_id, selectors.getVisitPatient(state, visit)],
            ] as const;
            for (const [id, person] of people) {
              if (!id || seen.has(id)) continue;
              seen.add(id);
              if (!person?.full_name) void this.lazyLoadVisitParticipants(visit.id);
            }
          }
        });
      }

      async lazyLoadVisitParticipants(visitID: number): Promise<void> {
        const store = this.getStore();
        if (!store) return;
        const running = store.signIn.own(makeRunning);
        if (running.has(visitID)) return;
        running.add(visitID);
        try {
          const answer = await this.rarezeAPI('getVisitParticipants', { visitID });
          await store.multiDispatchUpdate({ data: answer?.data });
        } catch (error) {
          console.warn('The people of a visit could not be read: ', error);
        } finally {
          running.delete(visitID);
        }
      }
    },
);
