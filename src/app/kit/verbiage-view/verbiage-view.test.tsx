/*
 * Tests cleanMarkup on its own and VerbiageView inside a shown application. The view tests call
 * the component's handlers directly in place of a real page, and read the iframe or a spy to see
 * the outcome.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { links, WebView } from '@/platform';
import { showInApplication } from '../for-tests';
import { cleanMarkup } from './clean-markup';
import { VerbiageView, type VerbiageViewProps } from './verbiage-view';

let shown: Awaited<ReturnType<typeof showInApplication>> | undefined;
/**
 * Set by the ref in show, so it is the instance of the latest test that showed one.
 */
let view: VerbiageView;
// Clearing the variable after closing makes the next show start a new application.
afterEach(async () => {
  await shown?.close();
  shown = undefined;
});

async function show(props: VerbiageViewProps & { testID?: string }) {
  // React calls the ref with null when the component goes away. That is ignored, so view keeps the
  // last instance.
  const capture = (component: VerbiageView | null) => {
    if (component) view = component;
  };
  // A second call within one test reuses the application.
  shown ??= await showInApplication();
  await shown.show(<VerbiageView ref={capture} {...props} />);
}

it.each([
  ['a<script>alert(1)</script>b<object><p>x</p></object><EMBED src="x">', 'ab'],
  [
    '<p onclick="alert(1)">a</p><iframe src="x"></iframe><base href="x"><meta name="a"><link href="x">',
    '<p>a</p>',
  ],
  ['<a href="javascript:alert(1)">a</a>', '<a target="_system">a</a>'],
  ['<a href="tel:+15550100">a</a>', '<a href="tel:+15550100" target="_system">a</a>'],
  [
    '<p style="paddingBottom: 19; alignItems: stretch">a</p>',
    '<p style="align-items:stretch;padding-bottom:19px;">a</p>',
  ],
  ['<style>p { color: red }</style><p>1 &lt; 2</p>', '<style>p { color: red }</style><p>1 &lt; 2</p>'],
])('%s is cleaned', (html, clean) => {
  expect(cleanMarkup(html, '_system')).toBe(clean);
});

it('cleans what an interceptor made, too', () => {
  const clean = cleanMarkup(
    '<md-button href="https://a.test" style="color: red">a</md-button>',
    undefined,
    (node) => {
      // The renamed node still gets a target, since cleanMarkup looks at the name after the
      // interceptor has run, and onfocus is removed at the end.
      if (node.name === 'md-button')
        Object.assign(node, { name: 'a' }).attributes = { onfocus: 'x', href: 'y' };
      return node;
    },
  );
  expect(clean).toBe('<a href="y" target="_blank">a</a>');
});

it('names the present patient, also when that changed while the page was loading', async () => {
  // Replaced, so that calls can be counted without a page to receive them.
  const change = vi.spyOn(WebView.prototype, 'postMessage').mockReturnValue();
  await show({ verbiage: 'For !!CURRENT_PATIENT_FULL_NAME!!' });
  expect(shown!.page.querySelector('iframe')!.srcdoc).toContain('For Patient');
  const store = shown!.store;
  // The user has to be in the store before the visit can point to its id.
  const choose = (id: number, full_name: string) =>
    act(async () => {
      await store.multiDispatchUpdate({ data: { users: [{ id, full_name }] } });
      await store.dispatch(store.actions.updateSessionVisitPatientID(id));
    });
  // Puts the view back to the time before its page has loaded, when an update posts nothing.
  view._loadedPage = undefined;
  await choose(7, '<i>{MAIN_COLOR}</i>');
  expect(change).not.toHaveBeenCalled();
  // Loading compares the page in the document with the present one, and posts the difference.
  view._onPageLoad();
  expect(change.mock.lastCall![0]).toContain('For &lt;i&gt;{MAIN_COLOR}&lt;/i&gt;');
  await choose(8, 'Ben');
  expect(change.mock.lastCall![0]).toContain('For Ben');
  change.mockRestore();
});

it('is as high as its page tells, and falls back to another text', async () => {
  const alternateText = '<p>Nothing <b>nobody</b></p>';
  await show({ verbiage: '', alternateText, autoHeight: true, testID: 'text' });
  expect(shown!.page.querySelector('iframe')!.srcdoc).toContain('<b>nobody</b>');
  const text = shown!.page.querySelector<HTMLElement>('[data-testid=text]')!;
  // The height before any message has arrived.
  expect(text.style.height).toBe('45px');
  await act(async () => {
    // Only the first message has two numbers. The others fail to parse, parse to null, or lack a
    // numeric size, and leave 120 in place.
    for (const data of ['{"width":300,"height":120}', 'no size', 'null', '{"height":"5"}']) {
      view.onMessage({ nativeEvent: { data } });
    }
  });
  expect(text.style.height).toBe('120px');
});

it.each([
  ['<p>Welcome</p>', -1],
  ['I agree to the <a href="https://a.test">terms</a>', 0],
])('Tab leads into a text for its links alone: %s', async (verbiage, tabIndex) => {
  await show({ verbiage });
  expect(shown!.page.querySelector('iframe')!.tabIndex).toBe(tabIndex);
});

it.each([
  ['https:/a.test/x', 'https://a.test/x'],
  ['tel:+15550100', 'tel://+15550100'],
  ['mailto:a@b.test', 'mailto:a@b.test'],
  ['about:blank', undefined],
])('%s opens outside as %s', async (url, opened) => {
  const open = vi.spyOn(links, 'openURL').mockResolvedValue();
  await show({ verbiage: 'a' });
  // False keeps the frame where it is, so it is expected exactly when the address was opened
  // outside.
  expect(view.onShouldStartLoadWithRequest({ url })).toBe(!opened);
  expect(open.mock.calls.at(0)?.[0]).toBe(opened);
  open.mockRestore();
});
