/*
 * Lets an owner edit the practice's name, phone, type and address. resolveState copies the
 * practice, its address and the user from the store into the page's state, and render fills the
 * form from there. On a press, save hands the form's values to _saveInformation, which runs the
 * 'updatePractice' action with the changed values and then navigates on. updatePracticeAction
 * sends them to the service and puts the answer into the store, from which the state is resolved
 * again.
 */
import type { ReactNode } from 'react';
import { type BasePage, sideMenuItem } from '@/app/chrome';
import {
  AddressField,
  Button,
  ContainerView,
  Form,
  NavigationButtons,
  PageHeader,
  PhoneField,
  SelectBoxField,
  TextField,
} from '@/app/kit';
import type { FormData, ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteHookArguments } from '@/navigation';
import { type Address, type ID, isOwnerUser, type Practice, type User } from '@/store';
import { accountPath } from '../../hand-over';
import { columnPageStyles } from '../page-styles';

/**
 * Each field is undefined when the store has no such record, so render reads them with optional
 * chaining.
 */
interface PracticeInfoState {
  practice: Practice | undefined;
  address: Address | undefined;
  currentUser: User | undefined;
}

/**
 * These are keys of translated terms. What the form offers and saves is the translated text, not
 * the key, so the stored type depends on the language in which it was chosen.
 */
const PRACTICE_TYPES = [
  'behavioral_health',
  'cardiology',
  'concierge',
  'dermatology',
  'holistic',
  'mmj',
  'obgyn',
  'orthopedics',
  'other_specialty',
  'pain_management',
  'pediatrics',
  'pharma',
  'primary_care',
  'urgent_care',
  'wellness',
] as const;

function ownsPractice({ state, selectors }: RouteHookArguments): boolean {
  const user = selectors.getCurrentUser(state);
  // The check for a user comes first because user.id is read after it. Without a current practice
  // owner_id is undefined, which equals no user's id, and the result is false.
  return user !== undefined && selectors.getCurrentPractice(state)?.owner_id === user.id;
}

