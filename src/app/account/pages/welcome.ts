import { InsuranceActions } from '@/app/billing';
import { UserActions } from '@/app/people';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import { alreadyShown } from '../already-shown';

/** Ends an enrollment: tells the service that the profile is complete, and leads on. */
export const Welcome = mixinFactory(
  'Welcome',
  ({ Parent }) =>
    class Welcome extends Parent<{}, { waiting: boolean }> {
      override resolveState(context: ResolveContext): Values {
        return { ...super.resolveState(context), ...this.getState({ waiting: false }) };
      }

      onNext(): void {
        this.setState({ waiting: true });
        this.delay(() => this._welcomeAndGoOn().catch(alreadyShown), 50, 'onNext');
      }

      async _welcomeAndGoOn(): Promise<void> {
        try {
          await this.runNamedAction('welcome', this.state.user!.id);
          await this.navigateNext();
        } finally {
          this.setState({ waiting: false });
        }
      }
    },
  { mixins: [UserActions, InsuranceActions] },
);
