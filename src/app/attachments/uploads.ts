import { addPendingUnloadTask, removePendingUnloadTask } from '@/platform';
import type { Store } from '@/store';
import { getOrMake } from '@/utils';

/** The files that are on their way to a visit, by name. Each answers whether it has arrived. */
type Uploads = Map<string, Promise<boolean>>;

const makeUploads = () => new Map<number, Uploads>();

/** For `isUnderWay` of the selectors. */
export const getUploadSubject = (visitID: number | undefined) => `files of ${visitID}`;

export const getUploads = (store: Store, visitID: number): Uploads =>
  getOrMake(store.signIn.own(makeUploads), visitID, (): Uploads => new Map());

/**
 * Until the file has arrived or failed, every view of the visit's files knows of it, also one that opens meanwhile.
 * The browser asks before it closes the page over the file, and a sign-out waits for it.
 */
export async function followUpload(
  store: Store,
  visitID: number,
  name: string,
  upload: Promise<boolean>,
): Promise<void> {
  const uploads = getUploads(store, visitID);
  const tell = () =>
    store.dispatch(store.actions.updateUIUnderWay(getUploadSubject(visitID), uploads.size > 0));
  let hasArrived = false;
  const task = Object.assign(Promise.resolve(), {
    onBeforeUnload: () => upload,
    isPending: () => !hasArrived,
  });
  uploads.set(name, upload);
  addPendingUnloadTask(task);
  void tell();
  hasArrived = await upload;
  uploads.delete(name);
  removePendingUnloadTask(task);
  await tell();
}
