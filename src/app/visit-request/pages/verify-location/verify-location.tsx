/*
 * Asks the patient for the state they will be in, has them confirm it and saves it before the flow
 * goes on. The chosen state and the tick live in the page's own state, while account, practice,
 * visit and membership are read from the store. Continue validates the form, sends the choice to
 * the server, brings the store up to date and then navigates, in that order. Cancel either asks
 * for a reason to cancel the visit or just leaves, depending on whether the flow has a visit of
 * its own.
 */
import type { ReactNode } from 'react';
import type { HeaderBarProps } from '@/app/chrome';
import {
  AdvancedText,
  Button,
  CheckBoxField,
  ContainerView,
  Form,
  NavigationButtons,
  PageHeader,
  SelectBoxField,
} from '@/app/kit';
import { VisitActions } from '@/app/visits';
import { type ResolveContext, rarezeStyleFactory, type StyleSheet, type Values } from '@/framework';
import { pageFactory } from '@/navigation';
import {
  type DrawerResult,
  getStateName,
  type Practice,
  type Store,
  type User,
  type Visit,
  type VisitTypeMembership,
} from '@/store';
import { HOME, VISIT_LIST } from '../../request/routes';
import { verifyLocationRoutes } from './routes';
import { listLimits, listStateOptions } from './states-served';

interface VerifyLocationState {
  user: User | undefined;
  currentPractice: Practice | undefined;
  currentVisit: Visit | undefined;
  /** Of the current visit's type and provider. */
  membership: VisitTypeMembership | undefined;
  /**
   * A state code such as TX, or null until one is picked. It isn't filled in from the location
   * already stored for the user, so the choice is made anew.
   */
  selectedState: string | null;
  /**
   * Starts unticked. Changing the state afterwards leaves the tick as it is.
   */
  locationAgreed: boolean;
}

const verifyLocationPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    // Spread into prompt and note, which then set their own size and colour. The const assertion
    // keeps 'center' a literal type instead of a plain string.
    const text = { ...theme.FONT_REGULAR, textAlign: 'center', paddingHorizontal: padding } as const;
    return {
      pageStyle: { justifyContent: 'flex-start' },
      column: { desktop: { width: '100%', maxWidth: theme.MAIN_COLUMN_WIDTH, alignSelf: 'center' } },
      state: { width: theme.MAIN_COLUMN_WIDTH / 2, maxWidth: '100%', alignSelf: 'center' },
      pageHeaderIcon: { fontSize: 56, color: theme.FOCUS_COLOR },
      prompt: {
        ...text,
        ...theme.FONT_SEMIBOLD,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.GREY06_COLOR,
        paddingBottom: padding / 2,
      },
      note: { ...text, fontSize: theme.FONT_SIZE_TINY, color: theme.GREY04_COLOR, paddingTop: padding / 2 },
    };
  }, baseSheet);

