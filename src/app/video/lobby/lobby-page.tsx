/*
 * Registers a lobby page under a given name and routes, with the lobby filling the main column.
 * Both pages share one class and one sheet, and differ in whether the lobby requires permission.
 */
import type { ReactNode } from 'react';
import { basePageStyles } from '@/app/chrome';
import { ContainerView } from '@/app/kit';
import { rarezeStyleFactory, type StyleSheet } from '@/framework';
import { pageFactory, type RouteDeclarations } from '@/navigation';
import { VideoLobby } from './video-lobby';

/**
 * The outer spread would lose the base's mainColumn as soon as that key is set again, so its
 * styles are spread once more before alignItems is changed.
 */
const lobbyPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (_theme, base) => ({
      ...base.FULL_PAGE_NO_SCROLLING,
      mainColumn: { ...base.FULL_PAGE_NO_SCROLLING.mainColumn, alignItems: 'stretch' },
      mainContextRoot: { flexShrink: 1 },
      lobby: { flex: 1 },
    }),
    [basePageStyles, baseSheet],
  );

/** Enters a page that is all lobby, without a header bar. */
export function lobbyPage(
  name: 'VideoLobbyPage' | 'VideoAttendeeLobbyPage',
  routes: RouteDeclarations,
): void {
  // The name is also read in render: VideoAttendeeLobbyPage passes requiresPermission as true,
  // VideoLobbyPage as false.
  pageFactory(
    lobbyPageStyles,
    name,
    ({ Parent }) =>
      class LobbyPage extends Parent {
        static override defaultProps = { disableSceneScrolling: true };

        override renderPageHeaderBar() {
          return null;
        }

        override render(): ReactNode {
          return super.render(
            <ContainerView layoutContext="main" style={this.style('lobby')}>
              <VideoLobby requiresPermission={name === 'VideoAttendeeLobbyPage'} />
            </ContainerView>,
          );
        }
      },
    () => routes,
  );
}
