import { performance } from 'node:perf_hooks';
import type { Channel, ChannelClient } from '@/platform';
import { type ChannelApplication, PracticeChannel } from '@/realtime';
import { DataStore, type Visit } from '@/store';
import { sleep } from '@/utils';

const VISITS = 500;
const EVENTS = 200;
const ROUNDS = 5;

/** A waiting room as a provider has it open: it lists the visits anew with each notification of the store. */
function createWaitingRoom() {
  const store = new DataStore();
  // Visits are numbered from 1 and patients from 10,001. `messages` counts on the same ranges, so
  // each event meets a visit and a patient that exist.
  const visits = Array.from({ length: VISITS }, (_, index): Visit => {
    const id = index + 1;
    return {
      id,
      obfuscated_id: `v${id.toString(36)}x`,
      state: 'submitted',
      practice_id: 3,
      patient_id: 10_000 + id,
      preferred_physician_id: 7,
      submitted_at: '2024-05-01T09:01:00.000Z',
      current_segment_id: 1,
      patient_status: 'arrived',
      attachments: [],
      platforms: [],
    };
  });
  store.multiDispatchUpdate({
    data: {
      users: [
        { id: 7, email: 'p@x.test', role: 'physician', primary_practice_id: 3 },
        ...visits.map(({ patient_id }) => ({ id: patient_id!, email: 'a@x.test', role: 'patient' })),
      ],
      practices: [{ id: 3, handle: 'north' }],
      visits,
      session: { masterUserID: 7, currentUserID: 7, currentPracticeID: 3 },
    },
  });
  let shown: unknown[] = [];
  store.subscribe((state) => {
    // Listing and looking up each patient is part of the measured work, so every notification that
    // is saved shows in the result.
    shown = store.selectors
      .getVisits(state)
      .filter((visit) => visit.state === 'submitted')
      .map((visit) => [visit, store.selectors.getVisitPatient(state, visit)]);
  });
  return { store, getShown: () => shown.length };
}

/** The events as they come from the wire, one after the other within the second. */
const messages = (round: number) =>
  Array.from({ length: EVENTS }, (_, index) => {
    // 7 and 500 have no common factor, so the 200 events of a round concern 200 different visits.
    // Round 0 begins with 1, 8 and 15, round 1 with 201, and the remainder wraps round at 500.
    const visit_id = ((round * EVENTS + index * 7) % VISITS) + 1;
    return JSON.stringify({
      visit_id,
      patient_id: 10_000 + visit_id,
      initiator_id: 7,
      preferred_physician_id: 7,
      to_state: index % 2 ? 'submitted' : 'pending',
      segment_id: 1,
    });
  });

/** Has each event of a second handled at its time. Answers the milliseconds of work that this took. */
async function playSecond(events: readonly string[], handle: (event: string) => void): Promise<number> {
  // Counts only the time in which the event loop is busy, so the waiting between events costs
  // nothing.
  const before = performance.eventLoopUtilization();
  const start = performance.now();
  for (let next = 0; next < events.length; ) {
    // How many events should have been handled by now: 12.3 ms into a second of 200 events, 2.46
    // is rounded up to 3. After a delay the inner loop catches up, and the minimum keeps it within
    // the list.
    const due = Math.min(events.length, Math.ceil(((performance.now() - start) / 1000) * events.length));
    while (next < due) {
      handle(events[next]!);
      next += 1;
    }
    // Gives way to timers and other tasks, so work that was put off can run between the events.
    await sleep(1);
  }
  // Work that is put off after the last event still falls within the measurement.
  await sleep(50);
  return performance.eventLoopUtilization(before).active;
}

export async function run() {
  const ours = createWaitingRoom();
  let tell: (event: object) => void = () => undefined;
  const channel = {
    bind(name: string, handler: (event: object) => void) {
      if (name === 'visitStateChanged') tell = handler;
    },
  };
  const nothing = () => undefined;
  const app = {
    store: ours.store,
    emit: nothing,
    isSideBarOpen: () => false,
    triggerAnalyticsEvent: nothing,
  };
  // Built for its effect alone: it is given the channel whose `bind` sets `tell`. Until that
  // happens, `tell` does nothing, so this must come before the first round.
  new PracticeChannel(
    channel as Channel,
    'north_notification_channel',
    {} as ChannelClient,
    app as ChannelApplication & typeof app,
  );

  // The floor: the same records, written straight into the same store.
  const floor = createWaitingRoom();
  const { actions, dispatch } = floor.store;
  const [mine, least]: [number[], number[]] = [[], []];
  for (let round = 0; round < ROUNDS; round += 1) {
    const events = messages(round);
    // Both sides parse the text of each event, so that cost is contained in both times.
    mine.push(await playSecond(events, (event) => tell(JSON.parse(event))));
    least.push(
      await playSecond(events, (event) => {
        const { visit_id, to_state } = JSON.parse(event);
        dispatch(actions.updateVisits([{ id: visit_id, state: to_state, vtime: Date.now() }]));
      }),
    );
  }
  // Both rooms must end with equally many waiting visits, or the two sides wouldn't have done
  // comparable work.
  if (ours.getShown() !== floor.getShown()) throw new Error('The waiting rooms differ');
  return [
    {
      figure: '200 events a second in a waiting room of 500 visits, against writing their records',
      ratio: Math.min(...mine) / Math.min(...least),
      limit: 2,
    },
  ];
}