/** The practice's name, phone, type and address, for its owners. */
pageFactory(
  columnPageStyles,
  'PracticeInfoPage',
  ({ Parent }) =>
    class PracticeInfoPage extends Parent<{}, PracticeInfoState> {
      override componentMounting() {
        super.componentMounting();
        const { currentUser } = this.state;
        // An owner whose profile isn't valid yet keeps using this page, as happens during
        // onboarding.
        if (currentUser?.profile_valid)
          this.switchToNuv(accountPath(currentUser, 'practice'), undefined, 'PracticeInfoPage');
      }

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const practice = selectors.getCurrentPractice(state);
        // The address is a record of its own, looked up through the practice, and is therefore
        // kept beside it in the state.
        return this.own(super.resolveState(context), {
          practice,
          address: selectors.getModelAddress(state, practice),
          currentUser: selectors.getCurrentUser(state),
        });
      }

      updateInformation(): Promise<void> {
        return this.save(this._saveInformation);
      }

      async _saveInformation(values: FormData): Promise<void> {
        if (this.hasFormDataChanged(values)) {
          const { practice, address } = this.state;
          // The address from the state takes the place of any on the practice, so the form's
          // address is compared with the one it was filled from.
          const changes = this.getChangedData(values, { ...practice, address });
          // The practice must be loaded by now, as its id is read without a check. If the action
          // rejects, neither the message nor the navigation below is reached, and the person stays
          // on the form.
          await this.runTransitionAction('updatePractice', practice!.id, changes);
          this.showToastSuccess(this.langTerm('successfully_updated_information'));
        }
        // Stands outside the condition so that an unchanged form also leads on, without a request.
        await this.navigateNext();
      }

      async updatePracticeAction(practiceID: ID, practice: Partial<Practice>): Promise<void> {
        // Changed parts are laid over the stored address so that the request carries a whole one:
        // if only the zip changes, the street and city still come from the state. With no address
        // among the changes this stays undefined.
        const address = practice.address && { ...this.state.address, ...practice.address };
        const saved = await this.rarezeAPI('updatePractice', { practiceID, practice, address });
        // An answer without a practice leaves the store as it was.
        if (!saved?.practice) return;
        // An address goes into the store only with an id. Repeating the id after the spread lets
        // the type checker see that it is present.
        const addresses = saved.address?.id ? [{ ...saved.address, id: saved.address.id }] : [];
        await this.getStore()?.multiDispatchUpdate({ data: { practices: [saved.practice], addresses } });
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        // The texts are those of onboarding; route props and the caller's overrides are passed
        // after them.
        const own = {
          pageIcon: 'fal-fa-hospital-alt',
          pageTitle: this.langTerm('practice_information'),
          pageDescription: this.langTerm('how_does_everything_look'),
        };
        return super.getPageHeaderProps(own, this.props, ...overrides);
      }

      /** With the stored type, which is a text and may be in another language or freely written. */
      getPracticeTypes(stored: string | null | undefined): { value: string }[] {
        const texts = PRACTICE_TYPES.map((term) => this.langTerm(term));
        // The set drops a stored type that equals one of the translated texts. With 15 different
        // texts, a stored "Cardiology" in English leaves 15 choices, while a freely written type
        // makes a sixteenth. Without it the select box would have no choice that matches its
        // value.
        return [...new Set(stored ? [...texts, stored] : texts)].map((value) => ({ value }));
      }

      override render(): ReactNode {
        const { practice, address } = this.state;
        const isBusy = this.isWaiting('data', 'transition');
        // The first caption is for rest and the second for the time when data is loading or a
        // transition runs. Outside the account flow the button speaks of going on, not of
        // updating.
        const [idle, busy] = this.isCurrentFlow('account')
          ? (['update_information', 'updating'] as const)
          : (['continue', 'saving'] as const);
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            <Form guarded ref={this.setFormReference} columns={3} style={this.style('form')}>
              <TextField
                field="name"
                testID="practiceName"
                caption={this.langTerm('practice_name')}
                validate="required"
                value={practice?.name}
              />
              <PhoneField
                field="phone"
                testID="practicePhone"
                caption={this.langTerm('practice_phone')}
                validate="required,phone"
                value={practice?.phone}
              />
              <SelectBoxField
                field="kind"
                testID="practiceType"
                caption={this.langTerm('practice_type')}
                validate="required"
                options={this.memoize(this.getPracticeTypes, practice?.kind)}
                displayField="value"
                valueField="value"
                value={practice?.kind}
              />
              <AddressField field="address" validate="required" value={address} colSpan={3} />
            </Form>
            <NavigationButtons vertical={this.isMobileView}>
              {this.renderGoBackButton()}
              <Button
                caption={this.langTerm(isBusy ? busy : idle)}
                eventID="updatePracticeInfo"
                testID="updatePracticeInfo"
                actionable
                disabled={isBusy}
                waiting={isBusy}
                onPress={() => this.updateInformation()}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    account: {
      area: 'account',
      title: { term: 'practice_details' },
      sideMenuItem: sideMenuItem(
        ({ isProvider, isOwner }) => isProvider && isOwner && { order: 60, icon: 'fal-fa-building' },
      ),
      // A practice names one owner, and can have several.
      shouldMount: ({ direction, state, selectors }) =>
        direction === 'back' || isOwnerUser(selectors.getCurrentUser(state)),
      next: { flow: 'providerHome', page: 'WaitingRoomPage', reset: true },
    },
    onboarding: {
      area: 'practiceInfoOnboarding',
      title: { term: 'tell_us_about_you' },
      step: { caption: { term: 'personal_and_practice_information' } },
      // Going back is let through without conditions, so the steps before this one stay reachable.
      // Going forward needs an unset profile_valid_at and a user who is the practice's owner_id;
      // other users skip the step.
      shouldMount: (args) =>
        args.direction === 'back' ||
        (!args.selectors.getCurrentUser(args.state)?.profile_valid_at && ownsPractice(args)),
      next: { page: 'OnboardCompletedPage', reset: true },
    },
  }),
);
