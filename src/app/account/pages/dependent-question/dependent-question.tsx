/*
 * Registers a page that asks whether a visit booked under a person's own account is really meant
 * for a dependant. A yes runs the transfer, which settles on a child first and only then moves the
 * visits that still wait; a no skips all of that. Both answers end in navigateNext. The page's
 * state supplies the visit and the user, while the transfer asks the store afresh for the child
 * and for the waiting visits, because its own steps change them.
 */
import { writeOnce } from '@/api';
import type { BasePage } from '@/app/chrome';
import { type ResolveContext, rarezeStyleFactory, type StyleSheet, type Values } from '@/framework';
import { pageFactory } from '@/navigation';
import { type User, updateVisitPatient, type Visit } from '@/store';
import { capitalize } from '@/utils';
import { addingDependent, findChildOfSameName } from '../adding-dependent';

/**
 * Either may be undefined when its selector finds nothing. onAnswer passes both on as present, so
 * a yes needs both.
 */
interface DependentQuestionState {
  currentUser: User | undefined;
  visit: Visit | undefined;
}

const dependentQuestionStyles = (baseSheet: StyleSheet) => rarezeStyleFactory(() => ({}), baseSheet);

/** Asks whether the patient for whom visits were booked is in fact a dependant of the person who registered. */
pageFactory(
  dependentQuestionStyles,
  'DependentQuestionPage',
  ({ Parent }) =>
    class DependentQuestionPage extends Parent<{ loadingMessage?: string }, DependentQuestionState> {
      /**
       * The spread comes last, so a loadingMessage among the inherited props wins over this
       * default.
       */
      override resolveProps(...args: Parameters<BasePage['resolveProps']>): this['props'] {
        const loadingMessage = this.langTerm('creating_your_dependents_account');
        return { loadingMessage, ...super.resolveProps(...args) };
      }

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          currentUser: selectors.getCurrentUser(state),
          visit: selectors.getCurrentUserScheduledVisitRequiresPatientConfirmation(state),
        });
      }

      async onAnswer(isDependent: boolean): Promise<void> {
        // Taken before the transfer starts, since the transfer gives this visit another patient in
        // the store and the selector may then no longer find it.
        const { visit, currentUser } = this.state;
        if (isDependent) await this.runTransitionAction('transferVisit', visit!, currentUser!);
        await this.navigateNext();
      }

      onNo(): Promise<void> {
        return this.onAnswer(false);
      }

      onYes(): Promise<void> {
        return this.onAnswer(true);
      }

      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        const own = {
          pageIcon: 'fal-fa-user-shield',
          pageTitle: this.langTerm('before_we_get_started'),
          pageDescription: this.langTerm('we_need_to_know_if_firstname_is_a_dependent', {
            firstName: capitalize(this.state.currentUser?.first_name),
          }),
        };
        return super.getPageHeaderProps(own, ...overrides);
      }

      /** The practice may have booked several visits for the child, and an earlier try may have moved only the first. */
      async transferVisitAction(visit: Visit, user: User): Promise<void> {
        // A child made by an earlier try is found here, so a retry makes no second one. With three
        // visits waiting and a failure after the first was moved, the retry skips the creation and
        // goes on to the other two.
        const known = this.getStore((context) => findChildOfSameName(context, user));
        const dependent = known ?? (await this._transferToNewDependent(visit, user));
        // Must come after the child is settled: a new child's first visit has its new patient in
        // the store by then.
        const waiting = this.getStore(({ state, selectors }) =>
          selectors.getPatientScheduledVisits(state, user).filter((each) => each.needs_patient_confirmation),
        );
        // Moved one after the other, so a failure leaves the earlier visits moved and the later
        // ones still waiting for the next try.
        for (const each of waiting ?? []) await updateVisitPatient.call(this, each, dependent, user);
      }

      async _transferToNewDependent(visit: Visit, user: User): Promise<User> {
        const answer = await writeOnce(this.getStore(), {
          ...addingDependent(this, user, user.first_name),
          // Stands after the spread, so this request is the one used even if addingDependent
          // brings a send of its own.
          send: () => this.rarezeAPI('transferVisit', { visitID: visit.id }),
        });
        const dependent = answer?.dependent;
        // Has to end the method, as the lines below read the child's id. The store is untouched at
        // this point.
        if (!dependent) this.throwError('API', this.langTerm('error_generic_error_message'));
        const holder = { id: user.id, dependents: [dependent] };
        // Awaited because transferVisitAction reads the waiting visits from the store straight
        // afterwards.
        await this.getStore()?.multiDispatchUpdate({
          data: { visits: [{ id: visit.id, patient_id: dependent.id }], users: [holder, dependent] },
        });
        return dependent;
      }
    },
  () => ({
    enrollment: {
      area: 'nli',
      headTitle: { term: 'enrollment' },
      pageType: 'question',
      hasSideMenu: false,
      // Going back shows the page without further conditions. Going forward needs a visit to
      // confirm, family accounts switched on and a profile that isn't valid yet; if one of them is
      // missing, the question is passed over.
      shouldMount: ({ direction, state, selectors }) =>
        direction === 'back' ||
        Boolean(
          selectors.getCurrentUserScheduledVisitRequiresPatientConfirmation(state) &&
            selectors.getPracticePreferenceValue(state, 'family_accounts') &&
            !selectors.getCurrentUser(state)?.profile_valid,
        ),
      next: { page: 'PersonalInfoPage', reset: true },
    },
  }),
);
