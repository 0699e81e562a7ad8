import { parseApiError } from '@/core/http/errorSentences';

/**
 * Loads a list that is needed to record money. The error names the list, because it may appear right below the
 * confirmation of an earlier record.
 */
export async function loadRequiredList<Rows>(name: string, reading: Promise<Rows>): Promise<Rows> {
  try {
    return await reading;
  } catch (error) {
    const sentence = parseApiError(error, '');
    throw new Error(`Sikuweza kufungua orodha ya ${name}, kwa hiyo siwezi kuendelea sasa. ${sentence}`.trim());
  }
}
