/*
 * Puts the editor of personal views into a scrolling bottom modal with a button in its title bar
 * and none at its foot. It keeps no state of its own: the area and the change handler go straight
 * to the editor.
 */
import type { ReactNode } from 'react';
import { BottomModal, CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { componentFactory, rarezeStyleFactory } from '@/framework';
import type { PersonalViewsProps } from '../view-filter/personal-views';
import { ViewFilter } from '../view-filter/view-filter';

const viewFilterModalStyles = rarezeStyleFactory((theme) => {
  // Names the single sides too, because a padding set for one side takes precedence over
  // `paddingVertical`.
  const flush = { paddingVertical: 0, paddingHorizontal: 0, paddingTop: 0, paddingBottom: 0 };
  return {
    titleBar: { borderBottomWidth: 1, borderColor: theme.GREY01_COLOR },
    contentContainer: { ...flush, mobile: flush },
    formContainer: flush,
    contentScrollContainer: { ...flush, alignItems: 'stretch' },
  };
});

/** The editor of personal views, at the bottom of a phone. */
export const ViewFilterModal = componentFactory(
  'ViewFilterModal',
  ({ Parent }) =>
    class ViewFilterModal extends Parent<PersonalViewsProps> {
      static override styleSheet = viewFilterModalStyles;
      static override defaultProps: object = { title: { term: 'filters' }, allowScrolling: true };

      override getTitleAltButton() {
        return {
          caption: this.langTerm('done'),
          // Reports a confirmed close without any data, as the editor has its own way of reporting
          // changes through `onChange`.
          onPress: () => this.resolve('onClose', CLOSE_RESULT.confirmed),
        };
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return [];
      }

      override getContent(): ReactNode {
        return <ViewFilter area={this.props.area} onChange={this.props.onChange} />;
      }
    },
  { parent: BottomModal },
);
