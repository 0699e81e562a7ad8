import { remembered } from '@/core/text/remembered';
import { businessDay } from '@/core/time/businessTime';
import { paidOfTotal } from '@/records/documents/amounts/paidOfTotal';
import { extractSlipDay } from '@/records/documents/slips/slipAmounts';
import { chancesOfStates, lineSaying, signsOfState, stateHeldAgainst } from '@/records/documents/taught/likelyState';
import { wholeWords } from '@/records/documents/wholeWords';
import { saysNothingPaid } from './paidNothing';
import {
  isByCredit,
  isCredit,
  isOnAccount,
  isReceiptAlone,
  isStatement,
  licenceLineOf,
  ORDERS_PAYMENT,
  type PaperTitle,
  printedTitleOf,
  saysPaid,
  titleLineOf,
  titleOf,
} from './paperTitle';
import { paymentStateIn, type SaidOfPayment } from './paymentState';

/**
 * Why a paper proves no payment: it tells of one that came back, failed or still waits (`unclear` where it says both),
 * or it is no receipt. A `demand` is paid before anybody does something for it, and a `bill` for what was done. A bank may
 * have carried out a `request`: its stamp can't always be read.
 */
export type PaperKind =
  SaidOfPayment['is'] | Exclude<PaperTitle, 'receipt'> | 'credit' | 'demand' | 'identity' | 'request' | 'statement';

export interface PaperState {
  readonly is: PaperKind;
  /** The line of the paper that says so, where there is one */
  readonly says?: string;
  /** As the status of its payment, which no likeness to other papers overrules */
  readonly isStated?: true;
}

