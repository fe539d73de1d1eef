/*
 * Gathers what the metrics need from the store into one plain object: the practice, the two users
 * with their ages, and a config of preferences. The config is filled in two passes, first the
 * preferences listed in RENAMED, then the others under their own names.
 */
import moment from 'moment';
import { noe } from '@/utils';
import { getCurrentPractice, getCurrentUser, getMasterUser } from './core/people';
import { getPracticePreference, getPracticePreferences } from './records/traits';
import type { User } from './records/users';
import type { StoreState } from './state';

/** Practice preferences that the metrics know by another name, with what they are told of each. */
const RENAMED = {
  aggregate_org_providers: { as: 'aggregate_organization_providers', tell: 'value' },
  accept_insurance: { as: 'insurance_enabled', tell: 'whether filled' },
  chart_question_templates: { as: 'chart_question_templates', tell: 'whether filled' },
  chart_questions: { as: 'chart_questions', tell: 'whether filled' },
  patient_health_conditions: { as: 'patient_health_conditions', tell: 'whether set' },
  request_questions: { as: 'request_questions', tell: 'whether set' },
  custom_styles: { as: 'using_custom_styles', tell: 'whether set' },
} as const;

/**
 * Whole years, cut off and not rounded. A missing birth date gives 0, and so does an unreadable
 * one, since NaN is falsy.
 */
const withAge = (user: Partial<User> | undefined, dob: string | null | undefined) => ({
  ...user,
  age: (dob && moment().diff(dob, 'years')) || 0,
});

/** Who uses the application and how their practice is set up, for the metrics. */
export function getMetricsConfig(state: StoreState) {
  const masterUser = getMasterUser(state);
  const currentUser = getCurrentUser(state);
  const config: Record<string, unknown> = {};
  for (const [name, { as, tell }] of Object.entries(RENAMED)) {
    const preference = getPracticePreference(state, name);
    // Set means that the preference exists, even with an empty value. The two yes-or-no kinds
    // always write their key, while a plain value is left out when there is nothing to tell.
    if (tell === 'whether set') config[as] = preference !== undefined;
    else if (tell === 'whether filled') config[as] = !noe(preference?.value);
    else if (!noe(preference?.value)) config[as] = preference?.value;
  }
  for (const { name, value } of getPracticePreferences(state)) {
    // Skipping the renamed ones keeps their raw values out where only a yes or no is told.
    if (!Object.hasOwn(RENAMED, name) && !noe(value)) config[name] = value;
  }
  return {
    currentPractice: getCurrentPractice(state),
    masterUser: withAge(masterUser ?? currentUser, masterUser?.dob),
    currentUser: withAge(currentUser, currentUser?.dob),
    config,
  };
}
