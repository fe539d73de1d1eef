/*
 * Frames MyAccountPanel as a page of its own and, outside the mobile view, puts a header row above
 * it. What the row holds depends on two flags that resolveState derives from the store: whether
 * the current user is a patient and whether there is a family to switch between. Users for whom
 * hasAccountTab holds don't get the page, because the route's willMount sends them to
 * WaitingRoomPage instead.
 */
import type { ReactNode } from 'react';
import { PatientAccountTitleButton, RequestVisitButton } from '@/app/chrome';
import { ContainerView, PageHeader } from '@/app/kit';
import { type ResolveContext, rarezeStyleFactory, type StyleSheet, type Values } from '@/framework';
import { pageFactory } from '@/navigation';
import { isPatientUser } from '@/store';
import { hasAccountTab, MyAccountPanel } from '../../my-account-panel/my-account-panel';

/**
 * Distances scale with the theme: a default padding of 16 gives side margins of 12, a bottom
 * padding of 8 and a bottom margin of 16. The row has its own space below, so the page header
 * inside it adds none.
 */
const myAccountPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      headerRow: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        marginHorizontal: theme.DEFAULT_PADDING * 0.75,
        paddingBottom: theme.DEFAULT_PADDING * 0.5,
        marginBottom: theme.DEFAULT_PADDING,
        borderBottomWidth: 1,
        borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
      },
      pageHeader: { paddingBottom: 0 },
    }),
    baseSheet,
  );

/** A patient's account. */
pageFactory(
  myAccountPageStyles,
  'MyAccountPage',
  ({ Parent }) =>
    class MyAccountPage extends Parent<
      { areaSubMode?: unknown },
      { isPatient: boolean; hasFamily: boolean }
    > {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // The two flags look at different people. isPatient goes by the current user, hasFamily by
        // the master user's dependants, so the family also counts while the current user is
        // someone other than the master user.
        return this.own(super.resolveState(context), {
          isPatient: isPatientUser(selectors.getCurrentUser(state)),
          hasFamily:
            Boolean(selectors.getPracticePreferenceValue(state, 'family_accounts')) &&
            selectors.getDependents(state, selectors.getMasterUser(state)).length > 0,
        });
      }

      onRequestVisit(): Promise<unknown> {
        return this.navigateTo({ flow: 'requestVisit', reset: true });
      }

      override render(): ReactNode {
        // A patient with a family gets the account title button, and a patient without one the
        // plain header; both get the button to request a visit. A user who isn't a patient sees
        // only the plain header.
        const { isPatient, hasFamily } = this.state;
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            {!this.isMobileView && (
              <ContainerView style={this.style('headerRow')}>
                {isPatient && hasFamily ? (
                  <PatientAccountTitleButton />
                ) : (
                  <PageHeader {...this.getPageHeaderProps()} />
                )}
                {isPatient && <RequestVisitButton onPress={this.onRequestVisit} />}
              </ContainerView>
            )}
            <MyAccountPanel areaSubMode={this.props.areaSubMode} />
          </ContainerView>,
        );
      }
    },
  () => ({
    account: {
      area: 'account',
      title: { term: 'my_account' },
      willMount({ app, state, selectors }) {
        // Returning undefined lets the page mount. The view matters as well as the user, so the
        // same person may be redirected in one view and not in the other.
        if (!hasAccountTab(selectors.getCurrentUser(state), app?.isMobileView)) return undefined;
        const urlParams = { areaMode: 'my-account', areaSubMode: null };
        return { flow: 'providerHome', page: 'WaitingRoomPage', urlParams };
      },
    },
  }),
);
