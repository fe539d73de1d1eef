import compiler from 'dustjs-linkedin/lib/compiler.js';
import dust from 'dustjs-linkedin/lib/dust.js';
import parser from 'dustjs-linkedin/lib/parser.js';

const { filter: applyFilters } = dust;

dust.config.whitespace = true;
dust.isEmpty = (value) => (Array.isArray(value) ? value.length === 0 : value == null || value === false);
dust.filter = (value, auto, filters, context) =>
  applyFilters(value, auto, filters, context) || context.get('_default');

/** Rejects when the source is no Dust template. */
export const renderDust = (source: string, variables: object) =>
  new Promise<string>((resolve, reject) => {
    const template = prepare(compiler.filterNode({}, parser.parse(source)));
    dust.render(template, variables, (error, output = '') => (error ? reject(error) : resolve(output)));
  });

/** What a reference, a parameter or a section's name stands for in its place. */
type Read = (context: DustContext) => unknown;

/**
 * The library's own way is to write a script and to run it. The templates come from outside, and a page that runs no
 * scripts but its own files is safer; so each part becomes a function here, which calls what that script would call.
 */
function prepare(root: DustNode): DustBody {
  const blocks: Record<string, DustBody> = {};

  function toBody([, ...nodes]: DustNode, auto: string): DustBody {
    const parts = (nodes as DustNode[]).map((node) => toPart(node, auto));
    return marked((chunk, context) => parts.reduce((written, part) => part(written, context), chunk));
  }

  function toPart(node: DustNode, auto: string): DustBody {
    const [kind, name, ...rest] = node as [string, DustNode, ...DustNode[]];
    if (kind === 'buffer' || kind === 'format' || kind === 'raw') {
      const text = String(name);
      return (chunk) => chunk.write(text);
    }
    const read = toValue(name, auto);
    if (kind === 'reference') {
      const [, ...filters] = rest[0] as [string, ...string[]];
      return (chunk, context) =>
        chunk.reference(read(context), context, auto, filters.length > 0 ? filters : undefined);
    }
    const [base, parameterNodes, bodyNodes] = rest;
    const rebase = base?.[1] ? toValue(base[1] as DustNode, auto) : undefined;
    const inner = (context: DustContext) => (rebase ? context.rebase(rebase(context)) : context);
    const readParameters = toRecord(parameterNodes, (value) => toValue(value, auto));
    const parameters = (context: DustContext) =>
      Object.fromEntries(Object.entries(readParameters).map(([key, value]) => [key, value(context)]));
    if (kind === 'partial')
      return (chunk, context) => chunk.partial(read(context), context, inner(context), parameters(context));
    const label = String(name[1]);
    const isEscape = kind === '%' && label === 'esc';
    const filter = String((base?.[1] as DustNode | undefined)?.[1] ?? 'h');
    const bodies = toRecord(bodyNodes, (body) => toBody(body, isEscape ? filter.replace('s', '') : auto));
    switch (kind) {
      case '#':
        return (chunk, context) => chunk.section(read(context), inner(context), bodies, parameters(context));
      case '?':
        return (chunk, context) => chunk.exists(read(context), inner(context), bodies, parameters(context));
      case '^':
        return (chunk, context) =>
          chunk.notexists(read(context), inner(context), bodies, parameters(context));
      case '+':
        return (chunk, context) =>
          chunk.block(context.getBlock(label), inner(context), bodies, parameters(context));
      case '@':
        return (chunk, context) => chunk.helper(label, inner(context), bodies, parameters(context), auto);
      case '<':
        if (bodies['block']) blocks[label] = bodies['block'];
        return (chunk) => chunk;
      default:
        return (isEscape && bodies['block']) || ((chunk) => chunk);
    }
  }

  function toValue(node: DustNode, auto: string): Read {
    const [kind, first, keys] = node as [string, never, (string | DustNode)[]];
    if (kind === 'key') return (context) => context.get([first], false);
    if (kind === 'body') {
      const body = toBody(node, auto);
      return () => body;
    }
    if (kind !== 'path') return () => first;
    const path = keys.map((key) => (Array.isArray(key) ? toValue(key, auto) : () => key));
    return (context) =>
      context.getPath(
        first,
        path.map((read) => read(context)),
      );
  }

  const body = toBody(root, 'h');
  return marked((chunk, context) => body(chunk, context.shiftBlocks(blocks)));
}

/** The library tells a part of a template from a function among the variables by this. */
const marked = (body: DustBody): DustBody => Object.assign(body, { __dustBody: true });

/** By the names that the template gives them. */
const toRecord = <T>(node: DustNode | undefined, convert: (value: DustNode) => T): Record<string, T> =>
  Object.fromEntries(
    ((node?.slice(1) ?? []) as [string, DustNode, DustNode][]).map(([, name, value]) => [
      String(name[1]),
      convert(value),
    ]),
  );
