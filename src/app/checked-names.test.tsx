// The compiler runs the first half of this file: a line after `@ts-expect-error` that compiles fails `npm run check`.
import { expect, it } from 'vitest';
import { type DynamicFieldDefinition, registerModals, Slate } from '@/app/kit';
import { componentFactory, type Handler, mixinFactory, type ResolvableProp } from '@/framework';
import { langTerm, type TermReference } from '@/language';
import { computedRoute } from '@/navigation';
import type { Visit } from '@/store';

interface CounterProps {
  caption?: ResolvableProp<string>;
  onSave?: Handler<{ count: number }>;
}

/**
 * The parent for the checks below. Its methods are there to be compiled and nothing here calls
 * them; lines without a directive show what must stay allowed, the others what must be refused.
 */
const Counter = componentFactory(
  'Counter',
  ({ Parent }) =>
    class Counter extends Parent<CounterProps, { count: number }> {
      stateKeys() {
        // State can be read by key with a default or by an object of defaults, and both must give
        // a number for this sum to compile.
        this.setState({ count: this.getState('count', 0) + this.getState({ count: 0 }).count });
        // @ts-expect-error
        this.getState('cuont');
        // @ts-expect-error
        this.getState('cuont', 0);
        // @ts-expect-error
        this.getState({ count: 0, cuont: 0 });
        // @ts-expect-error
        this.setState({ count: 1, cuont: 1 });
        // @ts-expect-error
        this.setStatePassive({ cuont: 1 });
        // @ts-expect-error
        this.setState({ count: 'one' });
      }

      callbackNames() {
        // The argument has to fit the type in Handler. Below, testID is refused although
        // components take it as a prop, because it is no callback.
        this.callProvidedCallback('onSave', { count: 1 });
        // @ts-expect-error
        this.callProvidedCallback('onSvae');
        // @ts-expect-error
        this.hasProvidedCallback('onSvae');
        // @ts-expect-error
        this.callProvidedCallback('testID');
      }

      /**
       * Run under its name without "Action". It gives a list of numbers, which the checks below
       * rely on.
       */
      async saveVisitAction(visit: Visit, count?: number) {
        return [visit.id + (count ?? 0)];
      }

      /**
       * The refused calls are, in turn, a misspelt name, an id where the visit belongs, a missing
       * visit, and a result taken for a string.
       */
      async actionNames(visit: Visit): Promise<number[]> {
        // @ts-expect-error
        void this.runAction('saveViist', visit);
        // @ts-expect-error
        void this.runDataAction('saveVisit', visit.id);
        // @ts-expect-error
        void this.runTransitionAction('saveVisit');
        // @ts-expect-error
        const answer: string = await this.runNamedAction('saveVisit', visit);
        // The long form must type arguments and result as the short one does: count may be given,
        // and the answer must fit number[].
        return answer ? [] : this.runAction({ name: 'saveVisit', awaiting: 'data' }, visit, 1);
      }

      termKeys(): (string | TermReference | undefined)[] {
        // @ts-expect-error
        const field: DynamicFieldDefinition = { labelTerm: 'preferred_name' };
        // The return type is what gives the bare object at the end a type to be checked against.
        // In the list before it, one correct term must not excuse the wrong one.
        return [
          field.label ?? undefined,
          this.langTerm('logout'),
          this.getResolvedProp('caption')?.trim(),
          // @ts-expect-error
          this.langTerm('lgoout'),
          // @ts-expect-error
          langTerm(['logout', 'lgoout']),
          // @ts-expect-error
          { term: 'lgoout' },
        ];
      }

      /**
       * A modal's props are checked along with its name. The visit can't be left out, and a
       * misspelt optional prop is refused also when the modal is opened through the app.
       */
      modalNames(visit: Visit) {
        this.pushModal('VisitCancelReasonModal', { visit, autoClose: true });
        // Opening without props has to stay possible for a modal that requires none.
        this.pushModal('VideoSettingsModal');
        // @ts-expect-error
        this.pushModal('VisitCancelRaesonModal', { visit });
        // @ts-expect-error
        this.pushModal('VisitCancelReasonModal');
        // @ts-expect-error
        this.getApp()?.pushModal('VisitCancelReasonModal', { visit, beforeSumbit() {} });
      }

      routeNames(fromLink: string) {
        void this.navigateTo('auth/LoginPage');
        // A plain string is refused as a route, so a link known only at run time has to pass
        // through computedRoute.
        void this.navigateTo(computedRoute(fromLink));
        // @ts-expect-error
        void this.navigateTo(fromLink);
        // @ts-expect-error
        void this.navigateTo({ flow: 'atuh' });
        // @ts-expect-error
        void this.navigateNext({ page: 'LgoinPage' });
        // @ts-expect-error
        void this.rarezeAPI('getVsiit', { visitID: 1 });
      }
    },
);

