/*
 * Registers the account's settings page, which is a frame around SettingsPanel. On mounting, a
 * user with a valid profile is passed to switchToNuv with the matching account path; others use
 * the panel here.
 */
import type { ReactNode } from 'react';
import { sideMenuItem } from '@/app/chrome';
import { ContainerView } from '@/app/kit';
import { pageFactory } from '@/navigation';
import { accountPath } from '../../hand-over';
import { SettingsPanel } from '../../settings-panel/settings-panel';
import { columnPageStyles } from '../page-styles';

pageFactory(
  columnPageStyles,
  'SettingsPage',
  ({ Parent }) =>
    class SettingsPage extends Parent {
      override componentMounting() {
        super.componentMounting();
        // The user is read straight from the store, since this page adds no user to its state.
        // With no user the switch is skipped.
        const user = this.getStore(({ state, selectors }) => selectors.getCurrentUser(state));
        if (user?.profile_valid) this.switchToNuv(accountPath(user, 'settings'), undefined, 'SettingsPage');
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <SettingsPanel />
          </ContainerView>,
        );
      }
    },
  () => ({
    account: {
      area: 'account',
      title: { term: 'settings' },
      sideMenuItem: sideMenuItem(({ isPatient }) => ({ order: isPatient ? 80 : 70, icon: 'fal-fa-cog' })),
    },
  }),
);
