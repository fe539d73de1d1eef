import type { ReactNode } from 'react';
import { VisibilityChange } from '@/app/kit';
import { mixinFactory, rarezeStyleFactory, View } from '@/framework';
import { type MediaTrack, type PictureOptions, type PlayedTrack, playTrack } from '@/platform';

export const mediaContainerStyles = rarezeStyleFactory((theme) => ({
  container: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    backgroundColor: theme.BLACK_COLOR,
  },
}));

/** Plays tracks in a component's container, and keeps the list of their elements. */
export const TwilioHelper = mixinFactory(
  'TwilioHelper',
  ({ Parent }) =>
    class TwilioHelper extends Parent {
      readonly _attachedElements = new Map<MediaTrack, PlayedTrack & { look: string }>();

      override componentUnmounting() {
        super.componentUnmounting();
        this.detach();
      }

      /** Plays exactly these tracks. One that plays already goes on without a break. */
      attachTracks(tracks: MediaTrack[], options: PictureOptions): void {
        const look = JSON.stringify(options);
        for (const [track, played] of this._attachedElements) {
          if (tracks.includes(track) && played.look === look) continue;
          played.stop();
          this._attachedElements.delete(track);
        }
        const container = this.getReference<Element>('mediaContainer');
        for (const track of tracks) {
          if (!container || this._attachedElements.has(track)) continue;
          this._attachedElements.set(track, { ...playTrack(track, container, options), look });
        }
      }

      detach(): void {
        this.attachTracks([], {});
      }

      /** A phone's browser leaves its media frozen after the page was hidden. */
      restartHtmlElements(): void {
        for (const { element } of this._attachedElements.values()) {
          element.pause();
          element.play().catch((error) => console.error('A track could not be played again:', error));
        }
      }

      override onMobileBrowserVisibilityChange(visible: boolean) {
        if (visible) this.restartHtmlElements();
      }

      override render(): ReactNode {
        return <View ref={this.captureReference('mediaContainer')} style={this.style('container')} />;
      }
    },
  { mixins: [VisibilityChange] },
);
