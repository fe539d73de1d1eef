import { type Fields, mapPayloadToID } from '../record-table';
import { _actionNameAlias } from '../template';

export interface BulkUserImport
  extends Fields<{
    practice_id: number;
    status: string;
    created_at: string;
    updated_at: string;
  }> {
  id: number;
}

export const template = {
  bulk_user_imports: _actionNameAlias('bulkUserImports', mapPayloadToID<BulkUserImport>()),
};
