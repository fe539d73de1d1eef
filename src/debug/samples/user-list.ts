import { DEFAULT_THUMB } from '@/utils';
import { drawPortrait } from './portraits';

const FIRST_NAMES = ['Alma', 'Bruno', 'Cyrus', 'Dario', 'Emil', 'Fritz', 'Gideon', 'Hollis', 'Ivo'];
const LAST_NAMES = ['Ashgrove', 'Birkett', 'Coldwell', 'Dunmore', 'Elsworth', 'Farrow', 'Gantry'];
const PORTRAIT = drawPortrait('#E8B996', '#C9A24B', '#5566AA');

/** Of the first 110, every fourth has no name, and the last an empty one. After 63 the names repeat. */
function nameAt(index: number) {
  if (index === 109) return { first_name: '', last_name: '', full_name: ' ' };
  if (index % 4 === 0) return { first_name: null, last_name: null, full_name: 'No Name' };
  const first_name = FIRST_NAMES[index % FIRST_NAMES.length];
  const last_name = LAST_NAMES[index % LAST_NAMES.length];
  return { first_name, last_name, full_name: `${first_name} ${last_name}` };
}

/** Every third has a gender and a date of birth. */
function detailsAt(index: number) {
  if (index % 3 !== 2) return { gender: null, dob: null };
  return { gender: index < 6 ? 'female' : 'male', dob: `${1950 + (index % 50)}-03-15T07:00:00.000Z` };
}

/** People as untidy as a practice's real list. */
export const demoUserList = Array.from({ length: 150 }, (_, index) => ({
  id: 50001 + index,
  ...nameAt(index),
  ...detailsAt(index),
  medium_url: index === 1 || index === 2 ? PORTRAIT : DEFAULT_THUMB,
  vault_vault_id: (index + 1).toString(16).padStart(24, '0'),
}));
