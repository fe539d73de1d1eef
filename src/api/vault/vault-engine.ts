/*
 * Reads and writes health documents and files in the vault over HTTP. The routes build their
 * requests from the caller's props, with a token for that one call where there is one, and shape
 * the answers; documents pass through the codec in both directions. `VaultEngine` supplies the
 * address and the default authorization, turns error answers into failures and reports outcomes to
 * analytics.
 */
import { http } from '@/platform';
import type { HealthDocument, ID } from '@/store';
import { get } from '@/utils';
import {
  APIEngine,
  APIError,
  type APIRoute,
  type DownloadRecord,
  getBody,
  path,
  routesOf,
  secureLocation,
} from '../engines';
import { encodeDocument, parseDocument } from './document-codec';

/** The client of the document vault, where protected health information is kept. */
export class VaultEngine extends APIEngine {
  override readonly serviceName = 'Vozeza API';

  protected override getLocation(): string {
    const host = secureLocation(this.getConfigValue('services.vozeza.host', ''), ' (Vozeza API)');
    return `${host}/v${this.getConfigValue('services.vozeza.apiVersion', '1')}`;
  }

  /** The authorization of calls that bring no token of their own. */
  getAccessToken(): string | null | undefined {
    // This is the whole header value, "Basic " and the encoded token, not the token that
    // `setAccessToken` was given.
    return this.getDefaultHeader('Authorization');
  }

  /**
   * Takes the bare token; one that is already encoded would be encoded a second time.
   */
  setAccessToken(token: string): void {
    this.setDefaultHeader('Authorization', toAuthorization(token));
  }

  /** For links into the vault that are followed without this client. */
  getHostConfiguration() {
    return { VOZEZA_ENDPOINT: this.getLocation() };
  }

  /**
   * The vault can report an error in the body itself, so `result` decides here and not the HTTP
   * status.
   */
  protected override checkBody(body: unknown, call: APIRoute): void {
    if (get(body, 'result') === 'error') call.throwError(body, get(body, 'message'));
  }

  protected override success(result: unknown, call: APIRoute): void {
    this.report('success', result, call);
  }

  protected override error(failure: unknown, call: APIRoute): APIError {
    // Failures come in several shapes: the body is looked for in the response, then on the
    // failure, and at last the failure itself serves as one.
    const body = getBody(failure) ?? get(failure, 'body') ?? failure;
    this.report('error', body, call);
    // Comes after the report, so failures that are already an APIError are counted too, and they
    // keep their own message and status.
    if (failure instanceof APIError) return failure;
    // The first of the three that isn't empty gives the message.
    return this.createError(call, failure, get(body, 'errors') || get(body, 'error') || get(body, 'message'));
  }

  private report(value: string, answer: unknown, { name, request, props }: APIRoute): void {
    // In order of preference. A call for a known record has its id in the props; for a new
    // document only the answer has it, as `document_id`.
    const places: [unknown, string][] = [
      [props, 'documentID'],
      [props, 'blobID'],
      [answer, 'document_id'],
      [answer, 'blob_id'],
    ];
    const id = places.map(([record, member]) => get(record, member)).find(Boolean);
    // Of the answer nothing but an id goes into the event, and of the props only ids.
    this.host.triggerAnalyticsEvent({
      action: 'API',
      actionTarget: 'Vozeza',
      targetType: request.method,
      targetName: name,
      value,
      extraData: [get(props, 'vaultID'), id],
    });
  }
}

const vaultRoute = routesOf<VaultEngine>();

export interface VaultAddress {
  vaultID: ID;
  /** Of the signed-in account, also for other people's documents. */
  vaultAccessToken?: string | null;
}

/** The token alone: no user name and no colon. */
const toAuthorization = (token: string) => `Basic ${btoa(token)}`;

/**
 * Without a token the header is left out altogether, as an empty one could take the place of the
 * engine's default.
 */
const authorize = ({ vaultAccessToken }: VaultAddress) =>
  vaultAccessToken ? { Authorization: toAuthorization(vaultAccessToken) } : {};

interface DocumentProps extends VaultAddress {
  documentID: ID;
}

