/*
 * Draws a list of features as captioned icon buttons and leaves both the list and the effect of a
 * press to whoever renders it. The panel keeps no state of its own: a press goes straight to the
 * handler in its entry.
 */
import type { ReactNode } from 'react';
import { IconButton } from '@/app/kit';
import { componentFactory, type Handler, View } from '@/framework';
import { visitMorePanelStyles } from './visit-more-panel-styles';

export interface PanelEntry {
  /**
   * Doubles as the React key of the button, so two entries of one panel must not share an icon.
   */
  icon: string;
  tooltip: string;
  /**
   * Called without arguments: the panel's wrapper drops the press event.
   */
  onPress: Handler;
}

/** The features that a clinician can open during a call. Each shows its name, since a phone has no tooltips. */
export const VisitMorePanel = componentFactory(
  'VisitMorePanel',
  ({ Parent }) =>
    class VisitMorePanel extends Parent<{ panelEntries: readonly PanelEntry[] }> {
      static override styleSheet = visitMorePanelStyles;

      override render(): ReactNode {
        return (
          <View style={this.style('container')}>
            {this.props.panelEntries.map(({ icon, tooltip, onPress }) => (
              <IconButton
                key={icon}
                icon={icon}
                caption={tooltip}
                size={this.styleProp<number>('ICON_SIZE_LARGE')}
                containerStyle={this.style('entry')}
                onPress={() => onPress()}
              />
            ))}
          </View>
        );
      }
    },
);
