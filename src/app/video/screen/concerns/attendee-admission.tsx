import { AttendeeRequestAccessModal } from '@/app/attendees';
import { type Closer, mixinFactory, type ResolveContext, type Values } from '@/framework';
import { getAttendeeName, type ID, type User, type VisitAttendee } from '@/store';
import { CallCore, type CallProps } from '../call-core';

interface Request {
  attendee: VisitAttendee;
  user: User | undefined;
}

/** A guest who leaves again within this time isn't announced to the provider. */
const PROMPT_DELAY_MS = 3500;

/** Asks the provider about each guest who wants to come in, until that guest has an answer. */
export const AttendeeAdmission = mixinFactory(
  'AttendeeAdmission',
  ({ Parent }) =>
    class AttendeeAdmission extends Parent<object, { pendingAttendees: readonly Request[] }> {
      /** The open prompts, by the id of the guest's invitation. */
      readonly _prompts = new Map<ID, Closer | undefined>();

      override resolveState(context: ResolveContext<CallProps>): Values {
        const pendingAttendees = context.selectors.getPendingVisitAttendeesWithUsers(context.state);
        return this.own(super.resolveState(context), { pendingAttendees });
      }

      onStateUpdated_pendingAttendees(pending: readonly Request[]) {
        // The guest has given up, or was answered on another device.
        for (const [id, close] of this._prompts)
          if (!pending.some(({ attendee }) => attendee.id === id)) close?.();
        this.schedulePendingRequests();
      }

      schedulePendingRequests() {
        if (this.state.pendingAttendees.length > 0 && this.canUpdateState())
          this.delay(this.showPendingRequests, PROMPT_DELAY_MS);
      }

      showPendingRequests() {
        const { isProvider, suspendVideoChat, pendingAttendees } = this.state;
        if (!isProvider || suspendVideoChat) return;
        for (const request of pendingAttendees) {
          const { id } = request.attendee;
          if (this._prompts.has(id)) continue;
          const prompt = (
            <AttendeeRequestAccessModal
              title={this.langTerm('attendee_want_access_visit', {
                attendeeName: getAttendeeName(request.user),
              })}
              layoutMode="sidebar-avoiding"
              autoClose={false}
              onAllow={() => this.onAttendeeRequestAllow(request)}
              onDeny={() => this.onAttendeeRequestDeny(request)}
              onClose={() => {
                this._prompts.delete(id);
                this.schedulePendingRequests();
              }}
            />
          );
          this._prompts.set(id, this.pushModal(prompt));
        }
      }

      /** After a failure the prompt stays, for another try. */
      onAttendeeRequestAllow(request: Request) {
        this.updateMediaStats({ event: 'hostAllowedAttendee', attendeeMembershipId: request.attendee.id });
        return this.runNamedAction('attendeeRequestAllow', request).catch(() => false);
      }

      onAttendeeRequestDeny(request: Request) {
        this.updateMediaStats({ event: 'hostDeniedAttendee', attendeeMembershipId: request.attendee.id });
        return this.runNamedAction('attendeeRequestDeny', request).catch(() => false);
      }
    },
  { parent: CallCore },
);
