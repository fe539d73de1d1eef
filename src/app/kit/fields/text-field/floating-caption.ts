import { Animated, mixinFactory } from '@/framework';
import type { AdvancedText } from '../../advanced-text/advanced-text';
import { createMatrix, multiplyInto, scaleXY, transformOrigin, translateXY } from './matrix';

interface Size {
  width: number;
  height: number;
}

/** How the caption looks above the text, compared with how it rests in the line. */
interface AnimationProps {
  minFontSize: number;
  minTop: number;
  minLeft: number;
  fontScale: number;
}

/** A caption that rests in the line of an empty field, and glides up to make room for the text. */
export const FloatingCaption = mixinFactory(
  'FloatingCaption',
  ({ Parent }) =>
    class FloatingCaption extends Parent<{ fieldThumb?: unknown }> {
      /** 1 while the caption rests in the line, 0 when it stands above. */
      declare _captionPosition: InstanceType<typeof Animated.Value>;
      declare _captionListener: string;
      declare _isCaptionMinimized: boolean;
      declare _captionSize?: Size;
      declare _animationProps: AnimationProps;

      override construct() {
        super.construct();
        this._isCaptionMinimized = false;
        this._captionPosition = new Animated.Value(1);
        this._captionListener = this._captionPosition.addListener(this.animatedValueChanged);
      }

      override onPropsUpdated(...args: Parameters<InstanceType<typeof Parent>['onPropsUpdated']>) {
        this.updateAnimationProps();
        super.onPropsUpdated(...args);
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._captionPosition.stopAnimation();
        this._captionPosition.removeListener(this._captionListener);
      }

      updateAnimationProps(): AnimationProps {
        const minFontSize = this.styleProp('CAPTION_MINIMIZED_FONT_SIZE', 12);
        this._animationProps = {
          minFontSize,
          minTop: this.styleProp('MATRIX_CAPTION_TOP_OFFSET', 0),
          minLeft: this.props.fieldThumb ? this.styleProp('THUMB_CONTAINER_SIZE', 0) : 0,
          fontScale: minFontSize / this.styleProp('CAPTION_MAXIMIZED_FONT_SIZE', 16),
        };
        return this._animationProps;
      }

      /** Puts the caption where the field's contents want it. */
      updateCaption(): void {}

      /** Takes the caption's element. Placed before it is seen, it never shows in the wrong place. */
      captureCaption(caption: AdvancedText | null) {
        this.setReference('caption', caption);
        this._captionSize = undefined;
        if (caption) this._placeCaption();
      }

      onCaptionLayout({ nativeEvent }: { nativeEvent: { layout: Size } }) {
        this._captionSize = nativeEvent.layout;
        this._placeCaption();
      }

      _getCaptionElement() {
        return this.getReference<AdvancedText>('caption')?.getNativeRef();
      }

      _placeCaption() {
        this.updateCaption();
        this.animatedValueChanged({ value: this._isCaptionMinimized ? 0 : 1 });
      }

      /** Moves the caption itself: drawing the field anew for each step would be too slow. */
      animatedValueChanged({ value }: { value: number }) {
        const element = this._getCaptionElement();
        // Measuring lays the whole page out, and a caption that has never left its line has no need of it.
        if (!element || (value === 1 && !element.style.transform)) return;
        this._captionSize ??= { width: element.offsetWidth, height: element.offsetHeight };
        const size = this._captionSize;
        const { minLeft, minTop, fontScale } = this._animationProps;
        const shift = (value - 1) / fontScale;
        const matrix = createMatrix();
        multiplyInto(matrix, matrix, scaleXY(fontScale + (1 - fontScale) * value));
        multiplyInto(matrix, matrix, translateXY(minLeft * shift, minTop * shift));
        // Elements turn about their centre; the caption has to keep its left edge.
        transformOrigin(matrix, { x: -size.width / 2, y: -size.height / 2, z: 0 });
        element.style.transform = `matrix3d(${matrix.join()})`;
      }

      maximizeCaption(milliseconds?: number) {
        this._moveCaption(false, milliseconds);
      }

      minimizeCaption(milliseconds?: number) {
        this._moveCaption(true, milliseconds);
      }

      _moveCaption(isMinimized: boolean, milliseconds = this.styleProp('DEFAULT_ANIMATION_DURATION', 300)) {
        if (this._isCaptionMinimized === isMinimized || !this._getCaptionElement()) return;
        this._isCaptionMinimized = isMinimized;
        const toValue = isMinimized ? 0 : 1;
        const duration = this.getAnimationDuration(milliseconds);
        if (duration <= 1) {
          this._captionPosition.setValue(toValue);
          return;
        }
        const easing = this.styleProp<(value: number) => number>('DEFAULT_ANIMATION_EASING');
        Animated.timing(this._captionPosition, { toValue, duration, easing, useNativeDriver: false }).start();
      }
    },
);
