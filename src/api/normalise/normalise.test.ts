/*
 * Checks the path from a raw document to merged tables: first the walk that resolves
 * relationships, then the merging of several answers, then the functions for each kind of record.
 * Small builders make the documents, so a test spells out only the members that matter to it. The
 * tests share no changing state and can run in any order. Several assertions compare identity or
 * key order on purpose, not just content.
 */
import { describe, expect, it, test } from 'vitest';
import { getMetaEntityId, getMetaEntityType, type Trait } from '@/store';
import {
  duplicateTraitableFilter,
  mergeResponseData,
  mutateChatSessions,
  mutateCustomVerbiages,
  mutateFastJSONResponse,
  mutateParticipantsResponse,
  mutatePracticeResponse,
  mutateUserResponse,
  mutateVisitResponse,
  mutateVisitTypeMembershipsResponse,
} from '.';

/**
 * The id appears twice, as a string on the resource and as a number in its attributes.
 * Relationships are found by the first, while the finished records carry the second.
 */
const resource = (type: string, id: number, attributes: object = {}, relationships: object = {}) => ({
  type,
  id: String(id),
  attributes: { id, ...attributes },
  relationships: Object.fromEntries(Object.entries(relationships).map(([name, data]) => [name, { data }])),
});
/**
 * Accepts a number as well as a string, because a reference has to find its resource either way.
 */
const to = (type: string, id: number | string) => ({ type, id });
const trait = (name: string, value?: unknown, owner_id = 1): Trait => ({
  owner_type: 'User',
  owner_id,
  name,
  value,
});

describe('the walk', () => {
  it('shares records between their table and their parents, and keeps people and practices apart', () => {
    const user = resource('patient', 7, { preferences: [trait('a'), trait('b')], verbiages: [trait('c')] });
    const home = resource('address', 3, { city: 'Tempe' });
    const [first, second] = [resource('attachment', 1), resource('attachment', 2)];
    // Both visits point to the same patient and address. The attachments are named in reverse
    // order, one with a string id, and the survey is an empty relationship, which must not fail.
    const visit = (id: number) =>
      resource(
        'visit',
        id,
        {},
        {
          patient: to('patient', 7),
          address: to('address', 3),
          attachments: [to('attachment', 2), to('attachment', '1')],
          survey: null,
        },
      );
    const { data, meta } = mutateFastJSONResponse({
      data: [visit(10), visit(11)],
      included: [user, home, first, second],
      meta: { total: 2 },
    })!;
    // Tables appear in the order in which the walk fills them. Attachments get none and are found
    // only inside their visit.
    expect(Object.keys(data)).toEqual(['visits', 'users', 'preferences', 'verbiages', 'addresses']);
    expect(data.visits).toMatchObject([{ id: 10, attachments: [{ id: 2 }, { id: 1 }] }, { id: 11 }]);
    // People move out of the visit into their own table, while the address stays inside as well.
    expect(data.visits![0]).not.toHaveProperty('patient');
    // An address is listed once for each visit that leads to it, here twice for one address.
    expect(data.addresses).toHaveLength(2);
    // `toBe` asks for the very same object: a change to the address in the table shows in both
    // visits.
    expect((data.visits![1] as { address?: object }).address).toBe(data.addresses![0]);
    // The patient is reached through two visits, yet the traits are listed once.
    expect(data.preferences!.map(({ name }) => name)).toEqual(['a', 'b']);
    expect(data.users![0]).toHaveProperty('preferences');
    expect(meta).toEqual({ total: 2 });
  });

  it('ends where a relationship leads back', () => {
    const [one, two] = [
      resource('pharmacy', 1, {}, { twin: to('pharmacy', 2) }),
      resource('pharmacy', 2, {}, { twin: to('pharmacy', 1) }),
    ];
    const { data } = mutateFastJSONResponse({
      data: resource('visit', 1, {}, { place: to('pharmacy', 1) }),
      included: [one, two],
    })!;
    // Pharmacy 1 holds pharmacy 2, whose link back to 1 is left out. The brace right after the 2
    // proves that, and `JSON.stringify` would throw on a circular record.
    expect(JSON.stringify(data.visits)).toContain('"twin":{"id":2}');
  });

  // Null data is no answer at all, whereas an empty list is a valid one without tables.
  test.each([
    [undefined, undefined],
    [{ data: null }, undefined],
    [{ data: [] }, { data: {}, meta: {} }],
  ])('%j gives %j', (document, result) => {
    expect(mutateFastJSONResponse(document)).toEqual(result);
  });

  // Null is refused as a member of a list, both at the top and in a relationship, although a
  // relationship that is itself null passes in the first test. A reference to a resource that was
  // not included is refused too.
  test.each([
    [[null], 'Model is undefined'],
    [
      resource('visit', 1, {}, { files: [null] }),
      `Invalid 'files' relationship specified on model: model ({"id":"1","type":"visit"}), relationship(null)`,
    ],
    [
      resource('visit', 1, {}, { file: to('file', 1) }),
      `'file' relationship specified on model but not found in included relationships: model ({"id":"1","type":"visit"}), relationship({"type":"file","id":1})`,
    ],
  ])('refuses %j', (data, message) => {
    // The right id under another type is another record.
    expect(() => mutateFastJSONResponse({ data, included: [resource('attachment', 1)] })).toThrow(message);
  });
});

