/*
 * Plays a whole visit with two people at once, a patient and a provider, each in a page of their
 * own. Their steps alternate, and where one depends on the other, as with a message and its
 * reading, the order of the lines is what keeps them in step. In between, the records of the world
 * and the counted requests are checked, so that a page that merely looks right isn't enough.
 */
import { expect } from 'vitest';
import { journey } from './journey';
import {
  addPhoto,
  answerSurvey,
  charge,
  chartInCall,
  closeChart,
  closeChat,
  downloadSummary,
  lookAtPhoto,
  openChat,
  openLatestVisit,
  read,
  readChatAgain,
  say,
  sendPrescription,
  writePrescription,
} from './see-me-now-steps';
import {
  askForVisit,
  denyHealthQuestions,
  endVisit,
  enterCard,
  giveReason,
  goOn,
  openRequest,
  review,
  seeOnCamera,
  startVisit,
  submitRequest,
  userNamed,
  waitInCall,
} from './shared-steps';

const REASON = 'A rash on my arm';
const ASSESSMENT = 'Contact dermatitis, mild.';

journey(
  'see me now: from the request with a photo, through the call, to the charge and the summary',
  async ({ world, arrive, theNewVisit, countRequests }) => {
    const [elena, amara] = [userNamed(world, 'Elena Marsh'), userNamed(world, 'Amara Osei')];
    const [patient, provider] = await Promise.all([arrive('patient'), arrive('provider')]);
    await Promise.all([patient.signIn(), provider.signIn()]);

    await askForVisit(patient, { patient: 'Elena Marsh', type: 'Skin visit', provider: 'Dr. Amara Osei' });
    await giveReason(patient, REASON);
    await addPhoto(patient);
    await goOn(patient);
    await denyHealthQuestions(patient);
    await enterCard(patient);
    await review(patient, REASON, '$45.00');
    await submitRequest(patient);
    await waitInCall(patient, 'Waiting for Dr. Amara Osei to join the call.');
    expect(theNewVisit()).toMatchObject({
      state: 'submitted',
      patient_id: elena.id,
      attachments: [{ filename: 'rash.png' }],
    });

    await openRequest(provider, 'Elena Marsh');
    await provider.sees(REASON);
    await lookAtPhoto(provider);
    await startVisit(provider);
    // Each waits for the picture of the other, hence the crossed names. They wait side by side,
    // since both pictures belong to the same call.
    await Promise.all([seeOnCamera(patient, amara), seeOnCamera(provider, elena)]);

    await Promise.all([openChat(patient), openChat(provider)]);
    await say(provider, 'Does it itch?');
    await read(patient, 'Does it itch?');
    await say(patient, 'Only at night');
    await read(provider, 'Only at night');
    // One request for each of the two messages: one that was sent again would make it three.
    expect(await countRequests('/chat_messages')).toBe(2);

    await closeChat(provider);
    await chartInCall(provider, ASSESSMENT);
    await closeChart(provider);
    await endVisit(provider);
    await readChatAgain(provider, 'Only at night');
    await writePrescription(provider);
    await sendPrescription(provider);
    await charge(provider, '$45.00');
    const visit = theNewVisit();
    expect(world.own('prescriptions').where((one) => one['visit_id'] === visit.id)).toMatchObject([
      {
        drug_name: expect.stringContaining('Cetirizine'),
        strength: '10 mg',
        quantity: 14,
        status: 'eRxSent',
      },
    ]);
    expect(visit).toMatchObject({ state: 'paid', copay: { cents: 4500 } });
    // Pressing the button once must charge once, which the state of the visit alone couldn't tell.
    expect(await countRequests('/charge')).toBe(1);

    await answerSurvey(patient, 5, 'Quick and kind');
    // `visit` was looked up before the survey and isn't looked up again, so this relies on the
    // record being changed in place.
    expect(visit['visit_survey']).toMatchObject([
      { response: 5 },
      { response: null },
      { response: 'Quick and kind' },
    ]);
    await openLatestVisit(patient, 'Dr. Amara Osei');
    await patient.sees(REASON);
    const summary = await downloadSummary(patient);
    // The words are searched in the raw text of the file, so they must stand in it uncompressed.
    for (const text of ['%PDF', 'Patient: Elena Marsh', REASON, ASSESSMENT]) expect(summary).toContain(text);
    // Compares identity, not content: the survey led on to another request, and no new visit may
    // have come of that.
    expect(theNewVisit()).toBe(visit);
  },
);
