/*
 * Answers requests about visit types and about the memberships that tie users to them. Most routes
 * pick their records from the world and hand them to answerTypes or answerMemberships; the one for
 * a single type builds its document directly. Both functions cut the list to a page and honour a
 * list of wanted fields, and memberships are searched, filtered and sorted before that.
 * Availability is worked out from the providers at each request, and nothing here changes a
 * record.
 */
import type { Call, Routes } from '../core/calls';
import { document, page, resource } from '../core/documents';
import { ids, list, number, only, record, text } from '../core/input';
import { missing } from '../core/refusals';
import type { Membership, User, VisitType } from '../records';
import type { World } from '../world';
import { userView } from './user-views';

const providersOf = (world: World, type: VisitType): User[] =>
  world.users.pick(
    world.memberships.where(({ visit_type_id }) => visit_type_id === type.id).map(({ user_id }) => user_id),
  );

/** Now, or at a time of their choice. */
const isReachable = (provider: User) => Boolean(provider.is_available || provider['is_schedulable']);

function typeResource(world: World, type: VisitType) {
  const providers = providersOf(world, type);
  // Two questions are answered apart: with one provider who is only schedulable,
  // has_available_providers is true while first_available_provider is null.
  const now = providers.filter(({ is_available }) => is_available);
  return resource('visit_type', {
    ...type,
    has_available_providers: providers.some(isReachable),
    first_available_provider: now[0]?.id ?? null,
  });
}

function answerTypes({ world, data }: Call, types: VisitType[]) {
  const { shown, meta } = page(types, data);
  // Asking for fields skips typeResource, so the two provider values aren't computed for such an
  // answer.
  const fields = list(record(data['fields'])['visit_type']).map(text);
  return document(
    shown.map((type) =>
      fields.length > 0
        ? resource('visit_type', { id: type.id, ...only(type, fields) })
        : typeResource(world, type),
    ),
    meta,
  );
}

function answerMemberships({ world, data }: Call, memberships: Membership[]) {
  const skipped = ids(data['skip_user_ids']);
  const search = text(data['search']).toLowerCase();
  // Skipped users don't count at all, whereas the search and availability below leave
  // listed.length, passed to page, untouched: of ten memberships with two skipped and three found,
  // it is eight.
  const listed = memberships.filter(({ user_id }) => !skipped.includes(user_id));
  const availability = text(record(data['filters'])['availability'] ?? data['availability']);
  const matching = listed.flatMap((membership) => {
    // A membership whose user isn't found is dropped, even without a search.
    const provider = world.users.get(membership.user_id);
    if (!provider?.full_name.toLowerCase().includes(search)) return [];
    if (availability === 'now' && !provider.is_available) return [];
    if (availability === 'available' && !isReachable(provider)) return [];
    return [{ membership, provider: userView(world, provider, undefined) }];
  });
  const { sort_by, direction } = record(data['sorting']);
  const order = direction === 'desc' ? -1 : 1;
  // The sort is stable, so an unknown or absent sort_by keeps the order of the memberships. It has
  // to come before page, or each page would be sorted by itself.
  matching.sort(({ provider: one }, { provider: other }) =>
    sort_by === 'queue'
      ? (Number(one['occupied_time']) - Number(other['occupied_time'])) * order
      : sort_by === 'last_name'
        ? one.last_name.localeCompare(other.last_name) * order
        : 0,
  );
  const { shown, meta } = page(matching, data, listed.length);
  const fields = list(record(data['fields'])['visit_type_membership']).map(text);
  return document(
    shown.map(({ membership: one }) =>
      resource('visit_type_membership', fields.length > 0 ? { id: one.id, ...only(one, fields) } : one),
    ),
    meta,
  );
}

export const visitTypeRoutes: Routes = {
  'GET v3 /visit_types': (call) => {
    // A practice_id in the request's data wins over the header; with neither, the types of all
    // practices are listed.
    const practice = number(call.data['practice_id'] ?? call.request.header('practice-id'));
    return answerTypes(
      call,
      call.world.visitTypes.where(({ practice_id }) => practice === undefined || practice_id === practice),
    );
  },
  'PUT v3 /visit_types/bulk_show': (call) =>
    answerTypes(call, call.world.visitTypes.pick(ids(call.data['ids']))),
  'GET v3 /visit_types/:id': ({ world, params }) => {
    const type = world.visitTypes.get(params['id']);
    if (!type) throw missing('This visit type', 'create-visit-can-not-find-visit-type');
    return document(typeResource(world, type));
  },

  'GET v3 /visit_types/:id/visit_type_memberships': (call) =>
    answerMemberships(
      call,
      call.world.memberships.where(({ visit_type_id }) => visit_type_id === Number(call.params['id'])),
    ),
  'PUT v3 /visit_type_memberships/search_by_provider_name': (call) => {
    const type = number(call.data['visit_type_id']);
    return answerMemberships(
      call,
      call.world.memberships.where(({ visit_type_id }) => type === undefined || visit_type_id === type),
    );
  },
  'PUT v3 /visit_type_memberships/bulk_show': (call) => {
    // Both ids must match within one pair: given type 1 with provider 5 and type 2 with provider
    // 6, a membership of provider 6 in type 1 isn't found.
    const pairs = list(call.data['visit_type_and_provider_pairs']).map(record);
    return answerMemberships(
      call,
      call.world.memberships.where(({ visit_type_id, user_id }) =>
        pairs.some((pair) => pair['visit_type_id'] === visit_type_id && pair['provider_id'] === user_id),
      ),
    );
  },
};
