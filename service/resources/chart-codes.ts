/*
 * Searches a small fixed list of diagnosis and procedure codes and keeps favorites from it.
 * Favorites are rows per user and practice that hold only the code; descriptions are filled in
 * from the list when answering. Adding and removing both answer with the resulting favorites of
 * the requested kind.
 */
import type { Call, Routes } from '../core/calls';
import { number, required, text } from '../core/input';
import { missing } from '../core/refusals';

const CODES = {
  icd: {
    'E11.9': 'Type 2 diabetes mellitus without complications',
    'G43.909': 'Migraine, unspecified',
    'H66.90': 'Otitis media, unspecified',
    I10: 'Essential hypertension',
    'J02.0': 'Streptococcal pharyngitis',
    'J06.9': 'Acute upper respiratory infection, unspecified',
    'J45.909': 'Unspecified asthma, uncomplicated',
    'L30.9': 'Dermatitis, unspecified',
    'M54.50': 'Low back pain, unspecified',
    'R51.9': 'Headache, unspecified',
  },
  cpt: {
    '99202': 'New patient visit, 15 minutes',
    '99203': 'New patient visit, 30 minutes',
    '99212': 'Established patient visit, 10 minutes',
    '99213': 'Established patient visit, 20 minutes',
    '99441': 'Telephone evaluation, 5 to 10 minutes',
  },
} as const;

interface Code {
  code: string;
  description: string;
  kind: string;
}

/**
 * Anything but 'cpt' counts as 'icd', a missing kind included, so callers get a list in any case.
 */
const codes = (kind: unknown): Code[] =>
  Object.entries(CODES[kind === 'cpt' ? 'cpt' : 'icd']).map(([code, description]) => ({
    code,
    description,
    kind: kind === 'cpt' ? 'cpt' : 'icd',
  }));

const answer = (found: Code[]) => ({
  data: found.map((code) => ({ id: code.code, type: 'chart_code', attributes: code })),
  meta: { total: found.length },
});

/**
 * Narrows the table to the caller's rows for one practice, and returns the table too for those who
 * go on to change it.
 */
function favorites({ world, user, data }: Call) {
  const table = world.own('favorite_codes');
  const own = table.where(
    (one) => one['user_id'] === user.id && one['practice_id'] === number(data['practice_id']),
  );
  return { table, own };
}

const answerFavorites = (call: Call) => {
  const { own } = favorites(call);
  // Goes through the code list, not the rows: favorites come in the list's order, and those of the
  // other kind drop out.
  return answer(codes(call.data['kind']).filter(({ code }) => own.some((one) => one['code'] === code)));
};

export const chartCodeRoutes: Routes = {
  'GET v3 /chart_codes/search': ({ data }) => {
    // Matches any part of code and description, ignoring case: 'j0' finds J02.0 and J06.9. An
    // empty query finds the whole list.
    const query = text(data['query']).toLowerCase();
    return answer(
      codes(data['kind']).filter(({ code, description }) =>
        `${code} ${description}`.toLowerCase().includes(query),
      ),
    );
  },
  'GET v3 /chart_codes/favorites': answerFavorites,
  'POST v3 /chart_codes/favorites': (call) => {
    const { code } = required(call.data, 'code', 'kind', 'practice_id');
    // A code must be listed under the given kind; otherwise it would be stored but never appear in
    // an answer.
    if (!codes(call.data['kind']).some((one) => one.code === code)) throw missing('This code');
    const { table, own } = favorites(call);
    if (!own.some((one) => one['code'] === code)) {
      table.add({ user_id: call.user.id, practice_id: number(call.data['practice_id']), code });
    }
    return answerFavorites(call);
  },
  'DELETE v3 /chart_codes/favorites': (call) => {
    const { table, own } = favorites(call);
    // Removing a code that is no favorite changes nothing and still answers with the list.
    for (const one of own) if (one['code'] === text(call.data['code'])) table.remove(one.id);
    return answerFavorites(call);
  },
};
