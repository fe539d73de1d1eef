import DOMPurify from 'dompurify';
import { convertHTML, type MarkupNode, parseCSS, parseHTML, reactStyleToCSS } from '@/framework';

/** Sees every node before it is cleaned, and answers the one to use. */
export type DOMInterceptor = (
  node: MarkupNode,
  children: readonly MarkupNode[],
  parent: MarkupNode | undefined,
) => MarkupNode | null | undefined;

const REMOVED = /^(object|script|embed)$/i;

/** Practices write this markup: whatever could act by itself or load another page is taken out. */
export function cleanMarkup(
  html: string,
  linkTarget: string | undefined,
  intercept?: DOMInterceptor,
): string {
  const tree = parseHTML(html);
  convertHTML<MarkupNode | undefined>(tree, (given, children, parent) => {
    if (parent && REMOVED.test(given.name ?? '')) {
      parent.children = parent.children.filter((child) => child !== given);
      return undefined;
    }
    const node = intercept?.(given, children, parent) ?? given;
    const { attributes } = node;
    if (node.name?.toLowerCase() === 'a') {
      attributes.target = linkTarget ?? (attributes.target === '_self' ? '_self' : '_blank');
    }
    if (attributes.style) attributes.style = reactStyleToCSS(parseCSS(attributes.style)) ?? '';
    return node;
  });
  return DOMPurify.sanitize(tree.innerHTML, {
    ADD_ATTR: ['target'],
    FORBID_TAGS: ['iframe', 'base', 'meta', 'link'],
    // Without FORCE_BODY a style element at the beginning would be lost.
    FORCE_BODY: true,
  });
}
