import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { utf8ToBytes } from '@noble/hashes/utils.js';
import { convertBase64ToURLSafe, encodeBase64, toQueryString } from '@/utils';

export interface AttachmentKeys {
  access_key: string;
  blob_id: string;
  vault_id: string;
  vault_secret_key: string;
}

/** Days after which a link stops working. */
const LIFETIME_DAYS = 365;

/** A signed link that downloads an attachment from the document vault without a sign-in. */
export function getAttachmentLink(host: string, record: AttachmentKeys): string {
  const { access_key, blob_id, vault_id, vault_secret_key } = record;
  const end = new Date();
  end.setDate(end.getDate() + LIFETIME_DAYS);
  end.setHours(0, 0, 0, 0);
  const expiration = end.toISOString();
  const digest = hmac(sha256, utf8ToBytes(vault_secret_key), utf8ToBytes(expiration));
  const signature = convertBase64ToURLSafe(encodeBase64(digest));
  const request = encodeBase64(utf8ToBytes(JSON.stringify({ blob_id, vault_id })));
  return `${host}/download/${toQueryString({ access_key, request, signature, expiration })}`;
}
