/*
 * Lets the user choose between the account's time zone and another, preset to the device's. Both
 * buttons lead to `_saveTimezone`, which sends a zone if there is something to store, updates the
 * user in the store, shows a message and moves on. The route decides whether the page appears at
 * all and which one follows.
 */
import type { ReactNode } from 'react';
import type { BasePage } from '@/app/chrome';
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
import type { ResolveContext, Values } from '@/framework';
import { pageFactory } from '@/navigation';
import {
  getCurrentTimezone,
  getTZObjects,
  isAdminUser,
  shouldFireTZDialogForUser,
  timezoneObjForEntity,
  type User,
} from '@/store';
import { columnPageStyles } from '../page-styles';

interface TimezoneChoice {
  /**
   * The name of a zone, such as `America/Denver`, not its label.
   */
  currentLocationTimezone: string;
  dontAskAgain?: boolean;
}

/** Asks which zone counts when the account's is not the device's. */
pageFactory(
  columnPageStyles,
  'ChangeTimezonePage',
  ({ Parent }) =>
    class ChangeTimezonePage extends Parent<{}, { currentUser: User | undefined }> {
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          currentUser: context.selectors.getCurrentUser(context.state),
        });
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        const own = {
          pageIcon: 'fal-fa-globe',
          pageTitle: this.langTerm('select_your_time_zone'),
          pageDescription: this.langTerm('it_looks_like_you_re_located_in_a_different_time_zone'),
        };
        return super.getPageHeaderProps(own, ...overrides);
      }

      /**
       * Both buttons share this method; `keep` tells them apart and is carried into the save by
       * the closure, as the form knows nothing of it.
       */
      updateTimezone(keep: boolean): Promise<unknown> {
        return this.save((choice: TimezoneChoice) => this._saveTimezone(choice, keep));
      }

      async _saveTimezone(choice: TimezoneChoice, keep: boolean): Promise<unknown> {
        const { currentUser } = this.state;
        const dontAskAgain = Boolean(choice.dontAskAgain);
        // Keeping takes the account's zone, whatever is selected in the form. With the box ticked,
        // that zone is sent along with `dontAskAgain`; with the box clear, nothing is sent and the
        // next page opens without a message.
        const zone = keep ? timezoneObjForEntity(currentUser)?.name : choice.currentLocationTimezone;
        // An account without a zone has none to make permanent.
        if (!zone || (keep && !dontAskAgain)) return this.navigateNext();

        // The action is the same for both buttons, but it is awaited under separate names, so that
        // only the pressed button shows as waiting.
        const awaiting = keep ? 'keepTimezone' : 'updateTimezone';
        await this.runAction({ name: 'updateTimezone', awaiting }, currentUser!, zone, dontAskAgain);
        const sentences = [this.langTerm('your_time_zone_was_updated')];
        // The hint that the zone can be changed later is added only when the question will not
        // come again.
        if (dontAskAgain) sentences.push(this.langTerm('you_can_always_change_your_time_zone'));
        this.showToastSuccess(sentences.join(' '));
        return this.navigateNext();
      }

      async updateTimezoneAction(user: User, newTimezoneName: string, dontAskAgain: boolean): Promise<void> {
        await this.rarezeAPI('updateUserTimezone', { user, newTimezoneName, dontAskAgain });
        // Writes the sent values into the store, as the answer is not used. The flag is left out
        // rather than set to false when the box is clear, so this update says nothing about it.
        await this.getStore()?.multiDispatchUpdate({
          data: {
            users: [
              {
                id: user.id,
                timezone: newTimezoneName,
                ...(dontAskAgain && { has_overridden_timezone: true }),
              },
            ],
          },
        });
      }

      override render(): ReactNode {
        // True while either button's request is running, which blocks both, so keeping and
        // updating cannot overlap.
        const disabled = this.isWaiting('keepTimezone', 'updateTimezone');
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            <ContainerView style={this.style('centered')}>
              <AdvancedText style={this.style('text')}>{this.langTerm('default_time_zone')}</AdvancedText>
              <AdvancedText style={this.style('strongText')}>
                {timezoneObjForEntity(this.state.currentUser)?.label}
              </AdvancedText>
            </ContainerView>
            <Form guarded ref={this.setFormReference} style={this.style('narrowForm')}>
              <SelectBoxField
                field="currentLocationTimezone"
                testID="currentLocationTimezone"
                caption={this.langTerm('new_time_zone')}
                options={getTZObjects}
                displayField="label"
                valueField="name"
                value={getCurrentTimezone()?.name}
                validate="required"
                canClear={false}
              />
              <CheckBoxField
                field="dontAskAgain"
                eventID="dontAskAgain"
                testID="dontAskAgain"
                caption={this.langTerm('remember_tz_and_make_default')}
                captionInteractable
              />
            </Form>
            <NavigationButtons vertical={this.isMobileView}>
              <Button
                theme="white"
                caption={this.langTerm('keep')}
                eventID="keepDefaultTimezone"
                testID="keepDefaultTimezone"
                disabled={disabled}
                waiting={this.isWaiting('keepTimezone')}
                onPress={() => this.updateTimezone(true)}
              />
              <Button
                theme="white"
                caption={this.langTerm('update')}
                eventID="changeTimezone"
                testID="changeTimezone"
                disabled={disabled}
                waiting={this.isWaiting('updateTimezone')}
                onPress={() => this.updateTimezone(false)}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    enrollment: {
      area: 'personalInfo',
      headTitle: { term: 'enrollment' },
      sideMenuItem: false,
      hasSideMenu: false,
      shouldMount({ direction, state, selectors }) {
        // The page comes for the parent where they act for a child only because its visit is open.
        const isForParent = state.data.session.actsForVisit;
        // For a child's visit the parent's zone is the one examined; in other cases it is that of
        // the current user.
        const user = isForParent ? selectors.getMasterUser(state) : selectors.getCurrentUser(state);
        // Going back shows the page even if the zones agree by now, as they may after an update
        // made here. Otherwise it appears only if the check asks for it.
        return direction === 'back' || shouldFireTZDialogForUser(user);
      },
      // Gives `false` for an admin, so the avatar page follows for other users only.
      next: ({ state, selectors }) =>
        !isAdminUser(selectors.getCurrentUser(state)) && { page: 'UserAvatarPage' },
    },
  }),
);
