/*
 * Renders a caption row above the given children and, when there is an edit handler, adds a pen
 * button and an edit link to that row. `render` builds the frame and takes the edit area from
 * `renderEditArea`. The component keeps no state of its own.
 */
import type { ReactNode } from 'react';
import { componentFactory, type Handler, type StyleValue } from '@/framework';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { IconButton } from '../icon-button/icon-button';
import { Link } from '../link/link';
import { detailsInfoSectionStyles } from './details-info-section-styles';

export interface DetailsInfoSectionProps {
  caption?: string;
  /** Giving this handler makes the section editable. */
  onEdit?: Handler<[press?: unknown]>;
  style?: StyleValue;
  captionStyle?: StyleValue;
  contentStyle?: StyleValue;
  children?: ReactNode;
}

/** A titled part of what is known about a patient, a provider, a pharmacy … */
export const DetailsInfoSection = componentFactory(
  'DetailsInfoSection',
  ({ Parent }) =>
    class DetailsInfoSection extends Parent<DetailsInfoSectionProps> {
      static override styleSheet = detailsInfoSectionStyles;

      renderEditArea(): ReactNode {
        // `testID` goes to the edit controls, not to the section's container: with `address`, the
        // button gets `address` and the link `addressLink`. Without one, the link's stays
        // undefined instead of becoming a text that starts with "undefined".
        const { onEdit, testID } = this.props;
        // Anything but a function, such as a missing handler, leaves the section read-only, and
        // the caption has the row to itself.
        if (typeof onEdit !== 'function') return null;
        return (
          <ContainerView style={this.style('editArea')}>
            <IconButton
              icon="fal-fa-pen"
              accessibilityLabel={this.langTerm('edit')}
              eventID="edit"
              testID={testID}
              size={this.styleProp('ICON_SIZE_XSMALL')}
              iconStyle={this.style('editIcon')}
              onPress={onEdit}
            />
            <Link
              key="edit"
              eventID="edit"
              testID={testID && `${testID}Link`}
              caption={this.langTerm('edit')}
              textStyle={this.style('editLinkText')}
              onPress={onEdit}
            />
          </ContainerView>
        );
      }

      /**
       * The caption carries a fixed `testID`, so a page with several sections has several elements
       * of that identifier.
       */
      override render(children?: ReactNode) {
        const { caption, style, captionStyle, contentStyle } = this.props;
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('container', style)}>
            <ContainerView style={this.style('titleRow')}>
              <AdvancedText style={this.style('caption', captionStyle)} testID="sectionHeader">
                {caption}
              </AdvancedText>
              {this.renderEditArea()}
            </ContainerView>
            <ContainerView style={this.style('content', contentStyle)}>{children}</ContainerView>
          </ContainerView>
        );
      }
    },
);
export type DetailsInfoSection = InstanceType<typeof DetailsInfoSection>;
