import { langTerm } from '@/language';
import type { Channel, ChannelClient } from '@/platform';
import {
  type Attachment,
  type ChatRecord,
  type ChatSession,
  isAttendeeUser,
  isPatientOrAttendeeUser,
  isSchedulerUser,
  isVisitCalledOff,
  isVisitManagerUser,
  isVisitPendingSubmission,
  type User,
  type Visit,
} from '@/store';
import type { ChannelApplication } from './application';
import { isCatchingUp, readChat, scheduleCatchUp } from './catch-up';
import { ChannelBase } from './channel-base';
import { askToCheckIn } from './check-in';
import type { VisitEvent } from './visit-event';

/** What decides whom an event concerns. */
type Address = Pick<VisitEvent, 'visit_id' | 'patient_id' | 'provider_id' | 'from_state' | 'to_state'>;

/** True for a request that its patient hasn't sent: it was begun, or is given up. */
const isUnsent = ({ from_state, to_state }: Address) =>
  isVisitPendingSubmission(from_state) && (isVisitPendingSubmission(to_state) || isVisitCalledOff(to_state));

interface ProviderEvent {
  physician_id: number;
  is_available: boolean;
  practice_id: number;
}

interface LiveStatusEvent {
  user_id: number;
  live_status: string;
  live_status_updated_ms: number;
  visit_id?: number | null;
}

/** Until a message that couldn't be read is asked for again. */
const FAILED_MESSAGE_MS = 5000;
const MESSAGE_SOUND = 'audio/initial-chat-message-notification-sound.mp3';

/** The channel on which a practice tells its patients and staff what happens to its visits and providers. */
export class PracticeChannel extends ChannelBase {
  constructor(channel: Channel, channelName: string, pusher: ChannelClient, app: ChannelApplication) {
    super(channel, channelName, pusher, app);
    this.createEventBinding('visitStateChanged', this.visitStateOrSegmentChanged);
    this.createEventBinding('visitPhysicianChanged', this.visitPhysicianChanged);
    this.createEventBinding('visitAttachmentAdded', this.visitAttachmentAdded);
    this.createEventBinding('visitAttachmentRemoved', this.visitAttachmentRemoved);
    this.createEventBinding('visitChatMessageSent', this.visitChatMessageSent);
    this.createEventBinding('chatSessionUserAdded', this.chatSessionUserAdded);
    this.createEventBinding('chatSessionCreated', this.chatSessionCreated);
    this.createEventBinding('visitOverMaxRespondTime', this.visitOverMaxResponseTime);
    this.createEventBinding('liveStatusChanged', this.liveStatusChanged);
    this.createEventBinding('providerAvailabilityChanged', this.providerAvailabilityChanged, {
      preventDuplicates: ({ physician_id, is_available }) => `${physician_id}:${is_available}`,
      duplicatesWindowMS: 250,
    });
    this.createEventBinding('visitSegmentChanged', this.visitStateOrSegmentChanged);
    this.createEventBinding('visitCheckInTime', this.visitCheckInTime);
    // After each break, too.
    this.createEventBinding('pusher:subscription_succeeded', () => scheduleCatchUp(this));
  }

  /** Whether an event is about a visit of other people that isn't stored here. */
  _shouldIgnoreVisitStateChange(event: Address): boolean {
    const { visit_id, patient_id, provider_id } = event;
    const ignored = this.getStore(({ state, selectors }) => {
      const user = selectors.getCurrentUser(state);
      if (selectors.getVisit(state, visit_id)) return false;
      if (!isPatientOrAttendeeUser(user) && isUnsent(event)) return true;
      if (isVisitManagerUser(user) || isSchedulerUser(user)) return false;
      // Those of the whole family, also while a parent acts for a child.
      const own = [...selectors.getGuarantorAndDependents(state), user].map((person) => person?.id);
      if (!isPatientOrAttendeeUser(user)) return Boolean(provider_id) && !own.includes(provider_id!);
      const patients = isAttendeeUser(user) ? [selectors.getCurrentVisit(state)?.patient_id] : own;
      return !patient_id || !patients.includes(patient_id);
    });
    if (ignored) console.log('Ignoring visit state update as it is not meant for me!');
    return ignored;
  }

