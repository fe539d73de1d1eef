/*
 * Drives reassigning through the rendered row and modals, with the service replaced by route
 * functions in a `world` that each test opens and the hook closes. `open` prepares a desktop with
 * the needed preferences and presses Reassign; `assign` then picks the colleague and confirms. The
 * tests compare the state that is sent, the messages shown, the modals left open and the provider
 * the visit ends up with.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, pass, press } from '@/app/kit/for-tests';
import type { Visit } from '@/store';
import { PROVIDER, refuse, signIn, VISIT, type World } from '../for-tests';
import { VisitRow } from '../row/visit-row/visit-row';
import { ReassignToProviderModal } from './reassign-to-provider-modal/reassign-to-provider-modal';

const COLLEAGUE = { id: 8, email: 'd@x.test', role: 'physician', full_name: 'Daniel Whitlock' };
const IN_MAINE = { patient_location: 'ME', state_geo_determined_by: 'geoip' };

/**
 * Shared by the helpers, and assigned anew in each test before anything is rendered, since the
 * hook closes whatever it holds.
 */
let world: World;
afterEach(() => world.close());

/**
 * Names arrive with a load, so the lookup is repeated until the text is there, rather than tried
 * once.
 */
const pressWhenThere = async (text: string) => {
  await pass(100);
  await press(await vi.waitFor(() => findByText(text)));
};
const tickOverride = () => press(document.querySelector('[data-testid=overrideLocation]')!);

/** The row holds a visit without a location: the modal must go by the one that is read afresh. */
async function open(fresh: Partial<Visit>, hasFilters = true) {
  // The type id must match the visit type stored below, which is what permits the location
  // override.
  const visit = { ...VISIT, visit_type_id: 3 };
  world = await signIn(PROVIDER, 'desktop', [visit]);
  // The second preference picks the modal: true opens the one with filters, false the one that
  // goes by name alone.
  const preferences = Object.entries({
    reassign_in_waiting_room: true,
    feature_flag_availability_filtering_in_reassign: hasFilters,
  }).map(([name, value]) => ({ owner_type: 'Practice', owner_id: 9, name, value }));
  await world.update({ preferences, visit_types: [{ id: 3, allow_visit_patient_location_override: true }] });
  // Answers with the fresh fields laid over the row's visit. The routes must be in place before
  // Reassign is pressed.
  world.routes['getVisit'] = () => ({ visit: { ...visit, ...fresh } });
  world.routes['getVisitTypeMemberships'] = () => ({ data: { users: [COLLEAGUE] }, meta: {} });
  await world.show(<VisitRow visit={visit} showReassignButton />);
  await press('Reassign');
  await pass(100);
}

async function assign() {
  await pressWhenThere('Daniel Whitlock');
  await press('Assign');
}

// The columns are the case's name, the fields read afresh, how often the override is ticked, and
// the state expected in the request. Two ticks cancel out, and an override with no state to send
// gives null.
it.each<[string, Partial<Visit>, number, string | null]>([
  ['a located patient', IN_MAINE, 0, null],
  ['a located patient, with the override', IN_MAINE, 1, 'ME'],
  ['a location that a provider has set', { patient_location: 'TX' }, 0, 'TX'],
  ['no location, with the override and no state chosen', {}, 1, null],
  ['no location, with the override ticked and unticked', {}, 2, null],
])('for %s it sends the state that is on show', async (_, visit, ticks, overriddenStateCode) => {
  await open(visit);
  for (let tick = 0; tick < ticks; tick += 1) {
    await tickOverride();
    // Lets one tick take effect before the next, which would otherwise act on the earlier state.
    await pass(200);
  }
  await assign();
  expect(world.calls('updatePreferedPhysician')).toEqual([
    { visitID: 10, providerID: 8, overriddenStateCode },
  ]);
  // The notice is confirmed first; only then is the stored visit compared.
  await pressWhenThere('Okay');
  expect(world.getVisit()?.preferred_physician_id).toBe(8);
});

// Renders the modal directly, so the details are read from the `onAssign` mock and not from a
// request. The tick is made inside the filter panel: leaving by Cancel drops it and gives null,
// while Apply keeps it and gives 'ME'.
it.each([
  ['Cancel', null],
  ['Apply', 'ME'],
])('on a phone, an override that is ticked counts after %s as %s', async (button, overriddenStateCode) => {
  const visit = { ...VISIT, ...IN_MAINE, visit_type_id: 3 };
  const onAssign = vi.fn();
  world = await signIn(PROVIDER, 'phone', [visit]);
  await world.update({ visit_types: [{ id: 3, allow_visit_patient_location_override: true }] });
  world.routes['getVisitTypeMemberships'] = () => ({ data: { users: [COLLEAGUE] }, meta: {} });
  await world.show(<ReassignToProviderModal visit={visit} onAssign={onAssign} />);
  await press('Filters');
  await tickOverride();
  await press(document.querySelector(`[data-testid=providerFilter${button}]`)!);
  await assign();
  expect(onAssign.mock.lastCall?.[0]).toMatchObject({ overriddenStateCode });
});

it('the modal without filters needs a choice, and a refusal leaves the visit where it is', async () => {
  await open(IN_MAINE, false);
  // The list is limited to the state read afresh and leaves out user 1, who still has the visit at
  // the end.
  expect(world.calls('getVisitTypeMemberships')).toMatchObject([
    { filters: { state: 'ME' }, skipLoadingUserIDs: [1] },
  ]);
  // Pressed with nobody chosen: the modal must stay open with a message, as the second attempt
  // below goes on in it.
  await press('Assign');
  findByText('Please select a provider');
  world.routes['updatePreferedPhysician'] = () => refuse();
  await assign();
  await vi.waitFor(() => expect(world.app.getModals()).toEqual([]));
  expect([world.said(), world.getVisit()?.preferred_physician_id]).toEqual([['error: Refused'], 1]);
});

it.each([
  ['the service refuses', 'submitted', 'Refused'],
  ['a colleague has begun the visit', 'pending', 'Another provider has already started this visit.'],
])('when %s it says so, and names no colleague who has the visit now', async (_, state, message) => {
  await open(IN_MAINE, true);
  // Changes the stored visit while the modal is already open. The 'submitted' case then shows the
  // service's own words, and the 'pending' one a message about the visit having begun.
  await world.update({ visits: [{ id: 10, state, preferred_physician_id: 99 }] });
  world.routes['updatePreferedPhysician'] = () => refuse();
  await assign();
  await vi.waitFor(() => expect(world.said()).toEqual([`error: ${message}`]));
  expect(world.app.getModals()).toHaveLength(0);
});
