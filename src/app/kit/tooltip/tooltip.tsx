/*
 * Puts a caption into a container with the tooltip role and passes that to the render method of
 * Popup, its parent, which does the rest.
 */
import type { ReactNode } from 'react';
import { componentFactory, type StyleInput } from '@/framework';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { Popup, type PopupProps } from '../popup/popup';
import { tooltipStyles } from './tooltip-styles';

export interface TooltipProps extends PopupProps {
  caption?: ReactNode;
  containerStyle?: StyleInput;
  captionStyle?: StyleInput;
}

/** A line about its anchor. Presses go through it. */
export const Tooltip = componentFactory(
  'Tooltip',
  ({ Parent }) =>
    class Tooltip extends Parent<TooltipProps> {
      /**
       * The names given to style() in render, tooltipContainer and tooltipCaption, are entries of
       * this sheet.
       */
      static override styleSheet = tooltipStyles;
      /**
       * Only a default: a pointerEvents that the caller passes takes its place.
       */
      static override defaultProps = { pointerEvents: 'none' };

      override render(): ReactNode {
        const { caption, containerStyle, captionStyle } = this.props;
        // The content travels as an argument of super.render, not as children.
        return super.render(
          <ContainerView
            className={this.getClassName(null, 'container')}
            style={this.style('tooltipContainer', containerStyle)}
            role="tooltip"
          >
            <AdvancedText style={this.style('tooltipCaption', captionStyle)}>{caption}</AdvancedText>
          </ContainerView>,
        );
      }
    },
  { parent: Popup },
);
/**
 * Shares the constant's name, so that Tooltip can also be written as the type of an instance.
 */
export type Tooltip = InstanceType<typeof Tooltip>;
