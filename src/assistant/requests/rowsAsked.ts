import type { ReadRequest } from './readRequest';

const LIST =
  /(?<!\b(?:kwenye|on the|hiyo|hii|that|this|price)\s+)\b(?:list|lista|orodha|orodhesha|one by one|moja moja)\b/i;
/** "Wateja wenye invoice", "customers and their invoices": these are listed, whatever else is said of them. */
const PEOPLE_FIRST =
  /\b(?:wateja|mteja|customers?|clients?|debtors)\s+(?:wenye|mwenye|wana\p{L}*|wali\p{L}*|ambao|na|who|whose|with|that|having|and)(?!\p{L})/iu;

/** "List all customer invoices" wants each of them, and not what every customer's come to. */
export function asksForRows({ words }: Pick<ReadRequest, 'words'>): boolean {
  return LIST.test(words) && !PEOPLE_FIRST.test(words);
}
