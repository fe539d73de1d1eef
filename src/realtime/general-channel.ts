import { ChannelBase } from './channel-base';

/** Everybody's channel. It tells nothing that the application acts on. */
export class GeneralChannel extends ChannelBase {}
