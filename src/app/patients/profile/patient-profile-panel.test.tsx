/*
 * Shows the whole profile panel with fake services and a filled store, opens Health Records with a
 * press, and checks what appears or what is saved. The cases follow the health document: a failed
 * read that is tried again, a forced read that brings a first allergy, and the history that is
 * stored when a provider first sees it.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, press } from '@/app/kit/for-tests';
import { showWithService, until } from '@/app/people/for-tests';
import { PatientProfilePanel } from './patient-profile-panel';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

it('offers another try at a health record that could not be read', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  // The first read fails and later ones give an empty document, so the second try has to replace
  // the failure text with the one for an unfilled part.
  const getPHIDocument = vi.fn().mockRejectedValueOnce(new Error('The vault is away.')).mockResolvedValue({});
  shown = await showWithService({
    rarezeAPI: { getVisits: async () => ({ data: { visits: [] } }) },
    vozezaAPI: { phiDocumentNeedsLoading: () => true, getPHIDocument },
  });
  const patient = { id: 2, email: 'b@x.test', role: 'patient', vault_health_doc_id: 'noah' } as const;
  await shown.write({
    users: [
      { id: 1, email: 'a@x.test', role: 'physician', health_record_enabled_items: ['allergies'] },
      patient,
    ],
    // The type of another patient's visit, which has no health questions.
    visit_types: [{ id: 41, phi_require_health_record: [] }],
    phi: [{ id: 'noah', vaultID: 'vault' }],
    session: { currentUserID: 1, masterUserID: 1 },
  });
  await shown.show(<PatientProfilePanel patient={patient} />);
  await press('Health Records');
  await until(() => findByText('We could not load this part of the health record.'));
  await press('Try again');
  await until(() => findByText('Patient has not completed this part of the registration process.'));
  // One read when the panel is shown and one for the second try.
  expect(getPHIDocument).toHaveBeenCalledTimes(2);
});

it('lists the allergies of a patient who has entered their first one since the record was read', async () => {
  const phh = { medication_allergies: [{ name: 'Penicillin' }] };
  shown = await showWithService({
    rarezeAPI: { getVisits: async () => ({ data: { visits: [] } }) },
    vozezaAPI: {
      // Asks for a read just when it is forced. The store already has a document, an empty one, so
      // a panel that was content with it would not show the allergy.
      phiDocumentNeedsLoading: (_reader: unknown, _record: unknown, { force = false }) => force,
      getPHIDocument: async () => {
        // confirmed_phh is there already, so this document calls for no first acknowledgement.
        const phi = [{ id: 'noah', vaultID: 'vault', document: { phh, confirmed_phh: phh } }];
        // The fake fills the store itself, because the panel draws the record from there and not
        // from the answer.
        await shown.store.multiDispatchUpdate({ data: { phi } });
      },
    },
  });
  const patient = { id: 2, email: 'b@x.test', role: 'patient', vault_health_doc_id: 'noah' } as const;
  await shown.write({
    users: [
      { id: 1, email: 'a@x.test', role: 'physician', health_record_enabled_items: ['allergies'] },
      patient,
    ],
    phi: [{ id: 'noah', vaultID: 'vault', document: {} }],
    session: { currentUserID: 1, masterUserID: 1 },
  });
  await shown.show(<PatientProfilePanel patient={patient} />);
  await press('Health Records');
  await until(() => findByText('Medication Allergies'));
});

it.each([
  ['physician', 1],
  ['visit_manager', 0],
])('what a patient is allergic to counts as acknowledged once a %s has seen it: %i', async (role, saves) => {
  const updatePHIDocument = vi.fn();
  // Together with currentVisitTypeID 7 in the session below, this switches the confirmation on.
  // Without it no role would save, and the physician's row would fail.
  const type = { id: 7, phi_require_chart_confirmation: true };
  // Having no confirmed_phh is what makes this a history that nobody has acknowledged.
  const document = { phh: { allergies_medications: ['Penicillin'] } };
  shown = await showWithService({
    rarezeAPI: { getVisits: async () => ({ data: { visits: [] } }) },
    vozezaAPI: {
      phiDocumentNeedsLoading: () => true,
      getPHIDocument: async () => document,
      updatePHIDocument,
    },
  });
  const patient = { id: 2, email: 'b@x.test', role: 'patient', vault_health_doc_id: 'noah' } as const;
  await shown.write({
    users: [{ id: 1, email: 'a@x.test', role, health_record_enabled_items: ['allergies'] }, patient],
    visit_types: [type],
    phi: [{ id: 'noah', vaultID: 'vault', document }],
    session: { currentUserID: 1, masterUserID: 1, currentVisitTypeID: 7 },
  });
  await shown.show(<PatientProfilePanel patient={patient} />);
  await press('Health Records');
  await until(() => findByText('Medication Allergies'));
  // The visit manager sees the same allergies but is no provider, so seeing them saves nothing.
  expect(updatePHIDocument).toHaveBeenCalledTimes(saves);
});
