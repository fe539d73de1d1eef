/*
 * Stores the named filter settings that a user keeps for an area. Creating and updating share
 * save, which keeps names unique and allows one default per user and area. Reading, updating and
 * deleting a single view go through reach, which checks the owner first.
 */
import { type Call, OK, type Routes } from '../core/calls';
import { document, resource } from '../core/documents';
import { flag, number, record, required, text } from '../core/input';
import { missing, Refusal } from '../core/refusals';
import type { Fields, Stored } from '../core/tables';

interface FilterView extends Stored {
  practice_id: number | null;
  user_id: number;
  name: string;
  area: string;
  default: boolean;
  data: Fields;
}

const table = ({ world }: Call) => world.own<FilterView>('filter_views');

function reach(call: Call): FilterView {
  const view = table(call).get(call.params['id']);
  // A view that does not exist has no user_id and fails the same comparison, so a missing view and
  // somebody else's are refused alike.
  if (view?.user_id !== call.user.id) throw missing('This view', 'personal-filter-view-not-found');
  return view;
}

/** One view of an area is selected by itself; the name tells them apart. */
function save(call: Call, view: FilterView | undefined) {
  const { user, data } = call;
  // The stored view lies beneath the request, so an update that leaves out the name or the area
  // keeps the old one.
  const { name, area } = required({ ...view, ...data }, 'name', 'area');
  // The view itself is left out, so that it can be saved again under its own name. The practice
  // plays no part in this comparison.
  const others = table(call).where(
    (one) => one.user_id === user.id && one.area === area && one.id !== view?.id,
  );
  if (others.some((one) => String(one.name).toLowerCase() === name.toLowerCase())) {
    throw new Refusal(422, 'A view of this name exists already.', 'duplicate-name');
  }
  const values = { name, area, default: flag(data['default']), data: record(data['data'] ?? view?.data) };
  // Runs after the check for duplicates, so a refused save leaves the earlier default as it was.
  if (values.default) for (const other of others) other.default = false;
  // An update changes the stored record in place. Its owner and practice are set only when it is
  // created.
  const saved = view
    ? Object.assign(view, values)
    : table(call).add({ ...values, user_id: user.id, practice_id: number(data['practice_id']) ?? null });
  return document(resource('personal_filter_view', saved));
}

export const filterViewRoutes: Routes = {
  'GET v3 /personal_filter_views': (call) =>
    document(
      table(call)
        .where(
          ({ user_id, practice_id }) =>
            user_id === call.user.id && text(practice_id) === text(call.data['practice_id']),
        )
        .map((view) => resource('personal_filter_view', view)),
    ),
  'POST v3 /personal_filter_views': (call) => save(call, undefined),
  'GET v3 /personal_filter_views/:id': (call) => document(resource('personal_filter_view', reach(call))),
  'PUT v3 /personal_filter_views/:id': (call) => save(call, reach(call)),
  'DELETE v3 /personal_filter_views/:id': (call) => {
    table(call).remove(reach(call).id);
    return OK;
  },
};
