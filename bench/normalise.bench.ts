/*
 * Times how long it takes to normalise a long answer of the visits' service, with the parsing of
 * the same text as the yardstick. The answer is built once, as text, from visits that refer to
 * their records by type and id and a list that includes those records. Each round parses it and
 * hands the result to `mutateVisitResponse`, timing the two steps apart. The ratio of the medians
 * depends less on the machine than plain milliseconds would.
 */
import { mutateVisitResponse } from '@/api';

const VISITS = 1000;

/**
 * The values are of mixed types: `on` for index 0, 3, 6 and so on, and the index itself as a
 * number for the others. The owner is part of the id, so settings of different owners never share
 * one.
 */
const traits = (ownerType: string, ownerID: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({
    id: `${ownerType}:${ownerID}:setting_${index}`,
    owner_type: ownerType,
    owner_id: ownerID,
    name: `setting_${index}`,
    value: index % 3 === 0 ? 'on' : index,
  }));

/**
 * A reference carries only the type and the id as a string. Both must equal those of a record in
 * `included`.
 */
const related = (type: string, id: number) => ({ data: { type, id: String(id) } });

/**
 * Serves patients and providers alike. Only patients refer to a pharmacy: the remainder spreads
 * them over the 50 that are included, so patient 10,049 gets number 49.
 */
const person = (type: string, id: number) => ({
  type,
  id: String(id),
  attributes: {
    id,
    email: `person${id}@example.test`,
    first_name: 'Robin',
    last_name: `Number ${id}`,
    full_name: `Robin Number ${id}`,
    dob: '1980-02-29',
    role: type === 'patient' ? 'patient' : 'physician',
    practice_ids: [1],
    preferences: traits('User', id, 4),
    verbiages: [],
  },
  relationships: type === 'patient' ? { pharmacy: related('pharmacy', id % 50) } : {},
});

/** A long waiting room as the service sends it: visits with their patients, providers, files and practice. */
function writeAnswer(): string {
  // Visit 23 has patient 10,023 and provider 103, which it shares with each visit whose number
  // leaves 3 when divided by 20. Every fourth visit, such as 24, refers to one attachment; the
  // others have an empty list.
  const visits = Array.from({ length: VISITS }, (_, id) => ({
    type: 'visit',
    id: String(id),
    attributes: {
      id,
      obfuscated_id: `visit-${id}`,
      state: 'submitted',
      practice_id: 1,
      patient_id: 10_000 + id,
      preferred_physician_id: 100 + (id % 20),
      visit_type_id: id % 5,
      created_at: '2030-01-07T14:05:00.000Z',
      submitted_at: '2030-01-07T14:06:00.000Z',
      vault_id: `vault-${id}`,
      health_doc_id: `document-${id}`,
    },
    relationships: {
      patient: related('patient', 10_000 + id),
      provider: related('practice_provider', 100 + (id % 20)),
      practice: related('practice', 1),
      attachments: { data: id % 4 === 0 ? [{ type: 'attachment', id: String(id) }] : [] },
    },
  }));
  // Makes 2,071 records: 1,000 patients, 20 providers, 50 pharmacies, 1,000 attachments and one
  // practice. All attachments are included, though only 250 of them are referred to.
  const included = [
    ...visits.map((_, id) => person('patient', 10_000 + id)),
    ...Array.from({ length: 20 }, (_, id) => person('practice_provider', 100 + id)),
    ...Array.from({ length: 50 }, (_, id) => ({
      type: 'pharmacy',
      id: String(id),
      attributes: { id, store_name: `Pharmacy ${id}`, lat: '33.4', lng: '-112.0' },
    })),
    ...visits.map((_, id) => ({
      type: 'attachment',
      id: String(id),
      attributes: { id, blob_id: `blob-${id}`, filename: 'photo.jpg' },
    })),
    {
      type: 'practice',
      id: '1',
      attributes: {
        id: 1,
        name: 'Clinic',
        preferences: traits('Practice', 1, 150),
        verbiages: traits('Practice', 1, 100),
      },
    },
  ];
  return JSON.stringify({ data: visits, included, meta: { total: VISITS } });
}

/**
 * Leaves the given array as it is. Of 60 times it takes the one at index 30, the upper of the two
 * in the middle.
 */
const median = (times: number[]) => times.toSorted((a, b) => a - b)[times.length >> 1]!;

export async function run() {
  const text = writeAnswer();
  const parsing: number[] = [];
  const normalising: number[] = [];
  // With 60 rounds, the slow first ones, before the code is optimised, hardly move the median.
  for (let round = 0; round < 60; round++) {
    const start = performance.now();
    // Each round parses the text anew, so no round is given a document that an earlier one has
    // already worked on.
    const document = JSON.parse(text);
    const parsed = performance.now();
    mutateVisitResponse(document);
    parsing.push(parsed - start);
    normalising.push(performance.now() - parsed);
  }
  return [
    {
      figure: 'normalising 1,000 visits with their records, against JSON.parse of the same text',
      ratio: median(normalising) / median(parsing),
      limit: 2,
    },
  ];
}
