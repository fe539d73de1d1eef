import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { StoreState } from '@/store';
import { get } from '@/utils';

export type UnlockState = StoreState['data']['session']['unlock'];

/** Opens a locked account again with a code that goes to the person's telephone. */
export const MFAUnlock = mixinFactory(
  'MFAUnlock',
  ({ Parent }) =>
    class MFAUnlock extends Parent<{}, { mfa: Partial<UnlockState> }> {
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), { mfa: context.resolve('data.session.unlock', {}) });
      }

      getMFAData(): Partial<UnlockState> {
        return this.state.mfa;
      }

      getMFAEmail(): string {
        return this.getMFAData().email ?? '';
      }

      /** The end of the telephone number that the code goes to. */
      getSMSLastFour(): string {
        return (get<string | null>(this.getMFAData(), 'data.auth.sms') || '0000').slice(-4);
      }

      getMFAType(): string {
        return this.getMFAData().optionType ?? '';
      }

      sendUnlockCode(): Promise<unknown> {
        return this.runTransitionAction('sendUnlockCode');
      }

      async sendUnlockCodeAction(email = this.getMFAEmail(), type = this.getMFAType()) {
        return this.rarezeAPI('sendUnlockCode', { email, type });
      }

      onResendPress(): Promise<unknown> {
        return this.runNamedAction('sendUnlockCode');
      }

      async onVerifyPress(): Promise<unknown> {
        const { confirm_code } = await this.getFormData();
        return this.runNamedAction('verifyCode', String(confirm_code));
      }

      async verifyCodeAction(token: string, email = this.getMFAEmail()) {
        return this.rarezeAPI('verifyUnlockCode', { email, token });
      }

      getRecoveryPhoneNumber(email?: string): Promise<unknown> {
        return this.runNamedAction('getRecoveryPhoneNumber', email);
      }

      async getRecoveryPhoneNumberAction(email = this.getMFAEmail()) {
        const answer = await this.rarezeAPI('getRecoveryPhoneNumber', { email });
        await this.enterSession({ unlock: { data: { ...answer?.data?.[0] } } });
      }
    },
);
