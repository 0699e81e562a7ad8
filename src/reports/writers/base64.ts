/** A multiple of three, so that each piece encodes on its own. */
const PIECE_BYTES = 24_576;

export function bytesToBase64(bytes: Uint8Array): string {
  let text = '';
  for (let start = 0; start < bytes.length; start += PIECE_BYTES) {
    text += btoa(String.fromCharCode(...bytes.subarray(start, start + PIECE_BYTES)));
  }
  return text;
}

/** A text as `fileStore.writeBase64` needs it. Phones skip what isn't base64, and would write a damaged file. */
export function cleanBase64(text: string): string {
  const base64 = text.replace(/\s+/g, '');
  if (!isBase64(base64)) throw new Error('This file arrived damaged. Please try again.');
  return base64;
}

/** True for a whole text in base64 without any blanks. */
export function isBase64(text: string): boolean {
  if (text === '' || text.length % 4 !== 0) return false;
  const padding = text.endsWith('==') ? 2 : Number(text.endsWith('='));
  // One pattern for the whole text would exhaust the engine's memory on the largest files.
  return !/[^A-Za-z\d+/]/.test(text.slice(0, text.length - padding));
}

/** Line breaks and blanks in the text don't matter; anything else that isn't base64 fails. */
export function base64ToBytes(text: string): Uint8Array<ArrayBuffer> {
  const characters = atob(text.replace(/\s+/g, ''));
  const bytes = new Uint8Array(characters.length);
  for (let index = 0; index < characters.length; index += 1) bytes[index] = characters.charCodeAt(index);
  return bytes;
}
