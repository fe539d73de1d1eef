/*
 * Mounts the visit history for a provider whose practice limits providers to their own visits, and
 * checks the requests that follow a change of filters. The limit must be sent for charts to sign
 * and lifted for charts to co-sign.
 */
import { act, createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { pass } from '@/app/kit/for-tests';
import { PROVIDER, signIn, type World } from '../../for-tests';
import { VisitsPanel } from './visits-panel';

let world: World;
afterEach(() => world.close());

it('where providers see their own visits only, the charts that they co-sign are those of colleagues', async () => {
  world = await signIn(PROVIDER);
  const name = 'feature_flag_provider_specific_visits';
  await world.update({ preferences: [{ owner_type: 'Practice', owner_id: 9, name, value: true }] });
  const panel = createRef<InstanceType<typeof VisitsPanel>>();
  await world.show(<VisitsPanel ref={panel} />);
  // Looks at the last call, since mounting and the earlier filter have their own calls before it.
  const latest = () => world.calls('getVisits').at(-1);
  for (const [actionsRequired, filterByProvider] of [
    [['to_sign'], true],
    [['to_co_sign'], false],
  ] as const) {
    await act(async () => void panel.current!.onVisitFiltersChanged({ filters: { actionsRequired } }));
    // Retried, because the request goes out only after the steps that the filter change waits for.
    await vi.waitFor(async () => {
      await pass();
      expect(latest()).toMatchObject({ filterByProvider, filters: { actions_required: actionsRequired } });
    });
  }
});
