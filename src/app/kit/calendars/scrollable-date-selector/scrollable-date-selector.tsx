import moment, { type Moment, type MomentInput } from 'moment';
import type { ReactNode } from 'react';
import { componentFactory, type Handler, type ResolveContext, Text, type Values, View } from '@/framework';
import { IconButton } from '../../icon-button/icon-button';
import { scrollableDateSelectorStyles } from './scrollable-date-selector-styles';

export interface ScrollableDateSelectorProps {
  /** A day in the past shows today. */
  date?: Moment | number | string | null;
  /** `animated` is true for a change by the buttons. */
  onChange?: Handler<[date: Moment, animated: boolean]>;
}

interface ScrollableDateSelectorState {
  /** Days from today to the chosen one. */
  currentDateIndex: number;
  /** Of the strip. */
  width: number;
}

const MIN_BUBBLE_SIZE_RATIO = 0.5;
/** From one bubble's middle to the next, by the size of the largest. */
const SPACING_RATIO = 1.2;
/** Milliseconds that the strip slides, as its style sheet has it. */
const SLIDE_TIME = 250;
/** Days drawn on each side of the chosen one: those beyond the edge are ready to slide in. */
const DAYS_AROUND = 3;

/** Picks a day from today on, on a strip of bubbles that slides the chosen one into its middle. */
export const ScrollableDateSelector = componentFactory(
  'ScrollableDateSelector',
  ({ Parent }) =>
    class ScrollableDateSelector extends Parent<ScrollableDateSelectorProps, ScrollableDateSelectorState> {
      static override styleSheet = scrollableDateSelectorStyles;

      override resolveState(context: ResolveContext<ScrollableDateSelectorProps>): Values {
        return this.own(super.resolveState(context), this.getState({ currentDateIndex: 0, width: 0 }));
      }

      onPropUpdated_date(date: MomentInput, previous: MomentInput) {
        if (date && date.valueOf() !== previous?.valueOf()) this.setDate(date);
      }

      getOffsetIndexFromDate(date: MomentInput): number {
        return Math.max(0, moment(date).local().startOf('day').diff(moment().startOf('day'), 'days'));
      }

      getDateFromOffsetIndex(index: number): Moment {
        return moment().startOf('day').add(index, 'days');
      }

      getMaxBubbleSize(): number {
        return Math.max(0, this.state.width - 40) / 3;
      }

      _report(index: number, animated: boolean): void {
        this.callProvidedCallback('onChange', [this.getDateFromOffsetIndex(index), animated]);
      }

      setDate(date: MomentInput): void {
        const index = this.getOffsetIndexFromDate(date);
        if (index === this.state.currentDateIndex) return;
        this.setState({ currentDateIndex: index });
        // The owner is being drawn just now, and can't take a change yet.
        this.delay(() => this._report(index, false));
      }

      _step(days: number): void {
        const index = this.state.currentDateIndex + days;
        if (index < 0) {
          this._report(0, true);
          return;
        }
        this.setState({ currentDateIndex: index });
        this.delay(() => this._report(index, true), SLIDE_TIME);
      }

      onLeftPress(): void {
        this._step(-1);
      }

      onRightPress(): void {
        this._step(1);
      }

      onLayoutUpdate({ nativeEvent }: { nativeEvent: { layout: { width: number } } }): void {
        this.setState({ width: nativeEvent.layout.width });
      }

      /** `distance` counts days from the chosen one. */
      _renderBubble(distance: number): ReactNode {
        const { currentDateIndex, width } = this.state;
        const index = currentDateIndex + distance;
        const day = this.getDateFromOffsetIndex(index);
        const size = this.getMaxBubbleSize();
        const translateX = distance * size * SPACING_RATIO;
        const nearness = Math.max(0, 1 - Math.abs(translateX) / (width / 2));
        const scale = MIN_BUBBLE_SIZE_RATIO + (1 - MIN_BUBBLE_SIZE_RATIO) * nearness;
        const isChosen = distance === 0;
        const caption = this.style('caption', isChosen && 'captionChosen');
        return (
          <View
            key={index}
            aria-hidden={!isChosen}
            testID={isChosen ? 'chosenDay' : undefined}
            style={[
              this.style('bubble', isChosen && 'bubbleChosen'),
              { width: size, height: size, transform: [{ translateX }, { scale }] },
            ]}
          >
            <Text style={caption}>{index === 0 ? this.langTerm('today') : day.format('ddd')}</Text>
            <Text style={caption}>{day.format('MMM DD')}</Text>
          </View>
        );
      }

      renderBubbles(): ReactNode {
        return Array.from({ length: DAYS_AROUND * 2 + 1 }, (_, slot) =>
          this._renderBubble(slot - DAYS_AROUND),
        );
      }

      override render(): ReactNode {
        const button = { size: this.styleProp<number>('BUTTON_ICON_SIZE'), style: this.style('stepButton') };
        return (
          <View style={this.style('container')} testID={this.props.testID}>
            <IconButton
              {...button}
              icon="fal-fa-chevron-left"
              eventID="previousDay"
              accessibilityLabel={this.langTerm('previous_day')}
              onPress={this.onLeftPress}
            />
            <View
              aria-live="polite"
              style={[this.style('strip'), { height: this.getMaxBubbleSize() }]}
              onLayout={this.onLayoutUpdate}
            >
              {this.state.width > 0 && this.renderBubbles()}
            </View>
            <IconButton
              {...button}
              icon="fal-fa-chevron-right"
              eventID="nextDay"
              accessibilityLabel={this.langTerm('next_day')}
              onPress={this.onRightPress}
            />
          </View>
        );
      }
    },
);
