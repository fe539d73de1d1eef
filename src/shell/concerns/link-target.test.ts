/*
 * Checks findTarget with a table of link facts and expected targets. Two builders fill in the
 * defaults, one for command links and one for service addresses, so that a row names just what
 * matters to it.
 */
import { expect, test } from 'vitest';
import { findTarget, type LinkFacts, type LinkTarget } from './link-target';

const own = (command: string, params: LinkFacts['params'] = {}): LinkFacts => ({
  ...{ command, params, pathname: '', isServicePage: false },
});
/**
 * The command is mere filler, since the path decides for service pages. Facts in the second
 * argument override the defaults.
 */
const address = (pathname: string, more: Partial<LinkFacts> = {}): LinkFacts => ({
  ...{ command: 'api.test', params: {}, pathname, isServicePage: true, ...more },
});
/**
 * Splitting '/r/north/invitations/JoinVisitPage' at the slashes gives practice 'north', then the
 * flow and the page.
 */
const invitation = { to: 'page', flow: 'invitations', page: 'JoinVisitPage', practice: 'north' } as const;

// The last two rows differ in the link's token alone: 'first' is the invitation already open,
// 'second' opens anew.
test.each<[LinkFacts, LinkTarget]>([
  [own(''), { to: 'nothing' }],
  [own('auth'), { to: 'signIn' }],
  [own('auth', { page: 'HelpPage' }), { to: 'page' }],
  [own('launch'), { to: 'page' }],
  [own('navigate', { flow: 'account' }), { to: 'page' }],
  [own('shutdown'), { to: 'unknown' }],
  [own('test'), { to: 'practice' }],
  [{ ...own('test'), currentFlow: 'visit' }, { to: 'nothing' }],
  [address('/ui/patient/register'), { to: 'webUI', path: 'patient/register' }],
  [address('/r/north'), { to: 'nothing' }],
  [address('/r/north/invitations/JoinVisitPage'), invitation],
  [address('/r/north/invitations/JoinVisitPage', { currentFlow: 'visit' }), { to: 'nothing' }],
  [
    address('/r/north/invitations/JoinVisitPage', {
      ...{ currentFlow: 'invitations', currentToken: 'first', params: { token: 'first' } },
    }),
    { to: 'nothing' },
  ],
  [
    address('/r/north/invitations/JoinVisitPage', {
      ...{ currentFlow: 'invitations', currentToken: 'first', params: { token: 'second' } },
    }),
    invitation,
  ],
])('%j leads to %j', (facts, target) => {
  expect(findTarget(facts)).toEqual(target);
});
