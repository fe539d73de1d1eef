/*
 * Checks the sentences that the settings check returns for whole sets of settings, passed as plain
 * objects and not read from the environment.
 */
import { expect, it } from 'vitest';
import { findWrongSettings } from './settings-plugin';

/**
 * A set with nothing wrong. Cases spread it and change one value, so what they report comes from
 * that change.
 */
const PRODUCTION = {
  VITE_ENVIRONMENT: 'production',
  VITE_PRODUCTION_API_HOST: 'care.example.test',
  VITE_PRODUCTION_VAULT_HOST: 'https://vault.example.test',
  VITE_PRODUCTION_CHANNEL_KEY: 'key',
};

it.each([
  ['none', {}, []],
  ['all that production needs', PRODUCTION, []],
  ['an unknown environment', { VITE_ENVIRONMENT: 'prod' }, ['VITE_ENVIRONMENT']],
  ['no host', { ...PRODUCTION, VITE_PRODUCTION_API_HOST: '' }, ['VITE_PRODUCTION_API_HOST']],
  [
    "another environment's keys, where they are shared",
    { ...PRODUCTION, VITE_ENVIRONMENT: 'production32' },
    ['VITE_PRODUCTION32_API_HOST', 'VITE_PRODUCTION32_VAULT_HOST'],
  ],
  ['no environment, but the settings of one', { ...PRODUCTION, VITE_ENVIRONMENT: '' }, ['VITE_ENVIRONMENT']],
  ['a mistyped name', { VITE_MAP_KEY: 'x' }, ['VITE_MAP_KEY']],
  [
    'an address in place of a host',
    { ...PRODUCTION, VITE_PRODUCTION_API_HOST: 'https://care.example.test' },
    ['VITE_PRODUCTION_API_HOST'],
  ],
  ['a branding that is no JSON', { VITE_BRANDING: '{name: 1}' }, ['VITE_BRANDING']],
])('a build with %s names what is wrong', (_case, settings, names) => {
  // Compares only the first word of each sentence, which must therefore be the setting's name. The
  // order of the sentences counts too.
  expect(findWrongSettings(settings).map((sentence) => sentence.split(' ')[0])).toEqual(names);
});
