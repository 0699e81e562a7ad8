import type { MoneyDirection } from './figureLine';

const WENT_OUT =
  /\b(?:fees?|charges?|commission|kamisheni|levy|tariff|tozo|makato|ada ya|excise|vat|tax|withdraw\w*|purchase|salar(?:y|ies)|mishahara|mkopo|repayment|sent to|paid to|(?:payments?|transfers?|trf|tfr|ft|tiss|eft|swift|tt|malipo) (?:to|kwa)|kwenda|kutoa|imetoka)\b/i;
const CAME_IN =
  /\b(?:deposit(?:ed)?s?|lodge?ments?|received|receipts?|inward|incoming|credit interest|interest (?:earned|credit)|from(?!.*\bto\b)|kutoka|kuweka|imeingia|mapokezi)\b/i;
const COMES_BACK = /\b(?:revers\w*|refund\w*|returned|rejected|bounced|unpaid|cancell?\w*|rudishwa)\b/i;

/** The direction that a narration tells: "Ledger fee" went out, "Cash deposit" came in. 0 if it tells none, or both. */
export function readNarrationDirection(narration: string): MoneyDirection {
  const [isOut, isIn] = [WENT_OUT.test(narration), CAME_IN.test(narration)];
  return isOut === isIn || COMES_BACK.test(narration) ? 0 : isOut ? -1 : 1;
}
