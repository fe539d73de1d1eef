/*
 * Shows one form for two tasks: adding a dependant to the guarantor's account, and completing the
 * profile of one who is already there. A save goes through `_saveDependent`, which either updates
 * the known dependant or records the guarantor's agreement and then creates a new one. Both ways
 * store the answer and switch the session to the dependant before the next page opens. `_added`
 * remembers a dependant created on this page, so a repeated save updates that one.
 */
import type { ReactNode } from 'react';
import { writeOnce } from '@/api';
import type { BasePage } from '@/app/chrome';
import {
  AddressField,
  Button,
  CheckBoxField,
  ContainerView,
  DateField,
  Form,
  GenderField,
  NavigationButtons,
  PageHeader,
  TextField,
} from '@/app/kit';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import type { Address, ID, User } from '@/store';
import { escapeSpecText } from '@/utils';
import { addingDependent } from '../adding-dependent';
import { columnPageStyles } from '../page-styles';

interface AddDependentState {
  guarantor: User | undefined;
  /**
   * The guarantor's address, sent for the dependant when the box for the same address is ticked.
   */
  address: Address | undefined;
  /** The dependant whom the practice has entered, and whose profile is completed here. */
  dependent: User | undefined;
  /**
   * The practice for which the guarantor's agreement is recorded.
   */
  practiceID: ID | null | undefined;
  /**
   * Mirrors the checkbox, so that the address field can be taken out of the form.
   */
  sameAddressAsGuarantor: boolean;
}

/** Named like the members of the service's records. */
interface DependentData {
  /**
   * Also serves to recognise the child if the answer to its creation was lost; see
   * `addingDependent`.
   */
  first_name: string;
  address_same_as_user?: boolean;
  address?: Partial<Address>;
  accept_terms: boolean;
}

/**
 * Shared by all three routes at the end. What differs between adding and completing is decided in
 * the code by `isCurrentFlow`.
 */
const route: RouteDeclaration = {
  area: 'personalInfo',
  title: { term: 'add_dependent' },
  pageType: 'enrollment',
  firstInFlow: true,
  next: { page: 'MFARequestCodePage', reset: true },
};

/**
 * The spans 3 + 3 + 4 + 2 fill one row of the form's 12 columns. Each `field` is at once the
 * form's key, the term of the caption and the member read from the dependant.
 */
const NAME_FIELDS = [
  { field: 'first_name', testID: 'dependentFirstName', colSpan: 3, validate: 'required' },
  { field: 'middle_name', testID: 'dependentMiddleName', colSpan: 3 },
  { field: 'last_name', testID: 'dependentLastName', colSpan: 4, validate: 'required' },
  { field: 'suffix', testID: 'dependentSuffix', colSpan: 2 },
] as const;

