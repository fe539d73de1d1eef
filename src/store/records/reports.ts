import { type Fields, mapPayloadToID } from '../record-table';

export interface Report
  extends Fields<{
    user_id: number;
    practice_id: number;
    name: string;
    status: string;
    url: string;
    created_at: string;
    updated_at: string;
  }> {
  id: number;
}

export const template = { reports: mapPayloadToID<Report>() };
