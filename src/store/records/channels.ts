import { type Fields, mapPayloadToID } from '../record-table';

/** A way by which an account is notified. */
export interface NotificationChannel
  extends Fields<{
    user_id: number;
    /** "sms", "voice" or "email". */
    kind: string;
    target: string;
    default: boolean;
    is_active: boolean;
  }> {
  id: number;
}

export const template = { channels: mapPayloadToID<NotificationChannel>() };
