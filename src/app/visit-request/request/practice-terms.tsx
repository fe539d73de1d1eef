/*
 * Asks a patient to accept a practice's terms before they go on with a request there. The answer
 * is a boolean: true when there was nothing to ask or the terms were accepted and recorded, false
 * when they were declined. The practice comes from the current visit type and the account from the
 * master user, so a guardian agrees once for those they act for.
 */
import { buildPlainTOSAgreements, VerbiageView } from '@/app/kit';
import type { ModalContext } from '@/framework';
import { langTerm } from '@/language';
import { getPracticeSignInTOS, type Store } from '@/store';
import type { RequestWorker } from './create-visit';

/** Whether the signed-in account is new to the practice of the current visit type. */
function needsPracticeTermsAgreements({ selectors, getState }: Store): boolean {
  // An account without a loaded list of practices counts as new, since the negated lookup of
  // undefined is true.
  const practiceID = selectors.getCurrentVisitTypePracticeID(getState());
  return practiceID != null && !selectors.getMasterUser(getState())?.practice_ids?.includes(practiceID);
}

/** Asks for the terms of a practice that is new to the account, and records them. False when they are declined. */
export async function agreeToPracticeTerms(
  worker: RequestWorker & Pick<ModalContext, 'showConfirmModal'>,
  store: Store,
): Promise<boolean> {
  const { selectors, getState } = store;
  const practiceID = selectors.getCurrentVisitTypePracticeID(getState());
  const userID = selectors.getMasterUserID(getState());
  if (!practiceID || !userID || !needsPracticeTermsAgreements(store)) return true;
  // The terms are built from the stored practice, so it has to be in the store first. The state is
  // read again below to see what was loaded.
  if (!selectors.getPractice(getState(), practiceID)) {
    const answer = await worker.rarezeAPI('getPracticesBulk', { practiceIDs: [practiceID] });
    await store.multiDispatchUpdate({ data: answer?.data });
  }
  const terms = buildPlainTOSAgreements(
    getPracticeSignInTOS(store, selectors.getPractice(getState(), practiceID)),
  );
  // A promise settles once, so a close that follows the confirmation can't turn the agreement into
  // a refusal.
  const isAgreed = await new Promise<boolean>((resolve) => {
    worker.showConfirmModal({
      title: langTerm('please_confirm'),
      message: <VerbiageView verbiage={terms} autoHeight scrollEnabled={false} style={TERMS_STYLE} />,
      onConfirm: () => resolve(true),
      onClose: () => resolve(false),
    });
  });
  if (!isAgreed) return false;
  // Awaited before true is returned, so a rejected call reaches the caller instead of passing as
  // an agreement. The recorded terms are the very ones shown.
  await worker.rarezeAPI('createUserTermsAgreements', {
    userID,
    agreements: [{ practiceID, terms, name: 'practice_tos' }],
  });
  return true;
}

const TERMS_STYLE = { width: '100%', maxWidth: 500, alignSelf: 'center' } as const;
