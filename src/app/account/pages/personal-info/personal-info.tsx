/*
 * Shows the current user's personal details in PersonalInfoForm, either to be edited or, with the
 * review prop, to be read through and confirmed. A press of the main button asks the form to save;
 * the form hands its data to _saveInformation, which updates the user and then decides where to
 * go. The same class serves the enrollment, account and onboarding flows, and asks for the current
 * flow where captions, saving or buttons differ. A user with a valid profile is passed to
 * switchToNuv on mounting.
 */
import type { ReactNode } from 'react';
import { InsuranceActions } from '@/app/billing';
import { type BasePage, sideMenuItem } from '@/app/chrome';
import { Button, ContainerView, IconButton, NavigationButtons, PageHeader } from '@/app/kit';
import { PersonalInfoForm, profileIsIncomplete, UserActions, type UserData } from '@/app/people';
import { pageFactory, type RouteHookArguments, type RouteRequest } from '@/navigation';
import { isDependentUser, isPatientUser } from '@/store';
import { AddDependentButton } from '../../add-dependent-button';
import { accountPath } from '../../hand-over';
import { findChildOfSameName } from '../adding-dependent';
import { columnPageStyles } from '../page-styles';

/**
 * The full names are blanked along with their parts, or the child's name would still show wherever
 * a full name is read.
 */
const NO_IDENTITY = {
  first_name: '',
  last_name: '',
  full_name: '',
  full_name_with_prefix: '',
  dob: '',
  gender: '',
};

/** The holder of an account in a child's name gives their own. */
async function forgetIdentityOfChild({ store, state, selectors }: RouteHookArguments): Promise<void> {
  const user = selectors.getCurrentUser(state);
  // Only the id and the blank fields go to the store, and only if a child of the same name is
  // found. A missing user is left alone.
  if (user && findChildOfSameName({ state, selectors }, user))
    await store.multiDispatchUpdate({ data: { users: [{ id: user.id, ...NO_IDENTITY }] } });
}

