/*
 * Turns the answers of the steps into one paragraph. Each sentence is built on its own and is an
 * empty string when its answers are blank, so that `filled` drops it before the rest is joined
 * with spaces.
 */
import { langTerm } from '@/language';
import type { User } from '@/store';

export type StepID = 'education' | 'specialty' | 'awards_and_recognition' | 'hobbies';

/** For each step its groups of answers, in the order of its questions. */
export type Answers = Readonly<Record<StepID, readonly (readonly string[])[]>>;

const filled = (texts: readonly string[]) => texts.filter(Boolean);

/**
 * Chess, golf and tea become "chess, golf" and "tea", then "chess, golf and tea". With one item
 * the front part is empty and is dropped, so no "and" appears; no items give ''.
 */
const enumerate = (items: readonly string[]) =>
  filled([items.slice(0, -1).join(', '), ...items.slice(-1)]).join(` ${langTerm('and')} `);

/** A running text about the provider; plain text, not HTML. */
export function composeBio(user: Pick<User, 'full_name' | 'gender'> | undefined, answers: Answers): string {
  const fullName = user?.full_name ?? '';
  const heShe = langTerm(user?.gender === 'male' ? 'he' : 'she');
  const hisHer = langTerm(user?.gender === 'male' ? 'his' : 'her');
  const specialties = filled(answers.specialty.flat()).join(', ');
  const education = answers.education.flat();
  // Read by position, in the order of the step's questions. The defaults cover a step without
  // answers.
  const [undergraduateAlmaMater = '', undergraduateDegree = '', medSchool = '', medSchoolGradYear = ''] =
    education;
  const schools = { undergraduateAlmaMater, undergraduateDegree, medSchool, medSchoolGradYear };
  // An award and its year are joined within their group first: A and 2001 give "A in 2001", while
  // B without a year stays "B".
  const awards = enumerate(
    filled(
      answers.awards_and_recognition.map((group) => filled(group).join(` ${langTerm('award_in_year')} `)),
    ),
  );
  const hobbies = enumerate(filled(answers.hobbies.flat()));
  return filled([
    fullName,
    specialties && langTerm('is_a_specialties_specialist_who', { specialties }),
    education.join('') &&
      langTerm('received_his_her_undergraduate_degree_from', { heShe, hisHer, ...schools }),
    awards && langTerm('fullname_has_been_recognized_for_awards', { fullName, awards }),
    hobbies && langTerm('heshe_enjoys_hobbies', { heShe, hobbies }),
  ]).join(' ');
}
