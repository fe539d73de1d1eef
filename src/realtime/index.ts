// The channels, and what their events do.

export type { ChannelApplication } from './application';
export * from './channel-service';
export * from './connectors';
/** `ownChannels.listen`, `trigger` and `presence`: for screens that join a visit's channel themselves. */
export * as ownChannels from './own-channels';
export { PracticeChannel } from './practice-channel';
export { keepVisitModal } from './visit-modals';
