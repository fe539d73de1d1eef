/*
 * Feeds branding records of both shapes to the reader and compares what is left of colours and
 * logos.
 */
import { expect, test } from 'vitest';
import { getMediaAsset } from '@/framework';
import { readBranding } from './branding-record';

const stock = getMediaAsset('rareze-logo').uri;

test.each([
  ['no branding', undefined, undefined],
  ['a broken one', '{"logo"', {}],
  [
    'an older one',
    { primaryColor: '#f00', logo: 'own', practiceHandle: 'bay' },
    { logo: 'own', silhouetteLogo: 'own', practiceHandle: 'bay' },
  ],
  [
    'a versioned one',
    { VERSION: 2, MAIN_COLOR: '#f00', LOGO: 'own' },
    { VERSION: 2, LOGO: 'own', SILHOUETTE_LOGO: 'own' },
  ],
  ['a stock logo', { VERSION: 2, LOGO: stock }, { VERSION: 2, SILHOUETTE_LOGO: undefined }],
])('%s', (_, record, expected) => {
  // Objects go in as JSON, strings as they are. Undefined triggers the parameter's default, so
  // that case reads the platform's own branding text.
  expect(readBranding(typeof record === 'object' ? JSON.stringify(record) : record)).toEqual(expected);
});
