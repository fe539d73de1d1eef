/*
 * Holds the tables behind the notification settings: two groups of options, each stored as a list
 * of names under one preference, and four sounds, each stored as a preference of its own. Saving
 * everything therefore concerns six preferences.
 */
import type { TermKey } from '@/language';
import type { PreferenceName } from '@/store';

/**
 * The stored list is the reverse of what is ticked: a name in it is off, and an empty list leaves
 * every option on.
 */
export interface OptionGroup {
  /**
   * Tells the groups apart where a name alone cannot, because four names, such as
   * post_visit_chat_sent, occur in both. It starts the checkbox's test ID, as in
   * "provider_post_visit_chat_sent_checkbox".
   */
  prefix: 'provider' | 'patient';
  caption: TermKey;
  selectAllID: string;
  /** Holds the names that are switched off. */
  preference: PreferenceName;
  /** Labels by name. */
  options: Readonly<Record<string, TermKey>>;
}

/**
 * The keys of the options are the names stored in the preference, so they must match the service's
 * spelling exactly. Renaming one here would leave an entry already stored under the old name
 * without its option.
 */
export const OPTION_GROUPS: readonly OptionGroup[] = [
  {
    prefix: 'provider',
    caption: 'notify_me_when',
    selectAllID: 'selectAllProviderOptions',
    preference: 'physician_notification_blacklist',
    options: {
      visit_submitted_by_patient: 'patient_is_in_waiting_room',
      scheduled_visit_ready_to_join: 'patient_is_ready_for_scheduled_visit',
      visit_canceled_by_patient: 'patient_cancels_their_visit',
      new_visit_scheduled_by_patient: 'patient_schedules_visit',
      patient_reschedules_scheduled_visit: 'patient_reschedules_visit',
      scheduled_visit_canceled_by_patient: 'patient_cancels_scheduled_visit',
      post_visit_chat_sent: 'a_patient_sends_a_post_visit_chat_message',
    },
  },
  {
    prefix: 'patient',
    caption: 'notify_my_patients',
    selectAllID: 'selectAllPatientOptions',
    preference: 'patient_notification_blacklist',
    options: {
      new_visit_scheduled_by_patient: 'when_they_schedule_visit',
      patient_reschedules_scheduled_visit: 'when_they_reschedule_visit',
      // Misspelled by the service.
      provider_schedules_visit_for_exisiting_patient: 'when_i_schedule_visit',
      provider_reschedules_scheduled_visit: 'when_i_reschedule_visit',
      scheduled_visit_canceled_by_patient: 'when_they_cancel_scheduled_visit',
      scheduled_visit_reminder_a_day_before: 'the_day_before_their_visit',
      scheduled_visit_reminder_on_the_day_of_visit: 'the_day_of_their_visit',
      visit_started_by_physician: 'when_i_am_ready_to_meet',
      visit_requeued_by_physician: 'when_i_requeue_visit',
      visit_completed_by_physician: 'when_visit_is_complete',
      post_visit_chat_sent: 'when_i_send_a_post_visit_chat_message',
    },
  },
];

/** The preference of each is "audio_" and its name. */
export const AUDIO_ALERTS = [
  { name: 'waiting_room', description: 'when_visit_appear_waiting_room', testID: 'waitingRoom' },
  { name: 'auto_logout', description: 'when_i_am_logged_out', testID: 'autoLogout' },
  { name: 'chat_messages', description: 'when_receive_chat_message', testID: 'chatMessages' },
  { name: 'multiparty_visit', description: 'when_join_leave_multipatry_visit', testID: 'multipartyVisit' },
] as const;

/** Blacklists and sounds, by the names of their preferences. */
export type Preferences = Readonly<Record<string, readonly string[] | boolean>>;
