/*
 * Renders the time zone page for a signed-in patient and holds back the answer to the save, to
 * check that the select box stays shut meanwhile.
 */
import { expect, it } from 'vitest';
import { press, until } from '@/app/kit/for-tests';
import { Pages } from '@/app/pages';
import { PATIENT, signIn } from '@/app/visits/for-tests';
import type { ComponentClass } from '@/framework';
import { createResolvable, initializeCustomValidators } from '@/utils';

initializeCustomValidators();
const ChangeTimezonePage = Pages['EnrollmentChangeTimezonePage'] as ComponentClass;

const find = (testID: string) => document.querySelector(`[data-testid="${testID}"]`)!;
const findZones = () => [...document.querySelectorAll('[role=option]')];

it('offers no other time zone while the chosen one is being saved', async () => {
  const world = await signIn(PATIENT, 'phone', []);
  // Left open until the end, so the page is still saving when the list is pressed again.
  const answer = createResolvable();
  world.routes['updateUserTimezone'] = () => answer;
  await world.show(<ChangeTimezonePage />);
  await press(find('currentLocationTimezone'));
  // The options appear some time after the press, so they are awaited before one is chosen.
  await until(() => findZones().length > 0);
  await press(findZones().find(({ textContent }) => textContent.includes('Denver'))!);
  await press(find('changeTimezone'));
  expect(world.calls('updateUserTimezone')).toMatchObject([{ newTimezoneName: 'America/Denver' }]);
  await press(find('currentLocationTimezone'));
  expect(findZones()).toEqual([]);
  // Lets the pending save finish before the test world is closed.
  answer.resolve(undefined);
  await world.close();
});
