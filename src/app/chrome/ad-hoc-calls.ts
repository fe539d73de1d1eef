import type { ComponentBase } from '@/framework';
import { links } from '@/platform';
import type { ID } from '@/store';

type Caller = Pick<ComponentBase, 'rarezeAPI' | 'attempt' | 'getHost'>;

/** Opens a new room for people without a visit, outside the application. */
export function createExpressRoom(this: Caller, practiceID: ID): Promise<void> {
  return this.attempt('createExpressRoom', async () => {
    const address = await this.rarezeAPI('createRoom', { practiceID });
    if (address) await links.openURL(address);
  });
}

/** Opens a new call without a visit, in the web UI's page for it. */
export function createVideoCall(this: Caller, practiceID: ID): Promise<void> {
  return this.attempt('createVideoCall', async () => {
    const call = await this.rarezeAPI('createCall', { practiceID, allowGuestPolicy: 'ask' });
    if (!call?.token) return;
    await links.openURL(`https://${this.getHost()}/ui/video/call/${encodeURIComponent(call.token)}`);
  });
}
