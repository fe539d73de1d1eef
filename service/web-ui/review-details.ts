/*
 * Builds the page on which a person looks over a visit before submitting it. reviewDetails finds
 * the visit, answers with a notice if it is neither being requested nor booked, and otherwise has
 * listLines gather what the visit, the patient and the practice hold. A line that names a flow
 * gets an edit link, which carries the visit's id and the parameters that the page was opened
 * with. Nothing is written here; changing, submitting and canceling happen behind the links.
 */
import moment from 'moment-timezone';
import { langTerm } from '@/language';
import { escapeHTML, formatMoney } from '@/utils';
import type { Call } from '../core/calls';
import { number, record, text } from '../core/input';
import type { Fields } from '../core/tables';
import type { User, Visit } from '../records';
import { copayOf } from '../resources/billing';
import { visitTerms } from '../resources/practices';
import { reachVisit } from '../rights';
import { hasEnded, isBeingRequested, isBooked } from '../visits/states';
import type { World } from '../world';
import { HOME, notice, returnLink, type Screen } from './layout';

interface Line {
  /**
   * Goes into the markup and an attribute unescaped, so it must be one of the application's own
   * terms, never a person's data.
   */
  caption: string;
  /**
   * Plain text; reviewDetails escapes it.
   */
  value: string;
  /** The flow of the application in which it is changed; none while it can't be. */
  flow?: string | false;
  parameters?: object;
}

/**
 * Looks for a preference such as accept_manual_insurance with a truthy value. A practice that
 * isn't found takes neither kind.
 */
const takes = (world: World, { practice_id }: Visit, kind: 'manual' | 'supported') =>
  world.practices
    .get(practice_id)
    ?.preferences.some(({ name, value }) => name === `accept_${kind}_insurance` && value);

/** How the practice takes the insurance, if it does: a company that isn't listed has to be asked by hand. */
function kindOf(world: World, visit: Visit, insurance: Fields) {
  if (Object.keys(insurance).length === 0 || insurance['no_insurance']) return undefined;
  // "supported" goes before "manual". A listed company falls through to "manual" when the practice
  // takes insurance only that way, and to undefined when it takes none.
  if (insurance['trading_partner_id'] && takes(world, visit, 'supported')) return 'supported';
  return takes(world, visit, 'manual') ? 'manual' : undefined;
}

function insuranceOf(world: World, visit: Visit, patient: User): Fields | undefined {
  const insurance = record(
    world.vault.read(patient.vault_vault_id, patient.vault_health_doc_id)?.['insurance'],
  );
  // Gives undefined for an insurance that the practice doesn't take, so that the page and the
  // price treat the patient as having none.
  return kindOf(world, visit, insurance) && insurance;
}

/** In cents. A provider's own price goes before that of the visit type. */
function priceOf(world: World, visit: Visit, patient: User, insurance: Fields | undefined): number {
  // Only an insurance handled by hand has a price field of its own; a supported one starts from
  // the default price, like no insurance at all.
  const setting =
    insurance && kindOf(world, visit, insurance) === 'manual'
      ? 'insurance_manual_price_cents'
      : 'billing_default_price_cents';
  const membership = world.memberships.find(
    ({ visit_type_id, user_id }) =>
      visit_type_id === visit.visit_type_id && user_id === visit.preferred_physician_id,
  );
  // "??" passes over only null and undefined, so a provider's own price of 0 stands even if the
  // visit type costs 5000. With neither price set, the visit counts as 0.
  const cents = number(membership?.[setting] ?? world.visitTypes.get(visit.visit_type_id)?.[setting]) ?? 0;
  // A copay, where there is one, replaces the price, even if it is 0.
  return copayOf(patient, insurance, cents) ?? cents;
}

function describeTime({ user, data }: Call, visit: Visit): string {
  // A visit in this state has no time to show, and listLines gives its time line no edit link
  // either.
  if (visit.state === 'unsubmitted') return langTerm('as_soon_as_possible');
  // The time in the page's parameters goes before the stored one, so that the page can show a
  // choice which isn't on the visit yet. With neither, the moment is invalid and the line says so.
  const time = moment(text(data['scheduledAt']) || visit.scheduled_at, moment.ISO_8601);
  if (!time.isValid()) return langTerm('none');
  // A missing or unknown time zone falls back to UTC. The "z" prints the zone, so the reader can
  // tell which one applies.
  return time.tz(user.timezone && moment.tz.zone(user.timezone) ? user.timezone : 'UTC').format('LLLL z');
}

