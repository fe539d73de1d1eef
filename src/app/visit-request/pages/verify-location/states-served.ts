import { getStateName, type Practice, stateList } from '@/store';

type Served = Practice['locations_served'];

/** The codes of the states that a practice or a provider's membership is limited to; none when it serves all. */
export const listLimits = (served: Served): readonly string[] =>
  served?.asterisk ? [] : (served?.state ?? []);

/** By name. The narrower list of a membership goes before the practice's. */
export function listStateOptions(
  ofPractice: Served,
  ofMembership?: Served,
): { caption: string; value: string }[] {
  const codes = [ofMembership, ofPractice].map(listLimits).find((limits) => limits.length > 0);
  return (codes ?? stateList.map(({ state }) => state))
    .map((value) => ({ caption: getStateName(value) ?? value, value }))
    .sort((a, b) => (a.caption < b.caption ? -1 : 1));
}
