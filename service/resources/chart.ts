/*
 * Signs and cosigns the chart of a visit, prints its summary as a PDF, and takes in the patient's
 * rating. Steps that belong to the provider pass through `reachChart`, while summary and rating
 * need only access to the visit's record. Signatures live on the visit itself; the chart's entries
 * are read from the health document in the vault.
 */
import { langTerm } from '@/language';
import { type Call, OK, type Routes } from '../core/calls';
import { flag, list, record, text } from '../core/input';
import { writePDF } from '../core/pdf';
import { forbidden, missing } from '../core/refusals';
import type { Visit } from '../records';
import { assertStaff, isProvider, reachVisit } from '../rights';

/**
 * Two conditions in a row: the caller can reach the visit's record, and is a provider of its
 * practice. Patients pass the first and are refused by the second.
 */
function reachChart({ world, user, params }: Call): Visit {
  const visit = reachVisit(world, user, params['id'], 'record');
  if (!isProvider(user, visit.practice_id)) throw forbidden();
  return visit;
}

/** A template's text holds brackets as HTML writes them. */
const readAnswer = ({ value, generated_from_dynamic_template_id: template }: Record<string, unknown>) =>
  template == null ? text(value) : text(value).replaceAll('&lt;', '<').replaceAll('&gt;', '>');

function summary({ world, user, params }: Call): Response {
  const visit = reachVisit(world, user, params['id'], 'record');
  const name = (id: unknown) => String(world.users.get(id)?.['full_name_with_prefix'] ?? langTerm('none'));
  // Without a health document the summary is still written, with an empty reason and no chart
  // entries.
  const document = world.vault.read(visit.vault_id, visit.health_doc_id) ?? {};
  const chart = list(document['chart']).map(record);
  // Four lines of facts come first, then three for each chart entry: a blank one, its label and
  // its answer. Two entries thus make ten lines. The date is the first ten characters of the ISO
  // time, taken from the creation if the visit never started.
  const lines = [
    `${langTerm('patient')}: ${name(visit.patient_id)}`,
    `${langTerm('provider')}: ${name(visit.preferred_physician_id)}`,
    `${langTerm('date')}: ${(visit.started_at ?? visit.created_at).slice(0, 10)}`,
    `${langTerm('reason_for_visit')}: ${text(record(document['reason'])['response'])}`,
    ...chart.flatMap((entry) => ['', text(entry['label']), readAnswer(entry)]),
  ];
  const practice = world.practices.get(visit.practice_id)?.name ?? '';
  return new Response(writePDF(`${practice}: ${langTerm('visit_summary', '{_term}')}`, lines), {
    headers: {
      'content-type': 'application/pdf',
      'content-disposition': `inline; filename="visit-summary-${visit.obfuscated_id}.pdf"`,
    },
  });
}

export const chartRoutes: Routes = {
  'POST v2 /visits/:id/sign': (call) => {
    const visit = reachChart(call);
    // `??=` keeps the first signature: signing again changes neither time nor signer and answers
    // with the original time.
    visit['signed_at'] ??= new Date().toISOString();
    visit['signed_by_user_id'] ??= call.user.id;
    return { signed_at: visit['signed_at'] };
  },
  'POST v2 /visits/:id/cosign': (call) => {
    const visit = reachChart(call);
    visit['cosigned_at'] ??= new Date().toISOString();
    visit['cosigned_by_user_id'] ??= call.user.id;
    // The cosignature settles the request, so the visit no longer counts as waiting for one.
    // Unlike time and signer, this is set at each call.
    visit['requires_cosign'] = false;
    return { cosigned_at: visit['cosigned_at'] };
  },
  'PUT v3 /visits/:id/update_requires_cosign': (call) => {
    const visit = reachChart(call);
    visit['requires_cosign'] = flag(call.data['requires_cosign']);
    return { requires_cosign: visit['requires_cosign'] };
  },
  'GET v2 /chart_question_templates/:id': ({ world, user, params }) => {
    // Looks only among templates of the caller's own practices, so one of another practice is
    // answered like one that does not exist. `assertStaff` then checks the caller's role there.
    const template = world
      .own('chart_question_templates')
      .find(
        ({ id, practice_id }) =>
          id === Number(params['id']) && user.practice_ids.includes(Number(practice_id)),
      );
    if (!template) throw missing('This template');
    assertStaff(user, template['practice_id']);
    return { chart_question_template: template };
  },
  'GET v2 /visits/:id/summary': summary,
  'POST v2 /visits/:id/rate': ({ world, user, params, data }) => {
    const visit = reachVisit(world, user, params['id'], 'record');
    // A new rating replaces the earlier one as a whole.
    visit['visit_survey'] = list(record(data['visit_survey'])['data']);
    return OK;
  },
  'POST v3 /visits/:id/feedback': ({ world, user, params }) => {
    // Called for its refusal: somebody who cannot reach the visit gets an error instead of OK.
    reachVisit(world, user, params['id']);
    return OK;
  },
  'POST v3 /visits/:id/stats': (call) => {
    reachChart(call);
    return OK;
  },
};
