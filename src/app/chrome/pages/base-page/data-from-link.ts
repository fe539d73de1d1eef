import type { IntentParams } from '@/store';

/** Properties that no link may set, since anyone can write one: those that draw a page or react to the person. */
const RESERVED =
  /^(id|key|ref|children|testID|className|theme|waiting|loading|disabled|hidden|viewOnly|focussed|hovered|error|trackEvent|routeInfo|layoutContext|removeContexts|noNavigatorStateFreezes)$|^(on|render|style|zo|page|header|layout|disable)(?![a-z])|^style|Style$|ContextRoot$/;

/** The parameters of a link that a page may take as its own properties: data only. */
export function dataFromLink(params: IntentParams | null | undefined): IntentParams {
  return Object.fromEntries(Object.entries(params ?? {}).filter(([name]) => !RESERVED.test(name)));
}