const CREDIT = wholeWords('credit note, credit memo, hati ya mkopo');
const IDENTITY =
  /^.*\b(?:driv(?:ing|er'?s?) licen[cs]e|leseni ya udereva|passport|identity card|national id|kitambulisho)\b.*$/im;
/** Government bills are paid under such a number, and their receipts say that they were. */
const DEMAND =
  /\b(?:control (?:no|number)|namba ya (?:kumbukumbu ya malipo|malipo|udhibiti)|(?:demand|renewal|premium) no(?:te|tice))\b/i;
const CHEQUE = /\b(?:or (?:order|bearer)|cheque|chq|hundi|a\/?c payee)\b/i;

/** A bank pays no cheque before its day. */
function isOfLater(text: string): boolean {
  return CHEQUE.test(text) && (extractSlipDay(text).date ?? '') > businessDay();
}

/** A bank writes a cheque to an account before it has the money: "Uncleared effects", "subject to clearance" */
const NOT_CLEARED =
  /\b(?:uncleared|not (?:yet )?cleared|subject to (?:clear(?:ance|ing)|final payment|collection)|(?:after|awaiting|pending|upon) clear(?:ance|ing)|haija(?:clear|pita)\w*|inasubiri (?:ku)?clear\w*)\b/i;
const HAS_MONEY_ON =
  /(?:\b(?:funds?|value|proceeds|money|pesa|fedha)\b|\b(?:clear(?:s|ed|ance|ing)|available)\b)[^.;]*?\d{1,2}[\s./-](?:\d{1,2}|[a-z]{3,9})[\s./-]\d{2,4}/i;

/** What it says of the day on which the money will be there; none once that has come. */
function clearingIn(text: string): string | undefined {
  const [line] = CHEQUE.test(text) ? (new RegExp(`^.*${NOT_CLEARED.source}.*$`, 'im').exec(text) ?? []) : [];
  const [available = ''] = HAS_MONEY_ON.exec(text) ?? [];
  const isThere = available !== '' && (extractSlipDay(available.replace(/.*?(?=\d)/s, '')).date ?? '') <= businessDay();
  return line === undefined || isThere ? undefined : (available || line).replace(/\s+/g, ' ').trim();
}

const OF_REST = /^\W*(?:the |any )?(?:balance|rest|remain\w*|salio|baki\w*|\w*(?:li|na)(?:yo)?baki\w*)\b.*$/gim;

/** "Balance to be paid on collection" says nothing of the advance above it. */
const withoutRestOwed = (text: string) => (paidOfTotal(text) ? text.replace(OF_REST, '') : text);

/** What its titles and sentences say by rules. */
export function rulesOnState(text: string): PaperState | null {
  const title = titleOf(text);
  const says = titleLineOf(text);
  // "To be paid at month end", on a station's delivery note, tells of no payment that waits.
  const isDelivery = title === 'bill' && printedTitleOf(text) === 'goods';
  const isPaper = title === 'goods' || title === 'offer' || isDelivery;
  const clearing = isPaper ? undefined : clearingIn(text);
  if (clearing) return { is: 'waiting', says: clearing };
  const payment = isPaper ? undefined : paymentStateIn(withoutRestOwed(text));
  if (payment) return payment;
  if (title === 'offer' && ORDERS_PAYMENT.test(says ?? '')) return { is: 'request', says };
  if (isStatement(text)) return { is: 'statement', says };
  if (isCredit(text) || (title === 'offer' && CREDIT.test(says ?? '') && !saysNothingPaid(text)))
    return { is: 'credit', says };
  const [identity] = title === 'receipt' || title === 'bill' ? [] : (IDENTITY.exec(text) ?? []);
  if (identity) return { is: 'identity', says: identity.trim() };
  if (!isPaper && isOfLater(text)) return { is: 'waiting', says: `Cheque, ${extractSlipDay(text).date}` };
  if (title === 'bill')
    return { is: DEMAND.test(text) ? 'demand' : 'bill', says, ...(isByCredit(text) && { isStated: true }) };
  return title === undefined || title === 'receipt' ? null : { is: title, says: licenceLineOf(text) ?? says };
}

/** Several readers ask about each paper. */
const PAPERS_AT_HAND = 50;
/** A few words are like those of many papers. */
const LEAST_SIGNS = 40;
/** Where papers like this one mostly prove a payment, it may be one all the same. */
const MAY_BE_PAID: readonly PaperKind[] = [
  ...(['bill', 'demand', 'waiting', 'failed', 'unclear', 'partly', 'request'] as const),
  ...(['goods', 'offer', 'cover'] as const),
];

/** The one place that says whether a paper proves a payment; null for a receipt, and where nothing speaks against it. */
export const paperStateOf = remembered((text): PaperState | null => {
  const rules = rulesOnState(text);
  if (rules?.isStated || (rules && !MAY_BE_PAID.includes(rules.is))) return rules;
  const signs = signsOfState(text, rules?.is ?? 'payment');
  if (signs.size < LEAST_SIGNS) return rules;
  const held = stateHeldAgainst(rules === null, chancesOfStates(signs));
  if (held === 'as by rules') return rules;
  return held === 'paid' ? null : { is: held === 'owed' ? 'bill' : 'waiting', says: lineSaying(held, text) };
}, PAPERS_AT_HAND);

/** What a paper is, whatever it is called: a bill that was paid is a receipt, and a receipt that proves no payment is a bill. */
export function paperIs(text: string): PaperTitle | undefined {
  const title = titleOf(text);
  const state = paperStateOf(text);
  if (state === null) return title && 'receipt';
  return state.is === 'bill' ? 'bill' : title;
}

/** So many of those like a bill were paid that somebody has to say whether it was. */
const MAY_BE_PAID_ALL_THE_SAME = 0.3;
/** Of other papers, so many like it were paid that it needn't say so, or that its word counts. */
const MOSTLY_PAID = 0.95;
const OFTEN_PAID = 0.5;

/** Whether what a paper has cost was paid: by what it says itself, as far as papers like it bear that out. */
export function settlementOf(text: string): 'owed' | 'paid' | 'unsure' {
  const state = paperStateOf(text);
  const { paid } = chancesOfStates(signsOfState(text, rulesOnState(text)?.is ?? 'payment'));
  const isSaid = saysPaid(text) || isReceiptAlone(text);
  if (!state && paid >= (isSaid ? OFTEN_PAID : MOSTLY_PAID)) return 'paid';
  const isBill = state?.is === 'bill' && !state.isStated;
  const mayBePaid = !state || state.is === 'unclear' || (isBill && paid >= MAY_BE_PAID_ALL_THE_SAME);
  return mayBePaid && !saysNothingPaid(text) && !isOnAccount(text) ? 'unsure' : 'owed';
}
