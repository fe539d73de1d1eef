/*
 * Checks the helpers that read a pharmacy's position, identity and texts from records of differing
 * shape, and those that order a result list. Small made-up records serve as input, and the order
 * of a list is compared by ids alone.
 */
import { expect, test } from 'vitest';
import {
  describePharmacy,
  getLocation,
  isSamePharmacy,
  milesBetween,
  pharmacyListWithHighlightedPharmacy,
  pharmacyListWithSections,
} from './pharmacy-record';

const point = { latitude: 41.5, longitude: -87.2 };

// Numbers may come as text, and `latitude` wins over `lat`. A zero or NaN in either half makes the
// whole position unknown.
test.each([
  [{ location: { lat: '41.5', lng: '-87.2' } }, point],
  [{ lat: '41.5', lng: '-87.2' }, point],
  [{ ...point, lat: 1, lng: 1 }, point],
  [{ latitude: 0, longitude: -87.2 }, undefined],
  [{ location: { lat: Number.NaN, lng: Number.NaN } }, undefined],
  [undefined, undefined],
])('the position of %j', (record, expected) => {
  expect(getLocation(record)).toEqual(expected);
});

test('a degree of latitude is 69 miles, one of longitude less', () => {
  // 3958.8 miles times π/180 is about 69.09.
  expect(milesBetween(point, { ...point, latitude: 42.5 })).toBeCloseTo(69.1, 1);
  // Here the degree shrinks by the cosine of 41.5°, about 0.749.
  expect(milesBetween(point, { ...point, longitude: -88.2 })).toBeCloseTo(51.7, 1);
});

// When both records have a service id, it decides even against equal record ids, and 70 matches
// '70'. If either lacks one, the record ids decide. Two missing records are not the same pharmacy.
test.each([
  [{ id: 1, pharmacy_id: 70 }, { id: 2, dosespot_pharmacy_id: '70' }, true],
  [{ id: 1, pharmacy_id: 70 }, { id: 1, dosespot_pharmacy_id: 71 }, false],
  [{ id: 1 }, { id: 2 }, false],
  [{ id: 1 }, { id: 1, pharmacy_id: 70 }, true],
  [undefined, undefined, false],
])('%j and %j are the same pharmacy: %s', (one, other, expected) => {
  expect(isSamePharmacy(one, other)).toBe(expected);
});

// With no city, the town starts at the state; the nine digits of the ZIP code get their hyphen,
// and the point in 45.7 survives while those of abbreviations go.
test.each([
  { store_name: 'ELM PHARM', address1: 'CARR. 2 KM 45.7, PEÑASCO.', zip_code: '041032214' },
  { name: 'ELM PHARM', line1: 'CARR. 2 KM 45.7, PEÑASCO.', zip: '041032214' },
])('a record reads the same under either set of names', (names) => {
  const pharmacy = { id: 1, ...names, state: 'ME', pharmacy_specialties: '["Retail", "Mail Order"]' };
  expect(describePharmacy({ ...pharmacy, primary_phone: '12075550160' })).toMatchObject({
    name: 'Elm Pharmacy',
    street: 'Carr 2 Km 45.7, Peñasco',
    town: 'ME 04103-2214',
    specialties: 'Retail, Mail Order',
    phone: '(207) 555-0160',
    fax: '',
  });
});

/**
 * Service ids run from 71, so they can't be mistaken for the record ids.
 */
const pharmacy = (id: number) => ({ id, dosespot_pharmacy_id: 70 + id });
const results = [1, 2, 3].map(pharmacy);

// A choice alone reorders nothing. With 3 chosen and 2 recommended, both lead and leave the rest,
// which is 1. Pharmacies 8 and 9 lead although the results lack them.
test.each([
  [3, undefined, [1, 2, 3]],
  [undefined, 2, [2, 1, 3]],
  [3, 2, [3, 2, 1]],
  [2, 2, [2, 1, 3]],
  [8, 9, [8, 9, 1, 2, 3]],
])('with %s chosen and %s recommended the list is %j', (selected, recommended, order) => {
  const [chosen, advised] = [selected, recommended].map((id) => (id ? pharmacy(id) : undefined));
  expect(pharmacyListWithSections(results, chosen, advised).map(({ id }) => id)).toEqual(order);
});

test('a highlighted pharmacy is added only when the results lack it', () => {
  // `toBe` demands the same array, not an equal copy.
  expect(pharmacyListWithHighlightedPharmacy(pharmacy(2), results)).toBe(results);
  expect(pharmacyListWithHighlightedPharmacy(pharmacy(9), results)).toEqual([pharmacy(9), ...results]);
});
