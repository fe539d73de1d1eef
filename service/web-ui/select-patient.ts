/*
 * Draws the page that asks whom a visit is for. The signed-in user comes first and then their
 * dependants, each as a link into the application with that person's id. Nothing is stored here;
 * the flow behind the link receives the choice.
 */
import { langTerm } from '@/language';
import { escapeHTML } from '@/utils';
import type { Call } from '../core/calls';
import { text } from '../core/input';
import type { User } from '../records';
import { dependentsOf } from '../resources/user-views';
import { reachVisit } from '../rights';
import { HOME, returnLink, type Screen } from './layout';

const CHEVRON = '<svg viewBox="0 0 24 24" aria-hidden="true"><path d="m9 5 7 7-7 7"/></svg>';

/**
 * Without a picture the initials stand in. Both are hidden from screen readers, because the full
 * name follows in the same link.
 */
function portrait({ thumb_url, first_name, last_name }: User): string {
  return thumb_url
    ? `<img class="portrait" alt="" src="${escapeHTML(text(thumb_url))}">`
    : `<span class="portrait" aria-hidden="true">${escapeHTML(first_name.charAt(0) + last_name.charAt(0))}</span>`;
}

/** Who a visit is for: the account holder or one of their dependants. */
export function selectPatient({ world, user, token, data }: Call): Screen {
  // The page also works before there is a visit. With one, its id goes into each link, and back
  // returns to the flow instead of home.
  const visit = data['visitID'] ? reachVisit(world, user, data['visitID'], 'record') : undefined;
  const given = { initialFlow: text(data['initialFlow']) || undefined, visitID: visit?.id };
  const rows = [user, ...dependentsOf(world, user)].map((person) => {
    const link = returnLink(token, { flow: 'nuvInsuranceNextFlow', selectedUserId: person.id, ...given });
    return `<a class="row" href="${link}">${portrait(person)}
<div><strong>${escapeHTML(person.full_name)}</strong><small>${langTerm(person === user ? 'me' : 'dependent')}</small></div>
${CHEVRON}</a>`;
  });
  return {
    title: langTerm('select_a_patient'),
    back: returnLink(token, visit ? { flow: 'nuvInsuranceNextFlow', ...given } : HOME),
    body: `<p class="lead">${langTerm('who_is_this_visit_for')}</p>${rows.join('')}`,
  };
}
