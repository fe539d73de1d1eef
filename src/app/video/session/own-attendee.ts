import type { Closer, ComponentBase } from '@/framework';
import type { VisitAttendee } from '@/store';
import { getMediaErrorTerm } from './media-devices';

/** Where the moderator has named identities, the person's other devices stay as they are. */
export const isMutedByModerator = (attendee: VisitAttendee | undefined, identity: unknown): boolean =>
  Boolean(
    attendee?.moderatorMuteAudio &&
      (attendee.moderatorMuteAudioIdentities?.some((one) => one === identity) ?? true),
  );

/** Changes the signed-in person's call members in the current visit. */
export function updateOwnAttendee(
  component: Pick<ComponentBase, 'getStore'>,
  changes: Partial<VisitAttendee>,
): void {
  component.getStore(({ state, selectors, dispatch, actions }) => {
    const attendee = selectors.getVisitAttendeeForCurrentUser(state, selectors.getCurrentVisit(state));
    if (attendee) void dispatch(actions.updateVisitAttendees([{ ...changes, id: attendee.id }]));
  });
}

let closeNotice: Closer | undefined;

/** Closes the message about a device that could not be opened, before that is tried again. */
export const endDeviceNotice = () => closeNotice?.();

/** Says why a device can't be used, and shows it as switched off: its button is then the way to try again. */
export function reportDeviceError(
  component: Pick<ComponentBase, 'getStore' | 'showToast' | 'langTerm' | 'airbrakeError'>,
  kind: 'audio' | 'video',
  error: unknown,
): string {
  const message = `ERROR creating local ${kind} track`;
  console.error(message, error);
  component.airbrakeError(message, error);
  const reason = component.langTerm(getMediaErrorTerm(error));
  closeNotice = component.showToast({
    id: 'mediaDeviceError',
    type: 'error',
    message: kind === 'audio' ? reason : `${reason} ${component.langTerm('heard_without_camera')}`,
  });
  updateOwnAttendee(component, kind === 'audio' ? { muteAudio: true } : { muteVideo: true });
  return message;
}
