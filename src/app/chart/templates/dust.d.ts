// The package's main file differs between Node and a browser, and only the first has the compiler.
declare module 'dustjs-linkedin/lib/parser.js' {
  const parser: { parse(source: string): DustNode };
  export default parser;
}

declare module 'dustjs-linkedin/lib/compiler.js' {
  /** Joins neighbouring texts, and leaves out comments. */
  const compiler: { filterNode(context: object, node: DustNode): DustNode };
  export default compiler;
}

declare module 'dustjs-linkedin/lib/dust.js' {
  const dust: {
    config: { whitespace: boolean };
    isEmpty(value: unknown): boolean;
    filter(
      value: unknown,
      auto: string,
      filters: string[] | undefined,
      context: { get(name: string): unknown },
    ): unknown;
    render(template: DustBody, variables: object, done: (error: unknown, output?: string) => void): void;
  };
  export default dust;
}

/** A part of a template as it was parsed: its kind, and what belongs to it. */
type DustNode = [kind: string, ...parts: unknown[]];

type DustBody = (chunk: DustChunk, context: DustContext) => DustChunk;

/** The output so far. */
interface DustChunk {
  write(text: string): DustChunk;
  reference(value: unknown, context: DustContext, auto: string, filters?: string[]): DustChunk;
  section(value: unknown, context: DustContext, bodies: object, parameters: object): DustChunk;
  exists(value: unknown, context: DustContext, bodies: object, parameters: object): DustChunk;
  notexists(value: unknown, context: DustContext, bodies: object, parameters: object): DustChunk;
  block(value: unknown, context: DustContext, bodies: object, parameters: object): DustChunk;
  helper(name: string, context: DustContext, bodies: object, parameters: object, auto: string): DustChunk;
  partial(name: unknown, context: DustContext, inner: DustContext, parameters: object): DustChunk;
}

/** The variables that a place of the template sees. */
interface DustContext {
  get(path: string[], onlyCurrent: boolean): unknown;
  getPath(onlyCurrent: boolean, path: unknown[]): unknown;
  getBlock(name: string): unknown;
  shiftBlocks(blocks: object): DustContext;
  rebase(value: unknown): DustContext;
}
