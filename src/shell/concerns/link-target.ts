import type { IntentParams } from '@/store';

export interface LinkFacts {
  /** What a link of the application's own scheme asks for; empty when it asks for nothing. */
  command: string;
  pathname: string;
  params: IntentParams;
  /** The link is the address of a page of the service, such as those that go links lead to. */
  isServicePage: boolean;
  /** Where the person is, and by which invitation they came. */
  currentFlow?: string;
  currentToken?: unknown;
}

export type LinkTarget =
  | { to: 'nothing' | 'signIn' | 'newPassword' | 'debugging' | 'practice' | 'unknown' }
  | { to: 'webUI'; path: string }
  /** Without names it is the one that the parameters name, or else the first page. */
  | { to: 'page'; flow?: string; page?: string; practice?: string };

/** Where a link leads. */
export function findTarget({ command, params, ...facts }: LinkFacts): LinkTarget {
  if (facts.isServicePage) return findPageOfAddress({ command, params, ...facts });
  switch (command) {
    case '':
      return { to: 'nothing' };
    case 'reset_password':
      return { to: 'newPassword' };
    case 'debug':
      return { to: 'debugging' };
    case 'test':
      // A call belongs to its visit's practice.
      return { to: facts.currentFlow === 'visit' ? 'nothing' : 'practice' };
    case 'auth':
      // Without a page, the sign-in chooses one.
      return { to: params['flow'] || params['page'] ? 'page' : 'signIn' };
    case 'launch':
    case 'navigate':
      return { to: 'page' };
    default:
      return { to: 'unknown' };
  }
}

function findPageOfAddress({ pathname, params, currentFlow, currentToken }: LinkFacts): LinkTarget {
  const [, area, practice, flow, page] = pathname.split('/');
  if (area === 'ui') return { to: 'webUI', path: pathname.slice('/ui/'.length) };
  // Another invitation is another one.
  const isThere = currentFlow === flow && [undefined, currentToken].includes(params['token']);
  // During a visit such a link does nothing.
  return flow && page && !isThere && currentFlow !== 'visit'
    ? { to: 'page', flow, page, practice }
    : { to: 'nothing' };
}
