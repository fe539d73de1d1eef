/*
 * Keeps public keys for signed-in users and signs a user in when a device proves that it holds the
 * matching private key. An application's key goes through register, auth_init and auth_verify,
 * while a browser's goes through the webauthn routes, which ask for a challenge at registration
 * too. An init call stores a challenge and leaves its name in a cookie. The verify call that
 * follows takes that challenge out of the table again, so the two must come from the same device
 * and in this order. Both ways of signing in end in signIn, which starts the session.
 */
import { createHash, createPublicKey, type KeyObject, verify } from 'node:crypto';
import { OK, type OpenCall, open, type Routes } from '../core/calls';
import { secret } from '../core/codes';
import { record, required, text } from '../core/input';
import { both } from '../core/language';
import { invalid, Refusal } from '../core/refusals';
import type { Stored } from '../core/tables';
import { startSession } from '../sessions';

/** A key pair whose private half never leaves its device. */
interface Credential extends Stored {
  /**
   * An application key has the secret as it was generated. A browser credential has its base64url
   * form, the same string that the browser was given as the user's id at registration.
   */
  uid: string;
  user_id: number;
  /** The name under which a browser knows it; without one it belongs to the application on a phone. */
  credential_id: string | null;
  /**
   * Parsed when the credential is added, so an unreadable key is refused at registration and not
   * at the first sign-in.
   */
  key: KeyObject;
}

interface Challenge extends Stored {
  /**
   * The value of the cookie, by which takeChallenge finds this entry again.
   */
  name: string;
  /**
   * What the device has to sign, or what the browser has to repeat in its client data.
   */
  text: string;
  /**
   * The credential that the device claimed at init. Verify calls read it from here and not from
   * their own request.
   */
  uid: string;
}

/** Ties the answer to the challenge that this device was given: it names neither. */
const COOKIE = 'rareze_challenge';

const credentials = ({ world }: OpenCall) => world.own<Credential>('credentials');

/**
 * Expects base64 around a DER public key in SPKI form. Buffer.from skips characters that are not
 * base64 instead of throwing, so damaged input fails in createPublicKey and becomes a refusal
 * here.
 */
function readKey(base64: string): KeyObject {
  try {
    return createPublicKey({ key: Buffer.from(base64, 'base64'), format: 'der', type: 'spki' });
  } catch {
    throw invalid('The public key could not be read.');
  }
}

/** Elliptic signatures come in one of two forms, by who made them. */
const isSigned = (key: KeyObject, data: Uint8Array, signature: Uint8Array) =>
  (['der', 'ieee-p1363'] as const).some((dsaEncoding) =>
    verify('sha256', data, { key, dsaEncoding }, signature),
  );

function challenge(call: OpenCall, uid: string): string {
  const challenges = call.world.own<Challenge>('challenges');
  const { name, text } = challenges.add({ name: secret(), text: secret(32), uid });
  call.cookies.set(COOKIE, name);
  return text;
}

/** The challenge that this device has to answer; each serves once. */
function takeChallenge(call: OpenCall): Challenge {
  const challenges = call.world.own<Challenge>('challenges');
  const name = call.cookies.get(COOKIE);
  const found = challenges.find((one) => one.name === name);
  if (!found) throw new Refusal(422, both('Please start again.', 'Empiece de nuevo.'));
  // Removed before the answer is checked, so a failed attempt uses the challenge up as well and
  // the device has to begin again with an init call.
  challenges.remove(found.id);
  return found;
}

/**
 * Ends both sign-in flows. An unknown credential, a user who is gone, a wrong signature and a
 * locked account all get the same 401, so the answer does not tell which it was.
 */
function signIn(call: OpenCall, credential: Credential | undefined, signed: boolean) {
  const user = credential && call.world.users.get(credential.user_id);
  if (!user || !signed || call.world.accounts.get(user.id)?.locked) {
    throw new Refusal(
      401,
      both(
        'This device could not be recognised. Please sign in with your password.',
        'No pudimos reconocer este dispositivo. Inicie sesión con su contraseña.',
      ),
    );
  }
  return { success: true, secure_authentication_token: startSession(call.world, user) };
}

const base64url = (value: string) => Buffer.from(value).toString('base64url');

