import { willMountInsuranceVerification } from '@/app/billing';
import type { RouteHookArguments, RouteTarget } from '@/navigation';
import { type Insurance, loadInsuranceData } from '@/store';
import { encodeBase64, noe } from '@/utils';
import { ensureHealthRecord } from './health-document';

/** The web UI expects the type with a blank at its end. */
const encodeWebUIWarning = (message: string) =>
  encodeBase64(new TextEncoder().encode(JSON.stringify({ message, type: 'warning ' })));

/**
 * Where a practice that verifies insurance sends the patient first: to the question whether they have any, or to
 * correct one that could not be verified. Nothing lets the request go on.
 */
export async function checkInsurance(
  args: RouteHookArguments,
  { asksForMissing }: { asksForMissing: boolean },
): Promise<RouteTarget | undefined> {
  const { app, store, selectors, direction } = args;
  const state = store.getState();
  const user = selectors.getCurrentUser(state);
  if (!app || !user || direction === 'back') return undefined;
  // The answer is stored in the health document.
  const healthRecord = await ensureHealthRecord(app, store, user);
  if (!healthRecord) return undefined;
  let insurance: Insurance;
  try {
    insurance = await loadInsuranceData.call(app, { healthRecord, user }, { awaitingState: false });
  } catch (error) {
    app.showToastError(error);
    return undefined;
  }
  if (!selectors.getPracticePreferenceValue(state, 'validate_insurance_visit_confirmation_flow'))
    return undefined;
  if (noe(insurance)) {
    return asksForMissing && selectors.practiceAcceptsInsurance(state)
      ? { page: 'AddInsuranceQuestionPage' }
      : undefined;
  }
  const isSettled =
    insurance.no_insurance ||
    selectors.getUserInsuranceIsValidated(state, user) ||
    selectors.getUserContinueWithoutInsuranceVerificationToday(state, user);
  if (isSettled) return undefined;
  // A failure is shown by the check itself, and doesn't keep the patient from their visit.
  const verification = willMountInsuranceVerification(store.getState(), selectors, store, app);
  const routing = (await verification.catch(() => undefined))?.routing;
  const message = routing?.toast?.message;
  if (typeof message === 'string') app.setState({ NUVToast: encodeWebUIWarning(message) });
  return routing;
}
