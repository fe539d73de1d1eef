import { http } from './http';
import { getPageHost } from './page';
import { createSignal } from './signal';
import { getWindow } from './window';

/**
 * A window can stay open for days. When a newer build has taken the place of its own at the service, the parts that it
 * hasn't loaded yet are gone for good, since their names change with each build.
 */
const outdated = createSignal<void>();

/** Something is needed that only the newer build has. Answers the function that ends the listening. */
export const onOutdated = outdated.add;

/** Loads a part of the application that comes in a script of its own. */
export async function loadPart<T>(load: () => Promise<T>): Promise<T> {
  try {
    return await load();
  } catch (error) {
    noticeMissingPart();
    throw error;
  }
}

/** A file of the application did not come: because of the connection, or because it is no longer there. */
export function noticeMissingPart(): void {
  isOutdated().then(
    (is) => is && outdated.emit(),
    () => undefined,
  );
}

async function isOutdated(): Promise<boolean> {
  const ownScript = getWindow()?.document.querySelector('script[type=module][src]')?.getAttribute('src');
  if (!ownScript) return false;
  const answer = await http.fetch(`https://${getPageHost()}/`, { cache: 'no-store' });
  return answer.ok && !(await answer.text()).includes(ownScript);
}
