/*
 * Turns one of two fixed lists, for patients or providers, into radio options with translated
 * captions. CancelReasonForm uses the caption as the option's value, so the stored reason is text
 * in the language of that moment and not a term key.
 */
import { langTerm, type TermKey } from '@/language';
import { capitalize } from '@/utils';

type Reasons = readonly (readonly [term: TermKey, testID: string])[];

/**
 * The key 'other' is what listCancelReasons compares with to make a text field, so it must not be
 * renamed here alone. Any other pair becomes a plain option.
 */
const PATIENT_REASONS: Reasons = [
  ['i_dont_need_this_visit_anymore', 'patientDontNeedVisit'],
  ['i_chose_the_wrong_patient_visit_or_provider', 'patientChoseWrongPVP'],
  ['i_waited_too_long_for_my_provider', 'patientWaitedTooLong'],
  ['i_am_having_technical_difficulties', 'patientTechnicalDifficulties'],
  ['i_am_not_currently_located_in_provided_state', 'patientNotInState'],
  ['other', 'patientOther'],
];

const PROVIDER_REASONS: Reasons = [
  ['i_am_no_longer_available', 'providerNotAvailable'],
  ['this_visit_is_not_applicable_for_telemedicine', 'providerNotApplicable'],
  ['theres_an_incorrect_patient_visit_or_provider', 'providerIncorrectVP'],
  ['i_am_having_technical_difficulties', 'providerTechnicalDifficulties'],
  ['other', 'providerOther'],
];

/** The options of the radio group; "Other" turns into a text field that must be filled in. */
export const listCancelReasons = (isPatient: boolean) =>
  (isPatient ? PATIENT_REASONS : PROVIDER_REASONS).map(([term, testID]) => ({
    caption: capitalize(langTerm(term)),
    testID,
    ...(term === 'other'
      ? { type: 'textField', validate: `required(message:${langTerm('please_fulfill_the_required_field')})` }
      : { type: 'string' }),
  }));