/** One's own name, address and birthday: a step of enrollment and onboarding, and a page of the account. */
pageFactory(
  columnPageStyles,
  'PersonalInfoPage',
  ({ Parent }) =>
    class PersonalInfoPage extends Parent<{ review?: boolean }> {
      override componentMounting() {
        super.componentMounting();
        // A user whose profile isn't valid yet stays on this page, whichever flow it was opened
        // in.
        const { user } = this.state;
        if (user?.profile_valid)
          this.switchToNuv(accountPath(user, 'personal_info'), undefined, 'PersonalInfoPage');
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        const own = {
          pageTitle: this.langTerm(
            this.isCurrentFlow('account') ? 'personal_information' : 'tell_us_about_you',
          ),
          pageDescription: this.langTerm('your_healthcare_provider_needs_following_info'),
        };
        return super.getPageHeaderProps(own, this.props, ...overrides);
      }

      async updateInformation(route?: RouteRequest): Promise<void> {
        const save = (userData: UserData) => this._saveInformation(userData, route);
        // The form decides when to call back with its data. It is rendered only when there is a
        // user, so without one the reference is empty and nothing is saved.
        await this.getReference<PersonalInfoForm>('personalInfo')?.save(save);
      }

      async _saveInformation(userData: UserData, route?: RouteRequest): Promise<void> {
        // The pattern finds "enrollment" or "intake" anywhere in the flow's name, in upper or
        // lower case. In those flows insurance isn't verified on saving; in others the spread adds
        // nothing and updateUser keeps its defaults.
        const { willNavigate } = await this.updateUser({
          userData,
          formReferenceName: 'personalInfo',
          user: this.state.user,
          ...(this.isCurrentFlow(/enrollment|intake/i) && {
            verifyInsurance: false,
            showSuccessToast: false,
          }),
        });
        this.showToastSuccess(this.langTerm('personal_info_updated'));
        // The order matters: if updateUser reports that it will navigate, a second navigation from
        // here would compete with it. Otherwise a route given by the caller wins over the route's
        // own next. The account route has no next, so a plain save there stays on the page.
        if (willNavigate) return;
        if (route) await this.navigateTo(route);
        else if (this.props.routeInfo?.next) await this.navigateNext();
      }

      /**
       * Takes no argument on purpose: as a press handler, updateInformation itself would receive
       * whatever the button passes and treat it as a route.
       */
      onContinue(): Promise<void> {
        return this.updateInformation();
      }

      /**
       * Used in review. It still goes through the form's save, but the callback ignores the data,
       * so nothing is sent from here before moving on.
       */
      async onContinueToNext(): Promise<void> {
        await this.getReference<PersonalInfoForm>('personalInfo')?.save(() => this.navigateNext());
      }

      /**
       * Saves the holder's own details first; the dependent's flow opens only after that has
       * succeeded, and not if updateUser navigates by itself.
       */
      addDependent(): Promise<void> {
        return this.updateInformation({ flow: 'addDependentMyAccount' });
      }

      /**
       * Both edit controls, the link and the pen, lead to the enrollment route of this same page.
       */
      onEditPersonalInfoPage(): Promise<unknown> {
        return this.navigateTo({ flow: 'enrollment', page: 'PersonalInfoPage' });
      }

      _canAddDependent(): boolean {
        const { user, familyAccounts } = this.state;
        // A dependent can be a patient too, so being a patient isn't enough: someone who is both
        // gets no button, even on a phone with family accounts turned on.
        const isHolder = isPatientUser(user) && !isDependentUser(user);
        return this.isMobileView && this.isCurrentFlow('account') && isHolder && familyAccounts;
      }

      _renderButtons(): ReactNode {
        const { review } = this.props;
        // The word is caption and testID at once, so changing it also changes what tests look for.
        // Onboarding without review, for example, gets 'update'.
        const main = review || this.isCurrentFlow('enrollment') ? 'continue' : 'update';
        return (
          <NavigationButtons vertical={this.isMobileView}>
            {!review && this.renderGoBackButton()}
            <Button
              caption={this.langTerm(main)}
              testID={main}
              eventID={review ? 'reviewPersonalInfo' : 'savePersonalInfo'}
              actionable
              waiting={this.isWaiting('transition')}
              onPress={review ? this.onContinueToNext : this.onContinue}
            />
            {review && !this.isCurrentFlow('account') && (
              <Button
                type="link"
                caption={this.langTerm('edit')}
                testID="edit"
                onPress={this.onEditPersonalInfoPage}
              />
            )}
          </NavigationButtons>
        );
      }

      override render(): ReactNode {
        const { user } = this.state;
        // In review the form is read-only in spirit but still mounted, because onContinueToNext
        // needs its reference. The form is keyed by the user's id, so another user gets a fresh
        // form and not the fields of the one before.
        const review = Boolean(this.props.review);
        return super.render(
          <ContainerView layoutContext="main" testID="viewPersonalInfo" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            {user && (
              <PersonalInfoForm
                key={user.id}
                ref={this.captureReference('personalInfo')}
                user={user}
                columns={this.isMobileView || review ? 2 : 12}
                reviewState={review}
                style={this.style('form')}
              />
            )}
            {this._renderButtons()}
            {this._canAddDependent() && !this.isWaiting() && (
              <AddDependentButton onPress={this.addDependent} />
            )}
            {review && !this.isMobileView && (
              <IconButton
                eventID="enrollmentEditPersonalInfo"
                testID="editPersonalInfo"
                accessibilityLabel={this.langTerm('edit')}
                icon="fal-fa-pen"
                size={this.styleProp('FONT_SIZE_LARGE')}
                onPress={this.onEditPersonalInfoPage}
              />
            )}
          </ContainerView>,
        );
      }
    },
  () => ({
    enrollment: {
      area: 'personalInfo',
      step: { caption: { term: 'about_you' }, visible: true },
      hasSideMenu: true,
      shouldMount: profileIsIncomplete,
      // The child's identity has to be cleared before the switch, which would otherwise leave with
      // the old name still in the store. The result is false only when switchToNuv reports
      // success; without navigation, with the feature flag off or after a switch that didn't
      // happen it is undefined, and this page is used.
      async willMount(args) {
        const { app, state, selectors, navigation } = args;
        if (!navigation) return undefined;
        await forgetIdentityOfChild(args);
        if (!selectors.getPracticeConfigEnablement(state, 'feature_flag_nuv_registration', false))
          return undefined;
        return app?.switchToNuv('patient/register', undefined, 'PersonalInfoPage') ? false : undefined;
      },
      next: { page: 'ChangeTimezonePage' },
    },
    account: {
      area: 'account',
      title: { term: 'personal_info' },
      firstInFlow: true,
      hasSideMenu: true,
      sideMenuItem: sideMenuItem(({ isPatient }) => ({
        order: isPatient ? 10 : 50,
        icon: 'fal-fa-user-circle',
      })),
      props: {
        pageTitle: { term: 'my_account_info' },
        pageDescription: { term: 'feel_free_to_make_any_changes_to_your_personal_information' },
      },
    },
    onboarding: {
      area: 'personalInfo',
      title: { term: 'tell_us_about_you' },
      step: { caption: { term: 'personal_and_practice_information' } },
      // Onboarding asks for these details only until profile_valid_at is set.
      shouldMount: ({ state, selectors }) => !selectors.getCurrentUser(state)?.profile_valid_at,
      next: { page: 'PracticeInfoPage' },
      props: {
        pageTitle: { term: 'personal_information' },
        pageDescription: { term: 'how_does_everything_look' },
      },
    },
  }),
  { mixins: [UserActions, InsuranceActions] },
);
