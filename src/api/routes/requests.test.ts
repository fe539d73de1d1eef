/*
 * Pins down what the routes send, one row of a table for each case. A row calls a method of the
 * client against the fake service, and the test compares the first recorded request with the
 * expected method, address and body. The answer plays no part there, so rows need no prepared
 * answers. A second table holds calls that have to fail before anything is sent.
 */
import moment from 'moment';
import { expect, test } from 'vitest';
import { standIn } from '@/utils/for-tests';
import type { RarezeAPIEngine } from '..';
import { fake } from './fake-service';

/**
 * `parseZone` keeps the written offset, so the rows can expect '14:05 -05:00' on a machine in any
 * time zone. Plain `moment()` would turn the time into local time, and the rows would then pass
 * only where the offset happens to be -05:00.
 */
const time = moment.parseZone('2030-01-07T14:05:00-05:00');
/**
 * The least that the rows about new visits have in common. They spread it and add or replace
 * fields, as the row with an appointment does with `provider`.
 */
const newVisit = { provider: { id: 5 }, patient: { id: 7 }, practiceID: 1, aasmState: 'submitted' };
/**
 * Despite its name this holds no order, just the three ids that lead to a visit's prescriptions;
 * the order itself is added in the rows.
 */
const prescription = { practiceID: 1, patientID: 7, visitID: 9 };
/**
 * The ids of a practice and a provider, spread into the rows on schedules, prices and new
 * patients.
 */
const provider = { practiceID: 1, providerID: 5 };

/**
 * `request` is the method and the address with its query, as one text. A row without `body`
 * expects that none is sent. A plain object has to match the body in full, except that `toEqual`
 * overlooks keys that are undefined; `expect.objectContaining` is for rows where only some fields
 * matter. The query is compared as text, so its order counts too: a limit of 20 with a filter
 * `limit: 3` and a status has to give `limit=3&status=completed`, followed by the wanted fields.
 */