  visitStateOrSegmentChanged(event: VisitEvent): Promise<unknown> | undefined {
    // For a guest who waits to be let in, and doesn't hold the visit yet.
    this._app.emit('visitStateChanged', event.visit_id);
    return this._shouldIgnoreVisitStateChange(event)
      ? this.updateVisitWithVisitID(event)
      : this.loadVisit(event);
  }

  async visitPhysicianChanged(event: VisitEvent): Promise<void> {
    const { visit, providerID, provider } = this.getVisitData(event);
    const id = visit?.id ?? event.visit_id;
    const isIgnored = this._shouldIgnoreVisitStateChange(event);
    if (!providerID || !id) return;
    const written = this.writeVisit(
      { id },
      { preferred_physician_id: providerID, last_requeued_by: event.initiator_id },
    );
    if (isIgnored) return;
    // A patient who is handed to this provider must appear in their waiting room.
    if (!visit) return this.readVisitForSure(event);
    if (!provider) await this.loadProvider(providerID, visit);
    await written;
  }

  visitAttachmentAdded(event: Address & { attachment?: Attachment }): void {
    this.changeAttachments(event, (attachments, added) =>
      attachments.some(({ blob_id }) => blob_id === added.blob_id) ? attachments : [...attachments, added],
    );
  }

  visitAttachmentRemoved(event: Address & { attachment?: Attachment }): void {
    this.changeAttachments(event, (attachments, removed) =>
      attachments.filter(({ blob_id }) => blob_id !== removed.blob_id),
    );
  }

  private changeAttachments(
    event: Address & { attachment?: Attachment },
    change: (attachments: Attachment[], attachment: Attachment) => Attachment[],
  ): void {
    if (this._shouldIgnoreVisitStateChange(event)) return;
    const { visit } = this.getVisitData(event);
    if (!visit || !event.attachment?.blob_id) return;
    this.writeVisit(visit, { attachments: change(visit.attachments ?? [], event.attachment) });
    this.makeSure(visit);
  }

  /** Reads the visit again where events may have been missed: its list of files or count of messages would stay wrong. */
  private makeSure({ id }: Visit): void {
    if (isCatchingUp(this._app)) void this.readVisit({ visit_id: id });
  }

  chatSessionCreated(event: Address & ChatSession): void {
    if (this._shouldIgnoreVisitStateChange(event)) return;
    const { visit } = this.getVisitData(event);
    if (!visit) return;
    const { visit_id, patient_id, provider_id, ...session } = event;
    const chat_sessionable_type = session.chat_sessionable_type?.toLowerCase();
    this.update({ chat_sessions: [{ ...session, chat_sessionable_type }] });
    this.writeVisit(visit, { chat_session_id: session.id });
  }

  chatSessionUserAdded(event: Address & ChatRecord): void {
    if (this._shouldIgnoreVisitStateChange(event)) return;
    const { visit_id, patient_id, provider_id, ...record } = event;
    this.getStore(({ dispatch, actions }) => dispatch(actions.updateChatRecords([record])));
  }

  visitChatMessageSent(event: Address & { user_id: number; chat_session_id: number }): void {
    if (this._shouldIgnoreVisitStateChange(event)) return;
    const { visit } = this.getVisitData(event);
    if (!visit) return;
    const { isOpen, record, vaultID, isOwn, wantsSound } = this.getStore(({ state, selectors }) => ({
      isOpen: selectors.getCurrentVisitID(state) === visit.id,
      record: selectors.getChatRecordForVisitAndUser(state, visit, event.user_id),
      vaultID: selectors.getChatSession(state, event.chat_session_id)?.vault_id,
      // A parent writes for their child under their own name.
      isOwn: [selectors.getCurrentUserID(state), this.getAccountID()].includes(event.user_id),
      wantsSound: Boolean(selectors.getPreferenceValue(state, 'audio_chat_messages')),
    }));
    // One sound for each person: a record with a document has spoken before.
    const playsSound = wantsSound && !isOwn && !record?.audioNotified;
    if (record) {
      const audioNotified = Boolean(record.audioNotified || playsSound || record.document_id);
      this.update({ chat_records: [{ id: record.id, isTyping: false, audioNotified }] });
    }
    if (!isOwn) {
      this.writeVisit(visit, { chat_unread_message_count: (visit.chat_unread_message_count ?? 0) + 1 });
      this.makeSure(visit);
    }
    if (playsSound) this._app.playSound(MESSAGE_SOUND);
    // The event of a first message can come before that of its writer's joining.
    const reading =
      isOpen && !record
        ? readChat(this, event.chat_session_id)
        : this.loadChatMessages(vaultID, record?.document_id);
    // Not awaited: the next patient's message would be counted, and heard, only after it.
    reading.catch(() => {
      // The message would stay away until the next one comes.
      scheduleCatchUp(this, FAILED_MESSAGE_MS);
    });
  }

