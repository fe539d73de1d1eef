import type { ComponentBase } from '@/framework';
import { formatPhoneNumber } from '@/store';

const normalize = (target: string | null | undefined) =>
  target?.includes('@') ? target.toLowerCase() : formatPhoneNumber(target);

/**
 * Whoever has a new number or e-mail address is notified there: the one before may be somebody else's by now. A channel
 * of the account that leads elsewhere was set so on purpose.
 */
export async function moveChannels(
  { getStore, rarezeAPI }: Pick<ComponentBase, 'getStore' | 'rarezeAPI'>,
  from: string | null | undefined,
  to: string | null | undefined,
): Promise<void> {
  if (!from || !to || normalize(from) === normalize(to)) return;
  const store = getStore();
  const channels = store?.selectors.getDefaultChannels(store.getState()) ?? [];
  for (const channel of channels.filter(({ target }) => normalize(target) === normalize(from))) {
    const saved = await rarezeAPI('updateChannel', { data: { ...channel, target: to } });
    await store?.multiDispatchUpdate({ data: { channels: [saved] } });
  }
}
