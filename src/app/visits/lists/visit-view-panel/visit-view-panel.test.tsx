/*
 * Mounts a small list derived from `VisitViewPanel` for a provider on a phone and checks which
 * patients the page names. Each test goes through `open`, which signs in, sets the service's
 * answer to `getVisits` and mounts the list, and then waits with `shows` for the expected ids. The
 * tests share `world`, which `open` assigns and `afterEach` closes.
 */
import { act, createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, pass, press } from '@/app/kit/for-tests';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { countRowDrawings, PROVIDER, refuse, signIn, VISIT, type World } from '../../for-tests';
import { type VisitRowArguments, VisitViewPanel } from './visit-view-panel';

const { Row, drawn } = countRowDrawings();

const WaitingList = componentFactory(
  'WaitingList',
  ({ Parent }) =>
    class WaitingList extends Parent<{ handsOver?: boolean }> {
      /**
       * The base panel puts no `visits` into its state, so a derived list has to choose them from
       * the store.
       */
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          visits: context.selectors.getSubmittedVisits(context.state),
        });
      }

      /**
       * Draws with the counting row, so that `drawn` tells which visits were drawn again.
       */
      override renderDataSourceRow(row: VisitRowArguments) {
        return super.renderDataSourceRow({ ...row, rowComponent: Row });
      }

      override handOverToWebUI() {
        return Boolean(this.props.handsOver);
      }
    },
  { parent: VisitViewPanel },
);

/**
 * Visit 2 belongs to user 102, whom `listing` names "Patient 2"; the names on the page thus give
 * the visits' ids.
 */
const visit = (id: number) => ({ ...VISIT, id, patient_id: id + 100 });
const listing = (...ids: number[]) => ({
  data: {
    visits: ids.map(visit),
    users: ids.map((id) => ({ id: id + 100, email: `${id}@x.test`, full_name: `Patient ${id}` })),
  },
  meta: { total: ids.length },
});

let world: World;
afterEach(async () => {
  vi.restoreAllMocks();
  await world.close();
});

/**
 * Takes one digit after each "Patient ", so ids must stay below 10. A page without patients gives
 * an empty array.
 */
const listed = () => world.page.textContent.match(/(?<=Patient )\d/g)?.map(Number) ?? [];
/**
 * The wait comes first because an expectation that already holds, such as an empty list, would
 * otherwise pass before a late load could break it.
 */
const shows = async (ids: number[]) => {
  await pass(120);
  await vi.waitFor(() => expect(listed()).toEqual(ids));
};

/**
 * The answer must be in place before the list is shown, since the list asks as it mounts.
 */
async function open(answer: () => unknown, handsOver = false) {
  world = await signIn(PROVIDER, 'phone', []);
  world.routes['getVisits'] = answer;
  const list = createRef<InstanceType<typeof WaitingList>>();
  await world.show(<WaitingList ref={list} handsOver={handsOver} />);
  await pass(120);
  return list.current!;
}

it.each([
  [false, 1, [2, 1]],
  [true, 0, []],
])('with the hand-over %s it asks %i times as it mounts', async (handsOver, count, ids) => {
  await open(() => listing(2, 1), handsOver);
  await shows(ids);
  expect(world.calls('getVisits')).toHaveLength(count);
});

it('draws only the row of a visit that changed, and asks again who belongs to it', async () => {
  await open(() => listing(1, 2, 3));
  await shows([1, 2, 3]);
  // Emptied in place, since the counting row goes on filling this same array; what was drawn while
  // mounting must not count.
  drawn.length = 0;
  await world.update({ visits: [{ id: 2, patient_status: 'ready', vtime: 2 }] });
  await shows([1, 2, 3]);
  expect(drawn).toEqual([2]);
  expect(world.calls('getVisits').at(-1)).toMatchObject({ fields: ['id'], limit: 20 });

  // The answer now lacks visit 2 and has another order; the list has to follow it in both.
  world.routes['getVisits'] = () => listing(3, 1);
  await world.update({ visits: [{ id: 2, vtime: 3 }] });
  await shows([3, 1]);
});

it('keeps its rows, and says so, when a load fails', async () => {
  const list = await open(() => listing(1, 2));
  world.routes['getVisits'] = () => refuse();
  // `void` drops the load's promise, so `act` doesn't wait for it; `shows` waits for the outcome.
  await act(async () => void list.dataSourceLoadItems({ loadType: 'refresh' }));
  await shows([1, 2]);
  await world.update({ visits: [{ id: 2, vtime: 2 }] });
  await shows([1, 2]);
  findByText('Refused');
  // The total still comes from the first answer, because the refused load brought none.
  expect(list.getDataSourceItemTotal()).toBe(2);
});

it('does not say that nobody waits when it could not ask', async () => {
  await open(() => refuse());
  await vi.waitFor(() => findByText('Refused'));
  // The route is changed before the press, so that the second attempt is answered with a visit.
  world.routes['getVisits'] = () => listing(1);
  await press('Try again');
  await shows([1]);
});
