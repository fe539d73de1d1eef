/*
 * Builds the test cases for a practice and its schedule, together with the addresses, channels,
 * reports and pharmacies around it. Cases that change or delete a block, address or channel create
 * it first through a helper and pass its id or whole record on, so no case depends on another
 * having run. Answers are compared as subsets, but arrays must match in length: `[some, some,
 * some]` asks for exactly three entries and the `[]` of getSystemAlerts for none. Where the length
 * may vary, `expect.arrayContaining` is used instead. Reports and imports are asked for by id 99
 * and expected to be missing.
 */
import { expect } from 'vitest';
import type { RarezeAPIEngine } from '@/api';
import { address, type Calls, done, known, member, some } from './setup';

/**
 * Makes an available block of one hour in UTC: `block(10)` runs from 10:00 to 11:00 and
 * `block(12)` from 12:00 to 13:00, so the update case moves a block to a time that does not
 * overlap the old one. The hour is not padded, so 9 would give `T9:00:00`, which is not a valid
 * ISO time. Hours from 10 to 22 keep both ends at two digits and on the same day. The block
 * carries no id; the update case adds it.
 */
const block = (hour: number) => ({
  begin_datetime: `2040-01-07T${hour}:00:00+00:00`,
  end_datetime: `2040-01-07T${hour + 1}:00:00+00:00`,
  available: true,
});

/**
 * Adds the 10:00 block for the provider and returns its id, which the update and delete cases need
 * to name the block. Those cases repeat the same `member()` ids and `useCalendarBlocks: true`, so
 * that they address the block in the way it was added. Keep the flag alike in all three places.
 */
const newBlock = async (api: RarezeAPIEngine) => {
  // `member()` is called here and not at the top of the module, because it reads the practice and
  // provider ids at that moment and they are 0 until the demonstration has been read.
  const props = { ...member(), block: block(10), useCalendarBlocks: true };
  // The addScheduledBlock case compares this id with `some`, which refuses null and undefined, so
  // an answer without an id fails there. The exclamation marks do no check of their own.
  return (await api.addScheduledBlock(props))!.schedule_block_id!;
};

/**
 * Stores the shared address for the patient and returns the saved record, including the id that
 * getAddress asks for. The engine must be signed in as the patient, whose id is sent. The
 * updateAddress case sends the whole record back with `line1` written after the spread, so '10 Elm
 * St' replaces '9 Elm St'; in the other order the old line would win.
 */
const newAddress = async (api: RarezeAPIEngine) =>
  (await api.updateUserAddress({ userID: known.patient, address }))!.address;

/**
 * Creates an SMS channel for whoever is signed in and returns the whole record. It starts with
 * `is_active: true` so that the update case, which sends the record back with false, shows a real
 * change. The delete case needs only the id. The `target` given here is repeated in the
 * expectation of the createChannel case.
 */
const newChannel = async (api: RarezeAPIEngine) =>
  (await api.createChannel({ default: false, is_active: true, kind: 'sms', target: '2075550199' }))!;

