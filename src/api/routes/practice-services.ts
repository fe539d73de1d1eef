import type { Preference } from '@/store';
import { prettify } from '@/utils';
import {
  cacheValidityCheckerFactory,
  externalURL,
  type HeaderValues,
  type ID,
  type Method,
  mainRoute,
  path,
  TOKEN_HEADER_NAME,
} from '../engines';

export interface SystemAlert {
  id: ID;
  enabled?: boolean;
  message?: string;
  title?: string;
  type?: string;
  actionURL?: string;
  actionTitle?: string;
  /** Whom it is for. */
  filter?: string | string[];
  /** The same in another language. */
  [locale: string]: unknown;
}

/** An unreadable file holds no alerts. */
export const getSystemAlerts = mainRoute({
  request(_props: unknown, route) {
    const url = route.getConfigValue<string>('services.rareze.alerts.url');
    if (!url) {
      route.abort();
      return {};
    }
    return {
      url: externalURL(url),
      needsAuthorization: false,
      bypassInternalProxy: true,
      headers: { 'Cache-Control': 'no-cache', Pragma: 'no-cache', [TOKEN_HEADER_NAME]: null },
    };
  },
  mayBeEmpty: true,
  mutator(body): SystemAlert[] {
    const alerts = typeof body === 'string' ? parse(body) : body;
    return Array.isArray(alerts) ? alerts : [];
  },
});

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

interface UpdatePreferenceProps {
  /** Owner type, owner id and name, joined by ":"; or the three by themselves. */
  id?: string | null;
  ownerType?: string | null;
  ownerID?: ID | null;
  name?: string | null;
  value: unknown;
}

export const updatePreference = mainRoute({
  request({ id, ownerType, ownerID, name, value }: UpdatePreferenceProps, route) {
    if (!id) route.require('name', 'ownerType', 'ownerID');
    const preferenceID = id || `${ownerType}:${ownerID}:${name}`;
    return {
      method: 'PUT',
      url: path`/preferences/${preferenceID}`,
      data: { preference: { id: preferenceID, value } },
    };
  },
  mutator: (body) => (body as { preference?: Preference }).preference,
});

interface FunFact {
  locale: string;
  fact: string;
}

/** Something to read while waiting. */
export const getFunFacts = mainRoute({
  request: () => ({
    url: path`/fun_facts`,
    cache: 'getFunFacts',
    cacheKey: 'all',
    cacheInvalid: cacheValidityCheckerFactory(600_000),
  }),
  mutator: (body) => (body as { fun_facts?: FunFact[] }).fun_facts,
});

export const createReferral = mainRoute({
  require: ['referral'],
  request: ({ referral }: { referral: object }) => ({
    method: 'POST',
    url: path`/referrals`,
    data: { referral },
  }),
});

interface TriggerProps {
  method: Method;
  url: string;
  data?: unknown;
  headers?: HeaderValues;
}

/** Sends data to a system of the practice's choice, which must not learn the session's token. */
export const sendTriggerData = mainRoute({
  require: ['method', 'url'],
  request({ method, url, data }: TriggerProps, route) {
    if (!route.engine.getAuthToken()) route.abort();
    return {
      method,
      url: externalURL(url),
      data,
      // A 401 from that other system must not end the session here.
      needsAuthorization: false,
      bypassInternalProxy: true,
      headers: { [TOKEN_HEADER_NAME]: null },
    };
  },
});

interface PHIAccess {
  /** "user", "visit" or "attachment". */
  entity_type: string;
  entity_id: ID;
  practice_id: ID;
}

/** Notes for the audit that the person has read health information. */
export const trackPHIAccess = mainRoute({
  require: ['entity_type', 'practice_id', 'entity_id'],
  request: ({ entity_type, entity_id, practice_id }: PHIAccess) => ({
    method: 'POST',
    url: path`/darerorud_events`,
    API_VERSION: 3,
    data: { entity_type: prettify(entity_type), entity_id, practice_id },
  }),
});
