import type { ChosenTextFile } from '@/platform/chosenTextFile';

/** The longest key file that is kept. */
export const SELCOM_PEM_MAX_CHARS = 16_000;

export const NO_PRIVATE_KEY = 'Upload a matching PEM private key. An API key file is not a PEM.';

/** The key as it was read, or why there is none. */
export interface PemUploadResult {
  readonly text: string;
  readonly error: string;
}

export function pemLooksPrivate(text: string): boolean {
  return text.includes('BEGIN') && text.includes('PRIVATE KEY');
}

/** The text alone decides: browsers report keys as all kinds of types. */
export async function readPemUpload(file: Pick<ChosenTextFile, 'size' | 'text'>): Promise<PemUploadResult> {
  // A character has three bytes at most: what can't fit anyway, such as a film, isn't read.
  const isTooLarge = (file.size ?? 0) > 3 * SELCOM_PEM_MAX_CHARS;
  const text = isTooLarge ? '' : await file.text();
  if (isTooLarge || text.length > SELCOM_PEM_MAX_CHARS) {
    return refused(`The PEM is larger than ${SELCOM_PEM_MAX_CHARS} characters and was not kept.`);
  }
  return pemLooksPrivate(text) ? { text, error: '' } : refused(NO_PRIVATE_KEY);
}

function refused(error: string): PemUploadResult {
  return { text: '', error };
}