function listLines(call: Call, visit: Visit): Line[] {
  const { world, user } = call;
  const patient = world.users.get(visit.patient_id)!;
  const provider = world.users.get(visit.preferred_physician_id);
  const reason = record(world.vault.read(visit.vault_id, visit.health_doc_id)?.['reason'])['response'];
  const insurance = insuranceOf(world, visit, patient);
  // If the patient has no card, that of the signed-in user is shown, as for a dependant whose
  // account holder pays.
  const card = record(patient['card'] ?? user['card']);
  const pharmacy = world.pharmacies.get(patient.pharmacy_id);
  // Once the visit is booked, patient, visit type and provider are fixed: their flow becomes false
  // and the edit link is left out.
  const isOpen = isBeingRequested(visit);
  return [
    { caption: langTerm('patient'), value: patient.full_name, flow: isOpen && 'nuvEditPatient' },
    ...(user.practice_ids.length > 1
      ? [{ caption: langTerm('practice'), value: text(world.practices.get(visit.practice_id)?.name) }]
      : []),
    {
      caption: langTerm('visit_type'),
      value: String(world.visitTypes.get(visit.visit_type_id)?.name ?? langTerm('none')),
      flow: isOpen && 'nuvEditVisitType',
    },
    {
      caption: langTerm('provider'),
      value: text(provider?.['full_name_with_prefix']) || langTerm('first_available'),
      flow: isOpen && 'nuvEditProvider',
    },
    {
      caption: langTerm('time'),
      value: describeTime(call, visit),
      flow: visit.state !== 'unsubmitted' && 'nuvEditVisitDateTime',
    },
    {
      caption: langTerm('reason_for_visit'),
      value: text(reason) || langTerm('none'),
      flow: 'nuvEditVisitDetails',
    },
    {
      caption: langTerm('pharmacy'),
      // All of a chain have one name.
      value: pharmacy ? `${pharmacy.store_name}, ${text(pharmacy['address1'])}` : langTerm('no_pharmacy_set'),
      flow: 'nuvEditPharmacy',
    },
    {
      caption: langTerm('insurance'),
      value: insurance
        ? [insurance['trading_partner_name'], insurance['policy_number']]
            .map(text)
            .filter(Boolean)
            .join(' · ')
        : langTerm('no_insurance_on_file'),
      flow: (takes(world, visit, 'manual') || takes(world, visit, 'supported')) && 'nuvEditInsurance',
      parameters: insurance ? {} : { insurance: 'no' },
    },
    {
      caption: langTerm('payment_method'),
      value: card['last4']
        ? `${text(card['kind'])} •••• ${text(card['last4'])}`
        : langTerm('no_payment_info'),
      flow: 'nuvEditPaymentMethod',
    },
    { caption: langTerm('visit_cost'), value: formatMoney(priceOf(world, visit, patient, insurance) / 100) },
  ];
}

/** The last look at a request: each line can be changed in the application, which also submits and cancels. */
export function reviewDetails(call: Call): Screen {
  const { world, user, token, data } = call;
  const visit = reachVisit(world, user, data['visitID'], 'record');
  // Visits that are submitted, running or over can't be reviewed any more. One that has ended
  // leads home; the others lead to the flow of the visit, which is still going on.
  if (!isBeingRequested(visit) && !isBooked(visit)) {
    return notice(
      langTerm('request_is_closed'),
      returnLink(token, hasEnded(visit) ? HOME : { flow: 'visit' }),
    );
  }
  // The line's own parameters are spread last, so they would win over a common one of the same
  // name.
  const link = (flow: string, more?: object) =>
    returnLink(token, {
      flow,
      visitID: visit.id,
      initialFlow: text(data['initialFlow']) || undefined,
      scheduledAt: text(data['scheduledAt']) || undefined,
      ...more,
    });
  const edit = langTerm('edit');
  const rows = listLines(call, visit).map(
    ({ caption, value, flow, parameters }) =>
      `<div class="row"><div><small>${caption}</small>${escapeHTML(value)}</div>${
        flow ? `<a href="${link(flow, parameters)}" aria-label="${edit}: ${caption}">${edit}</a>` : ''
      }</div>`,
  );
  return {
    title: langTerm('review_details', '{^^term}'),
    back: returnLink(token, HOME),
    body: `${rows.join('')}<small class="terms">${escapeHTML(String(visitTerms(world.practices.get(visit.practice_id))))}</small>
<footer><a class="main" href="${link('nuvSubmitVisit')}">${langTerm('submit')}</a>
<a href="${link('nuvCancelVisit')}">${langTerm('cancel')}</a></footer>`,
  };
}
