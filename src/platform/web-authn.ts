/*
 * Has the browser create or use a public-key credential, parsing the JSON options before the call
 * and turning the credential back into JSON after it. Neither `create` nor `get` checks for
 * support, so `isSupported` comes first.
 */
import { getWindow } from './window';

export interface CredentialJSON {
  id: string;
  rawId: string;
  type: string;
  authenticatorAttachment?: string | null;
  response: Record<string, unknown>;
  clientExtensionResults: Record<string, unknown>;
}

/** Public-key credentials of the browser. Options and answers are the JSON forms that go over the wire. */
export interface WebAuthn {
  isSupported(): boolean;
  create(options: PublicKeyCredentialCreationOptionsJSON): Promise<CredentialJSON>;
  /** Rejects when the person or the authenticator refuses. */
  get(request: { publicKey: PublicKeyCredentialRequestOptionsJSON }): Promise<CredentialJSON>;
}

export const WebAuthnHelper: WebAuthn = {
  // Tests the parsing function, not just the class: a browser may know credentials but not their
  // JSON forms.
  isSupported: () => typeof getWindow()?.PublicKeyCredential?.parseCreationOptionsFromJSON === 'function',
  async create(options) {
    const publicKey = PublicKeyCredential.parseCreationOptionsFromJSON(options);
    return toJSON(await navigator.credentials.create({ publicKey }));
  },
  async get(request) {
    const publicKey = PublicKeyCredential.parseRequestOptionsFromJSON(request.publicKey);
    return toJSON(await navigator.credentials.get({ publicKey }));
  },
};

function toJSON(credential: Credential | null): CredentialJSON {
  // The browser may answer null, which becomes a rejection of `create` or `get`.
  if (!credential) throw new Error('The authenticator gave no credential.');
  return (credential as Credential & { toJSON(): CredentialJSON }).toJSON();
}
