import { Animated } from '@/framework';

/** The hour that a time grid opens at when nothing stands in it, in minutes. */
export const EMPTY_GRID_START = 6 * 60;

/** Scrolls the area to the offset, slowing down at the end. Answers the function that stops it. */
export function glideTo(area: HTMLElement, offset: number): () => void {
  const position = new Animated.Value(area.scrollTop);
  position.addListener(({ value }) => {
    area.scrollTop = value;
  });
  Animated.timing(position, {
    toValue: Math.min(offset, area.scrollHeight - area.clientHeight),
    duration: 500,
    easing: (part) => part * (2 - part),
    useNativeDriver: false,
  }).start();
  return () => position.stopAnimation();
}
