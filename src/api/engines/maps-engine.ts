/*
 * Looks up addresses, places and positions through Google's maps service, and reshapes the answers
 * for the application. A route builds its request and cache key from the props, and a mutator then
 * picks what it needs from the body or throws when nothing was found. The engine adds the API key
 * and checks bodies for an error text. The position routes form a chain: an address search may ask
 * for the current position, which comes from the device, then from the network address, then from
 * a fixed point. At the end the routes are joined to the client class, which makes them callable
 * as its methods.
 */
import { GEOLOCATION_CACHE_TIMEOUT, getGeolocation, type Position } from '@/platform';
import { extend, get } from '@/utils';
import { cacheValidityCheckerFactory } from './cache';
import { APIEngine, withRoutes } from './engine';
import { externalURL, path, secureLocation } from './paths';
import { type APIRoute, routesOf } from './route';

/**
 * Fourteen days in milliseconds, 1,209,600,000. Routes that pass no age of their own to `cached`
 * keep their answers this long.
 */
const SEARCH_AGE = 14 * 86_400_000;
/** Ten miles in metres. */
const SEARCH_RADIUS = 16_093;
/** The middle of the country, for a device whose position can't be found. */
const FALLBACK_POSITION: Position = { latitude: 40.96845, longitude: -97.770719 };

/** The client of the maps service. */
class MapsEngine extends APIEngine {
  override readonly serviceName = 'Google API';

  protected override getLocation(): string {
    const host = this.getConfigValue('services.googleMaps.host', 'https://maps.googleapis.com/maps/api');
    return secureLocation(host, ' (Google API)');
  }

  protected override before(call: APIRoute): void {
    // The setting may be one key or a list of them; `flat` makes a list of both, and one entry is
    // drawn at random for the call.
    const keys = [this.getConfigValue<string | string[]>('services.googleMaps.apiKey', '')].flat();
    const key = keys[Math.floor(Math.random() * keys.length)];
    // Only an address within the service gets the key. The network lookup has an absolute address,
    // so the key isn't sent to that other host. Since the request's own data is spread last, a
    // `key` in it would win.
    if (call.request.url?.startsWith('/')) call.request.data = { key, ...(call.request.data as object) };
  }

  /**
   * The service can answer with a success status and still report an error in the body, so its
   * text has to be looked for here or the call would pass as a success.
   */
  protected override checkBody(body: unknown, call: APIRoute): void {
    const message = get<string>(body, 'error_message');
    if (message) call.throwError(body, message);
  }
}

const mapsRoute = routesOf<MapsEngine>();

interface AddressComponent {
  types: string[];
  long_name: string;
  short_name: string;
}

interface FoundAddress {
  line1?: string;
  city?: string;
  /** Two letters, as the country. */
  state?: string;
  zip?: string;
  country?: string;
  success: true;
}

/** Territories that the service calls countries. */
const TERRITORIES = ['PR', 'VI', 'MP', 'GU'];

/**
 * Parts are found by type, so their order in the answer doesn't matter. Without components the
 * result has no address parts, only `success`.
 */
function convertAddressComponentsToAddress(components: readonly AddressComponent[] = []): FoundAddress {
  const named = (type: string) => components.find(({ types }) => types.includes(type));
  // A number "12" and a route "Main Street", shortened to "Main St", give "12 Main St". When one
  // of the two is missing, the filter keeps a stray space out.
  const line1 = [named('street_number')?.long_name, named('route')?.short_name].filter(Boolean).join(' ');
  // The country also decides the state: "PR" gives both state "PR" and country "PR", while for a
  // country outside the list of territories the state is the first-level administrative area.
  const country = named('country')?.short_name;
  return extend<FoundAddress>({
    line1: line1 || undefined,
    city: named('locality')?.long_name,
    state:
      TERRITORIES.find((name) => name === country?.toUpperCase()) ??
      named('administrative_area_level_1')?.short_name,
    zip: named('postal_code')?.long_name,
    country,
    success: true,
  });
}

export interface FoundPlace {
  address: FoundAddress;
  formattedAddress: string;
  geometry: { location: { lat: number; lng: number } };
}

interface Place {
  address_components?: AddressComponent[];
  formatted_address: string;
  geometry: FoundPlace['geometry'];
}

const describePlace = (place: Place) => ({
  address: convertAddressComponentsToAddress(place.address_components),
  formattedAddress: place.formatted_address,
});

/**
 * Spread into a request to make its answer cacheable. `cache` names the group and `cacheKey` the
 * entry in it, so the key must tell different questions apart.
 */
const cached = (cache: string, cacheKey: string, age = SEARCH_AGE) => ({
  cache,
  cacheKey,
  cacheInvalid: cacheValidityCheckerFactory(age),
});

/** Where the device's internet address is known to be. */
const getNetworkGeolocation = mapsRoute({
  request: (_props: object, route) => ({
    url: externalURL(route.getConfigValue('services.ipLocation.url', 'https://ipinfo.io/json')),
    ...cached('device', 'IP_ADDRESS', GEOLOCATION_CACHE_TIMEOUT),
  }),
  mutator({ loc }: { loc?: string }): Position | undefined {
    // "33.4484,-112.0740" becomes 33.4484 and -112.074; the leading comma skips the whole match.
    // Text that doesn't match leaves both undefined, and the check below then gives no position.
    const [, latitude, longitude] = (/(-?[\d.]+)[^\d.-]+(-?[\d.]+)/.exec(loc ?? '') ?? []).map(Number);
    return Number.isFinite(latitude) && Number.isFinite(longitude)
      ? { latitude: latitude!, longitude: longitude! }
      : undefined;
  },
});

