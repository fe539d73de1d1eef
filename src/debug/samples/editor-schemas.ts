// How an editor would show those preferences that are more than one value.

const TEXT = { type: 'string' };
/**
 * Shared by several schemas below, which is why no field adds keys to it directly; a field that
 * needs more spreads a copy, as oneOf does with TEXT.
 */
const FLAG = { type: 'boolean' };
/**
 * A choice stays a string schema with its values added: oneOf('always', 'manual') gives type
 * 'string' and enum ['always', 'manual'].
 */
const oneOf = (...values: string[]) => ({ ...TEXT, enum: values });
const listOf = (items: object) => ({ type: 'array', format: 'table', uniqueItems: true, items });
const options = (items: object) => ({ type: 'options', items });
/**
 * The names for defaultProperties are taken from the properties themselves, so a field added to a
 * record is listed there without a second entry.
 */
const record = (properties: object) => ({
  type: 'object',
  options: { collapsed: true },
  defaultProperties: Object.keys(properties),
  properties,
});

/**
 * One object serves both the supported and the manual fields below, so a change here reaches both
 * editors.
 */
const INSURANCE_FIELDS = listOf(
  record({
    label: TEXT,
    name: TEXT,
    kind: oneOf('string', 'text', 'options', 'boolean', 'date', 'gender', 'phone'),
    mask: { type: 'integer', default: 255 },
    required: FLAG,
  }),
);

const DASHBOARD = record({
  identifier: TEXT,
  label: TEXT,
  config: record({
    date_range: oneOf('YTD', 'MTD', 'last_week', 'last_month', 'seven_days', 'thirty_days', 'ninety_days'),
    aggregation: oneOf('hourly', 'daily', 'weekly', 'monthly', 'yearly'),
  }),
});

/**
 * The keys must equal the preference names, because withEditor in visit-traits.ts looks a schema
 * up by trait name and gives null where it finds none. It spreads the entry after its own id and
 * title, so an entry with either key would replace them.
 */
export const EDITOR_SCHEMAS: Readonly<Record<string, object>> = {
  groups: listOf(TEXT),
  supported_payers: options({}),
  supported_insurance_fields: INSURANCE_FIELDS,
  manual_insurance_fields: INSURANCE_FIELDS,
  health_record_options: record({ medications: listOf(TEXT), conditions: listOf(TEXT) }),
  tags: listOf(record({ label: TEXT, priority: { type: 'integer' }, display: FLAG })),
  accessible_practices: listOf(TEXT),
  triggers: listOf(record({ label: TEXT, url: TEXT, method: TEXT, kind: TEXT })),
  video_solution: record({
    video_provider: oneOf('Twilio'),
    archive_mode: oneOf('always', 'manual'),
    media_mode: oneOf('routed', 'relayed'),
    legacy: FLAG,
    api_key: TEXT,
    api_secret: TEXT,
  }),
  mobile_web_enabled: options({
    none: 'No',
    patient: 'For Patients Only',
    provider: 'For Providers Only',
    all: 'Yes',
  }),
  use_address: options({ practice: 'Practice', user: 'User', none: 'None' }),
  ip_whitelist: listOf(TEXT),
  business_intelligence: listOf(record({ provider: TEXT, account: TEXT, dashboards: listOf(DASHBOARD) })),
  freshdesk: { ...record({ url: TEXT }), ui_group: 'Support' },
};
