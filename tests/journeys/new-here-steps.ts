// The steps of a patient who is new to the practice, at a computer that is set to Spanish.
import type { Person } from '../person';
import { chooseInsurer } from './shared-steps';

export async function beginRegistration(person: Person): Promise<void> {
  await person.press(person.text('Crear cuenta de paciente'));
  await person.reads('Registro');
}

/**
 * The same password goes into both fields so that they agree. Nothing is awaited after the last
 * press, so the next step has to wait for its own page.
 */
export async function register(person: Person, email: string, password: string): Promise<void> {
  await person.fillIn({ email, password, confirmPassword: password });
  await person.tick('tos0');
  await person.press('register');
}

export async function tellAboutOneself(person: Person): Promise<void> {
  await person.reaches('PersonalInfoPage');
  await person.fillIn({
    firstName: 'Lucía',
    lastName: 'Peña',
    addressLine1: '3 Pier Road',
    city: 'Portland',
  });
  await person.choose('state', 'Maine');
  // Postcode, phone and date of birth are typed as bare digits, without separators.
  await person.fillIn({ zipCode: '04101', phoneCell: '2075550177', dob: '05121990' });
  // Options are picked by the label shown, hence the Spanish word; the state's name is the same in
  // both languages.
  await person.choose('gender', 'Femenino');
  await person.press(person.button('Siguiente'));
}

export async function finishEnrollment(person: Person): Promise<void> {
  await person.reaches('UserAvatarPage');
  await person.press('skip');
  await person.reaches('EnrollmentSuccessPage');
  await person.press(person.button('Siguiente'));
}

export async function enterInsurance(person: Person, company: string, policy: string): Promise<void> {
  await person.reaches('AddInsuranceQuestionPage');
  await person.press('yes');
  await person.reaches('InsurancePage');
  // The first three letters go along with the full name: 'Example Health' would give 'Exa'. A
  // shorter name is passed whole.
  await chooseInsurer(person, company.slice(0, 3), company);
  await person.type('policy_number', policy);
  await person.tick('acceptAgreement');
  await person.press('updateInsurance');
}

export async function choosePharmacy(person: Person, name: string): Promise<void> {
  await person.reaches('PharmacySearchPage');
  // The button is found by its Spanish label, so `name` must be written as the page shows it.
  // Selecting comes before saving.
  await person.press(person.button(`Seleccionar ${name}`));
  await person.press('savePharmacy');
}
