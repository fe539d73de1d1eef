/*
 * Handles the paperwork of a visit: signing and cosigning, question templates, the summary as a
 * document, the patient's survey and the codes used in charts. Most routes are a single request
 * whose answer is passed on or unwrapped. The summary can be had in two ways, as a downloaded file
 * or as a browser window, and the second never sends the route's own request. The code routes
 * share one mutator, so search and favorites answer in the same shape.
 */
import { links } from '@/platform';
import { answers, type DownloadRecord, type ID, mainRoute, path } from '../engines';

export const signVisit = mainRoute({
  require: ['visitID'],
  request: ({ visitID }: { visitID: ID }) => ({ method: 'POST', url: path`/visits/${visitID}/sign` }),
  reads: ['signed_at'],
  mutator: answers<{ signed_at?: string }>(),
});

export const cosignVisit = mainRoute({
  require: ['visitID'],
  request: ({ visitID }: { visitID: ID }) => ({ method: 'POST', url: path`/visits/${visitID}/cosign` }),
  reads: ['cosigned_at'],
  mutator: answers<{ cosigned_at?: string }>(),
});

export const updateRequiresCosign = mainRoute({
  require: ['visitID'],
  request: ({ visitID, requires_cosign }: { visitID: ID; requires_cosign: boolean }) => ({
    method: 'PUT',
    url: path`/visits/${visitID}/update_requires_cosign`,
    API_VERSION: 3,
    data: { requires_cosign },
  }),
  mutator: answers<{ requires_cosign?: boolean }>(),
});

export const getChartQuestionTemplate = mainRoute({
  require: ['templateID'],
  request: ({ templateID }: { templateID: ID }) => ({ url: path`/chart_question_templates/${templateID}` }),
  // Unwraps the template; the answer is undefined when the body has none.
  mutator: (body) => (body as { chart_question_template?: Record<string, unknown> }).chart_question_template,
});

interface DownloadSummaryProps {
  visit: { id: ID; obfuscated_id?: string | null };
  /** Asks for the summary that is made for the patient. */
  isPatient?: boolean | null;
}

/** Downloads the visit's summary into a file. */
export const downloadVisitSummaryPDF = mainRoute({
  require: ['visit.id'],
  request: ({ visit, isPatient }: DownloadSummaryProps) => ({
    method: 'BLOB:GET',
    url: path`/visits/${visit.id}/summary`,
    data: { target: isPatient ? 'patient' : undefined },
    fileName: `${['visit', 'summary', visit.obfuscated_id].filter(Boolean).join('-')}.pdf`,
  }),
  // The visit's id is added because the downloaded record alone need not tell which visit it
  // belongs to.
  mutator: (file, route) => ({ visitID: route.props.visit.id, document: file as DownloadRecord }),
});

/** Shows the visit's summary in a window of the browser, which signs in by its cookie. Answers true. */
export const downloadVisitDetailsPDF = mainRoute({
  require: ['visitID'],
  request: ({ visitID }: { visitID: ID }) => ({ url: path`/visits/${visitID}/summary?disposition=inline` }),
  async before(route) {
    // The address made by request is turned into a full URL for the browser, which then fetches
    // the document itself. The abort keeps the route from requesting it a second time; it is
    // reached only if opening the window did not fail.
    await links.openURL(route.engine.buildRequestURL(route.address).url);
    route.abort();
    return true;
  },
});

interface SurveyProps {
  visitID: ID;
  visitSurveyID: ID;
  /** The patient's answers. */
  data: unknown;
}

export const saveVisitSurvey = mainRoute({
  require: ['visitID', 'visitSurveyID', 'data'],
  // The visit's id is needed twice, in the path and inside visit_survey.
  request: ({ visitID, visitSurveyID, data }: SurveyProps) => ({
    method: 'POST',
    url: path`/visits/${visitID}/rate`,
    data: { visit_survey: { visit_id: visitID, visit_survey_id: visitSurveyID, data } },
  }),
});

interface CodeSearchProps {
  /** "icd" for diagnoses, "cpt" for procedures. */
  kind: string;
  practiceID: ID;
}

export interface ChartCode {
  code: string;
  description?: string | null;
  kind?: string | null;
}

/**
 * Flattens entries of the form { attributes: { code } } to the bare codes. A missing or null list
 * becomes an empty one, so callers can loop over data unchecked. The total is taken from meta and
 * not counted: three entries without a meta give a total of 0.
 */
const mutateChartCodeList = (body: unknown) => {
  const { data, meta } = body as {
    data?: { attributes: ChartCode }[] | null;
    meta?: { total?: number | null } | null;
  };
  return { data: (data ?? []).map(({ attributes }) => attributes), meta: { total: meta?.total ?? 0 } };
};

export const chartCodeSearch = mainRoute({
  require: ['query', 'practiceID', 'kind'],
  request: ({ query, practiceID, kind }: CodeSearchProps & { query: string }) => ({
    url: path`/chart_codes/search`,
    API_VERSION: 3,
    data: { kind, practice_id: practiceID, query },
  }),
  mutator: mutateChartCodeList,
});

export const chartCodesFavorites = mainRoute({
  require: ['kind', 'practiceID'],
  request: ({ kind, practiceID }: CodeSearchProps) => ({
    url: path`/chart_codes/favorites`,
    API_VERSION: 3,
    data: { kind, practice_id: practiceID },
  }),
  mutator: mutateChartCodeList,
});

/**
 * Adding and removing differ only in the HTTP method, so both are made here and a change to the
 * body or the mutator applies to both.
 */
const favoriteRoute = (method: 'POST' | 'DELETE') =>
  mainRoute({
    require: ['kind', 'code', 'practiceID'],
    request: ({ kind, code, practiceID }: CodeSearchProps & { code: string }) => ({
      method,
      url: path`/chart_codes/favorites`,
      API_VERSION: 3,
      data: { kind, code, practice_id: practiceID },
    }),
    mutator: mutateChartCodeList,
  });

export const chartCodesAddFavorites = favoriteRoute('POST');
export const chartCodesRemoveFavorites = favoriteRoute('DELETE');
