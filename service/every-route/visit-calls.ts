import { expect } from 'vitest';
import { PASSWORD } from '../demonstration';
import {
  appointmentAt,
  at,
  EMAIL,
  guest,
  id,
  invited,
  member,
  OK,
  patient,
  patientAPI,
  place,
  prescription,
  provider,
  type RouteCall,
  records,
  some,
  the,
} from './story';

/** From signing in over a visit, its call, chart and bill to the next appointment. */
export const visitCalls: RouteCall[] = [
  [
    'createSession',
    async () => {
      const answer = await patient.createSession({ email: 'patient@example.test', password: PASSWORD });
      the.me = answer!.current_user!;
      the.clinician = (await provider.createSession({
        email: 'provider@example.test',
        password: PASSWORD,
      }))!.current_user!;
      return answer;
    },
    { current_user: { full_name: 'Elena Marsh' }, meta: { scopes: [] } },
  ],
  ['getUser', () => patient.getUser({ userID: the.me.id, dependentID: the.me.id + 1 }), records('users')],
  ['keepAlive', () => patient.keepAlive({ userID: the.me.id }), OK],
  ['preflightAuth', () => patient.preflightAuth({}), OK],
  ['preflight', () => patient.preflight({ failureCount: 0, duration: 1, details: {} }), OK],

  ['getPractice', () => patient.getPractice({ practiceHandle: 'harbor' }), { practice: { id: 12 } }],
  ['getPracticesBulk', () => patient.getPracticesBulk({ practiceIDs: [12] }), records('practices')],
  [
    'getPracticeCustomVerbiages',
    () => patient.getPracticeCustomVerbiages({ practiceID: 12 }),
    records('custom_verbiages'),
  ],
  [
    'getPracticeCustomVerbiagesBulkShow',
    () => patient.getPracticeCustomVerbiagesBulkShow({ practiceIDs: [12] }),
    records('custom_verbiages'),
  ],
  [
    'getPracticeCurrentHealthRecordForm',
    () => patient.getPracticeCurrentHealthRecordForm({ practiceID: 12 }),
    records('health_record_forms'),
  ],
  [
    'getPracticeCurrentManualInsuranceForm',
    () => patient.getPracticeCurrentManualInsuranceForm({ practiceID: 12 }),
    records('manual_insurance_forms'),
  ],
  [
    'getPracticeCurrentSupportedInsuranceForm',
    () => patient.getPracticeCurrentSupportedInsuranceForm({ practiceID: 12 }),
    records('supported_insurance_forms'),
  ],
  [
    'updatePractice',
    () => provider.updatePractice({ practiceID: 12, practice: { name: 'Harbor Health' } }),
    { practice: { name: 'Harbor Health' } },
  ],

  [
    'getVisitTypes',
    () => patient.getVisitTypes({ practiceID: 12 }),
    { data: { visit_types: [some, some, some] } },
  ],
  [
    'getVisitType',
    () => patient.getVisitType({ visitTypeID: 41 }),
    { visit_type: { name: 'General visit' } },
  ],
  ['getVisitTypesBulk', () => patient.getVisitTypesBulk({ visitTypeIDs: [42] }), records('visit_types')],
  [
    'getVisitTypeCustomVerbiagesBulkShow',
    () => patient.getVisitTypeCustomVerbiagesBulkShow({ visitTypeIDs: [41] }),
    records('custom_verbiages'),
  ],
  [
    'getVisitTypeMemberships',
    () => patient.getVisitTypeMemberships({ visitTypeID: 41, search: 'osei' }),
    { data: { visit_type_memberships: [some], users: [{ full_name: 'Amara Osei' }] } },
  ],
  [
    'getVisitPrice',
    () => patient.getVisitPrice({ providerID: the.clinician.id, practiceID: 12, visitTypeID: 42 }),
    { success: true, total: '45.00' },
  ],

  [
    'createVisit',
    async () => {
      const { vault_vault_id: vaultID, vault_access_token: vaultAccessToken } = the.me;
      const document = { questions: {} };
      const stored = await patientAPI.vozezaAPI.addDocument({
        vaultID: vaultID!,
        vaultAccessToken,
        document,
      });
      the.document_id = String(stored!.document_id);
      const answer = await patient.createVisit({
        provider: the.clinician,
        patient: the.me,
        practiceID: 12,
        visitTypeID: 41,
        aasmState: 'unsubmitted',
        healthDocument: stored,
      });
      the.visit = answer!.visit!;
      return answer;
    },
    { visit: { state: 'unsubmitted' }, data: { visit_types: [some] } },
  ],
  [
    'createVisitTermsAgreement',
    () => patient.createVisitTermsAgreement({ visitID: id(), terms: 'I agree.' }),
    OK,
  ],
  [
    'updateVisitPreferredPhysician',
    () => patient.updateVisitPreferredPhysician({ visitID: id(), providerID: the.clinician.id }),
    { visits: [some] },
  ],
  [
    'updateVisitVisitType',
    () => patient.updateVisitVisitType({ visitID: id(), visitTypeID: 41 }),
    { visits: [some] },
  ],
  [
    'updateVisitPatient',
    () => patient.updateVisitPatient({ visitID: id(), patientID: the.me.id }),
    { visits: [some] },
  ],
  ['transferVisit', () => patient.transferVisit({ visitID: id() }), { dependent: some }],
  ['updateVisitState', () => patient.updateVisitState({ visitID: id(), state: 'SUBMIT' }), 'submitted'],
  ['updateVisit', () => patient.updateVisit({ visitID: id(), patch: { patient_status: 'ready' } }), OK],
  [
    'getVisits',
    () => provider.getVisits({ filters: { patient_id: the.me.id } }),
    { data: { visits: [{ patient_status: 'ready' }] } },
  ],
  ['searchVisits', () => provider.searchVisits({ fields: ['id'] }), { meta: { segment_visit_counts: some } }],
  ['updateVisitState', () => provider.updateVisitState({ visitID: id(), state: 'initiate' }), 'pending'],
  ['getVisit', () => provider.getVisit({ visitID: id() }), { visit: { state: 'pending' } }],
  ['startVisit', () => provider.startVisit({ visitID: id() }), OK],

  [
    'getVisitSessionInfo',
    () => provider.getVisitSessionInfo({ visitID: id() }),
    { session: some, token: some, api_key: some },
  ],
  ['updateVisitConnectionIdByToken', () => provider.updateVisitConnectionIdByToken({ visitID: id() }), OK],
  ['logVisitEvent', () => provider.logVisitEvent({ visitID: id(), type: 'error', data: {} }), OK],
  [
    'recordVisitNetworkQuality',
    () => provider.recordVisitNetworkQuality({ visitID: id(), userID: 1, qualityStats: {} }),
    OK,
  ],
  ['recordMediaStats', () => provider.recordMediaStats({ stats: [{}] }), OK],
  [
    'lobbyPretestCheck',
    () => patient.lobbyPretestCheck({ visitId: id(), client: 'chrome' }),
    { required: false, arrivalId: 1 },
  ],
  [
    'lobbyPretestOutcome',
    () => patient.lobbyPretestOutcome({ visitId: id(), previsitArrivalId: 1, isSuccessful: false }),
    OK,
  ],
  ['startSIPCall', () => provider.startSIPCall({ visitID: id() }), OK],
  ['createCall', () => provider.createCall({ practiceID: 12, allowGuestPolicy: 'ask' }), { token: some }],
  ['createRoom', () => provider.createRoom({ practiceID: 12 }), expect.stringContaining('/ui/video/call/')],

  [
    'createChatSession',
    async () => {
      const answer = await provider.createChatSession({ visitID: id() });
      the.chatSessionID = Number(answer!.chatSessionID);
      return answer;
    },
    { data: { chat_records: [some, some] } },
  ],
  [
    'sendChatMessage',
    () => patient.sendChatMessage({ chatSessionID: the.chatSessionID, message: 'Hello' }),
    records('chat_messages'),
  ],
  [
    'getChatSession',
    () => patient.getChatSession({ chatSessionID: the.chatSessionID }),
    records('chat_sessions'),
  ],
  ['updateChatLastReadAt', () => patient.updateChatLastReadAt({ chatSessionID: the.chatSessionID }), OK],

  [
    'getVisitShareableLink',
    async () => {
      const clientURL = 'https://localhost/r/harbor/invitations/JoinVisitPage';
      const answer = await provider.getVisitShareableLink({ visitID: id(), clientURL });
      the.token = new URL(answer!.data!.visit_link!).searchParams.get('token')!;
      return answer;
    },
    { data: { visit_link: expect.stringContaining('/r/harbor/invitations/JoinVisitPage?token=') } },
  ],
  [
    'authorizeVisitAttendeeUser',
    async () => {
      const answer = await guest.authorizeVisitAttendeeUser({ token: the.token, email: EMAIL });
      the.invitation = answer!.data as typeof the.invitation;
      return answer;
    },
    { data: { success: true, email: btoa(EMAIL) } },
  ],
  [
    'joinVisitAttendee',
    () => guest.joinVisitAttendee({ ...invited(), verifyUser: true }),
    'Please tell us your name.',
  ],
  [
    'joinVisitAttendee',
    async () => {
      const name = { firstName: 'Gus', lastName: 'Lind' };
      const answer = await guest.joinVisitAttendee({ ...invited(), ...name, requestPermisssion: true });
      the.guestID = answer!.user!.id;
      return answer;
    },
    { status: 'waiting_for_permission' },
  ],
  [
    'requestPermissionAttendee',
    () => guest.requestPermissionAttendee({ visit_id: id(), ...the.invitation }),
    OK,
  ],
  ['allowVisitAttendee', () => provider.allowVisitAttendee(place()), OK],
  [
    'getVisitAttendees',
    () => provider.getVisitAttendees({ visitID: id() }),
    { data: { visit_attendees: [{ status: 'allowed' }], users: [some, some, some] } },
  ],
  [
    'getVisitParticipants',
    () => provider.getVisitParticipants({ visitID: id() }),
    { data: { users: [some, some, some] } },
  ],
  [
    'getAttendeeInfo',
    () => provider.getAttendeeInfo({ visitID: id(), attendeeID: the.guestID }),
    { attendee: some },
  ],
  ['notifyAttendee', () => provider.notifyAttendee(place()), OK],
  ['denyAttendee', () => provider.denyAttendee(place()), OK],
  ['permitAttendee', () => provider.permitAttendee(place()), OK],
  ['removeVisitAttendee', () => provider.removeVisitAttendee({ visitID: id(), attendeeID: the.guestID }), OK],
  [
    'inviteVisitAttendee',
    () => provider.inviteVisitAttendee({ visitID: id(), kind: 'sms', target: '2075550100' }),
    OK,
  ],

  [
    'attachmentUpload',
    async () => {
      const answer = await patient.attachmentUpload({
        vaultAccessToken: the.me.vault_access_token!,
        vaultID: the.visit.vault_id!,
        userID: the.me.id,
        visitID: id(),
        attachment: { uri: 'data:image/png;base64,aGk=', type: 'image/png', fileName: 'rash.png' },
      });
      the.blobID = String(answer!.blob_id);
      return answer;
    },
    { filename: 'rash.png' },
  ],
  [
    'getVisit',
    () => provider.getVisit({ visitID: id() }),
    { visit: { attachments: [{ filename: 'rash.png' }] } },
  ],
  [
    'removeVisitAttachment',
    () => patient.removeVisitAttachment({ visitID: id(), attachmentID: the.blobID }),
    OK,
  ],

  [
    'doseSpotSearchMedications',
    () => provider.doseSpotSearchMedications({ term: 'amo', visitID: id() }),
    ['Amoxicillin'],
  ],
  [
    'doseSpotGetMedicationStrength',
    () => provider.doseSpotGetMedicationStrength({ medication: 'Albuterol', visitID: id() }),
    [some],
  ],
  [
    'doseSpotSelectMedication',
    () => provider.doseSpotSelectMedication({ medication: 'Albuterol', strength: '90 mcg', visitID: id() }),
    { schedule: '0' },
  ],
  [
    'doseSpotSaveMedicationToFavorites',
    () => provider.doseSpotSaveMedicationToFavorites({ prescription }),
    OK,
  ],
  [
    'doseSpotFavoritesQuickSearch',
    () => provider.doseSpotFavoritesQuickSearch({}),
    [expect.objectContaining({ name: 'Amoxicillin' })],
  ],
  [
    'createPrescription',
    async () => {
      const answer = await provider.createPrescription({ ...at(), prescription });
      the.prescriptionID = answer!.entered_dosespot_prescription_ids![0]!;
      return answer;
    },
    OK,
  ],
  ['savePrescription', () => provider.savePrescription({ ...at(), prescription }), OK],
  [
    'getPrescriptionsByVisitID',
    () => provider.getPrescriptionsByVisitID(at()),
    { visit: { prescription: { savedPrescription: [some, some] } } },
  ],
  [
    'sendPrescription',
    () => provider.sendPrescription({ ...at(), prescriptionIDs: [the.prescriptionID] }),
    { visit: { prescription: { submittedPrescription: [some] } } },
  ],
  [
    'deletePrescription',
    () => provider.deletePrescription({ ...at(), prescriptionID: the.prescriptionID }),
    { visit: { prescription: { submittedPrescription: [] } } },
  ],
  [
    'visitOrderPrescriptions',
    () => provider.visitOrderPrescriptions({ visitID: id(), prescriptions: [1] }),
    { prescriptions: [some] },
  ],

  ['updateVisitState', () => patient.updateVisitState({ visitID: id(), state: 'end' }), 'completed'],
  ['signVisit', () => provider.signVisit({ visitID: id() }), { signed_at: some }],
  ['cosignVisit', () => provider.cosignVisit({ visitID: id() }), { cosigned_at: some }],
  [
    'updateRequiresCosign',
    () => provider.updateRequiresCosign({ visitID: id(), requires_cosign: true }),
    { requires_cosign: true },
  ],
  ['saveVisitStats', () => provider.saveVisitStats({ visitID: id(), icdCodes: 1 }), OK],
  [
    'getChartQuestionTemplate',
    () => provider.getChartQuestionTemplate({ templateID: 1 }),
    { kind: 'robust' },
  ],
  [
    'downloadVisitSummaryPDF',
    () => patient.downloadVisitSummaryPDF({ visit: the.visit }),
    { document: { contentType: 'application/pdf' } },
  ],
  ['downloadVisitDetailsPDF', () => patient.downloadVisitDetailsPDF({ visitID: id() }), true],
  ['saveVisitSurvey', () => patient.saveVisitSurvey({ visitID: id(), visitSurveyID: 6, data: [{}] }), OK],
  ['visitFeedback', () => patient.visitFeedback({ visitID: id(), video: true }), OK],
  [
    'updateReasonForNoCharge',
    () => provider.updateReasonForNoCharge({ visitID: id(), reason: 'Too short' }),
    OK,
  ],
  ['chargeVisit', () => provider.chargeVisit({ visitID: id(), amount: 5 }), 'There is no card on file.'],
  [
    'saveUserCreditCard',
    async () => {
      const card = {
        name: 'Elena Marsh',
        number: '4242424242424242',
        expiryMonth: '12',
        expiryYear: '2039',
        cvc: '123',
      };
      const token = await patientAPI.paymentProcessorAPI.validateCardDetail({ card, processor_mode: 'alt' });
      return patient.saveUserCreditCard({ data: { ...token, userID: the.me.id, processor: 'stripe' } });
    },
    { last4: '4242', kind: 'Visa' },
  ],
  [
    'chargeVisit',
    () => provider.chargeVisit({ visitID: id(), amount: 5, forcePrice: true }),
    { visit: { state: 'paid', copay: { cents: 500 } } },
  ],
  ['billPatient', () => provider.billPatient({ visitID: id() }), { visit: some }],
  [
    'deleteUserCreditCard',
    () => patient.deleteUserCreditCard({ userID: the.me.id, cardID: 1 }),
    'This card was not found.',
  ],

  [
    'getProviderSchedule',
    async () => {
      const span = { date: new Date().toISOString(), days: 3, duration: 15, offset: '+0000' };
      the.times = (await patient.getProviderSchedule({ ...member(), ...span, visitTypeID: 41 }))!;
      return the.times;
    },
    expect.arrayContaining([some]),
  ],
  [
    'scheduleVisit',
    async () => {
      const answer = await patient.scheduleVisit(appointmentAt(0));
      the.appointment = answer!.visit!;
      return answer;
    },
    { visit: { state: 'scheduled' } },
  ],
  [
    'scheduleVisit',
    () => patient.scheduleVisit({ ...appointmentAt(2), visitID: the.appointment.id }),
    { visit: { state: 'scheduled' } },
  ],
  [
    'updateVisitScheduledDate',
    () =>
      patient.updateVisitScheduledDate({
        visitID: the.appointment.id,
        time: the.times[4]!,
        estimatedDuration: 15,
      }),
    OK,
  ],
  ['confirmScheduleVisit', () => patient.confirmScheduleVisit({ visitID: the.appointment.id }), OK],
  [
    'getScheduledVisitsForPatients',
    () => patient.getScheduledVisitsForPatients({}),
    { visits: [some, some] },
  ],
  [
    'getScheduledVisits',
    () => provider.getScheduledVisits({ page: -1, filters: { patient_id: the.me.id } }),
    { visits: [some, some] },
  ],
  [
    'updateVisitState',
    () => patient.updateVisitState({ visitID: the.appointment.id, state: 'reschedule' }),
    'unscheduled',
  ],
  [
    'updateVisitScheduledAt',
    () =>
      patient.updateVisitScheduledAt({
        visitID: the.appointment.id,
        time: the.times[6]!,
        estimatedDuration: 15,
      }),
    OK,
  ],
  [
    'updatePreferedPhysician',
    () => provider.updatePreferedPhysician({ visitID: the.appointment.id, providerID: the.clinician.id + 1 }),
    OK,
  ],
  ['cancelVisit', () => patient.cancelVisit({ visitID: the.appointment.id }), OK],
];
