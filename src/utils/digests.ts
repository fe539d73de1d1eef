/*
 * Hashes texts with SHA-256, plain or keyed, and answers in hexadecimal.
 */
import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** The hexadecimal digest of a text. */
export const digest = (text: string) => bytesToHex(sha256(utf8ToBytes(text)));

/**
 * The key is read as UTF-8 text, so a hexadecimal key is not decoded first.
 */
export const hmacSHA256 = (key: string, text: string) =>
  bytesToHex(hmac(sha256, utf8ToBytes(key), utf8ToBytes(text)));
