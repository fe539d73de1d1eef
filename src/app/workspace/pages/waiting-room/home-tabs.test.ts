/*
 * Checks for several combinations of roles which home tab opens first and which tabs get a button.
 * Each row also asks for 'waiting-room' by name, which has to lead to that same first tab.
 */
import { expect, it } from 'vitest';
import type { User } from '@/store';
import { chooseHomeTab, getFirstHomeTab, listHomeTabs } from './home-tabs';

const CLINICAL = ['waiting-room', 'patients', 'visit-history'];

it.each([
  ['physician', {}, 'waiting-room', [...CLINICAL, 'appointments']],
  ['owner', { isSchedulingEnabled: false }, 'waiting-room', CLINICAL],
  ['scheduler', {}, 'appointments', ['appointments']],
  ['advocate', {}, 'new-patient', ['new-patient', 'check-in']],
  ['advocate', { isMobilePlatform: true }, 'new-patient', ['new-patient']],
  ['scheduler advocate', {}, 'appointments', ['appointments', 'new-patient', 'check-in']],
  ['advocate scheduler', {}, 'new-patient', ['appointments', 'new-patient', 'check-in']],
  ['physician advocate', {}, 'waiting-room', [...CLINICAL, 'appointments', 'new-patient', 'check-in']],
])('who is %s with %o opens on %s', (work, facts, first, tabs) => {
  // The first word is the user's own role, further ones are roles at practice 3: 'scheduler
  // advocate' gives role 'scheduler' and one entry in `roles`, for 'advocate'.
  const [role, ...more] = work.split(' ');
  const roles = more.map((one) => ({ role: one, practice_id: 3 }));
  const user: User = { id: 1, role, roles, primary_practice_id: 3 };
  expect(getFirstHomeTab(user)).toBe(first);
  expect(chooseHomeTab('waiting-room', user)).toBe(first);
  expect(listHomeTabs(user, { isSchedulingEnabled: true, isMobilePlatform: false, ...facts })).toEqual(tabs);
});
