import type { HealthDocument } from '@/store';
import { type ChartEdit, isOvertaken } from './chart-document';

const AUTOSAVE_MS = 5000;
const LONGEST_RETRY_MS = 60_000;

/** What has become of the words typed into a chart. `saveIn` is in milliseconds. */
export type DraftState =
  | { is: 'saved' }
  /** They are written when the typing pauses. */
  | { is: 'typed'; saveIn: number }
  /** The last write failed. Others follow, ever more seldom. */
  | { is: 'failing'; saveIn: number }
  /** Somebody else has changed every answer that the words would replace. */
  | { is: 'refused' };

/** The state of edits that the vault's document doesn't have yet; `failures` counts the failed writes in a row. */
export function stateOf(edits: readonly ChartEdit[], document: HealthDocument, failures: number): DraftState {
  if (edits.length === 0) return { is: 'saved' };
  if (edits.every((edit) => isOvertaken(edit, document))) return { is: 'refused' };
  if (failures === 0) return { is: 'typed', saveIn: AUTOSAVE_MS };
  return { is: 'failing', saveIn: Math.min(AUTOSAVE_MS * 2 ** (failures - 1), LONGEST_RETRY_MS) };
}

/** The next edit of the same answer, with the versions that were known when its typing began. */
export const typeOn = (before: ChartEdit | undefined, edit: ChartEdit): ChartEdit =>
  before ? { ...edit, basis: before.basis } : edit;

/** What a write of the `sent` edits leaves of an answer's edit: only what was typed since. */
export function settle(
  held: ChartEdit,
  sent: readonly ChartEdit[],
  written: HealthDocument,
): ChartEdit | undefined {
  if (sent.includes(held)) return undefined;
  return sent.some(({ basis }) => basis === held.basis) ? { ...held, basis: [written] } : held;
}
