import { componentFactory } from '@/framework';
import { type PictureOptions, SCREEN_TRACK_NAME } from '@/platform';
import { isAudioOutputSelectAvailable } from '../session/media-devices';
import { VideoEvents } from '../session/video-events';
import type { StreamEvent, VideoStream } from '../session/video-types';
import { mediaContainerStyles, TwilioHelper } from './twilio-helper';

export interface TwilioSubscriberProps {
  stream: VideoStream;
  /** A small, silent preview: another tile plays the sound. */
  pip?: boolean;
  /** The speakers. */
  audioSinkId?: string | null;
  fitMode?: PictureOptions['fit'];
  mirror?: boolean;
}

/** A participant's picture: their screen while they share it, else their camera. In a browser also their sound. */
export const TwilioSubscriber = componentFactory(
  'TwilioSubscriber',
  ({ Parent }) =>
    class TwilioSubscriber extends Parent<TwilioSubscriberProps> {
      static override styleSheet = mediaContainerStyles;

      override construct() {
        super.construct();
        this.videoEventsSubscribeTo('session');
      }

      override componentMounted() {
        super.componentMounted();
        this.reattach();
      }

      override onPropsUpdated() {
        this.reattach();
      }

      onVideoSessionStreamPropertyChanged({ stream }: StreamEvent) {
        if (stream.streamId === this.props.stream.streamId) this.reattach();
      }

      reattach(): void {
        const { stream, pip, fitMode, mirror } = this.props;
        const pictures = Object.values(stream.videoTracks).filter(({ enabled }) => enabled);
        const screen = pictures.find(({ trackName }) => trackName === SCREEN_TRACK_NAME);
        // On the phone the native view plays all sound.
        const sounds = pip || this.isMobilePlatform ? [] : Object.values(stream.audioTracks);
        const tracks = [screen ?? pictures.at(-1), ...sounds].flatMap((track) => track?.media ?? []);
        // A shared screen is shown whole, so that it can be read.
        this.attachTracks(tracks, { identity: stream.identity, ...(!screen && { fit: fitMode, mirror }) });
        this.audioSpeakersChanged();
      }

      audioSpeakersChanged(): void {
        const { audioSinkId } = this.props;
        if (!audioSinkId || !isAudioOutputSelectAvailable()) return;
        for (const [{ kind }, { element }] of this._attachedElements) {
          if (kind !== 'audio' || element.sinkId === audioSinkId) continue;
          element
            .setSinkId(audioSinkId)
            .catch((error) => console.error('The speakers could not be chosen:', error));
        }
      }
    },
  { mixins: [TwilioHelper, VideoEvents] },
);
