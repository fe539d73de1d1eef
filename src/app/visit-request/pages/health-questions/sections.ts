/*
 * Holds the table of health history sections and the rules for asking about them. The pages are
 * generated from the table, so a new entry brings its own question and list page, while the hook
 * made by questionsShouldMountFactory decides at navigation time whether a page is shown. That
 * hook checks first the direction, then the requirement, and only then loads the patient's
 * document.
 */
import type { TermKey } from '@/language';
import type { RouteHook } from '@/navigation';
import type { Selectors, StoreState } from '@/store';
import { noe } from '@/utils';

/** In the order in which they are asked. `key` names the list in the patient's health history. */
export const SECTIONS = [
  {
    name: 'GeneralAllergies',
    key: 'allergies_general',
    topic: 'general_allergies',
    titleTerm: 'allergies_general_question_title',
    itemNameTerm: 'allergy',
    itemNamePluralTerm: 'allergies',
    icon: 'fal-fa-allergies',
  },
  {
    name: 'MedicationAllergies',
    key: 'allergies_medications',
    topic: 'medication_allergies',
    titleTerm: 'allergies_medication_question_title',
    itemNameTerm: 'medication_allergy',
    itemNamePluralTerm: 'allergies_medications',
    icon: 'fal-fa-pills',
  },
  {
    name: 'Medications',
    key: 'medications',
    topic: 'medications',
    titleTerm: 'medications_question_title',
    itemNameTerm: 'medication',
    itemNamePluralTerm: 'medications',
    icon: 'fal-fa-prescription-bottle-alt',
  },
  {
    name: 'MedicalConditions',
    key: 'conditions',
    topic: 'conditions',
    titleTerm: 'conditions_question_title',
    itemNameTerm: 'medical_condition',
    itemNamePluralTerm: 'medical_conditions',
    icon: 'fal-fa-heartbeat',
  },
  {
    name: 'Procedures',
    key: 'procedures',
    topic: 'procedures',
    titleTerm: 'procedures_question_title',
    itemNameTerm: 'procedure',
    itemNamePluralTerm: 'procedures',
    icon: 'fal-fa-syringe',
  },
  {
    name: 'FamilyHistory',
    key: 'family_history',
    topic: 'family_history',
    titleTerm: 'family_history_question_title',
    itemNameTerm: 'family_history',
    itemNamePluralTerm: 'family_history',
    icon: 'fal-fa-family-pants',
  },
] as const satisfies readonly ({ [member: string]: string } & Record<`${string}Term`, TermKey>)[];

/**
 * A union of the literal entries, so page names built from a section's name keep their exact type.
 */
export type Section = (typeof SECTIONS)[number];

/**
 * The false passed last is the default, by which the questions stay in the application.
 */
export const asksInWebUI = (state: StoreState, selectors: Selectors) =>
  Boolean(selectors.getPracticeConfigEnablement(state, 'feature_flag_nuv_health_records', false));

/** A request asks only what its visit type requires and the patient has not answered before. */
export const questionsShouldMountFactory =
  (key: string): RouteHook<Promise<boolean>> =>
  async ({ app, state, selectors, direction }) => {
    // On the way back a page is shown even if it has been answered; otherwise the patient could
    // not return to it to change the answer.
    if (direction === 'back') return true;
    // Comes before the document is fetched, so a section that isn't required costs no loading.
    if (!selectors.isHealthRecordRequired(state, key, true)) return false;
    const record = selectors.getCurrentUserHealthRecord(state);
    // When the answers can't be read, the page asks.
    const document = await app?.getHealthDocument(record, { awaitingState: false }).catch(() => undefined);
    return noe(document?.phh?.[key]);
  };
