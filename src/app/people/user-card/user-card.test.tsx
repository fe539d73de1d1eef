/*
 * Checks that the card of one person follows their part in the current visit and not only their
 * own role.
 */
import { expect, it } from 'vitest';
import { showWithService } from '../for-tests';
import { UserCard } from './user-card';

it('tells of a colleague as of any patient where they are the patient', async () => {
  const asPatient = { role: 'patient', practice_id: 9 };
  // A physician who also has a patient role, and data for both kinds of card.
  const colleague = {
    ...{ id: 2, email: 'c@x.test', full_name: 'Dana Reed', dob: '1980-03-09', specialty: 'Cardiology' },
    ...{ role: 'physician', roles: [asPatient], primary_practice_id: 9 },
  };
  const { show, write, close } = await showWithService({ rarezeAPI: { searchPatients: async () => null } });
  await write({
    users: [
      { id: 1, email: 'p@x.test', role: 'physician' },
      { id: 3, email: 'e@x.test', role: 'patient' },
      colleague,
    ],
    visits: [
      { id: 10, patient_id: 2, preferred_physician_id: 1 },
      { id: 11, patient_id: 3, preferred_physician_id: 2 },
    ],
    session: { currentUserID: 1, masterUserID: 1, visit: { visitID: 10 } },
  });
  await show(<UserCard user={colleague} />);
  expect(document.body.textContent).toContain('DOB: 03/09/1980');
  // In visit 11 the same person is the physician. The exact text proves that the date of birth has
  // gone.
  await write({ session: { currentUserID: 3, masterUserID: 3, visit: { visitID: 11 } } });
  expect(document.body.textContent).toBe('Dana ReedCardiology');
  close();
});
