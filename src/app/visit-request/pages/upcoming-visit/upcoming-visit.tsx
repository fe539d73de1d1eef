/*
 * Draws the patient's home and carries out what its rows offer. The store's selectors fill the
 * state, and the server is asked on mounting when the store knows neither a booked visit nor one
 * under way. Visits under way come first, each with a button back into the call, followed by the
 * booked ones split into today's and later ones. A press ends either in joining the visit or in
 * opening it and moving on to another flow, and both paths do nothing while the page is waiting.
 * Cancelling goes through a drawer whose result comes back to the page.
 */
import moment from 'moment';
import { Fragment, type ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, LoadingSpinner, PageHeader } from '@/app/kit';
import { needsLocationConfirmation, VisitActions, VisitRow } from '@/app/visits';
import { getMediaAsset, Image, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import { pageFactory, type RouteTarget } from '@/navigation';
import {
  type DrawerResult,
  isVisitImpending,
  openVisit,
  type Practice,
  type Visit,
  type VisitTypeMembership,
} from '@/store';
import { upcomingVisitRoutes } from './routes';
import { upcomingVisitPageStyles } from './upcoming-visit-styles';

interface UpcomingVisitState {
  /** The booked visits, the earliest first. */
  scheduledVisits: readonly Visit[];
  /**
   * Searched for each row to learn whether the patient may move the appointment.
   */
  memberships: readonly VisitTypeMembership[];
  /** True when the account belongs to several: then each visit shows the name of its practice. */
  hasPractices: boolean;
  /**
   * Searched by id for the practice name above a row.
   */
  practices: readonly Practice[];
  /**
   * Drawn above the lists. They also keep the picture for an empty home away.
   */
  visitsUnderWay: readonly Visit[];
  /** Why the visits could not be read. */
  failure?: string;
}

/**
 * What a row hands to its callbacks. They act on this visit and not on the session's current one.
 */
interface RowEvent {
  visit: Visit;
}

/** The patient's home: the booked visits of the whole family. */
pageFactory(
  upcomingVisitPageStyles,
  'UpcomingVisitPage',
  ({ Parent }) =>
    class UpcomingVisitPage extends Parent<object, UpcomingVisitState> {
      /**
       * The container around the visits scrolls by itself, so the scene around it must not scroll
       * as well.
       */
      static override defaultProps = { disableSceneScrolling: true };

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // Counts the practices of the account: two ids give true, while one id, an empty list or
        // no account gives false.
        return this.own(super.resolveState(context), {
          scheduledVisits: selectors.getScheduledVisits(state, true),
          memberships: selectors.getVisitTypeMemberships(state),
          hasPractices: (selectors.getMasterUser(state)?.practice_ids?.length ?? 0) > 1,
          practices: selectors.getPractices(state),
          visitsUnderWay: selectors.getFamilyVisitsUnderWay(state),
          ...this.getState({ failure: undefined }),
        });
      }

      override componentMounting() {
        super.componentMounting();
        this.switchToNuv('patient/upcoming_visits', undefined, 'UpcomingVisitPage');
        // One known visit of either kind is enough to skip the request below.
        const { scheduledVisits, visitsUnderWay } = this.state;
        if (scheduledVisits.length > 0 || visitsUnderWay.length > 0) return;
        // While this wait lasts, renderUpcomingVisits draws the spinner in place of the lists. A
        // failure is kept as text and later takes the place of the "no visits" message.
        this.waitOn('data', async () => {
          const answer = await this.rarezeAPI('getScheduledVisitsForPatients', {});
          await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
        }).catch((error) => this.setState({ failure: this.getErrorMessage(error) }));
      }

      // ---------------------------------------------------------------- what a row offers

      onStart({ visit }: RowEvent): void {
        // A visit that needs its location confirmed goes to the drawer first. The answer arrives
        // in onGeolocationDrawerResult, which joins or cancels.
        if (needsLocationConfirmation(visit)) this.specifyLocation(visit);
        else this._join(visit);
      }

      onSelectVisit({ visit }: RowEvent): void {
        // In the wide view a press on the row does nothing here, and joining is left to the row's
        // own button. On a phone the card joins once the visit is impending.
        if (this.isMobileView && isVisitImpending(visit)) this._join(visit);
      }

      /**
       * The one way into a call for the start button, the card, the drawer and the button of a
       * visit under way. A second press while the first still works is dropped by the waiting
       * check.
       */
      _join(visit: Visit): void {
        // Each step shows its own failure.
        if (!this.isWaiting()) this.changePracticeAndJoinVisit(visit).catch(() => undefined);
      }

      onDecline({ visit }: RowEvent): void {
        // Cancels nothing yet. The reason is asked in a drawer, and onCancelVisitDrawerResult acts
        // on the answer.
        this.askCancelVisitReason(visit);
      }

      onReSchedule({ visit }: RowEvent): Promise<void> {
        return this._open(visit, { flow: 'editVisit', page: 'ScheduleVisitPage' });
      }

      onConfirm({ visit }: RowEvent): Promise<void> {
        return this._open(visit, { flow: 'confirmVisit' });
      }

      /**
       * Opens the visit first and navigates afterwards, since the target flow works on the visit
       * that is open. A failure counts as false, so the patient then stays on this page.
       */
      async _open(visit: Visit, route: RouteTarget): Promise<void> {
        if (this.isWaiting()) return;
        const isOpen = await this.runDataAction('openVisit', visit).catch(() => false);
        if (isOpen) await this.navigateTo(route);
      }

      /**
       * The work behind the 'openVisit' action that _open runs. Its boolean decides there whether
       * the page changes.
       */
      openVisitAction(visit: Visit): Promise<boolean> {
        return openVisit.call(this, visit);
      }

      override onCancelVisitDrawerResult({ action, visit }: DrawerResult): void {
        // Another action than 'submit', such as closing the drawer, leaves the visit booked.
        if (visit && action === 'submit') this.cancelScheduledVisit(visit);
      }

      override onGeolocationDrawerResult({ action, visit }: DrawerResult): void {
        // In this drawer 'cancel' gives up the visit itself and doesn't just close the question.
        if (visit && action === 'cancel') this.cancelScheduledVisit(visit);
        // Joins directly, because going through onStart could ask for the location again.
        if (visit && action === 'continue') this._join(visit);
      }

      // ---------------------------------------------------------------- drawing

      _renderRow(visit: Visit): ReactNode {
        const { scheduledVisits, memberships, hasPractices, practices } = this.state;
        // Both the visit type and the preferred provider must match. When no membership does, the
        // flag below reads as undefined and rescheduling stays on offer.
        const membership = memberships.find(
          ({ visit_type_id, user_id }) =>
            visit_type_id === visit.visit_type_id && user_id === visit.preferred_physician_id,
        );
        // The index is the place in the whole list and not in the section: after two visits today,
        // the first future one gets 2. It is found by identity, which works because filtering
        // keeps the same objects.
        return (
          <Fragment key={visit.id}>
            {hasPractices && (
              <AdvancedText style={this.style('practice')}>
                {practices.find(({ id }) => id === visit.practice_id)?.name}
              </AdvancedText>
            )}
            <VisitRow
              visit={visit}
              index={scheduledVisits.indexOf(visit)}
              isPatient
              isUpcoming
              forcePatientView
              newUpcomingVisit
              onDecline={this.onDecline}
              onReSchedule={membership?.unschedulable_for_patients ? undefined : this.onReSchedule}
              onStart={this.onStart}
              onConfirm={this.onConfirm}
              onSelect={this.onSelectVisit}
            />
            {!this.isMobileView && <ContainerView style={this.style('listRowSeparator')} />}
          </Fragment>
        );
      }

      _renderList(title: TermKey, none: TermKey, visits: readonly Visit[]): ReactNode {
        // In the wide view a line follows the heading and every row draws its own below it. On a
        // phone the line appears just under the text of an empty section.
        return (
          <>
            <AdvancedText role="heading" style={this.style('sectionTitle')}>
              {this.langTerm(title)}
            </AdvancedText>
            {visits.length === 0 && (
              <AdvancedText style={this.style('emptyList')}>{this.langTerm(none)}</AdvancedText>
            )}
            {(visits.length === 0 || !this.isMobileView) && (
              <ContainerView style={this.style('listRowSeparator')} />
            )}
            {visits.map(this._renderRow)}
          </>
        );
      }

      /** The way back into a call that the patient has left. The lists hold only visits that have not begun. */
      renderVisitUnderWay(visit: Visit): ReactNode {
        // The button is disabled while the page waits, in step with _join, which would ignore the
        // press.
        return (
          <ContainerView key={visit.id} style={this.style('underWay')}>
            <ContainerView style={this.style('underWayTexts')}>
              <AdvancedText role="heading" style={this.style('underWayTitle')}>
                {this.langTerm('visit_under_way')}
              </AdvancedText>
              <AdvancedText style={this.style('text')}>
                {this.getPatientInHand(visit.id)?.full_name}
              </AdvancedText>
            </ContainerView>
            <Button
              caption={this.langTerm('join_visit')}
              leftIcon="fas-fa-video"
              testID="rejoinVisit"
              disabled={this.isWaiting()}
              onPress={() => this._join(visit)}
            />
          </ContainerView>
        );
      }

      renderUpcomingVisits(): ReactNode {
        const { scheduledVisits, failure } = this.state;
        // Waiting is checked before the empty list, or the patient would read that nothing is
        // scheduled while the visits are still being loaded.
        if (this.isWaiting()) return <LoadingSpinner size="large" containerStyle={this.style('middle')} />;
        if (scheduledVisits.length === 0) {
          // With a call under way above, neither the picture nor the "no visits" text would fit,
          // so an empty block fills the space.
          if (this.state.visitsUnderWay.length > 0) return <ContainerView style={this.style('middle')} />;
          const picture = getMediaAsset(this.isMobileView ? 'reception-desk' : 'reception-desk-desktop');
          return (
            <ContainerView style={this.style('middle')}>
              <Image source={picture} resizeMode="contain" style={this.style('picture')} />
              <AdvancedText style={this.style('middleText')}>
                {failure ?? this.langTerm('no_visits_have_been_scheduled')}
              </AdvancedText>
            </ContainerView>
          );
        }
        // Compares calendar days, not hours: at 23:30 a visit at 00:15 belongs to the future ones.
        // The two filters are opposites, so a visit lands in exactly one section.
        const isToday = (visit: Visit) => moment().isSame(visit.scheduled_at, 'day');
        return (
          <>
            {this._renderList('todays_visits', 'no_scheduled_visits_today', scheduledVisits.filter(isToday))}
            {this._renderList(
              'future_visits',
              'no_future_visits',
              scheduledVisits.filter((visit) => !isToday(visit)),
            )}
          </>
        );
      }

      /**
       * Visits under way stay outside renderUpcomingVisits, so they remain visible while its
       * spinner shows.
       */
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            {!this.isMobileView && (
              <ContainerView style={this.style('headerContainer')}>
                <PageHeader {...this.getPageHeaderProps()} />
              </ContainerView>
            )}
            <ContainerView
              enableScrolling
              style={this.style('visitsContainer')}
              contentContainerStyle={this.style('visitsContent')}
            >
              {this.state.visitsUnderWay.map(this.renderVisitUnderWay)}
              {this.renderUpcomingVisits()}
            </ContainerView>
            {this.renderDrawers()}
          </ContainerView>,
        );
      }
    },
  () => upcomingVisitRoutes,
  { mixins: [VisitActions] },
);
