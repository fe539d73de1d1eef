import type { Toast } from '@/framework';
import { langTerm } from '@/language';
import { isPatientOrAttendeeUser, type User } from '@/store';

interface Cancellation {
  viewer: User;
  /** Who canceled; missing when they aren't stored. */
  initiator?: User;
  provider?: User;
  /** Nobody canceled it: its time has passed. */
  hasExpired?: boolean;
}

type Notice = Toast & { message: string };

/** What the viewer is told of a canceled visit; nothing when it is none of their business. */
export function getCancellationNotice(cancellation: Cancellation): Notice | undefined {
  const { viewer, initiator, provider, hasExpired } = cancellation;
  const error = (message: string): Notice => ({ type: 'error', message });
  if (hasExpired) {
    const isConcerned = isPatientOrAttendeeUser(viewer) || viewer.id === provider?.id;
    return isConcerned ? error(langTerm('visit_has_expired')) : undefined;
  }
  const isByPatient = isPatientOrAttendeeUser(initiator);
  if (viewer.id === initiator?.id) {
    const term = isByPatient ? 'you_have_successfully_canceled_your_visit' : 'you_have_canceled_this_visit';
    return { type: 'success', message: langTerm(term) };
  }
  if (isPatientOrAttendeeUser(viewer) && !isByPatient) {
    // One who has left the practice has no name here.
    if (!provider) return error(langTerm('your_provider_has_declined_your_visit'));
    return error(langTerm('your_provider_has_canceled_your_visit', { providerName: provider.full_name }));
  }
  if (viewer.id !== provider?.id) return undefined;
  return error(
    isByPatient
      ? langTerm('your_patient_has_canceled_your_visit', { patientName: initiator?.full_name })
      : langTerm('another_provider_has_canceled_your_visit'),
  );
}
