/*
 * Draws a horizontal bar with its percentage and a line of status text. A new `progress` shows in
 * two ways: the number and `aria-valuenow` take it from the props at once, while the width follows
 * an animated value that runs towards it. Both start from what `resolveProps` has limited, so
 * neither is aimed outside 0 to 100.
 */
import type { EasingFunction } from 'react-native';
import { Animated, clamp, componentFactory, type StyleInput } from '@/framework';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { progressBarStyles } from './progress-bar-styles';

export interface ProgressBarProps {
  /** Per cent; what lies outside 0 to 100 counts as the nearer of the two. */
  progress?: number;
  /** The style of the row with the bar and the number. */
  containerStyle?: StyleInput;
  style?: StyleInput;
}

export const ProgressBar = componentFactory(
  'ProgressBar',
  ({ Parent }) =>
    class ProgressBar extends Parent<ProgressBarProps> {
      static override styleSheet = progressBarStyles;
      static override defaultProps = { progress: 0 };

      /** The filled part, from 0 to 1. */
      readonly _filled = new Animated.Value(0);

      /**
       * `Number(...) || 0` turns a missing or unreadable value into 0 before the clamp, which
       * would let NaN through. So '40' becomes 40, 'abc' becomes 0 and 130 becomes 100.
       */
      override resolveProps(...args: [Readonly<ProgressBarProps>?, Readonly<ProgressBarProps>?]) {
        const props = super.resolveProps(...args);
        return { ...props, progress: clamp(Number(props.progress) || 0, 0, 100) };
      }

      /**
       * Scales per cent to the range of `_filled`: 40 runs to 0.4, which `render` maps to a width
       * of 40%. The native driver stays off because it can't animate a layout property such as
       * `width`.
       */
      onPropUpdated_progress(progress: number) {
        Animated.timing(this._filled, {
          toValue: progress / 100,
          duration: this.getAnimationDuration(this.styleProp('DEFAULT_ANIMATION_DURATION', 300)),
          easing: this.styleProp<EasingFunction>('DEFAULT_ANIMATION_EASING'),
          useNativeDriver: false,
        }).start();
      }

      /**
       * Ends a running animation before the parent class cleans up, so that it doesn't go on
       * changing a value whose view is gone.
       */
      override componentUnmounting() {
        this._filled.stopAnimation();
        super.componentUnmounting();
      }

      override render() {
        const { progress, containerStyle, style } = this.props;
        // The width is a share of the track, so the bar needs no measuring and follows the track
        // when that is resized.
        const width = this._filled.interpolate({ inputRange: [0, 1], outputRange: ['0%', '100%'] });
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('mainContainer', style)}
            testID="progressBarMainContainer"
          >
            <ContainerView style={this.style('container', containerStyle)} testID="progressBarContainer">
              <ContainerView
                style={this.style('fillerContainer')}
                role="progressbar"
                aria-valuemin={0}
                aria-valuemax={100}
                aria-valuenow={progress}
                testID="progressBarFillerContainer"
              >
                <Animated.View style={[this.style('filler'), { width }]} testID="progressBarFiller" />
              </ContainerView>
              <AdvancedText style={this.style('progressLabel')} testID="progressBarProgressLabel">
                {`${progress}%`}
              </AdvancedText>
            </ContainerView>
            <AdvancedText style={this.style('statusLabel')} testID="progressBarStatusLabel">
              {this.langTerm('processing', '{term} ...')}
            </AdvancedText>
          </ContainerView>
        );
      }
    },
);
export type ProgressBar = InstanceType<typeof ProgressBar>;
