/*
 * Registers the page on which a user adds a profile picture, as a step of enrollment or from the
 * account. The user comes from the store into the state, and whether that user has an avatar
 * decides the header, the main button and the extra links. Without an avatar the main button
 * starts an upload through the UserAvatar component; with one it calls onNext. Uploading and
 * removal come from UserAvatar and the UserAvatarActions mixin.
 */
import type { ReactNode } from 'react';
import type { BasePage } from '@/app/chrome';
import { Button, ContainerView, Link, NavigationButtons, PageHeader } from '@/app/kit';
import { profileIsIncomplete, UserAvatar, UserAvatarActions } from '@/app/people';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory } from '@/navigation';
import { doesUserHaveAvatar, isProviderUser } from '@/store';
import { columnPageStyles } from '../page-styles';

/** Asks for a profile picture. */
pageFactory(
  columnPageStyles,
  'UserAvatarPage',
  ({ Parent }) =>
    class UserAvatarPage extends Parent {
      override resolveState(context: ResolveContext): Values {
        const user = context.selectors.getCurrentUser(context.state);
        // With the user in the state, a stored change of avatar turns the header and the button
        // from "upload" to "continue".
        return this.own(super.resolveState(context), { user });
      }

      onNext(): Promise<unknown> {
        // The pattern finds "account" anywhere in the flow's name, so addDependentMyAccount would
        // go back as well. The skip link below compares with 'account' itself.
        return this.isCurrentFlow(/account/i) ? this.navigateBack() : this.navigateNext();
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        const hasAvatar = doesUserHaveAvatar(this.state.user);
        const own = {
          pageTitle: this.langTerm(hasAvatar ? 'upload_complete' : 'add_profile_picture'),
          pageDescription: this.langTerm(
            hasAvatar ? 'thankyou_uploading_picture' : 'help_provider_know_picture',
          ),
        };
        return super.getPageHeaderProps(own, ...overrides);
      }

      avatarUploadAction(): void {
        // The upload belongs to the UserAvatar component, so the page's button only reaches it
        // through the reference. Before that component is mounted a press does nothing.
        this.getReference<UserAvatar>('userAvatar')?.onAvatarUpload();
      }

      override render(): ReactNode {
        const { user } = this.state;
        // Made a real boolean because it stands in && expressions in the JSX, where a value such
        // as 0 would be drawn.
        const hasAvatar = Boolean(doesUserHaveAvatar(user));
        // Caption, testID and press handler all follow from hasAvatar and must change together, or
        // the button would say one thing and do another.
        const main = hasAvatar ? 'continue' : 'upload';
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            <ContainerView style={this.style('centered')}>
              <UserAvatar ref={this.captureReference('userAvatar')} user={user} size="large" allowUpload />
              {this.isMobileView && hasAvatar && (
                <Link
                  caption={this.langTerm('remove')}
                  testID="removeProfilePicture"
                  onPress={this.removeProfilePicture}
                />
              )}
            </ContainerView>
            <NavigationButtons vertical={this.isMobileView}>
              {this.renderGoBackButton()}
              <Button
                caption={this.langTerm(main)}
                testID={main}
                eventID="updateAvatar"
                actionable
                onPress={hasAvatar ? this.onNext : this.avatarUploadAction}
              />
              {!hasAvatar && !this.isCurrentFlow('account') && (
                <Button
                  type="link"
                  forceNewLine
                  caption={this.langTerm('skip')}
                  testID="skip"
                  eventID="skipAvatar"
                  onPress={this.onNext}
                />
              )}
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    enrollment: {
      area: 'enrollment',
      hasSideMenu: true,
      step: { caption: { term: 'account_setup' }, visible: true },
      // Going back is let through without conditions. Going forward, the step is shown only if the
      // profile is incomplete and the practice's preference turns the page on; an unset preference
      // counts as off.
      shouldMount: (args) =>
        args.direction === 'back' ||
        (profileIsIncomplete(args) &&
          Boolean(
            args.selectors.getPracticePreferenceValue(args.state, 'patient_registration_avatar_page_enabled'),
          )),
      // A provider is done here and goes home with a reset, while anyone else goes on to
      // MFARequestCodePage.
      next: ({ state, selectors }) =>
        isProviderUser(selectors.getCurrentUser(state))
          ? { flow: 'providerHome', reset: true }
          : { page: 'MFARequestCodePage' },
    },
    account: {
      area: 'account',
      title: { term: 'about_you' },
      hasSideMenu: true,
      next: ({ state, selectors }) => ({
        flow: isProviderUser(selectors.getCurrentUser(state)) ? 'providerHome' : 'patientHome',
        reset: true,
      }),
    },
  }),
  { mixins: [UserAvatarActions] },
);