describe('merging answers', () => {
  it('makes one record of two with the same key, the later members winning', () => {
    const first = {
      users: [{ id: 10 }, { id: 2, role: 'patient', email: 'old' }],
      visit_attendees: [{ id: 1 }],
    };
    const second = { users: [{ id: 2, email: 'new' }, { id: 1 }], visit_attendees: [{ id: 2 }], visits: [] };
    // Users come out as 1, 2, 10 because whole-number keys are ordered that way. User 2 keeps the
    // role that the later record lacks. `visit_attendees` has no key to match by, so its later
    // list replaces the earlier one.
    expect(mergeResponseData(first, undefined, second)).toEqual({
      users: [{ id: 1 }, { id: 2, role: 'patient', email: 'new' }, { id: 10 }],
      visit_attendees: [{ id: 2 }],
      visits: [],
    });
    // Merging builds new records, so the answers passed in stay as they were.
    expect(first.users[1]).toEqual({ id: 2, role: 'patient', email: 'old' });
    // With only one answer left after the nulls are dropped, that same object comes back, not a
    // copy.
    expect(mergeResponseData(null, first)).toBe(first);
    expect(mergeResponseData()).toBeUndefined();
  });

  it('keeps the first trait of an owner and name', () => {
    // The second "a" of owner 1 is dropped, while the "a" of owner 2 counts as another trait.
    const traits = [trait('a', 1), null, trait('a', 2), trait('a', 3, 2)];
    expect(duplicateTraitableFilter(traits).map(({ value }) => value)).toEqual([1, 3]);
  });

  it('still knows whose health information a merged record holds', () => {
    const { data } = mutateUserResponse({
      data: resource('user', 5, { vault_vault_id: 'v', vault_health_doc_id: 'd' }),
    });
    // The user's vault entry takes its id from `vault_health_doc_id`, so both records have the key
    // "d" and become one. The second has no owner attached, and the merge must carry over that of
    // the first.
    const [record] = mergeResponseData(data, { phi: [{ id: 'd', fileName: 'x' }] })!.phi!;
    expect([getMetaEntityType(record), getMetaEntityId(record)]).toEqual(['user', 5]);
  });
});

