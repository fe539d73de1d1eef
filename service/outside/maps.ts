/*
 * Answers address lookups from a fixed list of cities: suggestions for typed text, the details of
 * a chosen suggestion, and places for coordinates or a written address. Nothing is kept between
 * calls, because a suggestion's id carries the whole place that the details call reads back.
 * Places of all these kinds are put into words by describe, so their addresses look alike.
 */
import { open, type Routes } from '../core/calls';
import { number, text } from '../core/input';

interface Place {
  /**
   * Empty for a bare city; describe then leaves the street out of both the address and its
   * components.
   */
  street: string;
  city: string;
  state: string;
  zip: string;
  lat: number;
  lng: number;
}

const CITIES = (
  [
    ['Portland', 'ME', '04101', 43.6591, -70.2568],
    ['Boston', 'MA', '02108', 42.3588, -71.0707],
    ['New York', 'NY', '10007', 40.7128, -74.006],
    ['Miami', 'FL', '33130', 25.7617, -80.1918],
    ['Chicago', 'IL', '60602', 41.8781, -87.6298],
    ['Austin', 'TX', '78701', 30.2672, -97.7431],
    ['Denver', 'CO', '80202', 39.7392, -104.9903],
    ['Seattle', 'WA', '98104', 47.6062, -122.3321],
    ['San Diego', 'CA', '92101', 32.7157, -117.1611],
  ] as const
).map(([city, state, zip, lat, lng]): Place => ({ street: '', city, state, zip, lat, lng }));

/**
 * The first city is also the answer of /maps/location, so reordering the list moves it.
 */
const HOME = CITIES[0]!;

/**
 * Measures in plain degrees, as on a flat grid. On a tie the earlier city stays.
 */
const nearest = (lat: number, lng: number) =>
  CITIES.reduce((best, one) =>
    Math.hypot(one.lat - lat, one.lng - lng) < Math.hypot(best.lat - lat, best.lng - lng) ? one : best,
  );

const component = (type: string, long_name: string, short_name = long_name) => ({
  types: [type],
  long_name,
  short_name,
});

function describe({ street, city, state, zip, lat, lng }: Place) {
  // "12b Main St" splits into house 12b and road Main St. Without a leading number nothing
  // matches, and the defaults make the whole street the road.
  const [, house = '', road = street] = /^(\d+\w*)\s+(.*)$/.exec(street) ?? [];
  return {
    formatted_address: [street, city, `${state} ${zip}`, 'USA'].filter(Boolean).join(', '),
    address_components: [
      ...(house ? [component('street_number', house)] : []),
      ...(road ? [component('route', road)] : []),
      component('locality', city),
      component('administrative_area_level_1', state),
      component('postal_code', zip),
      component('country', 'United States', 'US'),
    ],
    geometry: { location: { lat, lng } },
  };
}

/** A place's id holds the place itself, so that any typed street can be chosen. */
const writeID = (place: Place) => Buffer.from(JSON.stringify(place)).toString('base64url');

/**
 * An id that doesn't decode to JSON, or holds no city, gives undefined, which the details route
 * answers with NOT_FOUND.
 */
function readID(id: string): Place | undefined {
  try {
    const place = JSON.parse(Buffer.from(id, 'base64url').toString());
    return typeof place?.city === 'string' ? place : undefined;
  } catch {
    return undefined;
  }
}

const NOTHING = { results: [], status: 'ZERO_RESULTS' };

export const mapRoutes: Routes = {
  'GET root /maps/api/place/autocomplete/json': open(({ data }) => {
    // The part before the first comma is the street, the next part narrows the cities: "12 main
    // st, bos" suggests 12 Main St in Boston. Without a comma the filter is empty and matches
    // every city, so the first five are offered.
    const [street = '', rest = ''] = text(data['input']).split(',');
    if (street.trim() === '') return { predictions: [], status: 'ZERO_RESULTS' };
    const wanted = rest.trim().toLowerCase();
    const cities = CITIES.filter(({ city, state }) => `${city} ${state}`.toLowerCase().includes(wanted));
    const predictions = cities.slice(0, 5).map((city) => {
      const place = { ...city, street: street.trim().replace(/\b[a-z]/g, (letter) => letter.toUpperCase()) };
      return {
        description: describe(place).formatted_address,
        place_id: writeID(place),
        structured_formatting: { main_text: place.street, secondary_text: `${city.city}, ${city.state}` },
      };
    });
    return { predictions, status: 'OK' };
  }),
  'GET root /maps/api/place/details/json': open(({ data }) => {
    const place = readID(text(data['placeid']));
    return place ? { result: describe(place), status: 'OK' } : { status: 'NOT_FOUND' };
  }),
  'GET root /maps/api/geocode/json': open(({ data }) => {
    const [lat, lng] = text(data['latlng']).split(',').map(number);
    // Without a comma in latlng there is no lng, and the written address is used instead.
    if (lat !== undefined && lng !== undefined)
      return { results: [describe(nearest(lat, lng))], status: 'OK' };
    const address = text(data['address']);
    if (address === '') return NOTHING;
    const zip = /\b\d{5}\b/.exec(address)?.[0];
    // Tries the city's name, then the first three digits of the zip code, then the state as a
    // separate word in capitals. "5 Elm St, 02139" names no city, but 021 leads to Boston.
    const city =
      CITIES.find((one) => address.toLowerCase().includes(one.city.toLowerCase())) ??
      CITIES.find((one) => zip?.startsWith(one.zip.slice(0, 3))) ??
      CITIES.find((one) => new RegExp(`\\b${one.state}\\b`).test(address));
    if (!city) return NOTHING;
    // A zip code found in the address is kept, while the coordinates remain those of the listed
    // city.
    return {
      results: [describe({ ...city, street: address.split(',')[0]!, zip: zip ?? city.zip })],
      status: 'OK',
    };
  }),
  'GET root /maps/location': open(() => ({ loc: `${HOME.lat},${HOME.lng}` })),
};
