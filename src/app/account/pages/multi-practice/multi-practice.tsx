/*
 * Lets a person who belongs to several practices switch to another of them. Mounting loads the
 * practices named by the current user's ids, and the select box offers them without the current
 * one. A choice is only held in state until the continue button hands it to the app's
 * changePractice. The page is left for the patient's or provider's home only if that reports done.
 */
import type { ReactNode } from 'react';
import type { BasePage } from '@/app/chrome';
import { Button, ContainerView, Form, NavigationButtons, PageHeader, SelectBoxField } from '@/app/kit';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory } from '@/navigation';
import type { Practice, User } from '@/store';
import { columnPageStyles } from '../page-styles';

interface MultiPracticeState {
  currentUser: User | undefined;
  currentPractice: Practice | undefined;
  /**
   * Empty until the request has answered.
   */
  practices: readonly Practice[];
  /**
   * Null until a listed practice is picked, which keeps the continue button disabled.
   */
  chosen: Practice | null;
}

/**
 * With practices 3, 5 and 8 and 5 as the current one, 3 and 8 remain. It depends on its arguments
 * alone, so render can memoize it and keep the same list for the select box until one of them
 * changes.
 */
const without = (practices: readonly Practice[], currentID: number | undefined) =>
  practices.filter(({ id }) => id !== currentID);

/** Makes another of one's practices the current one. */
pageFactory(
  columnPageStyles,
  'MultiPracticePage',
  ({ Parent }) =>
    class MultiPracticePage extends Parent<{}, MultiPracticeState> {
      override getPageHeaderProps(...overrides: Parameters<BasePage['getPageHeaderProps']>) {
        const own = {
          pageIcon: 'fal-fa-building',
          pageTitle: this.langTerm('switch_practice'),
          pageDescription: this.langTerm('you_are_associated_with_multiple_practices'),
        };
        // The props go between the page's own values and the caller's overrides, so they take part
        // in the header as well.
        return super.getPageHeaderProps(own, this.props, ...overrides);
      }

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // The user and the practice come from the store, while the list and the choice belong to
        // the component and start out empty.
        return this.own(super.resolveState(context), {
          currentUser: selectors.getCurrentUser(state),
          currentPractice: selectors.getCurrentPractice(state),
          ...this.getState({ practices: [], chosen: null }),
        });
      }

      override componentMounting() {
        super.componentMounting();
        void this.runDataAction('loadPractices');
      }

      async loadPracticesAction(): Promise<void> {
        // Without a current user or any ids, the request still goes out with an empty list.
        const practiceIDs = this.state.currentUser?.practice_ids ?? [];
        // Pagination is turned off because the select box has no way to ask for a further page.
        const answer = await this.rarezeAPI('getPracticesBulk', { practiceIDs, lite: true, paginate: false });
        this.setState({ practices: answer?.data.practices ?? [] });
      }

      onChoose(practiceID: unknown): void {
        // Compared strictly, so the id must have the type it has in the list. An id that isn't
        // listed clears the choice.
        this.setState({ chosen: this.state.practices.find(({ id }) => id === practiceID) ?? null });
      }

      async onSelectPractice(): Promise<void> {
        const { chosen } = this.state;
        if (!chosen) return;
        // Waits under the name that render reads as isSwitching. If there is no app the result is
        // undefined, which the next line treats like any other outcome that isn't done: no
        // message, and the page stays.
        const change = await this.waitOn('transition', () => this.getApp()?.changePractice(chosen));
        if (change !== 'done') return;
        this.showToastSuccess(this.langTerm('practice_switched_successfully'));
        await this.navigateNext();
      }

      override render(): ReactNode {
        const { currentPractice, practices, chosen } = this.state;
        const isSwitching = this.isWaiting('transition');
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            <Form style={this.style('narrowForm')}>
              <SelectBoxField
                field="practice_id"
                testID="practiceSelect"
                caption={currentPractice?.name ?? this.langTerm('choose_practice')}
                options={this.memoize(without, practices, currentPractice?.id)}
                displayField="name"
                valueField="id"
                canClear={false}
                noOptional
                onChange={this.onChoose}
              />
            </Form>
            <NavigationButtons vertical={this.isMobileView}>
              {this.renderGoBackButton()}
              <Button
                caption={this.langTerm('continue')}
                eventID="practiceSelectContinue"
                testID="practiceSelectContinue"
                actionable
                disabled={isSwitching || !chosen}
                waiting={isSwitching}
                onPress={this.onSelectPractice}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    account: {
      area: 'account',
      title: { term: 'switch_practice' },
      // A function, so that the role is looked up when the page is left, after the switch, and not
      // when the page is registered.
      next: ({ state, selectors }) => ({
        flow: selectors.isCurrentUserAPatient(state) ? 'patientHome' : 'providerHome',
        reset: true,
      }),
    },
  }),
);
