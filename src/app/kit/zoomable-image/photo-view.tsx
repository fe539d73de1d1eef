import { type MouseEvent, type PointerEvent, useRef, useState, type WheelEvent } from 'react';
import { Image, type StyleValue, View } from '@/framework';
import { moveZoom, type Point, readGrip, WHOLE } from './zoom';

interface PhotoViewProps {
  uri: string;
  label?: string;
  maximumZoomScale: number;
  style?: StyleValue;
}

const DOUBLE_PRESS_SCALE = 2.5;
/** The turn of a wheel, in pixels, that doubles the size. */
const WHEEL_PER_DOUBLING = 300;

/** A whole picture that two fingers, a wheel or a double press enlarge, and a drag moves. */
export function PhotoView({ uri, label, maximumZoomScale: maxScale, style }: PhotoViewProps) {
  const [zoom, setZoom] = useState(WHOLE);
  const fingers = useRef(new Map<number, Point>()).current;

  const locate = ({ currentTarget, clientX, clientY }: MouseEvent) => {
    const { left, top, width, height } = currentTarget.getBoundingClientRect();
    const point = { x: clientX - left - width / 2, y: clientY - top - height / 2 };
    return { point, limits: { width, height, maxScale } };
  };
  const zoomAt = (event: MouseEvent, factor: number) => {
    const { point, limits } = locate(event);
    setZoom((before) => moveZoom(before, point, point, factor, limits));
  };
  const grip = () => readGrip([...fingers.values()] as [Point, ...Point[]]);
  const release = ({ pointerId }: PointerEvent) => fingers.delete(pointerId);

  const handlers = {
    onPointerDown(event: PointerEvent) {
      event.currentTarget.setPointerCapture(event.pointerId);
      fingers.set(event.pointerId, locate(event).point);
    },
    onPointerMove(event: PointerEvent) {
      if (!fingers.has(event.pointerId)) return;
      const { point, limits } = locate(event);
      const from = grip();
      fingers.set(event.pointerId, point);
      const to = grip();
      setZoom((before) => moveZoom(before, from.middle, to.middle, to.spread / from.spread, limits));
    },
    onPointerUp: release,
    onPointerCancel: release,
    onWheel: (event: WheelEvent) => zoomAt(event, 2 ** (-event.deltaY / WHEEL_PER_DOUBLING)),
    onClick(event: MouseEvent) {
      if (event.detail === 2) zoomAt(event, zoom.scale > 1 ? 0 : DOUBLE_PRESS_SCALE);
    },
  };

  const transform = [{ translateX: zoom.x }, { translateY: zoom.y }, { scale: zoom.scale }];
  return (
    <View {...(handlers as object)} style={[FRAME, style]} testID="photoView">
      <Image source={{ uri }} resizeMode="contain" aria-label={label} style={{ flex: 1, transform }} />
    </View>
  );
}

const FRAME: StyleValue = { overflow: 'hidden', touchAction: 'none', userSelect: 'none' };
