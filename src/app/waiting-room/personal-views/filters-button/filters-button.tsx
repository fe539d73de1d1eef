/*
 * Draws a link button captioned with the number of filters, and opens the editor of personal views
 * from it. On a mobile view a press pushes a modal; elsewhere it toggles a popup that is anchored
 * to the button and lasts as long as `filtersVisible` is set. The editor gets the same area and
 * the same change handler on both ways.
 */
import type { ReactNode } from 'react';
import { Button, ContainerView, Popup } from '@/app/kit';
import { type AnchorPosition, componentFactory, type Handler, rarezeStyleFactory } from '@/framework';
import { ViewFilterModal } from '../modals/view-filter-modal';
import { ViewFilter } from '../view-filter/view-filter';
import { type ViewReport, withCount } from '../view-selection';

interface FiltersButtonProps {
  area: string;
  filtersCount?: number;
  onFiltersChanged?: Handler<ViewReport>;
}

/**
 * Kept outside the component, so the popup gets the same object at each render.
 */
const BELOW: AnchorPosition = { bottom: 'top+4px', right: 'right' };

const filtersButtonStyles = rarezeStyleFactory((theme) => ({
  button: {
    minWidth: 0,
    height: theme.DEFAULT_FIELD_HEIGHT,
    paddingHorizontal: 8,
    backgroundColor: 'transparent',
  },
  caption: { color: theme.MAIN_COLOR, fontSize: 16 },
  editor: { maxHeight: theme.SCREEN_HEIGHT * 0.9, overflowY: 'auto' },
}));

/** Opens the editor of personal views: below itself on wide views, at the bottom of a phone. */
export const FiltersButton = componentFactory(
  'FiltersButton',
  ({ Parent }) =>
    class FiltersButton extends Parent<FiltersButtonProps, { filtersVisible?: boolean }> {
      static override styleSheet = filtersButtonStyles;

      /**
       * The first press finds `filtersVisible` undefined and sets it to true, and a second one
       * closes the popup again. The mobile branch leaves that state alone, so a popup isn't opened
       * along with the modal.
       */
      onPress(): void {
        const { area, onFiltersChanged } = this.props;
        if (this.isMobileView) this.pushModal(<ViewFilterModal area={area} onChange={onFiltersChanged} />);
        else this.setState({ filtersVisible: !this.state.filtersVisible });
      }

      /**
       * Sets false instead of toggling, so a leave that is reported after a press has already
       * closed the popup can't open it again.
       */
      onPopupLeaving(): void {
        this.setState({ filtersVisible: false });
      }

      /**
       * The editor exists only while the popup is visible, so each opening mounts a new one.
       */
      override render(): ReactNode {
        const { area, filtersCount, onFiltersChanged } = this.props;
        return (
          <ContainerView>
            <Button
              type="link"
              leftIcon="fas-fa-sliders-h"
              caption={withCount(this.langTerm('filters'), filtersCount)}
              captionStyle={this.style('caption')}
              iconStyle={this.style('caption')}
              internalContainerStyle={this.style('button')}
              testID="filtersButton"
              onPress={this.onPress}
            />
            {this.state.filtersVisible && (
              <Popup
                anchor={this}
                anchorPosition={BELOW}
                hasArrow={false}
                popupGroup="PopupMenu"
                internalContainerStyle={this.style('editor')}
                onLeaving={this.onPopupLeaving}
              >
                <ViewFilter area={area} onChange={onFiltersChanged} />
              </Popup>
            )}
          </ContainerView>
        );
      }
    },
);
