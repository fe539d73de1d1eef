/*
 * Checks the VITE_ settings before a build and stops it with all problems in one error. A table
 * gives each known name a kind, and each kind has a test and the words for its message. The search
 * first judges every given value by its form, then whether the chosen environment exists and has
 * what it needs.
 */
import type { Plugin } from 'vite';
import { DEPLOYMENTS, type EnvironmentName } from '../src/shell/config/deployments.ts';

type Kind = 'text' | 'host' | 'address' | 'JSON';

/** Of each environment: VITE_PRODUCTION_API_HOST and the like. */
const OF_AN_ENVIRONMENT: Record<string, Kind> = {
  API_HOST: 'host',
  VAULT_HOST: 'address',
  SIGN_IN_URL: 'address',
  ALERTS_URL: 'address',
  CHANNEL_KEY: 'text',
  UPDATE_KEY_ANDROID: 'text',
  UPDATE_KEY_IOS: 'text',
  FAULTS_PROJECT: 'text',
  FAULTS_KEY: 'text',
};

/**
 * For the environment "production", API_HOST becomes VITE_PRODUCTION_API_HOST of the kind "host".
 * A new deployment thus brings its settings along.
 */
const OF_ENVIRONMENTS: Record<string, Kind> = Object.fromEntries(
  Object.keys(DEPLOYMENTS).flatMap((environment) =>
    Object.entries(OF_AN_ENVIRONMENT).map(([name, kind]) => [
      `VITE_${environment.toUpperCase()}_${name}`,
      kind,
    ]),
  ),
);

const SETTINGS: Record<string, Kind> = {
  VITE_ENVIRONMENT: 'text',
  VITE_CARDS_LIVE_KEY: 'text',
  VITE_CARDS_TEST_KEY: 'text',
  VITE_MAPS_KEY: 'text',
  VITE_MAP_TILES_URL: 'address',
  VITE_MAP_TILES_CREDIT: 'text',
  VITE_SHARE_URL: 'address',
  VITE_SIGN_IN_PICTURE_URL: 'address',
  VITE_NO_EMAIL_DOMAIN: 'host',
  VITE_BRANDING: 'JSON',
  VITE_BUILT_BY: 'text',
  VITE_DEBUG: 'text',
  // The build's own, which its tools may hand on.
  VITE_BUILD_TIME: 'text',
  VITE_BUILD_HASH: 'text',
  VITE_USER_NODE_ENV: 'text',
  ...OF_ENVIRONMENTS,
};

function isJSON(text: string): boolean {
  try {
    // JSON that parses to null, false, 0 or an empty text is refused as well, since only a truthy
    // value passes.
    return Boolean(JSON.parse(text));
  } catch {
    return false;
  }
}

const FORMS: Record<Kind, { fits(value: string): boolean; words: string }> = {
  text: { fits: () => true, words: 'a text' },
  host: {
    fits: (value) => /^[\w-]+(\.[\w-]+)*(:\d+)?$/.test(value),
    words: 'a host name, without https:// or a path',
  },
  address: { fits: (value) => /^https?:\/\/[^/]/.test(value), words: 'an address that begins with https://' },
  JSON: { fits: isJSON, words: 'JSON' },
};

/** What is wrong with the settings, one sentence each. Without any, a build is for the local service. */
export function findWrongSettings(settings: Readonly<Record<string, string>>): string[] {
  // An empty value counts as not given, so it is never judged by its form.
  const given = Object.entries(settings).filter(([name, value]) => name.startsWith('VITE_') && value);
  const wrong = given.flatMap(([name, value]) => {
    const kind = SETTINGS[name];
    if (!kind) return `${name} is no setting of this application.`;
    return FORMS[kind].fits(value) ? [] : `${name} must be ${FORMS[kind].words}, and is "${value}".`;
  });
  const environment = settings['VITE_ENVIRONMENT'] || 'devtest';
  // Without a chosen environment the build would be for devtest, and settings of any other would
  // go unused without a word.
  const another = given.find(([name]) => name in OF_ENVIRONMENTS && !name.startsWith('VITE_DEVTEST_'));
  if (!settings['VITE_ENVIRONMENT'] && another)
    return [...wrong, `VITE_ENVIRONMENT is missing: ${another[0]} is for another environment than devtest.`];
  // Needed before the lookup below, which takes the name for a known one.
  if (!Object.hasOwn(DEPLOYMENTS, environment)) {
    const names = Object.keys(DEPLOYMENTS).join(', ');
    return [...wrong, `VITE_ENVIRONMENT must be one of ${names}, and is "${environment}".`];
  }
  const name = environment.toUpperCase();
  const { keys } = DEPLOYMENTS[environment as EnvironmentName];
  // Hosts belong to the environment itself, but the channel key goes by its "keys": production32
  // needs VITE_PRODUCTION32_API_HOST, yet takes VITE_PRODUCTION_CHANNEL_KEY.
  const needed = [`VITE_${name}_API_HOST`, `VITE_${name}_VAULT_HOST`, `VITE_${keys}_CHANNEL_KEY`];
  // Devtest without an API host is the build for the local service, which needs none of these.
  if (environment === 'devtest' && !settings['VITE_DEVTEST_API_HOST']) return wrong;
  const missing = needed.filter((one) => !settings[one]);
  return [...wrong, ...missing.map((one) => `${one} is missing: a build for ${environment} needs it.`)];
}

/** Stops a build that would wait for a service which doesn't exist. */
export function checkSettings(): Plugin {
  return {
    name: 'check-settings',
    apply: 'build',
    configResolved({ env }) {
      const wrong = findWrongSettings(env);
      if (wrong.length > 0) throw new Error(wrong.join('\n'));
    },
  };
}
