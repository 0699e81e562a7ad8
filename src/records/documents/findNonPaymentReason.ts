import { businessDay } from '@/core/time/businessTime';
import { detectDocumentType, findTitleLine, isAccountStatement, type PrintedDocumentType } from './detectDocumentType';
import { createWholeWordRegex } from './documentWords';
import { findPaymentProblem, type PaymentProblem } from './paymentState';
import { extractPaymentDate } from './slipAmounts';

/**
 * Why a document doesn't prove a payment. `back`, `failed` and `waiting` say what happened to the payment, and
 * `unclear` that the document contradicts itself. A `demand` is paid in advance, a `bill` afterwards.
 */
export type NonPaymentKind =
  PaymentProblem['is'] | Exclude<PrintedDocumentType, 'receipt'> | 'credit' | 'demand' | 'identity' | 'statement';

export interface NonPaymentReason {
  readonly is: NonPaymentKind;
  /** The line of the document that says so, if there is one. */
  readonly sourceLine?: string;
}

const CREDIT = createWholeWordRegex('credit note, credit memo, hati ya mkopo');
const IDENTITY =
  /^.*\b(?:driv(?:ing|er'?s?) licen[cs]e|leseni ya udereva|passport|identity card|national id|kitambulisho)\b.*$/im;
/** Government bills have a control number. Their receipts have it too, but also say that they were paid. */
const DEMAND =
  /\b(?:control (?:no|number)|namba ya (?:kumbukumbu ya malipo|udhibiti)|(?:demand|renewal|premium) no(?:te|tice))\b/i;
/** Words for payment orders, such as "Payment instruction" or "request for payment". */
const ORDERS_PAYMENT = /\b(?:payment|transfer|malipo|standing)\b/i;
const CHEQUE = /\b(?:or (?:order|bearer)|cheque|chq|hundi|a\/?c payee)\b/i;

/** True for a cheque with a future date, because banks don't pay it before that day. */
function isOfLater(text: string): boolean {
  return CHEQUE.test(text) && (extractPaymentDate(text).date ?? '') > businessDay();
}

/** Null if nothing speaks against the payment. No other code decides this. */
export function findNonPaymentReason(text: string): NonPaymentReason | null {
  const title = detectDocumentType(text);
  const sourceLine = findTitleLine(text);
  const isPaper = title === 'goods' || title === 'offer';
  const payment = isPaper ? undefined : findPaymentProblem(text);
  if (payment) return payment;
  if (title === 'offer' && ORDERS_PAYMENT.test(sourceLine ?? '')) return { is: 'waiting', sourceLine };
  if (isAccountStatement(text)) return { is: 'statement', sourceLine };
  if (title === 'offer' && CREDIT.test(sourceLine ?? '')) return { is: 'credit', sourceLine };
  const [identity] = title === 'receipt' || title === 'bill' ? [] : (IDENTITY.exec(text) ?? []);
  if (identity) return { is: 'identity', sourceLine: identity.trim() };
  if (!isPaper && isOfLater(text)) return { is: 'waiting', sourceLine: `Cheque, ${extractPaymentDate(text).date}` };
  if (title === 'bill') return { is: DEMAND.test(text) ? 'demand' : 'bill', sourceLine };
  return title === undefined || title === 'receipt' ? null : { is: title, sourceLine };
}
