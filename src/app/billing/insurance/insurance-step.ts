import type { RouteHookArguments } from '@/navigation';
import { isInsuranceInfoValid, loadInsuranceData } from '@/store';

/**
 * The route hook that says whether a flow's insurance step applies: to a patient whose practice takes insurance,
 * and whose own is not complete. With `skipLoading` the patient's insurance is not looked at.
 */
export const insuranceShouldMountFactory =
  ({ skipLoading = false } = {}) =>
  async ({ direction, state, selectors, app }: RouteHookArguments): Promise<boolean> => {
    if (direction === 'back') return true;
    const accepted = selectors.practiceAcceptsInsurance(state);
    if (!accepted || !selectors.isCurrentUserAPatient(state)) return false;
    const user = selectors.getCurrentUser(state);
    const healthRecord = selectors.getCurrentUserHealthRecord(state);
    if (skipLoading || !app || !user || !healthRecord) return true;
    return !isInsuranceInfoValid({
      practiceAcceptsInsurance: true,
      practiceAcceptsManualInsurance: accepted.includes('manual'),
      insuranceData: await loadInsuranceData.call(app, { healthRecord, user }),
    });
  };