// Declares no state type, so there is no key that it may set.
componentFactory(
  'Stateless',
  ({ Parent }) =>
    class Stateless extends Parent {
      stateKeys() {
        // @ts-expect-error
        this.setState({ count: 1 });
      }
    },
);

/**
 * Asks for no more than the openers above pass, so it may be registered under this name.
 */
const Cancel = componentFactory(
  'Cancel',
  ({ Parent }) => class extends Parent<{ visit: Visit; beforeSubmit?: Handler }> {},
);
/**
 * Requires a reason, which a caller of the registered modal would not know to pass.
 */
const Demanding = componentFactory(
  'Demanding',
  ({ Parent }) => class extends Parent<{ visit: Visit; reason: string }> {},
);
// A directive silences the compiler only: the refused registrations after this one still run when
// the file is loaded.
registerModals({ VisitCancelReasonModal: Cancel });
// @ts-expect-error
registerModals({ VisitCancelRaesonModal: Cancel });
// @ts-expect-error: no opener gives a reason
registerModals({ VisitCancelReasonModal: Demanding });

/**
 * The third type argument states what the mixin needs from the component it is put on, and
 * this.host is typed by it.
 */
const Greets = mixinFactory(
  'Greets',
  ({ Parent }) =>
    class Greets extends Parent<{}, {}, { getName(): string }> {
      greet() {
        return `Hello ${this.host.getName()}`;
      }
    },
);

/**
 * Listing Greets below is what makes greet known here, both for override and for super. What
 * Greets asks of its host is passed on to whoever uses Shouts.
 */
const Shouts = mixinFactory(
  'Shouts',
  ({ Parent }) =>
    class Shouts extends Parent {
      override greet() {
        return `${super.greet()}!`;
      }
    },
  { mixins: [Greets] },
);

// @ts-expect-error: it lacks what the mixin under its mixin asks of its host
componentFactory('Nameless', ({ Parent }) => class extends Parent {}, { mixins: [Shouts] });

it('gives a mixin its host, and takes in the mixin under it once', () => {
  // Shouts is listed twice, and Greets both by itself and under Shouts.
  const Greeter = componentFactory(
    'Greeter',
    ({ Parent }) =>
      class Greeter extends Parent {
        getName() {
          return 'Ada';
        }
      },
    { parent: Counter, mixins: [Shouts, Greets, Shouts] },
  );
  // Applying Shouts twice would give "Hello Ada!!". The name comes from the host's getName, so
  // this also proves that the host is reached.
  expect(new Greeter({}).greet()).toBe('Hello Ada!');
});

it('refuses a mixin over a component that is not of its kind', () => {
  // Overrides a method of Slate and calls it through super, so it makes sense only over a
  // component that has it.
  const GoesBack = mixinFactory(
    'GoesBack',
    ({ Parent }) =>
      class GoesBack extends Parent {
        override canNavigateBack() {
          return !super.canNavigateBack();
        }
      },
    { parent: Slate },
  );
  // Returns a function, as expect has to make the call itself to catch what it throws.
  const over = (parent: typeof Slate | typeof Counter) => () => GoesBack.apply(parent);
  // Slate itself is accepted, not just components derived from it; Counter was made without Slate
  // as its parent.
  expect(over(Slate)).not.toThrow();
  expect(over(Counter)).toThrow('descends from Slate');
});
