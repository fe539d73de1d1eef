import moment from 'moment';
import type { HealthDocument, ID } from '@/store';
import { extend, isPlainObject } from '@/utils';

export interface MergeOptions {
  /** The parts that replace the stored ones as a whole. */
  skipMerge?: { insurance?: boolean; prescriptions?: boolean };
  /** Takes the prescription out in place of putting it in. */
  delete?: boolean;
}

type Part = Record<string, unknown>;
/** New values of parts, by the part's name. */
export type HealthDocumentChanges = Record<string, unknown>;
type MergePart = (before: unknown, change: unknown, options: MergeOptions) => unknown;

/** How each part takes a change; any other is merged member by member. */
const RULES: Record<string, MergePart> = {
  chart: (_before, change) => change,
  reason: (_before, change) => change,
  phh: mergeHistory,
  confirmed_phh: (_before, change) => change,
  insurance: mergeInsurance,
  prescriptions: mergePrescriptions,
};

/**
 * The document with some of its parts changed, and under `meta` when and by whom. Neither the document nor
 * the changes are touched, and the result shares nothing with them.
 */
export function mergeHealthDocument(
  document: HealthDocument | null | undefined,
  changes: HealthDocumentChanges,
  options: MergeOptions = {},
  user?: { id?: ID | null } | null,
): HealthDocument {
  const merged = copyOf(document ?? {}) as HealthDocument;
  for (const [name, change] of Object.entries(changes)) {
    const rule = Object.hasOwn(RULES, name) ? RULES[name]! : defaultHealthDocumentValueMerger;
    merged[name] = copyOf(rule(document?.[name], change, options));
  }
  const stamp = { updated_at: Date.now(), ...(user?.id ? { updated_by: user.id } : {}) };
  const meta = stampChanges(merged.meta, document, changes, stamp);
  return meta ? { ...merged, meta } : merged;
}

const copyOf = (value: unknown) => extend<{ value: unknown }>(true, {}, { value }).value;

const isMissing = (value: unknown) => value === undefined || value === null;

/** A member that is named without a value is taken out. */
function defaultHealthDocumentValueMerger(before: unknown, change: unknown): unknown {
  if (!isPlainObject(before) || !isPlainObject(change)) return change;
  const merged = Object.entries(change).map(([name, value]) => [
    name,
    defaultHealthDocumentValueMerger(before[name], value),
  ]);
  return { ...before, ...Object.fromEntries(merged) };
}

/** "MM/DD/YYYY", unless it is no date. */
function formatDate(value: unknown): unknown {
  const date = moment(
    value as string,
    typeof value === 'string' ? [moment.ISO_8601, 'MM/DD/YYYY'] : undefined,
  );
  return date.isValid() ? date.format('MM/DD/YYYY') : value;
}

const isDate = (value: unknown) => value instanceof Date || moment.isMoment(value);

function mergeHistory(before: unknown, change: unknown): unknown {
  const { questions, ...history } = (change ?? {}) as Part & { questions?: Part[] };
  const answered = questions?.map((question) =>
    question?.kind === 'date' && question.value
      ? { ...question, value: formatDate(question.value) }
      : question,
  );
  return { ...(before as Part), ...history, ...(questions ? { questions: answered } : {}) };
}

function mergeInsurance(before: unknown, change: unknown, { skipMerge }: MergeOptions): unknown {
  if (isMissing(change) || (change as Part).no_insurance) return { no_insurance: true };
  if (skipMerge?.insurance) return change;
  const dated = Object.entries(change as Part).map(([name, value]) => [
    name,
    isDate(value) ? formatDate(value) : value,
  ]);
  return extend(true, {}, before, Object.fromEntries(dated));
}

/** The change is one prescription, which goes to the end of the list. */
function mergePrescriptions(before: unknown, change: unknown, options: MergeOptions): unknown {
  if (options.skipMerge?.prescriptions) return change;
  const id = Number.parseInt(String((change as Part).id), 10);
  const others = ((before ?? []) as Part[]).filter((prescription) => prescription?.id !== id);
  return options.delete ? others : [...others, change];
}

/** The change stamps with those of each changed member, at its place; nothing when none changed. */
function stampChanges(stamps: unknown, before: unknown, changes: Part, stamp: Part): Part | undefined {
  const result = { ...(stamps as Part) };
  let changed = false;
  for (const [name, change] of Object.entries(changes)) {
    if (name === 'meta') continue;
    const old = isPlainObject(before) ? before[name] : undefined;
    const inner = isPlainObject(change)
      ? stampChanges(result[name], old, change, stamp)
      : hasChanged(old, change) && { ...(result[name] as Part), ...stamp };
    if (!inner) continue;
    result[name] = inner;
    changed = true;
  }
  return changed ? { ...result, ...stamp } : undefined;
}

/** Lists are the same when they have the same elements, in whatever order. */
function hasChanged(before: unknown, change: unknown): boolean {
  if (!Array.isArray(change)) return before !== change;
  return (
    !Array.isArray(before) ||
    before.length !== change.length ||
    !change.every((item) => before.includes(item))
  );
}
