/*
 * Checks the maps, card and analytics clients against a fake platform, without a network. The fake
 * fetch notes what was sent and replies with whatever the current test put in `answer`, so tests
 * compare both the outgoing requests and the converted results. Store, request list and platform
 * are made anew before each test, and the mocks and timers are put back after it. The analytics
 * tests use sinks, a stubbed tracker and fake time instead of the fetch.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { DataStore } from '@/store';
import { AnalyticsAPIEngine } from './analytics-engine';
import { MapsAPIEngine } from './maps-engine';
import { PaymentProcessorAPIEngine } from './payment-engine';

/**
 * The hosts name no scheme, so the clients put https in front. With a single maps key in the list,
 * the random choice can only give "key", which keeps the expected addresses fixed.
 */
const config = {
  services: {
    googleMaps: { host: 'maps.test/api', apiKey: ['key'] },
    stripe: { host: 'cards.test/v1', apiKey: 'live key', altApiKey: 'test key' },
    ipLocation: { url: 'https://where.test/json' },
  },
};
const host = {
  getConfigManager: () => ({ getConfig: () => config }),
  // Read at the time of the call, so the shared host hands out the store of the running test,
  // although it is created before any store exists.
  getStore: () => store,
  triggerAnalyticsEvent: () => undefined,
};

let store: DataStore;
let sent: { url: URL; headers: Headers; body: unknown }[];
/**
 * A function and not a ready response, because the body of a Response can be read only once and a
 * test may send several requests.
 */
let answer: () => Response;

beforeEach(() => {
  sent = [];
  store = new DataStore();
  platformForTests.use();
  // The request is noted before the answer is made, so refused calls are recorded too.
  platformForTests.setFetch(async (address, { headers, body } = {}) => {
    sent.push({ url: new URL(address), headers: new Headers(headers), body });
    return answer();
  });
  // Keeps the message about a position that can't be found out of the test output.
  vi.spyOn(console, 'log').mockReturnValue();
});

