/*
 * Completes the account of the practice's owner and gives Elena, Amara and the owner their default
 * email and SMS channels, then records Elena's agreement to the practice's terms. The owner and
 * the practice are changed in place, so both have to exist before this runs.
 */
import { both } from '../core/language';
import type { Practice } from '../records';
import type { World } from '../world';
import type { People } from './people';

/** What the tabs of the account show. */
export function addAccountDetails(world: World, practice: Practice, { elena, amara }: People): void {
  // The ! counts on an owner among the users; without one the next statement throws.
  const owner = world.users.find(({ role }) => role === 'owner')!;
  // The practice's details are kept by an owner who is a provider, too.
  owner.roles.push({
    role: 'physician',
    practice_id: practice.id,
    rolable_type: 'Practice',
    rolable_id: practice.id,
  });
  owner['has_reports_role'] = true;
  practice.owner_id = owner.id;
  // Fills a gap only: an office number that is already set stays.
  practice['office'] ??= practice['phone'];

  for (const { id: user_id, email, phone_cell } of [elena, amara, owner]) {
    const channel = { user_id, default: true, is_active: true };
    world.notificationChannels.add({ ...channel, kind: 'email', target: email });
    world.notificationChannels.add({ ...channel, kind: 'sms', target: String(phone_cell) });
  }

  // Dated 90 days back, at 86_400_000 ms a day.
  world.own('terms_agreements').add({
    user_id: elena.id,
    practice_id: practice.id,
    name: 'practice_tos',
    friendly_terms_name: both('Practice Terms', 'Términos del consultorio'),
    content: both(
      `I agree to the terms of use of ${practice.name}.`,
      `Acepto las condiciones de uso de ${practice.name}.`,
    ),
    created_at: new Date(Date.now() - 90 * 86_400_000).toISOString(),
  });
}
