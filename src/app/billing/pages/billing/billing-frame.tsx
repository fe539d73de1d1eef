/*
 * Holds what the billing pages share: their routes, their column style and a frame that draws the
 * current visit's patient above the content. A page passes its own route settings to
 * billingRoutes, takes BillingFrame as a mixin and calls renderUnderPatient from its render.
 */
import type { ReactNode } from 'react';
import { BasePage } from '@/app/chrome';
import { ContainerView } from '@/app/kit';
import { PatientRow } from '@/app/people';
import {
  mixinFactory,
  type ResolveContext,
  rarezeStyleFactory,
  type StyleSheet,
  type Values,
} from '@/framework';
import type { RouteDeclaration, RouteDeclarations } from '@/navigation';
import type { User } from '@/store';

/** The billing pages stand in every flow that has a visit's summary. */
export function billingRoutes(own: RouteDeclaration): RouteDeclarations {
  // A page's own title replaces the default. Its pageType also wins over "account" in
  // providerHome, as the route is spread after it, but the area is set last and stays fixed for
  // each flow.
  const route: RouteDeclaration = { title: { term: 'billing' }, ...own };
  return {
    // The provider home's own base page doesn't scroll.
    providerHome: { pageType: 'account', ...route, area: 'waitingRoom' },
    visitHistory: { ...route, area: 'visitHistory' },
    visit: { ...route, area: 'visit' },
  };
}

export const billingPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      billingContent: {
        alignSelf: 'stretch',
        desktop: { alignSelf: 'center', width: theme.DEFAULT_SIDE_BAR_WIDTH },
      },
    }),
    baseSheet,
  );

/** A billing page names the patient above whatever it asks. */
export const BillingFrame = mixinFactory(
  'BillingFrame',
  ({ Parent }) =>
    class BillingFrame extends Parent<{}, { patient: User | undefined }> {
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          patient: context.selectors.getCurrentVisitPatient(context.state),
        });
      }

      /**
       * Calls super.render rather than this.render: a page's render override calls this method, so
       * the latter would recurse without end.
       */
      renderUnderPatient(content: ReactNode): ReactNode {
        const { patient } = this.state;
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <ContainerView style={this.style('billingContent')}>
              {patient && <PatientRow patient={patient} hideInsuranceStatus={false} />}
              {content}
            </ContainerView>
          </ContainerView>,
        );
      }
    },
  { parent: BasePage },
);
