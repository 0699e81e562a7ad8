import type { PickedTextFile } from '@/platform/pickAndReadTextFile';

/** Length of the longest key file that we accept. */
export const SELCOM_PEM_MAX_CHARS = 16_000;

export const PRIVATE_KEY_REQUIRED_MESSAGE = 'Upload a matching PEM private key. An API key file is not a PEM.';

/** The text of the key file, or why it was refused. */
export interface PemUploadResult {
  readonly text: string;
  readonly error: string;
}

export function pemLooksPrivate(text: string): boolean {
  return text.includes('BEGIN') && text.includes('PRIVATE KEY');
}

/** Checks only the text, because browsers report all kinds of types for key files. */
export async function readPemUpload(file: Pick<PickedTextFile, 'size' | 'text'>): Promise<PemUploadResult> {
  // A character has at most three bytes. A file that is certainly too long, such as a video, isn't even read.
  const isTooLarge = (file.size ?? 0) > 3 * SELCOM_PEM_MAX_CHARS;
  const text = isTooLarge ? '' : await file.text();
  if (isTooLarge || text.length > SELCOM_PEM_MAX_CHARS) {
    return refused(`The PEM is larger than ${SELCOM_PEM_MAX_CHARS} characters and was not kept.`);
  }
  return pemLooksPrivate(text) ? { text, error: '' } : refused(PRIVATE_KEY_REQUIRED_MESSAGE);
}

function refused(error: string): PemUploadResult {
  return { text: '', error };
}
