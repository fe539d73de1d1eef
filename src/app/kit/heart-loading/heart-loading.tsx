/*
 * Draws two overlaid hearts that beat against each other above a changing caption. Construction
 * starts both endless animations, and the second one also drives the captions: whenever its value
 * arrives at 1, a new index is picked and put in the state. Unmounting has to stop the loops,
 * which would otherwise go on for a component that is gone.
 */
import { Easing } from 'react-native';
import { Animated, componentFactory, type ResolveContext, type Values } from '@/framework';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { Icon } from '../icon/icon';
import { heartLoadingStyles } from './heart-loading-styles';

// The captions are in English only: no language is known yet while they show.
export const CAPTIONS = [
  'Ready in a heartbeat...',
  'Cross our heart, we’re almost done...',
  'We’ll be done in a heartbeat!',
  'Eat your heart out, we’re almost done!',
  'Our heart is exploding with excitement!',
  'In French it’s called a coeur.',
  'In Spanish it’s called corazon.',
  'In German it’s called herz.',
  'You make our heart flutter!',
  'Let’s do some cardio!',
];

/**
 * Has to stay well below the number of captions. With ten captions and five remembered, at least
 * four are free even if the current one is not among the five.
 */
const REMEMBERED = 5;
/**
 * Milliseconds for each of the two steps of a beat, so a full one, and with it a caption, takes
 * 1.5 seconds.
 */
const BEAT = 750;

const drawIndex = () => Math.floor(Math.random() * CAPTIONS.length);

/** Fills the screen while an update comes in. It needs a theme and icons around it, and nothing else. */
export const HeartLoading = componentFactory(
  'HeartLoading',
  ({ Parent }) =>
    class HeartLoading extends Parent<{}, { captionIndex: number }> {
      static override styleSheet = heartLoadingStyles;

      declare _captionHistory: readonly number[];
      declare _heartStyles: object[];
      declare _beats: { stop(): void }[];

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), this.getState({ captionIndex: drawIndex() }));
      }

      override construct() {
        super.construct();
        this._captionHistory = [];
        // Has to exist before the styles are made, because generateAnimationStyle adds its loop to
        // it.
        this._beats = [];
        // The ranges are opposite: at value 1 the first heart has its full size and the second
        // 0.75 of it.
        this._heartStyles = [
          this.generateAnimationStyle([0.75, 1]),
          this.generateAnimationStyle([1, 0.75], () =>
            this.setState({ captionIndex: this.getNextCaptionIndex(this.state.captionIndex) }),
          ),
        ];
      }

      override componentUnmounting() {
        for (const beat of this._beats) beat.stop();
        super.componentUnmounting();
      }

      /** Picks a caption that has not shown lately, in at most ten random draws. */
      getNextCaptionIndex(current: number): number {
        let index = drawIndex();
        // The tenth draw is taken unchecked, which bounds the loop but lets a repeat through now
        // and then. With five of ten captions barred that needs ten bad draws in a row, about one
        // in a thousand.
        for (let draw = 1; draw < 10; draw++) {
          if (index !== current && !this._captionHistory.includes(index)) break;
          index = drawIndex();
        }
        // The oldest pick drops out: 1, 2, 3, 4, 5 followed by 8 becomes 2, 3, 4, 5, 8.
        this._captionHistory = [...this._captionHistory, index].slice(-REMEMBERED);
        return index;
      }

      /** A beat without end; the callback runs at each full one. */
      generateAnimationStyle(outputRange: [number, number], onBeat?: () => void) {
        const value = new Animated.Value(0);
        // An endless animation that counted as an interaction would hold back work that waits for
        // interactions to end.
        const settings = {
          duration: BEAT,
          easing: Easing.out(Easing.circle),
          isInteraction: false,
          useNativeDriver: false,
        };
        let last = 0;
        if (onBeat)
          value.addListener(({ value: now }) => {
            // A value reported twice in a row is skipped, so one arrival at 1 can't change the
            // caption twice.
            if (now === last) return;
            last = now;
            if (now === 1) onBeat();
          });
        const beat = Animated.loop(
          Animated.sequence([
            Animated.timing(value, { ...settings, toValue: 0 }),
            Animated.timing(value, { ...settings, toValue: 1 }),
          ]),
        );
        beat.start();
        this._beats.push(beat);
        // Halfway, at 0.5, both ranges give 0.875, so the hearts are then the same size.
        const scale = value.interpolate({ inputRange: [0, 1], outputRange });
        return { transform: [{ scaleX: scale }, { scaleY: scale }] };
      }

      renderHeart(name: 'heart1' | 'heart2', animation: object) {
        return (
          <ContainerView enableAnimation style={[this.style('heartContainer'), animation]}>
            <Icon icon="fas-fa-heart" size={180} style={this.style(name)} />
          </ContainerView>
        );
      }

      override render() {
        return (
          <ContainerView style={this.style('container')}>
            <ContainerView style={this.style('hearts')}>
              {this.renderHeart('heart1', this._heartStyles[0]!)}
              {this.renderHeart('heart2', this._heartStyles[1]!)}
            </ContainerView>
            <AdvancedText style={this.style('caption')}>{CAPTIONS[this.state.captionIndex]}</AdvancedText>
          </ContainerView>
        );
      }
    },
);
