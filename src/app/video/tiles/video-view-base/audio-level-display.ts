/*
 * Keeps a running voice level in the state of a tile. Measurements from publisher or subscriber
 * events are scaled and averaged by addLevel. When none has come for a while, a timer feeds in
 * falling levels until the meter rests and talking has ended.
 */
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import { now } from '@/utils';
import { VideoEvents } from '../../session/video-events';
import type { AudioLevelEvent } from '../../session/video-types';
import { addLevel, RESTING_LEVEL, toFadedLevel, toMeterLevel, type Voice } from '../audio-levels';

interface AudioLevelProps {
  showAudioLevel?: boolean;
}

interface Host {
  hasAudioTrack(trackSid: string): boolean;
}

/**
 * Pace of the fade once it has begun, about ten steps a second.
 */
const FADE_STEP_MS = 100;
/**
 * Silence allowed between two measurements before the fade sets in.
 */
const FADE_AFTER_MS = 500;

/** Follows how loud a tile's participant is, and whether they are talking. */
export const AudioLevelDisplay = mixinFactory(
  'AudioLevelDisplay',
  ({ Parent }) =>
    class AudioLevelDisplay extends Parent<AudioLevelProps, Voice, Host> {
      override resolveState(context: ResolveContext<AudioLevelProps>): Values {
        const silence: Voice = {
          previousAudioLevels: [],
          audioLevel: 0,
          talking: false,
          audioTimeStamp: now(),
        };
        // Only the first resolve sets silence. Doing so on later ones would wipe the window at
        // every update.
        return this.own(super.resolveState(context), context.initial && silence);
      }

      onVideoPublisherAudioLevel(event: AudioLevelEvent) {
        this.updateAudioLevel(event);
      }

      onVideoSubscriberAudioLevel(event: AudioLevelEvent) {
        this.updateAudioLevel(event);
      }

      updateAudioLevel({ audioLevel, trackSid }: AudioLevelEvent) {
        // Levels of other participants' tracks are passed over, as are all levels while the tile
        // shows no meter.
        if (!this.props.showAudioLevel || !this.host.hasAudioTrack(trackSid)) return;
        this.calcAvgAudioLevel(toMeterLevel(audioLevel));
        this.delay(this.fadeAudioLevel, FADE_AFTER_MS, 'fade');
      }

      /** A muted microphone sends no more levels, so the meter has to sink by itself. */
      fadeAudioLevel(): void {
        this.calcAvgAudioLevel(toFadedLevel(this.state.audioLevel));
        const { audioLevel, talking } = this.state;
        // Talking keeps the timer going even at the resting level, because addLevel ends it only
        // 1000 ms after the last loud moment.
        if (talking || audioLevel > RESTING_LEVEL) this.delay(this.fadeAudioLevel, FADE_STEP_MS, 'fade');
      }

      calcAvgAudioLevel(level: number) {
        const { previousAudioLevels, audioLevel, talking, audioTimeStamp } = this.state;
        // The four fields are picked out because state may hold more than the voice, and addLevel
        // copies everything it is given.
        this.setState(addLevel({ previousAudioLevels, audioLevel, talking, audioTimeStamp }, level, now()));
      }
    },
  { mixins: [VideoEvents] },
);
