/*
 * Draws the HTML pages that the service shows itself, and serves their font. signedInPage wraps a
 * page's draw function: it finds the user by the token, sets the language, calls draw with a Call
 * that carries both, and passes the resulting Screen to drawPage, which adds head, style and
 * header. Without a user, or when draw throws a Refusal, the person gets a notice with a link back
 * into the application instead. returnLink escapes these links, and notice and drawPage insert
 * them as they are.
 */
import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { getLocale, langTerm, languageOf } from '@/language';
import { escapeHTML, toQueryString } from '@/utils';
import { type Call, open } from '../core/calls';
import { text } from '../core/input';
import { inLanguage } from '../core/language';
import { missing, Refusal } from '../core/refusals';
import { userOfSession } from '../sessions';

export interface Screen {
  /**
   * Plain text, which drawPage escapes; escaping it earlier would show the entities to the reader.
   */
  title: string;
  /** The link in the header, which the device's back button follows, too. */
  back?: string;
  /** Markup. The page that builds it escapes the texts in it. */
  body: string;
}

const FACES = { 400: '400Regular', 600: '600SemiBold' };

/**
 * Put together once, when the module loads, and inserted into each page unescaped. Nothing that
 * comes from a request belongs in it.
 */
const STYLE = `
  ${Object.entries(FACES)
    .map(
      ([weight, face]) =>
        `@font-face { font-family: Inter; font-weight: ${weight}; src: url(/media/fonts/${face}) }`,
    )
    .join('\n')}
  * { box-sizing: border-box; margin: 0; -webkit-tap-highlight-color: transparent }
  html { background: #fff }
  body { font: 16px/1.36 Inter, system-ui, sans-serif; color: #1f2937; background: #fff }
  a { color: #295ff5; text-decoration: none }
  svg { flex: none; width: 24px; height: 24px; fill: none; stroke: #295ff5; stroke-width: 1.5; stroke-linecap: round; stroke-linejoin: round }
  header { position: sticky; top: 0; display: grid; grid-template-columns: 76px 1fr 76px; align-items: center; height: 65px; background: #fff; border-bottom: 1px solid #e5e7eb }
  header a { display: grid; align-items: center; height: 100%; padding-left: 15px }
  h1 { grid-column: 2; font-size: 17px; font-weight: 600; text-align: center }
  main { max-width: 560px; margin: 0 auto }
  .lead { padding: 28px 20px; font-size: 20px; text-align: center }
  .row { display: flex; align-items: center; gap: 14px; padding: 11px 20px; color: inherit; border-bottom: 1px solid #e5e7eb }
  .lead + .row { border-top: 1px solid #e5e7eb }
  a.row { min-height: 80px } a.row:hover, a.row:active { background: #f3f4f6 }
  .row > div { flex: 1; min-width: 0; overflow-wrap: anywhere }
  .row > a { margin: -11px -20px -11px 0; padding: 18px 20px; font-size: 14px }
  small { display: block; font-size: 13px; color: #4f6077 }
  strong { font-weight: 600 }
  .portrait { flex: none; display: grid; place-items: center; width: 52px; height: 52px; border-radius: 50%; object-fit: cover; color: #295ff5; background: #e5ecfe; font-weight: 600 }
  .terms { padding: 16px 20px 0; white-space: pre-line }
  .text { padding: 16px 20px; overflow-wrap: anywhere }
  .text > * + * { margin-top: 12px } .text h2 { margin-top: 28px; font-size: 16px; font-weight: 600 }
  dt, label { display: block; font-size: 14px; color: #4f6077 } dd { margin-bottom: 8px }
  input { display: block; width: 100%; height: 44px; margin-top: 4px; padding: 0 12px; font: inherit; color: #1f2937; border: 1px solid #d1d5db; border-radius: 4px }
  button { margin: 4px 4px 4px 0; padding: 12px 16px; font: inherit; color: #fff; background: #295ff5; border: 0; border-radius: 4px; cursor: pointer }
  :focus-visible { outline: 2px solid #295ff5; outline-offset: 2px }
  footer { display: grid; gap: 4px; padding: 16px 20px 8px }
  footer a { padding: 12px; border-radius: 4px; text-align: center }
  footer .main { color: #fff; background: #295ff5 }`;

/** The link that leads back into a flow of the application, escaped for an attribute. */
export const returnLink = (token: string | undefined, parameters: Record<string, unknown>) =>
  escapeHTML(
    `/r${toQueryString({ command: 'navigate', nuv: true, ...parameters, secureAuthenticationToken: token })}`,
  );

/** Not the flow "patientHome": it sends a patient without visits straight into the web UI again. */
export const HOME = { flow: 'account', page: 'UpcomingVisitPage' };

/**
 * Only the message is escaped here. The link must already be, as returnLink leaves it; escaping it
 * a second time would spoil the separators between its parameters.
 */
export const notice = (message: string, link: string): Screen => ({
  title: 'Rareze',
  body: `<p class="lead">${escapeHTML(message)}</p><footer><a class="main" href="${link}">${langTerm('continue')}</a></footer>`,
});

/** Every page that the service shows itself has the look of the application. */
export function drawPage({ title, back, body }: Screen, status = 200): Response {
  // Without a link the title still stays in the middle, because the style fixes h1 to the second
  // column.
  const link = back ? `<a rel="prev" href="${back}">${langTerm('back')}</a>` : '';
  // "no-store" keeps a person's page out of caches, and "no-referrer" keeps its address out of the
  // requests that follow from it.
  return new Response(
    `<!doctype html><html lang="${languageOf(getLocale())}"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><meta name="referrer" content="no-referrer">
<title>${escapeHTML(title)}</title><style>${STYLE}</style>
<header>${link}<h1>${escapeHTML(title)}</h1></header><main>${body}</main></html>`,
    { status, headers: { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' } },
  );
}

/** A page for the person whose token the application handed over, in their language. */
export const signedInPage = (draw: (call: Call) => Screen) =>
  open((call) => {
    const token = text(call.data['auth_token']);
    const user = userOfSession(call.world, token);
    // The user's own locale goes first. Without one, or without a user, the browser's
    // accept-language decides, so that the notice about an ended session is in a fitting language,
    // too.
    return inLanguage(user?.locale ?? call.request.header('accept-language'), () => {
      // Stands inside inLanguage so that the notices are drawn in the same language as the page.
      // It catches only what draw throws at once, so draw has to stay synchronous.
      try {
        if (user) return drawPage(draw({ ...call, user, token }));
        return drawPage(notice(langTerm('session_has_ended'), returnLink(undefined, { flow: 'auth' })), 401);
      } catch (error) {
        // Other errors go on to the caller. A Refusal keeps its status, but its message isn't
        // shown, only the general term.
        if (!(error instanceof Refusal)) throw error;
        return drawPage(notice(langTerm('page_not_opened'), returnLink(token, HOME)), error.status);
      }
    });
  });

/** The application's own typeface. */
export const sendFont = open(async ({ params }) => {
  // The requested name is only compared with the known faces, and the path below is built from the
  // match. Any other name ends as a missing font.
  const face = Object.values(FACES).find((name) => name === params['face']);
  if (!face) throw missing('This font');
  // Found the way Node finds packages, starting from this module, so the working directory doesn't
  // matter. 400Regular leads to inter/400Regular/Inter_400Regular.ttf.
  const file = createRequire(import.meta.url).resolve(`@expo-google-fonts/inter/${face}/Inter_${face}.ttf`);
  return new Response(await readFile(file), {
    headers: { 'content-type': 'font/ttf', 'cache-control': 'max-age=86400' },
  });
});
