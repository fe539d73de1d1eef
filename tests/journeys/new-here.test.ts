/*
 * Walks a newcomer through one route in a desktop browser with a Mexican Spanish locale:
 * registration, enrollment, a request for a skin visit, and the wait in the call. Every step acts
 * on the same person and takes over on the page where the one before it ended, so the steps can't
 * change places. Once the waiting notice shows, the records of the world are compared with what
 * was typed.
 */
import { expect } from 'vitest';
import { journey } from './journey';
import {
  beginRegistration,
  choosePharmacy,
  enterInsurance,
  finishEnrollment,
  register,
  tellAboutOneself,
} from './new-here-steps';
import {
  choosePatient,
  chooseProvider,
  chooseVisitType,
  denyHealthQuestions,
  enterCard,
  giveReason,
  goOn,
  review,
  submitRequest,
  userNamed,
  waitInCall,
} from './shared-steps';

const EMAIL = 'lucia@example.test';
const REASON = 'Una erupción en el brazo';

journey(
  'new here, in Spanish and by keyboard alone: from the registration to a first request with insurance, pharmacy and card',
  async ({ world, arrive, theNewVisit }) => {
    const newcomer = await arrive('newcomer', {
      device: 'desktop',
      byKeyboard: true,
      settings: { locale: 'es-MX' },
    });
    await beginRegistration(newcomer);
    await register(newcomer, EMAIL, 'Otro-Secreto-7');
    await tellAboutOneself(newcomer);
    await finishEnrollment(newcomer);

    await choosePatient(newcomer, 'Lucía Peña');
    await enterInsurance(newcomer, 'Seaboard Mutual', 'SM12345');
    await chooseVisitType(newcomer, 'Visita de la piel');
    await chooseProvider(newcomer, 'Amara Osei', 'seeNow');
    await giveReason(newcomer, REASON);
    await goOn(newcomer);
    await denyHealthQuestions(newcomer);
    await choosePharmacy(newcomer, 'Eastgate Pharmacy');
    await enterCard(newcomer);
    await review(newcomer, REASON, 'Seaboard Mutual · SM12345', 'Eastgate Pharmacy', 'Visa •••• 4242');
    await review(newcomer, '$15.00');
    await submitRequest(newcomer, 'Enviar');
    // The pattern leaves room before the name, so a title in front of it doesn't matter.
    await waitInCall(newcomer, /Esperando a que .*Amara Osei se una a la llamada/);

    const lucia = userNamed(world, 'Lucía Peña');
    // The whole filtered list is compared: a second user with this address fails the test just as
    // a missing one does.
    expect(world.users.where(({ email }) => email === EMAIL)).toEqual([lucia]);
    expect(lucia).toMatchObject({
      // Typed as 05/12/1990, with the day first.
      dob: '1990-12-05',
      locale: expect.stringMatching(/^es/),
      profile_valid: true,
      card: { last4: '4242' },
      insurance_validation_result: { validated: true },
    });
    expect(world.addresses.get(lucia.address_id)).toMatchObject({
      line1: '3 Pier Road',
      state: 'ME',
      zip: '04101',
    });
    expect(world.pharmacies.get(lucia.pharmacy_id)?.store_name).toBe('Eastgate Pharmacy');
    const visit = theNewVisit();
    expect(visit).toMatchObject({ state: 'submitted', patient_id: lucia.id });
    // The visit carries the two ids by which the typed answers are found in the vault.
    expect(world.vault.read(visit.vault_id, visit.health_doc_id)).toMatchObject({
      reason: { response: REASON },
      insurance: { trading_partner_name: 'Seaboard Mutual', policy_number: 'SM12345' },
    });
  },
);