  /** For messages that came while the connection was away. */
  playMissedMessageSound(visit: Visit): void {
    const { others, wantsSound } = this.getStore(({ state, selectors }) => ({
      others: selectors
        .getVisitChatRecords(state, visit)
        .filter(
          ({ user_id }) => ![selectors.getCurrentUserID(state), this.getAccountID()].includes(user_id!),
        ),
      wantsSound: Boolean(selectors.getPreferenceValue(state, 'audio_chat_messages')),
    }));
    if (!wantsSound || others.some(({ audioNotified }) => audioNotified)) return;
    this.update({ chat_records: others.map(({ id }) => ({ id, audioNotified: true })) });
    this._app.playSound(MESSAGE_SOUND);
  }

  liveStatusChanged({ user_id, live_status, live_status_updated_ms, visit_id }: LiveStatusEvent): void {
    this.getStore(({ state, selectors, dispatch, actions }) => {
      if (!selectors.getUser(state, user_id)) return;
      const status = { status: live_status, status_updated_ms: live_status_updated_ms, visit_id };
      dispatch(actions.updateUsers([{ id: user_id, live_status: status }]));
    });
  }

  providerAvailabilityChanged({ physician_id, is_available, practice_id }: ProviderEvent): void {
    const { provider, isElsewhere } = this.getStore(({ state, selectors }) => ({
      provider: selectors.getUser(state, physician_id),
      isElsewhere: selectors.getCurrentPractice(state)?.id !== practice_id,
    }));
    if (isElsewhere || !provider || provider.is_available === is_available) return;
    this.update({ users: [{ id: physician_id, is_available }] });
    if (!is_available) this.askForAnotherProvider(provider);
  }

  /** For a patient who is asking this provider for a visit now. */
  askForAnotherProvider({ id, full_name_with_prefix }: User): void {
    const navigation = this._app.getNavigationService();
    const { providerID, scheduledAt, isForAnybody } = this.getStore(({ state, selectors }) => ({
      ...state.data.session.visit,
      isForAnybody: selectors.getCurrentVisitPrefersFirstAvailable(state),
    }));
    if (providerID !== id || scheduledAt || isForAnybody) return;
    if (navigation?.getCurrentFlow() !== 'requestVisit') return;
    const name = full_name_with_prefix || langTerm('your_provider', '{_term}');
    this._app.showAlertModal({
      title: langTerm('provider_offline'),
      message: langTerm('sorry_provider_not_available_select_different_provider', { name }),
      onClose: async () => {
        await this.getStore(({ dispatch, actions }) => dispatch(actions.resetSessionVisit()));
        await navigation.navigateTo({ flow: 'requestVisit', reset: true, unasked: true });
      },
    });
  }

  /** A patient waits too long. Providers who have loaded the visit see it in their lists. */
  async visitOverMaxResponseTime(event: { visit_id: number; provider_ids?: number[] }): Promise<void> {
    const { visit_id, provider_ids = [] } = event;
    const isNews = this.getStore(
      ({ state, selectors }) =>
        provider_ids.includes(selectors.getCurrentUserID(state) ?? 0) && !selectors.getVisit(state, visit_id),
    );
    if (!isNews) return;
    const visit = await this.loadVisit({ visit_id });
    const practice = this.getStore(({ state, selectors }) =>
      selectors.getPractice(state, visit?.practice_id),
    );
    if (!visit || !practice) return;
    console.log(`Visit #${visit.id} for this provider on practice ${practice.name}`);
    const message = `${practice.name}: ${langTerm('patient_over_maximum_wait')}`;
    this._app.pushToast({ type: 'warning', message });
  }

  visitCheckInTime({ visit_id }: { visit_id: number }): void {
    askToCheckIn(this._app, visit_id);
  }
}
