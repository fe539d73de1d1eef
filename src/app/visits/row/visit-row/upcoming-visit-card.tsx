/*
 * Replaces a row's drawing with a patient's card. renderVisitRow picks the phone or the desktop
 * layout, and both combine the same texts, note and actions. Calls go both ways: the layouts ask
 * the host for texts and actions, while renderUpcomingVisitActions supplies the card's buttons,
 * which follow getUpcomingActions. State and handlers such as onStart come from outside this
 * mixin.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import { mixinFactory } from '@/framework';
import { isVisitScheduled } from '@/store';
import { formatDayAndTime } from '../visit-texts';
import { getUpcomingActions } from './row-rules';
import { VisitRowBase } from './visit-row-base';

/**
 * The methods that the class using this mixin has to provide; they are reached through this.host.
 */
interface Host {
  renderActions(): ReactNode;
  renderCardTexts(date: string, visitType?: string): ReactNode;
  renderWideCard(texts: ReactNode, controls: ReactNode): ReactNode;
}

/** Draws a visit's row as the card on a patient's home. */
export const UpcomingVisitCard = mixinFactory(
  'UpcomingVisitCard',
  ({ Parent }) =>
    class UpcomingVisitCard extends Parent<object, object, Host> {
      renderNotAvailableUntil(): ReactNode {
        const { visit } = this.props;
        const start = moment(visit.scheduled_at);
        // The note is for a scheduled visit of today that needs no confirmation. A null time makes
        // an invalid moment, which is the same day as nothing, so it gives no note either.
        if (!isVisitScheduled(visit) || visit.needs_patient_confirmation || !start.isSame(moment(), 'day')) {
          return null;
        }
        const bufferWindow = this.state.visitType?.timing_impending_buffer_minutes ?? 0;
        // subtract changes start itself, so the check of the day has to come first: a visit at
        // 12:05 AM with a window of 15 minutes would otherwise count as yesterday's. A start at
        // 3:00 PM with that window reads 2:45 PM; without a visit type nothing is subtracted.
        const scheduledDateTime = start.subtract(bufferWindow, 'minutes').format('LT');
        return (
          <AdvancedText numberOfLines={1} style={this.style('notAvailableUntilText')}>
            {this.langTerm('not_available_until', { scheduledDateTime })}
          </AdvancedText>
        );
      }

      renderUpcomingVisitActions(): ReactNode {
        // Without an index the test ids have no suffix, as in "cancelVisit"; with index 2 it is
        // "cancelVisit2".
        const { visit, index = '' } = this.props;
        // The rules decide what is offered. Reschedule and cancel are rendered even when refused,
        // but disabled and with the visibilityHidden style, whereas a missing main leaves its
        // button out altogether.
        const { reschedule, cancel, main } = getUpcomingActions(visit, this.getAllowances());
        // One button serves two purposes, and this flag switches its caption, icon and handler
        // together: joining calls onStart, checking in calls onConfirm.
        const isJoin = main?.control === 'join';
        return (
          <ContainerView style={this.style('upcomingActions')}>
            <Button
              type="link"
              caption={this.langTerm('reschedule')}
              testID={`rescheduleVisit${index}`}
              disabled={!reschedule}
              style={this.style(!reschedule && 'visibilityHidden')}
              internalContainerStyle={this.style('upcomingLink')}
              onPress={this.onReSchedule}
            />
            <Button
              type="link"
              caption={this.langTerm('cancel')}
              testID={`cancelVisit${index}`}
              disabled={!cancel}
              style={this.style(!cancel && 'visibilityHidden')}
              internalContainerStyle={this.style('upcomingLink')}
              onPress={this.onDecline}
            />
            {main && (
              <Button
                caption={this.langTerm(isJoin ? 'join_visit' : 'check_in_no_hyphen')}
                leftIcon={isJoin ? 'fas-fa-video' : undefined}
                testID={`${main.control}Visit${index}`}
                disabled={!main.enabled}
                style={this.style('upcomingButtonBox')}
                internalContainerStyle={this.style('upcomingButton')}
                onPress={isJoin ? this.onStart : this.onConfirm}
              />
            )}
          </ContainerView>
        );
      }

      /**
       * Shared by both layouts, so the date's format and the fallback for a visit type without a
       * name stay the same.
       */
      _renderTexts(): ReactNode {
        const date = formatDayAndTime(this.props.visit.scheduled_at, 'ddd, MMM D');
        return this.host.renderCardTexts(date, this.state.visitType?.name || this.langTerm('general_visit'));
      }

      /**
       * The actions come from the host and not straight from renderUpcomingVisitActions, so the
       * host decides what the bar holds. The note stands above the bar.
       */
      renderUpcomingVisitMobile(): ReactNode {
        return (
          <ContainerView style={this.style('card')}>
            <ContainerView style={this.style('cardBody')}>
              {this._renderTexts()}
              <UserAvatar user={this.state.provider} size="xmedium" />
            </ContainerView>
            {this.renderNotAvailableUntil()}
            <ContainerView style={this.style('cardBar')}>{this.host.renderActions()}</ContainerView>
          </ContainerView>
        );
      }

      /**
       * The host arranges the wide card from two pieces. Here the note follows the actions, and no
       * avatar is passed along.
       */
      renderUpcomingVisitDesktop(): ReactNode {
        return this.host.renderWideCard(
          this._renderTexts(),
          <ContainerView>
            {this.host.renderActions()}
            {this.renderNotAvailableUntil()}
          </ContainerView>,
        );
      }

      /**
       * Entry point of the card; the layout is chosen anew on each call.
       */
      renderVisitRow(): ReactNode {
        return this.isMobileView ? this.renderUpcomingVisitMobile() : this.renderUpcomingVisitDesktop();
      }
    },
  { parent: VisitRowBase },
);
