/*
 * Turns HTML into a tree of nodes that can be changed, walked and written back as HTML. The
 * parser's events build the tree around a `current` node, which moves down at each opening tag and
 * up at each closing one. Nodes hold decoded text, and signs are escaped again only on writing,
 * where formatters may replace the default steps. The nodes of one tree share the formatters given
 * to `parseHTML`, also after their contents are replaced.
 */
import { Parser } from 'htmlparser2';

export const ELEMENT_NODE = 1;
export const TEXT_NODE = 3;
export const DOCUMENT_NODE = 9;

/**
 * Elements without contents or an end tag: the default writer stops after their start tag.
 */
const VOID_ELEMENTS =
  /^(area|base|br|col|command|embed|hr|img|input|keygen|link|meta|param|source|track|wbr)$/i;
/**
 * Text directly inside these is written unescaped, because HTML reads no character references
 * there; an escaped `a > b` in a style sheet would no longer be the same selector.
 */
const RAW_TEXT_ELEMENTS = /^(style|script|xmp|iframe|noembed|noframes|plaintext)$/i;

/** Each replaces one step of writing markup; the node being written is `this`. */
export interface MarkupFormatters {
  textFormatter?(this: MarkupNode, text: string): string;
  elementFormatter?(
    this: MarkupNode,
    name: string,
    attributes: string[],
    innerHTML: string,
    isVoid: boolean,
  ): string;
  attributeFormatter?(this: MarkupNode, name: string, value: string): string;
}

/** Reads HTML into a tree. It cleans nothing: markup from outside is cleaned before it is shown. */
export function parseHTML(html: string, formatters: MarkupFormatters = {}): MarkupNode {
  // Ids count from 1 in document order and start afresh with each parse, so nodes put in later
  // through `innerHTML` can repeat an id of the tree.
  let count = 0;
  const create = (type: number, parent?: MarkupNode, name?: string, attributes?: Record<string, string>) => {
    count += 1;
    const node = new MarkupNode(formatters, type, count, parent, name, attributes);
    parent?.children.push(node);
    return node;
  };
  const root = create(DOCUMENT_NODE, undefined, '#document');
  let current = root;
  const parser = new Parser(
    {
      onopentag(name, attributes) {
        current = create(ELEMENT_NODE, current, name, attributes);
      },
      ontext(text) {
        // The tokenizer reports a text in pieces, cut at each character reference.
        const last = current.children.at(-1);
        // Pieces that follow each other are joined: "1 &lt; 2" becomes one node with "1 < 2". As
        // comments have no handler here, the texts on both sides of one are joined as well.
        const node = last?.type === TEXT_NODE ? last : create(TEXT_NODE, current);
        node._value += text;
      },
      onclosetag() {
        // The parser also reports a close for void elements such as `br`, so the text after one
        // lands in its parent and not inside it.
        current = current.parent ?? root;
      },
    },
    { decodeEntities: true, recognizeSelfClosing: true },
  );
  // Parses the whole text at once and closes elements still open, so the tree is complete when the
  // root is returned.
  parser.end(html);
  return root;
}

/** Walks a tree, children first, and answers what the converter made of its root. */
export function convertHTML<Result>(
  tree: MarkupNode | string | null | undefined,
  converter: (
    node: MarkupNode,
    children: NonNullable<Result>[],
    parent: MarkupNode | undefined,
    depth: number,
  ) => Result,
): Result | undefined {
  const convert = (node: MarkupNode, depth: number): Result => {
    // A converter may take nodes out of the tree while it is walked.
    const children = [...node.children].map((child) => convert(child, depth + 1));
    // Falsy results, including 0 and an empty text, are dropped, so the list may be shorter than
    // the node's children and positions need not match.
    return converter(node, children.filter(Boolean) as NonNullable<Result>[], node.parent, depth);
  };
  const root = typeof tree === 'string' ? parseHTML(tree) : tree;
  return root ? convert(root, 0) : undefined;
}

export class MarkupNode {
  children: MarkupNode[] = [];
  /** The content of a text node. */
  _value = '';

  constructor(
    private readonly formatters: MarkupFormatters,
    readonly type: number,
    readonly id: number,
    public parent?: MarkupNode,
    public name?: string,
    public attributes: Record<string, string> = {},
  ) {}

  get innerHTML(): string {
    return this.type === TEXT_NODE ? this._value : this.children.map((child) => child.write()).join('');
  }

  /**
   * Parses with the same formatters, then takes over only the children of the temporary document.
   * A text node takes the string as its plain value instead, without parsing it.
   */
  set innerHTML(html: string) {
    if (this.type === TEXT_NODE) this._value = html;
    else this.adopt(parseHTML(html, this.formatters).children);
  }

  get innerText(): string {
    return this.readText();
  }

  set innerText(text: string) {
    if (this.type === TEXT_NODE) this._value = text;
    else {
      // The text becomes a value and not markup, so `<i>` set here is written as `&lt;i&gt;`.
      const node = new MarkupNode(this.formatters, TEXT_NODE, 1);
      node._value = text;
      this.adopt([node]);
    }
  }

  /**
   * Parent links must change together with the list: `writeText` looks at the parent to decide on
   * escaping, and `convertHTML` passes it on. Nodes that are replaced keep their old link.
   */
  private adopt(children: MarkupNode[]): void {
    for (const child of children) child.parent = this;
    this.children = children;
  }

  private readText(): string {
    return this.type === TEXT_NODE ? this._value : this.children.map((child) => child.readText()).join('');
  }

  /**
   * Works from the inside out: reading `innerHTML` writes the children first, and the finished
   * text goes to the element formatter. The root's own `innerHTML` starts with its children, so
   * `#document` is not written.
   */
  private write(): string {
    const { textFormatter = writeText, attributeFormatter = writeAttribute } = this.formatters;
    if (this.type === TEXT_NODE) return textFormatter.call(this, this._value);
    const { elementFormatter = writeElement } = this.formatters;
    const name = this.name ?? '';
    const attributes = Object.entries(this.attributes).map(([attribute, value]) =>
      attributeFormatter.call(this, attribute, value),
    );
    return elementFormatter.call(this, name, attributes, this.innerHTML, VOID_ELEMENTS.test(name));
  }
}

const REFERENCES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  '\u00a0': '&nbsp;',
};
/**
 * The assertion holds because both callers match only signs listed in `REFERENCES`; a sign added
 * to a pattern needs an entry there too.
 */
const refer = (sign: string) => REFERENCES[sign]!;

function writeText(this: MarkupNode, text: string): string {
  return RAW_TEXT_ELEMENTS.test(this.parent?.name ?? '') ? text : text.replace(/[&<>\u00a0]/g, refer);
}

/**
 * Values stand in double quotes, so `"` must be escaped here, while `<` and `>` may stay.
 */
function writeAttribute(this: MarkupNode, name: string, value: string): string {
  return `${name}="${value.replace(/[&"\u00a0]/g, refer)}"`;
}

function writeElement(
  this: MarkupNode,
  name: string,
  attributes: string[],
  innerHTML: string,
  isVoid: boolean,
): string {
  const tag = name.toLowerCase();
  const start = `<${[tag, ...attributes].join(' ')}>`;
  return isVoid ? start : `${start}${innerHTML}</${tag}>`;
}
