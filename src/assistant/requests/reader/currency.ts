import { wrapped } from '@/core/text/wrapped';
import type { Meaning } from '../meanings';

const DOLLARS = /\b(?:usd|dola|dollars?)\b|\$/i;

/** "The ones in shillings", "zilizo kwa shilingi": what stands before it is chosen by its money. */
const THOSE_IN =
  /\b(?:ones|those|these|zilizo(?:po)?|yaliyo|ziwe|zile) (?:kwa|in) (?:shilingi|shillings)\b(?!\s+(?:ngapi|gani|\d))|\bthe shilling\b/i;

const SHILLINGS = new RegExp(
  wrapped`
    \b(?:tzs|tsh)\b|\b[zyl]a (?:shilingi|shillings)\b(?!\s+(?:ngapi|gani|\d))|
    \b(?:\w*lip\w+ kwa|paid(?: us)? in) (?:shilingi|shillings)\b(?!\s+(?:ngapi|gani|\d))|
    \b(?:shilingi|shillings)\s+(?:tu|pekee|peke yake|only)\b|\bonly (?:the )?shillings?\b|
    \b(?:are|is|ni) (?:in|kwa) (?:shilingi|shillings)\b|\bshilling (?:invoices|ones|payments|debts?)\b|
    ^\W*(?:(?:na|and|vipi|[zyl]a|kwa|in|the|now|sasa|same|but|hivyo hivyo|lakini)\s+)*(?:shilingi|shillings?)
    (?:\s+(?:je|sasa|now|basi|pia|too|please|tafadhali))*\W*$|
    \b(?:shilingi|shillings)\s+(?:ni|are|is)\s+(?:kiasi|\w*ngapi|how much)\b
  `,
  'i',
);

const ANY_SHILLINGS = /\b(?:tzs|tsh|sh|shilingi|shillings?)\b/i;

/** "Tsh ngapi?", "how much is that in tsh?" ask for an amount, and choose nothing. */
const HOW_MANY_SHILLINGS =
  /\b(?:ngapi|gani|kiasi|much)\s+(?:tzs|tsh)\b|\b(?:tzs|tsh)\s+ngapi\b|\b(?:that|it|hiyo|hizo)\s+(?:in|into|kwa)\s+(?:tzs|tsh)\b/i;

const IN_SHILLINGS = /\b(?:kwa|in) (?:shilingi|shillings)\b(?!\s+(?:ngapi|gani|\d))/i;

/** "Show me the invoices in shillings" are some of them, where "how much are they in shillings?" asks for their sum. */
const RECORDS_IN_SHILLINGS = /\b(?:invoices|payments|receipts|deposits|bills|accounts)\b.*\sin shillings\b/i;
const OF_SUMS: readonly Meaning[] = ['amount', 'owed', 'owing', 'debt', 'balance', 'money'];

/** "Dola ngapi kwenda shilingi?", "dola zote ni sawa na sh ngapi?" ask for the dollars; "all accounts, dollars in shillings" for more. */
const DOLLARS_INTO =
  /^[^,.;]*\b(?:dola|dollars?|usd)\b.*\b(?:kwenda|kuwa|sawa na|into|to|worth in)\s+(?:kwenye\s+|za\s+)?(?:shilingi|shillings|tzs|tsh|sh)\b/i;

export function currencyIn(words: string, says: ReadonlySet<Meaning>): 'TZS' | 'USD' | undefined {
  // All sums are told in shillings, too; who is first may depend on it.
  const isOwnMoney = (['most', 'least'] as const).some((said) => says.has(said));
  if (isOwnMoney && IN_SHILLINGS.test(words) && !DOLLARS.test(words)) return 'TZS';
  if (RECORDS_IN_SHILLINGS.test(words) && !OF_SUMS.some((said) => says.has(said)) && !DOLLARS.test(words)) return 'TZS';
  // "Shilingi ngapi na dola ngapi?"
  if (DOLLARS.test(words)) return ANY_SHILLINGS.test(words) && !DOLLARS_INTO.test(words) ? undefined : 'USD';
  return (SHILLINGS.test(words) || THOSE_IN.test(words)) && !HOW_MANY_SHILLINGS.test(words) ? 'TZS' : undefined;
}

/** "Shilingi nazo?", but "ni ngapi kwa shilingi?" and "shilingi ngapi?" ask what the dollars come to. */
const SUM_IN_SHILLINGS =
  /\b(?:kwa|in|into|to|kuwa|kwenda|ngapi|gani|kiasi|much)\s+(?:the\s+)?(?:tzs|tsh|sh|shilingi|shillings?)\b|\b(?:tzs|tsh|sh|shilingi|shillings?)\s+(?:\w*ngapi|gani|\d)/i;

export const namesShillings = (words: string) =>
  ANY_SHILLINGS.test(words) && !DOLLARS.test(words) && !SUM_IN_SHILLINGS.test(words);
