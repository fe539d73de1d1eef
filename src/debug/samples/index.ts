// Invented records in the shapes that the service sends. Nothing writes into them, and none goes into the store.
export { TEST_BUTTON_BAR_BUTTONS } from './bar-buttons';
export { CHAT_SESSION } from './chat';
export { TEST_PAGER_TABS } from './pager-tabs';
export {
  TEST_PATIENT,
  TEST_PATIENT_VALIDATED_INSURANCE,
  TEST_PATIENT_WITHOUT_AVATAR,
  TEST_SIP_ATTENDEE,
} from './patients';
export { TEST_PRACTICE, TEST_SPECIALTY } from './practices';
export { TEST_PROVIDER, TEST_PROVIDERS } from './providers';
export { TEST_VISIT } from './visit';
