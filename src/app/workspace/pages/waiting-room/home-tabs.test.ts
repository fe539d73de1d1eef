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
])('the role %s with %o opens on %s', (role, facts, first, tabs) => {
  const user: User = { id: 1, role };
  expect(getFirstHomeTab(user)).toBe(first);
  expect(chooseHomeTab('waiting-room', user)).toBe(first);
  expect(listHomeTabs(user, { isSchedulingEnabled: true, isMobilePlatform: false, ...facts })).toEqual(tabs);
});
