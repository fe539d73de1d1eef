/*
 * Carries the events of a call between components and the application. A component subscribes to
 * whole groups of names, and the listener for each name finds a method on the component and runs
 * it. Emitting goes through the application's session manager instead of straight to the
 * listeners.
 */
import { type Emitter, type EventAddress, Events, mixinFactory } from '@/framework';
import { capitalize } from '@/utils';

/**
 * Handler names are built from these strings, so renaming an event also renames the method that
 * components must define. The const assertion keeps the literals that form VideoEventName.
 */
const EVENT_NAMES = {
  session: [
    'videoSessionArchiveStarted',
    'videoSessionArchiveStopped',
    'videoSessionConnectionCreated',
    'videoSessionConnectionDestroyed',
    'videoSessionError',
    'videoSessionConnected',
    'videoSessionDisconnected',
    'videoSessionReconnected',
    'videoSessionReconnecting',
    'videoSessionSignal',
    'videoSessionStreamCreated',
    'videoSessionStreamDestroyed',
    'videoSessionStreamPropertyChanged',
    'videoSessionTalkingStreamChanged',
    'videoSessionScreenShareStarted',
    'videoSessionScreenShareStopped',
    'videoSessionNetworkQualityChanged',
  ],
  publisher: [
    'videoPublisherAudioLevel',
    'videoPublisherError',
    'videoPublisherStreamCreated',
    'videoPublisherStreamDestroyed',
    'videoPublisherAudioNetworkStats',
    'videoPublisherVideoNetworkStats',
    'videoPublisherHasPermissions',
  ],
  subscriber: [
    'videoSubscriberAudioLevel',
    'videoSubscriberConnected',
    'videoSubscriberDisconnected',
    'videoSubscriberError',
    'videoSubscriberVideoDataReceived',
    'videoSubscriberVideoDisabled',
    'videoSubscriberVideoDisableWarning',
    'videoSubscriberVideoDisableWarningLifted',
    'videoSubscriberVideoEnabled',
    'videoSubscriberAudioNetworkStats',
    'videoSubscriberVideoNetworkStats',
  ],
} as const;

type VideoEventGroup = keyof typeof EVENT_NAMES;
export type VideoEventName = (typeof EVENT_NAMES)[VideoEventGroup][number];

/**
 * Lets a component speak and hear of the call. All events travel on the application, and each reaches the method
 * that is named after it: "videoSessionConnected" reaches `onVideoSessionConnected`.
 */
export const VideoEvents = mixinFactory(
  'VideoEvents',
  ({ Parent }) =>
    class VideoEvents extends Parent {
      override eventsGetTarget(): Emitter {
        return this.getApp() ?? this;
      }

      /** The session manager sees each event before any listener. */
      override emit(address: string | EventAddress, payload?: unknown): boolean {
        const { eventName } = this._getEventNameAndTarget(address);
        // Without an application nothing is sent and the answer is false.
        return this.getApp()?.videoSessionManagerEmit(eventName, payload) ?? false;
      }

      videoEventsGetAllEventNames(): typeof EVENT_NAMES {
        return EVENT_NAMES;
      }

      videoEventsSubscribeTo(groups: VideoEventGroup | readonly VideoEventGroup[]): void {
        const names = this.videoEventsGetAllEventNames();
        // Takes one group or a list of them; the return type widens the differing tuples to plain
        // strings.
        for (const eventName of [groups].flat().flatMap((group): readonly string[] => names[group])) {
          const handlerName = `on${capitalize(eventName)}`;
          // The arrow holds the handler's name, not the method, so the method is looked up when
          // the event arrives and may be defined or replaced after subscribing.
          this.on(eventName, (...args) => this._videoEventsHandleEvent(handlerName, args));
        }
      }

      /** A handler whose name begins with an underscore comes before the plain one. */
      _videoEventsHandleEvent(handlerName: string, args: unknown[]): unknown {
        // Only a missing or null underscore method lets the plain one through; with neither, the
        // event is ignored.
        const handler: unknown = Reflect.get(this, `_${handlerName}`) ?? Reflect.get(this, handlerName);
        try {
          return typeof handler === 'function' ? handler.apply(this, args) : undefined;
        } catch (error) {
          // The error is logged and reported but not thrown on, so a handler that throws does not
          // break the emitter's call.
          console.error(error);
          this.airbrakeError('Error in video events handler', error);
          return undefined;
        }
      }
    },
  { mixins: [Events] },
);
