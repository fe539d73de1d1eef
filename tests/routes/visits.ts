/*
 * Builds a table of API calls about visits, from booking through prescriptions and chart codes to
 * billing. Each entry is keyed by the name of an API method and holds the user who calls, a
 * function that makes the call on the API it is given, and the outcome to expect: an object, a
 * list, a plain value or an Error. Many entries work on the same visits from `known`, so they must
 * agree on what state those visits are in. Entries that need a fresh request or a prescription
 * make one first with the helpers here. `satisfies` checks the table against `Calls` without
 * losing its exact keys.
 */
import { expect } from 'vitest';
import type { RarezeAPIEngine } from '@/api';
import { type Calls, done, known, member, some } from './setup';

/** No visit of the demonstration is on this day. */
const quietTime = new Date(Date.now() + 40 * 86_400_000);

/**
 * Carries no `visitID`; `scheduleVisit` adds the one to be booked. `date` and `time` are the same
 * Date object, so the day and the hour can't disagree, but a call that changed one in place would
 * change `quietTime` for the other entries as well. The quarter of an hour is the same length that
 * the two entries which move a visit pass as `estimatedDuration`.
 */
const appointment = () => ({
  provider: { id: known.provider },
  patient: { id: known.patient },
  date: quietTime,
  time: quietTime,
  duration_unit: 'Minutes',
  duration_quantity: 15,
  visitTypeID: known.visitType,
});

/**
 * The prescription entries spread these three ids into their arguments, so that what one call
 * saves is looked up under the same practice, patient and visit by the next. The patient is
 * `known.otherPatient`, not the `known.patient` of the booking entries, and has to go with
 * `known.waiting`. Change the ids here together, or creating and reading would no longer concern
 * the same chart.
 */
const chart = () => ({ practiceID: known.practice, patientID: known.otherPatient, visitID: known.waiting });

/**
 * Saves a prescription and answers its id, so that the entries which save, read, send or delete
 * one don't depend on the `createPrescription` entry having run before them. Each use adds another
 * prescription to the same visit. The deletion entry expects an empty `savedPrescription`
 * afterwards, which can hold only if no other saved one is on that visit at that moment.
 */
const newPrescription = async (api: RarezeAPIEngine) => {
  // The name matters beyond this call: the entries that read and send look for `drug_name:
  // 'Ibuprofen'` in the answer, so a new name here has to be carried over to them.
  const prescription = { medicationName: 'Ibuprofen', dispenseUnitID: 24, pharmacyID: 7001 };
  // `chart()` has no key named `prescription`, so the spread and the property beside it can't
  // overwrite each other.
  const answer = await api.createPrescription({ ...chart(), prescription });
  // The answer holds a list of ids, not just the new one, and the last is taken as the one just
  // made: from [11, 12] this gives 12. That relies on the service adding new ids at the end. The
  // exclamation marks vanish at run time: a missing answer or list throws here, while an empty
  // list gives undefined, which the next call would then receive as its id.
  return answer!.entered_dosespot_prescription_ids!.at(-1)!;
};

/** Patients change the provider, type and time of a visit only while they are still asking for it. */
const newRequest = async (api: RarezeAPIEngine) => {
  // 'unscheduled' is what sets this visit apart from the one in the `createVisit` entry, which is
  // 'submitted'. The entries for the preferred physician, the visit type and the scheduled time
  // each begin with such a request, made by the patient who then changes it. As every use makes a
  // new visit, those entries don't disturb each other or the visits in `known`. The request names
  // `known.provider`, so that a later change to `known.provider2` can be told from the value it
  // began with.
  const answer = await api.createVisit({
    provider: { id: known.provider },
    patient: { id: known.patient },
    practiceID: known.practice,
    visitTypeID: known.visitType,
    aasmState: 'unscheduled',
  });
  // Only the id is handed on, since the calls that follow take a `visitID` and look up the rest
  // themselves. An answer without a visit throws here, before the call under test is made.
  return answer!.visit!.id;
};

