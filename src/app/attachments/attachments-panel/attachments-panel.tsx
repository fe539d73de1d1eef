import type { ReactNode } from 'react';
import { PanelBase, panelBaseStyles } from '@/app/kit';
import { componentFactory, rarezeStyleFactory, View } from '@/framework';
import { AttachmentsFragment } from '../attachments-fragment/attachments-fragment';

const attachmentsPanelStyles = rarezeStyleFactory(
  (theme) => ({ wrapper: { paddingVertical: theme.DEFAULT_PADDING } }),
  panelBaseStyles,
);

/** The current visit's files in the side bar. */
export const AttachmentsPanel = componentFactory(
  'AttachmentsPanel',
  ({ Parent }) =>
    class AttachmentsPanel extends Parent {
      static override styleSheet = attachmentsPanelStyles;

      override render(): ReactNode {
        return super.render(
          <View style={this.style('wrapper')}>
            {/* A file on its way for one patient is none of the next one's. */}
            <AttachmentsFragment key={this.state.visit?.id} />
          </View>,
        );
      }
    },
  { parent: PanelBase },
);
