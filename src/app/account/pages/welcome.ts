/*
 * Gives closing pages an onNext that marks them as waiting, runs the 'welcome' action for the
 * current user and then navigates on.
 */
import { InsuranceActions } from '@/app/billing';
import { UserActions } from '@/app/people';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';

/** Ends an enrollment: tells the service that the profile is complete, and leads on. */
export const Welcome = mixinFactory(
  'Welcome',
  ({ Parent }) =>
    class Welcome extends Parent<{}, { waiting: boolean }> {
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), this.getState({ waiting: false }));
      }

      onNext(): Promise<void> {
        this.setState({ waiting: true });
        // The work starts 50 ms later, after waiting has been set.
        return this.delay(this._welcomeAndGoOn, 50, 'onNext');
      }

      async _welcomeAndGoOn(): Promise<void> {
        try {
          // Navigation waits for this action; if it fails, the page stays.
          await this.runNamedAction('welcome', this.state.user!.id);
          await this.navigateNext();
        } finally {
          // Also runs after a failure, so the button can be pressed again.
          this.setState({ waiting: false });
        }
      }
    },
  { mixins: [UserActions, InsuranceActions] },
);
