/*
 * Shows in the store who is writing in a visit's open chat. A notice sets the flag on the writer's
 * chat record, and a keyed delay clears it unless another notice restarts the wait.
 */
import type { Channel, ChannelClient } from '@/platform';
import type { ChannelApplication } from './application';
import { ChannelBase } from './channel-base';

const TYPING_MS = 5000;

/** The channel of a visit's open chat, on which the others tell that they are writing. */
export class ChatChannel extends ChannelBase {
  constructor(channel: Channel, channelName: string, pusher: ChannelClient, app: ChannelApplication) {
    super(channel, channelName, pusher, app);
    this.createEventBinding('client-typingNotice', this.clientTypingNotice);
  }

  clientTypingNotice({ chatRecordID }: { chatRecordID?: number }): void {
    this.setTyping(chatRecordID, true);
    // One key for each record, so that one writer's notice doesn't postpone the end of another's.
    const key = `ChatRecordTypingNotice:${chatRecordID}`;
    this.delayWithKey(() => this.setTyping(chatRecordID, false), key, TYPING_MS);
  }

  private setTyping(id: number | undefined, isTyping: boolean): void {
    this.getStore(({ state, selectors, actions, dispatch }) => {
      const record = selectors.getChatRecord(state, id);
      if (record) dispatch(actions.updateChatRecords([{ id: record.id, isTyping }]));
    });
  }
}
