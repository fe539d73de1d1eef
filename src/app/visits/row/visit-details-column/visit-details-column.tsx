/*
 * Draws the middle column of a visit's row and keeps its waiting time current. Rendering records
 * the waiting time it drew in _shown; a shared timer then calls _tick once a second, which
 * computes the time anew and redraws on a difference. The subscription lasts from mounting to
 * unmounting.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { Icon } from '@/app/kit';
import { componentFactory, PlainText, PlainView } from '@/framework';
import { getNameWithPrefix, type User, type Visit, type VisitType } from '@/store';
import { formatForStaff } from '../visit-texts';
import { visitDetailsColumnStyles } from './visit-details-column-styles';
import { everySecond, getWaitingTime } from './waiting-time';

export interface VisitDetailsColumnProps {
  visit: Visit;
  visitType?: VisitType;
  provider?: User;
  showWaitingTime?: boolean;
  displayJoinedAtTime?: boolean;
}

/** A visit's type, provider and time, and how long its patient has waited. */
export const VisitDetailsColumn = componentFactory(
  'VisitDetailsColumn',
  ({ Parent }) =>
    class VisitDetailsColumn extends Parent<VisitDetailsColumnProps> {
      static override styleSheet = visitDetailsColumnStyles;

      /**
       * What everySecond returned at mounting; calling it takes this column off the shared timer.
       */
      declare _stopTicking?: () => void;
      /** The waiting time on screen. */
      declare _shown?: ReturnType<typeof getWaitingTime>;

      override componentMounted() {
        super.componentMounted();
        // The timer calls its listeners bare, without an object, so _tick has to be bound to this
        // instance already when it is passed here.
        this._stopTicking = everySecond(this._tick);
      }

      /**
       * Without this the shared set would keep the removed column, and the timer would never run
       * out of listeners and stop.
       */
      override componentUnmounting() {
        this._stopTicking?.();
        super.componentUnmounting();
      }

      /** Draws this column alone, and only when it would read differently. */
      _tick() {
        // No waiting line is on screen, so there is nothing to update. A line that appears later
        // comes from a render, which fills _shown itself.
        if (!this._shown) return;
        const { minutes, isOverdue } = getWaitingTime(this.props.visit.submitted_at);
        // Both values need comparing. At exactly 5 minutes the text turns to 5 but the wait is not
        // yet overdue; a tick later minutes is still 5 and isOverdue alone has changed.
        if (minutes !== this._shown.minutes || isOverdue !== this._shown.isOverdue) this.forceUpdate();
      }

      /**
       * The look goes to the icon and the text alike, so that both take the same colour; without
       * one they keep their base styles.
       */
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
        // Assigned on each render, also to undefined, so that _tick compares against what is
        // really drawn and stops once the line is gone.
        this._shown = showWaitingTime && visit.submitted_at ? getWaitingTime(visit.submitted_at) : undefined;
        if (!this._shown) return null;
        const { minutes, isOverdue } = this._shown;
        const joinTime = displayJoinedAtTime && moment(visit.submitted_at).format('h:mm');
        // The second text is false when the join time is not asked for; the filter below drops it,
        // so no stray word or space is printed.
        const texts = [
          this.langTerm('duration_min', { minutes }),
          joinTime && this.langTerm('joined_at', { joinTime }),
        ];
        return this._renderLine(
          'fal-fa-clock',
          texts.filter(Boolean).join(' '),
          isOverdue ? 'overdue' : 'inTime',
        );
      }

      /**
       * The appointment and the waiting time are independent: a visit can show both lines, one of
       * them or an empty box.
       */
      renderDate(): ReactNode {
        const time = this.props.visit.scheduled_at;
        return (
          <PlainView style={this.style('dates')}>
            {time && this._renderLine('fal-fa-calendar-day', formatForStaff(time))}
            {this._renderWaitingLine()}
          </PlainView>
        );
      }

      override render(): ReactNode {
        const { visitType, provider } = this.props;
        return (
          <PlainView style={this.style('container')}>
            <PlainText isOneLine style={this.style('text', 'visitType')}>
              {visitType?.name || this.langTerm('general_visit')}
            </PlainText>
            {!this.isMobileView && provider && (
              <PlainText isOneLine style={this.style('text')}>
                {getNameWithPrefix(provider)}
              </PlainText>
            )}
            {this.renderDate()}
          </PlainView>
        );
      }
    },
);
