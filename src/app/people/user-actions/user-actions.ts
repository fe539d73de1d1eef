import {
  type FormData,
  mixinFactory,
  type ResolveContext,
  type StoreContext,
  type Values,
} from '@/framework';
import { type Address, type ID, type Insurance, isPatientUser, type PHIRecord, type User } from '@/store';
import { noe } from '@/utils';
import { hasDeviatedFromInsuranceInfo, type PersonalDetails, toPolicyHolder } from './policy-holder';

/** The changed fields of a user, as a form gives them. */
export interface UserData extends PersonalDetails, FormData {
  address?: Partial<Address> | null;
  /** "en" or "es". */
  language?: string;
  timezone?: string | null;
}

export interface UpdateUserOptions {
  /** Without it the host's form is read. */
  userData?: UserData;
  /** The form that the data come from, and that tells what was changed. */
  formReferenceName?: string;
  user?: User;
  /** Sends the data even when nothing has changed. */
  force?: boolean;
  awaitingState?: string;
  /** Each of these steps runs unless it is false. */
  verifyInsurance?: boolean;
  showSuccessToast?: boolean;
}

export interface UpdateUserResult {
  success: true;
  /** An alert is open that leads to the insurance form. */
  willNavigate: boolean;
}

interface UserActionsState {
  user: User | undefined;
  address: Address | undefined;
  familyAccounts: boolean;
  healthRecord: PHIRecord | undefined;
  isInsuranceRequired: boolean;
}

/** `InsuranceActions` brings these. */
interface Host {
  cleanupInsuranceData(insurance: Insurance): Insurance;
  updateInsuranceDataAction(...args: never[]): Promise<unknown>;
}

/** Records hold "04103-1234" or "041031234". */
const toDigits = (zip: string | null | undefined) => zip?.replace('-', '');

/** Changes a user's own record, and keeps the time zone and a patient's insurance in step with it. */
export const UserActions = mixinFactory(
  'UserActions',
  ({ Parent }) =>
    class UserActions extends Parent<{}, UserActionsState, Host> {
      /** Whom the screen is about. */
      getUser({ state, selectors }: Pick<StoreContext, 'state' | 'selectors'>): User | undefined {
        return selectors.getCurrentUser(state);
      }

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const user = this.getUser(context);
        return this.own(super.resolveState(context), {
          user,
          address: selectors.getUserAddress(state, user),
          familyAccounts: Boolean(selectors.getPracticePreferenceValue(state, 'family_accounts')),
          healthRecord: selectors.getUserHealthRecord(state, user),
          isInsuranceRequired: selectors.isInsuranceRequired(state),
        });
      }

      override componentMounted() {
        super.componentMounted();
        // Loaded ahead of its use. What needs the document reads it again, and shows a failure then.
        this.getHealthDocument(this.state.healthRecord, { awaitingState: false }).catch(() => {});
      }

      async updateUserAction(user: User, userData: UserData): Promise<void> {
        const answer = await this.rarezeAPI('updateUser', { user, userData });
        await this.getStore()?.multiDispatchUpdate({ data: answer });
      }

      /** Rejects when a step fails; the failure has been shown by then. */
      async updateUser(options: UpdateUserOptions = {}): Promise<UpdateUserResult> {
        const { force, awaitingState: awaiting = 'transition', showSuccessToast = true } = options;
        const form = options.formReferenceName;
        const data = options.userData ?? (await this.getFormData<UserData>(true, form));
        const user = options.user ?? this.getStore((context) => this.getUser(context));
        // The field for the language has saved it as it was chosen.
        const onFile = { ...user, address: this.state.address, language: data.language };
        const changes = force ? data : this.getChangedData(data, onFile, form);
        if (!force && noe(changes)) return { success: true, willNavigate: false };

        const zip = this.state.address?.zip;
        const isInsured =
          isPatientUser(user) && this.state.isInsuranceRequired && options.verifyInsurance !== false;
        await this.runAction({ name: 'updateUser', awaiting }, user!, changes);
        const hasDeviated = isInsured && (await this._renamePolicyHolder(user!, changes, awaiting));
        const hasMoved =
          isInsured && data.address !== undefined && toDigits(data.address?.zip) !== toDigits(zip);

        const willNavigate = showSuccessToast && (hasDeviated || hasMoved);
        if (willNavigate)
          this._askToVerifyAgain(user, data.first_name || user?.first_name || this.langTerm('patient'));
        else if (showSuccessToast) this.showToastSuccess(this.langTerm('successfully_updated_information'));
        return { success: true, willNavigate };
      }

      /** Brings the policy that the patient holds up to date, and answers whether that was needed. */
      async _renamePolicyHolder(user: User, changes: UserData, awaiting: string): Promise<boolean> {
        const holder = toPolicyHolder(changes);
        if (noe(holder)) return false;
        const { healthRecord, practiceID } =
          this.getStore(({ state, selectors }) => ({
            healthRecord: selectors.getUserHealthRecord(state, user),
            practiceID: selectors.getCurrentPracticeID(state),
          })) ?? {};
        const read = () => this.getHealthDocument(healthRecord, { awaitingState: false, force: true });
        const document = await this.attempt('compareInsurance', () => this.waitOn(awaiting, read));
        if (!hasDeviatedFromInsuranceInfo(document?.insurance, changes)) return false;
        const insuranceData = this.host.cleanupInsuranceData(holder);
        await this.runComputedAction(
          { name: 'updateInsuranceData', awaiting },
          { practiceID, userID: user.id, healthRecord, insuranceData },
        );
        return true;
      }

      _askToVerifyAgain(user: User | undefined, name: string): void {
        this.showAlertModal({
          title: this.langTerm('insurance_changes_made_to_personal_information', { name }),
          message: this.langTerm('insurance_please_reverify_most_recent_changes', { name }),
          onClose: () => {
            // Once a parent acts for a child, the insurance form would be the child's.
            if (this.getStore(({ state, selectors }) => selectors.getCurrentUserID(state)) !== user?.id)
              return;
            void this.navigateTo(
              this.isMobileView
                ? { flow: 'account', page: 'InsurancePage', props: { mode: 'insuranceForm' } }
                : { flow: 'account', page: 'MyAccountPage', props: { areaSubMode: 'insurance' } },
            );
          },
        });
      }

      async welcomeAction(userID: ID): Promise<void> {
        try {
          const answer = await this.rarezeAPI('welcomeUser', { userID });
          await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
        } catch (error) {
          console.error('The welcome could not be sent:', this.getErrorMessage(error));
        }
      }
    },
);