/** Practices, schedules, visit types and the services around them. */
export const practiceCalls = () =>
  ({
    getPractice: [
      'nobody',
      (api) => api.getPractice({ practiceHandle: 'harbor' }),
      { practice: { id: known.practice }, data: { custom_verbiages: some, visit_segments: some } },
    ],
    getPracticesBulk: [
      'provider',
      (api) => api.getPracticesBulk({ practiceIDs: [known.practice] }),
      { data: { practices: [{ id: known.practice }], custom_verbiages: some } },
    ],
    updateAddress: [
      'patient',
      (api) => newAddress(api).then((one) => api.updateAddress({ address: { ...one, line1: '10 Elm St' } })),
      { line1: '10 Elm St' },
    ],
    getAddress: [
      'patient',
      (api) => newAddress(api).then(({ id }) => api.getAddress({ addressID: id })),
      { address },
    ],
    updatePractice: [
      'owner',
      (api) => api.updatePractice({ practiceID: known.practice, practice: { name: 'Harbor' } }),
      { practice: { name: 'Harbor' }, address: some },
    ],
    getPracticeCustomVerbiages: [
      'nobody',
      (api) => api.getPracticeCustomVerbiages({ practiceID: known.practice }),
      { data: { custom_verbiages: [{ owner_id: known.practice }, some, some] } },
    ],
    getPracticeCustomVerbiagesBulkShow: [
      'patient',
      (api) => api.getPracticeCustomVerbiagesBulkShow({ practiceIDs: [known.practice] }),
      { data: { custom_verbiages: [{ owner_id: known.practice }, some, some] } },
    ],
    getPracticeCurrentHealthRecordForm: [
      'patient',
      (api) => api.getPracticeCurrentHealthRecordForm({ practiceID: known.practice }),
      { data: { health_record_forms: [{ practice_id: known.practice }] } },
    ],
    getPracticeCurrentManualInsuranceForm: [
      'patient',
      (api) => api.getPracticeCurrentManualInsuranceForm({ practiceID: known.practice }),
      { data: { manual_insurance_forms: [{ practice_id: known.practice }] } },
    ],
    getPracticeCurrentSupportedInsuranceForm: [
      'patient',
      (api) => api.getPracticeCurrentSupportedInsuranceForm({ practiceID: known.practice }),
      { data: { supported_insurance_forms: [{ practice_id: known.practice }] } },
    ],
    toggleProviderAvailability: [
      'provider',
      (api) => api.toggleProviderAvailability({ ...member(), available: false }),
      done,
    ],
    getProviderSchedule: [
      'patient',
      (api) =>
        api.getProviderSchedule({
          ...member(),
          date: new Date().toISOString(),
          duration: 15,
          visitTypeID: known.visitType,
          offset: '+0000',
        }),
      expect.arrayContaining([expect.any(String)]),
    ],
    loadScheduledBlocks: ['provider', (api) => api.loadScheduledBlocks(member()), { schedule_blocks: some }],
    addScheduledBlock: ['provider', (api) => newBlock(api), some],
    updateScheduledBlock: [
      'provider',
      (api) =>
        newBlock(api).then((id) =>
          api.updateScheduledBlock({ ...member(), block: { ...block(12), id }, useCalendarBlocks: true }),
        ),
      done,
    ],
    deleteScheduledBlock: [
      'provider',
      (api) =>
        newBlock(api).then((id) =>
          api.deleteScheduledBlock({ ...member(), blockID: id, useCalendarBlocks: true }),
        ),
      done,
    ],
    searchMembers: [
      'provider',
      (api) => api.searchMembers({ practiceID: known.practice, limit: 5, searchTerm: 'osei' }),
      { users: [{ id: known.provider }] },
    ],
    getVisitType: [
      'patient',
      (api) => api.getVisitType({ visitTypeID: known.visitType }),
      { visit_type: { id: known.visitType }, data: { custom_verbiages: [some] } },
    ],
    getVisitTypes: [
      'patient',
      (api) => api.getVisitTypes({ practiceID: known.practice }),
      { data: { visit_types: [some, some, some] }, meta: { total_visit_types: 3 } },
    ],
    getVisitTypesBulk: [
      'patient',
      (api) => api.getVisitTypesBulk({ visitTypeIDs: [known.visitType] }),
      { data: { visit_types: [{ id: known.visitType }] } },
    ],
    getVisitTypeMemberships: [
      'patient',
      (api) => api.getVisitTypeMemberships({ visitTypeID: known.visitType }),
      {
        data: {
          visit_type_memberships: [some, some, some],
          users: [{ id: known.provider }, { id: known.provider2 }, some],
        },
      },
    ],
    getVisitTypeCustomVerbiagesBulkShow: [
      'patient',
      (api) => api.getVisitTypeCustomVerbiagesBulkShow({ visitTypeIDs: [known.visitType] }),
      { data: { custom_verbiages: [{ owner_id: known.visitType }] } },
    ],
    getSystemAlerts: ['nobody', (api) => api.getSystemAlerts(), []],
    updatePreference: [
      'patient',
      (api) => api.updatePreference({ ownerType: 'User', ownerID: known.patient, name: 'sms', value: true }),
      { name: 'sms', value: true },
    ],
    getReports: ['owner', (api) => api.getReports({ practiceID: known.practice }), { reports: some }],
    getReport: ['owner', (api) => api.getReport({ reportID: 99 }), new Error('This report was not found.')],
    runReport: [
      'owner',
      (api) =>
        api.runReport({
          reportID: 99,
          practiceID: known.practice,
          start: '2030-01-01',
          finish: '2030-01-02',
        }),
      new Error('This report was not found.'),
    ],
    getBulkUserImport: [
      'owner',
      (api) => api.getBulkUserImport({ bulkUserImportID: 99 }),
      new Error('This import was not found.'),
    ],
    bulkUserImportExecute: [
      'owner',
      (api) => api.bulkUserImportExecute({ bulkUserImportID: 99 }),
      new Error('This import was not found.'),
    ],
    createChannel: ['patient', (api) => newChannel(api), { target: '2075550199' }],
    updateChannel: [
      'patient',
      (api) =>
        newChannel(api).then((channel) => api.updateChannel({ data: { ...channel, is_active: false } })),
      { is_active: false },
    ],
    deleteChannel: [
      'patient',
      (api) => newChannel(api).then((channel) => api.deleteChannel({ channelID: channel.id })),
      done,
    ],
    eligibilityLookup: [
      'patient',
      (api) =>
        api.eligibilityLookup({
          insurance: { policy_number: 'A1' },
          userID: known.patient,
          practiceID: known.practice,
        }),
      { validated: true },
    ],
    verificationOptOut: [
      'patient',
      (api) => api.verificationOptOut({ userID: known.patient, practiceID: known.practice }),
      done,
    ],
    verificationClear: [
      'patient',
      (api) => api.verificationClear({ userID: known.patient, practiceID: known.practice }),
      done,
    ],
    getTradingPartners: [
      'patient',
      (api) => api.getTradingPartners({ practiceID: known.practice }),
      expect.arrayContaining([expect.objectContaining({ label: some })]),
    ],
    getFunFacts: [
      'patient',
      (api) => api.getFunFacts(),
      expect.arrayContaining([{ locale: 'en', fact: some }]),
    ],
    createReferral: [
      'provider',
      (api) => api.createReferral({ referral: { to: 'Dr. Hill' } }),
      { referral: { to: 'Dr. Hill' } },
    ],
    sendTriggerData: [
      'provider',
      (api) =>
        api.sendTriggerData({
          method: 'POST',
          url: `https://localhost:${known.port}/api/v3/projects/1/notices`,
          data: {},
        }),
      done,
    ],
    trackPHIAccess: [
      'provider',
      (api) =>
        api.trackPHIAccess({ entity_type: 'visit', entity_id: known.waiting, practice_id: known.practice }),
      done,
    ],
    setFavoritePharmacy: [
      'patient',
      (api) =>
        api
          .getPharmacyByID({ pharmacyID: 801 })
          .then((answer) =>
            api.setFavoritePharmacy({ userID: known.patient, pharmacy: answer!.pharmacies[0]! }),
          ),
      { id: 801, name: some },
    ],
    searchPharmacies: [
      'patient',
      (api) =>
        api.searchPharmacies({ coordinates: [43.66, -70.26], miles: 20, retail: true, mailOrder: false }),
      { pharmacies: expect.arrayContaining([expect.objectContaining({ name: some })]) },
    ],
    searchPharmaciesZip: [
      'patient',
      (api) => api.searchPharmaciesZip({ zip: '04101', miles: 10 }),
      { pharmacies: expect.arrayContaining([expect.objectContaining({ zip: some })]) },
    ],
    getPharmacyByID: [
      'patient',
      (api) => api.getPharmacyByID({ pharmacyID: 801 }),
      { pharmacies: [{ id: 801 }] },
    ],
  }) satisfies Calls;
