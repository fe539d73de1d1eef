import { noe } from '@/utils';
import { type ID, mainRoute, path } from '../engines';

interface VisitEvent {
  visitID: ID;
  /** "connect", "error" or another step of the service's visit log. */
  type: string;
  /** Needed for "error". */
  data?: unknown;
}

export const logVisitEvent = mainRoute({
  require: ['visitID', 'type'],
  request({ visitID, type, data }: VisitEvent, route) {
    if (type === 'connect') return { method: 'PUT', url: path`/visits/${visitID}/connect` };
    if (type === 'error') route.require('data');
    return {
      method: 'POST',
      url: path`/visits/${visitID}/${type === 'error' ? 'logs' : type}`,
      data: { data },
    };
  },
});

export const recordVisitNetworkQuality = mainRoute({
  require: ['visitID', 'userID', 'qualityStats'],
  request: ({ visitID, userID, qualityStats }: { visitID: ID; userID: ID; qualityStats: unknown }) => ({
    method: 'POST',
    url: path`/visits/${visitID}/record_network_quality`,
    data: { user_id: userID, quality_stats: qualityStats },
  }),
});

export const recordMediaStats = mainRoute({
  require: ['stats'],
  request: ({ stats }: { stats: readonly object[] }) => ({
    method: 'POST',
    url: path`/media_stats`,
    API_VERSION: 3,
    data: { stats },
  }),
});

/** Counts the diagnosis and procedure codes in a visit's chart. */
export const saveVisitStats = mainRoute({
  require: ['visitID'],
  request: (props: { visitID: ID; icdCodes?: number | null; cptCodes?: number | null }) => ({
    method: 'POST',
    url: path`/visits/${props.visitID}/stats`,
    API_VERSION: 3,
    data: {
      icd_codes: noe(props.icdCodes) ? undefined : props.icdCodes,
      cpt_codes: noe(props.cptCodes) ? undefined : props.cptCodes,
    },
  }),
});

interface Feedback {
  visitID: ID;
  /** What there was a problem with. */
  video?: boolean | null;
  audio?: boolean | null;
  connectivity?: boolean | null;
  other?: boolean | null;
  message?: string | null;
}

export const visitFeedback = mainRoute({
  require: ['visitID'],
  request: ({ visitID, video, audio, connectivity, other, message }: Feedback) => ({
    method: 'POST',
    url: path`/visits/${visitID}/feedback`,
    API_VERSION: 3,
    data: { video, audio, connectivity, other, message },
  }),
});
