import { http } from '@/platform';

const REDIRECTS = [301, 302, 303, 307, 308];

/** Where an address finally leads to; nothing when no page is there. Rejects when the request itself fails. */
export async function followRedirects(address: string): Promise<string | undefined> {
  const seen = new Set<string>();
  // An answer may send back to an address already asked.
  for (let next = address; !seen.has(next); ) {
    seen.add(next);
    const { status, url } = await http.fetch(next);
    if (status === 200) return url;
    if (!REDIRECTS.includes(status)) return undefined;
    next = url;
  }
  return undefined;
}