const cases: [
  title: string,
  call: (api: RarezeAPIEngine) => Promise<unknown>,
  request: string,
  body?: unknown,
][] = [
  [
    'A handle out of a link stays one step of the path',
    (api) => api.getPractice({ practiceHandle: '../users/7?a=1' }),
    'GET /api/v3/practices/search/..%2Fusers%2F7%3Fa%3D1',
  ],
  [
    'A visit without an appointment says nothing of times',
    (api) => api.createVisit({ ...newVisit, estimatedDuration: 15, athenaAppointmentID: 3 }),
    'POST /api/v2/visits.json',
    {
      practice_id: 1,
      preferred_physician_id: 5,
      prefers_first_available: false,
      patient_id: 7,
      aasm_state: 'submitted',
    },
  ],
  [
    'An appointment is told in its own time zone',
    (api) =>
      api.createVisit({
        ...newVisit,
        provider: { id: 5, integration_schedulability: {} },
        time,
        estimatedDuration: 15,
        athenaAppointmentID: 3,
        healthDocument: { document_id: 'd1' },
      }),
    'POST /api/v2/visits.json',
    expect.objectContaining({
      time: '14:05 -05:00',
      date: '2030-01-07',
      estimated_duration_in_minutes: 15,
      athena_appointment_to_schedule: 3,
      health_doc: { document_id: 'd1' },
    }),
  ],
  [
    'An appointment is moved without a health record',
    (api) =>
      api.scheduleVisit({
        visitID: 42,
        provider: { id: 5 },
        patient: { id: 7 },
        date: time,
        time,
        duration_unit: 'Minutes',
        duration_quantity: 15,
        visitTypeID: 2,
      }),
    'PUT /api/v2/scheduling/appointments/42',
    expect.objectContaining({ health_record: {}, provider_id: 5, time: '14:05 -05:00' }),
  ],
  [
    'Filters replace the waiting visits',
    (api) => api.getVisits({ limit: 20, filters: { status: 'completed', limit: 3 }, fields: ['id'] }),
    'GET /api/v3/visits?limit=3&status=completed&fields[visit][]=id',
  ],
  [
    'All scheduled visits are page -1',
    (api) => api.getScheduledVisits({ page: -1, filters: { physician_id: 5 } }),
    'GET /api/v2/scheduling/visits?offset=0&limit=9999&physician_id=5',
  ],
  [
    'A transition goes in small letters',
    (api) => api.updateVisitState({ visitID: 9, state: 'Cancel' }),
    'PUT /api/v2/visits/9/transition/cancel',
  ],
  [
    'A forced charge',
    (api) => api.chargeVisit({ visitID: 9, amount: 25, forcePrice: true }),
    'POST /api/v2/visits/9/charge',
    { visit: { amount: 25, force_price: true } },
  ],
  [
    'A charge without an amount',
    (api) => api.chargeVisit({ visitID: 9 }),
    'POST /api/v2/visits/9/charge',
    { visit: { base_price: 0 } },
  ],
  [
    'A price without insurance',
    (api) => api.getVisitPrice(provider),
    'POST /api/v2/visit_price_calculations',
    { provider_id: 5, practice_id: 1, insurance: {} },
  ],
  [
    'A prescription takes units and yes-or-no as texts',
    (api) =>
      api.createPrescription({
        ...prescription,
        prescription: { medicationName: 'Ibuprofen', dispenseUnitID: 7, substitutionAllowed: true },
      }),
    'POST /api/v2/practices/1/patients/7/visits/9/prescriptions',
    {
      prescriptions: [
        {
          medication: {
            dispense_unit_id: '7',
            instructions: '',
            lexi_drug_syn_id: null,
            lexi_gen_product_id: null,
            lexi_synonym_type_id: null,
            no_substitutions: 'false',
            pharmacy_notes: '',
            display_name: 'Ibuprofen',
            not_controlled: true,
          },
        },
      ],
    },
  ],
  [
    'A changed prescription carries no former amount beside the new one',
    (api) =>
      api.savePrescription({
        ...prescription,
        prescription: {
          ...{ id: 3, rx_cui: 5, drug_name: 'Ibuprofen', quantity: 10.5, days_supply: 7 },
          ...{ medicationName: 'Cetirizine', dispense: '20', duration: '10' },
        },
      }),
    'POST /api/v2/practices/1/patients/7/visits/9/prescriptions/save_prescription',
    {
      prescription: expect.objectContaining({
        ...{ id: 3, rx_cui: 5, name: 'Cetirizine', drug_name: 'Cetirizine' },
        ...{ dispense: '20', quantity: '20', duration: '10', days_supply: '10' },
      }),
    },
  ],
  [
    'A calendar block',
    (api) =>
      api.addScheduledBlock({
        ...provider,
        useCalendarBlocks: true,
        block: { date: '2030-01-07', begin_time: '09:00:00', begin_datetime: 'b', repeat: true },
      }),
    'POST /api/v3/practices/1/calendar_blocks',
    {
      calendar_block: {
        begin_datetime: 'b',
        repeat: true,
        repeat_duration: 'weekly',
        user_id: 5,
        full_day: false,
        separation_count: 0,
      },
    },
  ],
  [
    'The rest of a repeated block wins over one of its days',
    (api) =>
      api.deleteScheduledBlock({
        ...provider,
        blockID: 3,
        onlySingleBlock: true,
        isRepeatingBlock: true,
        date: '2030-01-07',
      }),
    'DELETE /api/v2/practices/1/members/5/schedule_blocks/3?date_to_remove_from=2030-01-07',
  ],
  [
    'Open times are asked for 30 days',
    (api) =>
      api.getProviderSchedule({
        ...provider,
        date: 'd',
        days: 0,
        duration: 15,
        visitTypeID: 2,
        offset: '-0500',
      }),
    'GET /api/v2/practices/1/members/5/appointment_times?begin_date=d&number_of_days=30&visit_duration=15&visit_type_id=2&offset=-0500',
  ],
  [
    'Memberships by name, whatever pairs there are',
    (api) =>
      api.getVisitTypeMemberships({
        visitType: { id: 2 },
        visitTypeID: 3,
        search: 'osei',
        visitTypeAndProviderComboIDs: [],
        skipLoadingUserIDs: [null],
      }),
    'PUT /api/v3/visit_type_memberships/search_by_provider_name',
    { search: 'osei', visit_type_id: 2 },
  ],
  [
    'A preference by its parts',
    (api) => api.updatePreference({ ownerType: 'User', ownerID: 7, name: 'sms', value: true }),
    'PUT /api/v2/preferences/User:7:sms',
    { preference: { id: 'User:7:sms', value: true } },
  ],
  [
    'A patient who skips the pharmacy',
    (api) => api.setFavoritePharmacy({ userID: 7, dependentID: 8, pharmacy: { skip: true } }),
    'POST /api/v2/current_user/7/dependents/8/favorite_pharmacy',
    { skip: true, favorite_pharmacy: { skip: true } },
  ],
  [
    'A view that comes without the default mark loses it',
    (api) => api.updatePersonalFilterView({ personalFilterViewID: 3, name: 'Mine' }),
    'PUT /api/v3/personal_filter_views/3',
    { name: 'Mine', default: false },
  ],
  [
    'A birthday typed in a form',
    (api) =>
      api.addPatient({ ...provider, patient: { first_name: 'Noah', dob: '04/09/2016' }, isDependent: true }),
    'POST /api/v2/practices/1/new_patient',
    {
      first_name: 'Noah',
      dob: '2016-04-09',
      practice_id: 1,
      provider_id: 5,
      skip_welcome_email: false,
      is_dependent: true,
    },
  ],
  [
    'Favourite codes are removed by a body',
    (api) => api.chartCodesRemoveFavorites({ kind: 'icd', code: 'J06.9', practiceID: 1 }),
    'DELETE /api/v3/chart_codes/favorites',
    { kind: 'icd', code: 'J06.9', practice_id: 1 },
  ],
  [
    'A refused camera fails the lobby test',
    (api) => api.lobbyPretestOutcome({ visitId: 9, previsitArrivalId: 4, isSuccessful: false }),
    'POST /api/v3/visits/9/pretest/4/outcome',
    { success: false },
  ],
];

