import { escapeHTML } from '@/utils';
import { type OpenCall, open, type Routes } from '../core/calls';
import { outboxOf } from '../outbox';
import { sendFont, signedInPage } from '../web-ui/layout';
import { reviewDetails } from '../web-ui/review-details';
import { selectPatient } from '../web-ui/select-patient';
import { page } from './pages';

/** What the application does for its web pages, one command a button. */
const COMMANDS: [string, object][] = [
  ['Platform', { command: 'getPlatform' }],
  ['Device', { command: 'getDeviceID' }],
  ['Store a value', { command: 'localStorageSetItem', key: 'webUI', value: 'kept' }],
  ['Read it', { command: 'localStorageGetItem', key: 'webUI' }],
  ['Sensor', { command: 'queryBiometricSensor' }],
  ['Sign out', { command: 'logout' }],
];

/** Talks to the application around the page: a web view's channel, or the window that holds the frame. */
const SCRIPT = `
  const log = document.getElementById('log');
  const host = window.ReactNativeWebView ?? { postMessage: (text) => parent.postMessage(text, '*') };
  let id = 0;
  for (const button of document.querySelectorAll('[data-command]')) {
    button.onclick = () => host.postMessage(JSON.stringify({ id: ++id, data: JSON.parse(button.dataset.command) }));
  }
  const show = ({ data }) => { if (typeof data === 'string') log.prepend(data, document.createElement('br')); };
  window.addEventListener('message', show);`;

/** Any other page of the web UI: shows what it was handed, and leads back. */
function showWebUI({ request }: OpenCall) {
  const { pathname, searchParams } = new URL(request.url);
  const shown = [...searchParams]
    .filter(([name]) => name !== 'auth_token')
    .map(([name, value]) => `<dt>${escapeHTML(name)}</dt><dd>${escapeHTML(value)}</dd>`);
  const token = searchParams.get('auth_token') ?? '';
  const back = (query: Record<string, string>) => {
    const all = {
      command: 'navigate',
      nuv: 'true',
      ...query,
      ...(token && { secureAuthenticationToken: token }),
    };
    return escapeHTML(`/r?${new URLSearchParams(all)}`);
  };
  const buttons = COMMANDS.map(
    ([caption, command]) =>
      `<button data-command="${escapeHTML(JSON.stringify(command))}">${escapeHTML(caption)}</button>`,
  );
  return page(
    'Web UI',
    `<dl><dt>Path</dt><dd id="path">${escapeHTML(pathname.replace('/ui/', ''))}</dd>${shown.join('')}</dl>
<h2>Back to the application</h2><p><a id="home" href="${back({ flow: 'patientHome' })}">Home</a> ·
<a id="submit" href="${back({ flow: 'nuvSubmitVisit' })}">Submit the visit</a> ·
<a id="cancel" href="${back({ flow: 'nuvCancelVisit' })}">Cancel the visit</a></p>
<h2>Ask the application</h2>${buttons.join('')}<p id="log"></p><script>${SCRIPT}</script>`,
  );
}

function showOutbox({ world }: OpenCall) {
  const messages = outboxOf(world).all().reverse();
  const shown = messages.map(
    ({ kind, to, text, link, created_at }) =>
      `<article><small>${escapeHTML(`${kind} to ${to}, ${created_at.slice(11, 16)} UTC`)}</small>
<p>${escapeHTML(text)}</p>${link ? `<a href="${escapeHTML(link)}">${escapeHTML(link)}</a>` : ''}</article>`,
  );
  return page('Messages', shown.join('') || '<p>Nothing has been sent yet.</p>');
}

export const webUIRoutes: Routes = {
  'GET root /ui/patient/intake/select_patient': signedInPage(selectPatient),
  'GET root /ui/patient/intake/review_details': signedInPage(reviewDetails),
  'GET root /media/fonts/:face': sendFont,
  'GET root /ui/*': open(showWebUI),
  /** A short link leads to the address behind it, /go/r/… to /r/… */
  'GET root /go/*': open(({ request }) => {
    const { pathname, search } = new URL(request.url);
    // One slash at the start: two would lead to another host.
    const target = pathname.replace(/^\/go\/+/, '/') + search;
    return new Response(null, { status: 302, headers: { location: target } });
  }),
  'GET root /outbox': open(showOutbox),
};
