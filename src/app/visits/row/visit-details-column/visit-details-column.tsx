import moment from 'moment';
import type { ReactNode } from 'react';
import { Icon } from '@/app/kit';
import { componentFactory, PlainText, PlainView } from '@/framework';
import {
  formatWithZone,
  getNameWithPrefix,
  isVisitSubmitted,
  type User,
  type Visit,
  type VisitType,
} from '@/store';
import { visitDetailsColumnStyles } from './visit-details-column-styles';
import { everySecond, getWaitingTime } from './waiting-time';

export interface VisitDetailsColumnProps {
  visit: Visit;
  visitType?: VisitType;
  provider?: User;
  showWaitingTime?: boolean;
  displayJoinedAtTime?: boolean;
}

/**
 * The request then names any provider. An appointment is with one, and whoever has handed the patient over, or put
 * them back, means one.
 */
const isForAnybody = (visit: Visit) =>
  visit.prefers_first_available && isVisitSubmitted(visit) && !visit.scheduled_at && !visit.last_requeued_by;

/** A visit's type, provider and time, and how long its patient has waited. */
export const VisitDetailsColumn = componentFactory(
  'VisitDetailsColumn',
  ({ Parent }) =>
    class VisitDetailsColumn extends Parent<VisitDetailsColumnProps> {
      static override styleSheet = visitDetailsColumnStyles;

      declare _stopTicking?: () => void;
      /** The waiting time on screen. */
      declare _shown?: ReturnType<typeof getWaitingTime>;

      override componentMounted() {
        super.componentMounted();
        this._stopTicking = everySecond(this._tick);
      }

      override componentUnmounting() {
        this._stopTicking?.();
        super.componentUnmounting();
      }

      /** Draws this column alone, and only when it would read differently. */
      _tick() {
        if (!this._shown) return;
        const { minutes, isOverdue } = getWaitingTime(this.props.visit.submitted_at);
        if (minutes !== this._shown.minutes || isOverdue !== this._shown.isOverdue) this.forceUpdate();
      }

      _renderLine(icon: string, text: string, look?: string): ReactNode {
        return (
          <PlainView style={this.style('line')}>
            <Icon icon={icon} style={this.style('icon', look)} />
            <PlainText style={this.style('text', look)}>{text}</PlainText>
          </PlainView>
        );
      }

      _renderWaitingLine(): ReactNode {
        const { visit, showWaitingTime, displayJoinedAtTime } = this.props;
        this._shown = showWaitingTime && visit.submitted_at ? getWaitingTime(visit.submitted_at) : undefined;
        if (!this._shown) return null;
        const { minutes, isOverdue } = this._shown;
        const waited = moment.duration(minutes, 'minutes');
        const texts = [waited.asDays() < 1 ? this.langTerm('duration_min', { minutes }) : waited.humanize()];
        if (displayJoinedAtTime) {
          const joined = moment(visit.submitted_at);
          const joinTime = joined.format(joined.isSame(moment(), 'day') ? 'h:mm' : 'MMM D, h:mm');
          texts.push(this.langTerm('joined_at', { joinTime }));
        }
        return this._renderLine('fal-fa-clock', texts.join(' '), isOverdue ? 'overdue' : 'inTime');
      }

      renderDate(): ReactNode {
        const { scheduled_at, completed_at, canceled_at } = this.props.visit;
        // Whose call broke off may have had two visits on one day.
        const time = scheduled_at ?? completed_at ?? canceled_at;
        return (
          <PlainView style={this.style('dates')}>
            {time && this._renderLine('fal-fa-calendar-day', formatWithZone(moment(time), 'lll'))}
            {this._renderWaitingLine()}
          </PlainView>
        );
      }

      override render(): ReactNode {
        const { visit, visitType, provider } = this.props;
        return (
          <PlainView style={this.style('container')}>
            <PlainText isOneLine style={this.style('text', 'visitType')}>
              {visitType?.name || this.langTerm('general_visit')}
            </PlainText>
            {!this.isMobileView && provider && (
              <PlainText isOneLine style={this.style('text')}>
                {isForAnybody(visit) ? this.langTerm('first_available') : getNameWithPrefix(provider)}
              </PlainText>
            )}
            {this.renderDate()}
          </PlainView>
        );
      }
    },
);
