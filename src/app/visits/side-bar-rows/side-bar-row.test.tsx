/*
 * Presses its way through a `SideBarRow` tree with a visit in it, and checks the session's caption
 * and the sections handed to `onSelect`.
 */
import { expect, it, vi } from 'vitest';
import { press } from '@/app/kit/for-tests';
import { PROVIDER, signIn, VISIT } from '../for-tests';
import { SideBarRow } from './side-bar-row';
import { VisitHistoryRow } from './visit-history-row';

it('opens a tree down to a past visit, whose reason is the caption until a section is pressed', async () => {
  const world = await signIn(PROVIDER);
  const caption = () => world.store.getState().data.session.selectedVisitCaption;
  await world.update({
    phi: [{ id: 'document', vaultID: 'vault', document: { reason: { response: 'Ear ache' } } }],
  });
  const onSelect = vi.fn();
  const past = { props: { visit: VISIT }, parentCaption: 'Visits' };
  const items = [{ caption: 'Insurance' }, { caption: 'Visits', type: VisitHistoryRow, items: [past] }];
  await world.show(<SideBarRow caption="Profile" items={items} onSelect={onSelect} />);
  for (const text of ['Profile', 'Visits', 'Ear ache']) await press(text);
  expect(caption()).toBe('Ear ache');
  await press('Insurance');
  expect(caption()).toBeNull();
  // Two calls only, since 'Profile' and 'Visits' have items and merely open. `past` matches whole
  // because `SideBarRow` spreads the item itself, not just its `props`, into a `VisitHistoryRow`.
  // The match is partial because a section also carries props such as `index`.
  expect(onSelect.mock.calls.map(([{ section }]) => section)).toMatchObject([past, items[0]]);
  await world.close();
});
