/*
 * Lets a patient enter a payment card, and routes them there from the account, from the visit
 * request flows and from preAuth. Before the page opens in a request, priceVisitFirst may ask for
 * the visit's price and send a free visit straight to its confirmation. After that the flow
 * decides what the panel may do: only the visit flows and preAuth get a save handler, and the back
 * button depends on there being a page to return to.
 */
import type { ReactNode } from 'react';
import { type BasePage, sideMenuItem } from '@/app/chrome';
import { ContainerView, PageHeader } from '@/app/kit';
import { rarezeStyleFactory, type StyleSheet } from '@/framework';
import { langTerm } from '@/language';
import { pageFactory, type RouteDeclaration, type RouteHookArguments, type RouteTarget } from '@/navigation';
import { toNumber } from '@/utils';
import { CreditCardPanel } from '../../cards/credit-card-panel/credit-card-panel';
import { loadVisitPrice } from '../../insurance/visit-price';

const creditCardPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageStyle: { justifyContent: 'flex-start', mobile: { paddingTop: theme.DEFAULT_PADDING * 0.5 } },
    }),
    baseSheet,
  );

/** A visit whose insurance has not been priced yet may turn out to be free, and then needs no card. */
async function priceVisitFirst({
  app,
  store,
  state,
  selectors,
}: RouteHookArguments): Promise<RouteTarget | undefined> {
  // Only a price flow that is still "pending" is worth a request. In any other state undefined is
  // returned, and the patient isn't redirected.
  const visit = selectors.getCurrentVisit(state);
  if (!app || !visit || selectors.getVisitPriceFlow(state, visit) !== 'pending') return undefined;
  // A preference other than "as-required" doesn't depend on the price, so the lookup is left out.
  if (selectors.getVisitTypePreference(state, 'billing_require_credit_card', 'as-required') !== 'as-required')
    return undefined;
  const pricing = await loadVisitPrice(app, store, {
    visit,
    visitTypeID: visit.visit_type_id ?? selectors.getCurrentVisitTypeID(state),
    patientID: selectors.getCurrentVisitPatient(state)?.id,
    providerID: selectors.getCurrentVisitProviderID(state),
  });
  // loadVisitPrice has already stored the answer in the visit by now. A total of 0 redirects to
  // the confirmation, while a total of 25, for instance, leaves the patient on the card page.
  return toNumber(pricing?.total) === 0 ? { page: 'VisitConfirmationPage' } : undefined;
}

const title = { term: 'billing' } as const;

const inRequest: RouteDeclaration = {
  area: 'requestForm',
  title,
  next: { page: 'VisitConfirmationPage' },
  // Going forward, the page is for a patient without a stored card whose visit requires billing.
  // Going back skips both tests, so a card that has just been saved doesn't hide the page.
  shouldMount: ({ direction, state, selectors }) =>
    direction === 'back' ||
    (!selectors.getCurrentUserCreditCardInfo(state) &&
      selectors.getVisitBillingRequired(state, selectors.getCurrentVisit(state))),
  willMount: priceVisitFirst,
};

/** The payment card: in the account, in a request for a visit that costs something, and after a card was refused. */
pageFactory(
  creditCardPageStyles,
  'CreditCardPage',
  ({ Parent }) =>
    class CreditCardPage extends Parent {
      override componentMounted() {
        super.componentMounted();
        // The preAuth flow starts on this page, so the reason for being here has to be told as
        // soon as it mounts.
        if (this.isPreAuthFlow()) this.showToastError(langTerm('card_authorization_error'));
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        return super.getPageHeaderProps(
          { pageTitle: this.langTerm('add_your_payment_method') },
          ...overrides,
        );
      }

      /**
       * Matches the four flows that share the inRequest route. A flow added to one needs to be
       * added to the other, or saving there would get no handler.
       */
      isVisitFlow(): boolean {
        return this.isCurrentFlow(/^(confirm|request|schedule|edit)Visit$/);
      }

      isPreAuthFlow(): boolean {
        return this.isCurrentFlow('preAuth');
      }

      /**
       * In a visit flow saving leads on to the confirmation. In preAuth it goes back if it can,
       * and otherwise on to the visit flow.
       */
      onSaveHandler(): Promise<unknown> {
        // A patient who came by a link to their visit has no page to go back to.
        return this.isVisitFlow() || !this.canNavigateBack() ? this.navigateNext() : this.navigateBack();
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            {!this.isMobileView && <PageHeader {...this.getPageHeaderProps()} />}
            <CreditCardPanel
              onSave={this.isVisitFlow() || this.isPreAuthFlow() ? this.onSaveHandler : undefined}
              onBack={this.canNavigateBack() ? this.onBack : undefined}
            />
          </ContainerView>,
        );
      }
    },
  () => ({
    account: {
      area: 'account',
      title,
      next() {
        return this.getLastRoute({ flow: 'account', page: 'PersonalInfoPage' } as const);
      },
      sideMenuItem: sideMenuItem(
        ({ isPatient, state, selectors }) =>
          isPatient &&
          selectors.isBillingRequired(state) && {
            order: 70,
            icon: 'fal-fa-credit-card',
            title: { term: 'payment_method' },
          },
      ),
    },
    requestVisit: inRequest,
    scheduleVisit: inRequest,
    confirmVisit: inRequest,
    editVisit: inRequest,
    preAuth: {
      area: 'requestForm',
      title,
      firstInFlow: true,
      next: { flow: 'visit' },
    },
  }),
);
