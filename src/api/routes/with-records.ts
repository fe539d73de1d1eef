import { mergeResponseData, type NormalizedResponse } from '../normalise';

/**
 * An answer with the records of a follow-up read beside its own. Its totals stay: they count what was asked
 * for, and lists page by them.
 */
export const withRecords = <T extends Partial<NormalizedResponse>>(
  answer: T,
  more: Partial<NormalizedResponse> | undefined,
): T & NormalizedResponse => ({
  ...answer,
  data: mergeResponseData(answer.data, more?.data) ?? {},
  meta: { ...more?.meta, ...answer.meta },
});

/** An answer with the custom texts of what it lists. */
export const withCustomVerbiages = <T extends NormalizedResponse>(
  answer: T,
  texts: NormalizedResponse | undefined,
): T => ({ ...answer, data: { ...answer.data, custom_verbiages: texts?.data.custom_verbiages ?? [] } });
