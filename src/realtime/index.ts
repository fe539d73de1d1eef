// The channels, and what their events do.

export type { ChannelApplication } from './application';
export { ChannelBase } from './channel-base';
export * from './channel-service';
export { ChatChannel } from './chat-channel';
export * from './connectors';
export { GeneralChannel } from './general-channel';
/** `ownChannels.listen`, `trigger` and `presence`: for screens that join a visit's channel themselves. */
export * as ownChannels from './own-channels';
export { PracticeChannel } from './practice-channel';
export { UserChannel } from './user-channel';
export type { VisitEvent } from './visit-event';
export { keepVisitModal } from './visit-modals';