/** Adds a dependant to the account, or completes the profile of one. */
pageFactory(
  columnPageStyles,
  'AddDependentPage',
  ({ Parent }) =>
    class AddDependentPage extends Parent<{}, AddDependentState> {
      /** When the next page fails to open, another try must not add this dependant again. */
      declare _added?: User;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const guarantor = selectors.getMasterUser(state);
        // Picks the first dependant without a completed profile, and only in the flow that
        // completes one. When adding, it stays undefined and the form starts empty.
        const dependent = this.isCurrentFlow('updateDependent')
          ? selectors.getDependents(state, guarantor).find(({ profile_valid_at }) => !profile_valid_at)
          : undefined;
        return this.own(super.resolveState(context), {
          guarantor,
          address: selectors.getUserAddress(state, guarantor),
          // Stays the same after the save, when a sibling may be the first without a complete profile.
          dependent: this.state.dependent ?? dependent,
          practiceID: selectors.getCurrentPracticeID(state),
          ...this.getState({ sameAddressAsGuarantor: false }),
        });
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        const pageTitle = this.langTerm('tell_us_about_your_dependent');
        return super.getPageHeaderProps({ pageTitle }, ...overrides);
      }

      /**
       * Used both as the caption of the checkbox and as the text recorded with the agreement, so
       * what is stored is what was shown. A missing or empty name is replaced by a general
       * wording.
       */
      getAgreement(): string {
        const fullName = this.state.guarantor?.full_name || this.langTerm('the_parent_or_guardian');
        return this.langTerm('i_fullname_as_guarantor_agree_to_acept', { fullName });
      }

      addDependent(): Promise<void> {
        return this.save(this._saveDependent);
      }

      async _saveDependent(entered: DependentData): Promise<void> {
        const { guarantor, dependent, address, practiceID } = this.state;
        // With the box ticked, the guarantor's stored address is used, as the form has no address
        // field then. Otherwise the entered one is copied, and a missing one becomes `{}`.
        const data = { ...entered, address: entered.address_same_as_user ? address : { ...entered.address } };
        if (this._added || this.isCurrentFlow('updateDependent')) {
          // A dependant added on this page comes first; the one from the state applies in the
          // completing flow.
          const user = this._added ?? dependent!;
          // `getChangedData` compares the entries with the record at hand, here the one just added
          // or the one being completed.
          await this.runTransitionAction('updateDependent', user, this.getChangedData(data, user));
        } else {
          const agreement = this.getAgreement();
          // The agreement comes first: if recording it fails, no dependant is created.
          await this.runTransitionAction('createTermsAgreement', practiceID!, guarantor!.id, agreement);
          // On `'found'` the method calls itself once more. `_added` is set by then, so that call
          // takes the update branch and sends the present values to the existing dependant.
          const outcome = await this.runTransitionAction('addDependent', guarantor!, data);
          // An earlier press has added the dependant, perhaps with other values.
          if (outcome === 'found') return this._saveDependent(entered);
        }
        // Waits under the same name that the save button checks, so the button still shows as
        // waiting while the next page opens.
        await this.waitOn('transition', () => this.navigateNext());
      }

      async createTermsAgreementAction(practiceID: ID, userID: ID, terms: string): Promise<void> {
        const agreements = [{ practiceID, terms, name: 'dependent_consent' }];
        await this.rarezeAPI('createUserTermsAgreements', { userID, agreements });
      }

      /**
       * Creates the dependant through `writeOnce` and tells whether this call sent the request or
       * an earlier one had already succeeded.
       */
      async addDependentAction(guarantor: User, dependent: DependentData): Promise<'sent' | 'found'> {
        const { address } = dependent;
        // Starts as `'found'` and is changed only inside `send`. If `writeOnce` gets its answer
        // from `find` instead, the value stays.
        let outcome: 'sent' | 'found' = 'found';
        const answer = await writeOnce(this.getStore(), {
          ...addingDependent(this, guarantor, dependent.first_name),
          send: () => {
            outcome = 'sent';
            return this.rarezeAPI('createUser', { userID: guarantor.id, address, dependent });
          },
        });
        // Set before the store and the session are updated: if one of those fails, the next press
        // updates this dependant instead of adding another.
        this._added = answer?.users?.find(({ id }) => id === Number(answer.dependent_id));
        await this._actFor(answer?.dependent_id, answer?.users, answer?.addresses);
        return outcome;
      }

      async updateDependentAction(user: User, userData: DependentData): Promise<void> {
        const answer = await this.rarezeAPI('updateUser', { user, userData });
        // Uses the id of the given user, so the session changes even if the answer carries no
        // records.
        await this._actFor(user.id, answer?.users, answer?.addresses);
      }

      /** The pages that follow act for the dependant. */
      async _actFor(id: ID | undefined, users: User[] = [], addresses: Address[] = []): Promise<void> {
        // The records must be in the store before the session points to the dependant, or the
        // current user could not be looked up there.
        await this.getStore()?.multiDispatchUpdate({ data: { users, addresses } });
        // Without an id the session stays with the present user.
        if (id) await this.enterSession({ currentUserID: Number(id) });
      }

      _renderForm(): ReactNode {
        const { dependent, sameAddressAsGuarantor } = this.state;
        // The text is put inside a validation rule such as `required(message:...)`, where brackets
        // and commas have a meaning of their own, so it has to be escaped.
        const message = escapeSpecText(this.langTerm('you_must_confirm_the_guarantor_agreement'));
        return (
          <Form
            guarded
            ref={this.setFormReference}
            columns={12}
            style={this.style('form', this.isMobileView && 'belowHeaderBar')}
          >
            {NAME_FIELDS.map((name) => (
              <TextField
                key={name.field}
                {...name}
                caption={this.langTerm(name.field)}
                value={dependent?.[name.field]}
                autoCapitalize="words"
                autoFill={false}
              />
            ))}
            <DateField
              field="dob"
              testID="dependentDob"
              caption={this.langTerm('date_of_birth')}
              validate="required,age(max:120)"
              allowFutureDate={false}
              value={dependent?.dob}
              colSpan={4}
            />
            <GenderField
              field="gender"
              testID="dependentGender"
              caption={this.langTerm('sex')}
              validate="required"
              value={dependent?.gender}
              colSpan={3}
            />
            <CheckBoxField
              field="address_same_as_user"
              testID="dependentAddressSameAsUser"
              caption={this.langTerm('dependent_address_same_as_mine')}
              captionInteractable
              onChange={(isSame) => this.setState({ sameAddressAsGuarantor: Boolean(isSame) })}
              colSpan={6}
            />
            {!sameAddressAsGuarantor && (
              <AddressField
                field="address"
                testID="dependentAddress"
                validate="required"
                value={dependent?.address}
                colSpan={12}
              />
            )}
            <CheckBoxField
              field="accept_terms"
              testID="dependentAcceptTerms"
              caption={this.getAgreement()}
              captionInteractable
              validate={`required(message:${message}),truthy(message:${message})`}
              style={this.style('consent')}
              colSpan={12}
            />
          </Form>
        );
      }

      override render(): ReactNode {
        // On a phone the page draws no header of its own; the form gets the `belowHeaderBar` style
        // instead.
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            {!this.isMobileView && <PageHeader {...this.getPageHeaderProps()} />}
            {this._renderForm()}
            <NavigationButtons vertical={this.isMobileView}>
              {this.renderGoBackButton()}
              <Button
                caption={this.langTerm('save')}
                testID="sendDependentData"
                eventID="addDependent"
                actionable
                waiting={this.isWaiting('transition')}
                onPress={this.addDependent}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({ addDependent: route, addDependentMyAccount: route, updateDependent: route }),
);
