import { getWindow } from '../window';
import type { MediaTrack } from './library';

let context: AudioContext | undefined;

/** Silence is about 0.032 and the loudest sound about 0.354, on a scale that is logarithmic like hearing. */
export function levelOfSpectrum(bytes: Uint8Array): number {
  const rms = Math.sqrt(bytes.reduce((sum, byte) => sum + byte * byte, 0) / (bytes.length || 1));
  const loudness = Math.max(0, (rms && Math.log2(rms)) / 8 - 0.3);
  return 10 ** (1.5 * (loudness - 1));
}

/**
 * Tells a track's level whenever it changes, at most once a display frame; 0 while the track is off.
 * Answers the function that ends it, or nothing where the browser can't measure.
 */
export function meterAudio(
  track: MediaTrack,
  onLevel: (level: number) => void,
  onSuspended: () => void,
): (() => void) | undefined {
  const page = getWindow();
  if (!page?.AudioContext) return undefined;
  context ??= new page.AudioContext();
  const audio = context;
  const spectrum = new Uint8Array(512);
  let tap: { track: MediaStreamTrack; source: AudioNode; analyser: AnalyserNode } | undefined;
  let last: number | undefined;
  let frame = 0;

  const dropTap = () => {
    tap?.source.disconnect();
    tap = undefined;
  };
  const measure = (): number => {
    const media = track.mediaStreamTrack;
    if (tap?.track !== media || media.readyState !== 'live') dropTap();
    if (!track.isEnabled || media.muted || media.readyState !== 'live') return 0;
    if (!tap) {
      if (audio.state !== 'running') onSuspended();
      audio.resume().catch(() => undefined);
      const analyser = new AnalyserNode(audio, { fftSize: spectrum.length * 2, smoothingTimeConstant: 0.5 });
      tap = { track: media, source: audio.createMediaStreamSource(new MediaStream([media])), analyser };
      tap.source.connect(analyser);
    }
    tap.analyser.getByteFrequencyData(spectrum);
    return levelOfSpectrum(spectrum);
  };
  // A hidden page gets no frames, so nothing is measured there.
  const onFrame = () => {
    frame = page.requestAnimationFrame(onFrame);
    const level = measure();
    if (level === last) return;
    last = level;
    onLevel(level);
  };
  frame = page.requestAnimationFrame(onFrame);
  return () => {
    page.cancelAnimationFrame(frame);
    dropTap();
  };
}
