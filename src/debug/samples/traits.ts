/*
 * Turns plain maps from name to value into the trait records that the samples hold. A caller
 * merges maps, some of them made by `all`, and hands the result to toTraits, which keeps the order
 * of the keys and looks up each default by name, with null where there is none.
 */
import { prettify } from '@/utils';

/**
 * Values may be flags, numbers, texts, lists, records or null, so a reader must test the kind
 * first.
 */
export type TraitValues = Readonly<Record<string, unknown>>;

/** Several traits of one value. */
export const all = (value: unknown, names: readonly string[]): TraitValues =>
  Object.fromEntries(names.map((name) => [name, value]));

/** Preferences or verbiages as the service sends them. */
export const toTraits = (
  owner_type: string,
  owner_id: number,
  values: TraitValues,
  defaults: TraitValues = {},
) =>
  Object.entries(values).map(([name, value]) => ({
    id: `${owner_type}:${owner_id}:${name}`,
    owner_type,
    owner_id,
    name,
    value,
    group: owner_type,
    default: defaults[name] ?? null,
    description: prettify(name),
  }));

/**
 * Both sample practices spread these texts and then add or replace some, so an edit here shows in
 * both.
 */
export const VERBIAGES = {
  welcome: '<p>Welcome to our practice.</p>',
  help: '<p>Call us, we are glad to help.</p>',
  visit_billing_notice: 'Your card is charged after the visit.',
  registration_success: 'Your account is ready.',
  custom_tos: '<p>Our terms of service.</p>',
  insurance_instructions: 'Please keep your insurance card at hand.',
  supported_insurance_description: 'We work with these insurers.',
  supported_insurance_agreement: 'I allow you to bill my insurer.',
  manual_insurance_description: 'Tell us who insures you.',
  manual_insurance_agreement: 'These details are correct.',
  no_providers_available: 'Nobody is available right now.',
};
