/*
 * Draws a rating as a row of icon buttons and stores the number of the pressed one as the field's
 * value. The stars hold no state: each render compares their numbers with the value to choose the
 * icon and the pressed mark, and a press sends the number back through `value`.
 */
import type { ReactNode } from 'react';
import { componentFactory, View } from '@/framework';
import { toNumber } from '@/utils';
import { IconButton } from '../../icon-button/icon-button';
import { Field } from '../field/field';
import { ratingFieldStyles } from './rating-field-styles';

export interface RatingFieldProps {
  /**
   * Five when left out. It is also the total that the label of a star mentions.
   */
  maxRate?: number;
  /** Of a star. */
  size?: number;
}

/** A row of stars; the value is the number of the one that was pressed. */
export const RatingField = componentFactory(
  'RatingField',
  ({ Parent }) =>
    class RatingField extends Parent<RatingFieldProps> {
      static override styleSheet = ratingFieldStyles;

      override canReceiveFocus() {
        return false;
      }

      /**
       * With a value of 3 out of 5, stars 1 to 3 are filled and 4 and 5 are outlines, while star 3
       * alone is marked as pressed.
       */
      generateSequence(): ReactNode {
        const { maxRate = 5, size = 30, style, viewOnly } = this.props;
        // Stars count from 1, so a rating of 0 leaves them all as outlines with none pressed.
        const rating = toNumber(this.state.value, 0);
        // Passed as both the active and the inactive colour below, so that the icon's shape alone
        // tells the rating.
        const color = this.styleProp<string>(viewOnly ? 'FAVORITE_STAR_COLOR' : 'ALT2_COLOR');
        return Array.from({ length: maxRate }, (_, index) => index + 1).map((stars) => (
          <IconButton
            key={stars}
            eventID="rating"
            testID={`rating${stars}`}
            accessibilityLabel={this.langTerm('stars_out_of', { stars, most: maxRate })}
            pressed={stars === rating}
            icon={stars <= rating ? 'fas-fa-star' : 'fal-fa-star'}
            activeColor={color}
            inactiveColor={color}
            size={size}
            style={style}
            disabled={viewOnly || this.isFlagDisabled()}
            onPress={({ event }) => this.value(stars, { userInitiated: true, event })}
          />
        ));
      }

      /**
       * The group carries the field's label and error, since a star's own label speaks just of its
       * number.
       */
      override render(): ReactNode {
        return super.render(
          <View
            role="group"
            aria-label={this.getLabel()}
            {...this.getErrorProps()}
            style={this.getInputWrapperStyles('stars')}
            testID={this.props.testID}
          >
            {this.generateSequence()}
          </View>,
        );
      }
    },
  { parent: Field },
);
export type RatingField = InstanceType<typeof RatingField>;
