import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { getAttendeeName, isProviderUser, type User, type Visit, type VisitAttendee } from '@/store';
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
  user?: User;
}

interface VisitAttendeesFragmentState {
  visitID?: number;
  patientID?: number | null;
  participants: readonly Participant[];
}

/** Who took part in a visit that had guests; nothing for one without. */
export const VisitAttendeesFragment = componentFactory(
  'VisitAttendeesFragment',
  ({ Parent }) =>
    class VisitAttendeesFragment extends Parent<VisitAttendeesFragmentProps, VisitAttendeesFragmentState> {
      static override styleSheet = visitAttendeesFragmentStyles;
      static override defaultProps = { showTime: true };

      override resolveState(context: ResolveContext<VisitAttendeesFragmentProps>): Values {
        const { state, selectors, props } = context;
        const { id: visitID, patient_id: patientID } = props.visit ?? selectors.getCurrentVisit(state) ?? {};
        return {
          ...super.resolveState(context),
          ...this.own({
            visitID,
            patientID,
            participants: selectors.getOnceAllowedVisitAttendeesWithUsers(state, visitID),
          }),
        };
      }

      onStateUpdated_visitID(visitID: number | undefined) {
        if (visitID) void this.runDataAction('getParticipants', visitID);
      }

      async getParticipantsAction(visitID: number): Promise<void> {
        try {
          const answer = await this.rarezeAPI('getVisitAttendees', { visitID });
          await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
        } catch (error) {
          console.warn('The attendees of the visit could not be read: ', error);
        }
      }

      /** A relative who has an account of their own is a guest all the same: a visit has one patient. */
      getRole(user: User | undefined) {
        if (user?.id === this.state.patientID) return 'patient';
        return isProviderUser(user) ? 'provider' : 'guest';
      }

      renderParticipant({ attendee, user }: Participant): ReactNode {
        if (!user) return null;
        const time =
          this.props.showTime && attendee.allowed_at ? moment(attendee.allowed_at).format('lll') : '';
        return (
          <AdvancedText key={user.id} style={this.style('text')}>
            {`${getAttendeeName(user)} - (${this.langTerm(this.getRole(user), '{^term}')}) ${time}`}
          </AdvancedText>
        );
      }

      override render(): ReactNode {
        const { showTitle } = this.props;
        const { participants } = this.state;
        if (!participants.some(({ user }) => user && this.getRole(user) === 'guest')) return null;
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
