// Fonts pass through here at the start. Browsers since 2025 do this themselves, many times as fast.
const native = Uint8Array as { fromBase64?(text: string): Uint8Array<ArrayBuffer> };

export function encodeBase64(bytes: Uint8Array & { toBase64?(): string }): string {
  if (bytes.toBase64) return bytes.toBase64();
  let text = '';
  // In slices: a call takes only so many arguments.
  for (let start = 0; start < bytes.length; start += 0x8000) {
    text += String.fromCharCode(...bytes.subarray(start, start + 0x8000));
  }
  return btoa(text);
}

/** Without the two signs that mean something in an address. */
export const convertBase64ToURLSafe = (text: string) => text.replaceAll('+', '-').replaceAll('/', '_');

export function decodeBase64(text: string): Uint8Array<ArrayBuffer> {
  if (native.fromBase64) return native.fromBase64(text);
  const letters = atob(text);
  const bytes = new Uint8Array(letters.length);
  // `Uint8Array.from` with a callback takes ten times as long.
  for (let index = 0; index < letters.length; index++) bytes[index] = letters.charCodeAt(index);
  return bytes;
}
