import { expect, test } from 'vitest';
import { addZeroWidthSpaces, getAPIEndpointFromHost, toSnakeCase } from '.';

test('a term key from a sentence', () => {
  expect(toSnakeCase("Tom && Jerry's  day")).toBe('tom_and_jerrys_day');
});

test('long names wrap after their signs', () => {
  expect(addZeroWidthSpaces('a/b.c d')).toBe('a/\u200bb.\u200bc d');
});

test.each([
  ['app', 'api'],
  ['staging', 'api-staging'],
  ['api', 'api'],
  ['api1', 'api2'],
  ['api2-staging', 'api3-staging'],
])('%s is served by %s', (label, api) => {
  expect(getAPIEndpointFromHost(`${label}.rareze.com:8080`)).toBe(`${api}.rareze.com:8080`);
  expect(getAPIEndpointFromHost(`${label}.example.test`)).toBe(`${label}.example.test`);
});
