export type { ChannelApplication } from './application';
export { ChannelBase } from './channel-base';
export * from './channel-service';
export { ChatChannel } from './chat-channel';
export * from './connectors';
export { GeneralChannel } from './general-channel';
export { PracticeChannel } from './practice-channel';
export { UserChannel } from './user-channel';
export type { VisitEvent } from './visit-event';
