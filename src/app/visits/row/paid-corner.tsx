/*
 * Draws a triangle with a dollar sign over the top left corner of the element it is placed in, by
 * clipping a coloured square that is positioned absolutely.
 */
import type { ReactNode } from 'react';
import { ContainerView, Icon } from '@/app/kit';
import { componentFactory, rarezeStyleFactory } from '@/framework';

/**
 * Width and height must be equal for an even corner: the slanted edge runs from 50 across to 50
 * down.
 */
const SIZE = 50;

const paidCornerStyles = rarezeStyleFactory((theme) => ({
  triangleTag: {
    position: 'absolute',
    top: 0,
    left: 0,
    width: SIZE,
    height: SIZE,
    paddingTop: 7,
    paddingLeft: 7,
    alignItems: 'flex-start',
    backgroundColor: theme.SUCCESS_COLOR,
    clipPath: 'polygon(0 0, 100% 0, 0 100%)',
  },
  paidIcon: { color: theme.SUCCESS_TEXT_COLOR, fontSize: theme.FONT_SIZE_XXLARGE },
}));

/** Marks the corner of a paid visit's row. */
export const PaidCorner = componentFactory(
  'PaidCorner',
  ({ Parent }) =>
    class PaidCorner extends Parent {
      static override styleSheet = paidCornerStyles;

      override render(): ReactNode {
        // The label gives the icon a meaning for screen readers.
        return (
          <ContainerView style={this.style('triangleTag')} role="img" aria-label={this.langTerm('paid')}>
            <Icon icon="fal-fa-dollar-sign" style={this.style('paidIcon')} />
          </ContainerView>
        );
      }
    },
);
