/*
 * Checks how addresses change between the application's https form and the form sent on the wire,
 * and what is read from the page's address and the user agent. Each case puts its address or
 * device in through `platformForTests.use`, and the reset after each test keeps it from reaching
 * the next.
 */
import { afterEach, describe, expect, it } from 'vitest';
import { fromWireAddress, getBrowserDetails, isAndroid, isDesktop, platformForTests, toWireAddress } from '.';

afterEach(platformForTests.reset);

describe('addresses on the way out and back', () => {
  it.each([
    // page, written by the application, sent
    [
      'http://patient.localhost:8080/',
      'https://patient.localhost:8080/api?a=1',
      'http://patient.localhost:8080/api?a=1',
    ],
    ['http://patient.localhost:8080/', 'https://patient.localhost/api', 'http://patient.localhost:8080/api'],
    ['http://patient.localhost:8080/', 'wss://patient.localhost:8080', 'ws://patient.localhost:8080'],
    ['http://127.0.0.1:8080/', 'https://127.0.0.1:8080/', 'http://127.0.0.1:8080/'],
    // Addresses of other hosts and ports keep "https".
    ['http://patient.localhost:8080/', 'https://patient.localhost:9999/', 'https://patient.localhost:9999/'],
    [
      'http://patient.localhost:8080/',
      'https://patient.localhost.evil.test/',
      'https://patient.localhost.evil.test/',
    ],
    [
      'http://patient.localhost:8080/',
      'https://x@patient.localhost:8080/',
      'https://x@patient.localhost:8080/',
    ],
    ['http://clinic.test/', 'https://clinic.test/api', 'https://clinic.test/api'],
    ['https://localhost/', 'https://localhost/api', 'https://localhost/api'],
  ])('from %s: %s', (address, written, sent) => {
    platformForTests.use({ address });
    expect(toWireAddress(written)).toBe(sent);
  });

  it('gives an answer the address that the application knows', () => {
    platformForTests.use({ address: 'http://patient.localhost:8080/' });
    expect(fromWireAddress('http://patient.localhost:8080/ui/x')).toBe('https://patient.localhost:8080/ui/x');
    // Port 80801 merely begins with 8080. The comparison includes the slash after the port, so
    // this address isn't taken for the page's own.
    expect(fromWireAddress('http://patient.localhost:80801/')).toBe('http://patient.localhost:80801/');
  });
});

describe('what the application runs on', () => {
  // Only the query decides: in the third row "view=desktop" stands behind the "#" and doesn't
  // count.
  it.each([
    ['/', false],
    ['/?view=desktop', true],
    ['/?view=phone#view=desktop', false],
    ['/ui?a=1&view=desktop#x', true],
  ])('%s is the desktop view: %s', (path, desktop) => {
    platformForTests.use({ address: `https://clinic.test${path}` });
    expect([isDesktop(), isAndroid()]).toEqual([desktop, !desktop]);
  });

  // The rows leave out the common start "Mozilla/5.0 (", which the test puts before them. Edge
  // also names Chrome and Safari in its text, yet must be found as Edge.
  it.each([
    [
      'Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/150.0.0.0 Mobile Safari/537.36',
      'chrome 150 android',
    ],
    [
      'Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/149.0.0.0 Safari/537.36 Edg/149.1',
      'edge 149.1 windows',
    ],
    [
      'iPhone; CPU iPhone OS 18_1 like Mac OS X) AppleWebKit/605.1.15 Version/18.1 Mobile/15E148 Safari/604.1',
      'safari 18.1 ios',
    ],
    ['X11; Linux x86_64; rv:140.0) Gecko/20100101 Firefox/140.0', 'firefox 140 linux'],
    ['', 'undefined'],
  ])('%s', (system, expected) => {
    platformForTests.use({ device: { userAgent: system && `Mozilla/5.0 (${system}` } });
    const found = getBrowserDetails();
    expect(found ? `${found.name} ${found.versionParsed} ${found.os}` : 'undefined').toBe(expected);
  });
});
