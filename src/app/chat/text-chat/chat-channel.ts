import type { Store } from '@/store';

const makeViewCounts = () => new Map<string, number>();

/**
 * Wants a chat's channel until the answered function is called. The call's preview leaves just as its chat opens,
 * so the channel stays for as long as any view wants it.
 */
export function wantChatChannel(store: Store, channel: string): () => void {
  const counts = store.signIn.own(makeViewCounts);
  const count = (change: number) => {
    const views = (counts.get(channel) ?? 0) + change;
    counts.set(channel, views);
    store.dispatch(
      store.actions.updateSessionNotificationChannels([{ channel, channelType: 'chat' }], views === 0),
    );
  };
  count(1);
  return () => count(-1);
}
