/*
 * Builds a sample conversation between a patient and a provider, with times counted in seconds
 * from one fixed start.
 */
import { TEST_PATIENT } from './patients';
import { TEST_PROVIDER } from './providers';

/**
 * Date.UTC counts months from 0, so 4 is May.
 */
const START = Date.UTC(2024, 4, 14, 13, 30);

function say(
  testUser: typeof TEST_PATIENT | typeof TEST_PROVIDER,
  seconds: number,
  message: string,
  flags: { hasName?: true; hasAvatar?: true } = {},
) {
  // With 60 seconds, 13:30:00 becomes 13:31:00 UTC.
  const datetime = new Date(START + seconds * 1000).toUTCString();
  // Ownership is decided by identity, so callers must pass the imported TEST_PATIENT itself and
  // not a copy.
  return { message, datetime, isMine: testUser === TEST_PATIENT, testUser, ...flags };
}

/** In a run of messages by one sender, the first has the name and the last the picture. */
export const CHAT_SESSION = {
  messages: [
    say(TEST_PATIENT, 0, 'Good morning, doctor.', { hasName: true, hasAvatar: true }),
    say(TEST_PROVIDER, 3, 'Good morning. What brings you in?', { hasName: true, hasAvatar: true }),
    say(TEST_PATIENT, 60, 'I have a bad cough, but no fever.', { hasName: true }),
    say(TEST_PATIENT, 61, 'And a headache.'),
    say(TEST_PATIENT, 62, 'My chest hurts, too.', { hasAvatar: true }),
    say(TEST_PROVIDER, 120, 'Do you have any allergies?', { hasName: true }),
    say(TEST_PROVIDER, 180, 'Does your chest feel stuffy?', { hasAvatar: true }),
  ],
};
