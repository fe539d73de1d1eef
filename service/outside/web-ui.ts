/*
 * Draws the pages of the web UI and the outbox. Two intake pages have drawing functions of their
 * own; other addresses under /ui get a general page that shows their path and query. That page
 * leads back to the application in two ways: by links to /r with a command in the query, and by
 * messages that its script posts to the surrounding web view or window.
 */
import moment from 'moment-timezone';
import { escapeHTML } from '@/utils';
import { type OpenCall, open, type Routes } from '../core/calls';
import { both, type Wording } from '../core/language';
import { type Message, outboxOf } from '../outbox';
import { drawPage, sendFont, signedInPage } from '../web-ui/layout';
import { reviewDetails } from '../web-ui/review-details';
import { selectPatient } from '../web-ui/select-patient';

/** What the application does for its web pages, one command a button. */
const COMMANDS: [Wording, object][] = [
  [both('Platform', 'Plataforma'), { command: 'getPlatform' }],
  [both('Device', 'Dispositivo'), { command: 'getDeviceID' }],
  [
    both('Store a value', 'Guardar un valor'),
    { command: 'localStorageSetItem', key: 'webUI', value: 'kept' },
  ],
  [both('Read it', 'Leerlo'), { command: 'localStorageGetItem', key: 'webUI' }],
  [both('Sensor', 'Sensor'), { command: 'queryBiometricSensor' }],
  [both('Sign out', 'Cerrar sesión'), { command: 'logout' }],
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
  // Each pair gets its own row, so a repeated name shows more than once. The token is kept out of
  // the list and is only handed on in the links below.
  const shown = [...searchParams]
    .filter(([name]) => name !== 'auth_token')
    .map(([name, value]) => `<dt>${escapeHTML(name)}</dt><dd>${escapeHTML(value)}</dd>`);
  const token = searchParams.get('auth_token') ?? '';
  const back = (query: Record<string, string>) => {
    // An empty token spreads to nothing, so the parameter is absent rather than blank. With the
    // token t1, the home link is
    // /r?command=navigate&nuv=true&flow=patientHome&secureAuthenticationToken=t1.
    const all = {
      command: 'navigate',
      nuv: 'true',
      ...query,
      ...(token && { secureAuthenticationToken: token }),
    };
    // Escaped because it goes into an href, where the ampersands between parameters have to be
    // written as entities.
    return escapeHTML(`/r?${new URLSearchParams(all)}`);
  };
  // The quotes in the JSON would end the attribute if they weren't escaped. The browser undoes the
  // escaping, so the script can parse dataset.command as it is.
  const buttons = COMMANDS.map(
    ([caption, command]) =>
      `<button data-command="${escapeHTML(JSON.stringify(command))}">${escapeHTML(String(caption))}</button>`,
  );
  // The script stands last in the body, because it looks up the log and the buttons the moment it
  // runs. For /ui/visits/3 the path shown is visits/3.
  return drawPage({
    title: 'Rareze',
    body: `<div class="text"><dl><dt>${both('Path', 'Ruta')}</dt><dd id="path">${escapeHTML(pathname.replace('/ui/', ''))}</dd>${shown.join('')}</dl>
<h2>${both('Back to the application', 'Volver a la aplicación')}</h2>
<p><a id="home" href="${back({ flow: 'patientHome' })}">${both('Home', 'Inicio')}</a> ·
<a id="submit" href="${back({ flow: 'nuvSubmitVisit' })}">${both('Submit the visit', 'Enviar la visita')}</a> ·
<a id="cancel" href="${back({ flow: 'nuvCancelVisit' })}">${both('Cancel the visit', 'Cancelar la visita')}</a></p>
<h2>${both('Ask the application', 'Preguntar a la aplicación')}</h2>
<p>${buttons.join(' ')}</p><p id="log"></p></div><script>${SCRIPT}</script>`,
  });
}

/**
 * Typed by the kinds of Message, so a new kind doesn't compile until it has a caption here.
 */
const KINDS: Record<Message['kind'], Wording> = {
  email: both('Email', 'Correo electrónico'),
  sms: both('Text message', 'Mensaje de texto'),
  voice: both('Call', 'Llamada'),
  data: both('Data', 'Datos'),
};

function showOutbox({ world }: OpenCall) {
  // Turned around, so the last message in the table comes first on the page.
  const messages = outboxOf(world).all().reverse();
  // The heading is escaped as one string, since the recipient in it is free text. A message whose
  // link is null gets no anchor.
  const shown = messages.map(
    ({ kind, to, text, link, created_at }) =>
      `<article class="row"><div><small>${escapeHTML(`${KINDS[kind]} ${both('to', 'para')} ${to}, ${moment(created_at).format('LT')}`)}</small>
<p>${escapeHTML(String(text))}</p>${link ? `<a href="${escapeHTML(link)}">${escapeHTML(link)}</a>` : ''}</div></article>`,
  );
  // Shown when there are no messages: joining an empty list gives an empty string, which counts as
  // false.
  const nothing = both('Nothing has been sent yet.', 'Todavía no se ha enviado nada.');
  return drawPage({
    title: String(both('Messages', 'Mensajes')),
    body: shown.join('') || `<p class="lead">${nothing}</p>`,
  });
}

/**
 * One handler for both /admin and /analyze: a readable page, but with status 404.
 */
const showNoSite = open(() =>
  drawPage(
    {
      title: 'Rareze',
      body: `<p class="lead">${both(
        'The local service has no pages for administration and analytics.',
        'El servicio local no tiene páginas de administración ni de análisis.',
      )}</p>`,
    },
    404,
  ),
);

export const webUIRoutes: Routes = {
  'GET root /ui/patient/intake/select_patient': signedInPage(selectPatient),
  'GET root /ui/patient/intake/review_details': signedInPage(reviewDetails),
  'GET root /media/fonts/:face': sendFont,
  'GET root /ui/*': open(showWebUI),
  /** A short link leads to the address behind it, /go/r/… to /r/… */
  'GET root /go/*': open(({ request }) => {
    // The query is kept: /go/r/abc?x=1 leads to /r/abc?x=1. The pattern takes all slashes after
    // /go, so /go//other.example becomes the path /other.example on this host.
    const { pathname, search } = new URL(request.url);
    // One slash at the start: two would lead to another host.
    const target = pathname.replace(/^\/go\/+/, '/') + search;
    return new Response(null, { status: 302, headers: { location: target } });
  }),
  'GET root /outbox': open(showOutbox),
  'GET root /admin/*': showNoSite,
  'GET root /analyze/*': showNoSite,
};
