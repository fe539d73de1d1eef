/*
 * Fills a practice with patients in bulk and prepares the settings and chart data that go with
 * them. It first switches on one preference of the practice and one flag of the general visit type
 * by changing the objects it is handed, then adds people through addPerson, and last rewrites
 * George's health document in the vault. George must therefore already have his vault ids and a
 * document.
 */
import { both } from '../core/language';
import { addPerson } from '../people';
import type { Practice } from '../records';
import type { World } from '../world';
import type { People } from './people';
import type { VisitTypes } from './practice';

const FIRST_NAMES = ['Aaron', 'Bianca', 'Carlos', 'Dana', 'Ivan', 'Julia', 'Kwame', 'Nadia', 'Oscar', 'Yuki'];
const LAST_NAMES = ['Abbott', 'Fontaine', 'Novak', 'Quinn'];

/** Enough patients for several pages, two who look like one, and one whose allergies have changed. */
export function addPatients(
  world: World,
  practice: Practice,
  { george }: People,
  { general }: VisitTypes,
): void {
  practice.preferences.push({
    id: `Practice:${practice.id}:quick_entry_visits`,
    owner_type: 'Practice',
    owner_id: practice.id,
    name: 'quick_entry_visits',
    value: true,
  });
  general['phi_require_chart_confirmation'] = true;

  // Four last names times ten first names give 40 people. Ten is even, so a first name keeps its
  // gender from one last name to the next.
  const names = LAST_NAMES.flatMap((last) => FIRST_NAMES.map((first) => ({ first, last })));
  for (const [index, { first, last }] of names.entries()) {
    // Six of the 40, at indexes 3, 10, 17, 24, 31 and 38, get a profile that isn't valid.
    const isPending = index % 7 === 3;
    // Index 39 is born on 1989-04-13: 39 % 9 + 1 is 4 and 10 + 39 % 18 is 13. Months stay within 1
    // to 9 and days within 10 to 27, so the dates exist and need no other padding.
    addPerson(world, [practice], {
      first,
      last,
      email: `${first}.${last}@example.test`.toLowerCase(),
      gender: index % 2 === 0 ? 'male' : 'female',
      dob: `${1950 + index}-0${(index % 9) + 1}-${10 + (index % 18)}`,
      more: {
        created_at: new Date(Date.now() - (index + 1) * 86_400_000).toISOString(),
        ...(isPending && { profile_valid: false, profile_valid_at: null }),
      },
    });
  }
  for (const email of ['maria.santos@example.test', 'msantos@example.test'])
    addPerson(world, [practice], {
      first: 'Maria',
      last: 'Santos',
      email,
      gender: 'female',
      dob: '1975-06-18',
    });

  const { vault_vault_id: vault, vault_health_doc_id: id } = george;
  const document = world.vault.read(vault, id);
  const confirmed_phh = {
    allergies_medications: ['none'],
    conditions: [both('High blood pressure', 'Presión alta')],
  };
  // The spread carries the rest of the document along; without it, write would be given
  // confirmed_phh alone.
  world.vault.write(vault, id, { ...document, confirmed_phh });
}
