/*
 * Turns a JSON:API document into flat lists of records by table. The exported function starts one
 * walk over the main resources, and each visit files a resource's attributes, then goes through
 * its relationships depth first. References are looked up by type and ID among the included
 * resources, and what a visit returns decides whether the parent gets the record set into it. All
 * visits of a walk write to the same tables, so a walk serves a single document.
 */
import type { ID } from '../engines';
import type { NormalizedResponse, RecordTables, ResponseMeta } from './tables';

type Attributes = Record<string, unknown>;

interface Identifier {
  id: ID;
  type: string;
}

interface Resource extends Identifier {
  attributes?: Attributes;
  relationships?: Record<string, { data?: Identifier | (Identifier | null)[] | null } | null>;
}

interface JSONAPIDocument {
  data?: Resource | Resource[] | null | false;
  included?: Resource[];
  meta?: ResponseMeta;
}

/** Any other type has no table: its records live inside their parents. */
const TABLES = new Map<string, keyof RecordTables>(
  Object.entries({
    current_user: 'users',
    user: 'users',
    dependent: 'users',
    practice_provider: 'users',
    practice_provider_lite: 'users',
    patient: 'users',
    participant: 'users',
    address: 'addresses',
    pharmacy: 'pharmacies',
    preference: 'preferences',
    verbiage: 'verbiages',
    practice: 'practices',
    visit: 'visits',
    visit_type: 'visit_types',
    visit_type_membership: 'visit_type_memberships',
    visit_attendee_membership: 'visit_attendees',
    user_provider: 'sso_providers',
    integration: 'integration',
    pending_integration: 'pending_integration',
    chat_session: 'chat_sessions',
    chat_record: 'chat_records',
    chat_message: 'chat_messages',
    terms_agreement: 'terms_agreements',
    custom_verbiage: 'custom_verbiages',
    visit_segment: 'visit_segments',
    health_record_form: 'health_record_forms',
    personal_filter_view: 'personal_filter_views',
    bulk_user_import: 'bulk_user_imports',
    manual_insurance_form: 'manual_insurance_forms',
    supported_insurance_form: 'supported_insurance_forms',
  } satisfies Record<string, keyof RecordTables>),
);

/**
 * The service's document of resources and relationships as flat tables. The records are the document's own
 * `attributes`, never copies: a record set into its parent shows there what its table entry shows.
 */
export function mutateFastJSONResponse(document: unknown): NormalizedResponse | undefined {
  const { data, included, meta } = (document ?? {}) as JSONAPIDocument;
  // An empty list is truthy and gives empty tables; only absent, null or false data ends here.
  if (!data) return undefined;
  const walk = new Walk(included ?? []);
  // `flat` lets a single resource and a list take the same path.
  for (const resource of [data].flat()) walk.visit(resource);
  return { data: walk.tables as RecordTables, meta: meta ?? {} };
}

/**
 * The ID is put into text, so a reference with 7 finds a resource with "7": both give "user", a
 * line break and "7".
 */
const key = ({ type, id }: Identifier) => `${type}\n${id}`;

class Walk {
  /**
   * A table comes into being with its first record, so one without records is absent, not empty.
   */
  readonly tables: Record<string, unknown[]> = {};
  private readonly included = new Map<string, Resource>();
  /** Owners whose settings and texts were taken already: each visit names its practice, which has hundreds. */
  private readonly owners = new Set<Attributes>();
  /** The resources from the top down to the present one: a relationship back to one of them is not followed. */
  private readonly line = new Set<Resource>();

  constructor(included: Resource[]) {
    for (const resource of included) {
      const name = key(resource);
      // Of two resources with the same type and ID, the first is kept.
      if (!this.included.has(name)) this.included.set(name, resource);
    }
  }

  /** Answers the record when it belongs inside its parent. */
  visit(resource: Resource | null | undefined): Attributes | undefined {
    if (!resource) throw new Error('Model is undefined');
    const { attributes, relationships } = resource;
    const table = TABLES.get(resource.type);
    // These records stay out of their parents. Others go into them even when they have a table
    // too: an address is both in `addresses` and in its parent.
    const isOwner = table === 'users' || table === 'practices' || table === 'visits';
    if (attributes && table) this.add(table, [attributes]);
    if (attributes && isOwner && !this.owners.has(attributes)) {
      this.owners.add(attributes);
      // Read before the relationships are walked: a relationship named `preferences` fills this
      // same member, and its records are filed by their own visits.
      this.add('preferences', attributes.preferences);
      this.add('verbiages', attributes.verbiages);
    }
    if (relationships) {
      this.line.add(resource);
      for (const name of Object.keys(relationships)) this.relate(resource, name, relationships[name]?.data);
      // Taken off again so that a sibling branch can reach the same resource. With visit, patient,
      // visit, only the step back to the first visit is cut.
      this.line.delete(resource);
    }
    return isOwner ? undefined : attributes;
  }

  /**
   * The first list is copied because later records are pushed onto it; otherwise a parent's own
   * `preferences` array would grow with those of others.
   */
  private add(table: string, records: unknown): void {
    if (!Array.isArray(records) || records.length === 0) return;
    const list = this.tables[table];
    if (list) list.push(...records);
    else this.tables[table] = [...records];
  }

  /**
   * Missing or null data leaves the parent's attribute as it was.
   */
  private relate(
    parent: Resource,
    name: string,
    data: Identifier | (Identifier | null)[] | null | undefined,
  ) {
    if (data == null) return;
    const { attributes } = parent;
    if (!Array.isArray(data)) {
      const record = this.follow(parent, name, data);
      if (record && attributes) attributes[name] = record;
      return;
    }
    data.forEach((identifier, index) => {
      const record = this.follow(parent, name, identifier);
      if (!record || !attributes) return;
      if (!Array.isArray(attributes[name])) attributes[name] = [];
      // Set by position, not pushed: a parent visited twice gets the same entries again instead of
      // doubled ones.
      (attributes[name] as unknown[])[index] = record;
    });
  }

  /**
   * A null reference or one without an included resource throws, which ends the whole walk.
   * Undefined means that the parent gets nothing: the record is an owner's, has no attributes, or
   * is already on the present line.
   */
  private follow(parent: Resource, name: string, identifier: Identifier | null): Attributes | undefined {
    const describe = () =>
      `model (${JSON.stringify({ id: parent.id, type: parent.type })}), relationship(${JSON.stringify(identifier)})`;
    if (!identifier) throw new Error(`Invalid '${name}' relationship specified on model: ${describe()}`);
    const resource = this.included.get(key(identifier));
    if (!resource) {
      throw new Error(
        `'${name}' relationship specified on model but not found in included relationships: ${describe()}`,
      );
    }
    return this.line.has(resource) ? undefined : this.visit(resource);
  }
}
