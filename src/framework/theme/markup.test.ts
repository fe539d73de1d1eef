// biome-ignore-all lint/performance/useDomNodeTextContent: these nodes are not the browser's
import { expect, test } from 'vitest';
import { convertHTML, parseHTML } from '.';

// The cases cover a void element without an end tag, signs escaped again in attributes and texts,
// and a style element whose `>` must stay as it is.
test.each([
  '<p>One<br>two</p>',
  '<p class="a b" title="&quot;A&amp;B&quot;">1 &lt; 2 &amp; 3</p>',
  '<style>a > b {}</style>',
])('%s is written as it was read', (html) => {
  expect(parseHTML(html).innerHTML).toBe(html);
});

test('a text is one node, its references read', () => {
  const root = parseHTML('<b>1 &lt; 2</b>');
  const [bold] = root.children;
  // Document, `b` and text are numbered 1, 2 and 3. A second text node for the decoded `<` would
  // add entries here.
  expect(bold!.children.map((node) => [node.type, node.id, node.innerText])).toEqual([[3, 3, '1 < 2']]);
  expect(root.innerText).toBe('1 < 2');
  expect(root.innerHTML).toBe('<b>1 &lt; 2</b>');
});

test('contents can be replaced', () => {
  const root = parseHTML('<div>old</div>');
  const div = root.children[0]!;
  div.innerHTML = '<i>new</i>';
  // The new nodes were parsed under a document of their own, so their parent link has to be moved
  // to `div`.
  expect(div.children[0]!.parent).toBe(div);
  expect(root.innerHTML).toBe('<div><i>new</i></div>');
  div.innerText = '<i>';
  expect(root.innerHTML).toBe('<div>&lt;i&gt;</div>');
});

test('formatters take over the writing, with the node at hand', () => {
  const root = parseHTML('<a href="x">t</a><hr>', {
    textFormatter: (text) => text.toUpperCase(),
    attributeFormatter: (name, value) => `${name}:${value}`,
    elementFormatter(name, attributes, inner, isVoid) {
      return `[${this.id} ${name} ${attributes} ${inner} ${isVoid}]`;
    },
  });
  // The inner text is already formatted when the element formatter receives it. The `hr` has
  // neither attributes nor contents, which leaves three spaces in a row.
  expect(root.innerHTML).toBe('[2 a href:x T false][4 hr   true]');
});

test('a walk goes children first and may take nodes out', () => {
  const root = parseHTML('<p>a<script>x</script><b>c</b></p>');
  const names = convertHTML<string>(root, (node, children, parent, depth) => {
    if (node.name === 'script') {
      // Replaces the list in the middle of the walk; `b`, the next sibling, must still be visited.
      parent!.children = parent!.children.filter((child) => child !== node);
      return '';
    }
    return `${depth}${node.name ?? node.innerText}(${children})`;
  });
  // The empty result for `script` is left out of the list that `p` receives.
  expect(names).toBe('0#document(1p(2a(),2b(3c())))');
  expect(root.innerHTML).toBe('<p>a<b>c</b></p>');
  expect(convertHTML(undefined, () => 1)).toBeUndefined();
});
