// Links from outside are hostile until proven otherwise, and a session that ends leaves one clean page.
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { PASSWORD, TestApplication } from './application';

let application: TestApplication;
let page: Page;
let host: string;

beforeAll(async () => {
  application = await TestApplication.start();
  host = `https://patient.localhost:${application.service.port}`;
});
afterAll(() => application?.stop());
afterEach(() => application.closeAll());

async function signIn() {
  page = await application.open();
  await page.getByTestId('email').waitFor();
  await page.evaluate(
    (password) => globalThis.app.login({ email: 'patient@example.test', password }),
    PASSWORD,
  );
}

test('only a go link of the service is fetched, and only a page of its web UI is shown', async () => {
  await signIn();
  const asked: string[] = [];
  page.on('request', (request) => {
    if (/sign_out|evil/.test(request.url())) asked.push(request.url());
  });
  const handedOver = await page.evaluate(async (own) => {
    const paths: string[] = [];
    const root = Reflect.get(globalThis, 'mainApp');
    root.switchToNuv = (path: string) => paths.push(path);
    const realFetch = globalThis.fetch;
    globalThis.fetch = async (address, options) =>
      String(address).endsWith('/go/away')
        ? Object.defineProperty(new Response(), 'url', {
            value: 'https://other.test/ui/x?auth_token=theirs',
            configurable: true,
          })
        : realFetch(address, options);
    for (const url of [
      `${own}/users/sign_out.json?x=/go/`,
      `${own}/go/%2e%2e/users/sign_out.json`,
      `${own}/ui/%2e%2e/api/v3/current_user`,
      'https://evil.test/go/x',
      `${own}/ui/patient/register`,
    ]) {
      await root.handleOpenURL({ url });
      await globalThis.app.handleIntentURI(url);
    }
    await globalThis.app.handleIntentURI(`${own}/go/away`);
    return [...new Set(paths)];
  }, host);
  expect({ asked, handedOver }).toEqual({ asked: [], handedOver: ['patient/register'] });
});

test('a summary that was downloaded in the web UI is gone after its sign-out', async () => {
  await signIn();
  await page.route('**/summary*', (route) => route.fulfill({ contentType: 'application/pdf', body: '%PDF' }));
  const opens = await page.evaluate(async (own) => {
    const root = Reflect.get(globalThis, 'mainApp');
    let path = '';
    globalThis.open = (address) => {
      path = String(address);
      return window;
    };
    const ask = (data: object) =>
      root.onNUVMessage({ nativeEvent: { url: `${own}/ui/`, data: JSON.stringify({ id: 1, data }) } });
    const canOpen = () => fetch(path).then(Boolean, () => false);
    await ask({ command: 'downloadSummary', visitId: 1, token: 'token' });
    const before = path.startsWith('blob:') && (await canOpen());
    await ask({ command: 'logout' });
    return { before, after: await canOpen() };
  }, host);
  expect(opens).toEqual({ before: true, after: false });
});

test('a limited session that leaves its pages comes to one sign-in page', async () => {
  await signIn();
  await page.getByTestId('email').waitFor({ state: 'detached' });
  const fields = await page.evaluate(async () => {
    const { app } = globalThis;
    const seen = new Set<Element>();
    new MutationObserver(() => {
      for (const field of document.querySelectorAll('[data-testid="email"]')) seen.add(field);
    }).observe(document.body, { childList: true, subtree: true });
    await app.store.dispatch(app.store.actions.updateSessionSessionScopes(['quick_entry_visit']));
    await app.navigateTo({ flow: 'account', page: 'HelpPage' });
    return seen.size;
  });
  expect(fields).toBe(1);
});
