import { answers, mainRoute, path } from '../engines';

interface Challenge {
  success?: boolean;
  /** What the device signs. */
  challenge?: string;
  options?: Record<string, unknown>;
}

interface SignedIn {
  success?: boolean;
  secure_authentication_token?: string;
}

/** Makes a key pair of the device known; `credential` is its public key. */
export const mobileAuthRegister = mainRoute({
  require: ['deviceID', 'credential'],
  request: ({ deviceID, credential }: { deviceID: string; credential: string }) => ({
    method: 'POST',
    url: path`/auth_credentials/register`,
    API_VERSION: 3,
    data: { device_id: deviceID, credential },
  }),
  mutator: answers<{ success?: boolean; uid?: string }>(),
});

export const mobileAuthInit = mainRoute({
  require: ['deviceID', 'uid'],
  request: ({ deviceID, uid }: { deviceID: string; uid: string }) => ({
    method: 'POST',
    url: path`/auth_credentials/auth_init`,
    API_VERSION: 3,
    needsAuthorization: false,
    data: { device_id: deviceID, uid },
  }),
  mutator: answers<Challenge>(),
});

export const mobileAuthVerify = mainRoute({
  require: ['signature'],
  request: ({ signature }: { signature: string }) => ({
    method: 'POST',
    url: path`/auth_credentials/auth_verify`,
    API_VERSION: 3,
    needsAuthorization: false,
    data: { signature },
  }),
  mutator: answers<SignedIn>(),
});

export const webAuthnRegisterInit = mainRoute({
  request: () => ({ method: 'POST', url: path`/auth_credentials/webauthn_register_init`, API_VERSION: 3 }),
  mutator: answers<{ options?: PublicKeyCredentialCreationOptionsJSON }>(),
});

export const webAuthnRegisterVerify = mainRoute({
  require: ['publicKeyCredential'],
  request: ({ publicKeyCredential }: { publicKeyCredential: object }) => ({
    method: 'POST',
    url: path`/auth_credentials/webauthn_register_verify`,
    API_VERSION: 3,
    data: { public_key_credential: publicKeyCredential },
  }),
  mutator: answers<{ success?: boolean }>(),
});

export const webAuthnInit = mainRoute({
  require: ['uid'],
  request: ({ uid }: { uid: string }) => ({
    method: 'POST',
    url: path`/auth_credentials/webauthn_auth_init`,
    API_VERSION: 3,
    needsAuthorization: false,
    data: { uid },
  }),
  mutator: answers<Challenge>(),
});

export const webAuthnVerify = mainRoute({
  require: ['publicKeyCredential'],
  request: ({ publicKeyCredential }: { publicKeyCredential: object }) => ({
    method: 'POST',
    url: path`/auth_credentials/webauthn_auth_verify`,
    API_VERSION: 3,
    needsAuthorization: false,
    data: { public_key_credential: publicKeyCredential },
  }),
  mutator: answers<SignedIn>(),
});
