import type { ComponentBase } from '@/framework';
import type { Visit } from '@/store';

/** The drawer stores its reason before the visit is canceled. When that fails, the reason is taken back. */
export async function withdrawCancelReason(
  host: Pick<ComponentBase, 'getStore' | 'updateHealthDocument'>,
  visit: Visit,
): Promise<void> {
  const record = host.getStore(({ state, selectors }) => {
    const isOwn =
      selectors.getVisitCancellationInfo(state, visit)?.['initiator_id'] ===
      selectors.getCurrentUserID(state);
    return isOwn ? selectors.getVisitHealthRecord(state, visit) : undefined;
  });
  await host
    .updateHealthDocument(record, { cancel_details: null })
    .catch((error: unknown) =>
      console.warn('The reason of a failed cancellation could not be taken back: ', error),
    );
}
