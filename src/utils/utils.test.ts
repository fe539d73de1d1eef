import { describe, expect, it } from 'vitest';
import { extend, get, noe, parseURIParts, safeJSONStringify, set, toQueryString } from '.';

describe('paths', () => {
  it('reads and writes lists and records, and never the prototype', () => {
    const record = {};
    set(record, 'body.codes[1].name', 'x');
    expect(record).toEqual({ body: { codes: [undefined, { name: 'x' }] } });
    expect(get(record, 'body.codes[1].name')).toBe('x');
    expect(get(null, 'a.b', 0)).toBe(0);
    set(record, '__proto__.polluted', true);
    set(record, 'a.constructor.prototype.polluted', true);
    expect({}).not.toHaveProperty('polluted');
  });
});

it('takes only missing and empty values as empty', () => {
  for (const value of [null, undefined, '', [], {}, Number.NaN]) expect(noe('x', value)).toBe(true);
  for (const value of [0, false, ' ', [0], { a: undefined }, new Date(), () => 0])
    expect(noe(value)).toBe(false);
});

it('extends deeply, with a filter, and never shares nested records with its sources', () => {
  const source = { a: { b: [{ c: 1 }] }, drop: 1 };
  const target = extend<typeof source>(true, {}, { a: { kept: 1 } }, source);
  expect(target).toEqual({ a: { kept: 1, b: [{ c: 1 }] }, drop: 1 });
  target.a.b[0]!.c = 2;
  expect(source.a.b[0]!.c).toBe(1);
  expect(extend(extend.FILTER, (key: string) => key !== 'drop', {}, source)).toEqual({ a: source.a });
  expect(extend(true, extend.FILTER, (key: string) => key !== 'b', {}, source)).toEqual({ a: {}, drop: 1 });
});

it('takes addresses apart', () => {
  const cases: [string, object][] = [
    [
      'https://Api.Example.test:8443/a/b?x=1&y=a%20b#c',
      {
        origin: 'https://api.example.test:8443',
        hostname: 'api.example.test',
        pathname: '/a/b',
        params: { x: '1', y: 'a b' },
        hash: '#c',
      },
    ],
    ['rareze://launch?id=007', { origin: 'rareze://launch', host: 'launch', params: { id: '007' } }],
    ['https://good.test@evil.test/', { host: 'evil.test' }],
    ['/path?bad=%E0%A4%A', { origin: '', pathname: '/path', params: { bad: '%E0%A4%A' } }],
  ];
  for (const [address, parts] of cases) expect(parseURIParts(address)).toMatchObject(parts);
  expect(parseURIParts('?a=1&b=true&c=007', { convertParams: true }).params).toEqual({
    a: 1,
    b: true,
    c: '007',
  });
});

it('writes query texts', () => {
  expect(toQueryString({})).toBe('');
  expect(toQueryString({ a: 'x y&', b: null, c: [1, 2], d: { e: 1 } })).toBe(
    '?a=x%20y%26&c%5B%5D=1&c%5B%5D=2&d%5Be%5D=1',
  );
  expect(toQueryString({ a: 1, b: 2 }, (key) => key === 'b' && 'B', '')).toBe('B=2');
});

it('writes JSON of what JSON cannot hold', () => {
  const shared = { a: 1 };
  const record: Record<string, unknown> = { x: shared, y: shared };
  record.self = record;
  expect(JSON.parse(safeJSONStringify(record))).toEqual({ x: shared, y: shared });
});