afterEach(() => {
  platformForTests.reset();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe('maps', () => {
  // The route stands before the street number to show that parts are matched by type. There is no
  // administrative area, so the state "PR" can only come from the country.
  const components = [
    { types: ['route'], long_name: 'Main Street', short_name: 'Main St' },
    { types: ['street_number'], long_name: '12', short_name: '12' },
    { types: ['locality', 'political'], long_name: 'San Juan', short_name: 'SJ' },
    { types: ['country'], long_name: 'Puerto Rico', short_name: 'PR' },
  ];
  const place = {
    address_components: components,
    formatted_address: 'There',
    geometry: { location: { lat: 1, lng: 2 } },
  };
  const address = { line1: '12 Main St', city: 'San Juan', state: 'PR', country: 'PR', success: true };

  it('finds addresses, each place asked for once', async () => {
    const maps = new MapsAPIEngine(host);
    // One body serves all the routes, since each mutator reads its own member. It has no `loc`, so
    // the position lookup ends at the fixed point.
    answer = () => Response.json({ result: place, results: [place], predictions: [{ place_id: 'p' }] });
    expect(await maps.getReferenceLocationDetails({ placeID: 'p' })).toMatchObject({
      address,
      formattedAddress: 'There',
    });
    expect(await maps.getAddressCoordinates({ address: { line1: 'a', line2: '', city: 'b' } })).toMatchObject(
      { address, geometry: place.geometry },
    );
    expect(await maps.getAddressByLatLng({ lat: 1.5, lng: -2 })).toEqual(address);
    // The same position a second time is answered from the cache and adds nothing to `sent`.
    await maps.getAddressByLatLng({ lat: 1.5, lng: -2 });
    // Needs a position first, which is why the request to /json comes before the search in the
    // list below. The repeated "us" must appear once.
    await maps.autocompleteSearch({ searchTerm: 'Main', country: ['us', 'pr', 'us'], requestLocation: true });
    await maps.autocompleteSearch({ searchTerm: 'Main', country: 'pr' });
    await maps.autocompleteSearch({ searchTerm: 'Side', country: 'pr' });
    // Seven calls leave six requests: two are answered from the cache, and one lookup of the
    // position is added.
    expect(sent.map(({ url }) => decodeURIComponent(url.pathname + url.search))).toEqual([
      '/api/place/details/json?key=key&placeid=p',
      '/api/geocode/json?key=key&address=a,b',
      '/api/geocode/json?key=key&latlng=1.5,-2&sensor=false',
      '/json',
      '/api/place/autocomplete/json?key=key&input=Main&radius=16093&types=address&components=country:us|country:pr&location=40.96845,-97.770719',
      '/api/place/autocomplete/json?key=key&input=Side&radius=16093&types=address&components=country:pr',
    ]);
  });

  it('says what it did not find', async () => {
    const maps = new MapsAPIEngine(host);
    // A success status with neither `result` nor `results`, so it is the mutators that must throw.
    answer = () => Response.json({ status: 'ZERO_RESULTS' });
    await expect(maps.getReferenceLocationDetails({ placeID: 'p' })).rejects.toThrow(
      'No such location found',
    );
    await expect(maps.getAddressByLatLng({ lat: 0, lng: 0 })).rejects.toThrow(
      'Unable to discover current location',
    );
    answer = () => Response.json({ error_message: 'Over the limit' });
    await expect(maps.autocompleteSearch({ searchTerm: 'x' })).rejects.toThrow('Over the limit');
  });

  it('takes the position of the device, else of its network, else a fixed one that is not kept', async () => {
    const maps = new MapsAPIEngine(host);
    // The device has no position yet and the network lookup fails, which leads to the fixed point.
    answer = () => new Response('', { status: 500 });
    expect(await maps.getCurrentGeolocation()).toEqual({ latitude: 40.96845, longitude: -97.770719 });
    // A network position now comes back, which proves that the fixed one from the call before was
    // not cached.
    answer = () => Response.json({ loc: '33.4484,-112.0740' });
    expect(await maps.getCurrentGeolocation()).toEqual({ latitude: 33.4484, longitude: -112.074 });
    platformForTests.use({ position: { latitude: 1, longitude: 2 } });
    // Ends the use of the network position cached above; the device's own position is then found.
    store.endSignIn();
    expect(await maps.getCurrentGeolocation()).toEqual({ latitude: 1, longitude: 2 });
  });
});

describe('cards', () => {
  const card = { name: 'A B', number: '4242', expiryMonth: '02', expiryYear: '2031', cvc: '123' };

  it.each([
    ['live', 'live key'],
    ['test', 'test key'],
  ])('in %s mode go out with the %s', async (processor_mode, key) => {
    answer = () => Response.json({ id: 'token' });
    expect(await new PaymentProcessorAPIEngine(host).validateCardDetail({ card, processor_mode })).toEqual({
      id: 'token',
    });
    // The cast tells the compiler that there is one request, so the destructured members aren't
    // possibly undefined.
    const [{ headers, body }] = sent as [(typeof sent)[number]];
    expect(headers.get('authorization')).toBe(`Bearer ${key}`);
    // Shows that the card goes out as form fields with bracketed names, not as JSON.
    expect(decodeURIComponent(String(body))).toBe(
      'card[name]=A B&card[number]=4242&card[exp_month]=02&card[exp_year]=2031&card[cvc]=123',
    );
  });

  it('are refused in the words of the processor', async () => {
    answer = () =>
      Response.json({ error: { message: 'Your card was declined.', param: 'number' } }, { status: 402 });
    const call = new PaymentProcessorAPIEngine(host).validateCardDetail({ card, processor_mode: 'live' });
    await expect(call).rejects.toThrow('Your card was declined.');
  });
});

describe('analytics', () => {
  it('says on which page the person is, and by which link they came', () => {
    // The expected page address takes its host and query from the API endpoint, replaces the path
    // "/v1" with "/r/" and the flow, and adds no step for the empty page.
    const getConfig = () => ({
      rareze: { apiEndpoint: 'https://api.test/v1?lang=es' },
      navigation: { flow: 'account', page: '' },
      app: { intentURI: 'rareze://launch' },
    });
    const analytics = new AnalyticsAPIEngine({ ...host, getConfigManager: () => ({ getConfig }) });
    expect(analytics.getLocationInfo()).toMatchObject({
      location: { href: 'https://api.test/r/account?lang=es' },
      referrer: { hostname: 'launch' },
    });
  });

  it('sends what people do in batches: 2.5 seconds after the last event, or 20 at once', async () => {
    vi.useFakeTimers();
    const analytics = new AnalyticsAPIEngine(host);
    const sink = vi.fn(async (events: unknown[]) => events.length);
    analytics.sinks.push(sink);
    // Not awaited here: the promise settles only when the batch is sent, and the fake clock has to
    // be moved for that.
    const first = analytics.event({
      area: 'waitingRoom',
      actionTarget: 'API',
      action: 'getVisits',
      role: 'Physician',
      targetType: 'rarezeAPI',
    });
    vi.advanceTimersByTime(2000);
    // Joins the waiting batch, hence the same promise, and starts the 2.5 seconds again. The batch
    // therefore leaves at 2000 + 2500 = 4500 milliseconds, not at 2500.
    expect(analytics.event({ action: 'pressed' })).toBe(first);
    vi.advanceTimersByTime(2499);
    expect(sink).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    // One result per sink: the only sink returns the number of events, which is 2.
    expect(await first).toEqual([2]);
    // A name has six parts joined by colons. Missing parts stay empty so that the positions hold,
    // except the role, which is lowercased or "unknown".
    expect(sink.mock.calls[0]![0]).toMatchObject([
      { name: 'waitingRoom:API:getVisits:physician:rarezeAPI:' },
      { name: '::pressed:unknown::' },
    ]);
    // The twentieth event fills the batch, so moving the clock by 0 is enough for the second call
    // of the sink.
    for (let count = 0; count < 20; count++) analytics.event({ action: 'pressed' });
    vi.advanceTimersByTime(0);
    expect(sink).toHaveBeenCalledTimes(2);
  });

  it('tells the tracker of the page around it, of each screen once', () => {
    const tracker = { track: vi.fn(), screen: vi.fn() };
    vi.stubGlobal('rarezeTracker', tracker);
    const analytics = new AnalyticsAPIEngine(host);
    // An undefined and an empty sub-mode count as the same screen, so three calls report two
    // screens.
    for (const areaSubMode of [undefined, '', 'list']) analytics.page({ flow: 'a', page: 'b', areaSubMode });
    expect(tracker.screen).toHaveBeenCalledTimes(2);
    // Without `trackEvent` the event doesn't reach the tracker; only "y" does.
    analytics.event({ action: 'x' });
    analytics.event({ action: 'y', trackEvent: true });
    expect(tracker.track.mock.calls.map(([action]) => action)).toEqual(['y']);
    vi.unstubAllGlobals();
  });
});
