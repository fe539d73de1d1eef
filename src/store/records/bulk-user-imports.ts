/*
 * Keeps the imports of users in a table by id and reads them as a list or singly; an update with
 * only a new status leaves the other fields as they were.
 */
import { mapToArray, recordAt } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias, type ID } from '../template';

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

export const getBulkUserImports = createSelector('data.bulk_user_imports', (imports) => mapToArray(imports));

/**
 * Undefined also while only the id is known.
 */
export const getBulkUserImport = (state: StoreState, id: ID | null | undefined) =>
  recordAt(state.data.bulk_user_imports, id);
