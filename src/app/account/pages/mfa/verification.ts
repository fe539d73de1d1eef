import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { RouteDeclaration } from '@/navigation';
import { type ID, maskEmailAddress, maskPhoneNumber, type StoreState, type User } from '@/store';

type VerificationRecord = StoreState['data']['session']['mfa'];

interface VerificationState {
  currentMFAUser: User | undefined;
  mfa: VerificationRecord;
}

export const verificationRoute: RouteDeclaration = {
  area: 'registration',
  title: { term: 'account_verification' },
  pageType: 'enrollment',
  hasSideMenu: true,
  step: { caption: { term: 'account_setup' } },
};

/** Where the practice's record says that its owner can be reached, masked; empty where it can't. */
export function getDestinations({ data: { auth } }: VerificationRecord) {
  return { sms: maskPhone(auth?.sms), voice: maskPhone(auth?.voice), email: maskEmailAddress(auth?.email) };
}

/** A number that the service has masked already would lose its shape. */
const maskPhone = (phone: string | null | undefined) =>
  !phone || /x/i.test(phone) ? (phone ?? '') : maskPhoneNumber(phone);

/** What both pages of the identity check know and do. */
export const Verification = mixinFactory(
  'Verification',
  ({ Parent }) =>
    class Verification extends Parent<{}, VerificationState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          currentMFAUser: selectors.getFirstUserForMFA(state) ?? selectors.getCurrentUser(state),
          mfa: state.data.session.mfa,
        });
      }

      async sendCodeAction(userID: ID, patientID: ID | undefined, type: string): Promise<void> {
        await this.rarezeAPI('sendCode', { userID, patientID, type });
      }
    },
);