/** Visits from their request to their charge. */
export const visitCalls = () =>
  ({
    createVisit: [
      'patient',
      (api) =>
        api.createVisit({
          provider: { id: known.provider },
          patient: { id: known.patient },
          practiceID: known.practice,
          visitTypeID: known.visitType,
          aasmState: 'submitted',
        }),
      { visit: { state: 'submitted' }, data: { visits: [some], visit_types: [{ id: known.visitType }] } },
    ],
    updateVisit: [
      'provider',
      (api) => api.updateVisit({ visitID: known.waiting, patch: { patient_status: 'arrived' } }),
      done,
    ],
    scheduleVisit: [
      'patient',
      (api) => api.scheduleVisit({ ...appointment(), visitID: known.scheduled }),
      { visit: { id: known.scheduled, scheduled_at: some } },
    ],
    transferVisit: ['patient', (api) => api.transferVisit({ visitID: known.scheduled }), { dependent: some }],
    createVisitTermsAgreement: [
      'patient',
      (api) => api.createVisitTermsAgreement({ visitID: known.scheduled, terms: 'Yes.' }),
      done,
    ],
    getVisit: [
      'patient',
      (api) => api.getVisit({ visitID: known.scheduled }),
      { visit: { id: known.scheduled }, data: { visit_types: [some], users: some } },
    ],
    getVisits: [
      'patient',
      (api) => api.getVisits({ filters: { status: 'scheduled' } }),
      { data: { visits: [{ id: known.scheduled }] } },
    ],
    searchVisits: [
      'provider',
      (api) => api.searchVisits({ fields: ['id'] }),
      { meta: { segment_visit_counts: some, total: some } },
    ],
    updateVisitPreferredPhysician: [
      'patient',
      async (api) =>
        api.updateVisitPreferredPhysician({ visitID: await newRequest(api), providerID: known.provider2 }),
      { visit: { preferred_physician_id: known.provider2 } },
    ],
    updateVisitVisitType: [
      'patient',
      async (api) =>
        api.updateVisitVisitType({ visitID: await newRequest(api), visitTypeID: known.visitType }),
      { visit: { visit_type_id: known.visitType } },
    ],
    updateVisitPatient: [
      'patient',
      (api) => api.updateVisitPatient({ visitID: known.scheduled, patientID: known.child }),
      { visit: { patient_id: known.child } },
    ],
    updateVisitState: [
      'provider',
      (api) => api.updateVisitState({ visitID: known.waiting, state: 'Initiate' }),
      'pending',
    ],
    cancelVisit: [
      'patient',
      (api) => api.cancelVisit({ visitID: known.completed }),
      new Error('This visit has already ended.'),
    ],
    startVisit: ['provider', (api) => api.startVisit({ visitID: known.waiting }), done],
    updatePreferedPhysician: [
      'provider',
      (api) => api.updatePreferedPhysician({ visitID: known.waiting, providerID: known.provider2 }),
      done,
    ],
    updateVisitScheduledAt: [
      'patient',
      async (api) =>
        api.updateVisitScheduledAt({
          visitID: await newRequest(api),
          time: quietTime,
          estimatedDuration: 15,
        }),
      done,
    ],
    updateVisitScheduledDate: [
      'patient',
      (api) =>
        api.updateVisitScheduledDate({ visitID: known.scheduled, time: quietTime, estimatedDuration: 15 }),
      done,
    ],
    confirmScheduleVisit: ['patient', (api) => api.confirmScheduleVisit({ visitID: known.scheduled }), done],
    getScheduledVisitsForPatients: [
      'patient',
      (api) => api.getScheduledVisitsForPatients(),
      { data: { visits: [{ id: known.scheduled, state: 'scheduled' }], visit_types: [some] } },
    ],
    getScheduledVisits: [
      'provider',
      (api) =>
        api.getScheduledVisits({ page: -1, filters: { physician_id: known.provider, status: 'scheduled' } }),
      {
        visits: expect.arrayContaining([expect.objectContaining({ id: known.scheduled })]),
        visit_types: some,
      },
    ],
    getVisitSessionInfo: [
      'provider2',
      (api) => api.getVisitSessionInfo({ visitID: known.active }),
      { session: some, token: some, api_key: some },
    ],
    updateVisitConnectionIdByToken: [
      'provider2',
      (api) => api.updateVisitConnectionIdByToken({ visitID: known.active, token: 'a', connectionId: 1 }),
      done,
    ],
    signVisit: ['provider', (api) => api.signVisit({ visitID: known.completed }), { signed_at: some }],
    cosignVisit: ['provider', (api) => api.cosignVisit({ visitID: known.completed }), { cosigned_at: some }],
    updateRequiresCosign: [
      'provider',
      (api) => api.updateRequiresCosign({ visitID: known.completed, requires_cosign: true }),
      { requires_cosign: true },
    ],
    getChartQuestionTemplate: [
      'provider',
      (api) => api.getChartQuestionTemplate({ templateID: 99 }),
      new Error('This template was not found.'),
    ],
    downloadVisitSummaryPDF: [
      'patient',
      (api) =>
        api.downloadVisitSummaryPDF({
          visit: { id: known.completed, obfuscated_id: 'K3X9' },
          isPatient: true,
        }),
      {
        visitID: known.completed,
        document: { fileName: 'visit-summary-K3X9.pdf', contentType: 'application/pdf' },
      },
    ],
    downloadVisitDetailsPDF: [
      'provider',
      (api) => api.downloadVisitDetailsPDF({ visitID: known.completed }),
      true,
    ],
    saveVisitSurvey: [
      'patient',
      (api) => api.saveVisitSurvey({ visitID: known.completed, visitSurveyID: 6, data: [] }),
      done,
    ],
    visitFeedback: [
      'patient',
      (api) => api.visitFeedback({ visitID: known.completed, audio: true, message: 'Too quiet.' }),
      done,
    ],
    chartCodeSearch: [
      'provider',
      (api) => api.chartCodeSearch({ kind: 'icd', practiceID: known.practice, query: 'otitis' }),
      { data: [{ code: 'H66.90' }], meta: { total: 1 } },
    ],
    chartCodesFavorites: [
      'provider',
      (api) => api.chartCodesFavorites({ kind: 'icd', practiceID: known.practice }),
      { data: [], meta: { total: 0 } },
    ],
    chartCodesAddFavorites: [
      'provider',
      (api) => api.chartCodesAddFavorites({ kind: 'icd', code: 'J06.9', practiceID: known.practice }),
      { data: [{ code: 'J06.9' }] },
    ],
    chartCodesRemoveFavorites: [
      'provider',
      (api) => api.chartCodesRemoveFavorites({ kind: 'icd', code: 'J06.9', practiceID: known.practice }),
      { data: [] },
    ],
    createPrescription: ['provider', (api) => newPrescription(api), some],
    savePrescription: [
      'provider',
      (api) =>
        newPrescription(api).then((id) =>
          api.savePrescription({ ...chart(), prescription: { id, medicationName: 'Ibuprofen' } }),
        ),
      done,
    ],
    getPrescriptionsByVisitID: [
      'provider',
      (api) => newPrescription(api).then(() => api.getPrescriptionsByVisitID(chart())),
      { visit: { prescription: { savedPrescription: [{ drug_name: 'Ibuprofen' }] } } },
    ],
    sendPrescription: [
      'provider',
      (api) => newPrescription(api).then((id) => api.sendPrescription({ ...chart(), prescriptionIDs: [id] })),
      { visit: { prescription: { submittedPrescription: [{ drug_name: 'Ibuprofen' }] } } },
    ],
    deletePrescription: [
      'provider',
      (api) => newPrescription(api).then((id) => api.deletePrescription({ ...chart(), prescriptionID: id })),
      { visit: { prescription: { savedPrescription: [] } } },
    ],
    visitOrderPrescriptions: [
      'provider',
      (api) => api.visitOrderPrescriptions({ visitID: known.waiting, prescriptions: [1] }),
      { prescriptions: [] },
    ],
    doseSpotSearchMedications: [
      'provider',
      (api) => api.doseSpotSearchMedications({ term: 'ibu', visitID: known.waiting }),
      ['Ibuprofen (oral - tablet)'],
    ],
    doseSpotGetMedicationStrength: [
      'provider',
      (api) =>
        api.doseSpotGetMedicationStrength({
          medication: 'Ibuprofen (oral - tablet)',
          visitID: known.waiting,
        }),
      ['400 mg', '600 mg'],
    ],
    doseSpotSelectMedication: [
      'provider',
      (api) =>
        api.doseSpotSelectMedication({
          medication: 'Ibuprofen (oral - tablet)',
          strength: '400 mg',
          visitID: known.waiting,
        }),
      { schedule: '0' },
    ],
    doseSpotFavoritesQuickSearch: [
      'provider',
      (api) => api.doseSpotFavoritesQuickSearch(),
      [{ is_dme: false }, { is_dme: true }],
    ],
    doseSpotSaveMedicationToFavorites: [
      'provider',
      (api) => api.doseSpotSaveMedicationToFavorites({ prescription: { medicationName: 'Ibuprofen' } }),
      done,
    ],
    getVisitPrice: [
      'patient',
      (api) => api.getVisitPrice({ ...member(), visitTypeID: known.visitType }),
      { success: true, total: some },
    ],
    chargeVisit: [
      'provider',
      (api) => api.chargeVisit({ visitID: known.completed, amount: 25, forcePrice: true }),
      new Error('There is no card on file.'),
    ],
    billPatient: [
      'provider',
      (api) => api.billPatient({ visitID: known.completed, amount: 25 }),
      { visit: { id: known.completed } },
    ],
    updateReasonForNoCharge: [
      'provider',
      (api) => api.updateReasonForNoCharge({ visitID: known.completed, reason: 'A friend' }),
      done,
    ],
  }) satisfies Calls;
