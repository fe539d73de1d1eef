/*
 * Builds a whole HTML page as a response, with the styles inside it so that it needs no second
 * request. The title is plain text and is escaped for both the tab and the heading. The head and
 * body tags are left out, as HTML allows.
 */
import { escapeHTML } from '@/utils';

/**
 * Placed in the style element unescaped, so it must not contain a closing style tag.
 */
const STYLE = `
  body { margin: 0; font: 16px/1.5 system-ui, sans-serif; color: #1d2b36; background: #f3f6f8 }
  main { max-width: 40rem; margin: 0 auto; padding: 2rem 1.25rem }
  h1 { font-size: 1.4rem } h2 { font-size: 1rem; margin-top: 2rem }
  dt { color: #5b6b78; font-size: .85rem } dd { margin: 0 0 .75rem; overflow-wrap: anywhere }
  article, form { background: #fff; border-radius: .75rem; padding: 1rem 1.25rem; margin: 1rem 0 }
  button, input { font: inherit; padding: .6rem 1rem; border-radius: .5rem; border: 1px solid #c6d0d8 }
  input { display: block; width: 100%; box-sizing: border-box; margin: .25rem 0 1rem }
  button { background: #0b6e78; border-color: #0b6e78; color: #fff; cursor: pointer; margin: 0 .5rem .5rem 0 }
  a { color: #0b6e78; overflow-wrap: anywhere }`;

/** A plain page of the service's own. The body is markup: texts in it are escaped by whoever writes it. */
export const page = (title: string, body: string, status = 200) =>
  new Response(
    `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${escapeHTML(title)}</title><style>${STYLE}</style><main><h1>${escapeHTML(title)}</h1>${body}</main></html>`,
    { status, headers: { 'content-type': 'text/html; charset=utf-8' } },
  );
