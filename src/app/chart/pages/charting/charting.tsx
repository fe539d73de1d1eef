/*
 * Puts the chart of the current visit on a page of its own, below a row for its patient, and
 * registers that page under three routes. The device's back button, the header's and the one below
 * the chart all ask the chart first, through a captured reference, whether it has something of its
 * own to close. Only when it has nothing does the button below the chart leave the page. Signing
 * now or later leaves it directly.
 */
import type { ReactNode } from 'react';
import type { HeaderBarProps } from '@/app/chrome';
import { ContainerView } from '@/app/kit';
import { PatientRow } from '@/app/people';
import { type ResolveContext, rarezeStyleFactory, type StyleSheet, type Values } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import { backButton } from '@/platform';
import { isVisitSigned, type User, type Visit } from '@/store';
import { ChartFragment } from '../../chart-fragment/chart-fragment';

const chartingPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      column: {
        alignSelf: 'stretch',
        justifyContent: 'flex-start',
        desktop: { width: theme.MAIN_COLUMN_NARROW_WIDTH, maxWidth: '100%', marginHorizontal: 'auto' },
      },
      // Evens out the row's own indent, which the fields have only on a phone.
      patient: { desktop: { marginHorizontal: -theme.DEFAULT_PADDING / 2 } },
      backButton: { alignSelf: 'flex-start', marginBottom: theme.DEFAULT_PADDING },
    }),
    baseSheet,
  );

const route: RouteDeclaration = { title: { term: 'charting' } };

pageFactory(
  chartingPageStyles,
  'ChartingPage',
  ({ Parent }) =>
    class ChartingPage extends Parent<{}, { visit: Visit | undefined; patient: User | undefined }> {
      /**
       * Declared for its type only: a real class field could be reset to undefined on
       * construction.
       */
      declare _stopBackButton?: () => void;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const visit = selectors.getCurrentVisit(state);
        return this.own(super.resolveState(context), {
          visit,
          patient: selectors.getVisitPatient(state, visit),
        });
      }

      /**
       * The listener answers true only if no modal is active and the chart has closed something. A
       * modal has to come first, or the chart would change behind it.
       */
      override componentMounted() {
        super.componentMounted();
        this._stopBackButton = backButton.onPress(
          () => !this.getApp()?.isModalActive() && this.navigationBackHandler() === false,
        );
      }

      /**
       * Lets go of the listener, which would otherwise keep calling a page that is gone.
       */
      override componentUnmounting() {
        this._stopBackButton?.();
        super.componentUnmounting();
      }

      /** Answers false to keep the page, when the chart has closed a template or its codes instead. */
      navigationBackHandler(): false | undefined {
        return this.getReference<ChartFragment>('chartFragment')?.onBack();
      }

      onDone(): void {
        void this.navigateBack();
      }

      override renderPageHeaderBar(props?: Partial<HeaderBarProps>) {
        // The given props come last, so a caller can replace onBack.
        return super.renderPageHeaderBar({ onBack: this.navigationBackHandler, ...props });
      }

      override render(): ReactNode {
        const { visit, patient } = this.state;
        // A signed visit is read-only but offers the addendum; both follow from this one value.
        const isSigned = isVisitSigned(visit);
        return super.render(
          <ContainerView layoutContext="main" style={this.style('column')}>
            <ContainerView style={this.style('patient')}>
              {patient && <PatientRow patient={patient} rowSelectable={false} />}
            </ContainerView>
            <ChartFragment
              ref={this.captureReference('chartFragment')}
              viewOnly={isSigned}
              showAddendum={isSigned}
              onSignNow={this.onDone}
              onSignLater={this.onDone}
            />
            {this.renderGoBackButton(false, {
              theme: 'white',
              style: this.style('backButton'),
              // The operator has to be ??: false means that the chart stays open and must not lead
              // on to onDone, as it would with ||.
              onPress: () => this.navigationBackHandler() ?? this.onDone(),
            })}
          </ContainerView>,
        );
      }
    },
  () => ({
    // The provider home's own base page doesn't scroll.
    providerHome: { ...route, area: 'waitingRoom', pageType: 'account' },
    visitHistory: { ...route, area: 'visitHistory' },
    visit: { ...route, area: 'visit' },
  }),
);
