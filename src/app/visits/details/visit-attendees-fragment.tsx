/*
 * Lists the people of a visit with their roles and, if wanted, the time at which they were let in.
 * The state derives the visit's id and its participants from the store. A new id starts a request,
 * whose answer goes into the store and comes back to the list through the state.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { getAttendeeName, type User, type Visit, type VisitAttendee } from '@/store';
import { visitAttendeesFragmentStyles } from './details-styles';

export interface VisitAttendeesFragmentProps {
  /** By default the session's visit. Only that one's attendees are known: another shows none. */
  visit?: Visit;
  showTitle?: boolean;
  /** With the time at which each was let in. */
  showTime?: boolean;
}

interface Participant {
  attendee: VisitAttendee;
  /**
   * Absent as long as the store has no record of that person: the row is then left out.
   */
  user?: User;
}

interface VisitAttendeesFragmentState {
  visitID?: number;
  participants: readonly Participant[];
}

/** Who took part in a visit that had guests; nothing for one without. */
export const VisitAttendeesFragment = componentFactory(
  'VisitAttendeesFragment',
  ({ Parent }) =>
    class VisitAttendeesFragment extends Parent<VisitAttendeesFragmentProps, VisitAttendeesFragmentState> {
      static override styleSheet = visitAttendeesFragmentStyles;
      static override defaultProps = { showTime: true };

      /**
       * Of the visit only the id is kept, a plain number: a new object for the same visit is no
       * change and asks for nothing again.
       */
      override resolveState(context: ResolveContext<VisitAttendeesFragmentProps>): Values {
        const { state, selectors, props } = context;
        const visitID = (props.visit ?? selectors.getCurrentVisit(state))?.id;
        return this.own(super.resolveState(context), {
          visitID,
          participants: selectors.getOnceAllowedVisitAttendeesWithUsers(state, visitID),
        });
      }

      /**
       * Nothing waits for the action, which catches a failed request by itself.
       */
      onStateUpdated_visitID(visitID: number | undefined) {
        if (visitID) void this.runDataAction('getParticipants', visitID);
      }

      async getParticipantsAction(visitID: number): Promise<void> {
        try {
          const answer = await this.rarezeAPI('getVisitAttendees', { visitID });
          // Only the store is filled here. After a failure the list stays with what the store
          // already holds.
          await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
        } catch (error) {
          console.warn('The attendees of the visit could not be read: ', error);
        }
      }

      renderParticipant({ attendee, user }: Participant): ReactNode {
        if (!user) return null;
        // Reads like "Mar 7, 2030 3:45 PM" in English. Without `allowed_at` it is an empty text,
        // so the row ends after the role.
        const time =
          this.props.showTime && attendee.allowed_at ? moment(attendee.allowed_at).format('lll') : '';
        return (
          <AdvancedText key={user.id} style={this.style('text')}>
            {`${getAttendeeName(user)} - (${user.role}) ${time}`}
          </AdvancedText>
        );
      }

      override render(): ReactNode {
        const { showTitle } = this.props;
        const { participants } = this.state;
        // The roles are checked over the whole list: a patient and a provider alone draw nothing,
        // but with one attendee added all three get a row.
        if (!participants.some(({ user }) => user?.role === 'attendee')) return null;
        return (
          <ContainerView style={this.style('block', !showTitle && 'blockBelowTitle')}>
            {showTitle && (
              <AdvancedText style={this.style('heading')} role="heading">
                {this.langTerm('attendees')}
              </AdvancedText>
            )}
            {participants.map(this.renderParticipant)}
          </ContainerView>
        );
      }
    },
);
