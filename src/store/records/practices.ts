import { get } from '@/utils';
import { getCurrentPractice, getCurrentUser, getPractices } from '../core/people';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import type { Address } from './addresses';
import type { ChartQuestion } from './charts';
import type { Trait } from './traits';

export interface VisitSurvey
  extends Fields<{
    name: string;
    message: string;
    questions: Record<string, unknown>[];
    /** A patient who rates the visit well is offered to share it. */
    social: boolean;
    social_share_message: string;
  }> {
  id: number;
}

export interface Practice
  extends Fields<{
    handle: string;
    /** Such as "Primary care". */
    kind: string;
    phone: string;
    office: string;
    contact_phone: string;
    fax: string;
    url: string;
    facebook: string;
    twitter: string;
    youtube: string;
    owner_id: number;
    /** Who charges its patients' cards. */
    payment_account_processor: string;
    name: string;
    branding: Record<string, unknown>;
    /** "major.minor": an older application must be updated. */
    current_version: string;
    default_locale: string;
    address: Address;
    preferences: Trait[];
    verbiages: Trait[];
    custom_terms: boolean;
    available_apps: {
      Android?: { buy_url?: string | null } | null;
      iOS?: { buy_url?: string | null } | null;
    };
    always_geoblock: boolean;
    locations_served: { state?: string[] | null; asterisk?: boolean | null };
    enablement_configs: Record<string, unknown>;
    misc_questions: { questions?: Record<string, unknown>[] | null };
    visit_survey: VisitSurvey;
    azadb2c_providers: Record<string, unknown>[];
    chart_questions: ChartQuestion[];
    attestation_questions: ChartQuestion[];
    express_enabled: boolean;
    cosignature_enabled: boolean;
    allow_visit_patient_location_override: boolean;
    /** Whether providers may look at each other's availability, and at each other's scheduled visits. */
    allow_availability_provider_search: boolean;
    allow_scheduling_provider_search: boolean;
    timezone: string;
    /** It has a brand of its own, beside which the maker's name is small. */
    is_branded: boolean;
    /** Behind the page where people sign in, on wide views. */
    background_images: string | string[];
    /** The platforms on which patients can't register, as the sum of their bits. */
    disallow_patient_enrollment: number;
  }> {
  id: number;
}

export const template = { practices: mapPayloadToID<Practice>() };

export const getCurrentUserMultiPractices = createSelector(
  getPractices,
  (state: StoreState) => getCurrentUser(state)?.practice_ids,
  (practices, ids) =>
    practices
      .filter(({ id }) => ids?.includes(id))
      .sort((a, b) => (a.name ?? '').localeCompare(b.name ?? '')),
);

export const getPracticeConfigEnablement = (state: StoreState, key: string, fallback?: unknown) =>
  get(getCurrentPractice(state)?.enablement_configs, key, fallback);
