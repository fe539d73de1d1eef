import type { ComponentBase } from '@/framework';
import type { ID } from '@/store';

/** Reads the visit's guests into the store, and answers whether that worked. The call goes on without them. */
export async function loadAttendees(
  component: Pick<ComponentBase, 'rarezeAPI' | 'getStore'>,
  visitID: ID | undefined,
): Promise<boolean> {
  if (!visitID) return false;
  try {
    const answer = await component.rarezeAPI('getVisitAttendees', { visitID });
    await component.getStore()?.multiDispatchUpdate({ data: answer?.data });
    return true;
  } catch (error) {
    console.error('The attendees could not be loaded: ', error);
    return false;
  }
}
