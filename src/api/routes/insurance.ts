import { get } from '@/utils';
import { answers, cacheValidityCheckerFactory, type ID, mainRoute, path } from '../engines';

interface Eligibility {
  validated?: boolean | null;
  /** How many more times the insurer may be asked. */
  remaining_third_party_requests?: number | null;
  communication_error?: boolean | null;
}

/** Asks the insurer about a patient. Answers nothing when no attempts are left. */
export const eligibilityLookup = mainRoute({
  require: ['insurance', 'userID', 'practiceID'],
  request: ({ insurance, userID, practiceID }: { insurance: object; userID: ID; practiceID: ID }) => ({
    method: 'POST',
    url: path`/insurance_validations`,
    API_VERSION: 3,
    data: { insurance, patient_id: userID, practice_id: practiceID },
  }),
  mutator: answers<Eligibility>(),
  beforeError(failure, route) {
    if (get(failure, 'body.error_codes[0]') === 'max-eligibility-tries-reached') route.abort();
  },
});

const verificationRoute = (step: string) =>
  mainRoute({
    require: ['userID', 'practiceID'],
    request: ({ userID, practiceID }: { userID: ID; practiceID: ID }) => ({
      method: 'PUT',
      url: path`/insurance_validations/${step}`,
      API_VERSION: 3,
      data: { patient_id: userID, practice_id: practiceID },
    }),
  });

/** Goes on without a verified insurance. */
export const verificationOptOut = verificationRoute('opt_out');
export const verificationClear = verificationRoute('clear');

interface TradingPartner {
  id?: ID;
  name?: string | null;
  label?: string | null;
}

/** The insurers that the practice works with. */
export const getTradingPartners = mainRoute({
  request: ({ practiceID }: { practiceID?: ID | null }) => ({
    url: path`/trading_partners`,
    data: { practice_id: practiceID },
    cache: 'getTradingPartners',
    cacheKey: String(practiceID ?? ''),
    cacheInvalid: cacheValidityCheckerFactory(600_000),
  }),
  mutator: (body) =>
    get<(TradingPartner | null)[]>(body, 'trading_partners', []).flatMap((partner) =>
      partner ? { ...partner, label: partner.label || partner.name } : [],
    ),
});
