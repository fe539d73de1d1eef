/*
 * Renders the attendees panel in a test application whose video methods are simple functions, and
 * follows one visit from active to completed. It checks the signal that the switch sends, the
 * position that the switch takes from the attendee records, and that it goes away with the end of
 * the visit.
 */
import { expect, test, vi } from 'vitest';
import { pass, press, showInApplication } from '@/app/kit/for-tests';
import { VisitAttendeesPanel } from './visit-attendees-panel';

/**
 * parseInt stops at the underscore, so "2_a" belongs to user 2.
 */
const stream = (identity: string) => ({
  identity,
  streamId: identity,
  userID: Number.parseInt(identity, 10),
  audioTracks: {},
  videoTracks: {},
});

test('"Mute all" names every connection but the provider’s, and exists only while the visit is under way', async () => {
  const { app, store, show, close } = await showInApplication(undefined, { view: 'desktop' });
  const sendSignal = vi.fn();
  Object.assign(app, {
    // The provider is connected once and the patient twice, so two targets must remain.
    videoSessionManagerGetStreams: () => ['2_a', '1_a', '1_b'].map(stream),
    videoSessionManagerGetVideoSessionByVisit: () => ({}),
    videoSessionManagerSendSignal: sendSignal,
    on() {},
    off() {},
  });
  await store.multiDispatchUpdate({
    data: {
      visits: [{ id: 9, state: 'active', patient_id: 1, preferred_physician_id: 2 }],
      session: { currentUserID: 2, visit: { visitID: 9 } },
    },
  });
  await show(<VisitAttendeesPanel title="Attendees" />);
  const findSwitch = () => document.querySelector('[role=switch]');
  await press(findSwitch()!);
  await pass(200);
  expect(sendSignal).toHaveBeenCalledExactlyOnceWith({}, 'moderatorUpdateAttendeeProperty', {
    property: 'muteAudio',
    value: true,
    initiatorUser: 2,
    targetUsers: [
      { userID: 1, identity: '1_a' },
      { userID: 1, identity: '1_b' },
    ],
  });

  // The switch shows what is so, also after the provider has been on another tab.
  const muteOnly = async (moderatorMuteAudioIdentities: string[]) => {
    const record = { id: 'patient:9', moderatorMuteAudio: true, moderatorMuteAudioIdentities };
    void store.dispatch(store.actions.updateVisitAttendees([record]));
    await pass();
  };
  await muteOnly(['1_a', '1_b']);
  // The new key mounts the panel afresh, so the switch cannot remember the press and has to read
  // the records.
  await show(<VisitAttendeesPanel key="again" title="Attendees" />);
  expect(findSwitch()?.getAttribute('aria-checked')).toBe('true');
  // One of the patient's two connections is no longer muted, which is enough to turn the switch
  // off.
  await muteOnly(['1_a']);
  expect(findSwitch()?.getAttribute('aria-checked')).toBe('false');
  // Changed records move the switch without sending another signal.
  expect(sendSignal).toHaveBeenCalledOnce();

  void store.multiDispatchUpdate({ data: { visits: [{ id: 9, state: 'completed' }] } });
  await pass();
  expect(findSwitch()).toBeNull();
  await close();
});
