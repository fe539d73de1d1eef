import script from './frame-links.js?url&no-inline';

/** What the page says to the application; texts are its own messages. */
export type PageMessage = { webView: 'link'; url: string };

/**
 * The page with the script for its links, as early as it may stand. Such a page may run no script that isn't a file
 * of the application: its security policy is the application's own.
 */
export function prepareHTML(html: string): string {
  const [head] = /<head[^>]*>/i.exec(html) ?? /^\s*<!doctype[^>]*>/i.exec(html) ?? [''];
  const at = html.indexOf(head) + head.length;
  return `${html.slice(0, at)}<script src="${script}"></script>${html.slice(at)}`;
}
