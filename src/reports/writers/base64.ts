/** A multiple of 3, so that the encoded pieces can simply be joined. */
const PIECE_BYTES = 24_576;

export function bytesToBase64(bytes: Uint8Array): string {
  let text = '';
  for (let start = 0; start < bytes.length; start += PIECE_BYTES) {
    text += btoa(String.fromCharCode(...bytes.subarray(start, start + PIECE_BYTES)));
  }
  return text;
}

/** Throws if the text isn't base64. Phones would skip the wrong characters and write a damaged file. */
export function normalizeBase64(text: string): string {
  const base64 = text.replace(/\s+/g, '');
  if (!isBase64(base64)) throw new Error('This file arrived damaged. Please try again.');
  return base64;
}

/** True if the whole text is base64, without spaces or line breaks. */
export function isBase64(text: string): boolean {
  if (text === '' || text.length % 4 !== 0) return false;
  const padding = text.endsWith('==') ? 2 : Number(text.endsWith('='));
  // A single pattern for the whole text would run out of memory on the largest files.
  return !/[^A-Za-z\d+/]/.test(text.slice(0, text.length - padding));
}

/** Ignores spaces and line breaks. Throws if the text isn't base64. */
export function base64ToBytes(text: string): Uint8Array<ArrayBuffer> {
  const characters = atob(text.replace(/\s+/g, ''));
  const bytes = new Uint8Array(characters.length);
  for (let index = 0; index < characters.length; index += 1) bytes[index] = characters.charCodeAt(index);
  return bytes;
}
