/*
 * Checks the call's navigation bar inside a whole application with a filled store: which tabs each
 * role gets, how the chat answers to focus and blur, and whether an opened chart outlasts a change
 * of tab. `showBar` prepares the store and the first drawing, and leaves its cleanup in `close`,
 * which runs after each test.
 */
import { act } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { pass, press, showInApplication } from '@/app/kit/for-tests';
import { VideoNavigationBar } from './video-navigation-bar';

let close: () => Promise<void>;
afterEach(() => close());

const find = (testID: string) => document.querySelector<HTMLElement>(`[data-testid=${testID}]`);
const getTabs = () =>
  [...document.querySelectorAll('[role=tab]')].map((tab) => tab.getAttribute('aria-label'));

/**
 * The one user is either the patient or the preferred provider of visit 9, depending on the role;
 * the two flags switch the chat and the charting on or off.
 */
async function showBar(role: 'patient' | 'physician', chat_enabled = true, hasCharting = true) {
  const frame = await showInApplication();
  close = frame.close;
  await frame.store.multiDispatchUpdate({
    data: {
      users: [{ id: 1, role, email: 'one@example.test' }],
      practices: [{ id: 12, handle: 'north' }],
      preferences: [{ owner_type: 'Practice', owner_id: 12, name: 'charting_enabled', value: hasCharting }],
      visit_types: [{ id: 5, chat_enabled }],
      visits: [
        { id: 9, visit_type_id: 5, [role === 'patient' ? 'patient_id' : 'preferred_physician_id']: 1 },
      ],
      session: { currentUserID: 1, currentPracticeID: 12, visit: { visitID: 9 } },
    },
  });
  const onViewClosed = vi.fn();
  const show = async (activeButton: number | null) => {
    await frame.show(
      <VideoNavigationBar
        activeButton={activeButton}
        showNotificationBubble
        onViewClosed={onViewClosed}
        renderChart={() => <p>The chart</p>}
        renderChat={({ onTextFieldFocus, onTextFieldBlur }) => (
          <input data-testid="message" onFocus={onTextFieldFocus} onBlur={onTextFieldBlur} />
        )}
      />,
    );
    await pass();
  };
  // Starts without a requested tab, so that a later `show(0)` is a change of the prop.
  await show(null);
  return { show, onViewClosed, page: frame.page };
}

test.each([
  ['patient', true, true, ['Chat. This visit has unread messages', 'Attendees']],
  ['physician', false, true, ['Attendees', 'Features']],
  ['physician', false, false, ['Attendees']],
] as const)('a %s, chat %s, charting %s, has the tabs %j', async (role, hasChat, hasCharting, tabs) => {
  await showBar(role, hasChat, hasCharting);
  expect(getTabs()).toEqual(tabs);
});

test('the chat opens on request, loses its unread mark, and keeps the keyboard’s room through a quick blur', async () => {
  const { show } = await showBar('patient');
  expect(find('unreadChat')).not.toBeNull();
  await show(0);
  // Going back to null leaves the chat open, so its field can still be found below.
  await show(null);
  expect(find('unreadChat')).toBeNull();
  const field = find('message')!;
  await act(async () => {
    field.focus();
    field.blur();
    field.focus();
  });
  // Longer than the 100 ms delay after a blur: had the second focus not cancelled it, the tabs
  // would be back by now.
  await pass(150);
  expect(getTabs()).toEqual([]);
  await act(async () => field.blur());
  await pass(150);
  expect(getTabs()).toHaveLength(2);
});

// Closing the panel keeps the opened chart in the features tab; only Back removes it.
test('the chart is still open when the provider comes back to the features', async () => {
  const { page, onViewClosed } = await showBar('physician');
  await press(find('featuresTab')!);
  await press('Chart');
  await press(find('chatTab')!);
  await press(find('closeSelectedView')!);
  expect(onViewClosed).toHaveBeenCalledOnce();
  await press(find('featuresTab')!);
  expect(page.textContent).toContain('The chart');
  await press('Back');
  expect(page.textContent).not.toContain('The chart');
});
