import moment, { type Moment } from 'moment';
import { en_US, es_MX, getLocale, langTerm } from '@/language';
import type { TemplateQuestion, TemplateResponse, User } from '@/store';
import { get, guessBooleanFromString, noe } from '@/utils';
import { decodeQuotes } from '../document/chart-document';

const DATE_FORMATS: Record<string, string> = { date: 'MM/DD/YYYY', datetime: 'MM/DD/YYYY hh:mma' };

/** A Spanish note spells the month: colleagues who read English would take "05/12/2026" for the 12th of May. */
const formatInNote = (date: Moment, format: string) =>
  date.format(getLocale() === 'es_MX' ? format.replace('MM/DD/YYYY', 'LL') : format);

const labelOf = ({ config }: TemplateQuestion, answer: 'yes' | 'no') =>
  config?.[`${answer}_label`] || langTerm(answer);

/** The choices of a question. One without a text of its own would write its place in the list: it writes its label. */
export const listOptions = ({ config }: TemplateQuestion) =>
  config?.options?.map((option) => ({ ...option, output: option.output || option.label || '' }));

/** Nothing for a text that is no answer to this question, such as another template's. */
function readYesOrNo(question: TemplateQuestion, response: unknown): boolean | undefined {
  const answers = ['yes', 'no'] as const;
  const isGiven = (text: unknown) => String(text).toLowerCase() === String(response).toLowerCase();
  const answer =
    answers.find((name) => isGiven(labelOf(question, name))) ??
    answers.find((name) => [en_US, es_MX].some(({ terms }) => isGiven(get(terms, name))));
  return answer && answer === 'yes';
}

/** `response` is stored beside the text; `value` goes into it. */
function getFieldValue(question: TemplateQuestion, given: unknown): { response: unknown; value: unknown } {
  const { kind, config } = question;
  if (given == null) return { response: given, value: given };
  if (kind === 'boolean') {
    const answer = guessBooleanFromString(given) ? 'yes' : 'no';
    const response = labelOf(question, answer);
    // A "no" without a text may be meant to write none.
    const isUnworded = answer === 'yes' && noe(config?.yes_output) && noe(config?.no_output);
    return { response, value: isUnworded ? response : config?.[`${answer}_output`] };
  }
  if (kind === 'checkbox') return { response: given, value: given === true ? langTerm('yes') : given };
  const format = kind && DATE_FORMATS[kind];
  if (format && (given instanceof Date || moment.isMoment(given))) {
    const date = moment(given);
    return { response: date.format(format), value: formatInNote(date, format) };
  }
  if (kind === 'esignature')
    return { response: given, value: given && `${given}\n${formatInNote(moment(), 'MM/DD/YYYY h:mm A')}` };
  return { response: typeof given === 'string' ? decodeQuotes(given) : given, value: given };
}

/** The form's values, in the order of its questions, as the answers to store and the variables of the text. */
export function readTemplateForm(questions: readonly TemplateQuestion[], values: readonly unknown[]) {
  const variables: Record<string, unknown> = {};
  const responses = questions.map((question, index): TemplateResponse => {
    const name = question.config?.name ?? '';
    const { response, value } = getFieldValue(question, values[index]);
    variables[name.replace(/\W/g, '_')] = value;
    const signed = question.kind === 'esignature' && { timestamp: moment().format() };
    return { label: question.config?.label, name, response, ...signed };
  });
  return { variables, responses };
}

/** What a field holds when the template is opened again. */
export function toFormValue(question: TemplateQuestion, responses: readonly TemplateResponse[]): unknown {
  const response = responses.find((answer) => answer?.name === question.config?.name)?.response;
  if (question.kind === 'boolean') return readYesOrNo(question, response);
  return listOptions(question)?.find(({ output }) => decodeQuotes(output) === response)?.output ?? response;
}

export const getSignatureName = (user: User | undefined) =>
  `${user?.first_name ?? ''} ${user?.last_name ?? ''}`;

export function isOwnSignature(typed: unknown, user: User | undefined): boolean {
  const plain = (text: unknown) =>
    String(text ?? '')
      .toLowerCase()
      // Phones type the apostrophe of O'Brien as a quotation mark.
      .replace(/[‘’]/g, "'")
      .trim()
      .replace(/\s+/g, ' ');
  return plain(typed) !== '' && plain(typed) === plain(getSignatureName(user));
}
