import type { DocumentOptions, VaultRecord } from '@/framework';
import { checkRequiredArguments } from '@/utils';
import type { HealthDocument, Insurance } from '../records/health-documents';
import type { User } from '../records/users';
import type { Store } from '../screen-store';
import type { ID } from '../template';
import { insuranceDataNeedsMigration, migrateInsuranceData } from './migrate';

/** What loading uses of the component that it runs on. */
export interface DocumentWorker {
  getStore(): Store | undefined;
  getHealthDocument(record: VaultRecord, options?: DocumentOptions): Promise<unknown>;
  updateHealthDocument(
    record: VaultRecord,
    change: (document: HealthDocument) => { insurance?: Insurance },
    options?: DocumentOptions,
  ): Promise<HealthDocument | undefined>;
}

interface Patient {
  healthRecord: VaultRecord;
  user: User | ID;
}

/** Reads a patient's insurance. One in the old layout is moved to the present one, and saved, first. */
export async function loadInsuranceData(
  this: DocumentWorker,
  patient: Patient,
  options?: DocumentOptions,
): Promise<Insurance> {
  checkRequiredArguments('loadInsuranceData', ['healthRecord', 'user'], { ...patient });
  const { healthRecord, user } = patient;
  const document = (await this.getHealthDocument(healthRecord, options)) as HealthDocument | undefined;
  const insurance = document?.insurance ?? {};
  if (!insuranceDataNeedsMigration(insurance)) return insurance;
  const store = this.getStore();
  const stored = store?.selectors.getUser(store.getState(), user);
  const owner = stored ?? (typeof user === 'object' ? user : undefined);
  const updated = await this.updateHealthDocument(
    healthRecord,
    // The patient may have entered another insurance since this one was read.
    ({ insurance: current }) =>
      current && insuranceDataNeedsMigration(current)
        ? { insurance: migrateInsuranceData(owner, current) }
        : {},
    // Merging would bring the old members back.
    { skipMerge: { insurance: true } },
  );
  return updated?.insurance ?? {};
}
