/*
 * Times how long two stores take to merge the same lists of visits: the application's own and a
 * Redux Toolkit slice with an entity adapter. Both are first filled with 50,000 visits, then take
 * the same overlapping batches in turn. The medians of the rounds make the ratio, where less than
 * 1 means that ours is faster.
 */
import { configureStore, createEntityAdapter, createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { DataStore, type Visit } from '@/store';

const ROUNDS = 15;

/** An answer with visits as the service sends them, each time with records of its own. */
function answer(first: number, count: number): Visit[] {
  return Array.from({ length: count }, (_, index) => {
    const id = first + index;
    return {
      id,
      obfuscated_id: `v${id.toString(36)}x`,
      state: 'submitted',
      kind: '',
      practice_id: 3,
      patient_id: 100_000 + id,
      preferred_physician_id: 7,
      visit_type_id: 2,
      created_at: '2024-05-01T09:00:00.000Z',
      submitted_at: '2024-05-01T09:01:00.000Z',
      scheduled_at: null,
      estimated_duration_in_minutes: 15,
      current_segment_id: 1,
      patient_status: 'arrived',
      patient_location: 'TX',
      vault_id: 'vault',
      health_doc_id: `doc${id}`,
      attachments: [],
      chat_session_id: id,
      chat_message_count: 0,
      chat_unread_message_count: 0,
      pricing: { total: 50, success: true },
      requires_cosign: false,
      platforms: [],
    };
  });
}

function median(milliseconds: number[]): number {
  // Sorts a copy. Of 15 times, 15 >> 1 is 7, the eighth and middle one.
  return milliseconds.toSorted((a, b) => a - b)[milliseconds.length >> 1]!;
}

function time(work: () => void): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}

export async function run() {
  const ours = new DataStore();
  ours.multiDispatchUpdate({ data: { visits: answer(1, 50_000) } });

  const adapter = createEntityAdapter<Visit>();
  const visits = createSlice({
    name: 'visits',
    initialState: adapter.getInitialState(),
    reducers: {
      upsert: (state, action: PayloadAction<Visit[]>) => adapter.upsertMany(state, action.payload),
    },
  });
  const theirs = configureStore({
    reducer: visits.reducer,
    // As in a production build: without the checks that walk the whole state.
    middleware: (defaults) => defaults({ immutableCheck: false, serializableCheck: false }),
  });
  theirs.dispatch(visits.actions.upsert(answer(1, 50_000)));

  const [mine, peer]: [number[], number[]] = [[], []];
  for (let round = 0; round < ROUNDS; round++) {
    // Half of the visits are known, half are new.
    const first = 45_001 + round * 5_000;
    // Made before the clock starts, and twice, so that the stores never share a record.
    const [a, b] = [answer(first, 10_000), answer(first, 10_000)];
    mine.push(time(() => ours.multiDispatchUpdate({ data: { visits: a } })));
    peer.push(time(() => theirs.dispatch(visits.actions.upsert(b))));
    ours.recordedActions = [];
  }
  await ours.finalizeDispatch();
  return [
    {
      figure: 'merging 10,000 visits into 50,000, against an entity adapter',
      ratio: median(mine) / median(peer),
      limit: 1,
    },
  ];
}
