import type { NavigationApplication, RouteHookArguments, RouteTarget } from '@/navigation';
import { type Store, updateVisitPatient, type Visit } from '@/store';
import { toNumber } from '@/utils';

const FLOWS = ['requestVisit', 'confirmVisit', 'editVisit', 'enrollment'] as const;

/**
 * Where a patient goes on who comes back from the web UI. Anybody can write such a link, so it may name only the
 * flows of a request, and only the account holder or a dependant of theirs.
 */
export async function returnFromWebUI({
  app,
  store,
  state,
  selectors,
  route,
  navigationService,
  isOvertaken,
}: RouteHookArguments): Promise<RouteTarget> {
  const { initialFlow, visitID, selectedUserId } = { ...state.ui.intentParams, ...route?.urlParams };
  const flow = FLOWS.find((name) => name === initialFlow) ?? 'requestVisit';
  const onward: RouteTarget = {
    flow,
    page: flow === 'editVisit' ? 'VisitConfirmationPage' : 'VerifyLocationPage',
  };
  const family = selectors.getGuarantorAndDependents(state);
  const chosen = family.find(({ id }) => id === toNumber(selectedUserId));
  const visit = app && (await findVisit(app, store, toNumber(visitID), flow === 'editVisit'));
  // Back then leads to the choice of the person, where a wrong one can be corrected.
  const layChoice = () =>
    navigationService.stackPush({ flow, page: 'ChoosePatientPage' }, { updatePage: false });

  const isNew = !visit && flow === 'requestVisit';
  if (!app || !visit) {
    if (chosen && isNew) layChoice();
    // Signing in on the way back has opened the visit that is under way. Its type doesn't count for a new request.
    if (isNew) await app?.enterSession({ visit: null, currentlySelectedVisitID: null });
    if (chosen) await app?.enterSession({ currentUserID: chosen.id });
    return onward;
  }
  await app.loadVisitIntoSession(visit, { isOvertaken });
  if (flow !== 'editVisit' || !chosen || chosen.id === visit.patient_id) return onward;
  try {
    await updateVisitPatient.call(app, visit, chosen);
  } catch (error) {
    // The review is a page of the web UI, above which no toast could be read.
    const message = app.getErrorMessage(error);
    await new Promise<unknown>((onClose) => app.showAlertModal({ message, onClose }));
    return onward;
  }
  await app.loadVisitIntoSession(selectors.getVisit(store.getState(), visit.id) ?? visit);
  layChoice();
  // The answers so far were about the other patient.
  return { flow, page: 'GeneralAllergiesQuestionPage' };
}

/** The application starts anew after the web UI, so the store may lack a visit that is being edited. */
async function findVisit(
  app: NavigationApplication,
  store: Store,
  visitID: number | undefined,
  isNeeded: boolean,
): Promise<Visit | undefined> {
  const stored = () => store.selectors.getVisit(store.getState(), visitID);
  if (visitID && isNeeded && !stored()) {
    const answer = await app.rarezeAPI('getVisit', { visitID });
    await store.multiDispatchUpdate({ data: answer?.data });
  }
  return stored();
}
