/*
 * Adds a children's practice with two visit types, a pediatrician, and a mother with three
 * children, then books a checkup for two of the children. People belong to this practice and the
 * first one unless told otherwise, which lets one family and one provider appear in both. It
 * builds on records made earlier: the first practice, its general visit type and the pharmacies.
 */
import { both } from '../core/language';
import { addPerson, type Person } from '../people';
import type { Practice, User } from '../records';
import { addVisit } from '../visits/create';
import type { World } from '../world';
import { addHours } from './hours';
import { PASSWORD, portrait } from './people';
import { addPractice, addVisitType, offer, type VisitTypes } from './practice';

const MINUTE = 60_000;

/** A practice with a look, prices and terms of its own, and those who belong to it and to the first one. */
export function addFamily(world: World, harbor: Practice, { general }: VisitTypes): void {
  const juniper = addPractice(
    world,
    { id: 15, handle: 'juniper', name: 'Juniper Children’s Clinic', has_single_sign_on: false },
    {
      logo: 'juniper',
      phone: '(555) 010-0177',
      address: {
        line1: '5 Juniper Way',
        line2: null,
        city: 'Falmouth',
        state: 'ME',
        zip: '04105',
        country_iso: 'US',
        latitude: 43.7295,
        longitude: -70.242,
      },
      texts: {
        custom_practice_terms: both(
          'A parent or guardian stays with the child for the whole visit.',
          'Uno de los padres o un tutor acompaña al niño durante toda la visita.',
        ),
        visit_confirmation: both(
          'I am the child’s parent or guardian, agree to a video visit and know that it does not replace emergency care.',
          'Soy padre, madre o tutor del niño, acepto una visita por video y sé que no sustituye la atención de emergencia.',
        ),
      },
    },
  );
  const sickChild = addVisitType(
    world,
    juniper,
    both('Sick child', 'Niño enfermo'),
    both('Fevers, coughs, ear aches and rashes', 'Fiebre, tos, dolor de oído y erupciones'),
    3000,
    both('What is wrong with your child?', '¿Qué le pasa a su hijo?'),
  );
  const growth = addVisitType(
    world,
    juniper,
    both('Growth checkup', 'Control del crecimiento'),
    both('Weight, height, sleep and school', 'Peso, estatura, sueño y escuela'),
    0,
    both('What would you like to talk about?', '¿De qué le gustaría hablar?'),
  );

  const practices = [harbor, juniper];
  // Members in more win over the defaults, so gender and birth date need to be given only where
  // they differ. The name becomes the email address, so it must be different for each person.
  const add = (
    first: string,
    last: string,
    name: string,
    more: Partial<Person>,
    belongsTo = practices,
  ): User =>
    addPerson(world, belongsTo, {
      first,
      last,
      email: `${name}@example.test`,
      gender: 'female',
      dob: '1988-06-23',
      ...more,
    });
  const ines = add('Ines', 'Falk', 'clinician', {
    role: 'physician',
    more: {
      specialty: both('Pediatrics', 'Pediatría'),
      ...portrait(11),
      phone_cell: '2075550177',
      is_available: true,
    },
  });
  addHours(world, ines);
  // The general visit type comes from the first practice and the other two from the new one; Ines
  // can offer them all because add puts her in both practices.
  offer(world, general, ines);
  offer(world, sickChild, ines);
  offer(world, growth, ines);

  const rosa = add('Rosa', 'Delgado', 'family', {
    more: { ...portrait(13), phone_cell: '2075550178', location_state_code: 'ME' },
  });
  // The address is stored first, since the user refers to it by the id it gets there.
  rosa.address_id = world.addresses.add({
    line1: '31 Orchard Lane',
    line2: null,
    city: 'Portland',
    state: 'ME',
    zip: '04103',
    country_iso: 'US',
    latitude: 43.7008,
    longitude: -70.2662,
  }).id;
  // Takes the second pharmacy in the table, or null if there are fewer than two, so the pharmacies
  // have to be added before the family.
  rosa.pharmacy_id = world.pharmacies.all()[1]?.id ?? null;
  rosa['card'] = { id: rosa.id, last4: '4242', kind: 'Visa' };
  rosa['preferred_card'] = rosa['card'];
  // Only the two adults get the shared password here; the children are tied to Rosa as their
  // guardian instead.
  for (const { id } of [rosa, ines]) world.accounts.get(id)!.password = PASSWORD;

  // The age is the one reached this year on 17 February; until that day the child is a year
  // younger. When belongsTo is left out, it is passed on as undefined and add falls back to both
  // practices.
  const child = (first: string, gender: string, age: number, belongsTo?: Practice[]) => {
    const dob = `${new Date().getFullYear() - age}-02-17`;
    const email = `family+${first.toLowerCase()}`;
    return add(first, 'Delgado', email, { gender, dob, guardian: rosa }, belongsTo);
  };
  const mateo = child('Mateo', 'male', 11);
  const lucia = child('Lucia', 'female', 8);
  // Belongs to the first practice alone.
  child('Bruno', 'male', 4, [harbor]);

  // One after the other, as a parent books them. Both can be joined a quarter of an hour before.
  const first = Math.ceil((Date.now() + 40 * MINUTE) / (15 * MINUTE)) * 15 * MINUTE;
  // The start is at least 40 minutes away and rounded up to a full quarter of an hour: at 10:07,
  // 10:47 becomes 11:00 for Mateo, and Lucia follows at 11:15, just when his 15 minutes are over.
  for (const [patient, begin] of [
    [mateo, first],
    [lucia, first + 15 * MINUTE],
  ] as const) {
    // The label repeats the question that the growth visit type was created with, so the two
    // should be changed together.
    addVisit(
      world,
      {
        patient,
        practiceID: juniper.id,
        visitTypeID: growth.id,
        providerID: ines.id,
        state: 'scheduled',
        scheduled_at: new Date(begin).toISOString(),
        estimated_duration_in_minutes: 15,
      },
      {
        reason: {
          name: 'reason',
          label: both('What would you like to talk about?', '¿De qué le gustaría hablar?'),
          response: both('Yearly checkup', 'Chequeo anual'),
        },
      },
    );
  }
}
