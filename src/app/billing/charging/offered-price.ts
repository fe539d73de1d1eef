import type { StoreContext } from '@/framework';
import type { Visit } from '@/store';

type Reader = Pick<StoreContext, 'state' | 'selectors'>;

/**
 * Whether the health record that holds the patient's insurance is still to be read. Until then they look uninsured.
 */
export function isInsuranceUnread({ state, selectors }: Reader, visit: Visit): boolean {
  const record = selectors.getUserHealthRecord(state, visit.patient_id);
  return Boolean(selectors.practiceAcceptsInsurance(state, visit.practice_id) && record && !record.document);
}

/** The price that the provider may charge as it is; undefined while it isn't known. */
export const getOfferedPrice = (reader: Reader, visit: Visit) =>
  isInsuranceUnread(reader, visit) ? undefined : reader.selectors.getVisitPricing(reader.state, visit);
