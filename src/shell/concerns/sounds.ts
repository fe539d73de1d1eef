import { getMediaAsset } from '@/framework';
import { allowSoundsInBackground, loadSound, type Sound } from '@/platform';
import type { Sounds } from '../application-types';
import { concernFactory } from '../concern';

const VISIT_APPEARS = 'audio/visit-appears-notification-sound.mp3';

/** Plays the application's sounds. A failure is only logged. */
export const SoundPlayer = concernFactory<Sounds>(
  'SoundPlayer',
  ({ Parent }) =>
    class SoundPlayer extends Parent {
      readonly _soundCache = new Map<string, Sound>();

      override componentMounted() {
        super.componentMounted();
        // A desk is called from another tab. On a phone it would only interrupt its owner's music.
        if (!this.isMobilePlatform) allowSoundsInBackground(getMediaAsset(VISIT_APPEARS).uri);
      }

      /** Takes a media asset or its name. */
      async playSound(sound: { uri: string } | string | null | undefined) {
        try {
          const asset = typeof sound === 'string' ? getMediaAsset(sound) : sound;
          if (!asset) return;
          let player = this._soundCache.get(asset.uri);
          if (!player || player.isPlaying) {
            player = await loadSound(asset.uri).catch(
              (error) => void console.log('Error playing audio:', error),
            );
            if (!player) return;
            this._soundCache.set(asset.uri, player);
          }
          await player.play();
        } catch (error) {
          console.warn('ISSUE ATTEMPTING TO PLAY AUDIO: ', error);
        }
      }
    },
);