/** What the browser says about a ceremony, if it answers the challenge. */
function readClientData(response: Record<string, unknown>, { text: expected }: Challenge): Buffer {
  // The bytes are kept as they came, because the signature covers a hash of exactly these bytes.
  // Writing the parsed JSON out again could change them.
  const raw = Buffer.from(text(response['clientDataJSON']), 'base64url');
  let given: unknown;
  try {
    // Reading the property inside the try means that a JSON null, which throws here, is refused
    // like text that does not parse.
    given = JSON.parse(String(raw)).challenge;
  } catch {
    throw invalid('The answer of the browser could not be read.');
  }
  // The init routes send the challenge in base64url and a browser reports it in the same encoding,
  // so the encoded forms are compared.
  if (given !== base64url(expected))
    throw new Refusal(422, both('The challenge was not answered.', 'No pudimos reconocer este dispositivo.'));
  return raw;
}

export const credentialRoutes: Routes = {
  'POST v3 /auth_credentials/register': (call) => {
    const { credential } = required(call.data, 'device_id', 'credential');
    const { uid } = credentials(call).add({
      uid: secret(),
      user_id: call.user.id,
      credential_id: null,
      key: readKey(credential),
    });
    return { success: true, uid };
  },
  'POST v3 /auth_credentials/auth_init': open((call) => {
    const { uid } = required(call.data, 'device_id', 'uid');
    // An unknown uid gets a challenge just like a known one. The credential is looked up only in
    // auth_verify.
    return { success: true, challenge: challenge(call, uid), options: null };
  }),
  'POST v3 /auth_credentials/auth_verify': open((call) => {
    const { signature } = required(call.data, 'signature');
    // The application signs the bytes of the challenge's text directly, without the client data
    // that a browser adds.
    const { text: expected, uid } = takeChallenge(call);
    const credential = credentials(call).find((one) => one.uid === uid);
    const signed =
      credential !== undefined &&
      isSigned(credential.key, Buffer.from(expected), Buffer.from(signature, 'base64'));
    return signIn(call, credential, signed);
  }),

  'POST v3 /auth_credentials/webauthn_register_init': (call) => {
    // The relying party id is a bare host name, so a port in the request's address is left out.
    const { hostname } = new URL(call.request.url);
    // The browser wants a user id before any credential exists. This one waits in the stored
    // challenge until webauthn_register_verify gives it to the new credential.
    const uid = secret();
    return {
      success: true,
      options: {
        challenge: base64url(challenge(call, uid)),
        rp: { name: 'Rareze', id: hostname },
        user: { id: base64url(uid), name: call.user.email, displayName: call.user.full_name },
        pubKeyCredParams: [
          { type: 'public-key', alg: -7 },
          { type: 'public-key', alg: -257 },
        ],
        authenticatorSelection: { userVerification: 'required' },
      },
    };
  },
  'POST v3 /auth_credentials/webauthn_register_verify': (call) => {
    const sent = record(call.data['public_key_credential']);
    const response = record(sent['response']);
    const { id, publicKey } = required(
      { id: sent['id'], publicKey: response['publicKey'] },
      'id',
      'publicKey',
    );
    const given = takeChallenge(call);
    // Throws unless the challenge was answered, so it has to run before the credential is added.
    readClientData(response, given);
    credentials(call).add({
      uid: base64url(given.uid),
      user_id: call.user.id,
      credential_id: id,
      key: readKey(publicKey),
    });
    return OK;
  },
  'POST v3 /auth_credentials/webauthn_auth_init': open((call) => {
    const { uid } = required(call.data, 'uid');
    // A uid without a credential leads to an empty allowCredentials list and not to a refusal.
    const known = credentials(call).find((one) => one.uid === uid);
    const text = challenge(call, uid);
    return {
      success: true,
      challenge: text,
      options: {
        challenge: base64url(text),
        rpId: new URL(call.request.url).hostname,
        allowCredentials: known ? [{ type: 'public-key', id: known.credential_id }] : [],
        userVerification: 'required',
      },
    };
  }),
  'POST v3 /auth_credentials/webauthn_auth_verify': open((call) => {
    const sent = record(call.data['public_key_credential']);
    const response = record(sent['response']);
    const given = takeChallenge(call);
    const client = readClientData(response, given);
    // Both must match: the uid for which the sign-in was begun and the id of the credential that
    // answered.
    const credential = credentials(call).find(
      ({ uid, credential_id }) => uid === given.uid && credential_id === sent['id'],
    );
    // A WebAuthn signature covers the authenticator data followed by the SHA-256 hash of the
    // client data, in this order.
    const data = Buffer.concat([
      Buffer.from(text(response['authenticatorData']), 'base64url'),
      createHash('sha256').update(client).digest(),
    ]);
    const signature = Buffer.from(text(response['signature']), 'base64url');
    return signIn(call, credential, credential !== undefined && isSigned(credential.key, data, signature));
  }),
};
