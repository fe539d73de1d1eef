import { kept } from './kept';
import { testDevice } from './test-device';
import { WebAuthnHelper } from './web-authn';
import { getWindow } from './window';

export interface Sensor {
  available: boolean;
  /** "Biometrics" where the device doesn't tell which one. */
  biometryType?: 'TouchID' | 'FaceID' | 'IrisScanner' | 'Biometrics';
  /** After too many attempts: only the device's own code opens it again. */
  locked?: boolean;
  /** Changes with the fingers and faces that the device knows, where it tells. */
  domainState?: string;
  error?: string;
}

export interface PromptOptions {
  promptMessage: string;
  cancelButtonText?: string;
}

export interface PromptResult {
  success: boolean;
  error?: string;
}

/** Keys and prompts of the device. What goes wrong technically rejects; a person who declines does not. */
export interface Biometrics {
  isSensorAvailable(): Promise<Sensor>;
  /** Replaces an earlier pair. RSA, 2048 bits; the public key is its SPKI form in base64. */
  createKeys(): Promise<{ publicKey: string }>;
  biometricKeysExist(): Promise<{ keysExist: boolean }>;
  deleteKeys(): Promise<{ keysDeleted: boolean }>;
  /** Prompts, then signs the payload's UTF-8 bytes: PKCS #1 v1.5 with SHA-256, in base64. */
  createSignature(
    options: PromptOptions & { payload: string },
  ): Promise<PromptResult & { signature?: string }>;
  simplePrompt(options: PromptOptions): Promise<PromptResult>;
  /** The device's own screen lock: code, pattern or finger. */
  passcodePrompt(options: PromptOptions): Promise<PromptResult>;
}

/** What a test lets the device and its owner answer. */
export interface BiometricAnswers {
  sensor: Sensor;
  /** The person's answer to a prompt: true, false for declining, or an error's text. */
  prompt: boolean | string;
}

const KEYS = 'biometricKeys';
const CREDENTIAL = 'screenLockCredential';
const ALGORITHM = { name: 'RSASSA-PKCS1-v1_5', hash: 'SHA-256' };
const DECLINED: PromptResult = { success: false, error: 'User cancellation' };

export const biometrics: Biometrics = {
  async isSensorAvailable() {
    if (testDevice.biometrics) return testDevice.biometrics.sensor;
    const available = await hasScreenLock();
    return available ? { available, biometryType: 'Biometrics' } : { available };
  },
  async createKeys() {
    const size = { modulusLength: 2048, publicExponent: new Uint8Array([1, 0, 1]) };
    // Not extractable: the private key can be used here, but never read or sent.
    const pair = await crypto.subtle.generateKey({ ...ALGORITHM, ...size }, false, ['sign', 'verify']);
    await kept.set(KEYS, pair);
    return { publicKey: toBase64(await crypto.subtle.exportKey('spki', pair.publicKey)) };
  },
  biometricKeysExist: async () => ({ keysExist: (await kept.get(KEYS)) !== undefined }),
  async deleteKeys() {
    const keysDeleted = (await kept.get(KEYS)) !== undefined;
    await kept.remove(KEYS);
    return { keysDeleted };
  },
  async createSignature({ payload, ...options }) {
    const pair = await kept.get<CryptoKeyPair>(KEYS);
    if (!pair) throw new Error('There are no keys on this device.');
    const answer = await prompt(options);
    if (!answer.success) return answer;
    const bytes = new TextEncoder().encode(payload);
    return {
      success: true,
      signature: toBase64(await crypto.subtle.sign(ALGORITHM, pair.privateKey, bytes)),
    };
  },
  simplePrompt: (options) => prompt(options),
  passcodePrompt: (options) => prompt(options),
};

const toBase64 = (bytes: ArrayBuffer) => btoa(String.fromCharCode(...new Uint8Array(bytes)));

async function hasScreenLock(): Promise<boolean> {
  if (!WebAuthnHelper.isSupported()) return false;
  return getWindow()!.PublicKeyCredential.isUserVerifyingPlatformAuthenticatorAvailable();
}

/**
 * A browser shows the device's screen lock only to prove a credential. One is made for that alone, at the first
 * prompt; it signs nothing that anybody reads. The browser words the prompt itself, so the message shows only
 * where a host can place it.
 */
async function prompt(_options: PromptOptions): Promise<PromptResult> {
  if (testDevice.biometrics) {
    const answer = testDevice.biometrics.prompt;
    if (typeof answer === 'string') throw new Error(answer);
    return answer ? { success: true } : DECLINED;
  }
  if (!(await hasScreenLock())) throw new Error('This device has no screen lock to ask for.');
  try {
    const id = await kept.get<string>(CREDENTIAL);
    if (id) await proveCredential(id);
    else await kept.set(CREDENTIAL, await makeCredential());
    return { success: true };
  } catch (error) {
    if ((error as DOMException).name === 'NotAllowedError') return DECLINED;
    throw error;
  }
}

const PATIENCE = 60_000;
const challenge = () => toBase64URL(crypto.getRandomValues(new Uint8Array(32)).buffer);
const toBase64URL = (bytes: ArrayBuffer) =>
  toBase64(bytes).replace(/\+/g, '-').replace(/\//g, '_').replace(/=/g, '');

async function makeCredential(): Promise<string> {
  const { id } = await WebAuthnHelper.create({
    rp: { name: 'Rareze' },
    user: { id: challenge(), name: 'Rareze', displayName: 'Rareze' },
    challenge: challenge(),
    pubKeyCredParams: [
      { type: 'public-key', alg: -7 },
      { type: 'public-key', alg: -257 },
    ],
    authenticatorSelection: { authenticatorAttachment: 'platform', userVerification: 'required' },
    timeout: PATIENCE,
  });
  return id;
}

const proveCredential = (id: string) =>
  WebAuthnHelper.get({
    publicKey: {
      challenge: challenge(),
      allowCredentials: [{ type: 'public-key', id }],
      userVerification: 'required',
      timeout: PATIENCE,
    },
  });
