/*
 * Renders nested texts into a page, swaps every text node for an element as a translating browser
 * does, then has React render again over the altered nodes. Two rounds run on one root, so each
 * starts from what the former left: the first drops the leading note and changes the number, the
 * second brings a note back. The test passes when React neither throws nor leaves an old text
 * behind.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, it, vi } from 'vitest';
import { Text } from '.';

/** As browsers do: elements of their own take the place of the texts. */
function translate(page: HTMLElement): void {
  const walker = document.createTreeWalker(page, NodeFilter.SHOW_TEXT);
  // The nodes are gathered before any is replaced: a replaced node leaves the tree, and the walker
  // could not go on from it.
  const texts: Node[] = [];
  while (walker.nextNode()) texts.push(walker.currentNode);
  for (const text of texts) {
    const translation = document.createElement('font');
    translation.textContent = text.nodeValue;
    text.parentNode?.replaceChild(translation, text);
  }
}

// Texts beside other children each sit in a span of their own, so React removes or inserts that
// span and never looks for a text node that is gone. The number is all that its span holds, so
// setting the new one overwrites the foreign element.
it('a text changes and goes beside others in a page that the browser has translated', async () => {
  // React's `act` expects this flag and warns without it, so it is set before the first render and
  // taken back only after the unmount, which also runs in `act`.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const page = document.createElement('div');
  const root = createRoot(page);
  const show = (phone: string, note?: string) =>
    act(async () =>
      root.render(
        <Text>
          {note}
          <Text>Phone</Text> {phone}
        </Text>,
      ),
    );
  await show('555-0101', 'Closed. ');
  translate(page);
  // With no note, its child becomes empty and its span has to go, while the number changes from
  // 555-0101 to 555-0102 inside a translated span.
  await show('555-0102');
  expect(page.textContent).toBe('Phone 555-0102');
  // The number is a plain text again after the render, so it is replaced anew; "Phone" did not
  // change and gets a second element inside the first.
  translate(page);
  await show('555-0103', 'New. ');
  expect(page.textContent).toBe('New. Phone 555-0103');
  await act(async () => root.unmount());
  vi.unstubAllGlobals();
});
