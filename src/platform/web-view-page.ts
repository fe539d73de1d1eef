/** What the application and the script below say to each other; texts are the page's own messages. */
export type PageMessage = { webView: 'link'; url: string };
export type HostMessage = { webView: 'run'; code: string };

// Runs in the frame before the page's own scripts. Links are told to the application and not followed; only
// those to a place in the same page are, which a page without an address can't do by itself.
const SCRIPT = `(() => {
  addEventListener('message', (event) => {
    if (event.source !== parent || !event.data || event.data.webView !== 'run') return;
    event.stopImmediatePropagation();
    (0, eval)(event.data.code);
  });
  addEventListener('click', (event) => {
    const link = event.target.closest && event.target.closest('a[href], area[href]');
    if (!link || event.defaultPrevented) return;
    event.preventDefault();
    const address = link.getAttribute('href');
    if (address[0] === '#') {
      const place = document.getElementById(decodeURIComponent(address.slice(1)));
      if (place) place.scrollIntoView();
    } else parent.postMessage({ webView: 'link', url: link.href }, '*');
  });
})();`;

const TAG = `<script>${SCRIPT}</script>`;

/** The page with the script in it, as early as it may stand. */
export function prepareHTML(html: string): string {
  const [head] = /<head[^>]*>/i.exec(html) ?? /^\s*<!doctype[^>]*>/i.exec(html) ?? [''];
  const at = html.indexOf(head) + head.length;
  return html.slice(0, at) + TAG + html.slice(at);
}
