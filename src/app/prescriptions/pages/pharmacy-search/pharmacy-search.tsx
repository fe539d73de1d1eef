/*
 * Lets a patient or a provider choose a pharmacy, in the account, while prescribing or on the way
 * through a visit request. The flow and the screen size decide between two ways of saving: with a
 * Continue button a pick only goes into the state and is saved on Continue, without one it is
 * saved as soon as it is made. The search panel reports picks to the page, which does the saving
 * and then moves on or back. A patient for whom a default pharmacy is found may also skip the
 * choice.
 */
import type { ReactNode } from 'react';
import { sideMenuItem } from '@/app/chrome';
import { Button, ContainerView, PageHeader } from '@/app/kit';
import { View } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import type { Pharmacy } from '@/store';
import { PharmacyActions, type PharmacyPick } from '../../pharmacy/pharmacy-actions';
import { PharmacySearchPanel } from '../../pharmacy/pharmacy-search-panel/pharmacy-search-panel';
import { pharmacySearchPageStyles } from './pharmacy-search-styles';

/**
 * Anchored at both ends, so 'requestVisit' matches while 'visitHistory' or a longer name that
 * merely contains one of these doesn't.
 */
const VISIT_FLOWS = /^(request|schedule|confirm|edit)Visit$/;
/** Long enough to see the new pharmacy marked. */
const MOVE_ON_DELAY = 2000;

const visitRoute: RouteDeclaration = {
  area: 'requestForm',
  title: { term: 'add_pharmacy' },
  next: { page: 'CreditCardPage' },
  // Going forward, the page is shown only if the visit needs e-prescribing and the user has no
  // pharmacy yet. Going back it must mount regardless, since a pharmacy saved here a moment ago
  // would otherwise make the page skip itself.
  shouldMount: ({ direction, state, selectors }) =>
    direction === 'back' ||
    (!selectors.getCurrentUserPharmacy(state) && selectors.getVisitEprescribeRequired(state)),
};