const getDocument = vaultRoute({
  require: ['vaultID', 'documentID'],
  // The time makes this request differ from earlier ones, so a cache that goes by the whole
  // request has no old copy to answer with.
  request: (props: DocumentProps) => ({
    url: path`/vaults/${props.vaultID}/documents/${props.documentID}`,
    headers: authorize(props),
    data: { ts: Date.now() },
  }),
  mutator(answer, { props }) {
    const document = get(answer, 'document');
    // A missing document is a failure: taken for an empty one, the next save would wipe out all that the vault has.
    if (typeof document !== 'string') return undefined;
    // The ids come from the props, so the result says which document it is whatever the answer
    // holds.
    return {
      id: props.documentID,
      vaultID: props.vaultID,
      document: parseDocument<HealthDocument>(document),
    };
  },
});

const addDocument = vaultRoute({
  require: ['vaultID', 'document'],
  request: (props: VaultAddress & { document: HealthDocument | { reason: '' } }) => ({
    method: 'POST',
    url: path`/vaults/${props.vaultID}/documents`,
    headers: authorize(props),
    data: { document: encodeDocument(props.document) },
  }),
  // The vault gives the new document its id. Together with the vault and token from the props,
  // that is what later calls need to address it.
  mutator: ({ document_id }: { document_id: string }, { props }) => ({
    document_id,
    vaultID: props.vaultID,
    vaultAccessToken: props.vaultAccessToken,
  }),
});

/** Writes the whole document. */
const updateDocument = vaultRoute({
  require: ['vaultID', 'documentID', 'document'],
  // Nothing is merged here in spite of PATCH, so the caller must pass the stored parts along with
  // the changed ones, as `mergeHealthDocument` returns them.
  request: (props: DocumentProps & { document: HealthDocument }) => ({
    method: 'PATCH',
    url: path`/vaults/${props.vaultID}/documents/${props.documentID}`,
    headers: authorize(props),
    data: { document: encodeDocument(props.document) },
  }),
  mutator: (_answer, { props }) => ({ id: props.documentID, vaultID: props.vaultID }),
});

/** A file by its local address. */
export interface UploadFile {
  uri: string;
  type: string;
  name: string;
}

/** A form with the file as its one part, "file". */
export async function createFileForm({ uri, type, name }: UploadFile): Promise<FormData> {
  // Fetching the local address reads the whole file into memory.
  const content = await (await http.fetch(uri)).blob();
  const form = new FormData();
  // The new File carries the name and type that the caller states, in place of the blob's own
  // type.
  form.append('file', new File([content], name, { type }));
  return form;
}

interface UploadedBlob {
  blob_id: string;
  blob_filename: string;
}

const uploadBlob = vaultRoute({
  require: ['vaultID', 'blob'],
  request: (props: VaultAddress & { blob: UploadFile }) => ({
    method: 'POST',
    url: path`/vaults/${props.vaultID}/blobs`,
    headers: authorize(props),
  }),
  // Reading the file takes time and `request` returns at once, so the form is put into the
  // finished request here.
  async before(route): Promise<undefined> {
    route.request.data = await createFileForm(route.props.blob);
  },
  // Without a `blob` in the answer this gives undefined, as `getDocument` does for a missing
  // document.
  mutator: ({ blob }: { blob?: UploadedBlob }) => blob,
});

const getBlob = vaultRoute({
  require: ['vaultID', 'blobID', 'fileName'],
  request: (props: VaultAddress & { blobID: ID; fileName: string }) => ({
    method: 'BLOB:GET',
    url: path`/vaults/${props.vaultID}/blobs/${props.blobID}`,
    headers: authorize(props),
    fileName: props.fileName,
    data: { ts: Date.now() },
  }),
  // Here `document` is the path of the downloaded file, not a health document. The result
  // otherwise has the members that `getDocument` gives, and `blob` tells the two apart.
  mutator: (file: DownloadRecord, { props }) => ({
    blob: true,
    id: props.blobID,
    vaultID: props.vaultID,
    document: file.path,
  }),
});

export const vaultRoutes = { getDocument, addDocument, updateDocument, uploadBlob, getBlob };