describe('answers about', () => {
  test('a signed-in patient', () => {
    const pharmacy = resource('pharmacy', 4);
    const account = resource(
      'current_user',
      5,
      { role: 'patient', vault_vault_id: 'v', vault_health_doc_id: 'd', notification_channels: [{ id: 1 }] },
      { pharmacy: to('pharmacy', 4) },
    );
    const answer = mutateUserResponse({ data: account, included: [pharmacy], meta: { total: 1 } });
    const [user] = answer.data.users!;
    expect(user).toMatchObject({ id: 5, pharmacy_id: 4 });
    expect(user).not.toHaveProperty('pharmacy');
    expect(user).not.toHaveProperty('is_scheduling_available');
    // The table holds only the pharmacy's id, but `current_user` still has the pharmacy nested.
    expect(answer.current_user).toMatchObject({ id: 5, pharmacy: { id: 4 } });
    expect(answer.data).toMatchObject({
      pharmacies: [{ id: 4 }],
      channels: [{ id: 1 }],
      phi: [{ id: 'd', vaultID: 'v' }],
    });
    expect(answer.meta.total_users).toBe(1);
  });

  test('a list of providers', () => {
    const answer = mutateUserResponse({ data: [resource('practice_provider', 1, { role: 'physician' })] });
    // Full records do get null and false for what is missing, in contrast to the short records of
    // participants below.
    expect(answer.data.users).toMatchObject([{ pharmacy_id: null, is_scheduling_available: false }]);
    expect(answer.data.phi).toEqual([]);
    expect(answer.current_user).toBeUndefined();
  });

  test('the people of a visit, whose short records clear nothing', () => {
    // The four people cover a missing flag, a flag that is explicitly false, a missing pharmacy
    // and a known one.
    const people = [
      resource('participant', 1, { role: 'physician' }),
      resource('participant', 2, { role: 'physician', is_schedulable: false }),
      resource('participant', 7, { role: 'patient' }),
      resource('participant', 8, { role: 'patient' }, { pharmacy: to('pharmacy', 4) }),
    ];
    const answer = mutateParticipantsResponse({ data: people, included: [resource('pharmacy', 4)] });
    expect(answer.data.users).toEqual([
      { id: 1, role: 'physician' },
      { id: 2, role: 'physician', is_schedulable: false, is_scheduling_available: false },
      { id: 7, role: 'patient' },
      { id: 8, role: 'patient', pharmacy_id: 4 },
    ]);
  });

  test('a visit: its files, its document, then its people in the vault', () => {
    // The attachments carry no vault of their own, so their entries must take "v" from the visit.
    const vault = { vault_id: 'v', health_doc_id: 'visit' };
    const files = ['x', 'y'].map((blob_id, index) =>
      resource('attachment', index + 1, { blob_id, filename: 'photo.jpg' }),
    );
    const patient = resource('patient', 7, { vault_vault_id: 'p', vault_health_doc_id: 'patient' });
    const answer = mutateVisitResponse({
      data: resource('visit', 1, vault, {
        patient: to('patient', 7),
        provider: to('practice_provider', 8),
        attachments: [to('attachment', 1), to('attachment', 2)],
      }),
      included: [...files, patient, resource('practice_provider', 8)],
    });
    // The provider has no vault ids and so leaves no entry.
    expect(answer.data.phi!.map(({ id, vaultID }) => [id, vaultID])).toEqual([
      ['x', 'v'],
      ['y', 'v'],
      ['visit', 'v'],
      ['patient', 'p'],
    ]);
    expect(answer.visit?.id).toBe(1);
  });

  test('nothing: visits and memberships are empty lists, a practice is no answer', () => {
    // `toEqual` also shows that no `visits` table is made up for an empty document.
    expect(mutateVisitResponse({}).data).toEqual({ pharmacies: [], phi: [] });
    expect(mutateVisitTypeMembershipsResponse({}).visit_type_membership).toBeUndefined();
    expect(mutatePracticeResponse({})).toBeUndefined();
  });

  test('a chat', () => {
    const session = resource(
      'chat_session',
      1,
      { chat_sessionable_type: 'Visit' },
      { chat_records: [to('chat_record', 2)] },
    );
    const included = [resource('chat_record', 2)];
    const answer = mutateChatSessions({ data: session, included })!;
    expect(answer).toEqual({
      data: {
        chat_sessions: [{ id: 1, chat_sessionable_type: 'visit' }],
        chat_records: [{ id: 2, isTyping: false }],
      },
      meta: {},
      chatSession: { id: 1, chat_sessionable_type: 'visit' },
      chatSessionID: 1,
    });
    // A session given twice is not collapsed into one, so there is no single session to hand out.
    expect(mutateChatSessions({ data: [session, session], included })).not.toHaveProperty('chatSession');
  });

  test('texts that a practice can change', () => {
    const owner = { owner_type: 'Practice', owner_id: 1 };
    const answer = mutateCustomVerbiages({
      data: [resource('custom_verbiage', 9, { ...owner, name: 'hello', content: 'Howdy' })],
      meta: {
        definitions: [
          { ...owner, name: 'hello' },
          { ...owner, name: 'bye', default: 'Bye' },
        ],
      },
    })!;
    // The id 9 of the stored text gives way to the composed one. "bye" was never customised: it
    // keeps its default and gets no content.
    expect(answer.data.custom_verbiages).toEqual([
      { ...owner, name: 'hello', id: 'Practice:1:hello', content: 'Howdy' },
      { ...owner, name: 'bye', id: 'Practice:1:bye', default: 'Bye', content: undefined },
    ]);
  });
});