/** Never fails: without the device's position and the network's there is a fixed one. */
const getCurrentGeolocation = mapsRoute({
  // There is no address to call here: the value that `before` returns is the answer, and it is
  // cached like one.
  request: (_props: object) => cached('device', 'GEOLOCATION', GEOLOCATION_CACHE_TIMEOUT),
  async before(route): Promise<Position> {
    try {
      // The network is asked only when the device's position is refused or fails. If that call
      // fails too, control goes to the catch; if it merely finds no position, the fixed one is
      // used.
      return (await getGeolocation().catch(() => route.call(getNetworkGeolocation))) ?? FALLBACK_POSITION;
    } catch (error) {
      console.log('Unable to get current location', error);
      // Asked again the next time: the person may have allowed it by then.
      route.request.cache = undefined;
      return FALLBACK_POSITION;
    }
  },
});

export interface Prediction {
  description: string;
  place_id: string;
  structured_formatting: { main_text: string };
}

type Restriction = string | readonly string[];

interface SearchProps {
  searchTerm: string;
  searchType?: string;
  /** Two-letter codes. */
  country?: Restriction;
  route?: Restriction;
  locality?: Restriction;
  administrative_area?: Restriction;
  postal_code?: Restriction;
  /** True puts places near the device first. */
  requestLocation?: boolean;
}

const autocompleteSearch = mapsRoute({
  require: ['searchTerm'],
  request({ searchTerm, searchType = 'address', requestLocation, ...props }: SearchProps) {
    const { route, locality, administrative_area, postal_code, country = 'us' } = props;
    // A restriction may be absent, one value or a list. Countries "us", "pr" and "us" become
    // "country:us|country:pr": each value gets its name in front, and the Set drops the repeated
    // one.
    const restrictions = Object.entries({ route, locality, administrative_area, postal_code, country });
    const components = restrictions.flatMap(([name, values]) =>
      [values ?? []].flat().map((value) => `${name}:${value}`),
    );
    const data = {
      input: searchTerm,
      radius: SEARCH_RADIUS,
      types: searchType,
      components: [...new Set(components)].join('|'),
    };
    return {
      url: path`/place/autocomplete/json`,
      data,
      ...cached('geolocation:addressSearch', data.input),
    };
  },
  // Returns nothing, so the search itself still goes out. The position is added to a copy of the
  // data, which keeps the search term and the restrictions already there.
  async before(route): Promise<undefined> {
    if (!route.props.requestLocation) return;
    const { latitude, longitude } = (await route.call(getCurrentGeolocation)) ?? FALLBACK_POSITION;
    route.request.data = { ...(route.request.data as object), location: `${latitude},${longitude}` };
  },
  mutator: ({ predictions }: { predictions?: Prediction[] }) => predictions,
});

const getReferenceLocationDetails = mapsRoute({
  require: ['placeID'],
  request: ({ placeID }: { placeID: string }) => ({
    url: path`/place/details/json`,
    data: { placeid: placeID },
    ...cached('geolocation:addressDetails', placeID),
  }),
  // The service's own members stay beside the converted ones, so `geometry` comes straight from
  // the result.
  mutator: ({ result }: { result?: Place }, route): Place & FoundPlace =>
    result ? { ...result, ...describePlace(result) } : route.throwError(result, 'No such location found'),
});

interface PostalAddress {
  line1?: string | null;
  line2?: string | null;
  city?: string | null;
  state?: string | null;
  zip?: string | null;
  country?: string | null;
}

const getAddressCoordinates = mapsRoute({
  require: ['address'],
  request({ address: { line1, line2, city, state, zip, country } }: { address: PostalAddress }) {
    // Empty parts are dropped before joining: "a", an empty second line and "b" give "a,b". The
    // same text is the question and the cache key, so addresses that differ only in empty parts
    // share an answer.
    const address = [line1, line2, city, state, zip, country].filter(Boolean).join(',');
    return {
      url: path`/geocode/json`,
      data: { address },
      ...cached('geolocation:addressCoordinates', address),
    };
  },
  // Only the first match counts. A missing list is treated as an empty one, and both end in the
  // error.
  mutator({ results: [place] = [] }: { results?: Place[] }, route): FoundPlace {
    if (!place) return route.throwError(place, 'No such location found');
    return { ...describePlace(place), geometry: place.geometry };
  },
});

const getAddressByLatLng = mapsRoute({
  require: ['lat', 'lng'],
  request: ({ lat, lng }: { lat: number; lng: number }) => ({
    url: path`/geocode/json`,
    data: { latlng: `${lat},${lng}`, sensor: false },
    ...cached('geolocation:locationsByLatLng', `${lat}:${lng}`),
  }),
  // Gives the bare address, without the formatted text or the geometry that the coordinates route
  // returns.
  mutator: ({ results: [place] = [] }: { results?: Place[] }, route) =>
    place ? describePlace(place).address : route.throwError(place, 'Unable to discover current location'),
});

export const MapsAPIEngine = withRoutes(MapsEngine, {
  getNetworkGeolocation,
  getCurrentGeolocation,
  autocompleteSearch,
  getReferenceLocationDetails,
  getAddressCoordinates,
  getAddressByLatLng,
});
export type MapsAPIEngine = InstanceType<typeof MapsAPIEngine>;
