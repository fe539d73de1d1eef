/*
 * Turns what the service pushes to one person into partial store records, a logout or a warning.
 * The constructor ties each event name to a handler, and most handlers pick a few fields from the
 * payload and pass them to `update`. Two writes are held back under a key: new pictures, and a
 * guest's knock. The answer to a knock builds the same key, cancels the waiting write and stores
 * the newer status at once.
 */
import type { Channel, ChannelClient } from '@/platform';
import type { BulkUserImport, Report, User, VisitAttendee } from '@/store';
import { noe } from '@/utils';
import type { ChannelApplication } from './application';
import { ChannelBase } from './channel-base';
import type { VisitEvent } from './visit-event';

interface AvatarEvent {
  user_id: number;
  large: string;
  medium: string;
  tiny: string;
  thumb: string;
}

interface AttendeeEvent {
  visit_attendee?: VisitAttendee;
  user?: User;
  user_agent?: string | null;
}

/** The service needs a moment until the new pictures can be fetched. */
const AVATAR_DELAY_MS = 1500;
/** A guest who leaves within this time isn't announced. */
const KNOCK_DELAY_MS = 4000;

/**
 * Knock and answer must build the same key, such as `VisitAttendee:7` for id 7, or the cancel
 * misses its write.
 */
const knockKey = (attendee: VisitAttendee | undefined) => `VisitAttendee:${attendee?.id}`;

/** The channel on which the service speaks to one person's devices. */
export class UserChannel extends ChannelBase {
  constructor(channel: Channel, channelName: string, pusher: ChannelClient, app: ChannelApplication) {
    super(channel, channelName, pusher, app);
    // The handlers are handed over without their `this`, yet use it, so they rely on the binding
    // to supply it.
    this.createEventBinding('reportRunUpdate', this.reportRunUpdate);
    this.createEventBinding('bulkUserImportUpdate', this.bulkUserImportUpdate);
    this.createEventBinding('avatarUploadComplete', this.avatarUploadComplete);
    this.createEventBinding('userSignOut', this.userSignOut);
    this.createEventBinding('chatSessionUserAdded', this.chatSessionUserAdded);
    this.createEventBinding('appointmentCreated', this.appointmentCreated);
    this.createEventBinding('availabilityDiscrepancy', this.availabilityDiscrepancy);
    this.createEventBinding('visitAttendeeAttemptingJoin', this.attendeeRequestPermission);
    this.createEventBinding('visitAttendeeAllowed', this.attendeeRequestAllowed);
    this.createEventBinding('visitAttendeeRemoved', this.attendeeRequestDenied);
    // After each break, too: a page that waits for one of these events may have missed it.
    this.createEventBinding('pusher:subscription_succeeded', () => app.emit('userChannelSubscribed'));
  }

  reportRunUpdate(report: Report): void {
    this.update({ reports: [report] });
  }

  bulkUserImportUpdate({ data }: { data?: { attributes?: BulkUserImport } }): void {
    if (!noe(data?.attributes)) this.update({ bulk_user_imports: [data!.attributes!] });
  }

  avatarUploadComplete({ user_id, large, medium, tiny, thumb }: AvatarEvent): void {
    // A function, because it is asked twice: on arrival and again after the delay, when the user
    // may no longer be stored. Otherwise a record with nothing but an id and pictures could be
    // written.
    const isKnown = () => this.getStore(({ state, selectors }) => selectors.getUser(state, user_id));
    if (!isKnown()) return;
    const urls = { large_url: large, medium_url: medium, tiny_url: tiny, thumb_url: thumb };
    const write = () => isKnown() && this.update({ users: [{ id: user_id, ...urls }] });
    this.delayWithKey(write, `Avatar:${user_id}`, AVATAR_DELAY_MS);
  }

  userSignOut({ user_id }: { user_id?: number }): Promise<unknown> | undefined {
    return user_id === this.getAccountID() ? this._app.logout() : undefined;
  }

  chatSessionUserAdded(event: VisitEvent & { chat_session_id?: number }): void {
    const { visit } = this.getVisitData(event);
    // Nothing is written for a visit that isn't stored, or without a session id.
    if (visit && event.chat_session_id) this.writeVisit(visit, { chat_session_id: event.chat_session_id });
  }

  appointmentCreated(event: VisitEvent): Promise<unknown> {
    return this.loadVisit(event);
  }

  availabilityDiscrepancy({ practice_id }: { practice_id?: number }): void {
    // With practice 9 the warning ends in ` for PracticeID#9`; without an id it has no ending.
    const where = practice_id ? ` for PracticeID#${practice_id}` : '';
    console.warn(
      `Provider is unavailable while their availability calendar shows they should be available${where}`,
    );
  }

  attendeeRequestPermission(event: AttendeeEvent): void {
    // Logged at once, so even a knock that is cancelled later leaves a trace.
    this._app.mediaStatsManagerLogCtrlEvent?.({
      event: 'visitAttendeeAttemptingJoin',
      visitAttendee: event.visit_attendee?.id ?? 'unknown-attendee-id',
    });
    const write = () => this._updateVisitAttendee(event);
    this.delayWithKey(write, knockKey(event.visit_attendee), KNOCK_DELAY_MS);
  }

  attendeeRequestAllowed(event: AttendeeEvent): void {
    // Must come first: a guest who knocks at 0 s and is let in at 1 s would otherwise get the
    // older status back at 4 s.
    this.cancelDelay(knockKey(event.visit_attendee));
    this._updateVisitAttendee(event);
  }

  /**
   * Here the payload is the attendee itself, not wrapped as in the other two events, so the key is
   * built from the bare id.
   */
  attendeeRequestDenied({ id, visit_id, user_id, status }: VisitAttendee): void {
    this.cancelDelay(knockKey({ id }));
    this.update({ visit_attendees: [{ id, visit_id, user_id, status }] });
  }

  _updateVisitAttendee({ visit_attendee: attendee, user, user_agent }: AttendeeEvent): void {
    if (noe(attendee, user)) {
      // Without the payload: it holds a name and a telephone number.
      console.error('Empty or malformed push notification');
      return;
    }
    // Fields are picked by name, so nothing else in the payload reaches the store. `user_agent`
    // comes beside the attendee but is stored on it.
    const { id, user_id, visit_id, status } = attendee!;
    const { first_name, last_name, full_name, email, phone_cell } = user!;
    this.update({
      visit_attendees: [{ id, user_id, visit_id, status, user_agent }],
      users: [
        {
          id: user!.id,
          first_name,
          last_name,
          full_name,
          email,
          phone_cell,
          current_visit_id: visit_id,
        },
      ],
    });
  }
}
