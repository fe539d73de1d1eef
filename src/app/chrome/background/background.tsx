/*
 * Draws two layers in a container that takes no pointer events, so presses reach what lies
 * beneath. The props add styles to the container and to each layer separately.
 */
import { ContainerView } from '@/app/kit';
import { componentFactory, type StyleInput } from '@/framework';
import { backgroundStyles } from './background-styles';

export interface BackgroundProps {
  style?: StyleInput;
  imageStyle?: StyleInput;
  gradientStyle?: StyleInput;
}

/** The picture and the shade behind the header of wide views; a phone shows neither. */
export const Background = componentFactory(
  'Background',
  ({ Parent }) =>
    class Background extends Parent<BackgroundProps> {
      static override styleSheet = backgroundStyles;

      override render() {
        const { style, imageStyle, gradientStyle } = this.props;
        // Both layers repeat the `container` style, which places them absolutely at the same
        // corner and size. The gradient comes second and therefore lies over the picture, so their
        // order matters.
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('container', style)}
            pointerEvents="none"
          >
            <ContainerView style={this.style('container', 'image', imageStyle)} />
            <ContainerView style={this.style('container', 'gradient', gradientStyle)} />
          </ContainerView>
        );
      }
    },
);
export type Background = InstanceType<typeof Background>;
