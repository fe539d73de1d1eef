import type { VisitResponse } from '@/api';
import type { ResolveContext, Values } from '@/framework';
import type { RouteTarget } from '@/navigation';
import { storage } from '@/platform';
import {
  isAttendeeUser,
  isPatientUser,
  isVisitActive,
  isVisitActiveOrPending,
  isVisitBooked,
  isVisitOver,
  isVisitPending,
  isVisitScheduled,
  isVisitSubmitted,
  isVisitUnscheduled,
  type User,
  type Visit,
} from '@/store';
import { noe } from '@/utils';
import type { LastVisit as Operations } from '../application-types';
import { concernFactory } from '../concern';
import { findOwnPractice } from './login-response';

const LAST_VISIT = '_rarezeLastVisit';

interface Note {
  userID: number;
  visitID: number;
}

/**
 * The service forgets which visit somebody is in as it ends, and an application that is closed then hears of nothing.
 * So the device knows it, until the person has left what follows the call.
 */
export const LastVisit = concernFactory<Operations>(
  'LastVisit',
  ({ Parent }) =>
    class LastVisit extends Parent {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const isThere = state.ui.currentRoute?.flow === 'visit';
        const last = selectors.getVisit(state, this.getState('lastVisitID'));
        // A patient on another page still waits for it. A provider who has left has given the visit back.
        const goesOn =
          (isVisitPending(last) || isVisitActive(last)) && isPatientUser(selectors.getMasterUser(state));
        const visit = isThere ? selectors.getCurrentVisit(state) : goesOn ? last : undefined;
        // Whoever comes before its time, by a link, isn't in it yet.
        return {
          ...super.resolveState(context),
          ...this.own({ lastVisitID: isVisitBooked(visit) ? undefined : visit?.id }),
        };
      }

      onStateUpdated_lastVisitID(visitID: number | undefined) {
        const userID = this.store.selectors.getMasterUserID(this.store.getState());
        // Whoever has signed out in a visit hears of its end when they are back.
        if (!userID) return;
        const note: Note | undefined = visitID ? { userID, visitID } : undefined;
        const noted = note ? storage.setValue(LAST_VISIT, note) : storage.removeItem(LAST_VISIT);
        noted.catch(() => undefined);
      }

      async findLastVisit(user: User, isReload: boolean): Promise<RouteTarget | undefined> {
        const note = await storage.getValue<Note>(LAST_VISIT).catch(() => undefined);
        if (note?.userID !== user.id || user.current_visit_id) return undefined;
        try {
          const route = await this._leadOnFrom(note.visitID, user, isReload);
          // Not before: the page may load anew meanwhile, or the answer be lost.
          await storage.removeItem(LAST_VISIT);
          return route;
        } catch {
          // They are signed in all the same.
          return undefined;
        }
      }

      async _leadOnFrom(visitID: number, user: User, isReload: boolean): Promise<RouteTarget | undefined> {
        const answer = await this.rarezeAPI('getVisit', { visitID });
        const visit = answer?.visit;
        if (!visit) return undefined;
        // Nothing but the sign-in page would be left to somebody who was invited to this visit alone.
        if (isAttendeeUser(user) && isVisitOver(visit))
          return { flow: 'attendee', page: 'AttendeeThanksPage', reset: true };
        const isGuest = isReload && (await this._isGuestOf(visit, user));
        // In the morning a provider begins with the waiting room, and not with yesterday's last patient.
        const isOwn = isPatientUser(user) || (isReload && visit.preferred_physician_id === user.id);
        if (!isGuest && (!isOwn || !noe(visit.visit_survey))) return undefined;
        if (isPatientUser(user) && (isVisitUnscheduled(visit) || isVisitScheduled(visit))) {
          const message = this.langTerm('visit_was_rescheduled');
          this.pushToast({ type: 'info', message, outlastsPages: true });
        }
        if (!isGuest && !isVisitOver(visit)) return undefined;
        // The change is news here, such as who has canceled.
        visit.vtime = Date.now();
        return (await this.openOwnVisit(answer)) ? { flow: 'visit', reset: true } : undefined;
      }

      async openOwnVisit({ visit, data }: VisitResponse): Promise<boolean> {
        if (!visit) return false;
        const { selectors, getState } = this.store;
        const id = findOwnPractice(selectors.getMasterUser(getState()), visit);
        if (id && (await this.changePractice({ id }, { showToast: false })) !== 'done')
          throw new Error('The practice of the visit could not be entered');
        await this.store.multiDispatchUpdate({ data });
        return this.loadVisitIntoSession(visit, { keepsUser: true });
      }

      /** A guest's record names the visit that they are in, but not that of a guest with an account of their own. */
      async _isGuestOf(visit: Visit, { id }: User): Promise<boolean> {
        if (!isVisitActiveOrPending(visit) && !isVisitSubmitted(visit)) return false;
        const request = { visitID: visit.id, attendeeID: id, skipAirbrake: true };
        const answer = await this.rarezeAPI('getAttendeeInfo', request).catch(() => undefined);
        return answer?.attendee?.status === 'allowed';
      }
    },
);
