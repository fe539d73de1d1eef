import {
  canChartVisit,
  canCheckIn,
  isHistoricalVisit,
  isVisitActiveOrPending,
  isVisitCanceled,
  isVisitExpired,
  isVisitImpending,
  isVisitPatientWaiting,
  isVisitScheduled,
  isVisitSigned,
  type User,
  type Visit,
} from '@/store';

type RowTag = 'in_visit' | 'canceled' | 'expired';
export type RowControl = 'reassign' | 'join' | 'cancel' | 'reschedule' | 'download' | 'more';

/** What the list, the practice and the layout allow, whatever the visit's state. */
export interface RowAllowances {
  isMobileView: boolean;
  /** The row is a patient's card of a coming visit. */
  isUpcoming?: boolean;
  /** The row stands in a segment, whose tab already says that its visits are under way. */
  isInSegment?: boolean;
  showsExpired?: boolean;
  canReassign?: boolean;
  canStart?: boolean;
  /** The viewer is the visit's provider, and so belongs in its call. */
  isOwn?: boolean;
  canCancel?: boolean;
  canReschedule?: boolean;
  canDownload?: boolean;
}

export interface RowActions {
  tag?: RowTag;
  controls: RowControl[];
}

/** What the action area of a row holds; "upcoming" leaves it to `getUpcomingActions`. */
export function getRowActions(visit: Visit, allowed: RowAllowances): RowActions | 'upcoming' {
  const isWide = !allowed.isMobileView;
  if (isVisitActiveOrPending(visit)) {
    if (allowed.canStart && allowed.isOwn) return { controls: ['join', 'more'] };
    return { tag: allowed.isInSegment ? undefined : 'in_visit', controls: ['more'] };
  }
  if (isVisitCanceled(visit) || isVisitExpired(visit)) {
    const tag = isVisitExpired(visit) && allowed.showsExpired ? 'expired' : 'canceled';
    return { tag, controls: isWide ? ['more'] : [] };
  }
  if (allowed.isUpcoming) return 'upcoming';
  const isPast = isHistoricalVisit(visit);
  const offers: [RowControl, unknown][] = [
    ['reassign', isWide && allowed.canReassign && !isPast],
    ['join', allowed.canStart && isVisitPatientWaiting(visit)],
    ['cancel', allowed.canCancel && !isPast],
    ['reschedule', isWide && allowed.canReschedule && isVisitScheduled(visit)],
    ['download', isWide && allowed.canDownload && isPast],
    ['more', isWide],
  ];
  return { controls: offers.filter(([, isOffered]) => isOffered).map(([control]) => control) };
}

export interface UpcomingActions {
  reschedule: boolean;
  cancel: boolean;
  main?: { control: 'checkIn' | 'join'; enabled: boolean };
}

/** What a patient can do on the card of a coming visit. */
export function getUpcomingActions(visit: Visit, allowed: RowAllowances, now = Date.now()): UpcomingActions {
  const main: UpcomingActions['main'] = visit.needs_patient_confirmation
    ? { control: 'checkIn', enabled: canCheckIn(visit, now) }
    : { control: 'join', enabled: isVisitImpending(visit) };
  return {
    reschedule: Boolean(allowed.canReschedule) && !isVisitPatientWaiting(visit) && main.control === 'join',
    cancel: Boolean(allowed.canCancel),
    main: allowed.canStart ? main : undefined,
  };
}

export type ChartAlert = 'unsigned' | 'sign' | 'cosign';

export interface ChartFacts {
  currentUser?: User;
  isChartingEnabled: boolean;
  cosignatureEnabled: boolean;
  /** The user may cosign visits of this type. */
  isCosigner: boolean;
}

/** What the chart of a past visit still needs of the user. */
export function getChartAlert(visit: Visit, facts: ChartFacts): ChartAlert | undefined {
  const { currentUser, isChartingEnabled, cosignatureEnabled, isCosigner } = facts;
  if (!isHistoricalVisit(visit) || !canChartVisit(currentUser, visit, isChartingEnabled)) return undefined;
  if (!isVisitSigned(visit)) {
    if (visit.preferred_physician_id !== currentUser?.id) return undefined;
    return cosignatureEnabled ? 'sign' : 'unsigned';
  }
  return cosignatureEnabled && visit.requires_cosign && !visit.cosigned_at && isCosigner
    ? 'cosign'
    : undefined;
}

interface LiveStatusFacts {
  isPatient?: boolean;
  isWaitingRoom: boolean;
  isVisitHistory: boolean;
  liveStatusFeature: boolean;
  waitingRoomManagement?: boolean;
}

/** In the managed waiting room a ring around the picture tells the same. */
export const shouldRenderPatientLiveStatus = (facts: LiveStatusFacts): boolean =>
  facts.liveStatusFeature &&
  !facts.isPatient &&
  (facts.isWaitingRoom ? !facts.waitingRoomManagement : facts.isVisitHistory);
