import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import { mixinFactory } from '@/framework';
import { getNameWithPrefix, isVisitPaid, isVisitScheduled } from '@/store';
import { PaidCorner } from '../paid-corner';
import { formatDayAndTime } from '../visit-texts';
import { getUpcomingActions } from './row-rules';
import { VisitRowBase } from './visit-row-base';

interface Host {
  renderAvatar(): ReactNode;
  renderActions(): ReactNode;
}

/** Draws a visit's row as the card on a patient's home. */
export const UpcomingVisitCard = mixinFactory(
  'UpcomingVisitCard',
  ({ Parent }) =>
    class UpcomingVisitCard extends Parent<object, object, Host> {
      renderNotAvailableUntil(): ReactNode {
        const { visit } = this.props;
        const start = moment(visit.scheduled_at);
        if (!isVisitScheduled(visit) || visit.needs_patient_confirmation || !start.isSame(moment(), 'day')) {
          return null;
        }
        const bufferWindow = this.state.visitType?.timing_impending_buffer_minutes ?? 0;
        const scheduledDateTime = start.subtract(bufferWindow, 'minutes').format('LT');
        return (
          <AdvancedText numberOfLines={1} style={this.style('notAvailableUntilText')}>
            {this.langTerm('not_available_until', { scheduledDateTime })}
          </AdvancedText>
        );
      }

      renderUpcomingVisitActions(): ReactNode {
        const { visit, index = '' } = this.props;
        const { reschedule, cancel, main } = getUpcomingActions(visit, this.getAllowances());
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

      _renderUpcomingVisitDetails(): ReactNode {
        const { visitType, provider } = this.state;
        return (
          <ContainerView style={this.style('cardTexts')}>
            <AdvancedText style={this.style('cardDate')}>
              {formatDayAndTime(this.props.visit.scheduled_at, 'ddd, MMM D')}
            </AdvancedText>
            <AdvancedText style={this.style('cardText')}>{getNameWithPrefix(provider)}</AdvancedText>
            <AdvancedText style={this.style('cardText')}>
              {visitType?.name || this.langTerm('general_visit')}
            </AdvancedText>
            {this.isMobileView && (
              <AdvancedText style={this.style('cardPatient')}>{this.getVisitUser()?.full_name}</AdvancedText>
            )}
          </ContainerView>
        );
      }

      renderUpcomingVisitMobile(): ReactNode {
        return (
          <ContainerView style={this.style('card')}>
            <ContainerView style={this.style('cardBody')}>
              {this._renderUpcomingVisitDetails()}
              <UserAvatar user={this.state.provider} size="xmedium" />
            </ContainerView>
            {this.renderNotAvailableUntil()}
            <ContainerView style={this.style('cardBar')}>{this.host.renderActions()}</ContainerView>
          </ContainerView>
        );
      }

      renderUpcomingVisitDesktop(): ReactNode {
        return (
          <ContainerView style={this.style('row', 'classicRow')}>
            {isVisitPaid(this.props.visit) && <PaidCorner />}
            <ContainerView style={this.style('cardPatientColumn')}>
              {this.host.renderAvatar()}
              <AdvancedText style={this.style('patientName')}>{this.getVisitUser()?.full_name}</AdvancedText>
            </ContainerView>
            <UserAvatar user={this.state.provider} size="xxmedium" />
            {this._renderUpcomingVisitDetails()}
            <ContainerView>
              {this.host.renderActions()}
              {this.renderNotAvailableUntil()}
            </ContainerView>
          </ContainerView>
        );
      }

      renderVisitRow(): ReactNode {
        return this.isMobileView ? this.renderUpcomingVisitMobile() : this.renderUpcomingVisitDesktop();
      }
    },
  { parent: VisitRowBase },
);