// The title is the first item of a row, so `%s` names the test after it. In the short rows `body`
// arrives as undefined.
test.each(cases)('%s', async (_title, call, request, body) => {
  // The fake answer may not suit the route, which then rejects although its request was right. The
  // rejection is dropped, and waiting for it makes sure that the request has been recorded.
  await call(fake.client).catch(() => undefined);
  // Looks at the first request only, since a route may send more after it. It relies on `sent`
  // being empty when a test starts.
  expect(fake.sent[0]).toMatchObject({ request });
  // For a row without a body this would also hold if nothing had been sent, as both sides would be
  // undefined. The check above is the one that notices a request that didn't happen.
  expect(fake.sent[0]?.body).toEqual(body);
});

/**
 * The title completes "Sends nothing for", and `message` is a part of the expected error; in
 * '"data"' the inner quotes belong to the message, around the name of the absent field. The last
 * row needs a refusal because encoding doesn't change '..', which would still climb one step up in
 * the address. The handle '../users/7?a=1' in the table above contains slashes, which can be
 * encoded, and so it is sent.
 */
const missing: [title: string, call: (api: RarezeAPIEngine) => Promise<unknown>, message: string][] = [
  ['an error without its details', (api) => api.logVisitEvent({ visitID: 9, type: 'error' }), '"data"'],
  [
    'a password changed without the old one',
    (api) => api.updateUserPassword({ password: 'a', confirmPassword: 'a', userID: 7 }),
    '"currentPassword"',
  ],
  [
    'an agreement without its text',
    (api) =>
      api.createUserTermsAgreements({ userID: 7, agreements: standIn([{ practiceID: 1, name: 'a' }]) }),
    'terms',
  ],
  [
    'a download in the parent folder',
    (api) => api.getPharmacyByID({ pharmacyID: '..' }),
    "can't be part of a service address",
  ],
];

test.each(missing)('Sends nothing for %s', async (_title, call, message) => {
  // Expects a rejected promise. A method that threw at once would break the test here, before
  // `rejects` could look at the error.
  await expect(call(fake.client)).rejects.toThrow(message);
  // Checked after the rejection, to show that the call was refused before its request went out and
  // not by the service.
  expect(fake.sent).toEqual([]);
});
