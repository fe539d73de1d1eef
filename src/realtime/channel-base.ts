import { type RecordTables, wasRefused } from '@/api';
import {
  dateRecord,
  isPatientUser,
  isVisitActive,
  isVisitBooked,
  isVisitImpending,
  isVisitPaid,
  isVisitPending,
  type StorePayload,
  tellsNews,
  VISIT_STATES,
  type Visit,
} from '@/store';
import { getOrMake, noe } from '@/utils';
import { askToCheckIn } from './check-in';
import { EventWorker } from './event-worker';
import { getVisitKey, readVisitEvent, type VisitEvent, type VisitEventData } from './visit-event';
import { closeVisitModal, pushVisitModal } from './visit-modals';

type Key = number | string;
type Tables = NonNullable<StorePayload>['data'];

/** The visits that are being read: whatever is told of them meanwhile has to wait. */
const makeReadings = () => new Map<Key, Promise<boolean>>();

/** Milliseconds until the patient is asked to join: the visit may go on to the call by itself before. */
const ALERT_DELAY_MS = 500;

/** Until a visit that couldn't be read is asked for again. */
const FAILED_VISIT_MS = 5000;

const ENDED: readonly unknown[] = [
  VISIT_STATES.COMPLETED,
  VISIT_STATES.CANCELED,
  VISIT_STATES.UNPRESCRIBED,
  'expired',
];

/** The question to begin or to check in is out of date: the visit has ended, or the provider has begun it. */
const isPastAsking = (state: VisitEvent['to_state'], { needs_patient_confirmation }: Visit) =>
  ENDED.includes(state) || Boolean(state && needs_patient_confirmation && !isVisitBooked(state));

/** What the workers of all channels do with visits. */
export class ChannelBase extends EventWorker {
  protected override getObstacle(event: VisitEvent) {
    const key = getVisitKey(event);
    return key === undefined ? undefined : this.getStore().signIn.own(makeReadings).get(key);
  }

  protected override getSubject(event: VisitEvent) {
    return getVisitKey(event);
  }

  getVisitData(event: VisitEvent): VisitEventData {
    return this.getStore((context) => readVisitEvent(context, event));
  }

  /** Merges records into the store. */
  update(data: Tables) {
    return this.getStore().multiDispatchUpdate({ data });
  }

