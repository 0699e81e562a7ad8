import { parseApiError } from '@/core/http/errorSentences';

/**
 * For a list without which nothing can be booked: one that can't be read isn't empty, and the reply names it. It may stand
 * right below what was booked just now.
 */
export async function neededList<Rows>(name: string, reading: Promise<Rows>): Promise<Rows> {
  try {
    return await reading;
  } catch (error) {
    const sentence = parseApiError(error, '');
    throw new Error(`Orodha ya ${name} haikusomeka, kwa hiyo siwezi kuendelea sasa. ${sentence}`.trim());
  }
}
