import type { StoreContext } from '@/framework';
import type { Visit } from '@/store';

type Reader = Pick<StoreContext, 'state' | 'selectors'>;

/** The patient's insurance stands in a health record that hasn't been read: without it they look uninsured. */
export function isInsuranceUnread({ state, selectors }: Reader, visit: Visit): boolean {
  const record = selectors.getUserHealthRecord(state, visit.patient_id);
  return Boolean(selectors.practiceAcceptsInsurance(state, visit.practice_id) && record && !record.document);
}

/** What the provider may charge without typing an amount. Nothing while it isn't known. */
export const getOfferedPrice = (reader: Reader, visit: Visit) =>
  isInsuranceUnread(reader, visit) ? undefined : reader.selectors.getVisitPricing(reader.state, visit);
