import { ChannelBase } from './channel-base';

/** The channel that all devices share. The application acts on none of its events. */
export class GeneralChannel extends ChannelBase {}
