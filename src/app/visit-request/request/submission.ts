import moment, { type MomentInput } from 'moment';
import {
  isVisitBooked,
  isVisitPending,
  isVisitPendingSubmission,
  isVisitUnscheduled,
  isVisitUnsubmitted,
  type Visit,
} from '@/store';

/** What is asked of the service, after the patient's agreement. */
export type SubmissionStep = 'changeWishedTime' | 'schedule' | 'submit' | 'move' | 'confirm';

/** What a press on "Submit" in the review leads to: the steps that it takes, or why it takes none. */
export type Submission =
  | SubmissionStep[]
  /** An earlier press has got through, though its answer was lost. */
  | 'sent'
  /** The request lacks something, or was canceled or held meanwhile. */
  | 'impossible'
  /** The review showed another patient or another time. */
  | 'changed'
  /** The chosen time has passed. */
  | 'late';

export function decideSubmission(visit: Visit, time: MomentInput, isAsReviewed: boolean): Submission {
  const isBooked = isVisitBooked(visit);
  const isComplete = visit.patient_id && visit.preferred_physician_id && visit.visit_type_id;
  if (isVisitPending(visit)) return 'sent';
  if (!isComplete || !(isBooked || isVisitPendingSubmission(visit))) return 'impossible';
  if (!isAsReviewed) return 'changed';
  if (isVisitUnsubmitted(visit)) return ['submit'];

  const isNewTime = Boolean(time) && !moment(time).isSame(visit.scheduled_at);
  // A patient who comes late to a booked visit keeps its time.
  if ((isVisitUnscheduled(visit) || isNewTime) && moment().isAfter(time)) return 'late';
  if (!isBooked) return isNewTime ? ['changeWishedTime', 'schedule'] : ['schedule'];
  const steps: SubmissionStep[] = isNewTime ? ['move'] : [];
  return visit.needs_patient_confirmation ? [...steps, 'confirm'] : steps;
}
