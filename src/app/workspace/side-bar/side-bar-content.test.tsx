/*
 * Mounts the real side bar on the desktop set-up of showWithService and checks what a person reads
 * in it and when it closes. Each test writes users, visits and session first, then mounts the
 * content with a ref and opens it through onVisibilityChange, as the application would. That last
 * step can't be left out: a hidden side bar draws no page and ignores the end of its visit.
 */
import { act, createRef } from 'react';
import { expect, it, vi } from 'vitest';
import { showWithService } from '@/app/people/for-tests';
import { SideBarContent } from './side-bar-content';

it.each([
  ['attendee', false],
  ['physician', true],
])('%s of a child’s visit reads how the parent is reached: %s', async (role, isShown) => {
  const { show, write, close } = await showWithService(
    { rarezeAPI: { getVisitAttendees: async () => null } },
    'desktop',
  );
  await write({
    users: [
      { id: 1, email: 'v@x.test', role },
      {
        ...{ id: 2, email: 'c@x.test', full_name: 'Noah Marsh', role: 'patient', is_dependent: true },
        dob: '2018-03-09',
        creator: { id: 3, full_name: 'Elena Marsh', email: 'elena@x.test', phone_cell: '2075550100' },
      },
    ],
    visit_types: [{ id: 5, chat_enabled: true }],
    visits: [{ id: 10, visit_type_id: 5, patient_id: 2, state: 'completed', chat_unread_message_count: 1 }],
    session: {
      ...{ currentUserID: 1, masterUserID: 1, currentlySelectedVisitID: 10 },
      visit: { visitID: 10, patientID: 2 },
    },
  });
  const sideBar = createRef<InstanceType<typeof SideBarContent>>();
  await show(<SideBarContent ref={sideBar} />);
  await act(async () => sideBar.current!.onVisibilityChange(true));
  const header = document.querySelector('[data-testid="sideBarHeader"]')!.textContent;
  expect(header).toContain('Elena Marsh');
  const chat = document.querySelector('[data-testid="chatSideBarTab"]');
  // No tab has been chosen, so the first one offered is active. Chat isn't, and its single unread
  // message therefore goes into the label.
  expect(chat?.getAttribute('aria-label')).toBe('Chat. This visit has unread messages');
  expect(header!.includes('elena@x.test')).toBe(isShown);
  await close();
});

it.each(['completed', 'canceled', 'expired'])('closes for a visit that is %s', async (state) => {
  const { app, show, write, close } = await showWithService({}, 'desktop');
  const toggleSideBar = vi.fn();
  // hasEntries must answer false here, because an entry still being written keeps the side bar
  // open after the visit has ended.
  Object.assign(app, { toggleSideBar, hasEntries: () => false });
  await write({
    visits: [{ id: 10, state: 'submitted' }],
    session: { currentlySelectedVisitID: 10, visit: { visitID: 10 } },
  });
  const sideBar = createRef<InstanceType<typeof SideBarContent>>();
  await show(<SideBarContent ref={sideBar} />);
  await act(async () => sideBar.current!.onVisibilityChange(true));
  expect(toggleSideBar).not.toHaveBeenCalled();
  // The id stays 10, so this counts as the same visit coming to its end and not as a switch to
  // another one.
  await write({ visits: [{ id: 10, state }] });
  expect(toggleSideBar).toHaveBeenCalledWith(false);
  await close();
});
