import { mixinFactory } from '@/framework';
import type { TermKey } from '@/language';
import { knownDomainsList } from './known-domains';

/** How many wrong letters, by those of the domain's first name, still make a slip. */
const THRESHOLD = 0.4;
/** A shorter name counts as this long, so that one wrong letter is always a slip. */
const SHORTEST_NAME = 3;

/** Warns of unusual input for a new account, without refusing it. */
export const InputValidations = mixinFactory(
  'InputValidations',
  ({ Parent }) =>
    class InputValidations extends Parent<{}, { errorMessage: string | null }> {
      /** Asks about a mail domain that looks like a slip, in the state's `errorMessage`. */
      validateEmailDomain(email: string | null | undefined): void {
        const domain = email?.replace(/^[^@]*@?/, '');
        if (!domain) return;
        const closest = findClosestDomain(domain);
        const ask = (term: TermKey, name: string) => this.langTerm(term, { domain: `@${name}` });
        this.setState({
          errorMessage: !closest
            ? ask('was_domain_intentional', domain)
            : closest === domain
              ? null
              : ask('did_you_mean', closest),
        });
      }
    },
);

function findClosestDomain(typed: string): string | undefined {
  const wanted = typed.toLowerCase();
  let closest: string | undefined;
  let least = THRESHOLD;
  for (const domain of knownDomainsList) {
    if (domain === wanted) return domain;
    const distance = countWrongLetters(wanted, domain) / Math.max(domain.indexOf('.'), SHORTEST_NAME);
    if (distance <= least && !(closest && distance === least)) [closest, least] = [domain, distance];
  }
  return closest;
}

/** Letters to put in, take out or replace until the texts are the same. */
function countWrongLetters(a: string, b: string): number {
  let row = [...b, ''].map((_, index) => index);
  for (const [index, letter] of [...a].entries()) {
    const next = [index + 1];
    for (const [position, other] of [...b].entries()) {
      const replaced = row[position]! + (letter === other ? 0 : 1);
      next.push(Math.min(replaced, row[position + 1]! + 1, next[position]! + 1));
    }
    row = next;
  }
  return row.at(-1)!;
}
