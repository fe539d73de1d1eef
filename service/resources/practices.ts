/*
 * Serves practices with their address, visit segments, custom texts and current forms, and lets
 * staff change a practice. The lookups by id go through reachPractice, which refuses an unknown
 * one, and the v3 answers about a practice are built by practiceResource from copies, so that what
 * is added for the reader stays out of the stored record. Custom texts are laid over a general
 * default, and visitTerms gives other modules the same wording that the routes here show.
 */
import { groupPhoneDigits } from '@/utils';
import { type OpenCall, open, type Routes } from '../core/calls';
import { document, page, resource } from '../core/documents';
import { ids, record, text } from '../core/input';
import { both, type Wording } from '../core/language';
import { missing } from '../core/refusals';
import { identityProvider } from '../outside/single-sign-on';
import { withTriggerAddresses } from '../outside/trigger-receiver';
import type { Practice } from '../records';
import { assertStaff } from '../rights';
import type { World } from '../world';

/**
 * Only a practice with single sign-on gets azadb2c_providers, made from the address of the
 * request. The spread puts it on a new object, so nothing derived from one request is kept for the
 * next.
 */
function practiceResource({ world, request }: OpenCall, practice: Practice) {
  const address = world.addresses.get(practice.address_id);
  const segments = world.segments.where(({ owner_id }) => owner_id === practice.id);
  const attributes = practice.has_single_sign_on
    ? { ...practice, azadb2c_providers: [identityProvider(request.url, practice.sign_on_host)] }
    : practice;
  // The mapped preferences replace the stored ones in the answer only; practice.preferences itself
  // still holds the former list.
  const preferences = practice.preferences.map((preference) => withTriggerAddresses(preference, request.url));
  return resource(
    'practice',
    { ...attributes, preferences },
    {
      address: address && resource('address', address),
      visit_segments: segments.map((segment) => resource('visit_segment', segment)),
    },
  );
}

/**
 * Takes an id of unknown type, so callers can hand over the result of a failed search and leave
 * the refusal to this function.
 */
function reachPractice(world: World, id: unknown): Practice {
  const practice = world.practices.get(id);
  if (!practice) throw missing('This practice', 'practice-not-found');
  return practice;
}

const VISIT_TERMS = both(
  'I agree to a video visit and know that it does not replace emergency care.',
  'Acepto una visita por video y sé que no sustituye la atención de emergencia.',
);

/** The texts that a practice has worded in its own way, by their names. */
const textsOf = (practice: Practice | undefined) =>
  new Map(practice?.verbiages.map(({ name, value }) => [name, value as Wording]));

/** What a patient agrees to by submitting a visit. */
export const visitTerms = (practice: Practice | undefined): Wording =>
  textsOf(practice).get('visit_confirmation') ?? VISIT_TERMS;

type Owner = 'Practice' | 'VisitType';

/** Each text with its default wording, which shows until the practice writes its own. */
function answerTexts(owner_type: Owner, texts: [owner: number, name: string, text: Wording][]) {
  // A practice 7 without texts of its own yields one definition: name "visit_confirmation",
  // owner_type "Practice", owner_id 7 and the general terms as default.
  const definitions = texts.map(([owner_id, name, text]) => ({ name, owner_type, owner_id, default: text }));
  return document([], { definitions });
}

/**
 * Setting visit_confirmation ensures that it is in the list even where the practice has not worded
 * it. A Map holds a name once, so an own wording is not doubled, and textsOf builds a new Map each
 * time, so verbiages stays as it is.
 */
const practiceTexts = (practices: Practice[]) =>
  answerTexts(
    'Practice',
    practices.flatMap((practice) =>
      [...textsOf(practice).set('visit_confirmation', visitTerms(practice))].map(
        ([name, text]): [number, string, Wording] => [practice.id, name, text],
      ),
    ),
  );

/**
 * Makes one route handler per kind of form. The table's name is the kind with an "s":
 * "health_record_form" reads "health_record_forms". The first form of the practice is the one
 * answered.
 */