  /**
   * Writes some members of a visit, and the time, by which the lists notice that it has changed. Of one that isn't
   * stored it is kept in mind: a list that was asked for before may still bring it.
   */
  writeVisit({ id }: Pick<Visit, 'id'>, changes: Partial<Visit>) {
    return this.getStore(({ state, selectors, dispatch, actions }) => {
      // Two changes within a millisecond are still two.
      const vtime = Math.max(Date.now(), (selectors.getVisit(state, id)?.vtime ?? 0) + 1);
      // What the service didn't say must not wipe out what is known.
      const said = Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined));
      return dispatch(actions.updateVisits([dateRecord({ id, ...said, vtime })], 'ifKnown'));
    });
  }

  /**
   * Writes at once what the event says of a stored visit, and loads its provider only then: a state that waited
   * for an answer could come after a newer one.
   */
  async updateVisitWithVisitID(event: VisitEvent): Promise<void> {
    const { visit, provider, providerID } = this.getVisitData(event);
    const id = visit?.id ?? event.visit_id;
    if (!id) return;
    const changes: Partial<Visit> = {};
    if (event.to_state) {
      changes.state = event.to_state;
      changes.platforms = event.platforms ?? visit?.platforms;
      if (event.submitted_at !== undefined) changes.submitted_at = event.submitted_at;
      if (isVisitActive(event.to_state) && visit && !visit.confirmed_at) {
        changes.confirmed_at = new Date().toISOString();
      }
      if (providerID && providerID !== visit?.preferred_physician_id) {
        changes.preferred_physician_id = providerID;
        if (visit) changes.last_requeued_by = event.initiator_id;
      }
      if (event.requeued_by) changes.last_requeued_by = event.requeued_by;
      if (ENDED.includes(event.to_state)) changes.canceled_by = event.initiator_id;
    }
    // Null takes the visit out of its part of the waiting room.
    if (event.segment_id !== undefined) changes.current_segment_id = event.segment_id;
    if (event.patient_status) changes.patient_status = event.patient_status;
    if (noe(changes)) return;

    const written = this.writeVisit({ id }, changes);
    if (!visit) return;
    if (isPastAsking(event.to_state, visit)) closeVisitModal(this._app, visit.id);
    if (event.to_state && providerID && !provider) await this.loadProvider(providerID, visit);
    await written;
  }

  /** Reads a provider who isn't stored yet. */
  async loadProvider(providerID: number, { id: visitID, practice_id: practiceID }: Visit): Promise<void> {
    try {
      const answer = await this._app.rarezeAPI('getProvidersBulk', {
        providerIDs: [providerID],
        practiceID,
      });
      await this.update({ users: answer?.data.users ?? [] });
    } catch (error) {
      console.error('Error loading provider for visit: ', { visitID, providerID }, error);
    }
  }

  /** Applies the event to its visit, and reads what isn't stored of it. Answers the visit. */
  async loadVisit(event: VisitEvent): Promise<Visit | undefined> {
    const known = this.getVisitData(event);
    await this.updateVisitWithVisitID(event);
    // A visit that is moved is told as scheduled anew, without its new time, and a paid one without the amount.
    const isBooked = event.to_state === VISIT_STATES.SCHEDULED;
    // The event of a visit that a parent passes to their child names only the new patient.
    const isPassedOn = Boolean(event.patient_id) && known.visit?.patient_id !== event.patient_id;
    // Events that follow each other closely may change places.
    const isOutOfTurn =
      known.visit && event.from_state && ![event.from_state, event.to_state].includes(known.visit.state);
    const isHalfTold = isBooked || isVisitPaid(event.to_state) || isPassedOn || isOutOfTurn;
    if (isBooked && known.visit && isVisitImpending(known.visit)) closeVisitModal(this._app, known.visit.id);
    if (isHalfTold || !known.patient) await this.readVisitForSure(event);

    const { visit, practice } = this.getVisitData(event);
    if (!visit) return undefined;
    if (!practice) await this.readPractice(visit.practice_id);
    // The state of a new visit was announced when it was read.
    if (known.visit) this.announceState(visit.id, event);
    return visit;
  }

  /** Stores visits as the service has answered them, and does what an event would have done for each new state. */
  async enterVisits(data: RecordTables): Promise<void> {
    const find = ({ id }: Visit) => this.getStore(({ state, selectors }) => selectors.getVisit(state, id));
    // Visits without news keep their `vtime`, so that no list draws them anew.
    const visits = (data.visits ?? []).filter((visit) => tellsNews(visit, find(visit)));
    const before = visits.map((visit) => find(visit)?.state);
    for (const visit of visits) visit.vtime = Date.now();
    const told = this.update({ ...data, visits });
    visits.forEach((visit, index) => {
      const to_state = find(visit)?.state;
      if (!to_state || to_state === before[index]) return;
      if (isPastAsking(to_state, visit)) closeVisitModal(this._app, visit.id);
      this.announceState(visit.id, { visit_id: visit.id, to_state });
    });
    await told;
  }

  private announceState(visitID: number, event: VisitEvent): void {
    const isPatient = this.getStore(({ state, selectors }) => isPatientUser(selectors.getCurrentUser(state)));
    if (event.to_state === VISIT_STATES.PENDING) {
      this._app.triggerAnalyticsEvent({
        action: 'ready',
        actionTarget: 'notification',
        targetType: isPatient ? 'patient' : 'provider',
      });
    } else if (isVisitImpending(event.to_state) && isPatient) {
      const show = () => {
        askToCheckIn(this._app, visitID);
        return this.showVisitModal('scheduledAlert', event);
      };
      this.delayWithKey(show, `VisitAlert:${visitID}`, ALERT_DELAY_MS);
    }
  }

  /** Several channels may tell of the same new visit: it is read once. False when another try may read it. */
  readVisit(event: VisitEvent): Promise<boolean> {
    const key = getVisitKey(event);
    if (key === undefined) return Promise.resolve(false);
    const running = this.getStore().signIn.own(makeReadings);
    return getOrMake(running, key, () => {
      const reading = this.fetchVisit(key, event);
      reading.finally(() => running.delete(key));
      return reading;
    });
  }

  /** Events aren't repeated, so a visit that couldn't be read is asked for again, after twice as long each time. */
  protected async readVisitForSure(event: VisitEvent, delay = FAILED_VISIT_MS): Promise<void> {
    const { signIn } = this.getStore();
    if ((await this.readVisit(event)) || signIn.hasEnded) return;
    const again = () => this.readVisitForSure(event, delay * 2);
    this.delayWithKey(again, `Visit:${getVisitKey(event)}`, delay);
  }

  private async fetchVisit(visitID: Key, { obfuscated_id }: VisitEvent): Promise<boolean> {
    try {
      const answer = await this._app.rarezeAPI('getVisit', { visitID });
      if (!answer?.visit) return false;
      await this.enterVisits(answer.data);
      return true;
    } catch (error) {
      console.warn(`Attempted to load visit ${obfuscated_id ?? visitID} and failed!`, error);
      return wasRefused(error);
    }
  }

  private async readPractice(practiceID: number | null | undefined): Promise<void> {
    try {
      const answer = await this._app.rarezeAPI('getPractice', { practiceID });
      if (answer) await this.update(answer.data);
    } catch (error) {
      console.error('Error loading the practice of a visit: ', error);
    }
  }

  /** Reads what one person has written in a chat. */
  async loadChatMessages(vaultID?: string | null, documentID?: string | null): Promise<void> {
    if (!vaultID || !documentID) return;
    const { signIn } = this.getStore();
    const { vault_access_token: vaultAccessToken } =
      this.getStore(({ state, selectors }) => selectors.getMasterUser(state)) ?? {};
    const answer = await this._app.vozezaAPI('getDocument', { vaultAccessToken, vaultID, documentID });
    if (!signIn.hasEnded) await this.update({ chat_messages: answer?.document?.messages ?? [] });
  }

  /** Asks a person to begin the visit, unless they are in one or it has moved on. */
  showVisitModal(type: 'submittedAlert' | 'scheduledAlert', event: VisitEvent): Promise<void> {
    const isSubmitted = type === 'submittedAlert';
    return pushVisitModal(this._app, {
      name: isSubmitted ? 'SubmittedVisitAlertModal' : 'ScheduledVisitAlertModal',
      visitID: event.visit_id!,
      getProps: () =>
        this.getStore((context) => {
          const { state, selectors } = context;
          const { visit, patient, provider, practice } = readVisitEvent(context, event);
          const isPatient = isPatientUser(selectors.getCurrentUser(state));
          const held = selectors.getCurrentVisit(state);
          // A visit that a patient has only looked at, or begun to ask for, stays in the session.
          const isInVisit = held && (!isPatient || isVisitPending(held) || isVisitActive(held));
          const isOver = visit?.state !== event.to_state || isInVisit;
          if (!visit || isOver || (!isSubmitted && visit.needs_patient_confirmation)) return undefined;
          return {
            visit,
            practice,
            user: isPatient ? provider : patient,
            isCurrentPractice: selectors.getCurrentPracticeID(state) === practice?.id,
          };
        }),
    });
  }
}
