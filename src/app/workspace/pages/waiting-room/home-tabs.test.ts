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
  ['advocate and physician', {}, 'waiting-room', [...CLINICAL, 'appointments', 'new-patient', 'check-in']],
  ['advocate and owner', { isMobilePlatform: true }, 'waiting-room', ['waiting-room', 'new-patient']],
  [
    'advocate and visit_manager',
    {},
    'waiting-room',
    [...CLINICAL, 'appointments', 'new-patient', 'check-in'],
  ],
])('whoever is %s with %o begins on %s', (names, facts, first, tabs) => {
  const [role, ...others] = names.split(' and ');
  const roles = others.map((other) => ({ role: other, practice_id: 9 }));
  const user: User = { id: 1, role, roles, primary_practice_id: 9 };
  expect(getFirstHomeTab(user)).toBe(first);
  expect(chooseHomeTab('waiting-room', user)).toBe(first);
  expect(listHomeTabs(user, { isSchedulingEnabled: true, isMobilePlatform: false, ...facts })).toEqual(tabs);
});
