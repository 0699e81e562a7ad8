import { businessDay } from '@/core/time/businessTime';

import { wholeWords } from './documentWords';
import { isStatement, type PaperTitle, titleLineOf, titleOf } from './paperTitle';
import { paymentStateIn, type SaidOfPayment } from './paymentState';
import { extractSlipDay } from './slipAmounts';

/**
 * Why a paper proves no payment: it tells of one that came back, failed or still waits (`unclear` where it says both),
 * or it is no receipt. A `demand` is paid before anybody does something for it, and a `bill` for what was done.
 */
export type PaperKind =
  SaidOfPayment['is'] | Exclude<PaperTitle, 'receipt'> | 'credit' | 'demand' | 'identity' | 'statement';

export interface PaperState {
  readonly is: PaperKind;
  /** The line of the paper that says so, where there is one */
  readonly says?: string;
}

const CREDIT = wholeWords('credit note, credit memo, hati ya mkopo');
const IDENTITY =
  /^.*\b(?:driv(?:ing|er'?s?) licen[cs]e|leseni ya udereva|passport|identity card|national id|kitambulisho)\b.*$/im;
/** Government bills are paid under such a number, and their receipts say that they were. */
const DEMAND =
  /\b(?:control (?:no|number)|namba ya (?:kumbukumbu ya malipo|udhibiti)|(?:demand|renewal|premium) no(?:te|tice))\b/i;
/** "Payment instruction", "request for payment" */
const ORDERS_PAYMENT = /\b(?:payment|transfer|malipo|standing)\b/i;
const CHEQUE = /\b(?:or (?:order|bearer)|cheque|chq|hundi|a\/?c payee)\b/i;

/** A bank pays no cheque before its day. */
function isOfLater(text: string): boolean {
  return CHEQUE.test(text) && (extractSlipDay(text).date ?? '') > businessDay();
}

/** The one place that says whether a paper proves a payment; null for a receipt, and where nothing speaks against it. */
export function paperStateOf(text: string): PaperState | null {
  const title = titleOf(text);
  const says = titleLineOf(text);
  const isPaper = title === 'goods' || title === 'offer';
  const payment = isPaper ? undefined : paymentStateIn(text);
  if (payment) return payment;
  if (title === 'offer' && ORDERS_PAYMENT.test(says ?? '')) return { is: 'waiting', says };
  if (isStatement(text)) return { is: 'statement', says };
  if (title === 'offer' && CREDIT.test(says ?? '')) return { is: 'credit', says };
  const [identity] = title === 'receipt' || title === 'bill' ? [] : (IDENTITY.exec(text) ?? []);
  if (identity) return { is: 'identity', says: identity.trim() };
  if (!isPaper && isOfLater(text)) return { is: 'waiting', says: `Cheque, ${extractSlipDay(text).date}` };
  if (title === 'bill') return { is: DEMAND.test(text) ? 'demand' : 'bill', says };
  return title === undefined || title === 'receipt' ? null : { is: title, says };
}
