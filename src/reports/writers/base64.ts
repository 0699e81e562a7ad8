/** A multiple of three, so that each piece encodes on its own. */
const PIECE_BYTES = 24_576;

export function bytesToBase64(bytes: Uint8Array): string {
  let text = '';
  for (let start = 0; start < bytes.length; start += PIECE_BYTES) {
    text += btoa(String.fromCharCode(...bytes.subarray(start, start + PIECE_BYTES)));
  }
  return text;
}

/** Line breaks and blanks in the text don't matter; anything else that isn't base64 fails. */
export function base64ToBytes(text: string): Uint8Array<ArrayBuffer> {
  const characters = atob(text.replace(/\s+/g, ''));
  const bytes = new Uint8Array(characters.length);
  for (let index = 0; index < characters.length; index += 1) bytes[index] = characters.charCodeAt(index);
  return bytes;
}