pageFactory(
  pharmacySearchPageStyles,
  'PharmacySearchPage',
  ({ Parent }) =>
    class PharmacySearchPage extends Parent<{}, { defaultPharmacy: Pharmacy | undefined }> {
      override componentMounting() {
        super.componentMounting();
        // Starting from the pharmacy on record lets the patient continue without picking it again.
        this.setState({ selectedPharmacy: this.state.patientPharmacy });
        // Not awaited, so the page shows at once. The Skip button appears when a default pharmacy
        // arrives, and stays away if there is none.
        void this.loadDefaultPharmacy().then((defaultPharmacy) => this.setState({ defaultPharmacy }));
      }

      override getPageHeaderProps() {
        return super.getPageHeaderProps({ pageTitle: this.langTerm('select_your_preferred_pharmacy') });
      }

      /** Without a Continue button a pick is saved as it is made. */
      hasContinue(): boolean {
        // On a phone only the four visit flows have the button; on a desktop all flows but
        // 'prescribe' do. The account flow therefore saves at once on a phone but waits for
        // Continue on a desktop.
        return this.isMobileView ? this.isCurrentFlow(VISIT_FLOWS) : !this.isCurrentFlow('prescribe');
      }

      /** Answers false: the page does its own saving, before it is left. */
      async onPharmacySelect({ pharmacy }: PharmacyPick): Promise<false> {
        if (this.hasContinue()) this.updateSelectedPharmacyState(pharmacy);
        else {
          // The save has to finish before the page is left, so that the page returned to can show
          // the new pharmacy.
          await this.saveSelectedPharmacy(pharmacy);
          // A provider goes straight back to the prescriptions. The other flow that gets here is
          // the account on a phone, which first leaves the marked pharmacy in view for 2000 ms.
          if (this.isCurrentFlow('prescribe')) void this.navigateBack();
          else this.delay(this.navigateNext, MOVE_ON_DELAY, 'moveOn');
        }
        return false;
      }

      async onContinue(): Promise<void> {
        const { selectedPharmacy } = this.state;
        // Reached on a phone, where the button stays enabled without a pick. On a desktop it is
        // disabled until there is one.
        if (!selectedPharmacy) return void this.showToastError(this.langTerm('please_select_a_pharmacy'));
        await this.runTransitionAction('savePharmacy', selectedPharmacy);
        await this.goOn();
      }

      async onSkip(): Promise<void> {
        await this.runTransitionAction('skipPharmacy');
        await this.goOn();
      }

      /**
       * The shared last step of Continue and Skip. Both await their action first, so the success
       * message isn't shown ahead of the save.
       */
      goOn(): Promise<unknown> {
        // The account has no next page: without a word, the button would seem dead.
        if (this.isCurrentFlow('account'))
          this.showToastSuccess(this.langTerm('pharmacy_updated_successfully'));
        return this.navigateNext();
      }

      /**
       * Run by onSkip under the name 'skipPharmacy', so the two names have to change together. It
       * takes the same path as a save, with skip set in place of a pharmacy.
       */
      skipPharmacyAction(): Promise<void> {
        return this.savePharmacyAction({ skip: true });
      }

      renderChoiceButtons(): ReactNode {
        const { defaultPharmacy, selectedPharmacy } = this.state;
        const isBusy = this.isWaiting('transition');
        // On a desktop the button itself asks for a pick, by its caption and by being disabled. A
        // phone keeps 'continue' and leaves the asking to the toast in onContinue.
        const needsPick = !selectedPharmacy && !this.isMobileView;
        return (
          <View style={this.style('choiceButtons')}>
            {defaultPharmacy && (
              <Button
                type="link"
                testID="skipPharmacy"
                caption={this.langTerm('skip')}
                disabled={isBusy}
                onPress={this.onSkip}
              />
            )}
            <Button
              actionable
              testID={needsPick ? 'selectAPharmacy' : 'savePharmacy'}
              caption={this.langTerm(needsPick ? 'select_a_pharmacy' : 'continue')}
              disabled={needsPick || isBusy}
              style={this.style('continueButton')}
              onPress={this.onContinue}
            />
          </View>
        );
      }

      renderMobile(): ReactNode {
        const { selectedPharmacy, defaultPharmacy } = this.state;
        // Confirmation is asked for only where a pick is saved at once and there is already a
        // selected or default pharmacy that it would replace. Without the button bar the list
        // takes over the bar's height.
        return (
          <ContainerView layoutContext="main" style={this.style('searchContainer')}>
            <PharmacySearchPanel
              buttons={[]}
              confirmSelection={!this.hasContinue() && Boolean(selectedPharmacy ?? defaultPharmacy)}
              listStyle={this.style('list', !this.hasContinue() && 'listWithoutButtons')}
              onPharmacySelect={this.onPharmacySelect}
            />
            {this.hasContinue() && this.renderChoiceButtons()}
          </ContainerView>
        );
      }

      /**
       * The bottom bar is there in every flow, because it also holds the back button. Without
       * Continue each pick asks for confirmation, whether or not a pharmacy was set before.
       */
      renderDesktop(): ReactNode {
        return (
          <ContainerView
            layoutContext="main"
            className="mainContainerView"
            style={this.style('searchContainer')}
          >
            <PageHeader {...this.getPageHeaderProps()} />
            <PharmacySearchPanel
              buttons={[]}
              verticalLayout={false}
              confirmSelection={!this.hasContinue()}
              listStyle={this.style('list')}
              onPharmacySelect={this.onPharmacySelect}
            />
            <View style={this.style('bottomBar')}>
              <View>{this.renderGoBackButton()}</View>
              {this.hasContinue() && this.renderChoiceButtons()}
            </View>
          </ContainerView>
        );
      }

      override render(): ReactNode {
        return super.render(this.isMobileView ? this.renderMobile() : this.renderDesktop());
      }
    },
  () => ({
    account: {
      area: 'account',
      title: { term: 'pharmacy_search' },
      sideMenuItem: sideMenuItem(
        ({ isPatient, state, selectors }) =>
          isPatient && selectors.isEprescribeRequired(state) && { order: 60, icon: 'fal-fa-house-medical' },
      ),
    },
    prescribe: {
      area: 'visitHistory',
      title: { term: 'edit_pharmacy' },
      pageType: 'provider-home',
      firstInFlow: true,
    },
    requestVisit: { ...visitRoute },
    scheduleVisit: { ...visitRoute },
    confirmVisit: { ...visitRoute },
    editVisit: { ...visitRoute, title: { term: 'edit_pharmacy' } },
  }),
  { mixins: [PharmacyActions] },
);
