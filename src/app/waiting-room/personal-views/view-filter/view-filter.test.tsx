/*
 * Drives the mounted filter editor in a signed-in test world and checks what it reports through
 * `onChange`, what it sends to the service and what the store holds afterwards. The tests begin
 * with `open`, which signs in, puts two views into the store with view 1 selected, and mounts the
 * editor. `world` is shared by the helpers and replaced on each `open`, so it has to be closed
 * after every test. Failures are staged by swapping a route once the editor is mounted.
 */
import { act, createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { pass, press } from '@/app/kit/for-tests';
import { PROVIDER, refuse, signIn, type World } from '@/app/visits/for-tests';
import { ViewFilter } from './view-filter';

const AREA = 'waiting_room';
const MINE = { id: 1, name: 'Mine', area: AREA, practice_id: 9, default: true, data: { provider_ids: [12] } };

let world: World;
afterEach(() => world.close());

async function open(view = MINE) {
  world = await signIn(PROVIDER);
  await world.update({
    personal_filter_views: [view, { id: 2, name: 'Other', area: AREA, practice_id: 9 }],
    session: { selectedFilterViewID: 1 },
  });
  const editor = createRef<InstanceType<typeof ViewFilter>>();
  const onChange = vi.fn();
  await world.show(<ViewFilter ref={editor} area={AREA} onChange={onChange} />);
  return { editor: editor.current!, onChange };
}

const saves = () => world.calls('updatePersonalFilterView');
const views = () => world.store.selectors.getPersonalFilterViews(world.store.getState());

it('reports each tick, and saves a burst of them once, in order', async () => {
  const { editor, onChange } = await open();
  // Each toggle starts from the selection that the one before it left, so 3 and 7 join the stored
  // 12 even though all four calls run inside one `act`.
  await act(async () => {
    for (const id of [3, 7]) editor.onSelectProvider({ user: { id } });
    for (const status of ['ready', 'arrived']) editor.onPatientStatusChanged(status);
  });
  // All four changes have been reported by now while nothing has been sent; the one save shows up
  // after the 1600 ms that follow.
  expect([onChange.mock.calls.length, saves()]).toEqual([4, []]);
  await pass(1600);
  const data = { version: 1, provider_ids: [3, 7, 12], patient_statuses: ['arrived', 'ready'] };
  expect(saves()).toMatchObject([{ personalFilterViewID: 1, default: true, data }]);
});

it('sends a waiting change although the filters were cleared before it closed', async () => {
  await open();
  await press('Ready');
  await press('Clear Filters');
  await press('Arrived');
  await world.show(null);
  // Just the tick made while view 1 was selected is expected: neither the clearing nor the later
  // tick of Arrived may reach the saved view.
  expect(saves()).toMatchObject([{ personalFilterViewID: 1, data: { patient_statuses: ['ready'] } }]);
});

it('shows a failed save, and sends the change again as it closes', async () => {
  const { editor } = await open();
  world.routes['updatePersonalFilterView'] = () => refuse();
  await press('Ready');
  await pass();
  await act(() => editor.saveViewNow());
  expect(world.said()).toContain('error: Refused');
  // Earlier attempts are already in the record, so only a growing count proves that closing sent
  // the change again.
  const { length } = saves();
  await world.show(null);
  await pass();
  expect(saves().length).toBeGreaterThan(length);
});

it('gives the default mark to one view alone', async () => {
  const { editor } = await open();
  await act(async () => editor.selectView(2));
  await press('Default View');
  await pass();
  expect(views().map((view) => view.default)).toEqual([false, true]);
});

it('keeps a view that could not be deleted, and clears the filters of one that was', async () => {
  const { onChange } = await open();
  world.routes['deletePersonalFilterView'] = () => refuse();
  await press(document.querySelector('[aria-label="Delete Selected View"]')!);
  // Used twice on one opened modal: the refused delete leaves it on the screen, and the second
  // press finds the same button.
  const confirm = async () => {
    await pass(100);
    await press(document.querySelector('[data-testid=confirmModalConfirm]')!);
    await pass(100);
  };
  await confirm();
  expect(views()).toHaveLength(2);
  world.routes['deletePersonalFilterView'] = () => ({});
  await confirm();
  expect(views().map(({ name }) => name)).toEqual(['Other']);
  expect(onChange.mock.lastCall).toMatchObject([{ filters: { provider_ids: [], patient_statuses: [] } }]);
});

it('is not filtered by the selected view of another practice', async () => {
  // The session still names view 1, but its practice differs, so its provider 12 must not show up
  // in the selection.
  const { editor } = await open({ ...MINE, practice_id: 8 });
  expect(editor.state).toMatchObject({ selectedView: undefined, selection: { provider_ids: [] } });
});
