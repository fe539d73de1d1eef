import type { IntentParams } from '@/store';

/** What makes up a page or reacts to the person; anyone can write a link that names it. */
const RESERVED =
  /^(id|key|ref|children|testID|className|theme|waiting|loading|disabled|hidden|viewOnly|focussed|hovered|error|trackEvent|routeInfo|layoutContext|removeContexts|noNavigatorStateFreezes)$|^(on|render|style|zo|page|header|layout|disable)(?![a-z])|^style|Style$|ContextRoot$/;

/** The parameters of a link that a page may take as its own properties: data only. */
export function dataFromLink(params: IntentParams | null | undefined): IntentParams {
  return Object.fromEntries(Object.entries(params ?? {}).filter(([name]) => !RESERVED.test(name)));
}
