/*
 * Chooses the words that stand for a user in a sentence: translated pronouns, or a name with the
 * ending it needs. Without a name, the word for their role serves in lower case.
 */
import { langTerm } from '@/language';
import { isProviderUser } from '../helpers/user-roles';
import type { User } from '../records/users';

export interface PronounOptions {
  possesive?: boolean;
  plural?: boolean;
  are?: boolean;
}

/** How sentences speak of a user: "you" to themselves, a dependant by name. */
export function getUserPronoun(
  user: User | null | undefined,
  { possesive = false, plural = false, are = false }: PronounOptions = {},
): string {
  if (user && !user.is_dependent) {
    // Wins over `possesive`, whereas for a name `possesive` wins.
    if (plural) return langTerm('self_pronoun_possesive_plural');
    if (possesive) return langTerm('self_pronoun_possesive');
    return langTerm(are ? 'self_pronoun_are' : 'self_pronoun');
  }
  const role = user ? (isProviderUser(user) ? 'provider' : 'patient') : 'user';
  const name = user?.full_name || (langTerm(role) || role).toLowerCase();
  if (possesive) return /s$/i.test(name) ? `${name}'` : `${name}'s`;
  // A final s comes off first, so "James" stays "James".
  return plural ? `${name.replace(/s$/i, '')}s` : name;
}
