/*
 * Decides which buttons stand under a chart, from the visit's state and signature and two flags.
 * The buttons are shared constants returned as they are, so callers must not change them. Each
 * names its handler in action instead of holding a function.
 */
import type { TermKey } from '@/language';
import { isHistoricalVisit, isVisitActive, isVisitSigned, type Visit } from '@/store';

export interface ChartButton {
  eventID: string;
  testID: string;
  term: TermKey;
  action: 'onSignNow' | 'onSaveNow' | 'onSignLater' | 'toggleAddendumMode';
  isLink?: boolean;
}

const SIGN: ChartButton = {
  eventID: 'chartingSignNoteNow',
  testID: 'signChartNotes',
  term: 'sign_notes',
  action: 'onSignNow',
};
const SAVE: ChartButton = {
  eventID: 'chartingSaveNow',
  testID: 'saveChartNotes',
  term: 'save',
  action: 'onSaveNow',
};
const SIGN_LATER: ChartButton = {
  eventID: 'chartingSignNoteLater',
  testID: 'saveChartSignLater',
  term: 'save_now_sign_later',
  action: 'onSignLater',
  isLink: true,
};
const ADDENDUM: ChartButton = {
  eventID: 'addAddendum',
  testID: 'addChartAddendum',
  term: 'add_addendum',
  action: 'toggleAddendumMode',
};

/** A chart can be signed once its visit has begun. */
export function getChartButtons(
  visit: Visit | undefined,
  { viewOnly, showAddendum }: { viewOnly?: boolean; showAddendum?: boolean },
): ChartButton[] {
  // Must come before the viewOnly check: the drawer sets both flags for a signed chart, which
  // would otherwise get no button.
  if (showAddendum) return [ADDENDUM];
  if (viewOnly) return [];
  if (isVisitSigned(visit)) return isVisitActive(visit) ? [] : [SAVE];
  // A scheduled visit gets SAVE here and an active or completed one SIGN, each followed by
  // SIGN_LATER.
  return [isVisitActive(visit) || isHistoricalVisit(visit) ? SIGN : SAVE, SIGN_LATER];
}

/** "send to-ehr" as "triggerSendToEhr". */
export const getTriggerID = (name: string) =>
  `trigger${name.replace(/(?:^|[^a-z\d]+)([a-z]?)/gi, (_, letter: string) => letter.toUpperCase()).replace(/[^a-z\d]/gi, '')}`;
