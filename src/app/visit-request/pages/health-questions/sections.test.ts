import { expect, test } from 'vitest';
import type { NavigationServices } from '@/framework';
import type { RouteHookArguments } from '@/navigation';
import { standIn } from '@/utils/for-tests';
import { questionsShouldMountFactory } from './sections';

const SMOKING = { id: 1, name: 'question-1', label: 'Do you smoke?', kind: 'boolean' };
/**
 * Shares its name with SMOKING but not its id or label, so the name alone can't tell the two
 * apart.
 */
const PACEMAKER = { id: 7, name: 'question-1', label: 'Do you have a pacemaker?', kind: 'boolean' };

test.each([
  [true, 'nobody has asked the patient', []],
  [false, 'the patient has answered them', [{ ...SMOKING, value: 'No' }, PACEMAKER]],
  [true, 'only another practice has asked the patient', [{ ...SMOKING, value: 'No' }]],
  [false, 'the patient has answered in Spanish', [{ ...PACEMAKER, label: '¿Tiene un marcapasos?' }]],
])('a request asks the practice’s own questions: %j, where %s', async (expected, _, questions) => {
  const note = { label: 'In an emergency, call 911.', kind: 'message' };
  const args = standIn<RouteHookArguments>({
    app: { getHealthDocument: async () => ({ phh: { questions } }) },
    selectors: {
      // Has to be true, or the hook would return false before it reads the document.
      isHealthRecordRequired: () => true,
      getPracticeConfigEnablement: () => false,
      getCurrentUserHealthRecord: () => undefined,
      getCurrentPracticeMiscQuestions: () => [PACEMAKER, note],
    },
  });
  const shouldMount = questionsShouldMountFactory('questions');
  // No direction is given, so the shortcut for going back isn't taken.
  expect(await shouldMount.call(standIn<NavigationServices>({}), args)).toBe(expected);
});
