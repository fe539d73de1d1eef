/*
 * Issues the proof a client needs for a restricted channel, once the visit named in the channel is
 * found and the user may see it.
 */
import type { Call, Routes } from '../core/calls';
import { required } from '../core/input';
import { forbidden } from '../core/refusals';
import { seesVisit } from '../rights';

/** Private and presence channels belong to a visit: all who take part in it may subscribe. */
function authorize({ world, user, data }: Call) {
  const { socket_id, channel_name } = required(data, 'socket_id', 'channel_name');
  // "private-visit-chat-ab12" gives private, "chat-" and ab12. A name of another form leaves the
  // id undefined, finds no visit and is refused.
  const [, kind, chat, id] = /^(private|presence)-visit-(chat-)?(\w+)$/.exec(channel_name) ?? [];
  const visit = world.visits.find(({ obfuscated_id }) => obfuscated_id === id);
  if (!visit || !seesVisit(world, user, visit, chat ? 'call' : 'visit')) throw forbidden();
  const member = kind === 'presence' ? { user_id: String(user.id) } : undefined;
  return world.channels.authorize(socket_id, channel_name, member);
}

export const channelAuthorizationRoutes: Routes = { 'POST v2 /pusher/auth': authorize };
