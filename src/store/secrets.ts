import { isPlainObject } from '@/utils';
import type { StoreAction } from './template';

/** The record of actions goes into fault reports: passwords, cards and tokens stay out of it. */
const SECRETS = [
  ['data', 'session', 'card'],
  ['data', 'session', 'currentUserAuthData'],
  ['data', 'session', 'resetPasswordToken'],
  ['ui', 'authParams'],
];

/** The action as it may be recorded, given the path of the node it changes. */
export function withoutSecrets(action: StoreAction, path: readonly string[] | undefined): StoreAction {
  if (!path || action.args.length === 0) return action;
  const [value, ...rest] = action.args;
  const clean = SECRETS.filter((secret) => path.every((key, index) => secret[index] === key)).reduce(
    (result, secret) => blank(result, secret.slice(path.length)),
    value,
  );
  return clean === value ? action : { ...action, args: [clean, ...rest] };
}

function blank(value: unknown, [key, ...rest]: readonly string[]): unknown {
  if (key === undefined) return null;
  return isPlainObject(value) && value[key] ? { ...value, [key]: blank(value[key], rest) } : value;
}