/** Clinicians may treat only patients who are in a state where they hold a licence. */
pageFactory(
  verifyLocationPageStyles,
  'VerifyLocationPage',
  ({ Parent }) =>
    class VerifyLocationPage extends Parent<object, VerifyLocationState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // The same visit goes into the state and supplies the type and provider for the
        // membership. Without a visit both are undefined in that lookup.
        const visit = selectors.getCurrentVisit(state);
        return this.own(super.resolveState(context), {
          ...this.getState({ selectedState: null, locationAgreed: false }),
          user: selectors.getMasterUser(state),
          currentPractice: selectors.getCurrentPractice(state),
          currentVisit: visit,
          membership: selectors.getVisitTypeMembershipFromVisitTypeAndProvider(
            state,
            visit?.visit_type_id,
            visit?.preferred_physician_id,
          ),
        });
      }

      override renderPageHeaderBar(props?: Partial<HeaderBarProps>) {
        // A guest gets no header actions by default. The caller's props come last and can overrule
        // this.
        return super.renderPageHeaderBar({ hideHeaderActions: this.isCurrentFlow('attendee'), ...props });
      }

      /** A new request has no visit yet: one in the session is another that the account is waiting in. */
      _getOwnVisit(): Visit | undefined {
        // Keeps Cancel from ending that other visit and the form from being narrowed to its
        // provider's states.
        return this.isCurrentFlow('requestVisit') ? undefined : this.getState('currentVisit');
      }

      /**
       * With a visit of its own the flow asks for a reason and cancels after the drawer's answer.
       * Otherwise a guest goes back in any case, others go back if there is a page to return to,
       * and the rest land on the list of visits.
       */
      onCancel(): unknown {
        const visit = this._getOwnVisit();
        if (visit) return this.askCancelVisitReason(visit);
        return this.canNavigateBack() || this.isCurrentFlow('attendee')
          ? this.navigateBack()
          : this.navigateTo(VISIT_LIST);
      }

      override onCancelVisitDrawerResult({ action, visit }: DrawerResult): void {
        // The visit comes from the drawer's result, not from the state, so the one that was asked
        // about is the one cancelled.
        if (action === 'submit' && visit) this.cancelScheduledVisit(visit);
      }

      override onScheduledVisitCanceled(): void {
        // A guest is sent to the page of thanks, which is told that the visit was cancelled.
        // Others go to HOME.
        void this.navigateTo(
          this.isCurrentFlow('attendee')
            ? { page: 'AttendeeThanksPage', props: { isVisitCanceled: true } }
            : HOME,
        );
      }

      /**
       * Each step waits for the one before. A form that fails validation rejects here, so nothing
       * is saved, and a failed save likewise keeps the patient on this page.
       */
      async setLocation(): Promise<void> {
        const store = this.getStore();
        const { user, selectedState } = this.getState();
        // Without a store, an account or a chosen state the press has no effect.
        if (!store || !user || !selectedState) return;
        await this.validateFormData();
        // The same name is given to isWaiting in the drawing code, which locks both fields and
        // marks the button as busy during the save.
        await this.runNamedAction('updateLocation', store, user.id, selectedState);
        await this.navigateNext();
      }

      /**
       * The work behind the 'updateLocation' action. The server is asked first, so the store
       * changes only after it has accepted the location.
       */
      async updateLocationAction(store: Store, userID: number, stateCode: string): Promise<void> {
        const { dispatch, actions, selectors, getState } = store;
        // Holds the wording of the confirmation with the chosen code filled in, next to the code
        // itself.
        const data = {
          state_code: stateCode,
          agree: true,
          countryCode: 'US',
          practice_id: this.getState('currentPractice')?.id,
          text: this.langTerm('confirm_iam_in_us_state', { stateCode }),
        };
        // An answer without a list counts as an empty one, and then all providers in the store
        // fall among the others below.
        const licensed =
          (await this.rarezeAPI('userSetLocationOverride', { userID, data }))?.practice_members_ids ?? [];
        // The providers whom the answer doesn't name: of 1, 2 and 3 with an answer of [2], these
        // are 1 and 3.
        const others = selectors.getProviders(getState()).filter(({ id }) => !licensed.includes(id));
        dispatch(actions.updateUsers(others, true));
        dispatch(actions.updateUIIsLocationSelected(true));
        // Awaited so that the new code is in the store before setLocation navigates. The
        // needsLocation check reads it from there, and with the old code it could ask for the
        // location again.
        await dispatch(
          actions.updateUsers({ id: userID, is_location_blocked: false, location_state_code: stateCode }),
        );
      }

      _renderHeader(): ReactNode {
        const { isMobileView } = this;
        const statement = this.langTerm('geolocation_authorization_statement');
        // On a phone the title is left out and the statement's line breaks become spaces, so that
        // it wraps to the narrow width. The wide view keeps the breaks.
        return (
          <PageHeader
            {...this.getPageHeaderProps()}
            pageIcon="fal-fa-map-location-dot"
            pageTitle={isMobileView ? null : this.langTerm('confirm_your_location')}
            pageDescription={isMobileView ? statement.replaceAll('\n', ' ') : statement}
            pageDescriptionProps={{ skipFormatting: true }}
            titleOnTop={!isMobileView}
            showBackButton={!isMobileView && this.canNavigateBack()}
          />
        );
      }

      _renderForm(): ReactNode {
        const { currentPractice, membership, selectedState, locationAgreed } = this.state;
        const served = currentPractice?.locations_served;
        // Without a visit of its own, or without a membership, this is undefined and the
        // practice's states alone decide. With a practice of TX and CA and a membership limited to
        // NY, the list offers New York.
        const narrower = this._getOwnVisit() && membership?.locations_served;
        // While the state is being saved, no other can be chosen.
        const disabled = this.isWaiting('updateLocation');
        // Fills the caption of the check box. Until a state is chosen, a bracketed word for
        // "state" stands in the sentence instead of a name.
        const stateCode = getStateName(selectedState) ?? `[${this.langTerm('state', '{_term}')}]`;
        // The reference lets validateFormData reach the fields, so a missing state or tick is
        // reported there. The note about a state that isn't listed appears when the practice
        // itself is limited, whatever the membership says.
        return (
          <Form ref={this.setFormReference}>
            <SelectBoxField
              field="state_code"
              testID="stateSelect"
              caption={this.langTerm('state')}
              options={this.memoize(listStateOptions, served, narrower)}
              value={selectedState}
              validate="required"
              canClear={false}
              wrapperStyle={this.style('state')}
              disabled={disabled}
              onChange={(code) => this.setState({ selectedState: String(code) })}
            />
            {listLimits(served).length > 0 && (
              <AdvancedText style={this.style('note')}>
                {this.langTerm('gre_didnt_find_your_state')}
              </AdvancedText>
            )}
            <CheckBoxField
              field="agree"
              testID="confirmCheckBox"
              caption={this.langTerm('gre_confirm_i_am_in', { stateCode })}
              captionInteractable
              disabled={disabled}
              value={locationAgreed}
              validate={`required(message:${this.langTerm('confirm_youare_in_location')})`}
              onChange={(isTicked) => this.setState({ locationAgreed: isTicked === true })}
            />
          </Form>
        );
      }

      override render(): ReactNode {
        // Continue stays disabled until a state is chosen and the box is ticked. The caption of
        // the other button follows _getOwnVisit just as onCancel does, so it announces a cancelled
        // visit exactly where one would be asked about.
        const { selectedState, locationAgreed } = this.state;
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            {this._renderHeader()}
            <ContainerView style={this.style('column')}>
              <AdvancedText style={this.style('prompt')}>
                {this.langTerm('where_you_be_located_at_visit_time')}
              </AdvancedText>
              {this._renderForm()}
              <NavigationButtons vertical={this.isMobileView} reverseOrder={!this.isMobileView}>
                <Button
                  caption={this.langTerm('continue')}
                  eventID="setLocation"
                  testID="continue"
                  actionable
                  disabled={!selectedState || !locationAgreed}
                  waiting={this.isWaiting('updateLocation')}
                  onPress={this.setLocation}
                />
                <Button
                  theme="white"
                  caption={
                    this._getOwnVisit() ? this.langTerm('cancel_visit', '{^^term}') : this.langTerm('cancel')
                  }
                  testID="cancel"
                  onPress={this.onCancel}
                />
              </NavigationButtons>
            </ContainerView>
            {this.renderDrawers()}
          </ContainerView>,
        );
      }
    },
  () => verifyLocationRoutes,
  { mixins: [VisitActions] },
);
