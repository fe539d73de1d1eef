/*
 * Renders a header band with one or two captions above the children. Both caption props go through
 * getCaption together with the section's style and the owner's, and the header then decides what
 * stands at its right end. While waiting is set, the spinner takes that place even if there is a
 * second caption; with neither, the place is not drawn at all.
 */
import type { ReactNode } from 'react';
import { componentFactory, type StyleValue } from '@/framework';
import { noe } from '@/utils';
import { type Caption, getCaption } from '../caption/caption';
import { ContainerView } from '../container-view/container-view';
import { LoadingSpinner } from '../loading-spinner/loading-spinner';
import { genericSectionStyles } from './generic-section-styles';

export interface GenericSectionProps {
  caption: Caption;
  /** A second caption, at the right end of the header. */
  altCaption?: Caption;
  /** A spinner there instead. */
  waiting?: boolean;
  /**
   * Goes to the outermost container, after its own style; the style props below do the same for
   * the inner parts.
   */
  wrapperStyle?: StyleValue;
  headerStyle?: StyleValue;
  captionTextStyle?: StyleValue;
  /**
   * Applies around the spinner as well.
   */
  altCaptionContainerStyle?: StyleValue;
  altCaptionStyle?: StyleValue;
  childWrapperStyle?: StyleValue;
  children?: ReactNode;
}

/** A part of a page under a band with its title. */
export const GenericSection = componentFactory(
  'GenericSection',
  ({ Parent }) =>
    class GenericSection extends Parent<GenericSectionProps> {
      static override styleSheet = genericSectionStyles;

      override render(children?: ReactNode) {
        const { props } = this;
        // getCaption is handed the section as its `this`, which a plain call would not do.
        const caption = getCaption.call(this, {
          caption: props.caption,
          style: this.style('captionText', props.captionTextStyle),
        });
        // Made even while waiting, though the spinner is then drawn in its place.
        const altCaption = getCaption.call(this, {
          caption: props.altCaption,
          style: this.style('altCaptionText', props.altCaptionStyle),
        });
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('container', props.wrapperStyle)}
            testID={props.testID}
          >
            <ContainerView style={this.style('header', props.headerStyle)}>
              {caption}
              {(props.waiting || !noe(altCaption)) && (
                <ContainerView style={this.style('altCaptionContainer', props.altCaptionContainerStyle)}>
                  {props.waiting ? <LoadingSpinner size="small" /> : altCaption}
                </ContainerView>
              )}
            </ContainerView>
            <ContainerView style={this.style('childWrapper', props.childWrapperStyle)}>
              {children}
            </ContainerView>
          </ContainerView>
        );
      }
    },
);
export type GenericSection = InstanceType<typeof GenericSection>;
