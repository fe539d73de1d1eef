import { isDesktop, restartPage, storage } from '@/platform';
import type { ID } from '@/store';

const SessionStorageKeys = { VisitHardwareStates: 'VisitHardwareStates' } as const;

/** A person's choice of camera and microphone, kept from the lobby into the call and across a reload. */
export interface VisitHardwareState {
  visitId: ID | null | undefined;
  userId: ID | null | undefined;
  videoEnabled: boolean;
  audioEnabled: boolean;
}

/** There is one record: it takes the place of any other visit's. */
export function saveVisitHardwareState(record: VisitHardwareState): void {
  storage
    .setValue(SessionStorageKeys.VisitHardwareStates, record, 'session')
    .catch((error) => console.error('The choice of camera and microphone could not be kept:', error));
}

/** Both are on unless this person has chosen otherwise for this visit. */
export async function loadVisitHardwareState(
  visitId: VisitHardwareState['visitId'],
  userId: VisitHardwareState['userId'],
): Promise<Pick<VisitHardwareState, 'videoEnabled' | 'audioEnabled'>> {
  const record = await storage
    .getValue<Partial<VisitHardwareState> | null>(SessionStorageKeys.VisitHardwareStates, 'session')
    .catch(() => undefined);
  // A guest's lobby has the visit's id from a link, as a text.
  const isOwn = String(record?.visitId) === String(visitId) && record?.userId === userId;
  return {
    videoEnabled: !isOwn || record?.videoEnabled !== false,
    audioEnabled: !isOwn || record?.audioEnabled !== false,
  };
}

/** Starts the application afresh, which only a browser can. */
export function restart(): void {
  if (!isDesktop()) throw new Error('platform.native: restarting a mobile app is not supported');
  restartPage();
}
