import { noe } from '../../utils';
import type { HealthDocument } from '../records/health-documents';
import type { IntakeAnswer } from '../records/session-visit';

/** What a patient answered before a visit: the reasons, then the descriptions. */
export function listIntakeAnswers(document: HealthDocument | null | undefined): IntakeAnswer[] {
  const answers = [document?.['reason'], document?.['description']] as (
    | IntakeAnswer
    | IntakeAnswer[]
    | null
  )[];
  return answers.flat().filter((answer) => !noe(answer)) as IntakeAnswer[];
}
