import DOMPurify from 'dompurify';
import { convertHTML, type MarkupNode, parseCSS, parseHTML, reactStyleToCSS, TEXT_NODE } from '@/framework';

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

const BLOCK = /^(p|div|br|h\d|li|tr)$/i;

/** The words of a page, in lines as its blocks are. */
export function toPlainText(html: string): string {
  const text = convertHTML<string>(html, ({ type, name = '', innerHTML }, parts) => {
    if (type === TEXT_NODE) return innerHTML.replace(/\s+/g, ' ');
    return /^style$/i.test(name) ? '' : parts.join('') + (BLOCK.test(name) ? '\n' : '');
  });
  return (text ?? '').replace(/\s*\n\s*/g, '\n').trim();
}
