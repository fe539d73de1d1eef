/*
 * Mounts the notifications panel for a physician without stored preferences and checks what saving
 * sends. The mocked service returns each preference as it was sent, and the panel is closed after
 * the test.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { press } from '@/app/kit/for-tests';
import { showWithService, until } from '@/app/people/for-tests';
import { NotificationsPanel } from './notifications-panel';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

it('switches on the sounds that nobody has set, with whatever is saved first', async () => {
  const updatePreference = vi.fn(async (sent: { name: string; value: unknown }) => sent);
  shown = await showWithService({ rarezeAPI: { updatePreference } }, 'desktop');
  await shown.write({
    users: [{ id: 1, email: 'm@x.test', role: 'physician' }],
    session: { currentUserID: 1, masterUserID: 1 },
  });
  await shown.show(<NotificationsPanel />);
  const save = () => press(document.querySelector('[data-testid=saveNotificationChanges]')!);
  // Saving an untouched panel sends nothing, although no sound has been set yet.
  await save();
  expect(updatePreference).not.toHaveBeenCalled();

  await press(document.querySelector('[data-testid=provider_post_visit_chat_sent_checkbox]')!);
  await act(save);
  // One press of a checkbox leads to six calls: two blacklists and four sounds. They are awaited
  // because saving is asynchronous, and compared by name so that their order does not matter.
  await until(() => expect(updatePreference).toHaveBeenCalledTimes(6));
  expect(Object.fromEntries(updatePreference.mock.calls.map(([{ name, value }]) => [name, value]))).toEqual({
    physician_notification_blacklist: ['post_visit_chat_sent'],
    patient_notification_blacklist: [],
    audio_waiting_room: true,
    audio_auto_logout: true,
    audio_chat_messages: true,
    audio_multiparty_visit: true,
  });
});
