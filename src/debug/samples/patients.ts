import { drawPortrait } from './portraits';

const portrait = drawPortrait('#E8B996', '#8A4B24', '#3F8F7B');

/** The parts of her name differ from her full name, which shows which of them a component reads. */
export const TEST_PATIENT = {
  id: 40000,
  test_user_data: true,
  has_avatar: true,
  first_name: 'First',
  last_name: 'Last',
  medium_url: portrait,
  thumb_url: portrait,
  small_url: portrait,
  tiny_url: portrait,
  full_name_with_prefix: 'Ms. Odile Varnham',
  full_name: 'Odile Varnham',
  specialty: 'Gardening',
  email: 'odile.varnham@example.test',
  phone_home: '2075550142',
  gender: 'Female',
  dob: '1984-06-12T12:00:00-04:00',
};

export const TEST_PATIENT_VALIDATED_INSURANCE = {
  ...TEST_PATIENT,
  insurance_validation_result: { validated: true },
  insurance_last_validated_at: '2024-03-05 09:30:00',
};

export const TEST_PATIENT_WITHOUT_AVATAR = {
  ...TEST_PATIENT,
  medium_url: null,
  thumb_url: null,
  tiny_url: null,
  small_url: null,
};

/** A guest by telephone, whom the role and the form of the address together mark as one. */
export const TEST_SIP_ATTENDEE = {
  ...TEST_PATIENT,
  role: 'attendee',
  email: 'visit_attendee_4k7m2p9q1x3z_8b5n0c6v2d@example.test',
};