function currentForm(kind: string): Routes[string] {
  return ({ world, params }) => {
    const form = world.own(`${kind}s`).find(({ practice_id }) => practice_id === Number(params['id']));
    if (!form) throw missing('This form');
    return document(resource(kind, form));
  };
}

export const practiceRoutes: Routes = {
  'GET v3 /practices/search': open((call) =>
    document(practiceResource(call, reachPractice(call.world, call.world.practices.all()[0]?.id))),
  ),
  'GET v3 /practices/search/:handle': open((call) => {
    // The asked handle is put in lower case and the stored one is not, so a practice can be found
    // only if its handle is stored in lower case.
    const { world, params } = call;
    const practice = world.practices.find(({ handle }) => handle === params['handle']?.toLowerCase());
    return document(practiceResource(call, reachPractice(world, practice?.id)));
  }),
  'PUT v3 /practices/bulk_show': (call) => {
    const { world, data } = call;
    const search = text(data['name_search']).toLowerCase();
    // The name search works within the asked ids and does not widen them. An empty search keeps
    // them all, since every name includes the empty text. The count handed to page is the one
    // before this filter.
    const asked = world.practices.pick(ids(data['ids']));
    const found = asked.filter(({ name }) => name.toLowerCase().includes(search));
    const { shown, meta } = page(found, data, asked.length);
    return document(
      shown.map((practice) => practiceResource(call, practice)),
      meta,
    );
  },
  'GET v3 /practices/:id': (call) =>
    document(practiceResource(call, reachPractice(call.world, call.params['id']))),

  'PUT v2 /practices/:id': ({ world, params, data, user }) => {
    const practice = reachPractice(world, params['id']);
    // Must come before the first assignment below, since the support number and the practice are
    // changed in place.
    assertStaff(user, practice.id);
    // Taking id and handle out keeps a request from changing them; the remaining members are
    // written as sent.
    const { id: _id, handle: _handle, ...changes } = record(data['practice']);
    // A desk's form and a phone's name the same number differently.
    const phone = changes['office'] ?? changes['phone'];
    // Where patients are told to call that number for help, they must not be sent to the former one.
    const support = practice.preferences.find(({ name }) => name === 'support_phone_number');
    // Has to run before Object.assign, while practice still holds the former number. Both numbers
    // pass through groupPhoneDigits, so they are compared in the same form. A support number that
    // differs from the practice's is left alone.
    if (phone && support && groupPhoneDigits(support.value) === groupPhoneDigits(practice['phone']))
      support.value = groupPhoneDigits(phone);
    // If both office and phone are sent, office wins and is written to both fields. Without a
    // number the last argument is empty and Object.assign passes over it.
    Object.assign(practice, changes, phone && { phone, office: phone });
    return { practice: { ...practice, address: world.addresses.get(practice.address_id) } };
  },

  'GET v3 /practices/:id/practice_custom_verbiages': open(({ world, params }) =>
    practiceTexts([reachPractice(world, params['id'])]),
  ),
  'PUT v3 /practice_custom_verbiages/bulk_show': ({ world, data }) =>
    practiceTexts(world.practices.pick(ids(data['practice_ids']))),
  'PUT v3 /visit_type_custom_verbiages/bulk_show': ({ world, data }) =>
    answerTexts(
      'VisitType',
      world.visitTypes
        .pick(ids(data['visit_type_ids']))
        .map(({ id, practice_id }) => [
          id,
          'visit_confirmation',
          visitTerms(world.practices.get(practice_id)),
        ]),
    ),

  'GET v3 /practices/:id/health_record_forms/get_current': currentForm('health_record_form'),
  'GET v3 /practices/:id/manual_insurance_forms/get_current': currentForm('manual_insurance_form'),
  'GET v3 /practices/:id/supported_insurance_forms/get_current': currentForm('supported_insurance_form'),
};
